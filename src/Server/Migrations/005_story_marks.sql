-- The last stage won is stored as zone * 1000 + number in the zone, which new stages don't shift. Before, it was a count, and all stages were in the first zone.
ALTER TABLE player RENAME COLUMN stage_index TO story_mark;
ALTER TABLE player RENAME COLUMN stage_index_hard TO story_mark_hard;
UPDATE player SET story_mark = 1000 + story_mark WHERE story_mark > 0;
UPDATE player SET story_mark_hard = 1000 + story_mark_hard WHERE story_mark_hard > 0;
