using Dorvane.Art;
using Dorvane.Art.Figures;
using SkiaSharp;

namespace Dorvane.Client.Lobby;

/// <summary>The poster on the left of a mode's button: figures from the chest up in front of a slanted edge. Their heads rise above the button.</summary>
static class ModePicture
{
    /// <summary>How far the heads rise above the button, and how far the edge leans, relative to the height.</summary>
    const float Rise = .08f, Lean = .2f;

    /// <summary>The part of an average figure that fills the height, in units of the painter.</summary>
    const float Shown = 192;

    /// <summary>The radius of the button's corners.</summary>
    const float Round = 17;

    public static SKBitmap Draw(IReadOnlyList<FigureLook> looks, Color ground, int width, int height, int detail)
    {
        var picture = Bitmaps.Create(width * detail, height * detail);
        using var canvas = new SKCanvas(picture);
        canvas.Scale(detail);
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(ground) };
        var (top, lean) = (height * Rise, height * Lean);
        using var edge = SKPath.ParseSvgPathData(FormattableString.Invariant($"M0 0 H{width - 4} L{width - 4 - lean} {height} H0 Z"));
        canvas.ClipPath(edge, antialias: true);
        canvas.ClipRoundRect(new SKRoundRect(new(0, -height, width * 2, height), Round), antialias: true);
        canvas.DrawRoundRect(0, top, width * 2, height * 2, Round, Round, paint);

        // The figure in the middle is in front of the others.
        var middle = looks.Count / 2;
        foreach (var place in Enumerable.Range(0, looks.Count).OrderByDescending(place => Math.Abs(place - middle)))
        {
            var scale = height / Shown * (place == middle ? 1 : .86f);
            var head = FigurePainter.Measure(looks[place], FigurePose.OneFrameIdle, 0).Top;
            canvas.Save();
            canvas.Translate((width - lean) * (place + .5f) / looks.Count, height * (place == middle ? .03f : .1f) - head * scale);
            canvas.Scale(scale);
            FigurePainter.Draw(canvas, looks[place], FigurePose.OneFrameIdle, 0);
            canvas.Restore();
        }
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 10, Frames.Skia(Palette.Ink));
        canvas.DrawLine(width - 4 - lean * Rise, top, width - 4 - lean, height, paint);
        return picture;
    }
}
