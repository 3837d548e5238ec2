-- Recruits of a generation differ from others of their class. Whoever is there already stays as it is.
ALTER TABLE fighter ADD COLUMN generation_id INTEGER NOT NULL DEFAULT 0;
-- How many others the fighter has brought up.
ALTER TABLE fighter ADD COLUMN coaching_count INTEGER NOT NULL DEFAULT 0;

-- What the shield of the arena still bears, and the fights that were paid on one day.
ALTER TABLE player ADD COLUMN arena_shield INTEGER NOT NULL DEFAULT 4500;
ALTER TABLE player ADD COLUMN arena_date TEXT NOT NULL DEFAULT '';
ALTER TABLE player ADD COLUMN arena_fights INTEGER NOT NULL DEFAULT 0;
