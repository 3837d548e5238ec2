/*
 * Draws the foreground of the three container scenes: burning drums and washing, small
 * loudspeakers, and the crowd before the stage. Homes, Alley and Concert pass HomeThings,
 * AlleyThings or StageThings to Layers, which runs it with its own Brush for the "fg" layer. Later
 * shapes cover earlier ones, so the order of calls is part of the picture.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

// Objects in front of the containers
static partial class Containers
{
    static void HomeThings(Brush brush)
    {
        foreach (var x in (float[])[220, 1010, 1870, 2660]) Barrel(brush, x, 868);
        Bulbs(brush);
        // Washing on a line.
        foreach (var x in (float[])[420, 2040])
        {
            brush.Wire(Ink, 5, $"M{x} 300 Q{x + 220} 346 {x + 440} 300");
            foreach (var (index, colour) in ((SKColor[])[Orange, C(0xE8F0F8), Pink, C(0x6CC8D8)]).Index())
            {
                // The two middle pieces hang 6 lower, because the line sags from 300 at its ends
                // to 323 halfway.
                float at = x + 60 + index * 88, y = 320 + (index is 1 or 2 ? 6 : 0);
                brush.Shape(colour, 4, at, y, at + 54, y, at + 66, y + 24, at + 50, y + 30, at + 50, y + 78, at + 4, y + 78, at + 4, y + 30, at - 12, y + 24);
            }
        }
    }

    static void AlleyThings(Brush brush)
    {
        foreach (var x in (float[])[560, 1360, 2320])
        {
            brush.Box(x - 60, 790, 120, 74, C(0x2C4464), 5, 6);
            Cone(brush, x - 24, 828, 25, Orange);
            Cone(brush, x + 30, 828, 16, Cyan);
            brush.Wire(Ink, 7, $"M{x + 60} 850 C{x + 160} 900 {x + 200} 830 {x + 320} 868");
        }
        Bulbs(brush);
    }

    static void StageThings(Brush brush)
    {
        // The heads of the front row, seen from behind.
        for (var x = 46f; x < Backdrop.Width - 46; x += brush.Roll(60, 92))
        {
            // Only heads within 640 of the middle can be left out, which thins the crowd before
            // the stage. The step in the loop header still runs after continue, so a gap is left.
            if (Math.Abs(x - Middle) < 640 && brush.Chance(35)) continue;
            float head = 742 + brush.Roll(0, 20), size = 25;
            var colour = C(0x0C2034);
            brush.Fan(x, head, size, colour, Brush.Mix(colour, Cyan, .5f), 840);
            if (brush.Chance(24)) brush.Glow(x + 41, head - 48, 30, 30, brush.Pick(Cyan, Orange, Pink));
        }
        // The rail covers 836 to 850 and comes after the heads, so it hides the edge at 840 where
        // they end.
        brush.Band(836, 14, C(0x5C88A0), 5);
        for (var x = 60; x < Backdrop.Width; x += 180) brush.Box(x, 842, 12, 40, C(0x3C607C), 5, 3);
    }

    static void Bulbs(Brush brush)
    {
        for (var span = 0; span < 3; span++)
        {
            var x = span * 960f;
            brush.Wire(Ink, 6, $"M{x} 236 Q{x + 480} 300 {x + 960} 236");
            for (var bulb = 1; bulb < 9; bulb++)
            {
                // Follows the wire: a quadratic curve from 236 with its control point at 300 has
                // the height 236 + 128 * way * (1 - way). Starting at 250 hangs each bulb 14
                // lower. Change both together.
                float way = bulb / 9f, y = 250 + 128 * way * (1 - way);
                brush.Glow(x + 960 * way, y, 40, 40, (bulb % 2 == 0 ? Orange : Cyan).WithAlpha(190));
                brush.Oval(x + 960 * way, y, 8, 10, C(0xF4FCFF));
            }
        }
    }

    /// <summary>A drum with a fire in it.</summary>
    static void Barrel(Brush brush, float x, float foot)
    {
        brush.Glow(x, foot - 120, 190, 170, Orange.WithAlpha(130));
        brush.Curve(Orange, 5, $"M{x - 34} {foot - 96} C{x - 56} {foot - 150} {x - 20} {foot - 150} {x - 16} {foot - 184} C{x + 8} {foot - 160} {x + 12} {foot - 176} {x + 22} {foot - 160} C{x + 46} {foot - 140} {x + 40} {foot - 118} {x + 34} {foot - 96} Z");
        brush.Curve(Gold, 0, $"M{x - 18} {foot - 96} C{x - 28} {foot - 126} {x - 6} {foot - 130} {x - 2} {foot - 150} C{x + 20} {foot - 126} {x + 24} {foot - 116} {x + 18} {foot - 96} Z");
        // The drum starts at foot - 100 and the flames end at foot - 96, so drawing it after them
        // hides their flat base.
        brush.Box(x - 40, foot - 100, 80, 100, C(0x2C5C74), 5, 8);
        brush.Box(x - 40, foot - 100, 16, 100, C(0x6CA8B8), 0, 6);
        foreach (var y in (float[])[72, 36]) brush.Box(x - 40, foot - y, 80, 7, C(0x16384C));
        brush.Glow(x, foot + 20, 200, 34, Orange.WithAlpha(110));
    }
}
