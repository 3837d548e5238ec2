/*
 * Paints five soft beams and a pool of light on the floor into one bitmap, which Draw hands to the
 * base class as a picture. Everything is added with Plus blending, so overlapping light gets
 * brighter instead of covering what lies below.
 */
using Dorvane.Art;
using SkiaSharp;

namespace Dorvane.Client.Arena;

/// <summary>Spotlights that shine on a team from above.</summary>
sealed class LightDown(GameHost game) : PictureView(game.Pictures, "light down", Draw)
{
    const int Wide = 1280, High = 1080, Floor = 985;

    /// <summary>
    /// From and To are the beam's centre at the top and at the floor, Reach is half its width
    /// there. The first beam runs from x 194–246 down to 40–260.
    /// </summary>
    static readonly (int From, int To, int Reach, SKColor Color)[] Beams =
    [
        (220, 150, 110, Frames.Skia(Palette.Pink)), (400, 360, 150, Frames.Skia(Palette.Gold)), (640, 640, 190, SKColors.White),
        (880, 920, 150, Frames.Skia(Palette.Gold)), (1060, 1130, 110, Frames.Skia(Palette.Pink)),
    ];

    static SKBitmap Draw()
    {
        var picture = Bitmaps.Create(Wide, High);
        using var canvas = new SKCanvas(picture);
        using var soft = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, 12);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = soft, BlendMode = SKBlendMode.Plus };
        foreach (var (from, to, reach, color) in Beams)
        {
            paint.Shader = SKShader.CreateLinearGradient(default, new(0, Floor),
                [color.WithAlpha(170), color.WithAlpha(60), color.WithAlpha(0)], [0, .75f, 1], SKShaderTileMode.Clamp);
            using var beam = SKPath.ParseSvgPathData($"M{from - 26} -40 L{from + 26} -40 L{to + reach} {Floor} L{to - reach} {Floor} Z");
            canvas.DrawPath(beam, paint);
        }
        paint.Shader = SKShader.CreateRadialGradient(default, Wide / 2, [SKColors.White.WithAlpha(130), Frames.Skia(Palette.Gold, 70), Frames.Skia(Palette.Gold, 0)],
            [0, .5f, 1], SKShaderTileMode.Clamp);
        // Moves the origin to the floor first, then flattens, so the circle of radius 640 becomes
        // an ellipse about 77 high on each side.
        canvas.Translate(Wide / 2, Floor - 20);
        canvas.Scale(1, .12f);
        canvas.DrawCircle(0, 0, Wide / 2, paint);
        return picture;
    }
}
