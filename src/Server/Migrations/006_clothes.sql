-- Clothes that bring the fighter's cards. Existing fighters keep the cards of their class.
ALTER TABLE fighter ADD COLUMN body_part_top_id INTEGER NOT NULL DEFAULT 0;
ALTER TABLE fighter ADD COLUMN body_part_body_id INTEGER NOT NULL DEFAULT 0;
