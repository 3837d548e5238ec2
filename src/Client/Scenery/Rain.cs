using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>Rain in front of the whole picture: one texture with streaks, drawn in different sizes for different distances.</summary>
sealed class Rain(PictureLibrary pictures)
{
    const int Size = 512, Drops = 46;

    /// <summary>How many texture heights a drop falls per second, and how far it drifts to the left, relative to that.</summary>
    const float Fall = 2.6f, Drift = .25f;

    readonly Texture2D _streaks = pictures.Get("rain", Size, Size, static canvas =>
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeCap = SKStrokeCap.Round };
        var dice = new Random(5);
        for (var drop = 0; drop < Drops; drop++)
        {
            float x = dice.Next(Size), y = dice.Next(Size), length = dice.Next(46, 110);
            (paint.StrokeWidth, paint.Color) = (1.4f + dice.NextSingle(), new SKColor(200, 220, 255, (byte)dice.Next(50, 130)));
            // Streaks that leave the texture continue on the opposite side.
            foreach (var (right, down) in ((int, int)[])[(0, 0), (Size, 0), (0, -Size), (Size, -Size)])
                canvas.DrawLine(x + right, y + down, x + right - length * Drift, y + down + length, paint);
        }
    });

    float _time;

    public void Update(float seconds) => _time = (_time + seconds) % (1 / (Fall * Drift));

    /// <param name="size">Larger drops look nearer.</param>
    public void Draw(SpriteBatch sprites, float size, Color tint)
    {
        var (x, y) = ((int)(_time * Fall * Drift * Size), (int)(-_time * Fall * Size));
        sprites.Begin(samplerState: SamplerState.LinearWrap, transformMatrix: Canvas.Transform);
        sprites.Draw(_streaks, Canvas.Bounds, new Rectangle(x, y, (int)(Canvas.Width / size), (int)(Canvas.Height / size)), tint);
        sprites.End();
    }
}
