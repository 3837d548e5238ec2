/*
 * Draws a ring with a gap once, as a picture of the library, and turns that picture at each
 * rendering by the time of the clock.
 */
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>A ring that turns while the player waits.</summary>
public sealed class Spinner(Ui ui) : Widget
{
    const int Size = 120;

    readonly Texture2D _ring = ui.Pictures.Get("spinner", Size, Size, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 14, StrokeCap = SKStrokeCap.Round };
        paint.Shader = SKShader.CreateSweepGradient(new(Size / 2, Size / 2), [SKColors.Transparent, Frames.Skia(Palette.Gold)], null);
        // The line is 14 wide and reaches 7 pixels beyond its path, so an inset of 14 keeps it
        // inside the picture. The gap lies around 0 degrees, where the gradient jumps from gold to
        // transparent.
        canvas.DrawArc(new(14, 14, Size - 14, Size - 14), 12, 330, false, paint);
    });

    protected override Point InternalMeasure(Point availableSize) => new(Size, Size);

    public override void InternalRender(RenderContext context)
    {
        var center = ActualBounds.Center.ToVector2();
        // One turn for each whole unit of the clock, around the middle of the picture.
        context.Draw(_ring, center, null, Color.White, (float)(ui.Clock.Now % 1) * MathF.Tau, new Vector2(Size / 2f), 1);
    }
}
