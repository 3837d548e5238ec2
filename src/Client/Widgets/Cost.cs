using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Thing = Dorvane.Rules.Records.Item;

namespace Dorvane.Client.Widgets;

/// <summary>An amount that is needed, and how much of it the player owns.</summary>
public sealed record Cost(string Icon, string Name, long Owned, long Needed)
{
    public bool IsMet => Owned >= Needed;

    /// <summary>Energy and GRIT come back with every fight, so Space spends them like a click. Everything else takes a click, or Enter.</summary>
    public bool IsDear => Name != "GRIT";

    /// <summary>How much more the player needs.</summary>
    public long Missing => Math.Max(0, Needed - Owned);

    /// <summary>The same in words: "40 GRIT".</summary>
    public string Lack => $"{Missing:N0} {Name}";

    public static Cost Grit(GameHost game, long needed) => In(Thing.Grit, game.Session.wallet?.grit, needed);
    public static Cost Qel(GameHost game, long needed) => In(Thing.Qel, game.Session.wallet?.qel, needed);
    public static Cost Dv(GameHost game, long needed) => In(Thing.Dv, game.Session.wallet?.dv, needed);

    public static Cost Token(GameHost game, long needed) => new("currency/3", "Token", game.Session.userStatus?.pvp.pvp_token ?? 0, needed);

    static Cost In(int currency, double? owned, long needed) => new(Balance.Of(currency)!.Icon, Balance.Of(currency)!.Name, (long)(owned ?? 0), needed);

    /// <summary>A price in any of the market's currencies.</summary>
    public static Cost Money(GameHost game, string currency, long needed) => currency switch
    {
        "GRIT" => Grit(game, needed),
        "DV" => Dv(game, needed),
        "PVP_TOKEN" => Token(game, needed),
        _ => Qel(game, needed),
    };

    /// <summary>The price of a product. Null if it can't be read.</summary>
    public static Cost? Of(GameHost game, Product product) => product.Price() is var (currency, amount) ? Money(game, currency, amount) : null;

    /// <summary>The cost of a recipe or a level. Money can be a material, too.</summary>
    public static Cost Item(GameHost game, int id, long needed)
    {
        // Among the things, it has another name.
        if (id == Thing.Grit) return Grit(game, needed);
        var wallet = game.Session.wallet ?? new();
        double? balance = id switch
        {
            Thing.Dv => wallet.dv,
            Thing.Qel => wallet.qel,
            Thing.Ruby => wallet.ruby,
            Thing.Fxp => wallet.fxp,
            _ => null,
        };
        var owned = balance is { } money ? (long)Math.Round(money) : game.Session.items?.Find(item => item.item_id == id)?.amount ?? 0;
        return new($"item/{id}", MasterItemData.Find(id)?.item_name ?? "", owned, needed);
    }
}
