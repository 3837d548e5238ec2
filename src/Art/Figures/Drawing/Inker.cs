using SkiaSharp;

namespace Dorvane.Art.Figures.Drawing;

/// <summary>
/// Collects the parts of one figure and draws them as a poster: one thick contour around the whole, thin lines inside,
/// and on every part a lit side, a shadow side and a thin edge of the light behind.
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

    /// <summary>A part of its own. Depth is how far the shadow reaches in.</summary>
    public SKPath Solid(SKPath path, SKColor colour, float depth)
    {
        _steps.Add(new(Kind.Solid, path, colour, depth, null));
        return _last = path;
    }

    /// <summary>Goes back to an earlier part for what follows.</summary>
    public void Return(SKPath part) => _last = part;

    /// <summary>A flat shape on the last part and never beyond it.</summary>
    public void Mark(SKPath path, SKColor colour, SKPath? within = null) => _steps.Add(new(Kind.Mark, path, colour, 0, within ?? _last));

    /// <summary>The shadow that something throws on the last part.</summary>
    public void Shadow(SKPath path, float right, float down, SKPath? within = null)
    {
        var thrown = new SKPath(path);
        thrown.Offset(right, down);
        _steps.Add(new(Kind.Shadow, thrown, default, 0, within ?? _last));
    }

    /// <summary>What a fast blow leaves in the air.</summary>
    public void Trail(SKPath path, SKColor colour) => _steps.Add(new(Kind.Trail, path, colour, 0, null));

    public void Stroke(SKPath path, SKColor colour, float width, bool free = false) => _steps.Add(new(Kind.Stroke, path, colour, width, free ? null : _last));

    /// <summary>All that will be drawn, contour included.</summary>
    public SKRect Bounds
    {
        get
        {
            var all = SKRect.Empty;
            foreach (var step in _steps)
                if (step.Kind is Kind.Solid or Kind.Trail) all = all.IsEmpty ? step.Path.TightBounds : SKRect.Union(all, step.Path.TightBounds);
            all.Inflate(Contour, Contour);
            return all;
        }
    }

    /// <summary>The contour of a small picture reaches further.</summary>
    SKRect Room => SKRect.Inflate(Bounds, Contour, Contour);

    public void Draw(SKCanvas canvas)
    {
        canvas.SaveLayer(Room, null);
        DrawAlone(canvas);
        canvas.Restore();
    }

    /// <summary>Draws on a clear canvas: the light falls on all that lies there.</summary>
    public void DrawAlone(SKCanvas canvas)
    {
        // A small picture needs a heavier line to keep its shape.
        var size = canvas.TotalMatrix.ScaleY;
        var heavier = Math.Clamp(.62f / Math.Max(.05f, Math.Abs(size)), 1, 1.7f);
        var room = Room;
        // The line is heavier where no lamp shines.
        canvas.Save();
        canvas.Translate(-1.3f, 1.2f);
        Plain(canvas, Ink, Contour * heavier);
        canvas.Restore();
        Fill(canvas, Inner * Math.Min(heavier, 1.25f));
        _paint.Style = SKPaintStyle.Fill;
        (_paint.BlendMode, _paint.IsAntialias) = (SKBlendMode.SrcATop, false);
        // The lamp from above, what the floor gives back from below.
        Shine(canvas, new(room.Left, room.Top, room.Right, room.Top + room.Height * .35f), light.Lamp, 34, 0);
        Shine(canvas, new(room.Left, room.MidY, room.Right, room.Bottom), light.Floor, 0, 74);
        (_paint.BlendMode, _paint.IsAntialias) = (SKBlendMode.SrcOver, true);
    }

    /// <summary>Light in plain bands, each a step stronger or weaker than the last: a gradient takes several times as long.</summary>
    void Shine(SKCanvas canvas, SKRect room, SKColor colour, int first, int last)
    {
        var steps = Math.Abs(last - first);
        for (var i = 0; i < steps; i++)
        {
            _paint.Color = colour.WithAlpha((byte)(first + (last - first) * (i + .5f) / steps));
            canvas.DrawRect(new(room.Left, room.Top + room.Height * i / steps, room.Right, room.Top + room.Height * (i + 1) / steps), _paint);
        }
    }

    /// <summary>Only the shape of the whole, grown by a margin.</summary>
    void Plain(SKCanvas canvas, SKColor colour, float margin)
    {
        _paint.Color = colour;
        _paint.Style = SKPaintStyle.StrokeAndFill;
        _paint.StrokeWidth = margin * 2;
        foreach (var step in _steps)
            if (step.Kind == Kind.Solid) canvas.DrawPath(step.Path, _paint);
    }

    /// <summary>Draws the parts one over the other. What lies on the same part shares its limits: they cost more than most of what they hold.</summary>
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
                // The street lamp catches the upper edge of the lit side.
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
