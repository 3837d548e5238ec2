using System.Globalization;
using System.Text.RegularExpressions;

namespace Dorvane.Engine.Typography;

/// <summary>Reads the tags of a text. Each kind of tag has its own stack, so tags may overlap, and an unclosed one lasts to the end. Unknown tags are shown as text.</summary>
public static partial class TextMarkup
{
    /// <summary>The minimum brightness of a colour given as a number, from 0 to 1.</summary>
    const float LeastLight = .65f;

    static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White,
        ["black"] = Color.Black,
        ["red"] = new(255, 76, 76),
        ["green"] = new(3, 255, 0),
        ["yellow"] = new(255, 226, 74),
        ["blue"] = new(81, 162, 255),
        ["grey"] = new(160, 160, 170),
        ["gray"] = new(160, 160, 170),
        ["orange"] = new(255, 160, 50),

        // Colours by meaning, for the game's own texts.
        ["quiet"] = Palette.Muted,
        ["faint"] = Palette.Faint,
        ["good"] = Palette.Green,
        ["bad"] = Palette.Bad,
        ["gold"] = Palette.Gold,
        ["spirit"] = Palette.Cyan,
    };

    [GeneratedRegex("""<(/?)(color|size|b|i|font|voffset|link|sprite|space|align|alpha)\b(?:\s*=\s*|\s+(?:index|name)\s*=\s*)?("[^"]*"|[^<>]*)>""",
        RegexOptions.IgnoreCase)]
    private static partial Regex Tags { get; }

    /// <summary>Characters without a glyph in the fonts: emojis, of which a single half would crash the game, and carriage returns.</summary>
    [GeneratedRegex(@"[\p{Cs}\r]")]
    private static partial Regex Unseen { get; }

    /// <summary>Invisible characters that reverse the letters around them, or make two names look the same.</summary>
    [GeneratedRegex(@"[\p{C}\p{Zl}\p{Zp}-[\n]]")]
    private static partial Regex Hidden { get; }

    /// <summary>A text typed by another player. Its tags are shown as text.</summary>
    public static string Plain(string text) => Hidden.Replace(text, "").Replace("<", "<\u200b");

    /// <summary>A name typed by another player, on a single line.</summary>
    public static string PlainLine(string text) => Plain(text.Replace('\n', ' '));

    public static string Strip(string text) => Tags.Replace(text, "");

    public static List<TextRun> Read(string text, float baseSize)
    {
        text = Unseen.Replace(text, "");
        var runs = new List<TextRun>();
        var (colors, sizes, rises, links) = (new Stack<Color?>(), new Stack<float>(), new Stack<float>(), new Stack<string>());
        var bold = 0;
        var at = 0;
        foreach (Match tag in Tags.Matches(text))
        {
            Add(text[at..tag.Index]);
            at = tag.Index + tag.Length;
            var (closes, kind, value) = (tag.Groups[1].Length > 0, tag.Groups[2].Value.ToLowerInvariant(), tag.Groups[3].Value.Trim('"', ' '));
            switch (kind)
            {
                case "color": Change(colors, closes, ReadColor(value)); break;
                case "size": Change(sizes, closes, ReadSize(value, baseSize)); break;
                case "voffset": Change(rises, closes, Number(value.Replace("em", ""))); break;
                case "link": Change(links, closes, value); break;
                case "b": bold = Math.Max(0, bold + (closes ? -1 : 1)); break;
                case "sprite": runs.Add(Make("", value, 0)); break;
                case "space": runs.Add(Make("", "", Number(value.Replace("px", "")))); break;
            }
        }
        Add(text[at..]);
        return runs;

        void Add(string part)
        {
            if (part.Length > 0) runs.Add(Make(part, "", 0));
        }

        TextRun Make(string part, string glyph, float space) => new(
            part, Top(sizes, baseSize), Top(colors, null), bold > 0, Top(rises, 0), Top(links, ""), glyph, space);
    }

    static T Top<T>(Stack<T> stack, T otherwise) => stack.TryPeek(out var top) ? top : otherwise;

    static void Change<T>(Stack<T> stack, bool closes, T value)
    {
        if (!closes) stack.Push(value);
        else stack.TryPop(out _);
    }

    static Color? ReadColor(string value)
    {
        if (Names.TryGetValue(value, out var color)) return color;
        return value.Length >= 7 && uint.TryParse(value.AsSpan(1, 6), NumberStyles.HexNumber, null, out var hex)
            ? Lighten(new((byte)(hex >> 16), (byte)(hex >> 8), (byte)hex)) : null;
    }

    /// <summary>All texts have a dark background. Colours that are too dark for it get brighter, but keep their hue.</summary>
    static Color Lighten(Color color)
    {
        var light = (.3f * color.R + .59f * color.G + .11f * color.B) / byte.MaxValue;
        return light >= LeastLight ? color : Color.Lerp(color, Color.White, (LeastLight - light) / (1 - light));
    }

    static float ReadSize(string value, float baseSize) =>
        value.EndsWith('%') ? baseSize * Number(value[..^1]) / 100 : Number(value.Replace("px", "")) is > 0 and var size ? size : baseSize;

    static float Number(string value) => float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0;
}
