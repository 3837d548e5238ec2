/*
 * Draws the element effects from vector shapes. All binds a name to a sheet with a size, a frame
 * count, a duration and a draw method; that method gets a brush and a time from 0 to 1 and
 * computes the whole picture from these, so frames share no state. Within a picture the order
 * counts: shapes are laid down in groups, a call of Ink ends a group, and later groups lie over
 * earlier ones. Electric goes through Bolt, which leaves the closing Ink to its caller.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Effects of the five elements.</summary>
static class Elements
{
    static readonly SKColor White = Tones.Of(0xFFFDF2);

    /// <summary>A flame that stands on the origin.</summary>
    const string Tongue = "M0 0 C-26 -6 -30 -34 -16 -54 C-8 -66 -8 -78 -2 -96 C10 -80 12 -70 14 -58 C18 -64 20 -68 20 -76 C34 -52 32 -8 0 0 Z";

    /// <summary>
    /// Effects.All merges this with other dictionaries by ToDictionary, which throws on a
    /// duplicate, so a name must be unique among them. These entries can be built while Effects.All
    /// is still being initialised, so Film must not read that field.
    /// </summary>
    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["fire"] = Effects.Film(14, .7f, Fire, floor: .86f, light: 0xFF7A24),
        ["water"] = Effects.Film(13, .65f, Water, floor: .617f, light: 0x3F9CFF, width: 336, height: 350),
        ["wind"] = Effects.Film(13, .65f, Wind, light: 0x5CE0A0),
        ["hurricane"] = new(440, 500, 14, 1.05f, .93f, Hurricane) { Light = Tones.Of(0x5CE0A0) },
        ["blast"] = new(400, 500, 13, .95f, .85f, Blast) { Light = Tones.Of(0xFF7A24) },
        ["earth"] = Effects.Film(13, .7f, Earth, floor: .72f, height: 300),
        ["electric"] = Effects.Film(12, .55f, Electric, light: 0xB070FF),
    };

    static void Fire(EffectBrush brush, float time)
    {
        brush.Glow(new(0, -80), 128 * Swell(time), Tones.Of(0xFF7A24).WithAlpha(150));
        // The three layers put their tongues at the same places, so the order from large red to
        // small yellow keeps the bright core visible.
        foreach (var (size, colour) in ((float, SKColor)[])[(1, Tones.Of(0xF2502A)), (.7f, Tones.Of(0xFF9A2E)), (.42f, Tones.Of(0xFFE07A))])
        {
            for (var i = 0; i < 6; i++)
            {
                // Tongue i starts .05 after its predecessor and lives for .72; the last one runs
                // from .25 to .97, so the fire is out just before the end.
                var own = Part(time, .05f * i, .72f + .05f * i);
                var high = size * (1.1f + .9f * Chance(i)) * MathF.Sqrt(Swell(own));
                // The factor 5 modulo 6 shuffles the painting order: i = 0 to 5 gives x = -70, 70,
                // 42, 14, -14, -42.
                var x = (i * 5 % 6 - 2.5f) * 28;
                brush.Body(Tongue, colour, new(x, 4 - 26 * Part(own, .6f, 1)), high, 10 * MathF.Sin(time * 14 + i * 2) - x * .12f);
            }
            brush.Ink(size == 1 ? 5 : 0, 0);
        }
        for (var i = 0; i < 7; i++)
            brush.Ball(new((i - 3) * 30 + 12 * MathF.Sin(time * 9 + i), -60 - 130 * time * (.6f + .5f * Chance(i))), 6 * Swell(Part(time, .1f, 1)), Tones.Of(0xFFD04A));
        brush.Ink(3, 0);
    }

    static void Water(EffectBrush brush, float time)
    {
        SKColor deep = Tones.Of(0x3F8CF5), light = Tones.Of(0x9AD8FF);
        for (var i = 0; i < 9; i++)
        {
            // Nine jets from -162 to -18 degrees form a fan around straight up, because y grows
            // downward.
            var angle = -162 + i * 18f;
            var reach = (96 + 66 * Chance(i)) * MathF.Sqrt(Swell(Part(time, 0, .85f)));
            var tip = Around(angle, reach);
            brush.Streak(new(tip.X * .18f, 8), new(tip.X, tip.Y * (1 - time * .3f)), 17 * (1 - time * .6f), i % 2 == 0 ? deep : light);
        }
        // The argument runs from .08 to .98 instead of 0 to 1, so the pool is already part-grown
        // in the first frame.
        brush.Ball(default, 74 * Swell(Part(time, 0, 1) * .9f + .08f), deep, .28f);
        brush.Ink(4.5f, 5);
        for (var i = 0; i < 10; i++)
        {
            var far = Around(-170 + i * 17.5f, (90 + 60 * Chance(i, 2)) * Out(time));
            brush.Ball(new(far.X, far.Y + 150 * time * time), (5 + 6 * Chance(i, 3)) * (1 - time * .8f), light);
        }
        brush.Ink(3.5f, 3);
    }

    static void Wind(EffectBrush brush, float time)
    {
        for (var i = 0; i < 6; i++)
        {
            var own = Part(time, i * .05f, .72f + i * .05f);
            // Part stays at 0 before its window and at 1 after it, so gusts that have not begun or
            // are over are skipped.
            if (own is 0 or 1) continue;
            var (far, y) = (36 + i * 14f, 84 - i * 33f);
            var head = 420 * Out(own) + i * 55;
            brush.Crescent(new(6 * MathF.Sin(time * 9 + i), y), far, 15 * Swell(own), head - 190 * Swell(own), head, i % 2 == 0 ? White : Tones.Of(0x9DF0C4), .36f);
        }
        brush.Ink(4, 3);
        for (var i = 0; i < 6; i++)
        {
            var place = Around(time * 500 + i * 60, 60 + 30 * Chance(i), .4f);
            brush.Body("M-11 0 C-4 -9 6 -9 12 0 C6 6 -4 6 -11 0 Z", Tones.Of(0x6FE0A4),
                new(place.X, place.Y + 70 - 150 * Part(time + Chance(i, 2) * .2f, 0, 1.2f)), Swell(time), time * 700 + i * 70);
        }
        brush.Ink(3, 0);
    }

    /// <summary>A whirlwind on the floor, taller than a fighter, with debris in it.</summary>
    static void Hurricane(EffectBrush brush, float time)
    {
        const int rings = 11;
        // Rises to 1 in the first sixth of the time, holds until .75, and falls to 0 at the end.
        var strength = Math.Min(1, time * 6) * Math.Min(1, (1 - time) * 4);
        brush.Glow(new(0, -190), 190 * strength, Tones.Of(0x3CC98C).WithAlpha(120));
        for (var i = rings - 1; i >= 0; i--)
        {
            // Grows out of the floor at the start, and sinks back at the end.
            var own = Math.Clamp(strength * (rings + 3) - i, 0, 1);
            // The lowest rings fill first. At strength .5 the term is 7 - i: rings 0 to 6 are full
            // and 7 to 10 are absent. The 3 extra make the top ring full from strength 11/14 on.
            if (own <= 0) continue;
            var (far, y) = (26 + 15 * i, -8 - 37f * i);
            var sway = (4 + i * 1.6f) * MathF.Sin(time * 13 - i * .55f);
            var head = 1500 * time + i * 47;
            brush.Crescent(new(sway, y), far, (11 + i) * own, head - 230, head, i % 3 == 0 ? Tones.Of(0xB8A0FF) : i % 2 == 0 ? White : Tones.Of(0x8CEBBC), .3f);
            brush.Crescent(new(sway, y + 14), far * .9f, (6 + i * .5f) * own, head - 20, head + 90, White, .3f);
        }
        brush.Ink(4, 3);
        for (var i = 0; i < 14; i++)
        {
            // A piece starts at its own height and begins again at the floor when it passes 1:
            // with Chance .6 at half time, .65 + .6 wraps to .25.
            var up = (time * 1.3f + Chance(i)) % 1;
            var place = Around(time * 1300 + i * 67, 40 + 150 * up, .3f);
            brush.Body(i % 3 == 0 ? "M-13 5 L-7 -11 L8 -10 L14 4 L3 12 Z" : "M-11 0 C-4 -9 6 -9 12 0 C6 6 -4 6 -11 0 Z", i % 3 == 0 ? Tones.Of(0x8A78B4) : Tones.Of(0x6FE0A4),
                new(place.X, place.Y - 20 - 370 * up), (.8f + .6f * Chance(i, 2)) * strength, time * 900 + i * 70);
        }
        brush.Ink(3, 0);
    }

    /// <summary>A large explosion: a ball of fire that turns into a mushroom cloud.</summary>
    static void Blast(EffectBrush brush, float time)
    {
        var (grown, gone) = (Out(Part(time, 0, .45f)), 1 - Part(time, .6f, 1));
        brush.Glow(new(0, -170), 190 * gone, Tones.Of(0xFFB43C).WithAlpha(190));
        // Smoke rises around the fire while the fire shrinks.
        foreach (var (colour, size, heat) in ((SKColor, float, float)[])[(Tones.Of(0x5A3A58), 1.18f, 1), (Tones.Of(0xE8442A), 1, .95f), (Tones.Of(0xFF9A2E), .74f, .8f), (Tones.Of(0xFFE98A), .46f, .6f)])
        {
            // Heat is the time at which a layer is gone, and its fading starts at .55 of that: the
            // yellow core fades from .33 to .6, the smoke from .55 to 1.
            var strength = gone * (1 - Part(time, heat * .55f, heat));
            if (strength <= 0) continue;
            for (var i = 0; i < 9; i++)
            {
                var far = Around(i * 40 + 13, 70 * grown * size, .9f);
                brush.Ball(new(far.X, far.Y - 130 * grown - 130 * time), (38 + 20 * Chance(i)) * size * strength * (.4f + .6f * grown), colour);
            }
            brush.Ball(new(0, -130 * grown - 130 * time), 84 * size * strength, colour);
            for (var i = 0; i < 4; i++) brush.Ball(new((i % 2 * 2 - 1) * 14, -20 - 44f * i * grown), 34 * size * strength, colour);
            brush.Ink(heat == 1 ? 5 : 0, 0);
        }
        for (var i = 0; i < 16; i++)
        {
            var far = Around(-172 + i * 11, 50 + 145 * Out(time));
            brush.Streak(new(far.X * .7f, far.Y * .7f - 40), new(far.X * .95f, far.Y * .95f - 40 + 120 * time * time), 11 * gone * (1 - time * .6f), i % 2 == 0 ? Tones.Of(0xFFD04A) : White);
        }
        brush.Ink(3, 0);
    }

    static void Earth(EffectBrush brush, float time)
    {
        SKColor stone = Tones.Of(0xB9783F), dark = Tones.Of(0x8A5438);
        foreach (var (x, high, wide, lean) in ((float, float, float, float)[])[(-76, 70, 22, -20),
            (76, 76, 22, 20), (-40, 118, 26, -9), (42, 110, 26, 9), (0, 160, 30, 0)])
        {
            // Spikes further out start later: the middle one rises from 0 to .3, those at 76 from
            // .18 to .48. They sink together from .72 on.
            var up = high * Out(Part(time, Math.Abs(x) / 420, .3f + Math.Abs(x) / 420)) * (1 - Part(time, .72f, 1));
            if (up < 4) continue;
            // Invariant keeps a decimal point whatever the culture; a decimal comma would read as
            // a separator between coordinates. The middle spike at full height gives M-30 6 L-18
            // -88 L0 -160 L15 -96 L30 6 Z.
            brush.Body(FormattableString.Invariant($"M{-wide} 6 L{-wide * .6f} {-up * .55f} L0 {-up} L{wide * .5f} {-up * .6f} L{wide} 6 Z"),
                x == 0 || x == 42 ? stone : dark, new(x, 4), 1, lean);
        }
        brush.Ink(5, 7);
        for (var i = 0; i < 12; i++)
        {
            var far = Around(-165 + i * 13.6f, (70 + 80 * Chance(i)) * Out(time));
            brush.Body("M-9 4 L-5 -8 L6 -8 L10 3 L2 9 Z", i % 2 == 0 ? stone : dark, new(far.X, far.Y + 130 * time * time),
                (.7f + .8f * Chance(i, 2)) * (1 - time * .9f), time * 500 * (Chance(i, 3) - .5f));
        }
        brush.Ink(3.5f, 3);
    }

    static void Electric(EffectBrush brush, float time)
    {
        // Serves as a seed: the jagged shape stays fixed for a sixth of the time and jumps at the
        // next step.
        var flash = (int)(time * 6);
        brush.Glow(default, 120 * (1 - time * .5f), Tones.Of(0x9A5CFF).WithAlpha(140));
        var corners = new SKPoint[6];
        for (var i = 0; i < 4; i++)
        {
            var angle = i * 90 + flash * 37 + 40 * Chance(i, flash);
            // Corners 0 and 5 lie on the axis, and those between swing 7 to 22 to alternating
            // sides. The array is refilled for each bolt, so Bolt must be done with it on return.
            for (var step = 0; step < corners.Length; step++)
                corners[step] = Around(angle, 12 + step * 20.5f * (1 - time * .25f)) + Around(angle + 90, step % 5 == 0 ? 0 : (step % 2 == 0 ? 1 : -1) * (7 + 15 * Chance(i * 9 + step, flash)));
            var width = 17 * (1 - time * .7f);
            Bolt(brush, corners, width, Tones.Of(0xC79AFF));
            Bolt(brush, corners, width * .45f, White);
            brush.Ink(4, 0);
        }
        brush.Star(default, 44 * (1 - time * .8f), .4f, 8, flash * 31, Tones.Of(0xFFF08A));
        brush.Star(default, 24 * (1 - time * .8f), .4f, 8, flash * 31 + 20, White);
        brush.Ink(4, 0);
    }

    /// <summary>Lightning through all these points, thick at its start and pointed at its end.</summary>
    static void Bolt(EffectBrush brush, ReadOnlySpan<SKPoint> corners, float width, SKColor colour)
    {
        for (var i = 1; i < corners.Length; i++)
        {
            var way = corners[i] - corners[i - 1];
            // The unit normal of the segment. Two equal neighbouring corners would have length 0
            // and give NaN, so they must differ.
            var side = new SKPoint(-way.Y / way.Length, way.X / way.Length);
            var (from, to) = (Thick(i - 1), Thick(i));
            using var part = new SKPathBuilder();
            part.MoveTo(corners[i - 1] + Times(side, from));
            part.LineTo(corners[i] + Times(side, to));
            part.LineTo(corners[i] - Times(side, to));
            part.LineTo(corners[i - 1] - Times(side, from));
            part.Close();
            brush.Body(part.Detach(), colour);
            // A round joint of the same half width fills the gap that two segments leave at a
            // bend.
            brush.Ball(corners[i], to, colour);
        }

        // Half the width at a corner. The 5 is the last index of the six corners that Electric
        // passes: fewer corners would not end in a point, and an index above 5 would turn
        // negative.
        float Thick(int corner) => width / 2 * (1 - corner / 5f);
        static SKPoint Times(SKPoint point, float size) => new(point.X * size, point.Y * size);
    }
}
