using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.TextureAtlases;

namespace Dorvane.Engine.Pictures;

/// <summary>A whole picture where the widget library wants a region of a texture. It stays smooth at any size.</summary>
public sealed class SmoothRegion(Texture2D texture) : TextureRegion(texture)
{
    public override void Draw(RenderContext context, Rectangle dest, Color color) => context.DrawSmooth(Texture, dest, Bounds, color);
}

/// <summary>A frame whose corners keep their size while its sides and its middle are stretched, without steps in their shades.</summary>
public sealed class SmoothFrame(Texture2D texture, Thickness edges) : NinePatchRegion(texture, texture.Bounds, edges)
{
    public override void Draw(RenderContext context, Rectangle dest, Color color)
    {
        // Where a widget is smaller than two corners, they share it.
        var (left, top) = (Math.Min(Info.Left, dest.Width / 2), Math.Min(Info.Top, dest.Height / 2));
        var (right, bottom) = (Math.Min(Info.Right, dest.Width - left), Math.Min(Info.Bottom, dest.Height - top));
        ReadOnlySpan<int> fromX = [0, Info.Left, Bounds.Width - Info.Right, Bounds.Width], fromY = [0, Info.Top, Bounds.Height - Info.Bottom, Bounds.Height];
        ReadOnlySpan<int> toX = [dest.Left, dest.Left + left, dest.Right - right, dest.Right], toY = [dest.Top, dest.Top + top, dest.Bottom - bottom, dest.Bottom];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var place = Cut(toX, toY, column, row);
                if (place is { Width: > 0, Height: > 0 }) context.DrawSmooth(Texture, place, Cut(fromX, fromY, column, row), color);
            }

        static Rectangle Cut(ReadOnlySpan<int> x, ReadOnlySpan<int> y, int column, int row) => new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
    }
}
