using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Scenery;

/// <summary>Confetti that rains on the winners.</summary>
sealed class Confetti(Texture2D paper)
{
    const int Count = 150;

    static readonly Color[] Colors = [Palette.Gold, Palette.Pink, Palette.Cyan, Palette.Green, Palette.Orange, Palette.Violet];

    float _time;

    public void Update(float seconds) => _time += seconds;

    /// <summary>The position of each piece depends only on its number and the time.</summary>
    public void Draw(SpriteBatch sprites)
    {
        for (var i = 0; i < Count; i++)
        {
            var (speed, sway) = (170 + i * 37 % 130, 1.4f + i * 13 % 10 / 8f);
            var fallen = _time * speed - i * 61 % 900;
            if (fallen < 0) continue;
            var place = new Vector2(i * 331 % Canvas.Width + MathF.Sin(_time * sway + i) * 46, fallen % (Canvas.Height + 60) - 30);
            // A piece that is seen from the side is only a line.
            var size = new Vector2(14, 3 + 15 * MathF.Abs(MathF.Sin(_time * sway * 2.3f + i)));
            sprites.Draw(paper, place, null, Colors[i % Colors.Length], MathF.Sin(_time * sway + i * 2), new(.5f), size, SpriteEffects.None, 0);
        }
    }
}
