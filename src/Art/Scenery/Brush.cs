using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>Draws all scenery: flat shapes with a dark outline, glowing light, and random variations.</summary>
sealed class Brush(SKCanvas canvas, int seed) : IDisposable
{
    public static readonly SKColor Ink = new(19, 12, 34);

    readonly SKPaint _paint = new() { IsAntialias = true };
    uint _dice = (uint)seed * 2654435761 + 1;

    public SKCanvas Canvas => canvas;

    /// <summary>Clips to the picture instead of continuing at the other edge. Objects on the seam then have to be drawn at both edges.</summary>
    public void EndAtEdges() => canvas.ClipRect(SKRect.Create(Backdrop.Width, Backdrop.Height));

    public int Roll(int from, int to)
    {
        _dice ^= _dice << 13;
        _dice ^= _dice >> 17;
        _dice ^= _dice << 5;
        return from + (int)(_dice % (uint)(to - from));
    }

    public bool Chance(int percent) => Roll(0, 100) < percent;

    public T Pick<T>(params ReadOnlySpan<T> items) => items[Roll(0, items.Length)];

    public void Box(float x, float y, float width, float height, SKColor colour, float line = 0, float round = 0)
    {
        if (line > 0)
        {
            _paint.Color = Ink;
            canvas.DrawRoundRect(x - line, y - line, width + line * 2, height + line * 2, round + line, round + line, _paint);
        }
        _paint.Color = colour;
        canvas.DrawRoundRect(x, y, width, height, round, round, _paint);
    }

    /// <summary>A horizontal stripe across the whole picture, without visible ends.</summary>
    public void Band(float y, float height, SKColor colour, float line = 0)
    {
        if (line > 0) Box(0, y - line, Backdrop.Width, height + line * 2, Ink);
        Box(0, y, Backdrop.Width, height, colour);
    }

    public void Oval(float x, float y, float wide, float high, SKColor colour)
    {
        _paint.Color = colour;
        canvas.DrawOval(x, y, wide, high, _paint);
    }

    public void Stroke(float x1, float y1, float x2, float y2, float width, SKColor colour)
    {
        _paint.Color = colour;
        _paint.Style = SKPaintStyle.Stroke;
        _paint.StrokeWidth = width;
        _paint.StrokeCap = SKStrokeCap.Round;
        canvas.DrawLine(x1, y1, x2, y2, _paint);
        _paint.Style = SKPaintStyle.Fill;
    }

    public void Shape(SKColor colour, float line, params float[] corners)
    {
        using var builder = new SKPathBuilder();
        builder.MoveTo(corners[0], corners[1]);
        for (var i = 2; i < corners.Length; i += 2) builder.LineTo(corners[i], corners[i + 1]);
        builder.Close();
        using var path = builder.Detach();
        Shape(path, colour, line);
    }

    public void Shape(SKPath path, SKColor colour, float line)
    {
        if (line > 0)
        {
            _paint.Color = Ink;
            _paint.Style = SKPaintStyle.StrokeAndFill;
            _paint.StrokeWidth = line * 2;
            _paint.StrokeJoin = SKStrokeJoin.Round;
            canvas.DrawPath(path, _paint);
            _paint.Style = SKPaintStyle.Fill;
        }
        _paint.Color = colour;
        canvas.DrawPath(path, _paint);
    }

    /// <summary>A curved shape, given as an SVG path.</summary>
    public void Curve(SKColor colour, float line, FormattableString outline)
    {
        using var path = SKPath.ParseSvgPathData(FormattableString.Invariant(outline));
        Shape(path, colour, line);
    }

    /// <summary>A cable, rope or pipe along a path.</summary>
    public void Wire(SKColor colour, float width, FormattableString way)
    {
        using var path = SKPath.ParseSvgPathData(FormattableString.Invariant(way));
        _paint.Color = colour;
        _paint.Style = SKPaintStyle.Stroke;
        _paint.StrokeWidth = width;
        _paint.StrokeCap = SKStrokeCap.Round;
        canvas.DrawPath(path, _paint);
        _paint.Style = SKPaintStyle.Fill;
    }

    public void Ring(float x, float y, float radius, float width, SKColor colour) =>
        Wire(colour, width, $"M{x - radius} {y} a{radius} {radius} 0 1 0 {radius * 2} 0 a{radius} {radius} 0 1 0 {-radius * 2} 0");

