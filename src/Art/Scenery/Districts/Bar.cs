/*
 * Paints the inside of a bar as three layers: the room with its counter, the floor, and the stools
 * with hanging lamps. Layers hands the three drawing methods to BackdropLayer, and each wraps the
 * canvas it is given in a brush of its own, so they share no state beyond the constants. Within a
 * layer the painting runs from back to front, and later shapes hide the unfinished ends of earlier
 * ones. Most heights are plain pixel numbers that have to agree between methods.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The bar: bottles lit from behind, velvet, and a worn floor.</summary>
static class Bar
{
    /// <summary>
    /// Counter is the height at which the front of the bar begins; the barkeepers and the brass top
    /// are placed relative to it.
    /// </summary>
    const float Middle = Backdrop.Width / 2f, Counter = 640;

    static readonly SKColor Dark = C(0x22081E), Velvet = C(0x7A1C50), Wood = C(0x5A2430), Brass = C(0xE8A850), Rose = C(0xFF6CB0);

    /// <summary>
    /// The lamps repeat positions from Room: (Middle, 462) is the centre of the neon glass and
    /// (180, 392) the sign of the left booth. Whoever moves one of those has to move its lamp as
    /// well.
    /// </summary>
    public static BackdropLayer[] Layers() =>
        [BackdropLayer.Centred("mg", Room, new Lamp(Middle, 462, 300, 260, Cyan.WithAlpha(110), Lighting.Tube),
            new Lamp(180, 392, 220, 110, Gold.WithAlpha(110), Lighting.Tube)), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Stools)];

    static void Room(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 701);
        brush.Fade(0, 0, Backdrop.Width, 800, Dark, C(0x4C123C), C(0x6C1C4C));
        for (var x = 0; x < Backdrop.Width; x += 72) brush.Fade(x, 180, 30, 600, C(0x5A1844), C(0x7A2454));
        foreach (var x in (float[])[Middle - 640, Middle + 640]) Shelves(brush, x);
        Booth(brush, 180, "HAPPY HOUR");
        Booth(brush, Backdrop.Width - 180, "LAST ROUND");
        Glass(brush, Middle, 462);
        // The barkeepers, in front of the lit shelves.
        foreach (var x in (float[])[Middle - 760, Middle - 520, Middle + 470, Middle + 800]) brush.Person(x, Counter - 92, 31, C(0x3A0E34));
        // The counter along the whole wall, with light under its edge.
        brush.Fade(380, Counter, Backdrop.Width - 760, 140, C(0x7A3038), Wood, C(0x34101E));
        // The top starts at 640 - 20 = 620, where the frames of the shelves end, so the two meet
        // without a gap. It also has to follow the barkeepers, because it cuts them off at the
        // waist.
        brush.Box(380, Counter - 20, Backdrop.Width - 760, 24, Brass, 6, 6);
        brush.Box(380, Counter - 20, Backdrop.Width - 760, 8, C(0xFFDCA0), 0, 4);
        for (var x = 410f; x < Backdrop.Width - 470; x += 118) brush.Box(x, Counter + 26, 96, 92, C(0x48182A), 4, 6);
        for (var x = 470f; x < Backdrop.Width - 420; x += 118) brush.Glow(x, Counter + 14, 90, 46, Rose.WithAlpha(120));
        brush.Box(380, 764, Backdrop.Width - 760, 12, Brass, 4, 5);
    }

    /// <summary>Bottles of all colours in front of a lit wall.</summary>
    static void Shelves(Brush brush, float x)
    {
        brush.Curve(Brass, 7, $"M{x - 290} 620 V400 A290 170 0 0 1 {x + 290} 400 V620 Z");
        brush.Curve(C(0xB8306C), 0, $"M{x - 274} 620 V404 A274 158 0 0 1 {x + 274} 404 V620 Z");
        brush.Glow(x, 470, 330, 230, C(0xFFA070).WithAlpha(180));
        // Each y is the level of a board, and the bottles stand on it and grow upwards. The top
        // row is narrower, 216 instead of 254 to each side, because the arch closes in there.
        foreach (var (row, y) in ((float[])[388, 496, 604]).Index())
        {
            var half = row == 0 ? 216 : 254;
            // The step begins at 28 and the width ends at 27, so neighbours don't overlap. The
            // last bottle starts before half - 20 and can pass half by at most 7, still within the
            // board, which reaches 12 further.
            for (float at = x - half; at < x + half - 20; at += brush.Roll(28, 40))
            {
                var colour = brush.Pick(C(0x3C1834), C(0x8C2048), C(0x2C6C6C), C(0xC86430), C(0x5A2C7C));
                float wide = brush.Roll(18, 27), high = brush.Roll(46, 70);
                brush.Box(at, y - high, wide, high, colour, 0, 5);
                // The neck takes the middle 40 percent of the width and reaches 4 pixels into the
                // body, which hides the joint.
                brush.Box(at + wide * .3f, y - high - 16, wide * .4f, 20, colour, 0, 2);
                brush.Box(at + 3, y - high + 6, 4, high - 14, White.WithAlpha(110), 0, 2);
                if (brush.Chance(60)) brush.Box(at + 1, y - high * .55f, wide - 2, high * .3f, C(0xFFE8C0));
            }
            brush.Box(x - half - 12, y, half * 2 + 24, 8, Brass, 4, 3);
            brush.Glow(x, y + 6, half, 24, C(0xFFD8B0).WithAlpha(120));
        }
    }

    /// <summary>The neon glass that is the bar's sign, in front of a round window to the street.</summary>
    static void Glass(Brush brush, float x, float y)
    {
        brush.Canvas.Save();
        // Scales around the centre, so the sign keeps its place and the window's radius of 182
        // becomes about 153. Without the Restore at the end, the barkeepers and the counter would
        // shrink too.
        brush.Canvas.Scale(.84f, .84f, x, y);
        brush.Glow(x, y, 420, 320, Pink.WithAlpha(150));
        brush.Oval(x, y, 182, 182, Brush.Ink);
        brush.Oval(x, y, 174, 174, Brass);
        brush.Oval(x, y, 158, 158, C(0x280A34));
        // The same tubes are traced three times, from a wide faint halo to a thin pale core, which
        // makes them look lit from within.
        foreach (var (colour, width) in ((SKColor, float)[])[(Cyan.WithAlpha(90), 26), (Cyan, 13), (C(0xE0FCFF), 4)])
        {
            brush.Wire(colour, width, $"M{x - 96} {y - 78} H{x + 96} L{x} {y + 22} Z");
            brush.Wire(colour, width, $"M{x} {y + 22} V{y + 104} M{x - 48} {y + 104} H{x + 48}");
        }
        // Stays inside the tubes: at this level the bowl is 96 * .7 = 67 wide to each side, the
        // drink 62. The pale strip after it narrows to 52 over 10 pixels and so follows the slope
        // of the drink.
        brush.Shape(Pink, 0, x - 62, y - 48, x + 62, y - 48, x, y + 12);
        brush.Shape(C(0xFFB0D8), 0, x - 62, y - 48, x + 62, y - 48, x + 52, y - 38, x - 52, y - 38);
        brush.Stroke(x + 4, y - 20, x + 74, y - 112, 9, Gold);
        brush.Oval(x + 10, y - 26, 15, 15, C(0x8CE060));
        brush.Oval(x + 12, y - 26, 5, 5, C(0xE04040));
        brush.Canvas.Restore();
    }

    static void Booth(Brush brush, float x, string words)
    {
        brush.Neon(words, x, 392, 62, Gold, 300, true);
        brush.Curve(Velvet, 7, $"M{x - 170} 780 V560 Q{x - 170} 500 {x - 110} 500 H{x + 110} Q{x + 170} 500 {x + 170} 560 V780 Z");
        for (var i = -2; i <= 2; i++) brush.Wire(C(0x4C1034), 6, $"M{x + i * 62} 520 V690");
        // One button fewer per row than there are seams: the extra 31 is half of 62 and puts each
        // button midway between two of them.
        for (var i = -2; i <= 1; i++) foreach (var y in (float[])[560, 632]) brush.Oval(x + i * 62 + 31, y, 7, 7, Brass);
        brush.Box(x - 180, 690, 360, 46, C(0xA82C68), 6, 16);
        brush.Glow(x, 640, 230, 180, Rose.WithAlpha(60));
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 702);
        // The lower edge of the counter's foot rail, 764 + 12.
        const float Top = 776;
        brush.Floor(Top, C(0x8C3C50), C(0x34142C), Brush.Ink.WithAlpha(90), 96, 50);
        brush.Band(Top, 10, Brush.Ink.WithAlpha(150));
        // The start stays 90 short of the right edge, the greatest length of a scratch, so none
        // runs off the backdrop.
        for (var i = 0; i < 110; i++) brush.Box(brush.Roll(0, Backdrop.Width - 90), brush.Roll(830, 1180), brush.Roll(30, 90), 3, C(0xFFB090).WithAlpha(18));
        foreach (var x in (float[])[Middle - 860, Middle, Middle + 860])
        {
            brush.Glow(x, 990, 420, 110, Rose.WithAlpha(90));
            brush.Glow(x, 976, 210, 50, C(0xFFE0C0).WithAlpha(60));
        }
    }

    static void Stools(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 703);
        // Plain pixel positions, mirrored around x = 1440; unlike the lamps, they don't follow
        // Middle.
        foreach (var x in (float[])[520, 760, 1060, 1300, 1580, 1820, 2120, 2360])
        {
            brush.Box(x - 6, 738, 12, 108, Brass, 4, 3);
            brush.Oval(x, 850, 44, 10, Brush.Ink);
            brush.Oval(x, 847, 38, 7, Brass);
            brush.Box(x - 42, 716, 84, 26, C(0xC02C64), 5, 12);
            brush.Box(x - 34, 719, 60, 6, C(0xFF8CB8), 0, 3);
        }
        // Lamps over the counter, hung on long cords.
        for (var i = 0; i < 7; i++)
        {
            float x = Middle + (i - 3) * 320, y = i % 2 == 0 ? 300 : 330;
            // The fourth lamp would hang exactly at Middle, in front of the neon glass, so its
            // place stays empty.
            if (i == 3) continue;
            // The cord ends 40 above the rim, inside the shade, which reaches up to 62 and is
            // drawn later to cover the end.
            brush.Box(x - 3, 0, 6, y - 40, Brush.Ink);
            brush.Beam(x, y, 42, x, 960, 190, C(0xFFC080).WithAlpha(60));
            brush.Curve(C(0xB82858), 6, $"M{x - 56} {y} Q{x - 50} {y - 58} {x} {y - 62} Q{x + 50} {y - 58} {x + 56} {y} Z");
            brush.Oval(x, y, 42, 9, C(0xFFF0C8));
            brush.Glow(x, y + 4, 130, 90, C(0xFFC080).WithAlpha(170));
        }
    }
}
