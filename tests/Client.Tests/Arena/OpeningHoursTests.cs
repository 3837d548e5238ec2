/*
 * Checks when the arena is open, how its hours are displayed and how long it stays closed to a
 * player who has left a match, with settings kept in memory.
 */
using Dorvane.Client.Arena;
using Dorvane.Client.Tests.Backend;
using DV;

namespace Dorvane.Client.Tests.Arena;

public sealed class OpeningHoursTests
{
    /// <summary>
    /// The moments to check are counted from this day, not from the real clock.
    /// </summary>
    static readonly DateTime Day = new(2026, 5, 4);

    /// <summary>
    /// The last minute counts in full, hours may run past midnight, and a start that isn't a time
    /// leaves the arena open.
    /// </summary>
    [Theory]
    [InlineData("13:00", "15:00", "12:59:59", false)]
    [InlineData("13:00", "15:00", "13:00:00", true)]
    [InlineData("13:00", "15:00", "15:00:59", true)]
    [InlineData("13:00", "15:00", "15:01:00", false)]
    [InlineData("22:00", "02:00", "23:30:00", true)]
    [InlineData("22:00", "02:00", "03:00:00", false)]
    [InlineData("00:00", "23:59", "23:59:30", true)]
    [InlineData("noon", "15:00", "03:00:00", true)]
    public void The_arena_opens_by_the_settings(string start, string end, string now, bool isOpen) =>
        Assert.Equal(isOpen, new OpeningHours(new SettingsInMemory(), new() { PVP_START_TIME = start, PVP_END_TIME = end }).CompareArenaTime(Day + TimeSpan.Parse(now)));

    [Fact]
    public void Opening_hours_are_shown_in_local_time()
    {
        var east = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(7), "east", "east");
        // Seven hours after 23:30 is 06:30 on the next day, and text that isn't a time comes back
        // unchanged.
        Assert.Equal(("20:00", "06:30 AM", "soon"), (OpeningHours.ConvertUTCToLocalTIme("13:00", east, Day), OpeningHours.CalculateGMTTime("23:30"), OpeningHours.CalculateGMTTime("soon")));
    }

    [Theory]
    [InlineData(599, false)]
    [InlineData(600, true)]
    [InlineData(-50, true)] // somebody has set the clock back
    public void Leaving_a_match_closes_the_arena_for_ten_minutes(int seconds, bool mayJoin)
    {
        var settings = new SettingsInMemory();
        settings.SetString(SavedKeys.PlayerAfkTime, Day.ToString("s"));
        Assert.Equal(mayJoin, new OpeningHours(settings, new()).CanPlayerJoin(Day.AddSeconds(seconds)));
        // Permission erases the saved time, while a refusal keeps it.
        Assert.Equal(mayJoin, settings.GetString(SavedKeys.PlayerAfkTime).Length == 0);
    }
}
