/*
 * Draws a ring once through the picture library and then only rotates it, with an angle taken from
 * the fraction of the clock's time, so no state is kept between frames.
 */
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Engine.Widgets;

/// <summary>A ring that turns while the player waits.</summary>
public sealed class Spinner(Ui ui) : Widget
{
    const int Size = 120;

    readonly Texture2D _ring = ui.Pictures.Get("spinner", Size, Size, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 14, StrokeCap = SKStrokeCap.Round };
        paint.Shader = SKShader.CreateSweepGradient(new(Size / 2, Size / 2), [SKColors.Transparent, Frames.Skia(Palette.Gold)], null);
        // The arc ends at 342 degrees, so its round caps stay clear of 0, where the gradient jumps
        // from gold to transparent.
        canvas.DrawArc(new(14, 14, Size - 14, Size - 14), 12, 330, false, paint);
    });

    protected override Point InternalMeasure(Point availableSize) => new(Size, Size);

    public override void InternalRender(RenderContext context)
    {
        // The picture rotates around its corner, so the corner has to move around the middle.
        var (sin, cos) = MathF.SinCos((float)(ui.Clock.Now % 1) * MathF.Tau);
        // Without rotation the corner is 60 left of and above the middle, after a quarter turn 60
        // right of and above it.
        var corner = ActualBounds.Center.ToVector2() - new Vector2(cos - sin, cos + sin) * (Size / 2f);
        context.DrawSmooth(_ring, corner, _ring.Bounds, Color.White, Vector2.One, MathF.Atan2(sin, cos));
    }
}
