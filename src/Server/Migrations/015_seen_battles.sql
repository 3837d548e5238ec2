-- The game has reported that the battle has begun. Only then can it be lost by leaving it.
ALTER TABLE battle ADD COLUMN is_seen INTEGER NOT NULL DEFAULT 0;
