using Dorvane.Client.Scenery;
using Microsoft.Xna.Framework.Graphics;
using FieldPoint = System.Numerics.Vector2;

namespace Dorvane.Client.Battle.Bodies;

/// <summary>Something that flies through the air in an arc, and then lies there for a moment.</summary>
/// <param name="From">Where it begins on the field.</param>
/// <param name="Height">How high it is then, in pixels.</param>
/// <param name="Rise">How high its arc is. It comes toward the viewer there.</param>
/// <param name="Turns">How often it turns over.</param>
sealed record FlyingThing(Texture2D Picture, FieldPoint From, float Height, float Rise, float Turns, Beat Flight)
{
    /// <param name="to">Where it comes down, wherever its owner has gone meanwhile.</param>
    public void Draw(SpriteBatch sprites, BattleCamera camera, FieldPoint to, Color light, float scale, float now)
    {
        var (way, rise) = (Flight.Share(now), 4 * Rise * Flight.Share(now) * (1 - Flight.Share(now)));
        var place = camera.ToScreen(FieldPoint.Lerp(From, to, way)) - new Vector2(0, MathHelper.Lerp(Height, 14, way) + rise) * camera.Zoom;
        sprites.Draw(Picture, place, null, light * Math.Clamp(3 * (1.6f + Flight.Left(now)), 0, 1), Turns * MathHelper.TwoPi * way, new Vector2(Picture.Width, Picture.Height) / 2,
            scale * camera.Zoom * (1 + rise / 350), SpriteEffects.None, 0);
    }
}
