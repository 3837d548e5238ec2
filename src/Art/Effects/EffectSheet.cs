using SkiaSharp;

namespace Dorvane.Art.Effects;

/// <summary>The sprite sheet of a short animation for an attack or a spell, played once or in a loop.</summary>
public sealed class EffectSheet
{
    const int LongestRow = 2048;

    readonly Action<EffectBrush, float> _draw;
    readonly int _columns;

    /// <param name="floor">The height of the anchor in a frame, from 0 (top) to 1 (bottom).</param>
    /// <param name="draw">Draws a frame with the origin at the anchor. The time runs from 0 to 1.</param>
    internal EffectSheet(int width, int height, int frames, float seconds, float floor, Action<EffectBrush, float> draw)
    {
        (Width, Height, Frames, Seconds, Anchor, _draw) = (width, height, frames, seconds, new(width / 2f, height * floor), draw);
        _columns = Math.Min(frames, LongestRow / width);
    }

    /// <summary>The colour of the light on everything around the effect. Transparent if it doesn't shine.</summary>
    public SKColor Light { get; internal init; }

    public int Width { get; }
    public int Height { get; }
    public int Frames { get; }

    /// <summary>The duration of the whole animation.</summary>
    public float Seconds { get; }

    /// <summary>The point of a frame that is placed on the target: the middle for effects on a body, lower for those on the floor.</summary>
    public SKPoint Anchor { get; }

    /// <summary>The area of a frame on the sheet.</summary>
    public SKRectI this[int frame] => SKRectI.Create(frame % _columns * Width, frame / _columns * Height, Width, Height);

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
