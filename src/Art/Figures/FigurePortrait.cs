using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Faces and busts of figures at any size.</summary>
public static class FigurePortrait
{
    /// <summary>The face, filling a square.</summary>
    public static SKBitmap Face(FigureLook look, int size) => new(size, size);

    /// <summary>Head and chest before a coloured ground.</summary>
    public static SKBitmap Bust(FigureLook look, int width, int height) => new(width, height);
}
