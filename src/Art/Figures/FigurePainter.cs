using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Draws any figure in any pose.</summary>
public static class FigurePainter
{
    /// <summary>The height of an average fighter, in the units of <see cref="Draw"/>.</summary>
    public const float Height = 420;

    /// <summary>Draws a figure that faces right, with its feet at the origin. Progress runs from 0 to 1 through the pose.</summary>
    public static void Draw(SKCanvas canvas, FigureLook look, FigurePose pose, float progress)
    {
        using var inker = new Inker(look.Light);
        look.Kind.Draw(inker, look, pose, progress);
        canvas.Save();
        canvas.Scale(look.Size);
        inker.Draw(canvas);
        canvas.Restore();
    }

    /// <summary>A figure on a transparent background, scaled so that an average fighter has this height in pixels.</summary>
    public static FigurePicture Render(FigureLook look, FigurePose pose, float progress, float height)
    {
        using var inker = new Inker(look.Light);
        look.Kind.Draw(inker, look, pose, progress);
        var scale = height / Height * look.Size;
        var room = inker.Bounds;
        room.Inflate(6, 6);
        var bitmap = Bitmaps.Create((int)MathF.Ceiling(room.Width * scale), (int)MathF.Ceiling(room.Height * scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Scale(scale);
        canvas.Translate(-room.Left, -room.Top);
        inker.DrawAlone(canvas);
        return new(bitmap, -room.Left * scale, -room.Top * scale);
    }

    /// <summary>The area that a figure takes at this moment, relative to its feet.</summary>
    public static SKRect Measure(FigureLook look, FigurePose pose, float progress)
    {
        using var inker = new Inker(look.Light);
        look.Kind.Draw(inker, look, pose, progress);
        var room = inker.Bounds;
        return new(room.Left * look.Size, room.Top * look.Size, room.Right * look.Size, room.Bottom * look.Size);
    }

    /// <summary>The distance from a figure's feet to the front end of its attack when it lands.</summary>
    public static float Reach(FigureLook look, FigurePose pose) => look.Kind.Reach(look, pose) * look.Size;

    /// <summary>How an attack of a figure comes.</summary>
    public static BlowPath PathOf(FigureLook look, FigurePose pose) => look.Kind.Path(look, pose);

    /// <summary>How a figure falls when it is beaten.</summary>
    public static FigureFall FallOf(FigureLook look) => look.Kind.Fall with { Around = look.Kind.Fall.Around * look.Size };

    /// <summary>The middle of the face, by default at the start of the idle loop.</summary>
    public static SKPoint FaceOf(FigureLook look, FigurePose pose = FigurePose.Idle, float progress = 0)
    {
        var face = look.Kind.Face(look, pose, progress);
        return new(face.X * look.Size, face.Y * look.Size);
    }

    /// <summary>Both wrists at the start of a pose. Null for figures without hands.</summary>
    public static (SKPoint Near, SKPoint Far)? WristsOf(FigureLook look, FigurePose pose) => look.Kind.Wrists(look, pose) is var (near, far)
        ? (new(near.X * look.Size, near.Y * look.Size), new(far.X * look.Size, far.Y * look.Size)) : null;
}
