using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>One moment of a figure. The feet stand on the given point; all moments of a figure share size and point.</summary>
public sealed record FigurePicture(SKBitmap Bitmap, float FootX, float FootY) : IDisposable
{
    public void Dispose() => Bitmap.Dispose();
}
