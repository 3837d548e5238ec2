using Dorvane.Engine.Pictures;
using FontStashSharp.Interfaces;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Myra.Graphics2D;

namespace Dorvane.Engine.Typography;

/// <summary>Puts letters on a widget or into the world, in one colour or in a shade from top to foot.</summary>
public abstract class TextPainter(GraphicsDevice device) : IFontStashRenderer
{
    /// <summary>Pixels in one colour: few enough that a shade looks smooth.</summary>
    const float Strip = 5;

    float _top, _height;
    Color? _lower;

    public GraphicsDevice GraphicsDevice { get; } = device;

    /// <summary>Letters between these heights go over to the lower colour. Null ends it.</summary>
    public void Shade(float top, float height, Color? lower) => (_top, _height, _lower) = (top, height, lower);

    public void Draw(Texture2D texture, Vector2 pos, Rectangle? src, Color color, float rotation, Vector2 scale, float depth)
    {
        if (_lower is not { } lower || src is not { } source)
        {
            Put(texture, pos, src, color, scale);
            return;
        }
        var strips = Math.Clamp((int)(source.Height * scale.Y / Strip), 1, source.Height);
        for (var strip = 0; strip < strips; strip++)
        {
            var (from, to) = (source.Height * strip / strips, source.Height * (strip + 1) / strips);
            // Each strip ends where the next begins, on whole pixels, at any size.
            var (y, end) = (Edge(from), Edge(to));
            var share = Math.Clamp(((y + end) / 2 - _top) / _height, 0, 1);
            Put(texture, new(pos.X, y), new Rectangle(source.X, source.Y + from, source.Width, to - from),
                Color.Lerp(color, lower, share), new(scale.X, (end - y) / (to - from)));
        }

        float Edge(int row) => Snap(new Vector2(pos.X, pos.Y + row * scale.Y)).Y;
    }

    /// <summary>The nearest place that is a whole pixel of what is drawn.</summary>
    protected virtual Vector2 Snap(Vector2 position) => Vector2.Round(position * Canvas.Scale) / Canvas.Scale;

    protected abstract void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale);
}

/// <summary>Letters between widgets, on whole pixels: between two they would be blurred.</summary>
public sealed class WidgetTextPainter : TextPainter
{
    static WidgetTextPainter? s_painter;

    RenderContext _context = null!;

    WidgetTextPainter() : base(MyraEnvironment.GraphicsDevice) { }

    /// <summary>The painter for the widget that is drawn at this moment.</summary>
    public static WidgetTextPainter On(RenderContext context)
    {
        s_painter ??= new();
        s_painter._context = context;
        return s_painter;
    }

    protected override void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale) =>
        _context.DrawSmooth(texture, Snap(position), source ?? texture.Bounds, color, scale);

    protected override Vector2 Snap(Vector2 position)
    {
        var drawn = _context.Transform.Apply(position);
        // The widget itself can be growing or shrinking.
        return position + (Vector2.Round(drawn) - drawn) / (_context.Transform.Apply(position + Vector2.One) - drawn);
    }
}

/// <summary>Letters between sprites.</summary>
public sealed class SpriteTextPainter(SpriteBatch sprites) : TextPainter(sprites.GraphicsDevice)
{
    protected override void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale) =>
        sprites.Draw(texture, position, source, color, 0, Vector2.Zero, scale, SpriteEffects.None, 0);
}
