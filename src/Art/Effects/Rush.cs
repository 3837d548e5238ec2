using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>What streams past a fighter who announces a great attack. The pictures are grey, and get their colour where they are shown.</summary>
public static class Rush
{
    /// <summary>Lines across the whole width. The picture continues at its other side.</summary>
    const int Count = 20;

    /// <summary>The length of a line's front end.</summary>
    const int Point = 30;

    const int DotStep = 26;

    /// <summary>A field that gets darker to the right, with dots that get smaller.</summary>
    public static SKBitmap Ground(int width, int height)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        using (paint.Shader = SKShader.CreateLinearGradient(default, new SKPoint(width, height * .6f), [new(230, 230, 230), new(150, 150, 150), new(84, 84, 84)], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        (paint.Shader, paint.Color) = (null, new(255, 255, 255, 44));
        for (var row = 0; row * DotStep / 2 <= height; row++)
            for (var x = row % 2 * DotStep / 2; x < width; x += DotStep)
                canvas.DrawCircle(x, row * DotStep / 2f, DotStep * .46f * (1 - x / (width * .8f)), paint);
        return picture;
    }

    /// <summary>Long white lines, thick in front and pointed behind, that fly to the right.</summary>
    public static SKBitmap Lines(int width, int height)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint { IsAntialias = true };
        for (var i = 0; i < Count; i++)
        {
            var (x, y) = (width * Chance(i), height * (i + Chance(i, 2)) / Count);
            var (length, half) = (width * (.3f + .6f * Chance(i, 3)), 1.5f + 10 * Chance(i, 4) * Chance(i, 5));
            paint.Color = SKColors.White.WithAlpha((byte)(90 + 165 * Chance(i, 6)));
            using var line = new SKPathBuilder();
            // What leaves the picture on the left comes in again on the right.
            foreach (var head in (float[])[x, x + width]) line.AddPoly([new(head - length, y), new(head - Point, y - half), new(head, y), new(head - Point, y + half)]);
            using var path = line.Detach();
            canvas.DrawPath(path, paint);
        }
        return picture;
    }
}
