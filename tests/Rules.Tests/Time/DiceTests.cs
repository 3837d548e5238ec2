/*
 * Checks that Dice is repeatable for a seed, stays in its range, whose upper bound is excluded,
 * and picks steadily when the list around an item changes.
 */
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Time;

public class DiceTests
{
    [Fact]
    public void Random_numbers_cover_their_range_and_repeat_with_the_seed()
    {
        int[] Draw(ulong seed)
        {
            var dice = new Dice(seed);
            return [.. Enumerable.Range(0, 2000).Select(_ => dice.Next(-3, 4))];
        }

        var draws = Draw(7);
        Assert.Equal([-3, -2, -1, 0, 1, 2, 3], draws.Distinct().Order());
        Assert.Equal(draws, Draw(7));
        Assert.NotEqual(draws, Draw(8));
    }

    [Fact]
    public void The_same_draw_picks_the_same_item_from_another_list()
    {
        var picked = Enumerable.Range(1, 2000).Select(seed => new Dice((ulong)seed).PickSteadily([1, 2, 3, 4], static item => item)).ToList();
        // Four items share 2000 draws, so about 500 each are expected. The seeds are fixed, so the
        // counts don't vary between runs.
        Assert.All(Enumerable.Range(1, 4), item => Assert.InRange(picked.Count(one => one == item), 430, 570));
        for (var seed = 1; seed <= picked.Count; seed++)
        {
            var item = picked[seed - 1];
            // If 4 was picked from the full list, the same seed must pick it from [1, 4] too,
            // although it now stands at another index.
            Assert.Equal(item, new Dice((ulong)seed).PickSteadily([item % 4 + 1, item], static item => item));
        }
    }

    [Theory]
    [InlineData(5, 5)]
    [InlineData(5, 0)]
    [InlineData(0, int.MinValue)]
    public void Equal_or_crossed_bounds_give_the_lower_bound(int from, int to) => Assert.Equal(from, new Dice(1).Next(from, to));
}
