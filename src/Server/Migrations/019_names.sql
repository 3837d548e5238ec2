-- Names are in another table than the pictures, because changing a row writes all of it anew.
ALTER TABLE player ADD COLUMN player_name TEXT NOT NULL DEFAULT '';
UPDATE player SET player_name = (SELECT player_name FROM user WHERE user.user_id = player.user_id);
ALTER TABLE user DROP COLUMN player_name;
