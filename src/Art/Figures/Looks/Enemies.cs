using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.Looks;

/// <summary>All enemies by their ids.</summary>
static partial class Enemies
{
    // Lazy, because these lists use pieces from static fields of other files.
    static readonly Lazy<Dictionary<string, FigureLook>> Known =
        new(() => new[] { Beasts, Thugs, Girls, RedGang, Stars, FarPeople }.SelectMany(family => family).SelectMany(look => look.Others.Prepend(look)).ToDictionary(look => look.Name));

    /// <summary>Enemies that look like others.</summary>
    static readonly Dictionary<string, string> Doubles = new()
    {
        ["ENE404_Temp_BadCop"] = "ENE011_BadCop",
        ["ENE011 Bad Cop"] = "ENE011_BadCop",
        ["ENE003_R_RZG"] = "ENE003_RZG_R",
        ["ENE404_Killer"] = "ENE013_Killer",
        ["ENE013 Killer"] = "ENE013_Killer",
    };

    public static IEnumerable<string> Ids => Known.Value.Keys;

    /// <summary>Finds an enemy by id, optionally followed by a name. Without a look of its own, it gets that of the longest known id that it starts with.</summary>
    public static FigureLook Find(string id)
    {
        for (var length = id.Length; length >= 6; length--)
        {
            var name = id[..length];
            if (Known.Value.TryGetValue(Doubles.GetValueOrDefault(name, name), out var look)) return look;
        }
        return Known.Value["ENE002"];
    }

    static Palette Colours(uint skin, uint hair, uint main, uint second, uint third, uint trim, uint gloves, uint boots, uint eyes = 0x5A4A78, uint glow = 0x66F0FF) =>
        new() { Skin = C(skin), Hair = C(hair), Main = C(main), Second = C(second), Third = C(third), Trim = C(trim), Gloves = C(gloves), Boots = C(boots),
            Eyes = C(eyes), Glow = C(glow) };

    static SKColor C(uint rgb) => Tones.Of(rgb);
}
