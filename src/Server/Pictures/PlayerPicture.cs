using SkiaSharp;

namespace Dorvane.Server.Pictures;

/// <summary>Pictures that players upload. Other players' games draw them, so each has to be a valid picture.</summary>
static class PlayerPicture
{
    const int LongestSide = 256;

    /// <summary>Encodes a small Base64 PNG anew, so that nothing but its pixels is passed on. Null when it is too large or incomplete.</summary>
    public static string? Copy(string text)
    {
        var bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out var length)) return null;
        using var data = SKData.CreateCopy(bytes.AsSpan(0, length));
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Png, Info: { Width: <= LongestSide, Height: <= LongestSide } }) return null;
        using var pixels = new SKBitmap(codec.Info);
        if (codec.GetPixels(codec.Info, pixels.GetPixels()) != SKCodecResult.Success) return null;
        using var copy = pixels.Encode(SKEncodedImageFormat.Png, 100);
        return Convert.ToBase64String(copy.AsSpan());
    }
}
