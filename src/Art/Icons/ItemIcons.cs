using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>The icons of all items, created from the table of items.</summary>
static class ItemIcons
{
    const string Wearable = "ITM_EQ_", Ticket = "ITM_TK_P_";

    static readonly Lazy<Dictionary<string, Icon>> Drawn = new(() => GameData.Rows(typeof(ItemIcons).Assembly, "item-icons.tsv")
        .ToDictionary(row => row["code"], row => new Icon(row["drawing"], Dyes.Read(row)) { Sign = row["sign"] }));

    /// <summary>The main colour of an item's icon, by the code of the item.</summary>
    public static SKColor ColourOf(string code) => (Drawn.Value.GetValueOrDefault(code)?.Dyes ?? Dyes.Usual).Main;

    /// <summary>The icons by name. Items without a drawing are left out.</summary>
    public static Dictionary<string, Icon> Read(IEnumerable<Row> items)
    {
        var cloths = GameData.Rows(typeof(ItemIcons).Assembly, "cloth-colours.tsv").ToDictionary(row => row["set"], Dyes.Read);
        var icons = new Dictionary<string, Icon>();
        foreach (var row in items)
            if (Find(Drawn.Value, cloths, row["code"]) is { } icon)
                foreach (var (grade, id) in row["ids"].Split(',').Index())
                    icons.Add("item/" + id, IsWearable(row["code"]) ? icon with { Grade = grade + 1 } : icon);
        return icons;
    }

    static bool IsWearable(string code) => code.StartsWith(Wearable, StringComparison.Ordinal);

    static Icon? Find(Dictionary<string, Icon> drawn, Dictionary<string, Dyes> cloths, string code)
    {
        // For example, ITM_EQ_T01_MIL is the headgear of the first military set.
        if (IsWearable(code))
            return drawn.GetValueOrDefault($"{code[7]}{code[10..]}") is { } piece ? piece with { Dyes = cloths.GetValueOrDefault(code[8..], Dyes.Usual) } : null;
        if (!code.StartsWith(Ticket, StringComparison.Ordinal)) return drawn.GetValueOrDefault(code);
        // The tickets of each club have their own colour.
        var club = code[Ticket.Length..];
        var main = SKColor.FromHsl((club[0] * 47 + club[1] * 101) % 360, 66, 52);
        return new Icon("ticket", Dyes.Usual with { Main = main }) { Word = club };
    }
}
