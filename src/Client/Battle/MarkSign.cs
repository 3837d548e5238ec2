using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Battle;

/// <summary>Shows why a team combination works now: its picture sticks to the marked enemy. For a beginner, sparks fly from there to the card.</summary>
public sealed class MarkSign(GameHost game, BattleWorld world)
{
    const int Size = 92, Edge = 6;

    /// <summary>How many sparks are on the way to the card, how far their way bends, and how many places they advance in a second.</summary>
    const int Sparks = 14;
    const float Bend = 120, Speed = 2.4f;

    /// <param name="card">Where its button is. Null for whoever knows it, and while the panel is closed.</param>
    public void Draw(SpriteBatch sprites, FighterBody marked, SkillCore.Skill combination, Rectangle? card)
    {
        var (time, from) = ((float)game.Clock.Now, marked.Middle);
        sprites.Begin(samplerState: SamplerState.LinearClamp, transformMatrix: Canvas.Transform);
        if (card is { } button)
        {
            // The panel covers the end of the way, so it leads straight down to the card.
            var to = new Vector2(button.Center.X, button.Top);
            var bend = new Vector2(to.X, from.Y + Bend);
            for (var spark = 0; spark < Sparks; spark++)
            {
                var way = (spark + time * Speed % 1) / Sparks;
                sprites.Draw(world.Picture.Coin, Vector2.Lerp(Vector2.Lerp(from, bend, way), Vector2.Lerp(bend, to, way), way), null, Palette.Gold, 0, new Vector2(34), .16f + .14f * way, SpriteEffects.None, 0);
            }
        }
        var picture = game.Pictures.Get("mark " + combination.ID, () => Art.Icons.IconLibrary.Draw("skill/" + combination.ID, Size)!);
        var size = 1 + .08f * MathF.Sin(time * 6);
        sprites.Draw(world.Picture.Coin, from, null, Palette.Gold, 0, new Vector2(34), (Size + 2 * Edge) / 66f * size, SpriteEffects.None, 0);
        sprites.Draw(picture, from, null, Color.White, 0, new Vector2(picture.Width, picture.Height) / 2, .7f * size, SpriteEffects.None, 0);
        sprites.End();
    }
}
