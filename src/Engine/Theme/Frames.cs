using Dorvane.Engine.Pictures;
using Myra.Graphics2D.TextureAtlases;
using SkiaSharp;
using static Dorvane.Engine.Theme.Palette;

namespace Dorvane.Engine.Theme;

/// <summary>The frames of panels, buttons and fields. Each is drawn once and stretched to any size.</summary>
public sealed class Frames(PictureLibrary pictures)
{
    const int Size = 96, Corner = 30;

    public NinePatchRegion Panel => Get("panel", canvas => Sheet(canvas, PanelLight, Palette.Panel, Line, 22));
    public NinePatchRegion Window => Get("window", canvas => Sheet(canvas, new(56, 38, 106), Night, Gold, 26));
    public NinePatchRegion Alarm => Get("alarm", canvas => Sheet(canvas, new(112, 34, 66), new(74, 20, 52), Red, 22));
    public NinePatchRegion Hint => Get("hint", canvas => Sheet(canvas, new(38, 25, 74), Ink, Cyan, 18, 3));
    public NinePatchRegion Inset => Get("inset", canvas => Sheet(canvas, new(20, 13, 40), new(28, 19, 56), new(70, 52, 124), 16));

    /// <summary>A free place in a list.</summary>
    public NinePatchRegion Hollow => Get("hollow", canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink, 36) };
        canvas.DrawRoundRect(4, 4, Size - 8, Size - 8, 16, 16, paint);
    });

    public NinePatchRegion FocusedInset => Get("inset focused", canvas => Sheet(canvas, new(20, 13, 40), new(28, 19, 56), Cyan, 16));
    public NinePatchRegion Card => Get("card", canvas => Sheet(canvas, new(52, 36, 96), new(40, 26, 76), new(92, 72, 156), 18));
    public NinePatchRegion OverCard => Get("card over", canvas => Sheet(canvas, new(74, 54, 130), new(54, 37, 100), Muted, 18));
    public NinePatchRegion ChosenCard => Get("card chosen", canvas => Sheet(canvas, new(96, 62, 140), new(72, 40, 108), Gold, 18, 6));

    /// <summary>Surrounds a selected picture.</summary>
    public NinePatchRegion Ring => RingOf(Gold);

    /// <summary>Surrounds a selected picture whose own frame can be golden.</summary>
    public NinePatchRegion PaleRing => RingOf(Color.White);

    NinePatchRegion RingOf(Color colour) => Get($"ring {colour.PackedValue:x}", canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 13, Color = Skia(Ink) };
        canvas.DrawRoundRect(6.5f, 6.5f, Size - 13, Size - 13, 20, 20, paint);
        (paint.StrokeWidth, paint.Color) = (7, Skia(colour));
        canvas.DrawRoundRect(6.5f, 6.5f, Size - 13, Size - 13, 20, 20, paint);
    });

    /// <summary>The edge of a selected <see cref="Disc"/>.</summary>
    public TextureRegion RoundRing => new SmoothRegion(pictures.Get("round ring", 2 * Size, 2 * Size, canvas =>
    {
        canvas.Scale(2);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 12, Color = Skia(Ink) };
        canvas.DrawCircle(48, 48, 42, paint);
        (paint.StrokeWidth, paint.Color) = (6.5f, Skia(Gold));
        canvas.DrawCircle(48, 48, 42, paint);
    }));

    /// <summary>A speech bubble, in the colour of its speaker.</summary>
    public SmoothFrame Bubble(Color edge) => Get($"bubble {edge.PackedValue:x}", canvas => Sheet(canvas, new(50, 34, 96), Night, edge, 24));

    /// <summary>The tail at the side of a bubble. It points to the speaker and covers the bubble's edge.</summary>
    public TextureRegion BubbleTail(Color edge, bool toRight) => new SmoothRegion(pictures.GetFine($"bubble tail {edge.PackedValue:x} {toRight}", 48, 44, canvas =>
    {
        if (toRight) canvas.Scale(-1, 1, 24, 0);
        Tail(canvas, edge, "M48 6 L8 38 L48 32", new(0, 0, 36, 44));
    }));

    /// <summary>The tail under a bubble, which points down to the speaker's head.</summary>
    public FinePicture BubbleFoot(Color edge) => pictures.GetFine($"bubble foot {edge.PackedValue:x}", 48, 44, canvas =>
        Tail(canvas, edge, "M10 0 L18 36 L36 0", new(0, 10, 48, 44)));

    /// <param name="inked">The part outside the bubble, which gets an outline.</param>
    static void Tail(SKCanvas canvas, Color edge, string path, SKRect inked)
    {
        using var shape = SKPath.ParseSvgPathData(path);
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(new(40, 27, 78)) };
        canvas.DrawPath(shape, paint);
        (paint.Style, paint.StrokeJoin) = (SKPaintStyle.Stroke, SKStrokeJoin.Round);
        (paint.StrokeWidth, paint.Color) = (12, Skia(Ink));
        canvas.Save();
        canvas.ClipRect(inked);
        canvas.DrawPath(shape, paint);
        canvas.Restore();
        (paint.StrokeWidth, paint.Color) = (4.5f, Skia(edge));
        canvas.DrawPath(shape, paint);
    }

    /// <summary>A glowing inset, for switches that are on.</summary>
    public NinePatchRegion Lit(Color color) =>
        Get($"lit {color.PackedValue:x}", canvas => Sheet(canvas, Color.Lerp(color, Ink, .3f), color, Color.Lerp(color, Color.White, .35f), 16));

    /// <summary>A card in the colour of a rarity, with a dark area for a name at its foot. Lists show many of them, so each is one picture of the final size.</summary>
    public TextureRegion Graded(Color color, int width, int height, int foot = 0) =>
        new SmoothRegion(pictures.GetFine($"graded {color.PackedValue:x} {width} {height}", width, height, canvas =>
        {
            Sheet(canvas, Color.Lerp(color, Night, .35f), Color.Lerp(color, Night, .82f), color, 18, width: width, height: height);
            using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink, 150) };
            canvas.ClipRect(new(0, height - 8 - foot, width, height));
            canvas.DrawRoundRect(8, 8, width - 16, height - 16, 12, 12, paint);
        }));

    public SmoothFrame Groove => Get("groove", canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink) };
        canvas.DrawRoundRect(0, 0, Size, Size, 14, 14, paint);
        paint.Color = Skia(new(48, 34, 88));
        canvas.DrawRoundRect(4, 4, Size - 8, Size - 8, 11, 11, paint);
    }, 14);

    /// <summary>A dark ground for words over a street full of neon signs.</summary>
    public SmoothFrame Plate => Get("plate", canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink, 205) };
        canvas.DrawRoundRect(0, 0, Size, Size, 14, 14, paint);
    }, 14);

    public NinePatchRegion Strip => Dark("strip", 190);

    /// <summary>A strip through which not even a neon sign is seen.</summary>
    public NinePatchRegion DenseStrip => Dark("dense strip", 244);

    NinePatchRegion Dark(string name, byte alpha) => Get(name, canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink, alpha) };
        canvas.DrawRoundRect(0, 0, Size, Size, 20, 20, paint);
    });

    /// <summary>The frames of a button in one colour, and a grey one for when it is disabled.</summary>
    public (SmoothFrame Normal, SmoothFrame Over, SmoothFrame Pressed, SmoothFrame Disabled) Button(Color color)
    {
        var name = $"button {color.PackedValue:x}";
        return (Get(name, canvas => Key(canvas, color, 0)), Get(name + " over", canvas => Key(canvas, Color.Lerp(color, Color.White, .22f), 0)),
            Get(name + " down", canvas => Key(canvas, Color.Lerp(color, Ink, .18f), 6)), Get("button off", canvas => Key(canvas, new(92, 84, 116), 0)));
    }

    /// <summary>A button too small for normal corners, such as the knob of a slider or switch.</summary>
    public (TextureRegion Normal, TextureRegion Over, TextureRegion Pressed) Knob(Color color)
    {
        var (normal, over, pressed, _) = Button(color);
        return (new SmoothRegion(normal.Picture), new SmoothRegion(over.Picture), new SmoothRegion(pressed.Picture));
    }

    /// <summary>A round button for a place on a map.</summary>
    public TextureRegion Disc(Color color) => new SmoothRegion(pictures.Get($"disc {color.PackedValue:x}", 2 * Size, 2 * Size, canvas =>
    {
        canvas.Scale(2);
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink) };
        canvas.DrawCircle(48, 48, 48, paint);
        paint.Color = Skia(Color.Lerp(color, Ink, .45f));
        canvas.DrawCircle(48, 49, 43.5f, paint);
        paint.Shader = Down(Color.Lerp(color, Color.White, .34f), color, 5, Size - 18);
        canvas.DrawCircle(48, 45, 40.5f, paint);
        paint.Shader = null;
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 3, SKColors.White.WithAlpha(90));
        canvas.DrawArc(new(13, 10, 83, 80), 205, 130, false, paint);
    }));

    /// <summary>A strip of cloth with its ends folded back.</summary>
    public TextureRegion Banner(int width, int height) => new SmoothRegion(pictures.GetFine($"banner {width} {height}", width, height, canvas =>
    {
        const float fold = 34, drop = 16;
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        foreach (var mirrored in (bool[])[false, true])
        {
            canvas.Save();
            if (mirrored) canvas.Scale(-1, 1, width / 2f, 0);
            Cloth($"M4 {drop + 4} H{fold + 26} V{height - 4} H4 L20 {(height + drop) / 2} Z", new(150, 30, 92), new(112, 20, 78));
            canvas.Restore();
        }
        Cloth($"M{fold + 4} 4 H{width - fold - 4} L{width - fold - 10} {height - drop} H{fold + 10} Z", new(255, 96, 140), new(214, 40, 110));

        void Cloth(FormattableString shape, Color top, Color bottom)
        {
            using var path = SKPath.ParseSvgPathData(FormattableString.Invariant(shape));
            (paint.Style, paint.StrokeWidth, paint.Color, paint.Shader) = (SKPaintStyle.Stroke, 8, Skia(Ink), null);
            canvas.DrawPath(path, paint);
            (paint.Style, paint.Shader) = (SKPaintStyle.Fill, Down(top, bottom, 0, height));
            canvas.DrawPath(path, paint);
        }
    }));

    public SmoothFrame Bar(Color color) => Get($"bar {color.PackedValue:x}", canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = Down(Color.Lerp(color, Color.White, .35f), color, 0, Size);
        canvas.DrawRoundRect(0, 0, Size, Size, 12, 12, paint);
    }, 12);

    /// <summary>The width of this picture is also that of the scroll bar.</summary>
    public NinePatchRegion ScrollTrack => Pill("track", Ink);
    public NinePatchRegion ScrollKnob => Pill("knob", Muted);

    NinePatchRegion Pill(string name, Color color)
    {
        const int Wide = 18;
        return new SmoothFrame(pictures.GetFine("scroll " + name, Wide, Wide * 2, canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Color = Skia(color) };
            canvas.DrawRoundRect(2, 2, Wide - 4, Wide * 2 - 4, 7, 7, paint);
        }), Wide / 2 - 1);
    }

    SmoothFrame Get(string name, Action<SKCanvas> draw, int corner = Corner) =>
        new SmoothFrame(pictures.GetFine("frame " + name, Size, Size, draw), corner);

    /// <summary>A flat panel with a dark outline, a bright edge, and light from above.</summary>
    static void Sheet(SKCanvas canvas, Color top, Color bottom, Color edge, float round, float line = 4, int width = Size, int height = Size)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink) };
        canvas.DrawRoundRect(0, 0, width, height, round, round, paint);
        paint.Color = Skia(edge);
        canvas.DrawRoundRect(4, 4, width - 8, height - 8, round - 3, round - 3, paint);
        paint.Shader = Down(top, bottom, 8, height - 8);
        canvas.DrawRoundRect(4 + line, 4 + line, width - 8 - 2 * line, height - 8 - 2 * line, round - 6, round - 6, paint);
    }

    /// <summary>A thick button with a visible front side. When pressed, it sinks down onto it.</summary>
    static void Key(SKCanvas canvas, Color color, int sinks)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Skia(Ink) };
        canvas.DrawRoundRect(0, sinks, Size, Size - sinks, 22, 22, paint);
        paint.Color = Skia(Color.Lerp(color, Ink, .45f));
        canvas.DrawRoundRect(5, 5 + sinks, Size - 10, Size - 10 - sinks, 17, 17, paint);
        paint.Shader = Down(Color.Lerp(color, Color.White, .18f), color, 5, Size - 18);
        canvas.DrawRoundRect(5, 5 + sinks, Size - 10, Size - 19, 17, 17, paint);
        paint.Shader = null;
        paint.Color = SKColors.White.WithAlpha(70);
        canvas.DrawRoundRect(13, 10 + sinks, Size - 26, 6, 3, 3, paint);
    }

    static SKShader Down(Color top, Color bottom, float from, float to) =>
        SKShader.CreateLinearGradient(new(0, from), new(0, to), [Skia(top), Skia(bottom)], SKShaderTileMode.Clamp);

    public static SKColor Skia(Color color, byte alpha = 255) => new(color.R, color.G, color.B, alpha);
}
