-- The room of a live battle, whose end only the relay knows; empty for all others.
ALTER TABLE battle ADD COLUMN live_game TEXT NOT NULL DEFAULT '';
