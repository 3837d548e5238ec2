using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

/// <summary>Which part of a texture is drawn.</summary>
public static class TextureAreas
{
    /// <summary>All of it, as it is or seen in a mirror.</summary>
    public static Rectangle Area(this Texture2D texture, bool isMirrored) => isMirrored ? new(texture.Width, 0, -texture.Width, texture.Height) : texture.Bounds;
}
