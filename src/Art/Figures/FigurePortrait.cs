using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Faces and busts of figures at any size.</summary>
public static class FigurePortrait
{
    /// <summary>The face in a square with a transparent background.</summary>
    public static SKBitmap Face(FigureLook look, int size)
    {
        var picture = Bitmaps.Create(size, size);
        using var canvas = new SKCanvas(picture);
        Place(canvas, look, size * .5f, size * .58f, size / 132f);
        return picture;
    }

    /// <summary>Head and chest in front of the fighter's colours, like on a poster. A blow is shown as it lands.</summary>
    public static SKBitmap Bust(FigureLook look, int width, int height, FigurePose pose = FigurePose.Idle)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        var colour = look.Palette.Main;
        using var paint = new SKPaint { IsAntialias = true };
        using (paint.Shader = SKShader.CreateLinearGradient(default, new SKPoint(width * .3f, height), [Tones.Mix(colour, Tones.Of(0x6A4CC8), .45f), Tones.Mix(colour, Inker.Ink, .72f)], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        paint.Shader = null;
        // Rays from behind the head.
        var unit = Math.Min(width, height) / 210f;
        var middle = new SKPoint(width * .48f, height * .42f);
        paint.Color = Tones.Light(colour, .4f).WithAlpha(46);
        for (var i = 0; i < 12; i++)
        {
            using var ray = new SKPathBuilder();
            ray.MoveTo(middle);
            for (var side = 0; side < 2; side++)
            {
                var (sin, cos) = MathF.SinCos((i + side * .45f) * MathF.Tau / 12 + .2f);
                ray.LineTo(middle.X + cos * (width + height), middle.Y + sin * (width + height));
            }
            ray.Close();
            using var path = ray.Detach();
            canvas.DrawPath(path, paint);
        }
        // The arms and weapons of a blow need more room than a face.
        if (FigureMotion.IsBlow(pose)) Place(canvas, look, width * .34f, height * .43f, unit * .74f, pose, FigureMotion.Hit);
        else Place(canvas, look, middle.X, middle.Y, unit, pose);
        return picture;
    }

    static void Place(SKCanvas canvas, FigureLook look, float x, float y, float scale, FigurePose pose = FigurePose.Idle, float moment = 0)
    {
        var head = FigurePainter.FaceOf(look, pose, moment);
        canvas.Translate(x - head.X * scale, y - head.Y * scale);
        canvas.Scale(scale);
        FigurePainter.Draw(canvas, look, pose, moment);
    }
}
