-- The player has opened a loot box. The first one holds a stone for the next fight.
ALTER TABLE player ADD COLUMN has_unpacked INTEGER NOT NULL DEFAULT 0;
UPDATE player SET has_unpacked = has_learned;
