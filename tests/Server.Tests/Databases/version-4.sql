BEGIN TRANSACTION;
CREATE TABLE battle (
    battle_id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL UNIQUE REFERENCES user ON DELETE CASCADE,
    token TEXT NOT NULL,
    game_mode INTEGER NOT NULL,
    stage_id TEXT NOT NULL,
    opponent_id INTEGER NOT NULL,
    -- A battle without energy is fought for nothing.
    is_paid INTEGER NOT NULL
);
CREATE TABLE battle_log (
    log_id INTEGER PRIMARY KEY,
    attacker_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    -- 0 is a team of bots.
    defender_id INTEGER NOT NULL,
    battle_result INTEGER NOT NULL,
    earn_point INTEGER NOT NULL,
    is_flawless_victory INTEGER NOT NULL,
    time INTEGER NOT NULL
);
CREATE TABLE fighter (
    fighter_id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    token_id INTEGER NOT NULL,
    class_id INTEGER NOT NULL,
    rarity_id INTEGER NOT NULL DEFAULT 1,
    name TEXT NOT NULL,
    level INTEGER NOT NULL DEFAULT 1,
    exp INTEGER NOT NULL DEFAULT 0,
    skill_point INTEGER NOT NULL DEFAULT 0,
    skill_upgrade_1 INTEGER NOT NULL DEFAULT 0,
    skill_upgrade_2 INTEGER NOT NULL DEFAULT 0,
    stats_upgrade_1 INTEGER NOT NULL DEFAULT 0,
    stats_upgrade_2 INTEGER NOT NULL DEFAULT 0,
    stats_upgrade_3 INTEGER NOT NULL DEFAULT 0,
    skillpoint_upgrade_1 INTEGER NOT NULL DEFAULT 0,
    skillpoint_upgrade_2 INTEGER NOT NULL DEFAULT 0,
    custom_skill TEXT
);
INSERT INTO "fighter" VALUES(1,1,1001,1,1,'Rook',1,0,0,0,0,0,0,0,0,0,NULL);
INSERT INTO "fighter" VALUES(2,1,1002,2,1,'Anvil',1,0,0,0,0,0,0,0,0,0,NULL);
INSERT INTO "fighter" VALUES(3,1,1003,3,1,'Sable',1,0,0,0,0,0,0,0,0,0,NULL);
INSERT INTO "fighter" VALUES(4,1,1004,6,1,'Jinx',1,0,0,0,0,0,0,0,0,0,NULL);
CREATE TABLE item (
    rid INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    item_id INTEGER NOT NULL,
    amount INTEGER NOT NULL DEFAULT 1 CHECK (amount > 0),
    level INTEGER NOT NULL DEFAULT 1,
    -- Who wears it, and where.
    fighter_id INTEGER REFERENCES fighter ON DELETE SET NULL,
    slot_id INTEGER,
    UNIQUE (fighter_id, slot_id)
);
INSERT INTO "item" VALUES(1,1,139,3,1,NULL,NULL);
INSERT INTO "item" VALUES(2,1,157,1,1,NULL,NULL);
INSERT INTO "item" VALUES(3,1,147,4,1,NULL,NULL);
INSERT INTO "item" VALUES(4,1,148,2,1,NULL,NULL);
INSERT INTO "item" VALUES(5,1,1,6,1,NULL,NULL);
INSERT INTO "item" VALUES(6,1,2,5,1,NULL,NULL);
INSERT INTO "item" VALUES(7,1,3,5,1,NULL,NULL);
INSERT INTO "item" VALUES(8,1,20005,1,1,NULL,NULL);
INSERT INTO "item" VALUES(9,1,20007,1,1,NULL,NULL);
INSERT INTO "item" VALUES(10,1,10033,1,1,NULL,NULL);
INSERT INTO "item" VALUES(11,1,10035,1,1,NULL,NULL);
INSERT INTO "item" VALUES(12,1,603,1,1,NULL,NULL);
CREATE TABLE player (
    user_id INTEGER PRIMARY KEY REFERENCES user ON DELETE CASCADE,
    exp INTEGER NOT NULL DEFAULT 0,
    craft_exp INTEGER NOT NULL DEFAULT 0,
    -- Energy as it was at one moment; what has come back since is added when somebody looks.
    energy INTEGER NOT NULL,
    energy_time INTEGER NOT NULL,
    qel INTEGER NOT NULL DEFAULT 0 CHECK (qel >= 0),
    dv INTEGER NOT NULL DEFAULT 0 CHECK (dv >= 0),
    grit INTEGER NOT NULL DEFAULT 0 CHECK (grit >= 0),
    ruby INTEGER NOT NULL DEFAULT 0 CHECK (ruby >= 0),
    fxp INTEGER NOT NULL DEFAULT 0 CHECK (fxp >= 0),
    stage_index INTEGER NOT NULL DEFAULT 0,
    stage_index_hard INTEGER NOT NULL DEFAULT 0,
    pvp_score INTEGER NOT NULL DEFAULT 0,
    pvp_token INTEGER NOT NULL DEFAULT 0 CHECK (pvp_token >= 0),
    frame_id INTEGER,
    current_team_id INTEGER REFERENCES team ON DELETE SET NULL,
    attacker_team_id INTEGER REFERENCES team ON DELETE SET NULL,
    defender_team_id INTEGER REFERENCES team ON DELETE SET NULL,
    -- Daily rewards taken so far, and the day of the last one.
    checkin_count INTEGER NOT NULL DEFAULT 0,
    checkin_date TEXT NOT NULL DEFAULT ''
, boost_battles INTEGER NOT NULL DEFAULT 0, boost_percent INTEGER NOT NULL DEFAULT 0);
INSERT INTO "player" VALUES(1,192,0,70,1777924800,3145,68,540,200,0,3,1,0,0,NULL,NULL,NULL,NULL,0,'',0,0);
CREATE TABLE purchase (
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    product_id INTEGER NOT NULL,
    day TEXT NOT NULL,
    amount INTEGER NOT NULL,
    PRIMARY KEY (user_id, product_id, day)
) WITHOUT ROWID;
CREATE TABLE quest (
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    quest_id INTEGER NOT NULL,
    period TEXT NOT NULL,
    steps INTEGER NOT NULL,
    is_claimed INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (user_id, quest_id)
) WITHOUT ROWID;
INSERT INTO "quest" VALUES(1,1,'2026-05-04',1,0);
INSERT INTO "quest" VALUES(1,2,'2026-05-04',3,0);
INSERT INTO "quest" VALUES(1,4,'2026-05-04',2,0);
INSERT INTO "quest" VALUES(1,7,'2026-05-04',1,0);
INSERT INTO "quest" VALUES(1,9,'2026-05-04',5,0);
INSERT INTO "quest" VALUES(1,10,'2026-05-04',5,0);
INSERT INTO "quest" VALUES(1,13,'2026-05-04',240,0);
INSERT INTO "quest" VALUES(1,14,'2026-05-04',192,0);
CREATE TABLE score (
    stage_id TEXT NOT NULL,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    score INTEGER NOT NULL,
    wave_no INTEGER NOT NULL,
    progress INTEGER NOT NULL,
    PRIMARY KEY (stage_id, user_id)
) WITHOUT ROWID;
INSERT INTO "score" VALUES('STG001_1',1,4321,2,100);
INSERT INTO "score" VALUES('STG001_1_Hard',1,4321,2,100);
INSERT INTO "score" VALUES('STG001_2',1,4321,2,100);
INSERT INTO "score" VALUES('STG001_3',1,4321,2,100);
INSERT INTO "score" VALUES('STGHell_1',1,4321,2,100);
CREATE TABLE team (
    team_id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    name TEXT NOT NULL,
    fighter_1 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_2 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_3 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_4 INTEGER REFERENCES fighter ON DELETE SET NULL
);
INSERT INTO "team" VALUES(1,1,'Default Team',2,1,3,4);
CREATE TABLE token (
    hash TEXT PRIMARY KEY,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    expires INTEGER NOT NULL
) WITHOUT ROWID;
CREATE TABLE user (
    user_id INTEGER PRIMARY KEY,
    username TEXT NOT NULL UNIQUE,
    -- A slow salted hash of what the player signs in with: a password's digest or the account key of a device.
    secret TEXT NOT NULL,
    player_name TEXT NOT NULL DEFAULT '',
    profile_image TEXT NOT NULL DEFAULT '',
    created INTEGER NOT NULL
);
INSERT INTO "user" VALUES(1,'device:2519b49bcf69feac270ac3c8631539e8caed4c7e6a62c6cc5511228a61780745','','DV#1','',1777924800);
CREATE INDEX fighter_user ON fighter (user_id);
CREATE INDEX item_user ON item (user_id, item_id);
CREATE INDEX team_user ON team (user_id);
CREATE INDEX battle_log_attacker ON battle_log (attacker_id);
CREATE INDEX battle_log_defender ON battle_log (defender_id);
DELETE FROM "sqlite_sequence";
INSERT INTO "sqlite_sequence" VALUES('fighter',4);
INSERT INTO "sqlite_sequence" VALUES('item',12);
INSERT INTO "sqlite_sequence" VALUES('team',1);
INSERT INTO "sqlite_sequence" VALUES('battle',5);
COMMIT;
PRAGMA user_version = 4;
