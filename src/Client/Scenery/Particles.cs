/*
 * Simulates short-lived sparks in a fixed array that is used as a ring. Throw looks up a recipe by
 * name and writes its particles from _next on, Update ages and moves them, and Draw shows the
 * living ones with one white texture per shape, tinted by their colour. A slot counts as free when
 * its Age has reached its Life, which is also true of the zeroed slots at the start, so nothing
 * has to be removed.
 */
using Dorvane.Engine.Pictures;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Scenery;

/// <summary>Flying sparks and flashes. Their number is fixed, so that a long battle costs no more than a short one.</summary>
public sealed class Particles(PictureLibrary pictures)
{
    /// <summary>
    /// The numeric value is the index into _shapes, so the values must stay consecutive from 0.
    /// </summary>
    enum Shape { Streak, Star, Ring, Glow }

    struct Particle
    {
        public Shape Shape;
        public Vector2 Place, Speed;
        public Color Color;
        public float Age, Life, Size, Growth, Gravity, Turn;
    }

    /// <summary>A group of equal particles that start together.</summary>
    readonly record struct Burst(Shape Shape, Color Color, int Count, float Speed, float Life, float Size, float Gravity = 0,
        float Growth = 0, float Spread = MathF.PI);

    /// <summary>
    /// Speeds are in pixels per second, and a negative gravity makes particles rise. Size scales a
    /// 64-pixel texture, so 2.6 is about 166 pixels before the random factor in Throw. Growth is
    /// added to it each second.
    /// </summary>
    static readonly Dictionary<string, Burst[]> Bursts = new()
    {
        ["critical"] = [new(Shape.Ring, new(255, 190, 90), 1, 0, .34f, .5f, Growth: 7), new(Shape.Glow, Color.White, 1, 0, .2f, 2.6f, Growth: 4),
            new(Shape.Streak, new(255, 170, 60), 26, 900, .4f, .9f), new(Shape.Star, new(255, 240, 150), 10, 460, .6f, .5f, 700)],
        ["heavy"] = [new(Shape.Ring, new(255, 236, 200), 1, 0, .26f, .4f, Growth: 6), new(Shape.Streak, new(255, 214, 150), 16, 760, .34f, .8f)],
        ["finish"] = [new(Shape.Ring, Color.White, 1, 0, .6f, .6f, Growth: 11), new(Shape.Glow, Color.White, 1, 0, .3f, 3, Growth: 5),
            new(Shape.Streak, new(255, 200, 110), 44, 1100, .9f, 1.1f), new(Shape.Star, new(255, 240, 190), 18, 640, 1.1f, .6f, 500)],
        ["last stand"] = [new(Shape.Ring, new(255, 50, 70), 1, 0, .6f, .6f, Growth: 8), new(Shape.Glow, new(255, 40, 60), 1, 0, .35f, 3, Growth: 3),
            new(Shape.Streak, new(255, 70, 70), 28, 620, .7f, .9f)],
        ["victory"] = [new(Shape.Star, new(255, 220, 90), 22, 620, 1.6f, .8f, 620), new(Shape.Star, new(255, 90, 170), 16, 560, 1.7f, .7f, 560),
            new(Shape.Star, new(90, 220, 255), 16, 590, 1.7f, .7f, 560)],
        ["air"] = [new(Shape.Glow, new(255, 206, 140), 1, 34, 5, .16f, -9)],
        ["spell"] = [new(Shape.Glow, new(190, 130, 255), 1, 0, .22f, 1.1f, Growth: -2), new(Shape.Star, new(255, 236, 170), 3, 120, .4f, .34f, 200)],
        ["rage"] = [new(Shape.Ring, new(255, 120, 40), 1, 0, .5f, .6f, Growth: 7), new(Shape.Streak, new(255, 140, 40), 22, 520, .7f, .8f, -300, Spread: 1.2f)],
    };

    readonly Particle[] _all = new Particle[700];
    readonly Texture2D[] _shapes = [.. Enum.GetValues<Shape>().Select(shape => pictures.Get($"particle {shape}", 64, 64, canvas => DrawShape(canvas, shape)))];
    readonly Random _random = new(7);
    int _next;

