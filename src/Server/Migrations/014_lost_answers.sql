-- The answer to each player's last change, by the number that the game gave the change. If the answer was lost on the way, the game asks again and gets it from here.
CREATE TABLE last_change (
    user_id INTEGER PRIMARY KEY REFERENCES user ON DELETE CASCADE,
    number TEXT NOT NULL,
    answer BLOB NOT NULL
);
