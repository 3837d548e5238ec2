using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Scenery;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>An icon: a drawing in the colours of its owner, or none, and what is behind it.</summary>
sealed record Icon(string Drawing, Dyes Dyes)
{
    public Plate Plate { get; init; }

    /// <summary>The number of chevrons for items with grades, from 1 to 3.</summary>
    public int Grade { get; init; }

    /// <summary>An engraved sign in the middle.</summary>
    public string Sign { get; init; } = "";

    /// <summary>Text across the middle.</summary>
    public string Word { get; init; } = "";

    /// <summary>Draws on a square of <see cref="Drawings.Grid"/> units.</summary>
    public void Paint(SKCanvas canvas)
    {
        var (middle, size) = Plates.Draw(canvas, Plate, Dyes.Main);
        // Without a plate the outline needs some room at the edge.
        if (Plate == Plate.None) size = .91f;
        if (Drawing.Length > 0) Drawings.Draw(canvas, Drawing, Dyes, middle, size);
        if (Sign.Length > 0) Drawings.Draw(canvas, Sign, Dyes, new(64, 64), .42f);
        if (Word.Length > 0) Write(canvas);
        for (var i = 0; i < Grade; i++)
        {
            canvas.Save();
            canvas.Translate(100, 116 - i * 15);
            Chevron(canvas, Grade);
            canvas.Restore();
        }
    }

    void Write(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Inker.Ink, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 8, StrokeJoin = SKStrokeJoin.Round };
        Lettering.Middle(canvas, Word, 55, 64, 50, paint, 56, slanted: true);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        Lettering.Middle(canvas, Word, 55, 64, 50, paint, 56, slanted: true);
    }

    static void Chevron(SKCanvas canvas, int grade)
    {
        using var path = SKPath.ParseSvgPathData("M-18 4 L0 -10 L18 4 L18 12 L0 -1 L-18 12 Z");
        using var paint = new SKPaint { IsAntialias = true, Color = Inker.Ink, Style = SKPaintStyle.StrokeAndFill, StrokeWidth = 8, StrokeJoin = SKStrokeJoin.Round };
        canvas.DrawPath(path, paint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = Tones.Of(grade switch { 1 => 0xE09A5Au, 2 => 0xD4DEF2, _ => 0xFFC63A });
        canvas.DrawPath(path, paint);
    }
}
