/*
 * Paints a fighting pit in five centred layers: the furnace shaft, rock galleries with a crowd,
 * the cracked floor, a ring of fire posts and hanging chains. Layers also gives the shaft one
 * breathing lamp and the posts one flickering lamp each. The painters use separate brushes with
 * fixed seeds and share only the static colours and measures. PostStep ties Layers to Cage, since
 * both work out the post positions from it, and Galleries hands each opening to Crowd to be
 * filled.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>A pit with a furnace, a cage and a crowd.</summary>
static class Underground
{
    /// <summary>
    /// Four posts share the width, so each has a quarter, and the lamp count of 4 in Layers has to
    /// change with this divisor.
    /// </summary>
    const float Middle = Backdrop.Width / 2f, PostStep = Backdrop.Width / 4f;

    static readonly SKColor Black = C(0x160A14), Rock = C(0x3C2230), Rust = C(0x7A3428), Fire = C(0xFF6A2C), Iron = C(0x2C1C2C), Bone = C(0xE8C8A0);

    /// <summary>
    /// The lamps use (post + .5) * PostStep, which gives the same four positions as the loops in
    /// Cage that start at PostStep / 2. If only one side changes, the light leaves the flames.
    /// </summary>
    public static BackdropLayer[] Layers() =>
        [BackdropLayer.Centred("bg", Shaft, new Lamp(Middle, 520, 560, 420, Fire.WithAlpha(110), Lighting.Breath)), BackdropLayer.Centred("mg", Galleries),
            BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Cage, from post in Enumerable.Range(0, 4)
                select new Lamp((post + .5f) * PostStep, 420, 230, 210, Fire.WithAlpha(170), Lighting.Fire)), BackdropLayer.Centred("superFG", Chains)];

    static void Shaft(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 801);
        // The discs below must run from the largest to the smallest, as each covers the middle of
        // the one before and leaves a ring of its colour.
        brush.Fade(0, 0, Backdrop.Width, 800, Black, C(0x3A1420), C(0x8C2C20));
        // The furnace at the bottom of the pit.
        foreach (var (size, colour) in ((float, SKColor)[])[(420, C(0x3C1820)), (352, C(0x7A2418)),
            (290, C(0xC8401C)), (226, C(0xFF7A2C)), (150, C(0xFFB84C)), (76, C(0xFFF0B0))])
            brush.Oval(Middle, 520, size, size, colour);
        for (var spoke = 0; spoke < 12; spoke++)
        {
            // SinCos returns the sine first. Twelve steps of 30 degrees fill the circle, and the
            // extra .2 radians, about 11 degrees, keeps every spoke from being quite level or
            // upright.
            var (sin, cos) = MathF.SinCos(spoke * MathF.PI / 6 + .2f);
            brush.Stroke(Middle + cos * 90, 520 + sin * 90, Middle + cos * 420, 520 + sin * 420, 20, C(0x2C1018));
        }
        foreach (var radius in (float[])[420, 290]) brush.Ring(Middle, 520, radius, 28, C(0x2C1018));
        brush.Glow(Middle, 520, 780, 560, Fire.WithAlpha(150));
    }

    static void Galleries(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 802);
        brush.EndAtEdges();
        // Rock on both sides, with galleries at several heights.
        foreach (var side in (int[])[-1, 1])
        {
            // Side mirrors the drawing around Middle. The outer edge, to, lies 20 beyond the
            // picture on either side, so the outline of the rock there stays out of view.
            float from = Middle + side * 420, to = Middle + side * (Middle + 20);
            brush.Shape(Rock, 8, to, 0, from + side * 210, 0, from + side * 150, 210, from + side * 30, 330,
                from + side * 70, 470, from - side * 20, 600, from - side * 30, 790, to, 790);
            // The lit rim goes down the same inner edge as the rock and returns 40 to 50 further
            // out. A change to the edge has to be made in both shapes.
            brush.Shape(C(0x6C3030), 0, from + side * 210, 0, from + side * 150, 210, from + side * 30, 330, from + side * 70, 470, from - side * 20, 600,
                from - side * 30, 790, from + side * 20, 790, from + side * 30, 610, from + side * 116, 470,
                from + side * 76, 340, from + side * 190, 216, from + side * 250, 0);
            foreach (var (row, y) in ((float[])[356, 566]).Index())
            {
                for (var hole = 0; hole < 3; hole++)
                {
                    // Openings are 216 wide and 262 apart, so 46 of rock stays between them.
                    var x = from + side * (250 + hole * 262);
                    brush.Curve(C(0x5C2420), 6, $"M{x - 108} {y + 92} V{y - 10} Q{x - 100} {y - 88} {x} {y - 92} Q{x + 100} {y - 88} {x + 108} {y - 10} V{y + 92} Z");
                    brush.Glow(x, y + 60, 140, 110, Fire.WithAlpha(150));
                    // A lamp above a part of the crowd.
                    brush.Stroke(x, y - 90, x, y - 66, 4, Brush.Ink);
                    brush.Shape(Iron, 4, x - 12, y - 68, x + 12, y - 68, x + 26, y - 50, x - 26, y - 50);
                    brush.Oval(x, y - 48, 15, 8, C(0xFFE08A));
                    brush.Glow(x, y - 30, 90, 70, C(0xFFC860).WithAlpha(130));
                    // The crowd comes after the opening and its light, but before the rail and its
                    // posts, so that people stand behind the rail.
                    Crowd(brush, x, y + 60);
                    brush.Box(x - 116, y + 46, 232, 10, Rust, 4, 3);
                    for (var post = -100; post <= 100; post += 40) brush.Box(x + post - 3, y + 50, 6, 44, Rust);
                }
                // A box needs its left edge and a positive width, but on the left side to is
                // smaller than from. Min and Abs give both for either side, with the ledge
                // starting 60 behind the inner edge.
                brush.Box(Math.Min(from + side * 60, to), y + 92, Math.Abs(to - from) - 60, 16, Iron, 5, 3);
                // Flags of former winners.
                for (var flag = 0; flag < 18; flag++)
                {
                    var x = from + side * (140 + flag * 46);
                    brush.Shape(flag % 3 == 0 ? C(0x38B8A0) : flag % 3 == 1 ? Bone : C(0xE04A3C), 4, x - 17, y + 106, x + 17, y + 106, x, y + 142);
                }
            }
        }
        // Painted last, this strip covers the foot of the rock and the tips of the lower flags,
        // which reach 566 + 142 = 708.
        brush.Fade(0, 700, Backdrop.Width, 90, C(0x5A2420), C(0x2C1420));
        brush.Band(694, 8, Brush.Ink);
    }

    static void Crowd(Brush brush, float x, float y)
    {
        for (var i = -2; i <= 2; i++)
        {
            // A skipped place leaves a gap, so a gallery can hold zero to five people. Places are
            // 42 apart and move by up to about 8, which keeps neighbours in order.
            if (brush.Chance(25)) continue;
            float at = x + i * 42 + brush.Roll(-8, 8), head = y - brush.Roll(46, 66);
            var colour = brush.Pick(C(0x2C1220), C(0x3C1628), C(0x341A34));
            brush.Person(at, head, 20, colour, brush.Chance(45));
        }
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 803);
        const float Top = 780;
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, C(0x8A4034), C(0x54283A), C(0x2A1626));
        brush.Band(Top, 10, Brush.Ink.WithAlpha(160));
        // Glowing cracks.
        for (var i = 0; i < 26; i++)
        {
            float x = i * 111 + brush.Roll(0, 60), y = brush.Roll(830, 1130);
            for (var part = 0; part < 4; part++)
            {
                // Each part starts where the last one ended and always heads right. The clamp
                // keeps the crack on the floor: four steps up from 830 could otherwise leave it at
                // the top.
                float toX = Math.Clamp(x + brush.Roll(24, 66), 0, Backdrop.Width), toY = Math.Clamp(y + brush.Roll(-16, 17), 820, 1180);
                brush.Stroke(x, y, toX, toY, 8, C(0x2C101C));
                // Only every third crack glows, and its thin line of fire lies on the wide dark
                // one, which stays visible as an edge.
                if (i % 3 == 0) brush.Stroke(x, y, toX, toY, 3, Fire);
                (x, y) = (toX, toY);
            }
        }
        for (var i = 0; i < 90; i++) brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(810, 1180), brush.Roll(4, 14), 4, C(0x2C1420).WithAlpha(130));
        brush.Glow(Middle, 850, 900, 130, Fire.WithAlpha(110));
        foreach (var x in (float[])[360, 2520]) brush.Glow(x, 940, 360, 90, Fire.WithAlpha(80));
    }

    static void Cage(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 804);
        // Posts with fires at the top, and chains between them.
        for (var x = PostStep / 2; x < Backdrop.Width; x += PostStep)
            foreach (var sag in (float[])[0, 54])
            {
                brush.Wire(Brush.Ink, 13, $"M{x} {734 + sag} Q{x + PostStep / 2} {804 + sag} {x + PostStep} {734 + sag}");
                brush.Wire(C(0x9C6A5A), 5, $"M{x} {734 + sag} Q{x + PostStep / 2} {804 + sag} {x + PostStep} {734 + sag}");
            }
        for (var x = PostStep / 2; x < Backdrop.Width; x += PostStep)
        {
            const float Top = 470;
            brush.Glow(x, Top - 30, 240, 220, Fire.WithAlpha(160));
            brush.Curve(Fire, 5, $"M{x - 38} {Top} C{x - 66} {Top - 64} {x - 20} {Top - 68} {x - 15} {Top - 120} C{x + 18} {Top - 84} {x + 18} {Top - 102} {x + 28} {Top - 84} C{x + 54} {Top - 54} {x + 48} {Top - 26} {x + 38} {Top} Z");
            brush.Curve(C(0xFFE08A), 0,
                $"M{x - 18} {Top} C{x - 30} {Top - 38} {x - 5} {Top - 40} {x} {Top - 68} C{x + 23} {Top - 35} {x + 25} {Top - 20} {x + 18} {Top} Z");
            brush.Box(x - 15, Top + 20, 30, 376, Iron, 6, 4);
            brush.Box(x - 15, Top + 20, 8, 376, C(0x8A5448), 0, 3);
            // The bowl covers the base of the flame and the top of the post, so the fire seems to
            // rise from inside it.
            brush.Shape(Rust, 6, x - 56, Top - 6, x + 56, Top - 6, x + 34, Top + 38, x - 34, Top + 38);
            brush.Box(x - 32, 846, 64, 20, Iron, 5, 4);
        }
    }

    static void Chains(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 805);
        foreach (var (x, length) in ((float, int)[])[(470, 5), (1090, 3), (1840, 4), (2430, 6)])
            for (var link = 0; link < length; link++)
            {
                var y = 214 + link * 32;
                // Even links are seen from the front: two sides of 22 joined by half circles, from
                // y - 10 to y + 32. Odd links are seen from the side as a plain bar. With a step
                // of 32 each bar overlaps the links above and below, so the chain has no breaks.
                if (link % 2 == 0) brush.Wire(C(0x120810), 9, $"M{x - 10} {y} v22 a10 10 0 0 0 20 0 v-22 a10 10 0 0 0 -20 0");
                else brush.Stroke(x, y - 4, x, y + 28, 9, C(0x120810));
            }
    }
}
