-- The player has skipped the fight and only asked for the rewards.
ALTER TABLE battle ADD COLUMN is_skip INTEGER NOT NULL DEFAULT 0;
-- The result of a repeated victory whose report came too soon, so that it isn't repeated again.
ALTER TABLE battle ADD COLUMN course TEXT;
-- How many victories over people who gave up at once were paid on the day gift_date.
ALTER TABLE player ADD COLUMN gift_date TEXT NOT NULL DEFAULT '';
ALTER TABLE player ADD COLUMN gifts INTEGER NOT NULL DEFAULT 0;
-- In milliseconds from here on, because the shortest battles take less than a second.
UPDATE battle SET begun = begun * 1000;
