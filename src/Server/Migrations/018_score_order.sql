-- When the score was reached, in Unix seconds; 0 for older scores. Of equal scores the earliest comes first.
ALTER TABLE score ADD COLUMN reached INTEGER NOT NULL DEFAULT 0;
DROP INDEX score_best;
CREATE INDEX score_best ON score (stage_id, score DESC, reached);
