using Dapper;
using Microsoft.Data.Sqlite;

namespace Dorvane.Client.Tests.Playing;

/// <summary>What a test's player has done without having done it: written into the file of the game's own server.</summary>
static class Deeds
{
    /// <summary>Finishes quests of this day and week. The game learns of it when it asks for its quests again.</summary>
    public static void Finish(this GamePlayer player, params ReadOnlySpan<int> quests)
    {
        var today = DateTime.UtcNow.Date;
        using var file = new SqliteConnection($"Data Source={Path.Combine(player.Game.Options.ServerFolder, "dorvane.db")}");
        foreach (var quest in quests)
        {
            var begun = quest is >= 7 and <= 14 ? today.AddDays(-(((int)today.DayOfWeek + 6) % 7)) : today;
            file.Execute("INSERT OR REPLACE INTO quest (user_id, quest_id, period, steps, is_claimed) SELECT user_id, @quest, @period, 1000, 0 FROM player",
                new { quest, period = begun.ToString("yyyy-MM-dd") });
        }
    }
}
