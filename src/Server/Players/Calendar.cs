namespace Dorvane.Server.Players;

/// <summary>Days and weeks for quests and shops, in UTC, as texts that sort by date.</summary>
static class Calendar
{
    public static string Day(DateTimeOffset now) => now.ToString("yyyy-MM-dd");

    /// <summary>The Monday with which the week began.</summary>
    public static string Week(DateTimeOffset now) => Day(now.AddDays(-(((int)now.DayOfWeek + 6) % 7)));

    /// <summary>True until a later day begins: setting the clock back over midnight doesn't bring a new one.</summary>
    public static bool IsStill(string day, string now) => string.CompareOrdinal(day, now) >= 0;

    /// <summary>Corrects dates from the future, left by a clock that ran days ahead. They would hold rewards and quests back until then.</summary>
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
