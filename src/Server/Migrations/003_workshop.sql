-- The battles left with a booster, and how much more experience they bring.
ALTER TABLE player ADD COLUMN boost_battles INTEGER NOT NULL DEFAULT 0;
ALTER TABLE player ADD COLUMN boost_percent INTEGER NOT NULL DEFAULT 0;

-- Steps within the quest's day or week. Rows of an older period don't count.
CREATE TABLE quest (
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    quest_id INTEGER NOT NULL,
    period TEXT NOT NULL,
    steps INTEGER NOT NULL,
    is_claimed INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (user_id, quest_id)
) WITHOUT ROWID;

CREATE TABLE purchase (
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    product_id INTEGER NOT NULL,
    day TEXT NOT NULL,
    amount INTEGER NOT NULL,
    PRIMARY KEY (user_id, product_id, day)
) WITHOUT ROWID;
