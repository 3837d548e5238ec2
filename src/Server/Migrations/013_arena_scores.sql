-- How many players have each arena score. A rank is needed after every battle, and counting all players each time would be slow.
CREATE TABLE arena_score (
    score INTEGER PRIMARY KEY,
    players INTEGER NOT NULL
);
INSERT INTO arena_score SELECT pvp_score, count(*) FROM player GROUP BY pvp_score;

CREATE TRIGGER player_comes AFTER INSERT ON player BEGIN
    INSERT INTO arena_score VALUES (new.pvp_score, 1) ON CONFLICT DO UPDATE SET players = players + 1;
END;
CREATE TRIGGER player_moves AFTER UPDATE OF pvp_score ON player WHEN new.pvp_score <> old.pvp_score BEGIN
    UPDATE arena_score SET players = players - 1 WHERE score = old.pvp_score;
    INSERT INTO arena_score VALUES (new.pvp_score, 1) ON CONFLICT DO UPDATE SET players = players + 1;
END;
CREATE TRIGGER player_goes AFTER DELETE ON player BEGIN
    UPDATE arena_score SET players = players - 1 WHERE score = old.pvp_score;
END;
