-- The number of loot boxes that the player has opened: on the first stages, what they hold takes turns.
ALTER TABLE player RENAME COLUMN has_unpacked TO opened_boxes;
