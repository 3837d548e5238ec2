using SkiaSharp;

namespace Dorvane.Art;

/// <summary>Clear pictures to draw on, and files of what was drawn.</summary>
public static class Bitmaps
{
    /// <summary>Its bytes stand in the order of textures, whatever the system prefers, so that showing it needs no second picture.</summary>
    public static SKBitmap Create(int width, int height) => new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    /// <summary>Reads a file that came from elsewhere. Null for what is no picture, or a larger one than anybody would send in earnest.</summary>
    public static SKBitmap? Read(SKCodec? codec, int largestSide)
    {
        if (codec?.Info is not { Width: > 0, Height: > 0 } size || size.Width > largestSide || size.Height > largestSide) return null;
        var picture = Create(size.Width, size.Height);
        if (codec.GetPixels(picture.Info, picture.GetPixels()) == SKCodecResult.Success) return picture;
        picture.Dispose();
        return null;
    }

    public static byte[] Png(this SKBitmap picture)
    {
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
