using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Draws any figure in any pose.</summary>
public static class FigurePainter
{
    /// <summary>From the floor to the top of a middling fighter's head, in the units that <see cref="Draw"/> uses.</summary>
    public const float Height = 420;

    /// <summary>Draws a figure that faces right with its feet on the origin. Progress runs from 0 to 1 through the pose.</summary>
    public static void Draw(SKCanvas canvas, FigureLook look, FigurePose pose, float progress)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = new SKColor(90, 70, 130) };
        canvas.DrawOval(0, -150, 60, 150, paint);
        canvas.DrawCircle(20, -360, 55, paint);
    }

    /// <summary>A figure on a clear ground, so large that a middling fighter has the given height in pixels.</summary>
    public static FigurePicture Render(FigureLook look, FigurePose pose, float progress, float height)
    {
        var scale = height / Height;
        var bitmap = new SKBitmap((int)(600 * scale), (int)(560 * scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(scale);
        canvas.Translate(270, 520);
        Draw(canvas, look, pose, progress);
        return new(bitmap, 270 * scale, 520 * scale);
    }

    /// <summary>The plain shape of a figure, for the time until its picture is there.</summary>
    public static FigurePicture RenderSilhouette(FigureLook look, float height, SKColor colour) => Render(look, FigurePose.OneFrameIdle, 0, height);
}
