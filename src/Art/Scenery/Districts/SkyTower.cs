/*
 * Paints a glass hall above the clouds as a stack of backdrop layers. Layers pairs each layer name
 * with a painting method and puts the drone between Clouds and Glass. Each painter opens its own
 * Brush on the canvas it is given and disposes of it at the end. They fit together through shared
 * numbers: Bay spaces both the panes and their reflections, and Sill is where the panes end. Since
 * y grows downwards, a smaller y is higher, and later calls cover earlier ones.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The hall on the top floor, with windows from floor to ceiling, above the clouds.</summary>
static class SkyTower
{
    const float Middle = Backdrop.Width / 2f, Bay = Backdrop.Width / 5f, Sill = 700;

    static readonly SKColor Night = C(0x081238), Sky = C(0x2450A8), Ice = C(0xBCE8FF), Steel = C(0x3C5498), Light = C(0x6CD8FF), Dark = C(0x101C48);

    /// <summary>
    /// The painters are handed over as delegates, so nothing is drawn here. The lamp repeats the
    /// hologram's centre by hand: its 496 must equal Y in Hologram, or the light leaves the rings.
    /// </summary>
    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("bg", Clouds), Passers.Drone, BackdropLayer.Centred("mg", Glass), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Hologram, new Lamp(Middle, 496, 290, 230, Light.WithAlpha(130), Lighting.Breath))];

    static void Clouds(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1201);
        brush.Fade(0, 0, Backdrop.Width, 740, Night, C(0x14307C), Sky, C(0x6C5CC0));
        // The light of the city under the clouds.
        brush.Glow(Middle, 640, Middle, 190, Pink.WithAlpha(120));
        for (var i = 0; i < 260; i++)
        {
            var size = brush.Chance(10) ? 3 : 1.6f;
            // Both alpha bounds must stay within 0 to 255, because the cast to byte would wrap a
            // larger value.
            brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 520), size, size, White.WithAlpha((byte)brush.Roll(60, 240)));
        }
        // A thin, large moon.
        brush.Glow(Middle + 576, 420, 300, 300, Ice.WithAlpha(120));
        // The two ends of the crescent lie 120 by 160 apart, so the chord is 200. The outer arc
        // takes the long way round with radius 108, and the second returns on the same side. Its
        // 94 is less than half the chord, so the SVG rule for arcs enlarges it to 100, which
        // leaves a sliver about 49 thick.
        brush.Curve(C(0xF4FCFF), 0, $"M{Middle + 600} 316 A108 108 0 1 1 {Middle + 480} 476 A94 94 0 1 0 {Middle + 600} 316 Z");
        // Only the highest roofs rise above the clouds.
        foreach (var (x, top, wide) in ((float, float, float)[])[(300, 470, 90), (560, 400, 70), (920, 520, 110), (1130, 450, 64), (1700, 500, 96), (2360, 380, 84), (2620, 500, 100)])
        {
            // The lowest roof, 520, gives a box down to 820. The clouds painted below fill 628 to
            // 840, so they hide the foot of each tower.
            brush.Box(x, top, wide, 300, C(0x1C3880));
            brush.Box(x, top, 7, 300, C(0x5C94E0));
            brush.Shape(C(0x1C3880), 0, x, top, x + wide / 2, top - 50, x + wide, top);
            brush.Stroke(x + wide / 2, top - 40, x + wide / 2, top - 110, 5, C(0x1C3880));
            brush.Glow(x + wide / 2, top - 110, 24, 24, C(0xFF4A5A));
            // The limit of wide - 12 keeps the last window inside the wall: at a width of 64 the
            // columns start at 14, 32 and 50, and the last ends at 58.
            for (var row = 0; row < 7; row++) for (var a = 14; a < wide - 12; a += 18) if (brush.Chance(55)) brush.Box(x + a, top + 18 + row * 26, 8, 12, Ice.WithAlpha(190));
        }
        for (var row = 0; row < 3; row++)
        {
            var colour = Brush.Mix(C(0x86A4EC), C(0xF0FAFF), row * .45f);
            for (var x = 90; x < Backdrop.Width - 60; x += 96)
            {
                // Half the width is at least 80 and the step is 96, so neighbouring puffs overlap
                // and leave no hole.
                float wide = brush.Roll(80, 120), high = brush.Roll(34, 58);
                // The paler oval goes first and 6 higher, so only a bright rim shows above the
                // second one.
                brush.Oval(x, 614 + row * 46, wide, high, Brush.Mix(colour, White, .55f));
                brush.Oval(x, 620 + row * 46, wide, high, colour);
            }
            brush.Band(628 + row * 46, 120, colour);
        }
    }

    static void Glass(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1202);
        for (var x = 0f; x < Backdrop.Width; x += Bay)
        {
            brush.Shape(White.WithAlpha(24), 0, x + 60, Sill, x + 230, 200, x + 320, 200, x + 150, Sill);
            brush.Shape(White.WithAlpha(18), 0, x + 190, Sill, x + 360, 200, x + 386, 200, x + 216, Sill);
        }
        brush.Fade(0, Sill, Backdrop.Width, 96, C(0x2C448C), Dark);
        brush.Band(Sill - 12, 16, Steel, 5);
        brush.Band(Sill + 44, 6, Light);
        brush.Band(Sill + 20, 56, Light.WithAlpha(30));
        // Slanted steel beams between the panes.
        for (var x = 0f; x < Backdrop.Width; x += Bay)
        {
            // Ink at 44 under steel at 32 leaves an outline of 6 on each side, so the wider stroke
            // must come first.
            foreach (var (width, colour) in ((float, SKColor)[])[(44, Brush.Ink), (32, Steel)])
            {
                brush.Stroke(x, Sill + 10, x + 84, 180, width, colour);
                // This mirrors the left beam: both lean 84 into the bay, so the pane narrows
                // towards the top.
                brush.Stroke(x + Bay, Sill + 10, x + Bay - 84, 180, width, colour);
            }
            brush.Stroke(x - 8, Sill, x + 76, 190, 5, Ice);
            brush.Stroke(x + Bay - 8, Sill, x + Bay - 92, 190, 5, Ice);
        }
        brush.Band(196, 62, Dark, 6);
        brush.Band(244, 8, Light);
        brush.Glow(Middle, 250, Middle, 60, Light.WithAlpha(60));
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1203);
        const float Top = 790;
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, C(0x6C94D8), C(0x34509C), C(0x141F54));
        brush.Band(Top, 10, Brush.Ink);
        // The windows are reflected in the polished floor.
        for (var x = Bay / 2; x < Backdrop.Width; x += Bay)
        {
            brush.Beam(x, Top + 10, 190, x - 40, 1090, 150, Ice.WithAlpha(64));
            brush.Beam(x - 60, Top + 10, 40, x - 90, 1060, 34, Ice.WithAlpha(60));
        }
        for (var x = 0; x < Backdrop.Width; x += 240) brush.Stroke(x, Top + 12, x - 60, Backdrop.Height - 8, 3, C(0x0C1440).WithAlpha(120));
        // The gaps grow from 88 to 140 towards the viewer, which gives the floor its depth.
        foreach (var y in (float[])[842, 930, 1070]) brush.Band(y, 3, C(0x0C1440).WithAlpha(120));
        // Lines of light in the floor.
        foreach (var (y, high) in ((float, float)[])[(866, 6), (1112, 10)])
        {
            // The halo reaches 8 beyond the line on both sides, here 858 to 880 around 866 to 872,
            // and is painted first so the line stays sharp.
            brush.Band(y - 8, high + 16, Light.WithAlpha(40));
            brush.Band(y, high, Light);
        }
        brush.Glow(Middle, 960, 520, 90, Light.WithAlpha(90));
    }

    static void Hologram(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1204);
        const float Y = 496;
        brush.Beam(Middle, 850, 70, Middle, 330, 250, Light.WithAlpha(110));
        brush.Glow(Middle, Y, 360, 260, Light.WithAlpha(110));
        foreach (var (radius, width) in ((float, float)[])[(142, 7), (122, 2.5f), (102, 2.5f)]) brush.Ring(Middle, Y, radius, width, Ice.WithAlpha(210));
        for (var tick = 0; tick < 24; tick++)
        {
            // A step of 15 degrees closes the circle after 24 ticks. Each third tick, at 45
            // degrees, reaches 176 instead of 162.
            var (sin, cos) = MathF.SinCos(tick * MathF.PI / 12);
            brush.Stroke(Middle + sin * 152, Y + cos * 152, Middle + sin * (tick % 3 == 0 ? 176 : 162), Y + cos * (tick % 3 == 0 ? 176 : 162), 5, Light);
        }
        // The tower itself, as light.
        foreach (var (dx, top, wide) in ((float, float, float)[])[(-50, 22, 100), (-36, -26, 72), (-20, -66, 40)])
        {
            // The height of 78 - top makes all three tiers end at Y + 78, and dx is minus half the
            // width, which centres them. The translucent boxes overlap, so the core is the
            // brightest.
            brush.Box(Middle + dx, Y + top, wide, 78 - top, Light.WithAlpha(120));
            brush.Box(Middle + dx, Y + top, wide, 5, Ice);
        }
        brush.Stroke(Middle, Y - 66, Middle, Y - 98, 5, Ice);
        for (var row = 0; row < 5; row++) brush.Box(Middle - 50, Y + 30 + row * 10, 100, 2, Ice.WithAlpha(140));
        brush.Box(Middle - 96, 846, 192, 22, Steel, 6, 8);
        brush.Box(Middle - 70, 838, 140, 12, Ice, 4, 5);
        foreach (var x in (float[])[300, 780, 2100, 2580])
        {
            brush.Box(x - 20, 700, 40, 160, C(0x24387C), 6, 8);
            brush.Box(x - 5, 716, 10, 120, Light, 0, 5);
            brush.Glow(x, 776, 90, 130, Light.WithAlpha(110));
        }
    }
}
