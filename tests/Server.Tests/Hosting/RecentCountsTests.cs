using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Hosting;

public class RecentCountsTests
{
    /// <summary>Otherwise players couldn't sign in for hours after the computer's clock was put right, or after an attacker has tried thousands of passwords.</summary>
    [Fact]
    public void Nobody_has_to_wait_for_hours()
    {
        var clock = new SetClock();
        var counts = new RecentCounts<int>(20, TimeSpan.FromMinutes(5), clock);
        for (var time = 0; time < 1000; time++) counts.Add(1);
        Assert.True(counts.AreTooMany(1));
        clock.Pass(301);
        Assert.False(counts.AreTooMany(1));

        var wall = new WallClock();
        counts = new(2, TimeSpan.FromMinutes(5), wall);
        counts.Add(1);
        wall.Date = wall.Date.AddHours(-5);
        Assert.False(counts.AreTooMany(1));
    }
}
