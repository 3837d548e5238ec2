-- 0 is a victory whose stars nobody has stored. It counts as one, until the game tells what it remembers.
UPDATE score SET stars = 0 WHERE stars = 1;
