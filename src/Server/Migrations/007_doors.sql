-- The doors that a player has opened with a code.
CREATE TABLE access (
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    door TEXT NOT NULL,
    PRIMARY KEY (user_id, door)
) WITHOUT ROWID;

-- The last day on which the player has signed in.
ALTER TABLE player ADD COLUMN sign_in_date TEXT NOT NULL DEFAULT '';

CREATE INDEX token_user ON token (user_id, expires);
CREATE INDEX fighter_token ON fighter (token_id);
