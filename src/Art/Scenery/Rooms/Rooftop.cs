/*
 * Paints a city night seen from a roof as four backdrop layers: the sky with a far skyline, the
 * nearer blocks, the roof floor with its low wall, and the objects standing on the roof. Each
 * layer method opens its own Brush and paints from back to front. Horizon ties Sky to City, and
 * Wall ties City, Floor and Things together, so moving either constant shifts things in several
 * layers at once. Tower, Sign and the methods for the roof objects draw one object each at the
 * position they are given.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>A roof high above the city at night, with the moon in the middle.</summary>
static class Rooftop
{
    /// <summary>The lower edge of the sky, and the upper edge of the wall around the roof.</summary>
    const float Horizon = 640, Wall = 806;

    static readonly SKColor Top = C(0x0C0926), High = C(0x2A1656), Low = C(0x7A2C78), Glow = C(0xF0705A), Roof = C(0x3A2F62);

    const float Middle = Backdrop.Width / 2f;

    public static BackdropLayer[] Layers() =>
        [BackdropLayer.Centred("bg", Sky), BackdropLayer.Centred("mg", City), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Things)];

    static void Sky(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 211);
        brush.Fade(0, 0, Backdrop.Width, Horizon + 40, Top, Top, High, Low, Glow);
        // The stars come before the moon and the clouds, which then cover those behind them.
        for (var i = 0; i < 220; i++)
        {
            var size = brush.Chance(12) ? 2.6f : 1.4f;
            brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 470), size, size, SKColors.White.WithAlpha((byte)brush.Roll(50, 210)));
        }
        brush.Glow(Middle, 420, 760, 560, C(0xFFB48A).WithAlpha(80));
        brush.Oval(Middle, 420, 262, 262, C(0xFFE9C2));
        // The brighter disc is 16 smaller and shifted 8 to the right and 8 up, so the darker one
        // shows as a rim that is widest at the lower left.
        brush.Oval(Middle + 8, 412, 246, 246, C(0xFFF3DA));
        // In this list x counts from Middle but y is a height on the canvas. Moving the moon down
        // therefore means changing every y here as well.
        foreach (var (x, y, size) in ((float, float, float)[])[(-120, 330, 42), (96, 300, 30), (150, 430, 46),
            (-60, 520, 34), (-170, 450, 24), (40, 560, 26), (30, 380, 20)])
        {
            brush.Oval(Middle + x, y, size, size * .9f, C(0xF2D6AC));
            brush.Oval(Middle + x + 4, y + 4, size * .8f, size * .7f, C(0xF7DFB8));
        }
        // Thin clouds, lit from below by the city.
        for (var i = 0; i < 11; i++)
        {
            // The height also sets the colour below: a cloud at 300 is pure Low, and one at 450 is
            // halfway to Glow, because it hangs closer to the city.
            float x = i * 262 + brush.Roll(0, 120), y = brush.Roll(300, 560), wide = brush.Roll(160, 330);
            for (var puff = 0; puff < 5; puff++)
                brush.Oval(x + puff * wide * .24f, y + puff % 2 * 8, wide * .26f, 12 + puff % 3 * 4, Brush.Mix(Low, Glow, (y - 300) / 300f).WithAlpha(120));
        }
        for (var row = 0; row < 3; row++)
            for (float x = -40; x < Backdrop.Width;)
            {
                // The upper limit falls from 250 to 204 and 158, so the nearer rows stay lower and
                // the far ones show above them. Within 320 of Middle, which is wider than the
                // moon's radius of 262, the height is capped at 96, 82 and 68.
                int wide = brush.Roll(46, 120), high = brush.Roll(70, 250 - row * 46);
                // Keeps the skyline low in front of the moon.
                if (Math.Abs(x + wide / 2 - Middle) < 320) high = Math.Min(high, 96 - row * 14);
                Tower(brush, x, Horizon + row * 16, wide, high, Brush.Mix(Brush.Mix(Low, Glow, .35f), Top, .3f + row * .22f), 24 + row * 8);
                // The gap can be negative, which lets towers overlap a little. The width is at
                // least 46, so x still grows and the loop ends.
                x += wide + brush.Roll(-6, 16);
            }
    }

    /// <summary>
    /// Draws one far building that stands on foot. The lights value is the chance that a window is
    /// lit, and the body runs 40 below foot so that no sky shows under it.
    /// </summary>
    static void Tower(Brush brush, float x, float foot, float wide, float high, SKColor wall, int lights)
    {
        brush.Box(x, foot - high, wide, high + 40, wall);
        brush.Box(x, foot - high, 5, high + 40, Brush.Mix(wall, Glow, .3f));
        // Only towers above 150 get a spire, a mast and a red light. The cap in front of the moon
        // is 96, so no spire rises into it there.
        if (high > 150 && brush.Chance(60))
        {
            brush.Shape(wall, 0, x + wide * .2f, foot - high, x + wide * .5f, foot - high - 46, x + wide * .8f, foot - high);
            brush.Stroke(x + wide / 2, foot - high - 40, x + wide / 2, foot - high - 92, 3, wall);
            brush.Glow(x + wide / 2, foot - high - 92, 13, 13, C(0xFF3A4A).WithAlpha(230));
        }
        for (float a = 9; a < wide - 8; a += 13)
            for (float b = 12; b < high; b += 18)
                if (brush.Chance(lights)) brush.Box(x + a, foot - high + b, 6, 9, brush.Pick(Warm, Warm, C(0xF08A4B), Cold).WithAlpha(190));
    }

    /// <summary>Blocks between the horizon and the roof. Nearer rows are larger and darker, and their roofs are visible.</summary>
    static void City(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 212);
        for (var row = 0; row < 5; row++)
        {
            // Runs from 0 for the farthest row to 1 for the nearest, and scales sizes, spacing and
            // darkness below.
            var near = row / 4f;
            // Squaring crowds the far rows together at the horizon: the five streets lie at about
            // 674, 683, 712, 758 and 824. The last one is below the top of the roof wall.
            var street = Horizon + 34 + near * near * 150;
            brush.Fade(0, street - 8, Backdrop.Width, 60, Glow.WithAlpha((byte)(150 - row * 24)), Low.WithAlpha(0));
            for (float x = -60; x < Backdrop.Width;)
            {
                float wide = brush.Roll(70, 130) * (1 + near * 1.3f), high = brush.Roll(40, 120) * (1 + near * .7f), depth = 9 + 18 * near;
                var wall = Brush.Mix(brush.Pick(C(0x5A3478), C(0x3E3A80), C(0x6A3264), C(0x47306E)), Top, .12f + near * .34f);
                var top = street + 44 + 26 * near - high;
                // The visible roof is a slanted strip above the front wall. Its back edge is drawn
                // in by depth on the left but only by .4 of it on the right, which makes the block
                // look turned.
                brush.Shape(Brush.Mix(wall, Cold, .24f), 2.5f, x + depth, top - depth, x + wide - depth * .4f, top - depth, x + wide, top, x, top);
                // The wall runs 90 past its nominal height, so that its foot is hidden by the next
                // row or by the roof layer and not seen floating.
                brush.Box(x, top, wide, high + 90, wall, 2.5f);
                brush.Box(x, top, 5 + 4 * near, high + 90, Brush.Mix(wall, Glow, .32f));
                float pane = 7 + 6 * near;
                for (var a = pane * 1.6f; a < wide - pane * 1.5f; a += pane * 2.1f)
                    for (var b = pane; b < high + 60; b += pane * 2.5f)
                        if (brush.Chance(52)) brush.Box(x + a, top + b, pane, pane * 1.35f, brush.Pick(Warm, Warm, C(0xFF9A5A), Cold, C(0xFFE6B0)).WithAlpha(230));
                // Signs appear only from the third row on. Their height above the roof grows with
                // near, so that the legs end on the roof strip: in the nearest row the sign is 67
                // above top, and legs of about 42 end 25 above it, within the depth of 27.
                if (row > 1 && brush.Chance(26)) Sign(brush, x + wide / 2, top - depth - 20 * (1 + near), 17 + 15 * near, wide * .9f);
                x += wide + brush.Roll(6, 26);
            }
        }
        brush.Fade(0, Wall - 90, Backdrop.Width, 96, Low.WithAlpha(0), Top.WithAlpha(150));
    }

    /// <summary>
    /// Draws a neon sign centred on x and y. One picked colour tints the board, the letters and the
    /// glow, and widest limits it all: the board takes .92 of it and the lettering gets .8. The
    /// legs come first, so the board hides their upper part.
    /// </summary>
    static void Sign(Brush brush, float x, float y, float size, float widest)
    {
        var tube = brush.Pick(Pink, Mint, Gold, Cold);
        brush.Stroke(x - widest * .3f, y, x - widest * .3f, y + size * 1.3f, 3, Brush.Ink);
        brush.Stroke(x + widest * .3f, y, x + widest * .3f, y + size * 1.3f, 3, Brush.Ink);
        brush.Box(x - widest * .46f, y - size * .72f, widest * .92f, size * 1.44f, Brush.Mix(tube, Brush.Ink, .8f), 2.5f, 3);
        brush.Neon(brush.Pick("HOTEL", "RADIO 9", "KO COLA", "CASINO", "ARENA", "RAMEN"), x, y, size, tube, widest * .8f, true);
        brush.Glow(x, y, widest * .7f, size * 2, tube.WithAlpha(60));
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 213);
        // The wall around the roof with its bright upper edge.
        brush.Box(0, Wall - 8, Backdrop.Width, 100, Brush.Ink);
        // The bright top is 26 high and the face starts at Wall + 30, so 4 of the ink behind them
        // stays visible as a dark joint.
        brush.Fade(0, Wall, Backdrop.Width, 26, C(0xB88AC0), C(0x7A5AA0));
        brush.Fade(0, Wall + 30, Backdrop.Width, 60, C(0x4A3A78), C(0x30264F));
        for (var x = 0; x < Backdrop.Width; x += 144)
        {
            brush.Box(x, Wall - 2, 4, 28, Brush.Ink.WithAlpha(150));
            brush.Box(x + 60, Wall + 32, 3, 58, Brush.Ink.WithAlpha(90));
        }
        float top = Wall + 92, deep = Backdrop.Height - top;
        brush.Fade(0, top, Backdrop.Width, deep, Brush.Mix(Roof, Glow, .14f), Roof, Brush.Mix(Roof, Brush.Ink, .5f));
        brush.Box(0, top, Backdrop.Width, 12, Brush.Ink.WithAlpha(130));
        // Sheets of roofing, with seams in perspective.
        for (var i = -7; i <= 7; i++) brush.Stroke(Middle + i * 146, top, Middle + i * 204, Backdrop.Height, 3, Brush.Ink.WithAlpha(90));
        // The distances grow from 56 to 82 and 108, which makes the roof seem to come toward the
        // viewer.
        foreach (var y in (float[])[top + 56, top + 138, top + 246]) brush.Box(0, y, Backdrop.Width, 3, Brush.Ink.WithAlpha(90));
        for (var i = 0; i < 500; i++)
            brush.Box(brush.Roll(0, Backdrop.Width), brush.Roll((int)top + 16, Backdrop.Height), brush.Roll(3, 12),
                2, brush.Chance(50) ? SKColors.White.WithAlpha(20) : Brush.Ink.WithAlpha(70));
        brush.Glow(Middle, top + 150, 900, 130, C(0xFFD8A8).WithAlpha(64));
        // The puddles have fixed positions on the canvas and do not follow Middle or Wall. Each is
        // built from a dark rim, a lighter surface, a warm reflection and a thin highlight.
        foreach (var (x, y, wide) in ((float, float, float)[])[(830, 1100, 190), (1910, 1140, 230), (2620, 1060, 150), (250, 1130, 210)])
        {
            brush.Oval(x, y, wide, wide * .15f, C(0x241B48));
            brush.Oval(x + 8, y + 3, wide * .9f, wide * .12f, C(0x5A3478));
            brush.Oval(x + wide * .2f, y + 4, wide * .45f, wide * .06f, C(0xE89A8A).WithAlpha(150));
            brush.Stroke(x - wide * .5f, y - 4, x - wide * .1f, y - 7, 3, SKColors.White.WithAlpha(110));
        }
        // Darkens the lower edge, where the buttons are.
        brush.Fade(0, 1030, Backdrop.Width, Backdrop.Height - 1030, Top.WithAlpha(0), Top.WithAlpha(170), Top);
    }

    static void Things(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 214);
        // The billboard and the first vents are placed from the left edge, and the other objects
        // from Middle. The vents come later, so they stand in front of the billboard.
        Billboard(brush, 240);
        Vents(brush, 400);
        Tank(brush, Middle - 800);
        Door(brush, Middle + 800);
        Vents(brush, Middle + 1000);
        // Strings of bulbs between the poles.
        float[] poles = [Middle - 960, Middle - 480, Middle + 480, Middle + 960];
        foreach (var pole in poles)
        {
            brush.Box(pole - 6, Wall - 250, 12, 260, C(0x2A2348), 5, 3);
            brush.Oval(pole, Wall - 254, 9, 9, Gold);
        }
        // The last string runs to the first pole's position one full backdrop width further on, so
        // it leaves the picture at the right edge. The second one spans 960 across the middle,
        // twice as far as the others between poles.
        for (var i = 0; i < 4; i++) Bulbs(brush, poles[i], i < 3 ? poles[i + 1] : poles[0] + Backdrop.Width, Wall - 246);
    }

    /// <summary>
    /// Hangs one string of bulbs between two points at the same height.
    /// </summary>
    static void Bulbs(Brush brush, float from, float to, float y)
    {
        var sag = (to - from) * .1f;
        // A parabola that is 0 at both ends and reaches the full sag in the middle, since 4 * .5 *
        // .5 is 1. A span of 480 hangs 48 deep and one of 960 hangs 96.
        SKPoint At(float share) => new(from + (to - from) * share, y + 4 * sag * share * (1 - share));
        for (var i = 0; i < 24; i++) brush.Stroke(At(i / 24f).X, At(i / 24f).Y, At((i + 1) / 24f).X, At((i + 1) / 24f).Y, 5, Brush.Ink);
        var count = (int)((to - from) / 78);
        // Starts at 1 and stops before count, so no bulb sits on a pole. A span of 480 gives a
        // count of 6 and five bulbs, and 960 gives 12 and eleven.
        for (var i = 1; i < count; i++)
        {
            var (x, hang) = (At(i / (float)count).X, At(i / (float)count).Y);
            var light = brush.Pick(Warm, Warm, Pink, Mint);
            brush.Glow(x, hang + 15, 42, 42, light.WithAlpha(190));
            brush.Oval(x, hang + 13, 10, 12, Brush.Ink);
            brush.Oval(x, hang + 13, 7, 9, Brush.Mix(light, SKColors.White, .6f));
        }
    }

    /// <summary>
    /// Draws a water tank on legs, with x as its middle. The broad ink strokes under the narrow
    /// ones give the legs their outline.
    /// </summary>
    static void Tank(Brush brush, float x)
    {
        var wood = C(0x7A4A5C);
        foreach (var leg in (float[])[x - 76, x + 76])
        {
            brush.Stroke(leg, Wall - 140, leg, Wall + 100, 20, Brush.Ink);
            brush.Stroke(leg, Wall - 140, leg, Wall + 100, 9, C(0x5A4E8A));
        }
        brush.Stroke(x - 76, Wall - 60, x + 76, Wall + 60, 9, Brush.Ink);
        brush.Stroke(x + 76, Wall - 60, x - 76, Wall + 60, 9, Brush.Ink);
        // The barrel ends 6 below the top of the legs and is painted after them, so it covers the
        // joint. Staves, shade and hoops follow, and the roof comes last to hide their upper ends.
        brush.Box(x - 110, Wall - 360, 220, 226, wood, 6, 8);
        for (var i = 0; i < 8; i++) brush.Box(x - 110 + i * 28, Wall - 360, 3, 226, Brush.Ink.WithAlpha(110));
        brush.Box(x + 60, Wall - 360, 50, 226, Brush.Ink.WithAlpha(90), 0, 8);
        brush.Box(x - 110, Wall - 360, 14, 226, C(0xD88A8A).WithAlpha(170), 0, 6);
        foreach (var hoop in (float[])[Wall - 316, Wall - 190]) brush.Box(x - 114, hoop, 228, 11, C(0x3A3058), 3);
        brush.Shape(C(0x4A3A6C), 6, x - 126, Wall - 360, x, Wall - 446, x + 126, Wall - 360);
        brush.Shape(C(0x8A6A9C), 0, x - 112, Wall - 364, x, Wall - 438, x - 30, Wall - 364);
        brush.Word("DORVANE", x, Wall - 252, 50, C(0xFFE0B0).WithAlpha(220), 190, true);
    }

    /// <summary>
    /// Draws the hut with the door to the stairs. The hut and the door both end at Wall + 100,
    /// slightly below the line where the roof floor begins, so they stand on it.
    /// </summary>
    static void Door(Brush brush, float x)
    {
        var wall = C(0x4A3A72);
        brush.Box(x - 130, Wall - 210, 260, 310, wall, 6, 4);
        brush.Box(x - 130, Wall - 210, 18, 310, Brush.Mix(wall, Glow, .4f));
        brush.Box(x + 70, Wall - 210, 60, 310, Brush.Ink.WithAlpha(80));
        brush.Box(x - 146, Wall - 232, 292, 28, C(0x6A548C), 6, 4);
        brush.Box(x - 56, Wall - 116, 112, 216, C(0x8A3450), 6, 3);
        brush.Fade(x - 40, Wall - 96, 80, 62, C(0xFFE8B0), C(0xF08A4B));
        brush.Oval(x + 40, Wall + 8, 6, 6, Gold);
        brush.Neon("EXIT", x, Wall - 160, 44, Mint, 120);
        brush.Glow(x, Wall - 150, 150, 70, Mint.WithAlpha(70));
    }

    static void Vents(Brush brush, float x)
    {
        foreach (var (dx, size) in ((float, float)[])[(0, 120), (134, 96)])
        {
            // Subtracting size from a common base of Wall + 96 makes both boxes stand on the same
            // line, although one is 120 high and the other 96.
            brush.Box(x + dx, Wall + 96 - size, size, size, C(0x6F6A98), 6, 5);
            brush.Box(x + dx, Wall + 96 - size, size, 10, C(0xA8A2CC), 0, 4);
            brush.Oval(x + dx + size / 2, Wall + 100 - size / 2, size * .36f, size * .36f, Brush.Ink);
            for (var blade = 0; blade < 3; blade++)
            {
                // The angle is in radians. A step of 2.1 is close to a third of a turn, so the
                // three blades are spread evenly, and .4 tilts them all.
                var (sin, cos) = MathF.SinCos(blade * 2.1f + .4f);
                brush.Stroke(x + dx + size / 2, Wall + 100 - size / 2, x + dx + size / 2 + cos * size * .28f,
                    Wall + 100 - size / 2 + sin * size * .28f, size * .14f, C(0x8E88B4));
            }
        }
    }

    /// <summary>
    /// Draws the billboard from back to front. The legs start 6 above the board's lower edge, so
    /// the board covers their ends.
    /// </summary>
    static void Billboard(Brush brush, float x)
    {
        foreach (var leg in (float[])[x - 150, x, x + 150]) brush.Stroke(leg, Wall - 150, leg, Wall + 90, 16, Brush.Ink);
        brush.Box(x - 210, Wall - 380, 420, 236, C(0x7A1E4C), 7, 6);
        brush.Shape(C(0xE0447A), 0, x - 210, Wall - 380, x + 20, Wall - 380, x - 90, Wall - 144, x - 210, Wall - 144);
        brush.Word("FIGHT", x - 10, Wall - 312, 104, SKColors.White, 380, true);
        brush.Word("TONIGHT", x + 10, Wall - 214, 82, Gold, 380, true);
        // The lamps come last, so that their glow also falls on the letters.
        for (var lamp = -1; lamp <= 1; lamp++) brush.Glow(x + lamp * 130, Wall - 372, 90, 120, C(0xFFF0C0).WithAlpha(110));
    }
}
