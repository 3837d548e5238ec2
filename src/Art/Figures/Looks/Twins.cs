using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Two of a kind stand side by side: the second wears a scarf that the first would never put on.</summary>
static class Twins
{
    public static FigureLook Make(FigureLook look)
    {
        look.Palette.Main.ToHsl(out var hue, out _, out _);
        var isWarm = hue is < 90 or > 290;
        var scarf = Tones.Of(isWarm ? 0x2CC8D0u : 0xFF9A2Eu);
        return look.Kind is Person
            ? look with { Name = look.Name + " twin", Costume = look.Costume with { Pieces = [.. look.Costume.Pieces, .. Keepsakes.ScarfIn(Dye.Cape)] }, Palette = look.Palette with { Cape = scarf } }
            : look with { Name = look.Name + " twin", Palette = look.Palette with { Main = Tones.Mix(Tones.Turn(look.Palette.Main, 24), scarf, .16f), Trim = scarf } };
    }
}
