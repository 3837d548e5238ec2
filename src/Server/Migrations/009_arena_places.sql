-- Whoever looks at a player counts those before it.
CREATE INDEX player_score ON player (pvp_score);
