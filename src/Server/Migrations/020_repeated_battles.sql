-- What the battle begins with: the server repeats it from this. Null for a battle that it has nothing to repeat of, and for those that were begun before it did.
ALTER TABLE battle ADD COLUMN terms TEXT;
-- The lesson can be cut short, and is paid all the same, but only once.
ALTER TABLE player ADD COLUMN has_learned INTEGER NOT NULL DEFAULT 0;
UPDATE player SET has_learned = 1 WHERE story_mark > 0;
