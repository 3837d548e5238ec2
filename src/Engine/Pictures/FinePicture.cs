using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

/// <summary>A picture in the resolution of the canvas. When that changes, the old texture is shown until the new one is ready.</summary>
/// <param name="request">Receives <see cref="Canvas.Detail"/>, and returns null while the picture is being drawn.</param>
public sealed class FinePicture(Func<int, Texture2D?> request)
{
    Texture2D? _texture;
    int _detail;

    public Texture2D? Texture
    {
        get
        {
            if (_detail != Canvas.Detail && request(Canvas.Detail) is { } texture) (_texture, _detail) = (texture, Canvas.Detail);
            return _texture;
        }
    }

    /// <summary>Requests the texture again the next time it is needed.</summary>
    public void Forget() => (_texture, _detail) = (null, 0);
}
