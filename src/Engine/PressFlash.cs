/*
 * Update stores the place and time of a press, and Draw derives the ring's size and brightness
 * from the time since then, so a new press restarts the single ring.
 */
using Dorvane.Engine.Input;
using Dorvane.Engine.Pictures;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Engine;

/// <summary>A ring that opens above everything else where the player has pressed.</summary>
public sealed class PressFlash(PictureLibrary pictures, GameInput input, Clock clock)
{
    const float Time = .5f, Size = 110;

    Vector2 _place;
    /// <summary>
    /// Before the first press, this makes the share infinite as a float, so Draw returns early.
    /// </summary>
    double _since = double.MinValue;

    public void Update()
    {
        if (input.WasPressed) (_place, _since) = (input.Position.ToVector2(), clock.Now);
    }

    public void Draw(SpriteBatch sprites)
    {
        var share = (float)(clock.Now - _since) / Time;
        if (share is < 0 or >= 1) return;
        var ring = pictures.Get("press", 128, 128, static canvas =>
        {
            using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 9, Color = Frames.Skia(Palette.Gold) };
            canvas.DrawCircle(64, 64, 56, paint);
        });
        sprites.Begin(blendState: BlendState.Additive, transformMatrix: Canvas.Transform);
        // The origin (64, 64) keeps the ring centred on the press. At half the time, its colour is
        // halved.
        sprites.Draw(ring, _place, null, Color.White * (1 - share), 0, new(64), Size / 128 * (.25f + .75f * Ease.Out(share)), SpriteEffects.None, 0);
        sprites.End();
    }
}
