CREATE TABLE player (
    user_id INTEGER PRIMARY KEY REFERENCES user ON DELETE CASCADE,
    exp INTEGER NOT NULL DEFAULT 0,
    craft_exp INTEGER NOT NULL DEFAULT 0,
    -- The energy at the time energy_time. What has come back since then is added when it is read.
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
);

-- Ids are never used twice: a battle tells both teams' fighters apart by them.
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
CREATE INDEX fighter_user ON fighter (user_id);

CREATE TABLE item (
    rid INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    item_id INTEGER NOT NULL,
    amount INTEGER NOT NULL DEFAULT 1 CHECK (amount > 0),
    level INTEGER NOT NULL DEFAULT 1,
    -- The fighter who wears the item, and the slot.
    fighter_id INTEGER REFERENCES fighter ON DELETE SET NULL,
    slot_id INTEGER,
    UNIQUE (fighter_id, slot_id)
);
CREATE INDEX item_user ON item (user_id, item_id);

CREATE TABLE team (
    team_id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    name TEXT NOT NULL,
    fighter_1 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_2 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_3 INTEGER REFERENCES fighter ON DELETE SET NULL,
    fighter_4 INTEGER REFERENCES fighter ON DELETE SET NULL
);
CREATE INDEX team_user ON team (user_id);

-- The battle that a player is in. The next one replaces it, so a battle that was left doesn't block the player.
CREATE TABLE battle (
    battle_id INTEGER PRIMARY KEY AUTOINCREMENT,
    user_id INTEGER NOT NULL UNIQUE REFERENCES user ON DELETE CASCADE,
    token TEXT NOT NULL,
    game_mode INTEGER NOT NULL,
    stage_id TEXT NOT NULL,
    opponent_id INTEGER NOT NULL,
    -- Battles without energy bring no rewards.
    is_paid INTEGER NOT NULL
);

CREATE TABLE score (
    stage_id TEXT NOT NULL,
    user_id INTEGER NOT NULL REFERENCES user ON DELETE CASCADE,
    score INTEGER NOT NULL,
    wave_no INTEGER NOT NULL,
    progress INTEGER NOT NULL,
    PRIMARY KEY (stage_id, user_id)
) WITHOUT ROWID;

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
CREATE INDEX battle_log_attacker ON battle_log (attacker_id);
