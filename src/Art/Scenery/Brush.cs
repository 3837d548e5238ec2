using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>The hand that draws all scenery: flat shapes with a dark line, light that glows, and dice for variety.</summary>
sealed class Brush(SKCanvas canvas, int seed) : IDisposable
{
    public static readonly SKColor Ink = new(19, 12, 34);

    readonly SKPaint _paint = new() { IsAntialias = true };
    uint _dice = (uint)seed * 2654435761 + 1;

    public SKCanvas Canvas => canvas;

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

    /// <summary>A box whose colour runs from top to bottom.</summary>
    public void Fade(float x, float y, float width, float height, params SKColor[] colours)
    {
        _paint.Color = SKColors.White;
        _paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, y), new SKPoint(0, y + height), colours, SKShaderTileMode.Clamp);
        canvas.DrawRect(x, y, width, height, _paint);
        _paint.Shader = null;
    }

    /// <summary>Light that spreads around a point.</summary>
    public void Glow(float x, float y, float wide, float high, SKColor colour)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(wide, high);
        _paint.Color = SKColors.White;
        _paint.BlendMode = SKBlendMode.Plus;
        _paint.Shader = SKShader.CreateRadialGradient(default, 1, [colour, colour.WithAlpha((byte)(colour.Alpha * .35f)), colour.WithAlpha(0)], [0, .4f, 1], SKShaderTileMode.Clamp);
        canvas.DrawCircle(0, 0, 1, _paint);
        _paint.Shader = null;
        _paint.BlendMode = SKBlendMode.SrcOver;
        canvas.Restore();
    }

    public void Word(string text, float x, float y, float size, SKColor colour, float widest = float.MaxValue, bool slanted = false)
    {
        _paint.Color = colour;
        Lettering.Middle(canvas, text, x, y, size, _paint, widest, slanted);
    }

    /// <summary>Letters of a lit tube: a wide soft halo, the coloured tube, a white core.</summary>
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
