CREATE TABLE user (
    user_id INTEGER PRIMARY KEY,
    username TEXT NOT NULL UNIQUE,
    -- A slow salted hash of what the player signs in with: a password's digest or the account key of a device.
    secret TEXT NOT NULL,
    player_name TEXT NOT NULL DEFAULT '',
    profile_image TEXT NOT NULL DEFAULT '',
    created INTEGER NOT NULL
);

CREATE TABLE token (
    hash TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    expires INTEGER NOT NULL
) WITHOUT ROWID;
