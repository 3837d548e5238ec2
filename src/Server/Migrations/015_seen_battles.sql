-- The player stands in the battle: only then it can be lost by leaving it.
ALTER TABLE battle ADD COLUMN is_seen INTEGER NOT NULL DEFAULT 0;
