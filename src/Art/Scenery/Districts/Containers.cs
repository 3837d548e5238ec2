/*
 * Builds the backdrops for three scenes in one district of stacked containers. Homes, Alley and
 * Concert each choose a back wall, a foreground, a seed and lamps, and Layers turns these into
 * four layers. Sky and Ground serve all three scenes, but with other seeds, while Yard, Speakers
 * and Stage paint the walls on top of what Stacks puts up. Drawing happens later, when a layer
 * calls its delegate with a canvas and With wraps that canvas in a Brush. Positions of signs are
 * repeated in the lamps, so the two must move together.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>District 99, where people live in stacked containers and play loud music.</summary>
static partial class Containers
{
    /// <summary>
    /// High is both the height of one container and the step between levels in Stacks, so
    /// containers stack without gaps.
    /// </summary>
    const float Middle = Backdrop.Width / 2f, High = 150;

    static readonly SKColor Night = C(0x06182C), Teal = C(0x0F4A5C), Haze = C(0x2CA0A8), Ink = Brush.Ink;
    /// <summary>
    /// Stacks picks from the whole array, but Yard takes entries 0 and 2 by position, so a new
    /// order recolours the two containers under the sign.
    /// </summary>
    static readonly SKColor[] Paints = [C(0x1F7C94), C(0xC85A34), C(0x35509C), C(0xA8325C), C(0x2C8C74), C(0xC8923C)];

    /// <summary>Homes around a neon sign.</summary>
    public static BackdropLayer[] Homes() => Layers(Yard, HomeThings, 601, new Lamp(Middle, 484, 430, 250, Cyan.WithAlpha(110), Lighting.Tube));

    /// <summary>The alley where loudspeakers are built.</summary>
    public static BackdropLayer[] Alley() =>
        Layers(Speakers, AlleyThings, 602, new Lamp(Middle, 464, 380, 170, Orange.WithAlpha(120), Lighting.Beat),
            new Lamp(Middle - 860, 460, 280, 130, Cyan.WithAlpha(120), Lighting.Beat), new Lamp(Middle + 860, 460, 280, 130, Pink.WithAlpha(120), Lighting.Beat));

    /// <summary>The concert stage.</summary>
    public static BackdropLayer[] Concert() =>
        Layers(Stage, StageThings, 603,
            from side in (int[])[-1, 0, 1] select new Lamp(Middle + side * 470, 470, 330, 260, (side == 0 ? Pink : Cyan).WithAlpha(120), Lighting.Beat));

    /// <summary>
    /// The offsets 0, 10, 20 and 30 give each layer its own seed: 601 leads to 601, 611, 621 and
    /// 631. Base seeds that lie 10, 20 or 30 apart would share one. The lamps belong to the "mg"
    /// layer alone, and params takes both separate lamps and the query in Concert.
    /// </summary>
    static BackdropLayer[] Layers(Action<Brush> back, Action<Brush> things, int seed, params IEnumerable<Lamp> lamps) =>
    [
        BackdropLayer.Centred("bg", canvas => With(canvas, seed, Sky)),
        BackdropLayer.Centred("mg", canvas => With(canvas, seed + 10, back), lamps),
        BackdropLayer.Centred("road", canvas => With(canvas, seed + 20, Ground)),
        BackdropLayer.Centred("fg", canvas => With(canvas, seed + 30, things)),
    ];

    static void With(SKCanvas canvas, int seed, Action<Brush> draw)
    {
        // The brush is disposed as soon as draw returns, so a drawing method must not keep it for
        // later.
        using var brush = new Brush(canvas, seed);
        draw(brush);
    }

    static void Sky(Brush brush)
    {
        brush.Fade(0, 0, Backdrop.Width, 770, Night, Teal, Haze);
        for (var i = 0; i < 120; i++) brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 400), 1.6f, 1.6f, White.WithAlpha((byte)brush.Roll(50, 180)));
        // Searchlights, and the cranes of the harbour.
        foreach (var x in (float[])[760, 1560, 2200]) brush.Beam(x, 740, 8, x + brush.Roll(-260, 260), 60, 90, Cyan.WithAlpha(90));
        brush.Skyline(770, 140, 360, C(0x0F4054), C(0x2C8090), 24, Cyan, Cold, Warm);
        // The side is the direction of the long arm. For the crane at 1180 with side -1, the arm
        // reaches left to 860, the short end right to 1270, and the hook line hangs at 930.
        foreach (var (x, side) in ((float, int)[])[(520, 1), (1180, -1), (2120, 1)])
        {
            brush.Stroke(x, 760, x, 270, 16, C(0x0A2C40));
            brush.Stroke(x - side * 90, 300, x + side * 320, 300, 13, C(0x0A2C40));
            brush.Stroke(x, 240, x + side * 300, 300, 5, C(0x0A2C40));
            brush.Stroke(x, 240, x - side * 80, 300, 5, C(0x0A2C40));
            brush.Stroke(x + side * 250, 300, x + side * 250, 420, 3, C(0x0A2C40));
            brush.Glow(x, 240, 16, 16, C(0xFF3A4A));
        }
    }

    /// <summary>A container with ribs. An inhabited one has windows and light.</summary>
    static void Box(Brush brush, float x, float foot, float wide, SKColor paint, bool isHome)
    {
        // The foot is the bottom edge, and everything else is measured from the top, 150 higher.
        // The body keeps 3 clear on each side, so neighbours show a narrow gap.
        var top = foot - High;
        brush.Box(x + 3, top + 3, wide - 6, High - 6, paint, 5, 3);
        for (var rib = 18f; rib < wide - 14; rib += 22) brush.Box(x + rib, top + 18, 7, High - 36, Brush.Mix(paint, Ink, .28f));
        brush.Box(x + 3, top + 3, wide - 6, 10, Brush.Mix(paint, White, .3f));
        brush.Box(x + 3, foot - 16, wide - 6, 13, Brush.Mix(paint, Ink, .45f));
        // The corner posts come after the ribs and cover those that run into them. With a width of
        // 300 the last rib starts at 282, and the right post spans 281 to 297.
        foreach (var corner in (float[])[x + 3, x + wide - 19]) brush.Box(corner, top + 3, 16, High - 6, Brush.Mix(paint, Ink, .35f));
        // A closed container stops here, before any of the random choices for window, light and
        // person.
        if (!isHome) return;
        // Warm fills two of the four places, so that it comes up more often than the others.
        var glass = brush.Pick(Warm, Warm, C(0xFFB870), Cyan);
        float window = x + wide * .2f, room = wide * .6f;
        brush.Box(window, top + 36, room, 74, Brush.Mix(paint, Ink, .6f), 5, 4);
        brush.Fade(window + 6, top + 42, room - 12, 62, Brush.Mix(glass, White, .4f), glass);
        if (brush.Chance(50))
        {
            // The clip is the same rectangle as the glass, so the person can't stick out over the
            // frame. Restore must follow, or the bars, the glow and all later drawing would be cut
            // to this window too.
            brush.Canvas.Save();
            brush.Canvas.ClipRect(SKRect.Create(window + 6, top + 42, room - 12, 62));
            brush.Person(window + room * .6f, top + 74, 16, Brush.Mix(paint, Ink, .6f));
            brush.Canvas.Restore();
        }
        // Three bars at the quarters of the window, drawn after the person so that they stand in
        // front.
        for (var bar = 1; bar < 4; bar++) brush.Box(window + room * bar / 4 - 2, top + 42, 5, 62, Brush.Mix(paint, Ink, .6f));
        brush.Glow(x + wide / 2, top + 74, wide * .5f, 90, glass.WithAlpha(50));
    }

    /// <summary>Stacks of containers from edge to edge. They are lower in the middle, or leave it free.</summary>
    static void Stacks(Brush brush, int lowest, int highest, float free)
    {
        foreach (var (x, wide) in brush.Lots(270, 350))
        {
            // Tests the centre of the stack, so one just outside the gap can still reach into it
            // by half its width. With 0 nothing is skipped, since a distance is never below 0.
            if (Math.Abs(x + wide / 2 - Middle) < free) continue;
            // The upper bound of Roll is left out of the draw, hence the + 1: 3 and 4 give three
            // or four levels.
            var levels = brush.Roll(lowest, highest + 1);
            // Each level rises by High from the ground. Level 0 is always closed, because the test
            // for level comes before the one for chance.
            for (var level = 0; level < levels; level++)
                Box(brush, x, Backdrop.Pavement + 20 - level * High, wide, Paints[brush.Roll(0, Paints.Length)], level > 0 && brush.Chance(75));
        }
    }

    /// <summary>Mist in front of the wall, which keeps the background behind the fighters quiet.</summary>
    static void Mist(Brush brush) => brush.Fade(0, 560, Backdrop.Width, 200, Teal.WithAlpha(0), C(0x12384C).WithAlpha(190));

    static void Yard(Brush brush)
    {
        Stacks(brush, 3, 4, 300);
        // Two closed containers meet at the middle and fill the gap that Stacks left there, as a
        // base behind the sign.
        Box(brush, Middle - 330, Backdrop.Pavement + 20, 330, Paints[0], false);
        Box(brush, Middle, Backdrop.Pavement + 20, 330, Paints[2], false);
        Mist(brush);
        // The sign comes after the mist, which would dull it. Its centre, 484, is also the centre
        // of the lamp in Homes.
        Sign(brush, Middle, 484);
    }

    static void Sign(Brush brush, float x, float y)
    {
        foreach (var side in (int[])[-1, 1])
        {
            // The legs start at y + 60, behind the panel that is drawn later and reaches down to y
            // + 104. The thin stroke over the wide one leaves a dark outline.
            brush.Stroke(x + side * 150, y + 60, x + side * 190, 612, 16, Ink);
            brush.Stroke(x + side * 150, y + 60, x + side * 190, 612, 7, C(0x3C6C80));
        }
        brush.Glow(x, y, 560, 360, Cyan.WithAlpha(110));
        brush.Box(x - 224, y - 108, 448, 212, C(0x082438), 8, 20);
        brush.Box(x - 212, y - 96, 424, 188, C(0x0F3C50), 0, 14);
        // The arrows on both sides point in at the number, starting 186 from the centre and moving
        // 22 closer each time.
        brush.Neon("99", x, y - 6, 232, Cyan, slanted: true);
        foreach (var side in (int[])[-1, 1])
            for (var bolt = 0; bolt < 3; bolt++) brush.Neon(side < 0 ? "›" : "‹", x + side * (186 - bolt * 22), y - 10, 90, Orange);
    }

    static void Speakers(Brush brush)
    {
        Stacks(brush, 2, 4, 0);
        // A wall of loudspeakers of all sizes, up to the second container.
        foreach (var (x, wide) in brush.Lots(150, 260))
        {
            float high = brush.Roll(230, 330), top = Backdrop.Pavement + 20 - high;
            // A skipped lot leaves a gap through which the containers behind can be seen.
            if (brush.Chance(28)) continue;
            var cabinet = brush.Pick(C(0x18304C), C(0x242450), C(0x143C4C));
            brush.Box(x + 5, top, wide - 10, high, cabinet, 6, 8);
            brush.Box(x + 5, top, wide - 10, 10, Brush.Mix(cabinet, Cyan, .5f), 0, 6);
            // The tighter of the two limits wins, so the large cone fits narrow and low cabinets
            // alike. A cabinet 200 wide and 300 high gives min(72, 90) = 72. The small cone has
            // half that radius and sits 46% down the space left over, about 72 below the top.
            var size = Math.Min(wide * .36f, high * .3f);
            Cone(brush, x + wide / 2, top + high - size - 22, size, C(0x3C5C80));
            Cone(brush, x + wide / 2, top + (high - size * 2) * .46f, size * .5f, brush.Pick(Orange, Cyan, Pink));
        }
        Mist(brush);
        brush.Box(Middle - 270, 402, 540, 128, C(0x08142C), 7, 10);
        brush.Neon("LOUDER", Middle, 464, 126, Orange, slanted: true);
        // The panels are centred 860 to each side at a height of 460, where Alley places its cyan
        // and pink lamps.
        foreach (var (side, words, light) in ((int, string, SKColor)[])[(-1, "BASS IS FREE", Cyan), (1, "AMPS & TAPES", Pink)])
        {
            brush.Box(Middle + side * 860 - 200, 414, 400, 92, C(0x08142C), 6, 8);
            brush.Neon(words, Middle + side * 860, 460, 66, light, 360, true);
        }
    }

    static void Cone(Brush brush, float x, float y, float size, SKColor light)
    {
        // Discs go from large to small, each covering the middle of the last. The light colour
        // stays visible only as a rim one tenth of the size wide, 4.4 for a size of 44.
        brush.Oval(x, y, size + 6, size + 6, Ink);
        brush.Oval(x, y, size, size, light);
        brush.Oval(x, y, size * .9f, size * .9f, C(0x2C4464));
        brush.Oval(x, y, size * .66f, size * .66f, C(0x16283F));
        brush.Oval(x, y, size * .3f, size * .3f, C(0x4C6C8C));
        brush.Oval(x - size * .08f, y - size * .08f, size * .12f, size * .12f, White.WithAlpha(190));
    }

    static void Stage(Brush brush)
    {
        // The free half-width of 620 matches the stage. Stacks that reach in from the side are
        // covered by the stage, which is drawn next.
        Stacks(brush, 3, 4, 620);
        float left = Middle - 620, right = Middle + 620;
        brush.Fade(left, 240, right - left, 520, C(0x082036), C(0x1C2C64), C(0x6C2C74));
        // The screen behind the band, with a bar for each frequency.
        brush.Box(Middle - 380, 290, 760, 300, C(0x08142C), 8, 8);
        brush.Fade(Middle - 368, 302, 736, 276, C(0x0F5C78), C(0x2C2C7C), C(0xB0347C));
        for (var bar = 0; bar < 23; bar++)
        {
            // The two sines give an uneven but fixed pattern, with heights from 40 to 230, so the
            // bars stay inside the screen. They run from 352 left of the middle to 352 right of
            // it.
            float high = 40 + 190 * MathF.Abs(MathF.Sin(bar * 1.7f) * MathF.Sin(bar * .27f + .3f)), x = Middle - 352 + bar * 31;
            brush.Fade(x, 566 - high, 22, high, C(0xA8FFF0), Cyan, Pink);
        }
        brush.Box(Middle - 236, 362, 472, 124, C(0x08142C).WithAlpha(190), 0, 14);
        brush.Neon("99 LIVE", Middle, 424, 120, C(0xFF8AD0), slanted: true);
        foreach (var side in (int[])[-1, 1])
            for (var box = 0; box < 3; box++)
            {
                float x = Middle + side * 500, y = 330 + box * 134;
                brush.Box(x - 88, y, 176, 126, C(0x16283F), 6, 8);
                Cone(brush, x - 34, y + 64, 44, Orange);
                Cone(brush, x + 46, y + 64, 26, Cyan);
            }
        // The lowest loudspeaker reaches 724, so the stage front, drawn later from 690, hides its
        // foot.
        brush.Box(left, 690, right - left, 72, C(0x10243C), 6);
        for (var x = left + 24; x < right; x += 48) brush.Glow(x, 700, 30, 22, Cyan.WithAlpha(190));
        foreach (var (index, x) in ((float[])[-440, -260, -90, 90, 260, 440]).Index())
            brush.Beam(Middle + x, 262, 14, Middle + x * 1.7f, 860, 110, (index % 2 == 0 ? Cyan : Pink).WithAlpha(100));
        // Drawn last, so that the bar hides where the beams start, at 262.
        brush.Box(left, 244, right - left, 22, C(0x3C5C7C), 6);
    }

    static void Ground(Brush brush)
    {
        // The same height as the foot of the lowest containers, so they stand on the edge of the
        // road.
        float top = Backdrop.Pavement + 20;
        brush.Floor(top, C(0x2C6478), C(0x10283F), Ink.WithAlpha(70), 240, 70);
        brush.Band(top, 10, Ink.WithAlpha(150));
        // Worn steel plates with a painted edge.
        for (var x = 0; x < Backdrop.Width; x += 60) brush.Shape(C(0xE8A03C).WithAlpha(200), 0, x, 846, x + 32, 846, x + 20, 866, x - 12, 866);
        for (var i = 0; i < 9; i++) brush.Glow(i * 320 + 160, 960 + i % 2 * 50, brush.Roll(150, 240), 70, (i % 2 == 0 ? Cyan : Orange).WithAlpha(56));
        // Marks are at most 30 long and start at least 30 before the right edge, so none runs past
        // it.
        for (var i = 0; i < 160; i++) brush.Box(brush.Roll(0, Backdrop.Width - 30), brush.Roll(880, 1180), brush.Roll(10, 30), 2, White.WithAlpha(20));
    }
}
