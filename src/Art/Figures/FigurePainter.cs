using Dorvane.Art.Figures.Drawing;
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
        look.Kind.Draw(inker, look, pose, progress);
        canvas.Save();
        canvas.Scale(look.Size);
        inker.Draw(canvas);
        canvas.Restore();
    }

    /// <summary>A figure on a clear ground, so large that a middling fighter has the given height in pixels.</summary>
    public static FigurePicture Render(FigureLook look, FigurePose pose, float progress, float height) => Render(height, canvas => Draw(canvas, look, pose, progress));

    /// <summary>The plain shape of a figure, for the time until its picture is there.</summary>
    public static FigurePicture RenderSilhouette(FigureLook look, float height, SKColor colour) => Render(height, canvas =>
    {
        using var inker = new Inker();
        look.Kind.Draw(inker, look, FigurePose.OneFrameIdle, 0);
        canvas.Scale(look.Size);
        inker.Plain(canvas, colour, 5);
    });

    /// <summary>How much room a moment of a figure takes, around its feet.</summary>
    public static SKRect Measure(FigureLook look, FigurePose pose, float progress)
    {
        using var inker = new Inker();
        look.Kind.Draw(inker, look, pose, progress);
        var room = inker.Bounds;
        return new(room.Left * look.Size, room.Top * look.Size, room.Right * look.Size, room.Bottom * look.Size);
    }

    /// <summary>The middle of the face at the start of the idle loop.</summary>
    internal static SKPoint FaceOf(FigureLook look) 
    {
        var face = look.Kind.Face(look);
        return new(face.X * look.Size, face.Y * look.Size);
    }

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
}