    /// <summary>A rectangle with a vertical gradient.</summary>
    public void Fade(float x, float y, float width, float height, params SKColor[] colours)
    {
        _paint.Color = SKColors.White;
        _paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, y), new SKPoint(0, y + height), colours, SKShaderTileMode.Clamp);
        canvas.DrawRect(x, y, width, height, _paint);
        _paint.Shader = null;
    }

    /// <summary>Light around a point.</summary>
    public void Glow(float x, float y, float wide, float high, SKColor colour)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(wide, high);
        _paint.Color = SKColors.White;
        _paint.BlendMode = SKBlendMode.Plus;
        _paint.Shader = SKShader.CreateRadialGradient(default, 1, [colour, colour.WithAlpha((byte)(colour.Alpha * .35f)), colour.WithAlpha(0)],
            [0, .4f, 1], SKShaderTileMode.Clamp);
        canvas.DrawCircle(0, 0, 1, _paint);
        _paint.Shader = null;
        _paint.BlendMode = SKBlendMode.SrcOver;
        canvas.Restore();
    }

    /// <summary>A cone of light. <paramref name="wide"/> and <paramref name="endWide"/> are half of its width at the lamp and at its end.</summary>
    public void Beam(float x, float y, float wide, float endX, float endY, float endWide, SKColor colour)
    {
        _paint.Color = SKColors.White;
        _paint.BlendMode = SKBlendMode.Plus;
        _paint.Shader = SKShader.CreateLinearGradient(new(x, y), new(endX, endY), [colour, colour.WithAlpha(0)], SKShaderTileMode.Clamp);
        Shape(_paint.Color, 0, x - wide, y, x + wide, y, endX + endWide, endY, endX - endWide, endY);
        _paint.Shader = null;
        _paint.BlendMode = SKBlendMode.SrcOver;
    }

    /// <summary>The dark silhouette of a person, cheering with raised hands if set. The point is the middle of the head.</summary>
    public void Person(float x, float y, float size, SKColor colour, bool cheers = false)
    {
        var (picture, head) = Residents.Find(Roll(0, Residents.Count), cheers);
        var scale = size / Residents.Shape.HeadSize;
        _paint.Color = colour;
        canvas.Save();
        canvas.Translate(x, y);
        // Half of them are mirrored.
        canvas.Scale(Chance(50) ? scale : -scale, scale);
        canvas.DrawImage(picture, -head.X, -head.Y, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear), _paint);
        canvas.Restore();
    }

    /// <summary>A spectator with the light of the stage around the edge.</summary>
    /// <param name="foot">The lower edge of the crowd.</param>
    public void Fan(float x, float y, float size, SKColor colour, SKColor rim, float foot)
    {
        var (cheers, dice) = (Chance(45), _dice);
        Person(x, y - size * .11f, size, rim, cheers);
        // Draws the same person again.
        _dice = dice;
        Person(x, y, size, colour, cheers);
        // Fills the room below the shoulders.
        Box(x - size * 1.15f, y + size * 1.7f, size * 2.3f, foot - y - size * 1.7f, colour);
    }

    public void Poster(int who, float x, float y, float lean)
    {
        var poster = Residents.PosterOf(who);
        _paint.Color = SKColors.White;
        canvas.Save();
        canvas.Translate(x, y);
        canvas.RotateDegrees(lean);
        Box(-poster.Width / 2f, -poster.Height / 2f, poster.Width, poster.Height, SKColors.White, 3);
        canvas.DrawImage(poster, -poster.Width / 2f, -poster.Height / 2f, new SKSamplingOptions(SKFilterMode.Linear));
        canvas.Restore();
    }

    /// <summary>Divides the width of the picture into sections of random width, so that no object crosses the edge.</summary>
    public IEnumerable<(float X, float Wide)> Lots(int from, int to)
    {
        for (var x = 0; x < Backdrop.Width;)
        {
            var wide = Roll(from, to);
            if (Backdrop.Width - x - wide < from) wide = Backdrop.Width - x;
            yield return (x, wide);
            x += wide;
        }
    }

    /// <summary>A row of distant houses, with some lit windows.</summary>
    public void Skyline(float foot, int low, int high, SKColor wall, SKColor rim, int lit, params SKColor[] lights)
    {
        foreach (var (x, wide) in Lots(70, 170))
        {
            float tall = Roll(low, high), top = foot - tall;
            Box(x, top, wide + 1, tall, wall);
            Box(x, top, 5, tall, rim);
            if (Chance(30))
            {
                Stroke(x + wide / 2, top, x + wide / 2, top - 46, 4, wall);
                Glow(x + wide / 2, top - 46, 14, 14, Lights.C(0xFF3A4A));
            }
            for (float a = 14; a < wide - 16; a += 18)
                for (float b = 16; b < tall - 20; b += 26)
                    if (Chance(lit)) Box(x + a, top + b, 8, 13, Pick<SKColor>(lights));
        }
    }

    /// <summary>A floor in perspective, with joints in both directions. The last row has none, because the camera repeats it below.</summary>
    public void Floor(float top, SKColor far, SKColor near, SKColor joint, int step, float lean)
    {
        Fade(0, top, Backdrop.Width, Backdrop.Height - top, far, Mix(far, near, .6f), near);
        for (var x = lean; x < Backdrop.Width; x += step) Stroke(x, top + 2, x - lean, Backdrop.Height - 6, 3, joint);
        for (float y = top + 30, gap = 44; y < Backdrop.Height - 8; y += gap, gap *= 1.4f) Band(y, 3, joint);
    }

    public void Word(string text, float x, float y, float size, SKColor colour, float widest = float.MaxValue, bool slanted = false)
    {
        _paint.Color = colour;
        Lettering.Middle(canvas, text, x, y, size, _paint, widest, slanted);
    }

    /// <summary>Neon letters: a wide soft halo, the coloured tube, and a white core.</summary>
    public void Neon(string text, float x, float y, float size, SKColor colour, float widest = float.MaxValue, bool slanted = false)
    {
        _paint.MaskFilter = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, size * .22f);
        _paint.BlendMode = SKBlendMode.Plus;
        Word(text, x, y, size, colour.WithAlpha(170), widest, slanted);
        _paint.MaskFilter = null;
        _paint.BlendMode = SKBlendMode.SrcOver;
        Word(text, x, y, size, colour, widest, slanted);
        _paint.Style = SKPaintStyle.Stroke;
        _paint.StrokeWidth = size * .025f;
        Word(text, x, y, size, Mix(colour, SKColors.White, .75f), widest, slanted);
        _paint.Style = SKPaintStyle.Fill;
    }

    public static SKColor Mix(SKColor a, SKColor b, float share) => new(
        (byte)(a.Red + (b.Red - a.Red) * share), (byte)(a.Green + (b.Green - a.Green) * share), (byte)(a.Blue + (b.Blue - a.Blue) * share),
        (byte)(a.Alpha + (b.Alpha - a.Alpha) * share));

    public void Dispose() => _paint.Dispose();
}
