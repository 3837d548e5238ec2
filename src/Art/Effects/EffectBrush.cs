using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Effects;

/// <summary>Draws effects: comic shapes with a dark outline, which shrink instead of fading, and light, which fades.</summary>
sealed class EffectBrush(SKCanvas canvas) : IDisposable
{
    readonly SKPaint _paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round, StrokeCap = SKStrokeCap.Round };
    readonly List<(SKPath Path, SKColor Colour)> _bodies = [];

    /// <summary>Multiples of these, modulo 1, never repeat: they are evenly spread, but look random.</summary>
    static readonly float[] Steps = [.618034f, .754878f, .414214f, .569840f, .302776f, .236068f, .828427f];

    /// <summary>A pseudo-random number from 0 to 1, the same for an index in every frame.</summary>
    public static float Chance(int index, int salt = 0) => ((index + 1) * Steps[salt % Steps.Length] + salt * .37f) % 1;

    /// <summary>The progress of a part of the animation: 0 before its start, 1 after its end.</summary>
    public static float Part(float time, float from, float to) => Math.Clamp((time - from) / (to - from), 0, 1);

    /// <summary>Starts fast and slows down.</summary>
    public static float Out(float share) => 1 - (1 - share) * (1 - share) * (1 - share);

    /// <summary>Rises to 1 and falls back to 0.</summary>
    public static float Swell(float share) => MathF.Sin(Math.Clamp(share, 0, 1) * MathF.PI);

    public static SKPoint Around(float degrees, float far, float flat = 1)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new(cos * far, sin * far * flat);
    }

    /// <summary>Adds a solid shape. <see cref="Ink"/> draws all of them with a common outline.</summary>
    public void Body(SKPath path, SKColor colour) => _bodies.Add((path, colour));

    public void Body(string path, SKColor colour, SKPoint at = default, float size = 1, float turn = 0)
    {
        if (size < .03f) return;
        var shape = SKPath.ParseSvgPathData(path);
        shape.Transform(SKMatrix.CreateTranslation(at.X, at.Y).PreConcat(SKMatrix.CreateRotationDegrees(turn)).PreConcat(SKMatrix.CreateScale(size, size)));
        Body(shape, colour);
    }

    public void Ball(SKPoint at, float size, SKColor colour, float flat = 1)
    {
        if (size < 1) return;
        using var path = new SKPathBuilder();
        path.AddOval(new(at.X - size, at.Y - size * flat, at.X + size, at.Y + size * flat));
        Body(path.Detach(), colour);
    }

    /// <summary>A star with this many points. <paramref name="inner"/> is the relative radius between them, <paramref name="burnt"/> the share of the middle that is gone.</summary>
    public void Star(SKPoint at, float size, float inner, int points, float turn, SKColor colour, float burnt = 0)
    {
        if (size < 2 || burnt >= 1) return;
        var star = Jagged(at, size, inner, points, turn);
        if (burnt <= 0)
        {
            Body(star, colour);
            return;
        }
        // The hole starts at nearly half the size, because a smaller one would be hidden by the outline.
        using (star)
        using (var middle = Jagged(at, size * (.45f + .55f * burnt), inner, points, turn + 180f / points))
            Body(star.Op(middle, SKPathOp.Difference), colour);
    }

    static SKPath Jagged(SKPoint at, float size, float inner, int points, float turn)
    {
        using var path = new SKPathBuilder();
        for (var i = 0; i < points * 2; i++)
        {
            var far = i % 2 == 0 ? size * (.78f + .22f * Chance(i)) : size * inner;
            var corner = at + Around(turn + i * 180f / points, far);
            if (i == 0) path.MoveTo(corner);
            else path.LineTo(corner);
        }
        path.Close();
        return path.Detach();
    }

    /// <summary>A streak that is thick in the middle and pointed at both ends.</summary>
    public void Streak(SKPoint from, SKPoint to, float width, SKColor colour)
    {
        var way = to - from;
        if (way.Length < 3 || width < .6f) return;
        var side = new SKPoint(-way.Y / way.Length * width, way.X / way.Length * width);
        var middle = new SKPoint(from.X + way.X * .62f, from.Y + way.Y * .62f);
        using var path = new SKPathBuilder();
        path.MoveTo(from);
        path.LineTo(middle + side);
        path.LineTo(to);
        path.LineTo(middle - side);
        path.Close();
        Body(path.Detach(), colour);
    }

    /// <summary>The crescent left by a blade between two angles.</summary>
    public void Crescent(SKPoint at, float far, float width, float from, float to, SKColor colour, float flat, float turn = 0)
    {
        if (Math.Abs(to - from) < 3 || width < 1) return;
        const int steps = 22;
        using var path = new SKPathBuilder();
        path.MoveTo(Around(from, far, flat));
        for (var i = 1; i <= steps; i++) path.LineTo(Around(from + (to - from) * i / steps, far, flat));
        for (var i = steps - 1; i > 0; i--)
        {
            // The newest part is the widest.
            var share = i / (float)steps;
            path.LineTo(Around(from + (to - from) * share, far - width * MathF.Sin(MathF.Pow(share, 1.7f) * MathF.PI), flat));
        }
        path.Close();
        var shape = path.Detach();
        shape.Transform(SKMatrix.CreateTranslation(at.X, at.Y).PreConcat(SKMatrix.CreateRotationDegrees(turn)));
        Body(shape, colour);
    }

    /// <summary>Draws the added shapes: first a common outline in a dark tone of each colour, then the colours with a shaded lower side.</summary>
    public void Ink(float line, float shade)
    {
        (_paint.Style, _paint.StrokeWidth) = (SKPaintStyle.Stroke, line * 1.7f);
        if (line > 0)
            foreach (var (path, colour) in _bodies)
            {
                _paint.Color = Tones.Mix(Tones.Shade(Tones.Shade(colour)), Inker.Ink, .55f);
                canvas.DrawPath(path, _paint);
            }
        _paint.Style = SKPaintStyle.Fill;
        foreach (var (path, colour) in _bodies)
        {
            _paint.Color = shade > 0 ? Tones.Mix(colour, Tones.Of(0x7A5CD0), .42f) : colour;
            canvas.DrawPath(path, _paint);
            if (shade > 0)
            {
                canvas.Save();
                canvas.ClipPath(path, antialias: true);
                canvas.Translate(shade * .4f, -shade);
                _paint.Color = colour;
                canvas.DrawPath(path, _paint);
                canvas.Restore();
            }
            path.Dispose();
        }
        _bodies.Clear();
    }

    public void Glow(SKPoint at, float size, SKColor colour, float flat = 1)
    {
        if (size < 2) return;
        canvas.Save();
        canvas.Translate(at.X, at.Y);
        canvas.Scale(size, size * flat);
        _paint.Style = SKPaintStyle.Fill;
        _paint.Color = SKColors.White;
        using (_paint.Shader = SKShader.CreateRadialGradient(default, 1, [colour, colour.WithAlpha((byte)(colour.Alpha * .45f)), colour.WithAlpha(0)],
            [0, .4f, 1], SKShaderTileMode.Clamp))
            canvas.DrawCircle(0, 0, 1, _paint);
        _paint.Shader = null;
        canvas.Restore();
    }

    public void Ring(SKPoint at, float size, float width, SKColor colour, float flat = 1)
    {
        if (size < 2 || width < .5f) return;
        canvas.Save();
        canvas.Translate(at.X, at.Y);
        canvas.Scale(1, flat);
        (_paint.Style, _paint.StrokeWidth, _paint.Color) = (SKPaintStyle.Stroke, width, colour);
        canvas.DrawCircle(0, 0, size, _paint);
        canvas.Restore();
        _paint.Style = SKPaintStyle.Fill;
    }

    public void Dispose() => _paint.Dispose();
}
