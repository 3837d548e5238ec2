using Dapper;
using Microsoft.Data.Sqlite;

namespace Dorvane.Client.Tests.Playing;

/// <summary>What a test's player owns without having earned it: written into the file of the game's own server.</summary>
static class Gifts
{
    /// <summary>Puts things into the bag of the only player, in place of what there was of their kind.</summary>
    public static void Give(this GamePlayer player, params ReadOnlySpan<(int Item, int Amount)> things)
    {
        foreach (var (item, amount) in things)
            player.Write("DELETE FROM item WHERE item_id = @item; INSERT INTO item (user_id, item_id, amount) SELECT user_id, @item, @amount FROM player", new { item, amount });
    }

    /// <summary>Changes the player's row: "energy = 5000".</summary>
    public static void Set(this GamePlayer player, string change) => player.Write($"UPDATE player SET {change}");

    static void Write(this GamePlayer player, string command, object? values = null)
    {
        using var file = new SqliteConnection($"Data Source={Path.Combine(player.Game.Options.ServerFolder, "dorvane.db")}");
        file.Execute(command, values);
        player.WaitFor(player.Game.Backend.User.GetUserStatus(true));
    }
}
