-- Nobody was to fight: the player has asked for the rewards alone.
ALTER TABLE battle ADD COLUMN is_skip INTEGER NOT NULL DEFAULT 0;
-- What a victory has come to whose report came too soon. It isn't repeated again.
ALTER TABLE battle ADD COLUMN course TEXT;
-- Victories over people who gave up before there was a fight: how many were paid on the last day that had some.
ALTER TABLE player ADD COLUMN gift_date TEXT NOT NULL DEFAULT '';
ALTER TABLE player ADD COLUMN gifts INTEGER NOT NULL DEFAULT 0;
-- In milliseconds from now on: the shortest battles take less than a second.
UPDATE battle SET begun = begun * 1000;
