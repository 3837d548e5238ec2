using Dorvane.Art.Figures.Drawing;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>The colours that an object takes from its owner. All others are fixed in the drawing.</summary>
sealed record Dyes(SKColor Main, SKColor Second, SKColor Trim)
{
    public static readonly Dyes Usual = new(Tones.Of(0xF0803C), Tones.Of(0x4C5BD0), Tones.Of(0xFFD04A));

    static readonly Dictionary<string, SKColor> Known = new (string Name, uint Colour)[]
    {
        ("skin", 0xF0B287), ("steel", 0xBCC8E0), ("iron", 0x6C7599), ("dark", 0x3D335C), ("ink", 0x170E26), ("white", 0xFFFAEE), ("paper", 0xF3E3C6),
        ("gold", 0xFFC63A), ("wood", 0xB9763F), ("leather", 0x8A5438), ("red", 0xE93F48), ("orange", 0xFF8A2E), ("green", 0x4FC45C),
        ("lime", 0xB2E83C), ("teal", 0x35C4B4), ("blue", 0x4A8CF5), ("sky", 0x8FE0FA), ("purple", 0x9A5CF0), ("pink", 0xFF6FB0),
    }.ToDictionary(known => known.Name, known => Tones.Of(known.Colour));

    /// <summary>Reads the columns main, second and trim. An empty one gives the default colour.</summary>
    public static Dyes Read(Row row)
    {
        SKColor Read(string column, SKColor usual) => row[column] is { Length: > 0 } name ? Usual.Find(name) : usual;
        return new(Read("main", Usual.Main), Read("second", Usual.Second), Read("trim", Usual.Trim));
    }

    /// <summary>Finds a colour by name or number. A plus makes it lighter, a minus darker.</summary>
    public SKColor Find(string name)
    {
        if (name[^1] == '+') return Tones.Mix(Find(name[..^1]), SKColors.White, .38f);
        if (name[^1] == '-') return Tones.Dark(Find(name[..^1]), .34f);
        return name switch
        {
            "main" => Main,
            "second" => Second,
            "trim" => Trim,
            _ => Known.TryGetValue(name, out var colour) ? colour : SKColor.Parse(name),
        };
    }
}
