CREATE INDEX battle_log_defender ON battle_log (defender_id);