    public void Throw(string name, Vector2 place, float size = 1)
    {
        foreach (var burst in Bursts.GetValueOrDefault(name) ?? [])
            for (var i = 0; i < burst.Count; i++)
            {
                // Up is negative on the canvas. A spread of π covers the whole circle, 1.2 only
                // about 69 degrees to either side of straight up.
                var angle = -MathF.PI / 2 + (_random.NextSingle() * 2 - 1) * burst.Spread;
                // Gives 45 to 120 percent of the speed, so 900 becomes 405 to 1080 at size 1.
                var speed = burst.Speed * (.45f + _random.NextSingle() * .75f) * size;
                // Rings and flashes without speed start exactly at the place; moving particles
                // start up to 14 pixels away on each axis at size 1.
                var scatter = burst.Speed == 0 ? 0 : 14 * size;
                _all[_next] = new Particle
                {
                    Shape = burst.Shape,
                    Color = burst.Color,
                    Gravity = burst.Gravity,
                    Growth = burst.Growth,
                    Place = place + new Vector2(_random.NextSingle() - .5f, _random.NextSingle() - .5f) * 2 * scatter,
                    Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * speed,
                    Life = burst.Life * (.75f + _random.NextSingle() * .5f),
                    Size = burst.Size * size * (.7f + _random.NextSingle() * .6f),
                    Turn = burst.Shape == Shape.Streak ? 0 : _random.NextSingle() * 4 - 2,
                };
                // After the last slot comes the first, so a full array loses its oldest particles,
                // even living ones.
                _next = (_next + 1) % _all.Length;
            }
    }

    /// <param name="nearer">How much the camera has zoomed in since the last frame.</param>
    /// <param name="aside">How far the battlefield has moved on the canvas, in pixels.</param>
    public void Update(float seconds, float nearer = 1, float aside = 0)
    {
        var middle = Canvas.Bounds.Center.ToVector2();
        for (var i = 0; i < _all.Length; i++)
        {
            ref var one = ref _all[i];
            if (one.Age >= one.Life) continue;
            one.Age += seconds;
            // The exponential makes the drag independent of the frame rate: about 5 percent of the
            // speed is left after one second.
            one.Speed *= MathF.Exp(-3 * seconds);
            one.Speed.Y += one.Gravity * seconds;
            // Zooms around the middle of the canvas first, to keep particles attached to the
            // battlefield: with 1.1, one that is 100 pixels to the right of it moves to 110.
            one.Place = middle + (one.Place - middle) * nearer + new Vector2(aside, 0) + one.Speed * seconds;
            one.Size += one.Growth * seconds;
        }
    }

    /// <summary>Needs a sprite batch with additive blending, because the particles are light.</summary>
    public void Draw(SpriteBatch sprites)
    {
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (one.Age >= one.Life) continue;
            var left = 1 - one.Age / one.Life;
            var turn = one.Shape == Shape.Streak ? MathF.Atan2(one.Speed.Y, one.Speed.X) : one.Turn * one.Age;
            // Streaks get longer with speed, twice their size at 500 pixels per second, and
            // thinner with age. Of the others, growing ones keep the size from Update, and the
            // rest shrink to 40 percent.
            var size = one.Shape == Shape.Streak ? new Vector2(one.Size * (1 + one.Speed.Length() / 500), one.Size * .4f * left)
                : new Vector2(one.Size * (one.Growth > 0 ? 1 : .4f + .6f * left));
            // Full brightness lasts until left drops below 1 / 1.8, so for the first 44 percent of
            // the life.
            sprites.Draw(_shapes[(int)one.Shape], one.Place, null, one.Color * Math.Min(1, left * 1.8f), turn, new Vector2(32), size, SpriteEffects.None, 0);
        }
    }

    static void DrawShape(SKCanvas canvas, Shape shape)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Translate(32, 32);
        switch (shape)
        {
            case Shape.Streak:
                paint.Shader = SKShader.CreateRadialGradient(default, 30, [SKColors.White, SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
                // Flattens the circle and its gradient together, to 30 by 6.6 pixels from the
                // centre.
                canvas.Scale(1, .22f);
                canvas.DrawCircle(0, 0, 30, paint);
                break;
            case Shape.Star:
                using (var star = SKPath.ParseSvgPathData("M0 -30 L6 -6 L30 0 L6 6 L0 30 L-6 6 L-30 0 L-6 -6 Z")) canvas.DrawPath(star, paint);
                break;
            case Shape.Ring:
                paint.Style = SKPaintStyle.Stroke;
                paint.StrokeWidth = 5;
                canvas.DrawCircle(0, 0, 27, paint);
                break;
            default:
                paint.Shader = SKShader.CreateRadialGradient(default, 31,
                    [SKColors.White, SKColors.White.WithAlpha(120), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
                canvas.DrawCircle(0, 0, 31, paint);
                break;
        }
    }
}
