namespace Dorvane.Server.Players;

/// <summary>Days and weeks for quests and shops, in UTC, as texts that sort by date.</summary>
static class Calendar
{
    public static string Day(DateTimeOffset now) => now.ToString("yyyy-MM-dd");

    /// <summary>The Monday with which the week began.</summary>
    public static string Week(DateTimeOffset now) => Day(now.AddDays(-(((int)now.DayOfWeek + 6) % 7)));
}
