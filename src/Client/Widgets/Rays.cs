/*
 * Draws the beams and the glow into one bitmap, and then only turns the finished picture. The name
 * given to the base class contains the colour, which keeps pictures of different colours apart.
 */
using Dorvane.Art;
using Myra.Graphics2D;
using SkiaSharp;

namespace Dorvane.Client.Widgets;

/// <summary>Slowly rotating beams of light, as a background.</summary>
sealed class Rays : PictureView
{
    const int Size = 800, Beams = 14;
    const float DegreesPerSecond = 14;

    readonly GameHost _game;

    public Rays(GameHost game, Color color) : base(game.Pictures, $"rays {color.PackedValue:x}", () => Draw(color)) => (_game, TransformOrigin) = (game, new(.5f, .5f));

    public override void InternalRender(RenderContext context)
    {
        // The angle comes from the clock and not from a count of frames, so the speed doesn't
        // depend on the frame rate. A full turn takes 360 / 14, about 26 seconds.
        Rotation = (float)(_game.Clock.Now * DegreesPerSecond % 360);
        base.InternalRender(context);
    }

    static SKBitmap Draw(Color color)
    {
        const float radius = Size / 2f;
        var picture = Bitmaps.Create(Size, Size);
        using var canvas = new SKCanvas(picture);
        canvas.Translate(radius, radius);
        using var paint = new SKPaint { IsAntialias = true };
        paint.Shader = SKShader.CreateRadialGradient(default, radius, [Frames.Skia(color, 150), Frames.Skia(color, 0)], SKShaderTileMode.Clamp);
        // A beam widens from 12 pixels at the centre to 92 at the edge, about 13 of the 25.7
        // degrees between two beams.
        using var beam = SKPath.ParseSvgPathData($"M-6 0 L-46 -{Size / 2} L46 -{Size / 2} L6 0 Z");
        for (var i = 0; i < Beams; i++)
        {
            canvas.DrawPath(beam, paint);
            canvas.RotateDegrees(360f / Beams);
        }
        // The glow is drawn last, to cover the narrow ends where the beams meet.
        paint.Shader = SKShader.CreateRadialGradient(default, radius * .7f, [SKColors.White, Frames.Skia(color, 170), Frames.Skia(color, 0)], [0, .3f, 1], SKShaderTileMode.Clamp);
        canvas.DrawCircle(0, 0, radius * .7f, paint);
        return picture;
    }
}
