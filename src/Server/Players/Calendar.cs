namespace Dorvane.Server.Players;

/// <summary>Days and weeks as quests and shops count them, in universal time. Later ones sort behind earlier ones.</summary>
static class Calendar
{
    public static string Day(DateTimeOffset now) => now.ToString("yyyy-MM-dd");

    /// <summary>The Monday with which the week began.</summary>
    public static string Week(DateTimeOffset now) => Day(now.AddDays(-(((int)now.DayOfWeek + 6) % 7)));

    /// <summary>It lasts until a later one begins. A clock that is put back over midnight brings none again.</summary>
    public static bool IsStill(string day, string now) => string.CompareOrdinal(day, now) >= 0;

    /// <summary>A clock that ran days ahead and was put right must not hold anything back until it is there again.</summary>
    public static void PutDaysRight(this GameRequest request) => request.Execute("""
        UPDATE player SET
            checkin_date = iif(checkin_date > @tomorrow, @today, checkin_date),
            arena_date = iif(arena_date > @tomorrow, @today, arena_date),
            gift_date = iif(gift_date > @tomorrow, @today, gift_date),
            sign_in_date = iif(sign_in_date > @tomorrow, @today, sign_in_date)
        WHERE user_id = @UserId;
        UPDATE quest SET period = @today WHERE user_id = @UserId AND period > @tomorrow
        """, new { request.UserId, today = Day(request.Now), tomorrow = Day(request.Now.AddDays(1)) });
}
