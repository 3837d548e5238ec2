-- The most stars that a player has won on a stage. Older victories count as one, because nobody has stored how they went.
ALTER TABLE score ADD COLUMN stars INTEGER NOT NULL DEFAULT 1;
