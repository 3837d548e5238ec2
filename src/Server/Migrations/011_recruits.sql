-- Recruits with a generation differ from others of their class. Existing fighters have none and stay as they are.
ALTER TABLE fighter ADD COLUMN generation_id INTEGER NOT NULL DEFAULT 0;
-- How many recruits the fighter has coached.
ALTER TABLE fighter ADD COLUMN coaching_count INTEGER NOT NULL DEFAULT 0;

-- What is left of the arena's shield, and how many fights were paid on the day arena_date.
ALTER TABLE player ADD COLUMN arena_shield INTEGER NOT NULL DEFAULT 4500;
ALTER TABLE player ADD COLUMN arena_date TEXT NOT NULL DEFAULT '';
ALTER TABLE player ADD COLUMN arena_fights INTEGER NOT NULL DEFAULT 0;
