-- The room of a live battle, whose result only the relay knows; empty for other battles.
ALTER TABLE battle ADD COLUMN live_game TEXT NOT NULL DEFAULT '';
