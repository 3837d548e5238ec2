/*
 * Checks that IsArenaOpen includes both the first and the last minute, also past midnight, and
 * that a start which is no time leaves the arena open at 03:00.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tests.Records;

public sealed class ConsulTests
{
    [Theory]
    [InlineData("13:00", "15:00", "12:59 no, 13:00 yes, 15:00 yes, 15:01 no")]
    [InlineData("22:00", "02:00", "21:59 no, 22:00 yes, 00:00 yes, 02:00 yes, 02:01 no")]
    [InlineData("at noon", "15:00", "03:00 yes")]
    public void The_arena_keeps_its_hours_also_past_midnight(string start, string end, string answers)
    {
        var settings = new Consul { PVP_START_TIME = start, PVP_END_TIME = end };
        Assert.All(answers.Split(", "), answer => Assert.Equal(answer.EndsWith("yes"), settings.IsArenaOpen(new DateTime(2026, 5, 4) + TimeSpan.Parse(answer[..5]))));
    }
}
