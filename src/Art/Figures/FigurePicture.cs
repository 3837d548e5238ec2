using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>One moment of a figure, cut close around it. The point between its feet lies at the given place, inside the picture or not.</summary>
public sealed record FigurePicture(SKBitmap Bitmap, float FootX, float FootY) : IDisposable
{
    public void Dispose() => Bitmap.Dispose();
}
