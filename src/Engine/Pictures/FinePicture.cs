using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

/// <summary>A picture as fine as the canvas is drawn. When that changes, the one from before stays until the new one is there.</summary>
/// <param name="request">Gets <see cref="Canvas.Detail"/>. Null as long as the picture is being drawn.</param>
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

    /// <summary>It shows something else from now on.</summary>
    public void Forget() => (_texture, _detail) = (null, 0);
}
