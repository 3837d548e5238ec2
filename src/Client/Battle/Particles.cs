/*
 * Turns the name of an event into a spray of small tinted pictures, then moves and fades them.
 * Throw looks the name up in Bursts and fills slots of one array, Update ages and moves what is in
 * them, and Draw paints the slots whose Age is still below Life. Nothing is removed: a finished
 * slot is skipped until Throw comes round to it again. Draw takes one kind per call, so the caller
 * needs a pass with light true and another with false, and sets the blending itself.
 */
using Dorvane.Client.Engine.Pictures;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Graphics;
using SkiaSharp;

namespace Dorvane.Client.Battle;

/// <summary>Light and dust that fly from what happens. A fixed number of them, so that a long fight costs no more than a short one.</summary>
public sealed class Particles(PictureLibrary pictures)
{
    /// <summary>
    /// The numeric value is the index into _shapes, so the values must run from 0 without gaps. A
    /// new one without its own case in DrawShape comes out as a glow.
    /// </summary>
    enum Shape { Streak, Star, Drop, Puff, Plus, Ring, Glow }

    /// <summary>
    /// A zeroed slot has Age 0 and Life 0 and so counts as finished, which is why the array needs
    /// no setup.
    /// </summary>
    struct Particle
    {
        public Shape Shape;
        public Vector2 Place, Speed;
        public Color Color;
        /// <summary>
        /// Age and Life are in seconds, Size is a scale of the 64-pixel picture, Growth is added to
        /// it per second, and Turn is in radians per second.
        /// </summary>
        public float Age, Life, Size, Growth, Gravity, Turn;
        public bool IsLight;
    }

    /// <summary>What flies: how many, how fast, how long, and how it falls.</summary>
    readonly record struct Burst(Shape Shape, Color Color, int Count, float Speed, float Life, float Size, float Gravity = 0, float Growth = 0, bool IsLight = true, float Spread = MathF.PI, float Angle = -MathF.PI / 2);

    /// <summary>
    /// Angles are in radians with y pointing down, so the default Angle is straight up and the
    /// default Spread covers the full circle. A Spread of 1.1 keeps to about 63 degrees on either
    /// side of up. Negative Gravity makes particles rise.
    /// </summary>
    static readonly Dictionary<string, Burst[]> Bursts = new()
    {
        ["hit"] = [new(Shape.Glow, new(255, 240, 190), 1, 0, .16f, 1.5f, Growth: 3), new(Shape.Streak, new(255, 224, 140), 12, 620, .3f, .6f), new(Shape.Star, new(255, 250, 210), 5, 300, .38f, .35f, 500)],
        ["critical"] = [new(Shape.Ring, new(255, 190, 90), 1, 0, .34f, .5f, Growth: 7), new(Shape.Glow, Color.White, 1, 0, .2f, 2.6f, Growth: 4), new(Shape.Streak, new(255, 170, 60), 26, 900, .4f, .9f), new(Shape.Star, new(255, 240, 150), 10, 460, .6f, .5f, 700)],
        ["buff"] = [new(Shape.Plus, new(110, 214, 255), 7, 160, .9f, .32f, -120, Spread: 1.1f), new(Shape.Glow, new(90, 180, 255), 1, 0, .45f, 2.2f, Growth: 1)],
        ["debuff"] = [new(Shape.Drop, new(255, 96, 150), 9, 150, .8f, .34f, 260, Spread: 1.4f)],
        ["heal"] = [new(Shape.Plus, new(130, 255, 140), 10, 190, 1.1f, .4f, -150, Spread: 1.2f), new(Shape.Glow, new(90, 255, 130), 1, 0, .5f, 2.6f, Growth: 1)],
        ["poison"] = [new(Shape.Puff, new(150, 70, 220), 8, 90, .9f, .5f, -60, 1.1f, false), new(Shape.Drop, new(206, 130, 255), 6, 160, .6f, .3f, 400)],
        ["bleed"] = [new(Shape.Drop, new(230, 30, 50), 14, 320, .6f, .36f, 1100, IsLight: false, Spread: 2)],
        ["rage"] = [new(Shape.Ring, new(255, 120, 40), 1, 0, .5f, .6f, Growth: 7), new(Shape.Streak, new(255, 140, 40), 22, 520, .7f, .8f, -300, Spread: 1.2f)],
        ["dust"] = [new(Shape.Puff, new(170, 150, 180, 140), 6, 110, .55f, .4f, -30, 1.3f, false, 2.6f)],
        ["smoke"] = [new(Shape.Puff, new(96, 88, 120, 190), 12, 170, 1, .6f, -60, 1.5f, false)],
    };

    readonly Particle[] _all = new Particle[700];
    readonly Texture2D[] _shapes = [.. Enum.GetValues<Shape>().Select(shape => pictures.Get($"particle {shape}", 64, 64, canvas => DrawShape(canvas, shape)))];
    readonly Random _random = new(7);
    int _next;

