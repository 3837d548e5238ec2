-- The answers to each player's last changes, by the numbers that the game gave them. If an answer was lost on the way, the game asks again and gets it from here.
-- Several are kept, because the player may have made other changes since then.
CREATE TABLE answered_change (
    change_id INTEGER PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    number TEXT NOT NULL,
    answer BLOB NOT NULL
);
CREATE INDEX answered_change_user ON answered_change (user_id);
INSERT INTO answered_change (user_id, number, answer) SELECT user_id, number, answer FROM last_change;
DROP TABLE last_change;
