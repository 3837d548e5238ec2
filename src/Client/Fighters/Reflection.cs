using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Fighters;

/// <summary>Whoever stands on a polished or wet floor is seen in it: the same picture upside down, a little flatter and ever paler.</summary>
static class Reflection
{
    /// <summary>How much of a figure is seen, from its feet upward, in how many steps it fades, and how flat it lies.</summary>
    const float Seen = .62f, Flat = .8f;
    const int Steps = 9;

    /// <param name="frame">What is shown of the figure.</param>
    /// <param name="place">The point on which it was drawn.</param>
    /// <param name="size">How much larger than its texture it is.</param>
    /// <param name="light">On the figure, as strong as the floor mirrors.</param>
    public static void Draw(SpriteBatch sprites, in FigureFrame frame, Vector2 place, Vector2 size, bool isMirrored, Color light)
    {
        var texture = frame.Texture;
        var effects = SpriteEffects.FlipVertically | (isMirrored ? SpriteEffects.FlipHorizontally : SpriteEffects.None);
        var middle = isMirrored ? texture.Width - frame.FootX : frame.FootX;
        for (var step = 0; step < Steps; step++)
        {
            var (top, bottom) = Rows(frame, step);
            // The rows next to the feet come first, so what lies below them moves up.
            sprites.Draw(texture, place, new Rectangle(0, top, texture.Width, bottom - top), light * Strength(step), 0,
                new Vector2(middle, bottom - frame.FootY), size * new Vector2(1, Flat), effects, 0);
        }
    }

    /// <summary>The same under a figure among widgets.</summary>
    public static void Draw(RenderContext context, in FigureFrame frame, Vector2 feet, float scale, bool isMirrored, Color light)
    {
        var texture = frame.Texture;
        var left = (int)(feet.X - (isMirrored ? texture.Width - frame.FootX : frame.FootX) * scale);
        for (var step = 0; step < Steps; step++)
        {
            var (top, bottom) = Rows(frame, step);
            int from = (int)(feet.Y + (frame.FootY - bottom) * scale * Flat), to = (int)(feet.Y + (frame.FootY - top) * scale * Flat);
            context.DrawSmooth(texture, new Rectangle(left, from, (int)(texture.Width * scale), to - from),
                isMirrored ? new(texture.Width, bottom, -texture.Width, top - bottom) : new(0, bottom, texture.Width, top - bottom), light * Strength(step));
        }
    }

    static (int Top, int Bottom) Rows(in FigureFrame frame, int step)
    {
        var foot = Math.Min((int)frame.FootY + 4, frame.Picture.Height);
        var high = frame.FootY * Seen / Steps;
        return ((int)(foot - (step + 1) * high), (int)(foot - step * high));
    }

    static float Strength(int step) => MathF.Pow(1 - step / (float)Steps, 1.5f);
}
