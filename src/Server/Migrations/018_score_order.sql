-- In seconds. Of equal scores, the one that was reached first stands first; of older ones nobody knows.
ALTER TABLE score ADD COLUMN reached INTEGER NOT NULL DEFAULT 0;
DROP INDEX score_best;
CREATE INDEX score_best ON score (stage_id, score DESC, reached);
