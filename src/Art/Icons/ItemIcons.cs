using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>The pictures of all goods, each from its row in the table of items.</summary>
static class ItemIcons
{
    const string Wearable = "ITM_EQ_", Ticket = "ITM_TK_P_";

    /// <summary>Colours that names of clothes speak of: the cloth, and what is sewn on it.</summary>
    static readonly Dictionary<string, Dyes> Cloths = new()
    {
        ["Desert"] = new(Tones.Of(0xD8B070), Tones.Of(0x8A6A42), Tones.Of(0xFFE2A0)),
        ["Blue"] = new(Tones.Of(0x4C7BE8), Tones.Of(0x2A3A8C), Tones.Of(0xFFD04A)),
        ["Red"] = new(Tones.Of(0xE0463E), Tones.Of(0x7A2434), Tones.Of(0xFFD04A)),
        ["Green"] = new(Tones.Of(0x4CB060), Tones.Of(0x24604C), Tones.Of(0xFFD04A)),
        ["Lime"] = new(Tones.Of(0xB4E03C), Tones.Of(0x5C3A8C), Tones.Of(0x46D6F6)),
        ["Devil"] = new(Tones.Of(0xC01E48), Tones.Of(0x4A1E58), Tones.Of(0xFF8A2E)),
    };

    public static Dictionary<string, Icon> ReadAll()
    {
        var drawn = IconTable.Rows("item-icons.tsv").ToDictionary(row => row("code"), row => new Icon(row("drawing"), Dyes.Read(row)) { Sign = row("sign") });
        var icons = new Dictionary<string, Icon>();
        foreach (var row in IconTable.Rows("items.tsv"))
            foreach (var (grade, id) in row("ids").Split(',').Index()) icons.Add("item/" + id, Find(drawn, row("code"), row("name"), grade + 1));
        return icons;
    }

    static Icon Find(Dictionary<string, Icon> drawn, string code, string name, int grade)
    {
        // ITM_EQ_T01_MIL is the first headgear of the military set.
        if (code.StartsWith(Wearable, StringComparison.Ordinal))
            return drawn[$"{code[7]}_{code[11..]}"] with { Dyes = Cloths.First(cloth => name.Contains(cloth.Key, StringComparison.Ordinal)).Value, Grade = grade };
        if (!code.StartsWith(Ticket, StringComparison.Ordinal)) return drawn[code];
        // Every club prints its tickets in a colour of its own.
        var club = code[Ticket.Length..];
        var main = SKColor.FromHsl((club[0] * 47 + club[1] * 101) % 360, 66, 52);
        return new Icon("ticket", Dyes.Usual with { Main = main }) { Word = club };
    }
}
