-- The highest level takes less experience than before. More would be shown as 580 of 380.
UPDATE fighter SET exp = 800 WHERE exp > 800;
