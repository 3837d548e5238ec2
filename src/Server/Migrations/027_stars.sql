-- The most stars that a player has won on a stage. 0 is an older victory, whose stars nobody has stored. It counts as one, until the game tells what it remembers.
ALTER TABLE score ADD COLUMN stars INTEGER NOT NULL DEFAULT 0;
