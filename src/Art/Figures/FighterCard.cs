using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The card picture of a fighter, with a clear ground.</summary>
public static class FighterCard
{
    public const int Width = 360, Height = 480;

    public static SKBitmap Draw(FigureLook look) => new(Width, Height);

    public static byte[] Png(FigureLook look)
    {
        using var card = Draw(look);
        using var data = card.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
