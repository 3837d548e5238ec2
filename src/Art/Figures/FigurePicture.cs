using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>Variants of a figure: grey for locked ones, with a bright outline for selected ones, and as a dark silhouette for secret ones.</summary>
public enum FigureFinish { Plain, Locked, Outlined, Secret }

/// <summary>One frame of a figure, cropped to its pixels. FootX and FootY are the point between its feet, which can lie outside the picture.</summary>
public sealed record FigurePicture(SKBitmap Bitmap, float FootX, float FootY) : IDisposable
{
    const int Line = 6;

    static readonly SKColor Bright = new(255, 236, 150), Faint = new(150, 116, 232), Dark = new(34, 20, 66);

    public void Dispose() => Bitmap.Dispose();

    /// <summary>Creates a variant of the figure. This picture is disposed.</summary>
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

    /// <summary>The silhouette of the figure, extended by the outline on all sides.</summary>
    SKBitmap Widened(int room)
    {
        var shape = new SKBitmap(new SKImageInfo(Bitmap.Width + room * 2, Bitmap.Height + room * 2, SKColorType.Alpha8));
        using var canvas = new SKCanvas(shape);
        canvas.Clear();
        // The loop below only extends to the left and upward, so the figure starts further right and down.
        canvas.DrawBitmap(Bitmap, room + Line, room + Line, SKSamplingOptions.Default);
        var pixels = shape.GetPixelSpan();
        foreach (var step in (ReadOnlySpan<int>)[1, shape.RowBytes])
            // Extends by twice the outline, in as few steps as possible.
            foreach (var reach in (ReadOnlySpan<int>)[1, 2, 4, Line * 2 - 7])
            {
                var further = pixels[(step * reach)..];
                for (var i = 0; i < further.Length; i++) pixels[i] = Math.Max(pixels[i], further[i]);
            }
        return shape;
    }
}
