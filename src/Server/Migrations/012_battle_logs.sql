-- After each arena fight, older ones between the same two are deleted. All fights against bots have the same opponent, so the index begins with the attacker.
DROP INDEX battle_log_attacker;
CREATE INDEX battle_log_attacker ON battle_log (attacker_id, defender_id);
