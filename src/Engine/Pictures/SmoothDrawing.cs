using FontStashSharp.RichText;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;

namespace Dorvane.Engine.Pictures;

/// <summary>
/// Draws pictures between widgets with smooth edges at any size. The widget library smooths texts only and repeats whole pixels of all else, so it gets a text
/// that is nothing but the picture.
/// </summary>
public static class SmoothDrawing
{
    static readonly Sign TheSign = new();
    static readonly RichTextLayout Text = new(new() { ImageResolver = _ => TheSign }) { Text = "/i[picture]" };

    public static void DrawSmooth(this RenderContext context, Texture2D texture, Rectangle place, Color color) =>
        context.DrawSmooth(texture, place, texture.Bounds, color);

    /// <param name="context">Where the widget draws itself.</param>
    /// <param name="texture">The picture.</param>
    /// <param name="place">Where it goes.</param>
    /// <param name="area">The part of it, mirrored where its width is negative.</param>
    /// <param name="color">White leaves the picture as it is.</param>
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
