using SkiaSharp;

namespace Dorvane.Art.Effects;

/// <summary>A short film of a blow or a spell: its moments side by side in rows, to be shown once or round and round.</summary>
public sealed class EffectSheet
{
    const int LongestRow = 2048;

    readonly Action<EffectBrush, float> _draw;
    readonly int _columns;

    /// <param name="floor">How far down in a frame the anchor lies.</param>
    /// <param name="draw">Draws a moment with the origin on the anchor; the time runs from 0 to 1.</param>
    internal EffectSheet(int width, int height, int frames, float seconds, float floor, Action<EffectBrush, float> draw)
    {
        (Width, Height, Frames, Seconds, Anchor, _draw) = (width, height, frames, seconds, new(width / 2f, height * floor), draw);
        _columns = Math.Min(frames, LongestRow / width);
    }

    /// <summary>What it throws on everything around it; clear for what doesn't shine.</summary>
    public SKColor Light { get; internal init; }

    public int Width { get; }
    public int Height { get; }
    public int Frames { get; }

    /// <summary>How long all frames take together.</summary>
    public float Seconds { get; }

    /// <summary>The point of a frame that belongs on the spot: the middle for what hits a body, lower for what stands on the floor.</summary>
    public SKPoint Anchor { get; }

    /// <summary>Where a frame lies on the sheet.</summary>
    public SKRectI this[int frame] => SKRectI.Create(frame % _columns * Width, frame / _columns * Height, Width, Height);

    /// <summary>Draws the whole sheet.</summary>
    public SKBitmap Render()
    {
        var last = this[Frames - 1];
        var sheet = Bitmaps.Create(_columns * Width, last.Bottom);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear();
        using var brush = new EffectBrush(canvas);
        for (var frame = 0; frame < Frames; frame++)
        {
            canvas.Save();
            canvas.ClipRect(this[frame]);
            canvas.Translate(this[frame].Left + Anchor.X, this[frame].Top + Anchor.Y);
            _draw(brush, (frame + .5f) / Frames);
            canvas.Restore();
        }
        return sheet;
    }
}
