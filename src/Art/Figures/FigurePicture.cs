using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>In which way a figure is shown: grey while it can't be had, with a bright line around it when it is meant, and as a shape with a faint line while nobody may know it.</summary>
public enum FigureFinish { Plain, Locked, Outlined, Secret }

/// <summary>One moment of a figure, cut close around it. The point between its feet lies at the given place, inside the picture or not.</summary>
public sealed record FigurePicture(SKBitmap Bitmap, float FootX, float FootY) : IDisposable
{
    const int Line = 6;

    static readonly SKColor Bright = new(255, 236, 150), Faint = new(150, 116, 232), Dark = new(34, 20, 66);

    public void Dispose() => Bitmap.Dispose();

    /// <summary>The same figure in another way. This picture is used up.</summary>
    public FigurePicture In(FigureFinish finish)
    {
        if (finish == FigureFinish.Plain) return this;
        var isOutlined = finish is FigureFinish.Outlined or FigureFinish.Secret;
        var room = isOutlined ? Line + 2 : 0;
        var picture = Bitmaps.Create(Bitmap.Width + room * 2, Bitmap.Height + room * 2);
        using var canvas = new SKCanvas(picture);
        using var figure = SKImage.FromBitmap(Bitmap);
        using var paint = new SKPaint();
        if (isOutlined)
        {
            using var wider = SKImageFilter.CreateDilate(Line, Line);
            using var colour = SKColorFilter.CreateBlendMode(finish == FigureFinish.Secret ? Faint : Bright, SKBlendMode.SrcIn);
            using (paint.ImageFilter = SKImageFilter.CreateColorFilter(colour, wider)) canvas.DrawImage(figure, room, room, SKSamplingOptions.Default, paint);
            paint.ImageFilter = null;
            if (finish == FigureFinish.Secret) paint.ColorFilter = SKColorFilter.CreateBlendMode(Dark, SKBlendMode.SrcIn);
        }
        else paint.ColorFilter = SKColorFilter.CreateColorMatrix([.2f, .45f, .1f, 0, 0, .2f, .45f, .1f, 0, 0, .22f, .48f, .13f, 0, 0, 0, 0, 0, 1, 0]);
        canvas.DrawImage(figure, room, room, SKSamplingOptions.Default, paint);
        Dispose();
        return new(picture, FootX + room, FootY + room);
    }
}
