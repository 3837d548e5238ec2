-- For the searches at each sign-in, when a team or a fighter is deleted, and for the leaderboards of stages.
CREATE INDEX token_expires ON token (expires);
CREATE INDEX player_current_team ON player (current_team_id);
CREATE INDEX player_attacker_team ON player (attacker_team_id);
CREATE INDEX player_defender_team ON player (defender_team_id);
CREATE INDEX team_fighter_1 ON team (fighter_1);
CREATE INDEX team_fighter_2 ON team (fighter_2);
CREATE INDEX team_fighter_3 ON team (fighter_3);
CREATE INDEX team_fighter_4 ON team (fighter_4);
CREATE INDEX score_best ON score (stage_id, score DESC);

-- The battle that a player is in has the player's id as its key. Ids of its own could run out.
CREATE TABLE fight (
    user_id INTEGER PRIMARY KEY REFERENCES user ON DELETE CASCADE,
    token TEXT NOT NULL,
    game_mode INTEGER NOT NULL,
    stage_id TEXT NOT NULL,
    opponent_id INTEGER NOT NULL,
    is_paid INTEGER NOT NULL,
    live_game TEXT NOT NULL
);
INSERT INTO fight SELECT user_id, token, game_mode, stage_id, opponent_id, is_paid, live_game FROM battle;
DROP TABLE battle;
ALTER TABLE fight RENAME TO battle;
