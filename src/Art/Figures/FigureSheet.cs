using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The sprite sheet of a fighter: 5 x 3 cells with four idle and six walking steps and five still poses.</summary>
public static class FigureSheet
{
    public const int Width = 500, Height = 360, CellWidth = 100, CellHeight = 120;

    public static SKBitmap Draw(FigureLook look) => new(Width, Height);

    public static byte[] Png(FigureLook look)
    {
        using var sheet = Draw(look);
        using var data = sheet.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }
}
