using SkiaSharp;

namespace Dorvane.Art.Effects;

/// <summary>A short film of a blow or a spell: its moments side by side in rows, to be shown once or round and round.</summary>
/// <param name="Bitmap">All frames, <see cref="Columns"/> in a row.</param>
/// <param name="Seconds">How long all frames take together.</param>
/// <param name="Anchor">The point of a frame that belongs on the spot: the middle for what hits a body, lower for what stands on the floor.</param>
public sealed record EffectSheet(SKBitmap Bitmap, int Width, int Height, int Frames, float Seconds, SKPoint Anchor) : IDisposable
{
    public int Columns => Bitmap.Width / Width;

    /// <summary>Where a frame lies on the sheet.</summary>
    public SKRectI this[int frame] => SKRectI.Create(frame % Columns * Width, frame / Columns * Height, Width, Height);

    public void Dispose() => Bitmap.Dispose();
}
