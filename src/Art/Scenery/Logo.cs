/*
 * Draws the name on a brush stroke, on a fixed area of 1000 by 360 units that is scaled to the
 * requested width. The letters are taken from the font as one path, bent point by point, and then
 * painted several times over each other with thinner and thinner outlines. One paint object goes
 * through all steps, and each step sets the style, width and colour it needs, so a changed order
 * also changes what the next step inherits.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>The game's logo, in the style of a fight poster.</summary>
public static class Logo
{
    /// <summary>The height relative to the width.</summary>
    public const float Shape = .36f;

    /// <summary>
    /// The path data below is written for this area, so other values here would move the letters
    /// away from the stroke, the shine and the cut.
    /// </summary>
    const float Width = 1000, Height = Width * Shape, LetterSize = 300, Depth = 15;

    /// <summary>
    /// Orange and Red hide the colours of the same name in Lights within this class. Gold still
    /// comes from there.
    /// </summary>
    static readonly SKColor Orange = C(0xFF7A2C), Red = C(0xE0304A), Wine = C(0x7A1440), Paper = C(0xFFF9EC);

    public static SKBitmap Draw(int width)
    {
        // A width of 500 gives a height of 180 and a scale of .5. The caller disposes the bitmap.
        var bitmap = Bitmaps.Create(width, (int)MathF.Round(width * Shape));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        canvas.Scale(width / Width);
        Paint(canvas);
        return bitmap;
    }

    static void Paint(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        Stroke(canvas, paint);
        using var word = Word("DORVANE");

        // From back to front: a dark outline, red depth, a white rim, and letters in fiery colours.
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.StrokeAndFill, 40, Brush.Ink);
        canvas.DrawPath(word, paint);
        // The outline also goes behind the deepest copy, so that the red depth keeps a dark edge
        // below.
        Shifted(canvas, word, paint, Depth);
        (paint.StrokeWidth, paint.Color) = (22, Wine);
        // Ten copies, from 15 down to 1.5, the farthest first. Steps this small merge into a solid
        // side.
        for (var step = Depth; step > 0; step -= 1.5f) Shifted(canvas, word, paint, step);
        (paint.StrokeWidth, paint.Color) = (22, Paper);
        // Half of a line's width lies outside the letter: 11 of this rim, of which the next line
        // covers 4.5, so 6.5 stay visible.
        canvas.DrawPath(word, paint);
        (paint.StrokeWidth, paint.Color) = (9, Brush.Ink);
        canvas.DrawPath(word, paint);
        paint.Style = SKPaintStyle.Fill;
        var room = word.TightBounds;
        using (paint.Shader = SKShader.CreateLinearGradient(new(0, room.Top), new(0, room.Bottom), [C(0xFFF3A8), Gold, Orange, Red], [0, .3f, .62f, 1], SKShaderTileMode.Clamp))
            canvas.DrawPath(word, paint);
        // While a shader is set, it replaces the colour, and the shine and the cut would get the
        // gradient too.
        paint.Shader = null;

        // The light on the upper half ends in a sharp edge. A diagonal cut goes through all letters.
        canvas.Save();
        // Keeps the shine and the cut inside the letters, as both shapes span nearly the whole
        // width.
        canvas.ClipPath(word, antialias: true);
        paint.Color = SKColors.White.WithAlpha(84);
        using (var shine = SKPath.ParseSvgPathData("M0 0 H1000 V150 C700 190 300 196 0 158 Z")) canvas.DrawPath(shine, paint);
        paint.Color = Brush.Ink;
        using (var cut = SKPath.ParseSvgPathData("M30 252 L970 118 L970 124 L30 262 Z")) canvas.DrawPath(cut, paint);
        canvas.Restore();
    }

    /// <summary>A wide brush stroke behind the name.</summary>
    static void Stroke(SKCanvas canvas, SKPaint paint)
    {
        using var stroke = SKPath.ParseSvgPathData("M120 196 L40 214 L62 224 L10 240 L48 250 L24 264 L70 270 L44 286 L150 292 L500 250 L880 176 L958 150 L930 144 L988 124 L946 116 L976 98 L930 92 L956 72 L860 76 L500 140 Z");
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.StrokeAndFill, 14, Brush.Ink);
        canvas.DrawPath(stroke, paint);
        (paint.Style, paint.Color) = (SKPaintStyle.Fill, Red);
        canvas.DrawPath(stroke, paint);
        canvas.Save();
        // The darker lower part is a plain wedge. The clip gives it the ragged ends of the stroke.
        canvas.ClipPath(stroke, antialias: true);
        paint.Color = Wine;
        using (var dark = SKPath.ParseSvgPathData("M0 320 L0 262 L1000 116 L1000 320 Z")) canvas.DrawPath(dark, paint);
        canvas.Restore();
    }

    static void Shifted(SKCanvas canvas, SKPath path, SKPaint paint, float by)
    {
        canvas.Save();
        canvas.Translate(by * .35f, by);
        canvas.DrawPath(path, paint);
        canvas.Restore();
    }

    /// <summary>The letters grow toward both ends and rise to the right.</summary>
    static SKPath Word(string text)
    {
        using var font = Lettering.Font(LetterSize, slanted: true);
        using var flat = font.GetTextPath(text, SKPoint.Empty);
        var room = flat.TightBounds;
        // Leaves 84 units free on each side. The font size cancels out here, so it does not set
        // the size of the logo.
        var scale = (Width - 168) / room.Width;
        SKPoint Bend(SKPoint point)
        {
            // Runs from -1 at the left end to 1 at the right. The ends are 1.34 times as high as
            // the middle, and the centre line rises from 190 to 162.
            var across = (point.X - room.MidX) / room.Width * 2;
            var high = 1 + .34f * across * across;
            return new(Width / 2 + (point.X - room.MidX) * scale, Height / 2 - 4 - across * 14 + (point.Y - room.MidY) * scale * high);
        }
        using var bent = new SKPathBuilder();
        using var steps = flat.CreateRawIterator();
        var points = new SKPoint[4];
        // For lines and curves, the first point is where the previous step ended, so only the
        // later ones are added.
        for (var verb = steps.Next(points); verb != SKPathVerb.Done; verb = steps.Next(points))
            switch (verb)
            {
                case SKPathVerb.Move: bent.MoveTo(Bend(points[0])); break;
                case SKPathVerb.Line:
                    // Long straight edges are divided, so that they bend too.
                    for (var i = 1; i <= 6; i++) bent.LineTo(Bend(new(points[0].X + (points[1].X - points[0].X) * i / 6, points[0].Y + (points[1].Y - points[0].Y) * i / 6)));
                    break;
                case SKPathVerb.Quad: bent.QuadTo(Bend(points[1]), Bend(points[2])); break;
                case SKPathVerb.Cubic: bent.CubicTo(Bend(points[1]), Bend(points[2]), Bend(points[3])); break;
                case SKPathVerb.Close: bent.Close(); break;
            }
        return bent.Detach();
    }
}
