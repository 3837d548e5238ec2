namespace Dorvane.Server.Players;

/// <summary>The player's money.</summary>
static class Purse
{
    // The only place where a currency from a request becomes the name of a column.
    static readonly Dictionary<string, string> Columns = new()
    {
        ["QEL"] = "qel",
        ["DV"] = "dv",
        ["GRIT"] = "grit",
        ["RUBY"] = "ruby",
        ["FXP"] = "fxp",
        ["PVP_TOKEN"] = "pvp_token",
    };

    /// <summary>Currencies that are also items, in boxes and among the materials of recipes.</summary>
    static readonly Dictionary<int, string> Things = new() { [Item.Dv] = "DV", [Item.Qel] = "QEL", [Item.Ruby] = "RUBY", [Item.Grit] = "GRIT", [Item.Fxp] = "FXP" };

    /// <summary>Null for items that aren't money.</summary>
    public static string? CurrencyOf(int item_id) => Things.GetValueOrDefault(item_id);

    public static Wallet GetWallet(this GameRequest request) =>
        request.Find<Wallet>("SELECT qel, dv, grit, ruby, fxp FROM player WHERE user_id = @UserId", new { request.UserId })!;

    public static void Pay(this GameRequest request, string currency, int amount)
    {
        if (amount < 1 || !Columns.TryGetValue(currency, out var column)) throw new Refusal("This price isn't valid.");
        var isPaid = request.Execute($"UPDATE player SET {column} = {column} - @amount WHERE user_id = @UserId AND {column} >= @amount",
            new { amount, request.UserId }) > 0;
        if (!isPaid) throw new Refusal($"You need {amount:N0} {currency} for this.");
    }

    public static void Earn(this GameRequest request, string currency, int amount) =>
        request.Execute($"UPDATE player SET {Columns[currency]} = {Columns[currency]} + @amount WHERE user_id = @UserId", new { amount, request.UserId });

    public static void EarnExp(this GameRequest request, int amount) =>
        request.Execute("UPDATE player SET exp = exp + @amount WHERE user_id = @UserId", new { amount, request.UserId });
}
