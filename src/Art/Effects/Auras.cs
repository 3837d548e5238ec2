/*
 * Draws the looping glow around rare fighters and the two short films for levelling up and gaining
 * experience. All maps each name to a sheet, whose drawing method gets a brush and the time as a
 * share of the film from 0 to 1. The methods keep no state: each frame is computed from the time
 * and from Chance, which must give the same value for the same numbers in every frame. The floor
 * is at y 0, and up is negative.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>The looping auras of rare fighters, and the effects of levelling up.</summary>
static class Auras
{
    static readonly SKColor White = Tones.Of(0xFFFDF2), Violet = Tones.Of(0xA56BFF), Pink = Tones.Of(0xFF7AE0),
        Gold = Tones.Of(0xFFC93A), Flame = Tones.Of(0xFF8A2A), Blue = Tones.Of(0x52C8FF);

    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["epic"] = Aura(1.8f, (brush, time) => Stand(brush, time, Violet, Pink, columns: 7)),
        ["legendary"] = Aura(1.5f, (brush, time) => Stand(brush, time, Gold, Flame, columns: 11)),
        ["level up"] = Film(24, 1.5f, LevelUp),
        ["experience"] = new(312, 336, 18, 1, .88f, Experience),
    };

    /// <summary>Narrow, because the next fighter can stand close.</summary>
    static EffectSheet Aura(float seconds, Action<EffectBrush, float> draw) => new(184, 300, 24, seconds, .9f, draw);

    static EffectSheet Film(int frames, float seconds, Action<EffectBrush, float> draw) => new(256, 336, frames, seconds, .88f, draw);

    /// <summary>Light rises from a ring on the floor, with a few sparks. Loops seamlessly.</summary>
    static void Stand(EffectBrush brush, float time, SKColor colour, SKColor edge, int columns)
    {
        // A whole sine turn over the film, so the last frame leads into the first. At time .25 it
        // is 1, which gives the ring a radius of 80.
        var beat = .5f + .5f * MathF.Sin(time * MathF.Tau);
        brush.Glow(new(0, -110), 90, colour.WithAlpha((byte)(74 + 26 * beat)), 1.5f);
        brush.Glow(default, 90, edge.WithAlpha(200), .28f);
        for (var i = 0; i < columns; i++)
        {
            // Each column has its own phase. The remainder wraps it, so times 0 and 1 look the
            // same: with a Chance of .3, time .8 gives .1.
            var own = (time + Chance(i)) % 1;
            // Seven columns stand from -55.7 to 55.7. The last factor of the height makes the
            // outermost about .57 as high as one in the middle.
            var x = ((i + .5f) / columns - .5f) * 130;
            var height = (150 + 60 * Chance(i, 2)) * Swell(.15f + .85f * own) * (1 - MathF.Abs(x) / 130);
            brush.Glow(new(x, -height * .5f - 70 * own), height * .36f, (i % 2 == 0 ? colour : edge).WithAlpha((byte)(165 * Swell(own))), 2.2f);
        }
        brush.Ring(default, 76 + 4 * beat, 8, edge.WithAlpha(150), .25f);
        brush.Ring(default, 76 + 4 * beat, 3.5f, White.WithAlpha(210), .25f);
        for (var i = 0; i < columns; i++)
        {
            var own = (time + Chance(i, 3)) % 1;
            var place = new SKPoint((Chance(i, 4) - .5f) * 160, -20 - 200 * Chance(i, 5) - 40 * own);
            brush.Star(place, (7 + 6 * Chance(i, 1)) * Swell(own), .26f, 4, 0, i % 3 == 0 ? colour : White);
        }
        brush.Ink(0, 0);
    }

    /// <summary>A pillar of light shoots up, rings follow it, and sparks come down.</summary>
    static void LevelUp(EffectBrush brush, float time)
    {
        // The root hurries the light: a quarter through the film it is already at Swell(.5).
        var light = Swell(MathF.Sqrt(time));
        // It fades out inside the picture, above and below.
        for (var i = 0; i < 6; i++) brush.Glow(new(0, -66 - i * 25), 94 * light, Gold.WithAlpha(76), 1.1f);
        brush.Glow(default, 120 * light, White.WithAlpha(190), .28f);
        for (var ring = 0; ring < 3; ring++)
        {
            // The three rings overlap, in the windows 0 to .6, .16 to .76 and .32 to .92.
            var own = Part(time, ring * .16f, .6f + ring * .16f);
            if (own is > 0 and < 1) brush.Ring(new(0, -230 * Out(own)), 104 - 26 * own, 12 * Swell(own), ring == 1 ? White : Gold, .28f);
        }
        for (var i = 0; i < 14; i++)
        {
            var own = Part(time, Chance(i) * .45f, .6f + .5f * Chance(i, 2));
            if (own is 0 or 1) continue;
            brush.Star(new((Chance(i, 4) - .5f) * 220, 10 - (110 + 160 * Chance(i, 5)) * Out(own)), 17 * Swell(own), .36f, 4, 0, i % 3 == 0 ? White : Gold);
        }
        brush.Ink(3, 0);
    }

    /// <summary>Sparks gather and enter the fighter.</summary>
    static void Experience(EffectBrush brush, float time)
    {
        brush.Glow(new(0, -120), 122 * Swell(Part(time, .25f, 1)), Blue.WithAlpha(170), 1.2f);
        for (var i = 0; i < 16; i++)
        {
            // A start can lie as early as -.1, so that some sparks are already flying when the
            // film begins.
            var own = Part(time, Chance(i) * .4f - .1f, .6f + .5f * Chance(i, 2));
            if (own is 0 or 1) continue;
            // The square makes a spark speed up as it comes in: halfway through its time it is
            // still 90 of 120 away.
            var far = 120 * (1 - own * own);
            // Steps of 137.5 degrees keep neighbouring numbers far apart, and the 70 degrees added
            // on the way bend the path into a spiral.
            var place = Around(i * 137.5f + 70 * own, far) + new SKPoint(0, -128);
            brush.Glow(place, 20 * Swell(own), Blue.WithAlpha(120));
            brush.Star(place, 15 * Swell(own), .36f, 4, 0, i % 3 == 0 ? White : Blue);
        }
        brush.Ink(3, 0);
    }
}
