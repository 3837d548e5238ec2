/*
 * Paints a backdrop split by a slanted edge with SkiaSharp, and draws it as a texture across the
 * canvas. Prepare and Picture pass the same name and painter to the game's pictures, so Draw asks
 * for the very picture that was prepared. Paint builds the bitmap in layers that cover each other:
 * both sides, then the edge, then the floor.
 */
using Dorvane.Art;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Arena;

/// <summary>The background for two opposing sides: cold light on the left, hot light on the right, and a burning edge between them.</summary>
static class VersusLight
{
    const string Name = "versus light";

    /// <summary>Where the edge meets the top and the bottom of the screen.</summary>
    const float Top = 1070, Foot = 850;

    static readonly SKColor Cold = new(34, 74, 236), Hot = new(236, 40, 62), Spark = new(255, 236, 190);

    public static Task Prepare(GameHost game) => game.Pictures.Prepare(Name, Paint);

    public static Texture2D Picture(GameHost game) => game.Pictures.Get(Name, Paint);

    /// <summary>The large sign between the two sides.</summary>
    public static TextView Sign(Ui ui) => ui.Text("VS", TextStyles.Headline with { Size = 230, Outline = 12, LowerColor = Palette.Orange });

    /// <summary>Draws the light over the place behind the widgets.</summary>
    public static void Draw(GameHost game, SpriteBatch sprites)
    {
        // Opens a batch of its own, so call this only outside another Begin and End of the same
        // sprite batch, or Begin throws.
        sprites.Begin(transformMatrix: Canvas.Transform);
        sprites.Draw(Picture(game), Canvas.Bounds, Color.White);
        sprites.End();
    }

    static SKBitmap Paint()
    {
        var bitmap = Bitmaps.Create(Canvas.Width, Canvas.Height);
        using var canvas = new SKCanvas(bitmap);
        DrawSide(canvas, Cold, 0, [new(0, 0), new(Top, 0), new(Foot, Canvas.Height), new(0, Canvas.Height)]);
        DrawSide(canvas, Hot, Canvas.Width, [new(Top, 0), new(Canvas.Width, 0), new(Canvas.Width, Canvas.Height), new(Foot, Canvas.Height)]);
        // Hides the seam between the two clipped sides, so it has to follow both.
        DrawEdge(canvas);
        DrawFloor(canvas);
        return bitmap;
    }

    /// <summary>Draws the light of one side, brightest at the edge, with rays and the dots of a printed poster.</summary>
    static void DrawSide(SKCanvas canvas, SKColor color, float outside, SKPoint[] corners)
    {
        using var shape = Shape(corners);
        using var paint = new SKPaint { IsAntialias = true };
        // Restore below undoes the clip. Otherwise the other side and the edge would be cut to
        // this shape.
        canvas.Save();
        canvas.ClipPath(shape, antialias: true);
        var middle = new SKPoint((Top + Foot) / 2, Canvas.Height / 2f);
        paint.Shader = SKShader.CreateLinearGradient(new(outside, 0), middle, [color.WithAlpha(90), color.WithAlpha(205)], SKShaderTileMode.Clamp);
        canvas.DrawPaint(paint);
        paint.Shader = SKShader.CreateRadialGradient(middle, 1100, [SKColors.White.WithAlpha(70), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        for (var ray = 0; ray < 40; ray++)
        {
            // Each ray has a step of 9 degrees. As ray * 7 % 5 runs through 0, 2, 4, 1, 3, the
            // beams fill .2, .34, .48, .27 and .41 of it, which looks irregular but leaves a gap
            // after each.
            var (from, to) = (ray * MathF.Tau / 40, (ray + .2f + ray * 7 % 5 * .07f) * MathF.Tau / 40);
            using var beam = Shape([middle, At(from), At(to)]);
            canvas.DrawPath(beam, paint);
        }
        // While a shader is set, it replaces the paint's colour, so the dots would not get theirs.
        paint.Shader = null;
        paint.Color = color.WithAlpha(120);
        // Dots shrink downwards and inwards from the outer top corner: row 4, column 10 has a
        // radius of 10 - 2 - 4.5 = 3.5. Max stops negative sizes. Abs makes the columns run right
        // from 0 and left from the canvas width.
        for (var row = 0; row < 14; row++)
            for (var column = 0; column < 22; column++)
                canvas.DrawCircle(MathF.Abs(outside - column * 26 - row % 2 * 13), row * 26, Math.Max(0, 10 - row * .5f - column * .45f), paint);
        canvas.Restore();

        SKPoint At(float angle) => new(middle.X + MathF.Cos(angle) * 1400, middle.Y + MathF.Sin(angle) * 1400);
    }

    static void DrawEdge(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke };
        // From wide and blurred to narrow and sharp, so the white core ends up on top of its glow.
        foreach (var (width, color, blur) in (ReadOnlySpan<(float, SKColor, float)>)[(70, Spark.WithAlpha(90), 34), (26, Spark.WithAlpha(190), 10), (9, SKColors.White, 0)])
        {
            using var glow = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
            (paint.StrokeWidth, paint.Color, paint.MaskFilter) = (width, color, glow);
            // Runs past the top and bottom, so the ends of the line stay out of the picture.
            canvas.DrawLine(Top + 10, -50, Foot - 10, Canvas.Height + 50, paint);
        }
    }

    /// <summary>Darkens the area behind the names.</summary>
    static void DrawFloor(SKCanvas canvas)
    {
        using var paint = new SKPaint();
        // Clamp keeps the first colour above 640, so only the part below it gets darker.
        paint.Shader = SKShader.CreateLinearGradient(new(0, 640), new(0, Canvas.Height), [Frames.Skia(Palette.Ink, 0), Frames.Skia(Palette.Ink, 235)], SKShaderTileMode.Clamp);
        canvas.DrawPaint(paint);
    }

    static SKPath Shape(SKPoint[] corners)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, true);
        return builder.Detach();
    }
}
