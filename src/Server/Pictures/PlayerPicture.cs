using SkiaSharp;

namespace Dorvane.Server.Pictures;

/// <summary>Pictures that players give themselves. Other players' games draw them, so each must be one.</summary>
static class PlayerPicture
{
    const int LongestSide = 256;

    /// <summary>True for a small PNG as Base64, whole to its last pixel.</summary>
    public static bool IsGood(string text)
    {
        var bytes = new byte[text.Length];
        if (!Convert.TryFromBase64String(text, bytes, out var length)) return false;
        using var data = SKData.CreateCopy(bytes.AsSpan(0, length));
        using var codec = SKCodec.Create(data);
        if (codec is not { EncodedFormat: SKEncodedImageFormat.Png, Info: { Width: <= LongestSide, Height: <= LongestSide } }) return false;
        using var pixels = new SKBitmap(codec.Info);
        return codec.GetPixels(codec.Info, pixels.GetPixels()) == SKCodecResult.Success;
    }
}
