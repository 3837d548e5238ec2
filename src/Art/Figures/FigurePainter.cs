using System.Numerics;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.People;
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
        using var inker = new Inker();
        Collect(inker, look, pose, progress);
        inker.Draw(canvas);
    }

    /// <summary>A figure on a clear ground, so large that a middling fighter has the given height in pixels.</summary>
    public static FigurePicture Render(FigureLook look, FigurePose pose, float progress, float height) => Render(height, canvas => Draw(canvas, look, pose, progress));

    /// <summary>The plain shape of a figure, for the time until its picture is there.</summary>
    public static FigurePicture RenderSilhouette(FigureLook look, float height, SKColor colour) => Render(height, canvas =>
    {
        using var inker = new Inker();
        Collect(inker, look, FigurePose.OneFrameIdle, 0);
        inker.Plain(canvas, colour, 5);
    });

    /// <summary>How much room a moment of a figure takes, around its feet.</summary>
    public static SKRect Measure(FigureLook look, FigurePose pose, float progress)
    {
        using var inker = new Inker();
        Collect(inker, look, pose, progress);
        return inker.Bounds;
    }

    /// <summary>The middle of the face at the start of the idle loop.</summary>
    internal static SKPoint FaceOf(FigureLook look) => new Skeleton(look.Build, look.Style.At(FigurePose.Idle, 0)).Head(12, 4);

    static FigurePicture Render(float height, Action<SKCanvas> draw)
    {
        var scale = height / Height;
        var bitmap = new SKBitmap((int)MathF.Ceiling(640 * scale), (int)MathF.Ceiling(600 * scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(scale);
        canvas.Translate(280, 560);
        draw(canvas);
        return new(bitmap, 280 * scale, 560 * scale);
    }

    static void Collect(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        var stance = look.Style.At(pose, progress);
        var body = new Skeleton(look.Build, stance);
        var before = new Skeleton(look.Build, look.Style.At(pose, FigureMotion.Loops(pose) ? progress + .94f - MathF.Floor(progress + .94f) : MathF.Max(0, progress - .06f)));
        new PersonPainter(inker, look, body, stance, new(progress, body.Neck - before.Neck)).Draw();
    }
}
