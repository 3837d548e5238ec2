/*
 * Keeps one paint action for each icon name and runs it on a new bitmap of the requested size. The
 * dictionary is filled once, when the class is first used, from the tables of signs, items, skills
 * and enemies. The actions draw in units of Drawings.Grid, and Draw scales the canvas to fit, so
 * the same action serves any size.
 */
using Dorvane.Art.Figures;
using Dorvane.Rules.Tables;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>
/// The icons of the game by name: "buff/12", "item/701", "skill/SKI_ACB_001", "enemy/6", "ui/back". All names are listed
/// in tables.
/// </summary>
public static class IconLibrary
{
    /// <summary>
    /// A name that occurs twice makes Add throw while this is initialized, and the whole class is
    /// then unusable.
    /// </summary>
    static readonly Dictionary<string, Action<SKCanvas>> All = ReadAll();

    public static IEnumerable<string> Names => All.Keys;

    public static bool Has(string name) => All.ContainsKey(name);

    /// <summary>A square picture, or null for an unknown name.</summary>
    public static SKBitmap? Draw(string name, int size)
    {
        if (!All.TryGetValue(name, out var paint)) return null;
        var bitmap = Bitmaps.Create(size, size);
        using var canvas = new SKCanvas(bitmap);
        // For example, size 64 gives a scale of .5. SkillEmblem reads this scale back from the
        // canvas to decide whether to leave out details.
        canvas.Scale(size / Drawings.Grid);
        paint(canvas);
        return bitmap;
    }

    static Dictionary<string, Action<SKCanvas>> ReadAll()
    {
        var all = new Dictionary<string, Action<SKCanvas>>();
        foreach (var row in GameData.Rows(typeof(IconLibrary).Assembly, "signs.tsv"))
            all.Add(row["name"], new Icon(row["drawing"], Dyes.Read(row)) { Plate = row.Enum<Plate>("plate") }.Paint);
        foreach (var (name, item) in ItemIcons.Read(GameData.Rows("items.tsv"))) all.Add(name, item.Paint);
        // A skill looks up its sign when it is painted, not when it is added, so the sign's row
        // may come from any table. A name that isn't there paints nothing.
        foreach (var (name, skill) in SkillEmblem.Read(GameData.Rows("skills.tsv")))
            all.Add(name, canvas => skill.Paint(canvas, (inner, sign) => all.GetValueOrDefault(sign)?.Invoke(inner)));
        // Enemies with the same glyph share one icon, with the look of the first such row. That
        // look is worked out at each painting.
        foreach (var head in GameData.Rows("enemies.tsv").DistinctBy(row => row["glyph"]))
            all.Add("enemy/" + head["glyph"], canvas => EnemyHead.Paint(canvas, FigureLooks.ForMonster($"{head["code"]} {head["name"]}")));
        return all;
    }
}
