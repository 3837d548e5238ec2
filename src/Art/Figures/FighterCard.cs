using Dorvane.Art.Figures.Looks;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The card picture of a fighter, with a clear ground.</summary>
public static class FighterCard
{
    public const int Width = 360, Height = 480;

    public static SKBitmap Draw(FigureLook look)
    {
        var card = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(card);
        var face = FaceCuts.Card(look);
        var head = FigurePainter.FaceOf(look);
        var size = FigurePainter.Measure(look, FigurePose.Idle, 0);
        // The feet may leave the card, the hair may not.
        var scale = Math.Min(.96f, (face.Y - 4) / (head.Y - size.Top));
        canvas.Translate(face.X - head.X * scale, face.Y - head.Y * scale);
        canvas.Scale(scale);
        FigurePainter.Draw(canvas, look, FigurePose.Idle, 0);
        return card;
    }

    /// <summary>Head and shoulders, cut from a card.</summary>
    public static SKBitmap Bust(SKBitmap card, int classId)
    {
        var bust = Bitmaps.Create(200, 200);
        using var canvas = new SKCanvas(bust);
        canvas.DrawBitmap(card, FaceCuts.Bust(Math.Clamp(classId, 0, 8), card.Height), SKRect.Create(200, 200), SKSamplingOptions.Default);
        return bust;
    }

    public static byte[] Png(FigureLook look)
    {
        using var card = Draw(look);
        return card.Png();
    }
}
