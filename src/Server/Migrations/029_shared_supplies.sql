-- What a fighter takes into battle. Several can use the same pile, so the kind of the item is stored with each of them.
ALTER TABLE fighter ADD COLUMN supply_id INTEGER;
UPDATE fighter SET supply_id = (SELECT item_id FROM item WHERE item.fighter_id = fighter.fighter_id AND slot_id = 10);
UPDATE item SET fighter_id = NULL, slot_id = NULL WHERE slot_id = 10;
