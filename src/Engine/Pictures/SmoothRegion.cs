using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.TextureAtlases;

namespace Dorvane.Engine.Pictures;

/// <summary>A whole picture where the widget library wants a region of a texture. It stays smooth at any size.</summary>
public sealed class SmoothRegion(FinePicture picture) : TextureRegion(picture.Texture)
{
    public SmoothRegion(Texture2D texture) : this(new FinePicture(_ => texture))
    {
    }

    public override void Draw(RenderContext context, Rectangle dest, Color color) => context.DrawSmooth(picture.Texture!, dest, color);
}

/// <summary>A frame whose corners keep their size while its sides and its middle are stretched, without steps in their shades.</summary>
/// <param name="picture">The whole frame.</param>
/// <param name="corner">How far the corners reach into it.</param>
public sealed class SmoothFrame(FinePicture picture, int corner) : NinePatchRegion(picture.Texture, picture.Texture!.Bounds, new Thickness(corner))
{
    public FinePicture Picture => picture;

    public override void Draw(RenderContext context, Rectangle dest, Color color)
    {
        var texture = picture.Texture!;
        var cut = corner * Canvas.Detail;
        // Where a widget is smaller than two corners, they share it.
        var (left, top) = (Math.Min(corner, dest.Width / 2), Math.Min(corner, dest.Height / 2));
        var (right, bottom) = (Math.Min(corner, dest.Width - left), Math.Min(corner, dest.Height - top));
        ReadOnlySpan<int> fromX = [0, cut, texture.Width - cut, texture.Width], fromY = [0, cut, texture.Height - cut, texture.Height];
        ReadOnlySpan<int> toX = [dest.Left, dest.Left + left, dest.Right - right, dest.Right], toY = [dest.Top, dest.Top + top, dest.Bottom - bottom, dest.Bottom];
        for (var row = 0; row < 3; row++)
            for (var column = 0; column < 3; column++)
            {
                var place = Cut(toX, toY, column, row);
                if (place is { Width: > 0, Height: > 0 }) context.DrawSmooth(texture, place, Cut(fromX, fromY, column, row), color);
            }

        static Rectangle Cut(ReadOnlySpan<int> x, ReadOnlySpan<int> y, int column, int row) => new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
    }
}
