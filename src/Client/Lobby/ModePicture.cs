using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using SkiaSharp;

namespace Dorvane.Client.Lobby;

/// <summary>The poster on the button of a mode: figures from the chest up, whose heads rise above the button.</summary>
/// <param name="IsWhole">It fills the whole button. Otherwise it is on the left and ends with a slanted edge.</param>
sealed record ModePicture(FigureLook[] Looks, Color Ground, int Width, int Height, bool IsWhole = false)
{
    /// <summary>How far the heads rise above the button, and how far the edge leans, relative to the height.</summary>
    const float Rise = .08f, Lean = .2f;

    /// <summary>The part of an average figure that fills the height, in units of the painter. On a whole poster, there are words over its lower part.</summary>
    const float Shown = 192, WholeShown = 350;

    /// <summary>The radius of the button's corners.</summary>
    const float Round = 17;

    public PictureView View(PictureLibrary pictures) => new PictureView(detail => pictures.Request(Name(detail), () => Draw(detail))).Sized(Width, Height);

    public Task Prepare(PictureLibrary pictures, int detail) => pictures.Prepare(Name(detail), () => Draw(detail));

    string Name(int detail) => $"mode {string.Join(' ', Looks.Select(static look => look.Name))} {Ground.PackedValue:x} {Width * detail} {Height * detail}";

    SKBitmap Draw(int detail)
    {
        var picture = Bitmaps.Create(Width * detail, Height * detail);
        using var canvas = new SKCanvas(picture);
        canvas.Scale(detail);
        using var paint = new SKPaint { IsAntialias = true, Color = Frames.Skia(Ground) };
        var (top, lean, end) = (Height * Rise, IsWhole ? 0 : Height * Lean, IsWhole ? Width : Width - 4);
        using var edge = SKPath.ParseSvgPathData(FormattableString.Invariant($"M0 0 H{end} L{end - lean} {Height} H0 Z"));
        canvas.ClipPath(edge, antialias: true);
        canvas.ClipRoundRect(new SKRoundRect(new(0, -Height, IsWhole ? Width : Width * 2, Height), Round), antialias: true);
        canvas.DrawRoundRect(0, top, IsWhole ? Width : Width * 2, Height * 2, Round, Round, paint);

        // The figure in the middle is in front of the others.
        var middle = Looks.Length / 2;
        foreach (var place in Enumerable.Range(0, Looks.Length).OrderByDescending(place => Math.Abs(place - middle)))
        {
            var scale = Height / (IsWhole ? WholeShown : Shown) * (place == middle ? 1 : .86f);
            var head = FigurePainter.Measure(Looks[place], FigurePose.OneFrameIdle, 0).Top;
            canvas.Save();
            canvas.Translate((Width - lean) * (place + .5f) / Looks.Length, Height * (place == middle ? .03f : .1f) - head * scale);
            // On a whole poster, they face the team.
            canvas.Scale(IsWhole ? -scale : scale, scale);
            FigurePainter.Draw(canvas, Looks[place], FigurePose.OneFrameIdle, 0);
            canvas.Restore();
        }
        if (IsWhole)
        {
            paint.Shader = SKShader.CreateLinearGradient(new(0, Height * .45f), new(0, Height * .8f), [Frames.Skia(Palette.Night, 0), Frames.Skia(Palette.Night, 235)], SKShaderTileMode.Clamp);
            canvas.DrawPaint(paint);
            return picture;
        }
        (paint.Style, paint.StrokeWidth, paint.Color) = (SKPaintStyle.Stroke, 10, Frames.Skia(Palette.Ink));
        canvas.DrawLine(Width - 4 - lean * Rise, top, Width - 4 - lean, Height, paint);
        return picture;
    }
}
