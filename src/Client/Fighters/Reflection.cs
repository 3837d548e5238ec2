using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Client.Fighters;

/// <summary>Draws the reflection of a figure on a polished or wet floor: the same picture upside down, a little flatter and fading out.</summary>
static class Reflection
{
    /// <summary>The part of a figure that is reflected, from its feet up, how much it is flattened, and in how many steps it fades.</summary>
    const float Seen = .62f, Flat = .8f;
    const int Steps = 9;

    /// <param name="place">The position of the feet.</param>
    /// <param name="size">The scale of the figure.</param>
    /// <param name="light">The light on the figure, times the share that the floor reflects.</param>
    public static void Draw(SpriteBatch sprites, in FigureFrame frame, Vector2 place, Vector2 size, bool isMirrored, Color light)
    {
        var texture = frame.Texture;
        var effects = SpriteEffects.FlipVertically | (isMirrored ? SpriteEffects.FlipHorizontally : SpriteEffects.None);
        var middle = isMirrored ? texture.Width - frame.FootX : frame.FootX;
        for (var step = 0; step < Steps; step++)
        {
            var (top, bottom) = Rows(frame, step);
            // The origin puts each strip as far below the feet as its rows are above them.
            sprites.Draw(texture, place, new Rectangle(0, top, texture.Width, bottom - top), light * Strength(step), 0,
                new Vector2(middle, bottom - frame.FootY), size * new Vector2(1, Flat), effects, 0);
        }
    }

    /// <summary>Draws the reflection of a figure among widgets.</summary>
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
