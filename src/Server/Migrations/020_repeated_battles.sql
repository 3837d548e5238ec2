-- What the battle begins with, so that the server can repeat it. Null for battles that aren't repeated.
ALTER TABLE battle ADD COLUMN terms TEXT;
-- The player has finished the tutorial. Leaving it early is paid only once.
ALTER TABLE player ADD COLUMN has_learned INTEGER NOT NULL DEFAULT 0;
UPDATE player SET has_learned = 1 WHERE story_mark > 0;
