-- To find a player's own scores. The table's key begins with the stage, so the lobby's quests had to read the scores of all players.
CREATE INDEX score_user ON score (user_id);
