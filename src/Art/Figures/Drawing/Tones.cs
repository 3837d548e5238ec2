using SkiaSharp;

namespace Dorvane.Art.Figures.Drawing;

/// <summary>Variants of a colour under the light of the night city.</summary>
static class Tones
{
    public static SKColor Of(uint rgb) => new(0xFF000000 | rgb);

    public static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share), a.Alpha);

    /// <summary>Changes the hue, but keeps lightness and saturation.</summary>
    public static SKColor Turn(SKColor c, float degrees)
    {
        c.ToHsl(out var hue, out var strength, out var light);
        return SKColor.FromHsl((hue + degrees) % 360, strength, light, c.Alpha);
    }

    /// <summary>Shadows turn violet instead of grey.</summary>
    public static SKColor Shade(SKColor c) => new((byte)(c.Red * .66f + 6), (byte)(c.Green * .55f + 3), (byte)(c.Blue * .70f + 24));

    /// <summary>Dark colours get less light, with a touch of violet.</summary>
    public static SKColor Light(SKColor c, float share)
    {
        var bright = (c.Red * .3f + c.Green * .5f + c.Blue * .2f) / 255;
        return Mix(c, Mix(new SKColor(150, 158, 232), new SKColor(255, 250, 236), MathF.Min(1, bright * 2.2f)), share * (.6f + .4f * bright));
    }

    public static SKColor Dark(SKColor c, float share) => Mix(c, Inker.Ink, share);
}