    /// <summary>
    /// The size scales speed, scatter and picture, but not gravity, growth or life. A name that
    /// isn't in Bursts throws nothing.
    /// </summary>
    public void Throw(string name, Vector2 place, float size = 1)
    {
        foreach (var burst in Bursts.GetValueOrDefault(name) ?? [])
            for (var i = 0; i < burst.Count; i++)
            {
                var angle = burst.Angle + (_random.NextSingle() * 2 - 1) * burst.Spread;
                // Between 0.45 and 1.2 times the burst's speed: 620 gives 279 to 744 at size 1.
                var speed = burst.Speed * (.45f + _random.NextSingle() * .75f) * size;
                // A burst without speed, such as a ring or glow, stays exactly on the place;
                // others start up to 14 pixels off on each axis.
                var scatter = burst.Speed == 0 ? 0 : 14 * size;
                _all[_next] = new Particle
                {
                    Shape = burst.Shape,
                    Color = burst.Color,
                    IsLight = burst.IsLight,
                    Gravity = burst.Gravity,
                    Growth = burst.Growth,
                    Place = place + new Vector2(_random.NextSingle() - .5f, _random.NextSingle() - .5f) * 2 * scatter,
                    Speed = new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * speed,
                    Life = burst.Life * (.75f + _random.NextSingle() * .5f),
                    Size = burst.Size * size * (.7f + _random.NextSingle() * .6f),
                    Turn = burst.Shape == Shape.Streak ? 0 : _random.NextSingle() * 4 - 2,
                };
                // After slot 699 comes 0, so a crowded fight overwrites the oldest particles, even
                // those still flying. One "critical" takes 38 slots.
                _next = (_next + 1) % _all.Length;
            }
    }

    public void Update(float seconds)
    {
        for (var i = 0; i < _all.Length; i++)
        {
            // The particle is a struct: without ref, the changes would go to a copy and be lost.
            ref var one = ref _all[i];
            if (one.Age >= one.Life) continue;
            one.Age += seconds;
            // The exponential makes the slowing independent of the frame rate; about 5% of the
            // speed is left after one second.
            one.Speed *= MathF.Exp(-3 * seconds);
            one.Speed.Y += one.Gravity * seconds;
            one.Place += one.Speed * seconds;
            one.Size += one.Growth * seconds;
        }
    }

    /// <summary>Light adds to what is behind it; dust and blood cover it.</summary>
    public void Draw(SpriteBatch sprites, bool light)
    {
        foreach (ref readonly var one in _all.AsSpan())
        {
            if (one.Age >= one.Life || one.IsLight != light) continue;
            var left = 1 - one.Age / one.Life;
            // A streak points where it flies, so gravity bends it along its path.
            var turn = one.Shape == Shape.Streak ? MathF.Atan2(one.Speed.Y, one.Speed.X) : one.Turn * one.Age;
            // A streak is twice as long at speed 500 and thins to nothing with age. Other shapes
            // shrink to 40%, except growing ones, whose size Update already changes.
            var size = one.Shape == Shape.Streak ? new Vector2(one.Size * (1 + one.Speed.Length() / 500), one.Size * .4f * left) : new Vector2(one.Size * (one.Growth > 0 ? 1 : .4f + .6f * left));
            // Full strength lasts until left falls below 1 / 1.8, about the first 44% of life, and
            // then fades evenly. The origin 32 is the middle of the picture, so it turns and grows
            // around its place.
            sprites.Draw(_shapes[(int)one.Shape], one.Place, null, one.Color * Math.Min(1, left * 1.8f), turn, new Vector2(32), size, SpriteEffects.None, 0);
        }
    }

    static void DrawShape(SKCanvas canvas, Shape shape)
    {
        // Drawn in white, so that the particle's colour can tint it.
        using var paint = new SKPaint { IsAntialias = true, Color = SKColors.White };
        canvas.Translate(32, 32);
        switch (shape)
        {
            case Shape.Streak:
                paint.Shader = SKShader.CreateRadialGradient(default, 30, [SKColors.White, SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
                // Flattens the circle along x, the direction that a turn of 0 stands for in Draw.
                canvas.Scale(1, .22f);
                canvas.DrawCircle(0, 0, 30, paint);
                break;
            case Shape.Star:
                using (var star = SKPath.ParseSvgPathData("M0 -30 L6 -6 L30 0 L6 6 L0 30 L-6 6 L-30 0 L-6 -6 Z")) canvas.DrawPath(star, paint);
                break;
            case Shape.Drop:
                using (var drop = SKPath.ParseSvgPathData("M0 -28 C14 -6 18 4 18 12 A18 18 0 1 1 -18 12 C-18 4 -14 -6 0 -28 Z")) canvas.DrawPath(drop, paint);
                break;
            case Shape.Puff:
                foreach (var (x, y, size) in ((float, float, float)[])[(-10, 4, 16), (8, -6, 18), (10, 9, 14), (-4, -9, 14)]) canvas.DrawCircle(x, y, size, paint);
                break;
            case Shape.Plus:
                canvas.DrawRoundRect(-9, -28, 18, 56, 5, 5, paint);
                canvas.DrawRoundRect(-28, -9, 56, 18, 5, 5, paint);
                break;
            case Shape.Ring:
                paint.Style = SKPaintStyle.Stroke;
                paint.StrokeWidth = 5;
                canvas.DrawCircle(0, 0, 27, paint);
                break;
            default:
                paint.Shader = SKShader.CreateRadialGradient(default, 31, [SKColors.White, SKColors.White.WithAlpha(120), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
                canvas.DrawCircle(0, 0, 31, paint);
                break;
        }
    }
}
