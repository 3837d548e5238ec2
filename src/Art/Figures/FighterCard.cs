using Dorvane.Art.Figures.Looks;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The card picture of a fighter, with a transparent background.</summary>
public static class FighterCard
{
    public const int Width = 360, Height = 480;
    const int Corner = 12;

    public static SKBitmap Draw(FigureLook look)
    {
        var card = Bitmaps.Create(Width, Height);
        using var canvas = new SKCanvas(card);
        var face = FaceCuts.Card(look);
        var head = FigurePainter.FaceOf(look);
        var size = FigurePainter.Measure(look, FigurePose.Idle, 0);
        // The feet may be cut off, but not the hair.
        var scale = Math.Min(.96f, (face.Y - 4) / (head.Y - size.Top));
        canvas.Translate(face.X - head.X * scale, face.Y - head.Y * scale);
        canvas.Scale(scale);
        FigurePainter.Draw(canvas, look, FigurePose.Idle, 0);
        return card;
    }

    /// <summary>Cuts head and shoulders from a card into a square with rounded upper corners. Hats and high hair stay complete.</summary>
    public static SKBitmap Bust(SKBitmap card, int classId, int size, int detail)
    {
        const int room = 8;
        var cut = FaceCuts.Bust(Math.Clamp(classId, 0, 8), card.Height);
        var top = Math.Min(cut.Top, TopOf(card, cut) - room);
        var side = cut.Bottom - top;
        var bust = Bitmaps.Create(size * detail, size * detail);
        using var canvas = new SKCanvas(bust);
        canvas.Scale(detail);
        canvas.ClipRoundRect(new(new SKRect(0, 0, size, size + Corner), Corner), antialias: true);
        canvas.Scale((float)size / side);
        canvas.Translate(side / 2f - cut.MidX, -top);
        using var picture = SKImage.FromBitmap(card);
        canvas.DrawImage(picture, 0, 0, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return bust;
    }

    /// <summary>The first row with visible pixels.</summary>
    static int TopOf(SKBitmap card, SKRectI cut)
    {
        for (var y = 0; y < cut.Top; y++)
            for (var x = Math.Max(0, cut.Left); x < Math.Min(cut.Right, card.Width); x++)
                if (card.GetPixel(x, y).Alpha > 128) return y;
        return cut.Top;
    }

    public static byte[] Png(FigureLook look)
    {
        using var card = Draw(look);
        return card.Png();
    }
}
