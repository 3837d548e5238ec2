-- Battles that still earn more experience, and how much more.
ALTER TABLE player ADD COLUMN boost_battles INTEGER NOT NULL DEFAULT 0;
ALTER TABLE player ADD COLUMN boost_percent INTEGER NOT NULL DEFAULT 0;

-- Steps done in the quest's current day or week; a row of an older one counts for nothing.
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
