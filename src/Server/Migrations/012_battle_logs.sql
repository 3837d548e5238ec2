-- After each fight in the arena the older ones between the same two go. All players have fights against bots: nobody shall look through everybody's.
DROP INDEX battle_log_attacker;
CREATE INDEX battle_log_attacker ON battle_log (attacker_id, defender_id);
