using SkiaSharp;

namespace Dorvane.Art;

/// <summary>Clear pictures to draw on, and files of what was drawn.</summary>
public static class Bitmaps
{
    /// <summary>Its bytes stand in the order of textures, whatever the system prefers, so that showing it needs no second picture.</summary>
    public static SKBitmap Create(int width, int height) => new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    public static byte[] Png(this SKBitmap picture)
    {
        using var file = picture.Encode(SKEncodedImageFormat.Png, 100);
        return file.ToArray();
    }
}
