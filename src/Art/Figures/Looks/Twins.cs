using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Makes the second of two equal enemies distinguishable: people are a little taller, in darker clothes and with a scarf in a contrasting colour, beasts and machines other colours.</summary>
static class Twins
{
    const float Taller = 1.06f;

    public static FigureLook Make(FigureLook look)
    {
        look.Palette.Main.ToHsl(out var hue, out var strength, out _);
        var scarf = Tones.Of(hue is < 90 or > 290 ? 0x2CC8D0u : 0xFF9A2Eu);
        var (name, palette) = (look.Name + " twin", look.Palette);
        return look.Kind is Person
            ? look with
            {
                Name = name,
                Size = look.Size * Taller,
                Pieces = [.. look.Pieces, .. Keepsakes.ScarfIn(Dye.Cape)],
                Palette = palette with { Cape = scarf, Main = Darker(palette.Main), Second = Darker(palette.Second), Trim = Darker(palette.Trim) },
            }
            : look with
            {
                Name = name,
                Palette = palette with
                {
                    // Grey has no hue to rotate.
                    Main = strength < 30 ? Tones.Mix(palette.Main, scarf, .24f) : Tones.Turn(palette.Main, 52),
                    Second = look.Kind is Thing ? Tones.Turn(palette.Second, 190) : palette.Second,
                    Trim = scarf,
                },
            };
    }

    static SKColor Darker(SKColor colour) => Tones.Mix(colour, Tones.Shade(colour), .6f);
}
