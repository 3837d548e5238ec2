-- Of changes that games make dozens of times in a row, only the last answer is kept.
ALTER TABLE answered_change ADD COLUMN is_one_of_many INTEGER NOT NULL DEFAULT 0;
