namespace Dorvane.Server.Players;

/// <summary>Days and weeks as quests and shops count them, in universal time. Later ones sort behind earlier ones.</summary>
static class Calendar
{
    public static string Day(DateTimeOffset now) => now.ToString("yyyy-MM-dd");

    /// <summary>The Monday with which the week began.</summary>
    public static string Week(DateTimeOffset now) => Day(now.AddDays(-(((int)now.DayOfWeek + 6) % 7)));
}
