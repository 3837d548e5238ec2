using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using Myra.Graphics2D.TextureAtlases;

namespace Dorvane.Engine.Pictures;

/// <summary>A whole picture for places where the widget library expects a region of a texture. It stays smooth at any size.</summary>
public sealed class SmoothRegion(FinePicture picture) : TextureRegion(picture.Texture)
{
    public SmoothRegion(Texture2D texture) : this(new FinePicture(_ => texture))
    {
    }

    public override void Draw(RenderContext context, Rectangle dest, Color color) => context.DrawSmooth(picture.Texture!, dest, color);
}

/// <summary>A frame with corners of a fixed size and stretched sides. Its gradients stay smooth.</summary>
/// <param name="corner">The size of the corners in the picture.</param>
public sealed class SmoothFrame(FinePicture picture, int corner) : NinePatchRegion(picture.Texture, picture.Texture!.Bounds, new Thickness(corner))
{
    const int Parts = 9;

    public FinePicture Picture => picture;

    public override void Draw(RenderContext context, Rectangle dest, Color color)
    {
        for (var part = 0; part < Parts; part++)
            if (Cut(dest, part, out var from) is { Width: > 0, Height: > 0 } place) context.DrawSmooth(picture.Texture!, place, from, color);
    }

    /// <summary>Draws the frame with a sprite batch.</summary>
    public void Draw(SpriteBatch sprites, Rectangle dest, Color color)
    {
        for (var part = 0; part < Parts; part++)
            if (Cut(dest, part, out var from) is { Width: > 0, Height: > 0 } place) sprites.Draw(picture.Texture!, place, from, color);
    }

    /// <summary>The target area of one of the nine parts, and its source in the picture.</summary>
    Rectangle Cut(Rectangle dest, int part, out Rectangle from)
    {
        var texture = picture.Texture!;
        var cut = corner * Canvas.Detail;
        // A widget smaller than two corners gets smaller corners.
        var (left, top) = (Math.Min(corner, dest.Width / 2), Math.Min(corner, dest.Height / 2));
        var (right, bottom) = (Math.Min(corner, dest.Width - left), Math.Min(corner, dest.Height - top));
        from = Cut([0, cut, texture.Width - cut, texture.Width], [0, cut, texture.Height - cut, texture.Height], part);
        return Cut([dest.Left, dest.Left + left, dest.Right - right, dest.Right], [dest.Top, dest.Top + top, dest.Bottom - bottom, dest.Bottom], part);
    }

    static Rectangle Cut(ReadOnlySpan<int> x, ReadOnlySpan<int> y, int part)
    {
        var (row, column) = Math.DivRem(part, 3);
        return new(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
    }
}
