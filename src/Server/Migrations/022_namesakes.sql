-- Several fighters of one player could have the same name. The first keeps it; the others get one that is free, unless the player has renamed them.
WITH
    known (number, name) AS (VALUES
        (0, 'Rook'), (1, 'Anvil'), (2, 'Sable'), (3, 'Jinx'), (4, 'Marrow'), (5, 'Tilde'), (6, 'Brick'), (7, 'Vesper'),
        (8, 'Kestrel'), (9, 'Domino'), (10, 'Ash'), (11, 'Quill'), (12, 'Havoc'), (13, 'Lumen'), (14, 'Onyx'), (15, 'Pepper'),
        (16, 'Ratchet'), (17, 'Sparrow'), (18, 'Tango'), (19, 'Umber'), (20, 'Viper'), (21, 'Wick'), (22, 'Yarrow'), (23, 'Zephyr'),
        (24, 'Bishop'), (25, 'Cinder'), (26, 'Dagger'), (27, 'Echo'), (28, 'Flint'), (29, 'Gauge'), (30, 'Hex'), (31, 'Indigo'),
        (32, 'Juno'), (33, 'Knox'), (34, 'Lynx'), (35, 'Moxie'), (36, 'Nova'), (37, 'Otter'), (38, 'Piston'), (39, 'Rusty'),
        (40, 'Slate'), (41, 'Torch'), (42, 'Velvet'), (43, 'Wolf'), (44, 'Axle'), (45, 'Bramble'), (46, 'Cobalt'), (47, 'Drift')),
    namesake AS (
        SELECT fighter_id, user_id, row_number() OVER (PARTITION BY user_id ORDER BY fighter_id) AS place
        FROM (
            SELECT fighter_id, user_id, row_number() OVER (PARTITION BY user_id, fighter.name ORDER BY fighter_id) AS bearer
            FROM fighter JOIN known ON known.name = fighter.name AND number = (token_id - 1001) % 48)
        WHERE bearer > 1),
    free AS (
        SELECT user_id, name, row_number() OVER (PARTITION BY user_id ORDER BY number) AS place
        FROM (SELECT DISTINCT user_id FROM namesake) AS player CROSS JOIN known
        WHERE NOT EXISTS (SELECT 1 FROM fighter WHERE fighter.user_id = player.user_id AND fighter.name = known.name COLLATE NOCASE))
UPDATE fighter SET name = free.name
FROM namesake JOIN free ON free.user_id = namesake.user_id AND free.place = namesake.place
WHERE fighter.fighter_id = namesake.fighter_id;
