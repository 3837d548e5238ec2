/*
 * Paints a still city at night, from the sky to the nearest houses, into a new bitmap that belongs
 * to the caller.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>The city from a distance, for the loading screen.</summary>
public static class LoadingPicture
{
    public const int Width = 1280, Height = 720;

    public static SKBitmap Render()
    {
        var bitmap = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(bitmap);
        // From here on, positions are those of a backdrop. Its middle lands at x = 640, and
        // whatever falls outside the 1280 pixels is cut off.
        canvas.Translate(-(Backdrop.Width - Width) / 2f, 0);
        using var brush = new Brush(canvas, 91);
        const float Middle = Backdrop.Width / 2f;
        brush.Fade(0, 0, Backdrop.Width, Height, C(0x0C0824), C(0x2A1656), C(0x7A2C78));
        for (var i = 0; i < 240; i++) brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 420), 1.3f, 1.3f, White.WithAlpha((byte)brush.Roll(50, 200)));
        brush.Glow(Middle, 470, 620, 330, Pink.WithAlpha(90));
        foreach (var (x, to) in ((float, float)[])[(1000, 860), (1240, 1330), (1660, 1560), (1880, 2040)]) brush.Beam(x, 640, 6, to, 20, 70, C(0xFFD8F0).WithAlpha(90));
        brush.Skyline(Height, 150, 330, C(0x3C2068), C(0x7C3C88), 26, Warm, Cold);
        brush.Skyline(Height, 70, 220, C(0x1E1240), C(0x4C2C74), 20, Warm, WarmLow);
        // Comes last, so that it darkens the feet of both rows of houses. Only the opacity
        // changes, as both ends share one colour.
        brush.Fade(0, Height - 160, Backdrop.Width, 160, C(0x0C0824).WithAlpha(0), C(0x0C0824));
        return bitmap;
    }
}
