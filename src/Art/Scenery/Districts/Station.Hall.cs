/*
 * Paints two of the station's scenes: the ticket hall with its marble floor and benches, and the
 * railway yard with wagons, gravel and signal masts. Concourse and Tracks list these painters as
 * layers. TicketHall builds its wall from Counter, Window and Board, and Wagons ends with Track,
 * so the rails lie at the same height as on the platform. Bay, Middle and the colours are shared
 * across the class. Each painter owns its Brush and lends it to its helpers.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

// The hall with the ticket counters, and the tracks outside
static partial class Station
{
    /// <summary>
    /// Board shows one line for each entry. Three rows end at y + 130 on a panel that ends at y +
    /// 146, so a fourth would hang out below it.
    /// </summary>
    static readonly string[] Trains = ["21:52  DISTRICT 99  2", "22:05  STADIUM  LATE", "22:10  SKY TOWER  7"];

    static void TicketHall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 512);
        brush.EndAtEdges();
        brush.Fade(0, 0, Backdrop.Width, 800, C(0x1A2444), C(0x3C5480), C(0x7A86A0));
        // Even bays get counters and odd ones windows, which puts a counter in the centre bay,
        // under the departure board.
        for (var bay = 0; bay < 5; bay++)
        {
            var x = (bay + .5f) * Bay;
            if (bay % 2 == 0) Counter(brush, x);
            else
            {
                Window(brush, x, 200, 660, true);
                brush.Beam(x, 640, 170, x - 130, 1040, 250, Amber.WithAlpha(60));
            }
        }
        // Five bays need six pillars. They stand on the borders between bays and are painted after
        // them to cover the joints. The first and last are centred on the picture's edges.
        for (var bay = 0; bay < 6; bay++)
        {
            var x = bay * Bay;
            brush.Box(x - 40, 120, 80, 660, C(0x8A90AC), 6);
            brush.Box(x - 40, 120, 16, 660, C(0xD8D4D0));
            brush.Box(x + 14, 120, 26, 660, C(0x5A648C));
            brush.Box(x - 54, 716, 108, 60, C(0x5A648C), 6, 4);
            brush.Box(x - 56, 300, 112, 26, C(0xD8A850), 6, 4);
        }
        // Bay 2 is centred on Middle, so the board hangs in front of its counter. The panel
        // reaches 538 and the wood starts at 470, so it must be painted after the counter.
        Board(brush, Middle, 392);
        // The skirting, 752 to 782, covers the feet of counters and pillars and meets the marble,
        // which starts at 780.
        brush.Band(752, 30, C(0x3A4468), 5);
    }

    /// <summary>A ticket window in a wall of dark wood.</summary>
    static void Counter(Brush brush, float x)
    {
        brush.Box(x - 236, 470, 472, 300, C(0x6A3A34), 6, 6);
        brush.Box(x - 236, 470, 472, 12, C(0xA8664C));
        for (var i = -1; i <= 1; i++)
        {
            var at = x + i * 150;
            // The gold arch rises 48 above 606, to 558, and the lit one below 40 above 608, to
            // 568. The difference leaves a gold rim of 10.
            brush.Curve(C(0xD8A850), 5, $"M{at - 60} 660 V606 A60 48 0 0 1 {at + 60} 606 V660 Z");
            brush.Curve(C(0xFFE0A0), 0, $"M{at - 50} 660 V608 A50 40 0 0 1 {at + 50} 608 V660 Z");
            brush.Person(at, 616, 17, C(0xA86444));
            brush.Glow(at, 600, 110, 90, Amber.WithAlpha(70));
        }
        // The shelf is painted after the clerks, so they stand behind it.
        brush.Box(x - 244, 656, 488, 18, C(0xD8A850), 5, 3);
        for (var i = 0; i < 5; i++) brush.Box(x - 222 + i * 90, 690, 76, 66, C(0x52282C), 3, 3);
    }

    static void Board(Brush brush, float x, float y)
    {
        // The parameter y is not the centre of the board: the panel starts 14 above it, and the
        // hangers end on it.
        foreach (var side in (int[])[-1, 1]) brush.Stroke(x + side * 190, 0, x + side * 190, y, 12, Brush.Ink);
        brush.Glow(x, y + 90, 480, 240, Amber.WithAlpha(60));
        brush.Box(x - 264, y - 14, 528, 160, C(0x101830), 7, 8);
        brush.Box(x - 264, y - 14, 528, 12, C(0xD8A850));
        foreach (var (row, train) in Trains.Index())
        {
            brush.Box(x - 246, y + 10 + row * 42, 492, 36, C(0x1E2A4C), 0, 3);
            // The orange colour follows the row number, not the text. If the late train moves
            // within Trains, this test must move too.
            brush.Word(train, x, y + 28 + row * 42, 34, row == 1 ? C(0xFF8A6A) : C(0xFFE08A), 470);
        }
    }

    static void Marble(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 513);
        const float Top = 780, Lean = 70;
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, C(0x9A9CB4), C(0x66709A), C(0x3A4470));
        // Chequered stone tiles. Each row is deeper than the one behind it.
        float y = Top, high = 30;
        // The step adds high to y before high grows, so each row starts where the last one ended:
        // 780, 810, 850.8, 906.3. Swapping the two would open gaps.
        for (var row = 0; y < Backdrop.Height - 8; row++, y += high, high *= 1.36f)
        {
            // The last row is cut at 6 above the bottom. The loop stops at 8 above it, so even
            // that row is at least 2 high.
            var end = Math.Min(y + high, Backdrop.Height - 6);
            // The shift to the left grows with depth, 70 for each 420 below Top. Both edges use
            // the same formula, so the slanted joints continue from row to row.
            float from = (y - Top) * Lean / 420, to = (end - Top) * Lean / 420;
            for (var x = 0; x < Backdrop.Width; x += 288)
            {
                // Tiles are 144 wide in a step of 288. Moving odd rows by 144 makes the chequered
                // pattern.
                var left = x + row % 2 * 144;
                brush.Shape(C(0x3C4874).WithAlpha(150), 0, left - from, y, left + 144 - from, y, left + 144 - to, end, left - to, end);
            }
        }
        brush.Band(Top, 8, Brush.Ink.WithAlpha(130));
        foreach (var x in (float[])[.5f, 1.5f, 2.5f, 3.5f, 4.5f]) brush.Glow(x * Bay, 930, 210, 130, Amber.WithAlpha(80));
    }

    static void Benches(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 514);
        foreach (var x in (float[])[300, 1152, 1728, 2580])
        {
            // The legs are painted first, so the seat covers them where they cross.
            foreach (var side in (int[])[-1, 1]) brush.Box(x + side * 96 - 7, 790, 14, 66, Iron, 4, 3);
            brush.Box(x - 118, 750, 236, 38, C(0x8A4A38), 5, 6);
            brush.Box(x - 118, 750, 236, 9, C(0xC07A54), 0, 4);
            brush.Box(x - 124, 806, 248, 18, C(0xA85C40), 5, 5);
        }
        // A forgotten suitcase.
        brush.Box(1980, 792, 96, 68, Red, 5, 8);
        brush.Box(1980, 812, 96, 8, C(0xFFD0A0));
        // The handle is 40 wide around x 2028, the middle of the case. Its numbers do not follow
        // the boxes, so move them together.
        brush.Wire(Brush.Ink, 8, $"M2008 790 v-16 h40 v16");
    }

    // The tracks

    static void Outskirts(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 522);
        brush.Fade(0, 0, Backdrop.Width, 780, Night, C(0x14305E), C(0x3C7C9C), C(0xF0B070));
        for (var i = 0; i < 150; i++) brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 420), 1.6f, 1.6f, White.WithAlpha((byte)brush.Roll(50, 200)));
        brush.Glow(Middle, 700, 900, 330, C(0xFFB45C).WithAlpha(150));
        // The taller, paler skyline comes first, and the lower, darker one then stands in front of
        // it.
        brush.Skyline(760, 120, 330, C(0x2C5A84), C(0x5C90AC), 26, Warm, Cold);
        brush.Skyline(760, 60, 210, C(0x1C3C66), C(0x3C6C94), 30, Warm, Amber);
        // The station hall at the end of the tracks, with its lights.
        brush.Curve(C(0x16284C), 6, $"M{Middle - 420} 760 V560 A420 300 0 0 1 {Middle + 420} 560 V760 Z");
        brush.Curve(C(0xFFCC78), 0, $"M{Middle - 380} 760 V566 A380 264 0 0 1 {Middle + 380} 566 V760 Z");
        // The tops drop with the square of i, from 300 in the middle to 500 at the sides, which
        // keeps the bars under the arch.
        for (var i = -5; i <= 5; i++) brush.Stroke(Middle + i * 68, 760, Middle + i * 62, 300 + i * i * 8, 7, C(0x16284C));
        // Three nested arches. For i = 2 the sides stand 190 from Middle, and the arc rises 132
        // from 584 to 452.
        for (var i = 1; i < 4; i++) brush.Wire(C(0x16284C), 7, $"M{Middle - 95 * i} 760 V{600 - i * 8} A{95 * i} {66 * i} 0 0 1 {Middle + 95 * i} {600 - i * 8} V760");
        brush.Glow(Middle, 620, 640, 380, Amber.WithAlpha(110));
    }

    static void Wagons(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 523);
        brush.Fade(0, 706, Backdrop.Width, 140, C(0x1E2C4C), C(0x2A3654));
        SKColor[] paints = [C(0x7A3440), C(0x2C5C78), C(0x8A5A34), C(0x3A4C7C)];
        // The index of a wagon also picks its paint, so each new position needs a colour or the
        // lookup throws. The gap from 890 to 1960 keeps the middle open.
        foreach (var (index, x) in ((float[])[30, 470, 1960, 2400]).Index())
        {
            var paint = paints[index];
            // The wheels come before the body, whose lower edge at 694 covers their tops at 691.
            foreach (var wheel in (float[])[70, 130, 290, 350])
            {
                brush.Oval(x + wheel, 716, 25, 25, Brush.Ink);
                brush.Oval(x + wheel, 716, 13, 13, C(0x6C7C9C));
            }
            brush.Box(x, 480, 420, 214, paint, 6, 4);
            brush.Box(x, 480, 420, 12, Brush.Mix(paint, White, .3f));
            for (var rib = 14; rib < 420; rib += 24) brush.Box(x + rib, 500, 5, 186, Brush.Mix(paint, Brush.Ink, .35f));
            // The door is painted over the ribs, which run the whole length of the wagon.
            brush.Box(x + 140, 498, 140, 188, Brush.Mix(paint, Brush.Ink, .25f), 4);
            brush.Word(brush.Pick("RIOT", "KIX", "ZAP!", "NO 9"), x + 210, 600, 110, brush.Pick(Mint, Gold, Cyan).WithAlpha(220), 360, true);
        }
        Track(brush, C(0xE8C8A0));
    }

    static void Gravel(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 524);
        brush.Fade(0, 806, Backdrop.Width, Backdrop.Height - 806, C(0x6A6478), C(0x4A4A68), C(0x2A3050));
        // The stones are flat ovals, wider than high or equal, in light or dark at the same low
        // alpha, so the ground's colours show through.
        for (var i = 0; i < 1300; i++)
            brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(812, Backdrop.Height - 8), brush.Roll(3, 9), 3,
                brush.Chance(50) ? C(0x9A90A0).WithAlpha(90) : Brush.Ink.WithAlpha(90));
        // An old track under the fighters.
        for (var x = 30; x < Backdrop.Width; x += 90) brush.Shape(C(0x3E3650), 0, x + 10, 900, x + 46, 900, x + 22, 1106, x - 22, 1106);
        foreach (var (y, high) in ((float, float)[])[(918, 10), (1072, 15)])
        {
            brush.Band(y, high, C(0x564E68), 3);
            // The shine takes the upper 35 percent of each rail: 3.5 of 10 at the back and 5.25 of
            // 15 in front.
            brush.Band(y, high * .35f, C(0xB8A098));
        }
    }

    static void Masts(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 525);
        foreach (var (index, x) in ((float[])[420, 1080, 1800, 2460]).Index())
        {
            brush.Box(x - 9, 260, 18, 600, C(0x22345C), 5, 3);
            brush.Box(x - 9, 260, 6, 600, C(0x6C8CB4));
            brush.Stroke(x - 150, 300, x + 150, 300, 20, Brush.Ink);
            brush.Stroke(x - 150, 300, x + 150, 300, 9, C(0x3C5484));
            // Only the masts at 1080 and 2460, with index 1 and 3, carry signals.
            if (index % 2 == 0) continue;
            brush.Box(x - 32, 420, 64, 150, C(0x141C38), 5, 14);
            // The first signal shows red and the second green. The lamps in Tracks repeat these
            // positions and colours, so a change here needs the same change there.
            foreach (var (y, colour, isLit) in ((float, SKColor, bool)[])[(456, C(0xFF4A4A), index == 1), (532, C(0x4CF09A), index != 1)])
            {
                brush.Oval(x, y, 21, 21, isLit ? colour : Brush.Mix(colour, Brush.Ink, .75f));
                if (isLit) brush.Glow(x, y, 130, 120, colour.WithAlpha(200));
            }
        }
        // The wires are painted last, so they run in front of the masts and their arms.
        foreach (var y in (float[])[286, 330]) brush.Band(y, 4, Brush.Ink);
    }
}
