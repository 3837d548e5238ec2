/*
 * Draws the background shape of an icon and tells the caller where its sign fits. Plates.Draw
 * picks an outline, a fill, a rim and a turn for each kind of plate, and Shape paints them in
 * layers: dark outline, rim, then a smaller copy with a gradient. The returned middle and scale
 * belong to the outline, so a change to one of the paths may need a change to them as well.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>The plate behind a sign. Buffs point up and debuffs down, so that they differ even at small sizes.</summary>
enum Plate { None, Gain, GreatGain, Harm, Mark, Round, Crest, Frame }

/// <summary>Draws the plates, in the units of <see cref="Drawings.Grid"/>.</summary>
static class Plates
{
    /// <summary>
    /// Also serves for Harm, turned upside down, so a change here alters both directions.
    /// </summary>
    const string Up = "M64 5 C68 5 71 7 74 10 L113 40 C119 45 120 48 120 54 L120 108 C120 117 116 121 107 121 L21 121 C12 121 8 117 8 108 L8 54 C8 48 9 45 15 40 L54 10 C57 7 60 5 64 5 Z";
    const string Badge = "M38 6 L90 6 C95 6 98 7 102 11 L117 26 C121 30 122 33 122 38 L122 90 C122 95 121 98 117 102 L102 117 C98 121 95 122 90 122 L38 122 C33 122 30 121 26 117 L11 102 C7 98 6 95 6 90 L6 38 C6 33 7 30 11 26 L26 11 C30 7 33 6 38 6 Z";
    const string Shield = "M64 4 L112 16 C116 17 119 20 119 25 L118 68 C116 96 94 114 64 125 C34 114 12 96 10 68 L9 25 C9 20 12 17 16 16 Z";

    const string Square = "M28 6 L100 6 C114 6 122 14 122 28 L122 100 C122 114 114 122 100 122 L28 122 C14 122 6 114 6 100 L6 28 C6 14 14 6 28 6 Z";

    static readonly SKColor Gold = Tones.Of(0xFFC63A);

    /// <summary>Draws a plate, and returns the middle and the size for the sign on it.</summary>
    public static (SKPoint Middle, float Size) Draw(SKCanvas canvas, Plate plate, SKColor colour)
    {
        switch (plate)
        {
            // Paints nothing and gives the full grid; Icon.Paint replaces this size with a smaller
            // one.
            case Plate.None:
                return (new(64, 64), 1);
            case Plate.Gain or Plate.GreatGain:
                Shape(canvas, Up, colour, plate == Plate.GreatGain ? Gold : Tones.Mix(colour, SKColors.White, .5f), turn: 0);
                // The middle is 5 units below the centre, because the pointed top leaves less room
                // than the square bottom.
                return (new(64, 69), .6f);
            case Plate.Harm:
                Shape(canvas, Up, colour, Tones.Dark(colour, .42f), turn: 180);
                // Mirrors the middle of the upward plate to match the half turn: 128 - 69 = 59.
                return (new(64, 59), .6f);
            case Plate.Mark:
                Shape(canvas, Badge, colour, Tones.Mix(colour, SKColors.White, .4f), turn: 0);
                return (new(64, 64), .64f);
            case Plate.Frame:
                // The border is brighter for rarer items.
                Shape(canvas, Square, Tones.Mix(Tones.Of(0x2B1D52), colour, .3f), colour, turn: 0);
                return (new(64, 64), .7f);
            case Plate.Crest:
                Shape(canvas, Shield, colour, Gold, turn: 0);
                return (new(64, 62), .66f);
            // Reached by Round. Without an outline, Shape draws a circle.
            default:
                Shape(canvas, null, colour, Tones.Mix(colour, SKColors.White, .5f), turn: 0);
                return (new(64, 64), .68f);
        }
    }

    static void Shape(SKCanvas canvas, string? outline, SKColor colour, SKColor rim, float turn)
    {
        using var round = new SKPathBuilder();
        round.AddOval(new(5, 5, 123, 123));
        using var path = outline is null ? round.Detach() : SKPath.ParseSvgPathData(outline);
        // Turns the path and not the canvas, so the gradient below stays lighter at the top even
        // on a plate that points down.
        path.Transform(SKMatrix.CreateRotationDegrees(turn, 64, 64));
        // Half of the stroke lies outside the path: 4.5 units. An outline that starts at 6 is
        // therefore inked from 1.5, still within the grid.
        using var paint = new SKPaint { IsAntialias = true, Color = Inker.Ink, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 9, StrokeJoin = SKStrokeJoin.Round };
        canvas.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = rim;
        canvas.DrawPath(path, paint);
        canvas.Save();
        // Shrinks the fill around the centre, so that the rim stays visible. At a side that is 58
        // units from the centre, 58 * .14 gives a rim of about 8 units.
        canvas.Translate(64, 64);
        canvas.Scale(.86f);
        canvas.Translate(-64, -64);
        using (paint.Shader = SKShader.CreateLinearGradient(new(40, 0), new(88, 128), [Tones.Mix(colour, SKColors.White, .26f), colour, Tones.Dark(colour, .4f)], [0, .45f, 1], SKShaderTileMode.Clamp))
            canvas.DrawPath(path, paint);
        canvas.Restore();
    }
}
