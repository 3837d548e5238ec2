using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Dresses a legendary fighter in white and gold, with wings of gold at the head and a cape in the colour that its outfit had.</summary>
static class Legends
{
    static readonly Piece[]
        Cloak =
        [
            new Tail(Behind, Cape, -.3f, 0, -104, 206, 84, 138) { Notched = true, Bow = 16, Swing = 1.2f },
            new Seam(Behind, Cape, 3.4f, -1.2f, .5f, -2, 1.1f, -2.5f, 1.9f) { Tone = -.8f },
        ],
        Diadem =
        [
            new Patch(Head, Gold, -22, -34, -22, -34, -46, -46, -92, -62, -92, -62, -70, -72, -70, -72, -88, -96, -88, -96, -58, -86, -58, -86,
                -62, -118, -62, -118, -26, -78, -8, -44) { Depth = 9 },
            new Seam(Head, Gold, 3.4f, -24, -46, -46, -60, -76, -66) { Tone = -.9f }, new Seam(Head, Gold, 3.4f, -20, -54, -40, -74, -70, -90) { Tone = -.9f },
            new Seam(Head, Black, 15, -42, -34, 4, -24, 50, -34) { Free = true }, new Seam(Head, Gold, 9, -42, -34, 4, -24, 50, -34) { Free = true },
            new Patch(Head, Cape, 24, -30, 34, -44, 44, -32, 34, -18) { Depth = 4 },
        ],
        Shoulder =
        [
            new Patch(NearArm, Gold, -1.7f, -.2f, -1.2f, -.44f, .6f, -.46f, 1.6f, -.18f, 1.7f, .36f, .3f, .5f, -1.5f, .42f, -2, .1f) { Depth = 9 },
            new Seam(NearArm, White, 5, -1.6f, .24f, .2f, .32f, 1.5f, .2f),
        ],
        Clasp = [new Seam(Front, Black, 10, -.7f, .06f, .1f, .22f, .84f, .02f) { Free = true }, new Seam(Front, Gold, 6, -.7f, .06f, .1f, .22f, .84f, .02f) { Free = true },
            new Patch(Front, Gold, .02f, .12f, .16f, .04f, .32f, .14f, .18f, .32f) { Depth = 4 }];

    /// <summary>For outfits without a clear colour.</summary>
    static readonly SKColor Crimson = Tones.Of(0xC8283C);

    const float LeastStrength = 38, LeastLight = 36;

    public static FigureLook Make(FigureLook look) => look with
    {
        Name = look.Name + " legend",
        Costume = look.Costume with { Pieces = [.. Cloak, .. look.Costume.Pieces, .. Diadem, .. Shoulder, .. Clasp] },
        Palette = look.Palette with
        {
            Cape = IsBright(look.Palette.Main) ? look.Palette.Main : Crimson,
            Main = Tones.Of(0xFFF4DC),
            Second = Tones.Of(0x3A2C6E),
            Third = Tones.Of(0x2C2456),
            Trim = Tones.Of(0xFFC83A),
            Gloves = Tones.Of(0xFFF4DC),
            Boots = Tones.Of(0xFFC83A),
        },
    };

    static bool IsBright(SKColor color)
    {
        color.ToHsl(out _, out var strength, out var light);
        return strength > LeastStrength && light > LeastLight;
    }
}
