using SkiaSharp;

namespace Dorvane.Art;

/// <summary>Creates, copies, reads and encodes bitmaps.</summary>
public static class Bitmaps
{
    /// <summary>An empty bitmap. Its byte order is the fastest one for drawing, which can differ from that of textures.</summary>
    public static SKBitmap Create(int width, int height) => new(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));

    /// <summary>Copies pixels in the byte order of textures: red, green, blue, alpha.</summary>
    public static void CopyPixels(this SKBitmap picture, int x, int y, Span<byte> pixels)
    {
        var from = picture.GetPixelSpan().Slice(y * picture.RowBytes + x * picture.BytesPerPixel, pixels.Length);
        if (picture.ColorType == SKColorType.Bgra8888) SKSwizzle.SwapRedBlue(pixels, from, pixels.Length / picture.BytesPerPixel);
        else from.CopyTo(pixels);
    }

    /// <summary>Reads a picture from an untrusted file. Null if it can't be read or is larger than allowed.</summary>
    public static SKBitmap? Read(SKCodec? codec, int largestSide)
    {
        if (codec?.Info is not { Width: > 0, Height: > 0 } size || size.Width > largestSide || size.Height > largestSide) return null;
        var picture = Create(size.Width, size.Height);
        if (codec.GetPixels(picture.Info, picture.GetPixels()) == SKCodecResult.Success) return picture;
        picture.Dispose();
        return null;
    }

    /// <summary>Leaves only the circle in the middle of a square picture.</summary>
    public static SKBitmap CutRound(this SKBitmap picture)
    {
        using var canvas = new SKCanvas(picture);
        using var circle = new SKRoundRect(SKRect.Create(picture.Width, picture.Height), picture.Width / 2f);
        canvas.ClipRoundRect(circle, SKClipOperation.Difference, antialias: true);
        canvas.Clear();
        return picture;
    }

    public static byte[] Png(this SKBitmap picture)
    {
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
