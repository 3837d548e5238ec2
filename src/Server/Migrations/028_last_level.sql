-- The highest level takes less experience than before. More would be shown as 580 of 280.
UPDATE fighter SET exp = 700 WHERE exp > 700;
