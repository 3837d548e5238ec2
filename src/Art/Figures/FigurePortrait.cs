using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Faces and busts of figures at any size.</summary>
public static class FigurePortrait
{
    /// <summary>How much of a figure a close picture shows from top to bottom.</summary>
    const float CloseHeight = 104;

    /// <summary>The face in a square with a transparent background.</summary>
    public static SKBitmap Face(FigureLook look, int size)
    {
        var picture = Bitmaps.Create(size, size);
        using var canvas = new SKCanvas(picture);
        Place(canvas, look, size * .5f, size * .58f, size / 132f);
        return picture;
    }

    /// <summary>Head and chest in front of the fighter's colours, like on a poster.</summary>
    public static SKBitmap Bust(FigureLook look, int width, int height)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        var middle = new SKPoint(width * .48f, height * .42f);
        DrawPoster(canvas, look, width, height, middle);
        Place(canvas, look, middle.X, middle.Y, Math.Min(width, height) / 210f);
        return picture;
    }

    /// <summary>The face of a fighter whose attack lands, larger than the picture. The background is transparent.</summary>
    /// <param name="near">1 for the whole face, more for only the eyes.</param>
    public static SKBitmap CloseUp(FigureLook look, int width, int height, float near, FigurePose pose)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        PlaceBlow(canvas, look, width * .46f, height * .52f, near * height / CloseHeight, pose);
        // Fades toward the sides, where the figure is cut off.
        using var paint = new SKPaint { BlendMode = SKBlendMode.DstIn };
        using (paint.Shader = SKShader.CreateLinearGradient(default, new(width, 0), [SKColors.Transparent, SKColors.White, SKColors.White, SKColors.Transparent], [0, .06f, .64f, .96f], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        return picture;
    }

    /// <summary>The same in a slanted field with the fighter's colours. Several of them fit side by side, each <paramref name="slant"/> over the next.</summary>
    public static SKBitmap Slice(FigureLook look, int width, int height, int slant, FigurePose pose)
    {
        var picture = Bitmaps.Create(width, height);
        using var canvas = new SKCanvas(picture);
        using var outline = new SKPathBuilder();
        outline.AddPoly([new(slant, 0), new(width, 0), new(width - slant, height), new(0, height)]);
        using var field = outline.Detach();
        canvas.ClipPath(field, antialias: true);
        var middle = new SKPoint(width * .5f, height * .52f);
        DrawPoster(canvas, look, width, height, middle);
        PlaceBlow(canvas, look, middle.X, middle.Y, height / CloseHeight, pose);
        using var edge = new SKPaint { IsAntialias = true, Color = Tones.Of(0xFAF6FF), StrokeWidth = height / 28f };
        canvas.DrawLine(slant, 0, 0, height, edge);
        canvas.DrawLine(width, 0, width - slant, height, edge);
        return picture;
    }

    static void DrawPoster(SKCanvas canvas, FigureLook look, int width, int height, SKPoint middle)
    {
        var colour = look.Palette.Main;
        using var paint = new SKPaint { IsAntialias = true };
        using (paint.Shader = SKShader.CreateLinearGradient(default, new SKPoint(width * .3f, height), [Tones.Mix(colour, Tones.Of(0x6A4CC8), .45f), Tones.Mix(colour, Inker.Ink, .72f)], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        paint.Shader = null;
        // Rays from behind the head.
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
    }

    static void PlaceBlow(SKCanvas canvas, FigureLook look, float x, float y, float scale, FigurePose pose)
    {
        canvas.Save();
        Place(canvas, look, x, y, scale, pose, FigureMotion.IsBlow(pose) ? FigureMotion.Hit : 0);
        canvas.Restore();
    }

    static void Place(SKCanvas canvas, FigureLook look, float x, float y, float scale, FigurePose pose = FigurePose.Idle, float moment = 0)
    {
        var head = FigurePainter.FaceOf(look, pose, moment);
        canvas.Translate(x - head.X * scale, y - head.Y * scale);
        canvas.Scale(scale);
        FigurePainter.Draw(canvas, look, pose, moment);
    }
}
