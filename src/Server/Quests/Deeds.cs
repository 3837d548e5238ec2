using Dorvane.Rules.Tables;
using Dorvane.Server.Players;

namespace Dorvane.Server.Quests;

/// <summary>
/// Counts for quests what the player does. A quest names its deed in the column "mission" of quests.tsv;
/// a deed counts for all its quests, whichever list they are in.
/// </summary>
static class Deeds
{
    static readonly ILookup<string, Row> Quests = QuestEndpoints.Rows.ToLookup(row => row["mission"]);

    public static void Count(this GameRequest request, string deed, int steps = 1)
    {
        if (steps < 1) return;
        foreach (var quest in Quests[deed])
            request.Execute("""
                INSERT INTO quest (user_id, quest_id, period, steps) VALUES (@UserId, @id, @period, @steps)
                ON CONFLICT DO UPDATE SET
                    steps = min(@total, excluded.steps + iif(period = excluded.period, steps, 0)),
                    is_claimed = iif(period = excluded.period, is_claimed, 0),
                    period = excluded.period
                """, new { request.UserId, id = quest.Int("id"), period = QuestEndpoints.Period(request, quest.Int("type")), steps, total = quest.Int("steps") });
    }

    /// <summary>Counts the first sign-in of a day.</summary>
    public static void CountSignIn(this GameRequest request)
    {
        var today = Calendar.Day(request.Now);
        var isNew = request.Execute("UPDATE player SET sign_in_date = @today WHERE user_id = @UserId AND sign_in_date <> @today", new { today, request.UserId }) > 0;
        if (isNew) request.Count(Mission.SignIn);
    }
}
