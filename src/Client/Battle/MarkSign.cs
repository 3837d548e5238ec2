/*
 * Draws a gold coin with the combination's picture on it at the middle of the marked fighter, both
 * swelling and shrinking together.
 */
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>Shows why a team combination works now: its picture sticks to the marked enemy.</summary>
public sealed class MarkSign(GameHost game, BattleWorld world)
{
    const int Size = 92, Edge = 6;

    public void Draw(SpriteBatch sprites, FighterBody marked, SkillCore.Skill combination)
    {
        var (time, from) = ((float)game.Clock.Now, marked.Middle);
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        var picture = game.Pictures.Get("mark " + combination.ID, () => Art.Icons.IconLibrary.Draw("skill/" + combination.ID, Size)!);
        // Swings between .92 and 1.08, about once a second.
        var size = 1 + .08f * MathF.Sin(time * 6);
        // Without the swing the scale is (92 + 12) / 66, about 1.58. The coin comes first so that
        // the picture lies on top.
        sprites.Draw(world.Picture.Coin, from, null, Palette.Gold, 0, new Vector2(34), (Size + 2 * Edge) / 66f * size, SpriteEffects.None, 0);
        sprites.Draw(picture, from, null, Color.White, 0, new Vector2(picture.Width, picture.Height) / 2, .7f * size, SpriteEffects.None, 0);
        sprites.End();
    }
}
