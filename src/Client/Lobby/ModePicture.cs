using Dorvane.Art;
using Dorvane.Art.Figures;
using Dorvane.Engine.Pictures;
using SkiaSharp;

namespace Dorvane.Client.Lobby;

/// <summary>The poster on the button of the adventure: figures from the chest up, whose heads rise above the button. There are words over its lower part.</summary>
sealed record ModePicture(FigureLook[] Looks, Color Ground, int Width, int Height)
{
    /// <summary>How far the heads rise above the button, relative to the height.</summary>
    const float Rise = .08f;

    /// <summary>The part of an average figure that fills the height, in units of the painter.</summary>
    const float Shown = 350;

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
        canvas.ClipRoundRect(new SKRoundRect(new(0, -Height, Width, Height), Round), antialias: true);
        canvas.DrawRoundRect(0, Height * Rise, Width, Height * 2, Round, Round, paint);

        // The figure in the middle is in front of the others.
        var middle = Looks.Length / 2;
        foreach (var place in Enumerable.Range(0, Looks.Length).OrderByDescending(place => Math.Abs(place - middle)))
        {
            var scale = Height / Shown * (place == middle ? 1 : .86f);
            var head = FigurePainter.Measure(Looks[place], FigurePose.OneFrameIdle, 0).Top;
            canvas.Save();
            canvas.Translate(Width * (place + .5f) / Looks.Length, Height * (place == middle ? .03f : .1f) - head * scale);
            // The figures look to the left, towards the team.
            canvas.Scale(-scale, scale);
            FigurePainter.Draw(canvas, Looks[place], FigurePose.OneFrameIdle, 0);
            canvas.Restore();
        }
        paint.Shader = SKShader.CreateLinearGradient(new(0, Height * .45f), new(0, Height * .8f), [Frames.Skia(Palette.Night, 0), Frames.Skia(Palette.Night, 235)], SKShaderTileMode.Clamp);
        canvas.DrawPaint(paint);
        return picture;
    }
}
