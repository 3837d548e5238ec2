using System.Diagnostics;
using System.Globalization;
using System.Text.Json.Serialization;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Records;

/// <summary>A product in the market.</summary>
public sealed class Product
{
    /// <summary>The scouts for fighters and for equipment.</summary>
    public const int SingleScout = 3001, EquipmentScout = 3010;

    /// <summary>The largest amount per request.</summary>
    public const int MostAtOnce = 10;

    /// <summary>The tabs of the market in their order, with their names in <see cref="category"/>. The last one is the arena's shop, which has no other.</summary>
    public static IReadOnlyList<(string Category, string Title, string Icon)> Tabs { get; } =
    [
        ("featured", "FEATURED", ""),
        ("special", "BUNDLES", ""),
        ("scout", "SCOUT", ""),
        ("qel_shop", "QEL SHOP", "currency/1"),
        ("grit_shop", "GRIT SHOP", "currency/0"),
        ("currency", "CURRENCY", ""),
        ("arena_shop", "", ""),
    ];

    public const int ScoutTab = 2, ArenaTab = 6;

    // Currencies in the order in which a price is searched for them, with their glyphs.
    static readonly (string Code, int Glyph)[] Currencies = [("QEL", 1), ("GRIT", 0), ("DV", 2), ("PVP_TOKEN", 3)];

    public int product_id;
    public string product_name = "";
    public string product_code = "";
    public int? product_type;
    /// <summary>The names of the tabs that show the product.</summary>
    public string category = "";
    public string description = "";
    /// <summary>An amount and its currency, such as "1,500 QEL".</summary>
    public string price = "";
    public string? listing_date;
    public string? expiry_date;
    public int? limit_per_user;
    public int? daily_limit_per_user;
    public int? limit_per_week;
    public int purchased_count;
    public int purchased_day_count;
    public int purchased_week_count;
    public List<ProductItem> items = [];

    public sealed class ProductItem
    {
        public int item_id;
        public string item_name = "";
        public string image_url = "";
        public float? amount;
        public string item_code = "";
    }

    public bool CheckCategory(int tab) => tab >= 0 && tab < Tabs.Count && category.Contains(Tabs[tab].Category);

    /// <summary>Whole days until a date. Null for an empty or unreadable one: the sale then has no end.</summary>
    public static int? GetDayLeft(string? date, DateTime now)
    {
        if (string.IsNullOrEmpty(date)) return null;
        if (DateTime.TryParseExact(date, "yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture, DateTimeStyles.None, out var end)) return (int)(end - now).TotalDays;
        Trace.TraceWarning($"A sale can't end on \"{date}\".");
        return null;
    }

    /// <summary>How many the player may still buy.</summary>
    public int GetItemLeftAmount(DateTime now)
    {
        if (GetDayLeft(expiry_date, now) < 1) return 0;
        return FindLimit()?.Left ?? 1000;
    }

    public bool isEligible(Wallet wallet, int arena_token, DateTime now) =>
        GetItemLeftAmount(now) > 0 && Price() is var (currency, amount) && Balance(wallet, arena_token, currency) >= amount;

    /// <summary>The price as a currency and a number, or null when it can't be read.</summary>
    public (string Currency, int Amount)? Price()
    {
        var currency = Array.Find(Currencies, one => price.Contains(one.Code)).Code;
        return currency is not null && int.TryParse(price.Replace(currency, "").Replace(",", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var amount)
            ? (currency, amount) : null;
    }

    /// <summary>Energy isn't sold to players who have more than this, because it would be wasted.</summary>
    const int PlentyOfEnergy = 90;

    [JsonIgnore] public bool IsEnergy => items.Count > 0 && items[0].item_code.Equals("ENERGY", StringComparison.OrdinalIgnoreCase);

    /// <summary>Why the player can't buy the product now, in a few words; empty if nothing prevents it.</summary>
    public string WhyNotBuy(Wallet wallet, UserStatus status, DateTime now)
    {
        if (WhyNotSold(status, now) is { Length: > 0 } reason) return reason;
        if (isEligible(wallet, status.pvp.pvp_token, now)) return "";
        return Price() is var (currency, amount)
            ? $"You need {Math.Ceiling(amount - Balance(wallet, status.pvp.pvp_token, currency)):N0} more {(currency == "PVP_TOKEN" ? "tokens" : currency)}"
            : "Not for sale";
    }

    /// <summary>The player could buy it with more money.</summary>
    public bool IsTooDear(Wallet wallet, UserStatus status, DateTime now) =>
        Price() is not null && WhyNotSold(status, now).Length == 0 && !isEligible(wallet, status.pvp.pvp_token, now);

    /// <summary>Reasons that have nothing to do with money.</summary>
    string WhyNotSold(UserStatus status, DateTime now)
    {
        if (GetDayLeft(expiry_date, now) < 1) return "The sale is over";
        if (FindLimit() is { Left: < 1 } limit) return limit.SoldOut;
        if (status.level >= UserStatus.HighestLevel && items is [var only] && MasterItemData.Find(only.item_id)?.IsBoost == true) return "You have the highest level";
        return IsEnergy && status.current_energy > PlentyOfEnergy ? $"Only at {PlentyOfEnergy} energy or less" : "";
    }

    static double Balance(Wallet wallet, int arena_token, string currency) =>
        currency switch { "QEL" => wallet.qel, "GRIT" => wallet.grit, "DV" => wallet.dv, _ => arena_token };

    [JsonIgnore] public bool IsSoldOut => FindLimit() is { Left: < 1 };

    public string GetTextLimit(DateTime now)
    {
        if (GetDayLeft(expiry_date, now) is { } days) return $"{days} Days left";
        return FindLimit() is { } limit ? $"{limit.Left} Item left{limit.Span}" : "";
    }

    public string GetPriceText()
    {
        var (code, glyph) = Array.Find(Currencies, one => price.Contains(one.Code));
        return code is null ? price : $"    <size=50px><sprite index={glyph}><size=25px><voffset=-0.5em>{price.Replace(code, "")}";
    }

    public void IncreasePurchaseCount(int amount = 1)
    {
        if (limit_per_user > 0) purchased_count += amount;
        if (limit_per_week > 0) purchased_week_count += amount;
        if (daily_limit_per_user > 0) purchased_day_count += amount;
    }

    /// <summary>How many are left, for which time, and what is said when there are none.</summary>
    readonly record struct Limit(int Left, string Span, string SoldOut);

    /// <summary>Only the first limit that is set counts.</summary>
    Limit? FindLimit() =>
        limit_per_user > 0 ? new(limit_per_user.Value - purchased_count, "", "Already bought")
        : limit_per_week > 0 ? new(limit_per_week.Value - purchased_week_count, " this week", "Sold out until Monday")
        : daily_limit_per_user > 0 ? new(daily_limit_per_user.Value - purchased_day_count, " today", "Sold out until tomorrow")
        : null;
}
