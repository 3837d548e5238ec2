-- When the battle began, in Unix seconds; 0 for older battles.
ALTER TABLE battle ADD COLUMN begun INTEGER NOT NULL DEFAULT 0;
