/*
 * Draws the effects of single skills with one stateless method per name, which turns a time from 0
 * to 1 into shapes on the brush. Moving parts get their own window of that time through Part, so
 * they start one after another. A call of Ink closes the shapes before it, so what must lie on top
 * comes after it.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Effects that belong to a single skill: drones, a howl, a kiss.</summary>
static class SkillEffects
{
    static readonly SKColor White = Tones.Of(0xFFFDF2), Yellow = Tones.Of(0xFFD84A), Orange = Tones.Of(0xFF8A2E), Red = Tones.Of(0xF0413E), Ice = Tones.Of(0xC8F2FF),
        Pink = Tones.Of(0xFF6AA6), Lilac = Tones.Of(0xD8CCE8), Green = Tones.Of(0x6FE0B4);

    /// <summary>
    /// Static fields are initialised in the order of their text, so the colours must stay above
    /// this one: the Light values read Yellow, Pink and Ice at once.
    /// </summary>
    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["howl"] = Effects.Film(10, .5f, Howl, width: 640, height: 340),
        ["popper"] = new(420, 400, 13, .7f, .93f, Popper) { Light = Yellow },
        ["kiss"] = new(360, 400, 12, .7f, .93f, Kiss) { Light = Pink },
        ["drones"] = new(320, 300, 7, .26f, .93f, Drones) { Light = Ice },
    };

    /// <summary>Sound waves. They are shown on the howling fighter itself, and move to the left.</summary>
    static void Howl(EffectBrush brush, float time)
    {
        for (var i = 0; i < 5; i++)
        {
            var own = Part(time, i * .11f, .5f + i * .12f);
            if (own is 0 or 1) continue;
            // The arcs span 128 to 232 degrees, centred on 180, which is left. Centre and radius
            // change together, so the front runs from x -60 to -302.
            brush.Crescent(new(-20 - 150 * own, -26), 40 + 92 * own, 34 * (1 - own * own), 128, 232, i % 2 == 0 ? White : Lilac, 1.05f);
        }
        brush.Ink(4.5f, 3);
    }

    /// <summary>A bang, and paper in all colours.</summary>
    static void Popper(EffectBrush brush, float time)
    {
        SKColor[] papers = [Pink, Yellow, Ice, Green, Orange, White];
        var (middle, burnt) = (new SKPoint(0, -120), Part(time, .1f, .34f));
        brush.Star(middle, 34 + 26 * Out(Part(time, 0, .25f)), .44f, 9, 12, Pink, burnt);
        // The white core shows only until time .1, before the pink star begins to burn out.
        if (burnt == 0) brush.Star(middle, 36, .44f, 9, 32, White);
        brush.Ink(5, 4);
        for (var i = 0; i < 34; i++)
        {
            // Paper flies fast, and then floats down.
            var at = middle + Around(-178 + 178 * Chance(i), (70 + 120 * Chance(i, 2)) * Out(Part(time, 0, .5f))) + new SKPoint(14 * MathF.Sin(time * 14 + i), 120 * time * time);
            // Full size until .72, then down to 0 at the end, so no paper is cut off in mid-air.
            var size = (.8f + .6f * Chance(i, 3)) * (1 - Part(time, .72f, 1));
            // One piece in five is a curled streamer. Colours repeat by six instead, so the
            // streamers differ in colour too.
            if (i % 5 == 0) brush.Body("M-16 0 C-10 -12 -4 -12 0 0 C4 12 10 12 16 0 L16 6 C10 18 4 18 0 6 C-4 -6 -10 -6 -16 6 Z", papers[i % 6], at, size, i * 40 + time * 260);
            else brush.Body("M-9 -5 L9 -5 L9 5 L-9 5 Z", papers[i % 6], at, size, i * 50 + time * (300 + 300 * Chance(i, 4)));
        }
        brush.Ink(3, 0);
    }

    /// <summary>A kiss leaves its print, and hearts rise from it.</summary>
    static void Kiss(EffectBrush brush, float time)
    {
        const string heart = "M0 16 C-30 -4 -16 -26 0 -10 C16 -26 30 -4 0 16 Z";
        var print = new SKPoint(0, -98);
        brush.Glow(print, 120 * (1 - time), Pink.WithAlpha(150));
        for (var i = 0; i < 9; i++)
        {
            var own = Part(time, .04f * i, .6f + .045f * i);
            var at = print + new SKPoint((i - 4) * 32 * Out(own) + 9 * MathF.Sin(own * 9 + i), 20 - (80 + 40 * Chance(i)) * Out(own));
            brush.Body(heart, i % 3 == 0 ? White : i % 3 == 1 ? Pink : Red, at, (.8f + .7f * Chance(i, 2)) * Swell(own), 14 * MathF.Sin(own * 8 + i));
        }
        brush.Ink(4, 3);
        // The print lands from 1.2 down to .8 by time .2, and shrinks to 0 between .6 and .85. It
        // is painted after the hearts, so they seem to come from behind it.
        var size = (1.2f - .4f * Out(Part(time, 0, .2f))) * (1 - Part(time, .6f, .85f));
        brush.Body("M-50 0 C-34 -18 -18 -30 -8 -24 L0 -18 L8 -24 C18 -30 34 -18 50 0 C26 -6 12 -4 0 -4 C-12 -4 -26 -6 -50 0 Z", Red, print, size, -12);
        brush.Body("M-46 6 C-22 4 -12 6 0 6 C12 6 22 4 46 6 C30 32 -30 32 -46 6 Z", Red, print, size, -12);
        brush.Ink(4.5f, 4);
    }

    /// <summary>Two drones fire down at their target. They stay where they are, so that several blows in a row are one storm.</summary>
    static void Drones(EffectBrush brush, float time)
    {
        var target = new SKPoint(0, -96);
        foreach (var side in (int[])[-1, 1])
        {
            // The left drone hovers at y -212 and fires from 0 to .6, the right one at -232 from
            // .2 to .86, so the two are out of step.
            var (at, fires) = (new SKPoint(side * 62, -222 - 10 * side), Part(time, side < 0 ? 0 : .2f, side < 0 ? .6f : .86f));
            var muzzle = new SKPoint(at.X - side * 11, at.Y + 11);
            if (fires is > 0 and < 1)
            {
                brush.Streak(target, muzzle, 13 * Swell(fires), Ice);
                brush.Ink(4, 0);
                // The white core is a group of its own without an outline, so the Ink of the wider
                // beam must come before it.
                brush.Streak(target, muzzle, 6 * Swell(fires), White);
                brush.Ink(0, 0);
                brush.Star(target, 34 * Swell(fires), .4f, 7, side * 20, White);
                brush.Star(muzzle, 12 * Swell(fires), .4f, 6, 0, Yellow);
                brush.Ink(4, 2);
            }
            // Rotors come before the hull, which then covers the feet of their masts.
            foreach (var rotor in (int[])[-1, 1])
            {
                brush.Body("M-4 0 L4 0 L4 -24 L-4 -24 Z", Lilac, new(at.X + rotor * 21, at.Y - 3), .55f);
                brush.Ball(new(at.X + rotor * 21, at.Y - 18), 14 + 3 * MathF.Sin(time * 60 + rotor), White, .2f);
            }
            brush.Body("M-48 -8 C-44 -30 44 -30 48 -8 C46 18 24 26 0 26 C-24 26 -46 18 -48 -8 Z", Tones.Of(0x4C8CF0), at, .55f);
            brush.Body("M-44 -10 C-40 -28 40 -28 44 -10 Z", White, at, .55f);
            brush.Ink(3, 3);
            // Minus side points to the middle, so the eye faces the target; its yellow pupil is
            // moved by 1 more.
            brush.Ball(new(at.X - side * 8, at.Y + 3), 7, Inker.Ink);
            brush.Ball(new(at.X - side * 9, at.Y + 3), 4, Yellow);
            brush.Ink(0, 0);
        }
    }
}
