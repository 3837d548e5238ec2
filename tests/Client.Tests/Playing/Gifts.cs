using Dapper;
using Dorvane.Client.Quests;
using DV;
using Microsoft.Data.Sqlite;

namespace Dorvane.Client.Tests.Playing;

/// <summary>Gives test players what they haven't earned, by writing to the database of the game's own server.</summary>
static class Gifts
{
    /// <summary>What <see cref="Change"/> and <see cref="Recruit"/> need for a fighter who has nothing left to learn.</summary>
    public const string Trained = "level = 6, exp = 1000, skill_upgrade_1 = 1, skill_upgrade_2 = 2, stats_upgrade_1 = 1, stats_upgrade_2 = 1, stats_upgrade_3 = 1";

    /// <summary>Puts items into the bag of the only player, replacing those of the same kind.</summary>
    public static void Give(this GamePlayer player, params ReadOnlySpan<(int Item, int Amount)> things)
    {
        foreach (var (item, _) in things) player.Write("DELETE FROM item WHERE item_id = @item", new { item });
        foreach (var (item, amount) in things)
            player.Write("INSERT INTO item (user_id, item_id, amount) SELECT user_id, @item, @amount FROM player", new { item, amount });
        player.Reload();
    }

    /// <summary>Removes an item like another program of the same player would. This client learns of it only when the server refuses something.</summary>
    public static void Lose(this GamePlayer player, int item) => player.Write("DELETE FROM item WHERE item_id = @item", new { item });

    /// <summary>Removes all boxes in the same way. The lobby would offer to open one before it proposes anything else.</summary>
    public static void LoseBoxes(this GamePlayer player)
    {
        foreach (var box in player.Game.Session.items!.Where(static item => item.IsBox).ToList()) player.Lose(box.item_id);
    }

    /// <summary>Claims what quests have paid so far. The lobby would offer that before anything that costs something.</summary>
    public static void TakeRewards(this GamePlayer player)
    {
        var quests = player.Game.Backend.Quests;
        player.WaitFor(quests.GetQuest());
        player.WaitFor(quests.ClaimQuestRewards(WaitingRewards.Of(player.Game.Session).Select(static quest => quest.quest_id)));
    }

    /// <summary>Dismisses a fighter in the same way.</summary>
    public static void Dismiss(this GamePlayer player, int fighter) => player.Write("DELETE FROM fighter WHERE fighter_id = @fighter", new { fighter });

    /// <summary>Changes balances in the same way. "grit = 40" sets what is left.</summary>
    public static void Spend(this GamePlayer player, string left) => player.Write($"UPDATE player SET {left}");

    /// <summary>Empties a table, as if the server had been reset.</summary>
    public static void Forget(this GamePlayer player, string table) => player.Write("DELETE FROM " + table);

    /// <summary>Changes the player's data, such as "energy = 5000", and loads it.</summary>
    public static void Set(this GamePlayer player, string change)
    {
        player.Spend(change);
        player.Reload();
    }

    /// <summary>Lets the player have begun some days ago.</summary>
    public static void BeginEarlier(this GamePlayer player, int days)
    {
        player.Write("UPDATE user SET created = created - @days * 86400", new { days });
        player.Reload();
    }

    /// <summary>Changes the data of one of the player's fighters, and loads it.</summary>
    public static void Change(this GamePlayer player, Fighter fighter, string change)
    {
        player.Write($"UPDATE fighter SET {change} WHERE fighter_id = @fighter_id", new { fighter.fighter_id });
        player.Reload();
    }

    /// <summary>Leaves no fighter anything to learn.</summary>
    public static void TrainAll(this GamePlayer player)
    {
        player.Write($"UPDATE fighter SET {Trained}");
        player.Reload();
    }

    /// <summary>
    /// Buys a recruit for the usual price, and gives it the data that the test needs. The game only learns of them once they are complete:
    /// it looks for their place in the team at once, and recruits are random.
    /// </summary>
    public static Fighter Recruit(this GamePlayer player, string change)
    {
        var joining = player.Game.Backend.Get<ItemshopRepository>().MintOffChainFighter(0, 0, 0);
        player.WaitFor(joining);
        var fighter_id = joining.GetAwaiter().GetResult().properties.fighter_id;
        player.Write($"UPDATE fighter SET {change} WHERE fighter_id = @fighter_id", new { fighter_id });
        player.Reload();
        return player.Game.Session.getFighterById(fighter_id)!;
    }

    /// <summary>Completes quests of this day and week. The client learns of it when it loads its quests again.</summary>
    public static void Finish(this GamePlayer player, params ReadOnlySpan<int> quests)
    {
        var today = DateTime.UtcNow.Date;
        foreach (var quest in quests)
        {
            var begun = quest is >= 7 and <= 14 ? today.AddDays(-(((int)today.DayOfWeek + 6) % 7)) : today;
            player.Write("INSERT OR REPLACE INTO quest (user_id, quest_id, period, steps, is_claimed) SELECT user_id, @quest, @period, 1000, 0 FROM player",
                new { quest, period = begun.ToString("yyyy-MM-dd") });
        }
    }

    /// <summary>Gives the player all stars of the stages won.</summary>
    public static void WinAllStars(this GamePlayer player) => player.Write("UPDATE score SET stars = 3");

    /// <summary>Adds victories of many other players on a stage, all with the same score.</summary>
    public static void LetOthersWin(this GamePlayer player, string stage, int players, int score) => player.Write("""
        CREATE TEMP TABLE other AS WITH RECURSIVE number(id) AS (SELECT 5000 UNION ALL SELECT id + 1 FROM number LIMIT @players) SELECT id FROM number;
        INSERT INTO user (user_id, username, secret, created) SELECT id, 'other' || id, '', 0 FROM other;
        INSERT INTO player (user_id, player_name, energy, energy_time) SELECT id, 'Other', 0, 0 FROM other;
        INSERT INTO score (stage_id, user_id, score, wave_no, progress) SELECT @stage, id, @score, 1, 100 FROM other
        """, new { stage, players, score });

    static void Write(this GamePlayer player, string command, object? values = null)
    {
        using var file = new SqliteConnection($"Data Source={Path.Combine(player.Game.Options.ServerFolder, "dorvane.db")}");
        file.Execute(command, values);
    }

    static void Reload(this GamePlayer player) => player.WaitFor(player.Game.Backend.User.GetUserStatus(true));
}
