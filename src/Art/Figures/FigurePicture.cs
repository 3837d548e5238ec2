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
        using var paint = new SKPaint();
        if (isOutlined)
        {
            using var shape = Widened(room);
            paint.Color = finish == FigureFinish.Secret ? Faint : Bright;
            canvas.DrawBitmap(shape, 0, 0, SKSamplingOptions.Default, paint);
            paint.Color = SKColors.White;
            if (finish == FigureFinish.Secret) paint.ColorFilter = SKColorFilter.CreateBlendMode(Dark, SKBlendMode.SrcIn);
        }
        else paint.ColorFilter = SKColorFilter.CreateColorMatrix([.2f, .45f, .1f, 0, 0, .2f, .45f, .1f, 0, 0, .22f, .48f, .13f, 0, 0, 0, 0, 0, 1, 0]);
        canvas.DrawBitmap(Bitmap, room, room, SKSamplingOptions.Default, paint);
        Dispose();
        return new(picture, FootX + room, FootY + room);
    }

    /// <summary>The figure's shape, grown by the line on all sides.</summary>
    SKBitmap Widened(int room)
    {
        var shape = new SKBitmap(new SKImageInfo(Bitmap.Width + room * 2, Bitmap.Height + room * 2, SKColorType.Alpha8));
        using var canvas = new SKCanvas(shape);
        canvas.Clear();
        // It grows to the left and upward only, so it starts further right and down.
        canvas.DrawBitmap(Bitmap, room + Line, room + Line, SKSamplingOptions.Default);
        var pixels = shape.GetPixelSpan();
        foreach (var step in (ReadOnlySpan<int>)[1, shape.RowBytes])
            // Twice the line, in as few steps as possible.
            foreach (var reach in (ReadOnlySpan<int>)[1, 2, 4, Line * 2 - 7])
            {
                var further = pixels[(step * reach)..];
                for (var i = 0; i < further.Length; i++) pixels[i] = Math.Max(pixels[i], further[i]);
            }
        return shape;
    }
}
