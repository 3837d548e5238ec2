-- What a fighter wears brings its cards. Whoever came before has those of its class.
ALTER TABLE fighter ADD COLUMN body_part_top_id INTEGER NOT NULL DEFAULT 0;
ALTER TABLE fighter ADD COLUMN body_part_body_id INTEGER NOT NULL DEFAULT 0;
