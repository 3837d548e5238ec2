/*
 * The mirrored area starts at the right edge and runs left: 64 x 32 becomes (64, 0, -64, 32).
 */
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Pictures;

public static class TextureAreas
{
    /// <summary>The whole texture, mirrored if necessary.</summary>
    public static Rectangle Area(this Texture2D texture, bool isMirrored) => isMirrored ? new(texture.Width, 0, -texture.Width, texture.Height) : texture.Bounds;
}
