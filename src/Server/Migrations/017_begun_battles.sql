-- In seconds, as the server counts them. Of older ones nobody knows.
ALTER TABLE battle ADD COLUMN begun INTEGER NOT NULL DEFAULT 0;
