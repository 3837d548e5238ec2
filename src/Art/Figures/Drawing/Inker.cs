using SkiaSharp;

namespace Dorvane.Art.Figures.Drawing;

/// <summary>
/// Collects the parts of one figure and draws them in the style of a poster: with one thick outline around the whole, thin lines inside,
/// and on every part a lit side, a shaded side, and a thin edge of light from behind.
/// </summary>
sealed class Inker(PlaceLight light) : IDisposable
{
    public static readonly SKColor Ink = new(23, 14, 38);
    const float Contour = 6.5f, Inner = 3.1f;

    enum Kind { Solid, Mark, Stroke, Shadow, Trail }

    readonly record struct Step(Kind Kind, SKPath Path, SKColor Colour, float Size, SKPath? Within);

    readonly List<Step> _steps = [];
    readonly SKPaint _paint = new() { IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
    SKPath? _last;

    /// <summary>Adds a part with its own outline. <paramref name="depth"/> is how far its shading reaches in.</summary>
    public SKPath Solid(SKPath path, SKColor colour, float depth)
    {
        _steps.Add(new(Kind.Solid, path, colour, depth, null));
        return _last = path;
    }

    /// <summary>Makes an earlier part the current one again.</summary>
    public void Return(SKPath part) => _last = part;

    /// <summary>Makes the last part that reaches into an area the current one, if there is any.</summary>
    public void Return(SKRect area)
    {
        var part = _steps.FindLast(step => step.Kind == Kind.Solid && step.Path.TightBounds.IntersectsWith(area));
        _last = part.Path ?? _last;
    }

    /// <summary>Adds a flat shape, clipped to the current part.</summary>
    public void Mark(SKPath path, SKColor colour, SKPath? within = null) => _steps.Add(new(Kind.Mark, path, colour, 0, within ?? _last));

    /// <summary>Adds the shadow that something casts on the current part.</summary>
    public void Shadow(SKPath path, float right, float down, SKPath? within = null)
    {
        var thrown = new SKPath(path);
        thrown.Offset(right, down);
        _steps.Add(new(Kind.Shadow, thrown, default, 0, within ?? _last));
    }

    /// <summary>Adds the trail of a fast attack.</summary>
    public void Trail(SKPath path, SKColor colour) => _steps.Add(new(Kind.Trail, path, colour, 0, null));

    public void Stroke(SKPath path, SKColor colour, float width, bool free = false) => _steps.Add(new(Kind.Stroke, path, colour, width, free ? null : _last));

    /// <summary>The area of the whole drawing, including the outline.</summary>
    public SKRect Bounds
    {
        get
        {
            var all = SKRect.Empty;
            foreach (var step in _steps)
                if (step.Kind is Kind.Solid or Kind.Trail) all = all.IsEmpty ? step.Path.TightBounds : SKRect.Union(all, step.Path.TightBounds);
            all.Inflate(Contour, Contour);
            // Free lines can lead beyond the parts, like the band of headphones above short hair.
            foreach (var step in _steps)
                if (step is { Kind: Kind.Stroke, Within: null }) all = SKRect.Union(all, SKRect.Inflate(step.Path.TightBounds, step.Size / 2, step.Size / 2));
            return all;
        }
    }

    /// <summary>The outline of a small picture is thicker, and needs more room.</summary>
    SKRect Room => SKRect.Inflate(Bounds, Contour, Contour);

    public void Draw(SKCanvas canvas)
    {
        canvas.SaveLayer(Room, null);
        DrawAlone(canvas);
        canvas.Restore();
    }

    /// <summary>Draws on an empty canvas, because the light also affects everything that is already there.</summary>
    public void DrawAlone(SKCanvas canvas)
    {
        // Small pictures get a thicker outline, to keep their shape readable.
        var size = canvas.TotalMatrix.ScaleY;
        var heavier = Math.Clamp(.62f / Math.Max(.05f, Math.Abs(size)), 1, 1.7f);
        var room = Room;
        // Shifted, so that the outline is thicker on the shaded side.
        canvas.Save();
        canvas.Translate(-1.3f, 1.2f);
        Plain(canvas, Ink, Contour * heavier);
        canvas.Restore();
        Fill(canvas, Inner * Math.Min(heavier, 1.25f));
        _paint.Style = SKPaintStyle.Fill;
        (_paint.BlendMode, _paint.IsAntialias) = (SKBlendMode.SrcATop, false);
        // Light from the lamp above, and from the floor below.
        Shine(canvas, new(room.Left, room.Top, room.Right, room.Top + room.Height * .35f), light.Lamp, 34, 0);
        Shine(canvas, new(room.Left, room.MidY, room.Right, room.Bottom), light.Floor, 0, 74);
        (_paint.BlendMode, _paint.IsAntialias) = (SKBlendMode.SrcOver, true);
    }

    /// <summary>Draws light in bands of decreasing or increasing strength, because a gradient takes several times as long.</summary>
    void Shine(SKCanvas canvas, SKRect room, SKColor colour, int first, int last)
    {
        var steps = Math.Abs(last - first);
        for (var i = 0; i < steps; i++)
        {
            _paint.Color = colour.WithAlpha((byte)(first + (last - first) * (i + .5f) / steps));
            canvas.DrawRect(new(room.Left, room.Top + room.Height * i / steps, room.Right, room.Top + room.Height * (i + 1) / steps), _paint);
        }
    }

    /// <summary>Draws only the silhouette, extended by a margin.</summary>
    void Plain(SKCanvas canvas, SKColor colour, float margin)
    {
        _paint.Color = colour;
        _paint.Style = SKPaintStyle.StrokeAndFill;
        _paint.StrokeWidth = margin * 2;
        foreach (var step in _steps)
            if (step.Kind == Kind.Solid) canvas.DrawPath(step.Path, _paint);
    }

    /// <summary>Draws the parts from back to front. Shapes on the same part share one clip, because clipping costs more than drawing most of them.</summary>
    void Fill(SKCanvas canvas, float line)
    {
        SKPath? limits = null;
        canvas.Save();
        foreach (var step in _steps)
        {
            var within = step.Kind == Kind.Solid ? step.Path : step.Within;
            if (within != limits)
            {
                canvas.Restore();
                if (step.Kind == Kind.Solid)
                {
                    _paint.Color = Ink;
                    _paint.Style = SKPaintStyle.StrokeAndFill;
                    _paint.StrokeWidth = line * 2;
                    canvas.DrawPath(step.Path, _paint);
                }
                canvas.Save();
                if (within is not null) canvas.ClipPath(within, SKClipOperation.Intersect, true);
                limits = within;
            }
            Fill(canvas, step);
        }
        canvas.Restore();
    }

    void Fill(SKCanvas canvas, in Step step)
    {
        _paint.Color = step.Colour;
        _paint.Style = SKPaintStyle.Fill;
        switch (step.Kind)
        {
            case Kind.Solid:
                var reach = Math.Max(0, step.Size);
                _paint.Color = Tones.Mix(Tones.Shade(step.Colour), light.Edge, .82f);
                canvas.DrawPaint(_paint);
                Moved(canvas, step.Path, 1.2f + reach * .32f, -.4f - reach * .08f, Tones.Shade(step.Colour));
                var extent = step.Path.Bounds;
                if (reach < 4 || Math.Min(extent.Width, extent.Height) * Math.Abs(canvas.TotalMatrix.ScaleY) < 15)
                {
                    Moved(canvas, step.Path, reach, -reach * .85f, step.Colour);
                    break;
                }
                // The upper edge of the lit side catches the light of the lamp.
                Moved(canvas, step.Path, reach, -reach * .85f, Tones.Light(step.Colour, .38f));
                canvas.Save();
                using (var lit = new SKPath(step.Path))
                {
                    lit.Offset(reach, -reach * .85f);
                    canvas.ClipPath(lit, SKClipOperation.Intersect, true);
                }
                Moved(canvas, step.Path, -1.9f - reach * .1f, 1.7f + reach * .1f, step.Colour);
                canvas.Restore();
                break;
            case Kind.Shadow:
                _paint.Color = new SKColor(38, 14, 74, 105);
                canvas.DrawPath(step.Path, _paint);
                break;
            case Kind.Stroke:
                _paint.Style = SKPaintStyle.Stroke;
                _paint.StrokeWidth = step.Size;
                canvas.DrawPath(step.Path, _paint);
                break;
            default:
                canvas.DrawPath(step.Path, _paint);
                break;
        }
    }

    void Moved(SKCanvas canvas, SKPath path, float right, float down, SKColor colour)
    {
        _paint.Color = colour;
        canvas.Save();
        canvas.Translate(right, down);
        canvas.DrawPath(path, _paint);
        canvas.Restore();
    }

    public void Dispose()
    {
        foreach (var step in _steps) step.Path.Dispose();
        _paint.Dispose();
    }
}
