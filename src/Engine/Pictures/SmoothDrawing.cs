using FontStashSharp.RichText;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Engine.Pictures;

/// <summary>
/// Draws pictures between widgets with smooth edges at any size. The widget library only smooths texts, so each picture is drawn as a text
/// that consists of nothing else.
/// </summary>
public static class SmoothDrawing
{
    static readonly Sign TheSign = new();
    static readonly RichTextLayout Text = new(new() { ImageResolver = _ => TheSign }) { Text = "/i[picture]" };

    public static void DrawSmooth(this RenderContext context, Texture2D texture, Rectangle place, Color color) =>
        context.DrawSmooth(texture, place, texture.Bounds, color);

    /// <param name="place">The target area.</param>
    /// <param name="area">The part of the texture. A negative width mirrors it.</param>
    /// <param name="color">White leaves the colours unchanged.</param>
    public static void DrawSmooth(this RenderContext context, Texture2D texture, Rectangle place, Rectangle area, Color color) =>
        context.DrawSmooth(texture, place.Location.ToVector2(), area, color, new(place.Width / (float)area.Width, place.Height / (float)area.Height));

    public static void DrawSmooth(this RenderContext context, Texture2D texture, Vector2 position, Rectangle area, Color color, Vector2 scale, float angle = 0)
    {
        (TheSign.Texture, TheSign.Area) = (texture, area);
        context.DrawRichText(Text, position, color, scale, angle);
    }

    sealed class Sign : IRenderable
    {
        public Texture2D Texture { private get; set; } = null!;
        public Rectangle Area { private get; set; }

        public Point Size => default;

        public void Draw(FSRenderContext context, Vector2 position, Color color) => context.DrawImage(Texture, Area, position, Vector2.One, color);
    }
}
