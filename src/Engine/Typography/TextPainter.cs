using Dorvane.Engine.Pictures;
using FontStashSharp.Interfaces;
using Microsoft.Xna.Framework.Graphics;
using Myra;
using Myra.Graphics2D;

namespace Dorvane.Engine.Typography;

/// <summary>Draws letters on a widget or in the world, in one colour or with a vertical gradient.</summary>
public abstract class TextPainter(GraphicsDevice device) : IFontStashRenderer
{
    /// <summary>The height of the strips in which a gradient is drawn, in pixels. Small enough to look smooth.</summary>
    const float Strip = 5;

    float _top, _height;
    Color? _lower;

    public GraphicsDevice GraphicsDevice { get; } = device;

    /// <summary>Starts a gradient to the lower colour between these heights. Null ends it.</summary>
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
            // Strips start and end on whole pixels, so that there are no gaps between them at any size.
            var (y, end) = (Edge(from), Edge(to));
            var share = Math.Clamp(((y + end) / 2 - _top) / _height, 0, 1);
            Put(texture, new(pos.X, y), new Rectangle(source.X, source.Y + from, source.Width, to - from),
                Color.Lerp(color, lower, share), new(scale.X, (end - y) / (to - from)));
        }

        float Edge(int row) => Snap(new Vector2(pos.X, pos.Y + row * scale.Y)).Y;
    }

    /// <summary>Rounds a position to whole drawn pixels.</summary>
    protected virtual Vector2 Snap(Vector2 position) => Vector2.Round(position * Canvas.Scale) / Canvas.Scale;

    protected abstract void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale);
}

/// <summary>Draws letters between widgets. They are aligned to whole pixels, because they would be blurred otherwise.</summary>
public sealed class WidgetTextPainter : TextPainter
{
    /// <summary>Letters that are scaled below this aren't aligned.</summary>
    const float Flat = .2f;

    static WidgetTextPainter? s_painter;

    RenderContext _context = null!;

    WidgetTextPainter() : base(MyraEnvironment.GraphicsDevice) { }

    /// <summary>The painter for the widget that is being drawn.</summary>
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
        // Takes into account that the widget itself may be scaled, also in one direction only, and turned.
        var size = new Vector2(Vector2.Distance(_context.Transform.Apply(position + Vector2.UnitX), drawn), Vector2.Distance(_context.Transform.Apply(position + Vector2.UnitY), drawn));
        // Whole pixels would tear letters apart that are pressed nearly flat.
        return Math.Min(size.X, size.Y) < Flat ? position : position + (Vector2.Round(drawn) - drawn) / size;
    }
}

/// <summary>Draws letters with a sprite batch.</summary>
public sealed class SpriteTextPainter(SpriteBatch sprites) : TextPainter(sprites.GraphicsDevice)
{
    protected override void Put(Texture2D texture, Vector2 position, Rectangle? source, Color color, Vector2 scale) =>
        sprites.Draw(texture, position, source, color, 0, Vector2.Zero, scale, SpriteEffects.None, 0);
}
