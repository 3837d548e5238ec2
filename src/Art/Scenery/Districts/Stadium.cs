/*
 * Paints a battle stadium at night in four layers: the crowd, a wall of advertising with the big
 * screen, the pitch, and the floodlights. Layers hands the painters over with nine camera flashes
 * as lamps. Each painter makes and disposes of its own Brush, and Boards lends its brush to
 * Screen. Wall joins the layers: the stairs end there, the boards start there, and the pitch
 * begins 96 below it.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The battle stadium: thousands of spectators under white light, and a big screen.</summary>
static class Stadium
{
    const float Middle = Backdrop.Width / 2f, Wall = 690;

    static readonly SKColor Night = C(0x0C0E3A), Stand = C(0x2A2C78), Seat = C(0x4448A4), Flood = C(0xF4F8FF), Grass = C(0x2F9C6C);

    /// <summary>
    /// The flashes look scattered but are fixed. Multiplication and remainder run from left to
    /// right, so flash 4 gives 332 % 260 = 72 and a y of 452. The remainder keeps y between 380 and
    /// 639, inside the tiers.
    /// </summary>
    public static BackdropLayer[] Layers() =>
        [BackdropLayer.Centred("bg", Stands, from flash in Enumerable.Range(0, 9) select new Lamp(150 + flash * 317, 380 + flash * 83 % 260, 46, 46, Flood, Lighting.Flash)),
            BackdropLayer.Centred("mg", Boards), BackdropLayer.Centred("road", Field), BackdropLayer.Centred("fg", Beams)];

    static void Stands(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 901);
        brush.Fade(0, 0, Backdrop.Width, 420, Night, C(0x24309C), C(0x5C78E0));
        // The edge of the roof, which curves from mast to mast.
        for (var bow = 0; bow < 3; bow++)
        {
            var x = bow * 960f;
            // A quadratic curve reaches only halfway to its control point, so the edge sags from
            // 214 to 266, not to 318. The shape runs on down to 420, behind the first tier at 316,
            // so no sky shows between them.
            brush.Curve(C(0x1A1C58), 7, $"M{x} 214 Q{x + 480} 318 {x + 960} 214 V420 H{x} Z");
            brush.Wire(C(0x9CB0FF), 6, $"M{x} 222 Q{x + 480} 326 {x + 960} 222");
        }
        // Tiers of seats. Nearer ones are lower and brighter.
        for (var tier = 0; tier < 3; tier++)
        {
            // The tiers start at 316, 442 and 568, and the last ends at 694, just below Wall, so
            // the boards overlap it.
            float top = 316 + tier * 126, high = 126;
            brush.Fade(0, top, Backdrop.Width, high, Brush.Mix(Stand, Night, .55f - tier * .2f), Brush.Mix(Stand, Seat, tier * .4f));
            for (var row = 0; row < 5; row++)
                for (var x = 6 + row % 2 * 11; x < Backdrop.Width - 12; x += 22)
                {
                    // An empty seat, left before anything is drawn for it.
                    if (brush.Chance(14)) continue;
                    var shirt = Brush.Mix(brush.Pick(C(0x6C6CE0), C(0x8C5CC8), C(0x4C8CE0), C(0xC85C9C), C(0xE0B070), C(0xB8C0F0)), Stand, .62f - tier * .1f);
                    float y = top + 20 + row * 22 + brush.Roll(-3, 4);
                    // Tiers 1 and 2 draw whole figures of size 7 and 8. Only tier 0 gets past the
                    // continue, to the simple body and head and the rare flash.
                    if (tier > 0)
                    {
                        // The nearest spectators are drawn as people.
                        brush.Person(x, y, 6 + tier, Brush.Mix(shirt, C(0xFFC8A8), .2f), brush.Chance(60));
                        continue;
                    }
                    brush.Box(x - 8, y + 4, 17, 18, shirt, 0, 7);
                    brush.Oval(x, y, 5.5f, 6, Brush.Mix(shirt, C(0xFFC8A8), .45f));
                    if (brush.Chance(2)) brush.Glow(x, y - 6, 24, 24, Flood);
                }
            brush.Band(top + high - 12, 12, C(0x12144A));
            brush.Band(top + high - 12, 4, C(0x7C8CF0));
        }
        // The stairs widen from 24 to 40 on the way down and are painted after the crowd, so they
        // cut aisles through it.
        for (var stair = 240; stair < Backdrop.Width; stair += 480) brush.Shape(C(0x1C1E60), 0, stair - 12, 330, stair + 12, 330, stair + 20, Wall, stair - 20, Wall);
    }

    static void Boards(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 902);
        // The screen goes first, so the boards would cover it where the two meet.
        Screen(brush, Middle, 492);
        (string Words, SKColor Light)[] boards = [("KO COLA", Pink), ("FIGHT NIGHT", Gold), ("RADIO 9", Mint),
            ("DORVANE", Cyan), ("GYM 24H", Orange), ("BIG RIG OIL", Violet)];
        foreach (var (index, (words, light)) in boards.Index())
        {
            var x = index * 480;
            // Each board is 472 wide in a step of 480, which leaves a gap of 8. Six boards span
            // 2880.
            brush.Box(x + 4, Wall, 472, 84, Brush.Mix(light, C(0x14164C), .78f), 5, 4);
            brush.Word(words, x + 240, Wall + 42, 58, Brush.Mix(light, C(0x2C2C7C), .6f), 420, true);
            brush.Box(x + 4, Wall, 472, 7, light);
        }
        // This strip runs from 774 to 788 and overlaps the top of the pitch at 786, which closes
        // the seam.
        brush.Band(Wall + 84, 14, Brush.Ink);
    }

    /// <summary>The big screen above the middle, in the colours of both teams. Heads, and words such as "VS", come before its lower half.</summary>
    static void Screen(Brush brush, float x, float y)
    {
        // The hangers run to the centre of the screen. The panel is painted over their lower ends.
        foreach (var side in (int[])[-1, 1]) brush.Stroke(x + side * 220, 0, x + side * 220, y, 16, Brush.Ink);
        brush.Glow(x, y, 640, 300, C(0x8CA8FF).WithAlpha(130));
        brush.Shape(C(0x14164C), 9, x - 372, y - 112, x + 372, y - 112, x + 340, y + 122, x - 340, y + 122);
        // The red and blue halves keep 16 between them from top to bottom, while the gap slants 44
        // to the left.
        brush.Shape(C(0xE03C54), 0, x - 354, y - 96, x + 10, y - 96, x - 34, y + 106, x - 326, y + 106);
        brush.Shape(C(0x2C6CE8), 0, x + 26, y - 96, x + 354, y - 96, x + 326, y + 106, x - 18, y + 106);
        brush.Neon("STADIUM", x, y - 34, 108, Gold, 600, true);
        // Fifteen steps of 46 make 690, so the bulbs run evenly from -345 to 345 in the strip
        // above the halves.
        for (var bulb = 0; bulb < 16; bulb++) brush.Oval(x - 345 + bulb * 46, y - 104, 5, 5, Flood);
    }

    static void Field(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 903);
        const float Top = Wall + 96;
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, C(0x4CB888), Grass, C(0x17584C));
        // Stripes of mown grass in perspective.
        for (var x = 0; x < Backdrop.Width; x += 288)
            brush.Shape(C(0x0C4C48).WithAlpha(60), 0, x + 30, Top, x + 174, Top, x + 104, Backdrop.Height - 4, x - 40, Backdrop.Height - 4);
        brush.Band(Top, 10, Brush.Ink.WithAlpha(130));
        brush.Band(832, 10, C(0xE8FFF0).WithAlpha(220));
        // Two half ellipses make the ring, because an SVG arc that ends where it starts draws
        // nothing.
        brush.Wire(C(0xE8FFF0).WithAlpha(190), 11, $"M{Middle - 560} 1000 a560 104 0 1 0 1120 0 a560 104 0 1 0 -1120 0");
        foreach (var x in (float[])[Middle - 960, Middle, Middle + 960]) brush.Glow(x, 980, 430, 110, Flood.WithAlpha(72));
    }

    static void Beams(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 904);
        foreach (var x in (float[])[480, 1000, 1880, 2400])
        {
            // The foot of each beam lies a quarter of the way from its mast to Middle, so all four
            // lean inwards.
            brush.Beam(x, 300, 110, x + (Middle - x) * .25f, 1010, 330, Flood.WithAlpha(46));
            brush.Box(x - 12, 320, 24, 520, C(0x2C3080), 6, 4);
            brush.Box(x - 12, 320, 8, 520, C(0x8C9CF0), 0, 3);
            brush.Box(x - 118, 246, 236, 92, C(0x1A1C58), 7, 8);
            // The remainder gives the column and whole division the row: lamp 5 lands in column 1
            // of row 1, at x - 28 and y 312.
            for (var lamp = 0; lamp < 8; lamp++) brush.Oval(x - 84 + lamp % 4 * 56, 270 + lamp / 4 * 42, 19, 17, Flood);
            brush.Glow(x, 292, 310, 190, C(0xC8D8FF).WithAlpha(190));
        }
    }
}
