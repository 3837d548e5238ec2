-- To count the players with a higher score, for a player's rank.
CREATE INDEX player_score ON player (pvp_score);
