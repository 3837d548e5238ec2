/*
 * Paints a chemical plant in five centred layers, from the sky to a pipe close to the camera.
 * Layers pairs each painter with its layer and adds breathing lamps to the works layer. Each
 * painter opens a Brush with its own fixed seed and disposes it at the end, so they share only the
 * colours and positions held in the static fields. Pipes is the main link: Works paints the slime
 * falls at those positions, and Layers puts the lamps on them.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>A chemical plant that leaks glowing slime.</summary>
static class ToxicZone
{
    const float Middle = Backdrop.Width / 2f;

    /// <summary>
    /// Both the painted pipe mouths and the moving lamps read these positions, so one edit moves
    /// both.
    /// </summary>
    static readonly float[] Pipes = [480, Middle, 2400];

    static readonly SKColor Dark = C(0x0C1C20), Steel = C(0x38545C), Light = C(0x7C9C94), Slime = C(0x8CF03C), Bright = C(0xDCFF8C), Hazard = C(0xF0C030), Rust = C(0x9C5438);

    /// <summary>
    /// Each lamp has its centre at (x, 740), the same point as the still glow that Works paints
    /// under a pipe. The light therefore swells around the slime and not beside it.
    /// </summary>
    public static BackdropLayer[] Layers() =>
        [BackdropLayer.Centred("bg", Sky), BackdropLayer.Centred("mg", Works, from x in Pipes select new Lamp(x, 740, 240, 170, Slime.WithAlpha(130), Lighting.Breath)), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Barrels), BackdropLayer.Centred("superFG", Pipe)];

    static void Sky(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1001);
        brush.Fade(0, 0, Backdrop.Width, 790, C(0x102428), C(0x2C5040), C(0x8CB048));
        brush.Glow(Middle, 470, 620, 480, Slime.WithAlpha(120));
        brush.Oval(Middle, 470, 210, 210, C(0xD8F090));
        brush.Oval(Middle + 10, 460, 194, 194, C(0xECFCB0));
        for (var cloud = 0; cloud < 10; cloud++)
        {
            float x = 150 + cloud * 270, y = brush.Roll(260, 520), wide = brush.Roll(150, 260);
            // The offsets run from -2 to 2, so the cloud is centred on x and reaches .9 of wide to
            // each side: .6 for the last centre plus .3 for its radius.
            for (var puff = 0; puff < 5; puff++) brush.Oval(x + (puff - 2) * wide * .3f, y + puff % 2 * 12, wide * .3f, 24, C(0x4C7848).WithAlpha(130));
        }
        brush.Skyline(780, 70, 230, C(0x24483C), C(0x5C8048), 14, Slime, Hazard);
        // Chimneys and their smoke.
        foreach (var (x, top, wide) in ((float, float, float)[])[(700, 250, 78), (880, 320, 66), (1080, 380, 58), (1830, 290, 74), (2030, 230, 84), (2220, 360, 60)])
        {
            // Smoke drifts right and up while it grows and fades. Puff 0 has alpha 170 and puff 6
            // has 50, so the cast to byte stays in range; about nine puffs would be too many. The
            // chimney comes after it and hides the start of the plume.
            for (var puff = 0; puff < 7; puff++) brush.Oval(x + puff * 34, top - 14 - puff * 26, 32 + puff * 13, 27 + puff * 9, C(0x9CC860).WithAlpha((byte)(170 - puff * 20)));
            brush.Shape(C(0x1C3834), 5, x - wide / 2, top, x + wide / 2, top, x + wide * .72f, 780, x - wide * .72f, 780);
            brush.Shape(C(0x4C7048), 0, x - wide / 2, top, x - wide * .32f, top, x - wide * .48f, 780, x - wide * .72f, 780);
            // The stack widens from .5 to .72 of wide at each side, and bands of .56 still cover
            // it this near the top. On the shortest stack the lower band ends 104 down of 400,
            // where the side is at about .557.
            foreach (var band in (float[])[26, 80]) brush.Box(x - wide * .56f, top + band, wide * 1.12f, 24, band < 30 ? C(0xB84838) : C(0xC8C8A0));
        }
    }

    static void Works(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1002);
        // The tanks are painted before the wall, because their feet at 620 must vanish behind the
        // plates that start at 600.
        foreach (var (x, wide, high) in ((float, float, float)[])[(40, 300, 350), (360, 250, 260), (2300, 260, 290), (2580, 270, 370)]) Tank(brush, x, wide, high);
        foreach (var (x, wide, high) in ((float, float, float)[])[(640, 210, 200), (2060, 210, 200)]) Tank(brush, x, wide, high);
        // A wall of metal plates, with pipes that end above the pools.
        brush.Fade(0, 600, Backdrop.Width, 190, C(0x2C484C), C(0x1C3034));
        brush.Band(594, 10, Light, 5);
        for (var x = 0; x < Backdrop.Width; x += 160)
        {
            brush.Box(x, 606, 4, 180, Brush.Ink.WithAlpha(130));
            foreach (var y in (float[])[622, 772]) brush.Oval(x + 16, y, 4, 4, Light.WithAlpha(150));
        }
        // Each pipe gets a light line near its top, at 4 below its edge, and then couplings that
        // stand out 5 above and below it.
        foreach (var (y, size, colour) in ((float, float, SKColor)[])[(556, 34, Rust), (514, 22, C(0x4C7C74))])
        {
            brush.Band(y, size, colour, 6);
            brush.Band(y + 4, size * .22f, Brush.Mix(colour, White, .45f));
            for (var x = 120; x < Backdrop.Width; x += 480) brush.Box(x, y - 5, 30, size + 10, Brush.Mix(colour, Brush.Ink, .3f), 5, 4);
        }
        // Ink, rim and dark hole are stacked from large to small, and the slime comes after them
        // so that it pours out over the rim. It falls to 792, past the floor's top edge at 786, so
        // no gap shows between fall and floor.
        foreach (var x in Pipes)
        {
            brush.Oval(x, 668, 66, 62, Brush.Ink);
            brush.Oval(x, 668, 58, 54, C(0x4C6C6C));
            brush.Oval(x, 668, 44, 41, C(0x0C2420));
            brush.Curve(Slime, 0, $"M{x - 40} 676 Q{x} 656 {x + 40} 676 L{x + 50} 792 H{x - 50} Z");
            brush.Curve(Bright, 0, $"M{x - 22} 676 Q{x - 10} 668 {x} 674 L{x + 4} 792 H{x - 26} Z");
            brush.Glow(x, 740, 230, 170, Slime.WithAlpha(100));
        }
        Warning(brush, 960, 446);
        Warning(brush, 1920, 446);
    }

    /// <summary>
    /// Here x is the left edge and not the centre. The height must be more than 130, or the gauge
    /// has no room; the lowest tanks, at 200, leave it 70.
    /// </summary>
    static void Tank(Brush brush, float x, float wide, float high)
    {
        float foot = 620, top = foot - high;
        brush.Curve(Steel, 7, $"M{x} {foot} V{top + 40} Q{x} {top} {x + wide / 2} {top - 8} Q{x + wide} {top} {x + wide} {top + 40} V{foot} Z");
        brush.Box(x + wide * .1f, top + 40, wide * .12f, high - 40, Light);
        brush.Box(x + wide * .74f, top + 40, wide * .26f, high - 40, Brush.Mix(Steel, Dark, .5f));
        // A gauge that shows the level in the tank.
        brush.Box(x + wide * .42f, top + 70, wide * .18f, high - 130, Dark, 5, 10);
        // This is the empty share of the gauge, from about .2 to .6. For a tank 350 high the gauge
        // is 220, so .2 leaves 44 empty at the top and fills the 176 below.
        var level = brush.Roll(20, 60) / 100f;
        brush.Box(x + wide * .42f, top + 70 + (high - 130) * level, wide * .18f, (high - 130) * (1 - level), Slime, 0, 10);
        brush.Glow(x + wide * .5f, foot - high * .3f, wide * .5f, high * .4f, Slime.WithAlpha(90));
        brush.Box(x - 4, top + 48, wide + 8, 9, Dark);
    }

    static void Warning(Brush brush, float x, float y)
    {
        // The post comes first so that the sign covers its upper part.
        brush.Box(x - 7, y, 14, 180, C(0x1C3034), 4);
        brush.Curve(Hazard, 8, $"M{x} {y - 76} L{x + 88} {y + 74} H{x - 88} Z");
        brush.Curve(C(0x1C2420), 0, $"M{x} {y - 50} L{x + 64} {y + 60} H{x - 64} Z");
        // The third triangle repeats the outer colour inside the dark one, which leaves a dark
        // border. The eyes of the skull use that colour too, so they look like holes.
        brush.Curve(Hazard, 0, $"M{x} {y - 34} L{x + 50} {y + 52} H{x - 50} Z");
        // A skull.
        brush.Oval(x, y + 14, 21, 19, C(0x1C2420));
        brush.Box(x - 12, y + 24, 24, 18, C(0x1C2420), 0, 4);
        foreach (var side in (int[])[-1, 1]) brush.Oval(x + side * 8, y + 14, 5, 6, Hazard);
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1003);
        const float Top = 786;
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, C(0x5C7C70), C(0x34504C), C(0x182C30));
        brush.Band(Top, 34, Hazard);
        // Each dark stripe is 32 wide in a step of 64, so dark and yellow are equal along the
        // edge. The top corners lie 20 further right, which gives the slant.
        for (var x = 0; x < Backdrop.Width; x += 64) brush.Shape(C(0x1C2420), 0, x + 20, Top, x + 52, Top, x + 32, Top + 34, x, Top + 34);
        brush.Band(Top + 34, 8, Brush.Ink);
        for (var x = 0; x < Backdrop.Width; x += 192) brush.Stroke(x + 50, Top + 44, x - 10, Backdrop.Height - 8, 4, Brush.Ink.WithAlpha(90));
        foreach (var y in (float[])[880, 1010, 1150]) brush.Band(y, 4, Brush.Ink.WithAlpha(80));
        // Puddles of slime.
        foreach (var (x, y, size) in ((float, float, float)[])[(330, 1070, 190), (1010, 1096, 150), (1440, 872, 170), (1960, 1080, 210), (2560, 900, 150)])
        {
            brush.Glow(x, y, size * 1.7f, size * .5f, Slime.WithAlpha(90));
            // The dark oval is 6 wider and 5 higher than the slime on top of it, and what stays
            // visible is the outline.
            brush.Oval(x, y, size + 6, size * .16f + 5, Brush.Ink);
            brush.Oval(x, y, size, size * .16f, Slime);
            brush.Oval(x - size * .2f, y - 4, size * .55f, size * .07f, Bright);
            // The fixed ranges suit the smallest puddle, 150 by 24, so the bubbles stay on the
            // slime. A much smaller puddle would need narrower rolls.
            for (var bubble = 0; bubble < 3; bubble++) brush.Oval(x + brush.Roll(-90, 90), y + brush.Roll(-6, 8), 8, 6, C(0x5CB82C));
        }
    }

    static void Barrels(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1004);
        // An open barrel gets three extras: a glow painted behind it, a bright surface in the rim
        // and slime over the side. A closed one gets only a plain lid.
        foreach (var (x, isOpen) in ((float, bool)[])[(170, false), (262, true), (1130, false), (1750, true), (1842, false), (2640, false)])
        {
            const float Foot = 866;
            if (isOpen) brush.Glow(x, Foot - 130, 130, 130, Slime.WithAlpha(170));
            brush.Box(x - 42, Foot - 118, 84, 118, Hazard, 6, 10);
            brush.Box(x + 14, Foot - 118, 28, 118, C(0xB8842C), 0, 8);
            foreach (var y in (float[])[84, 38]) brush.Box(x - 44, Foot - y, 88, 8, C(0x8C6420));
            brush.Oval(x - 4, Foot - 60, 17, 17, C(0x1C2420));
            brush.Oval(x - 4, Foot - 60, 6, 6, Hazard);
            brush.Oval(x, Foot - 118, 42, 11, Brush.Ink);
            brush.Oval(x, Foot - 118, 36, 7, isOpen ? Bright : C(0xD8A830));
            // After the start point the path uses relative steps. The long drip goes down 52, to
            // Foot - 64, a shorter one follows beside it, and the line back up 22 returns to the
            // height of the rim.
            if (isOpen) brush.Curve(Slime, 4, $"M{x - 30} {Foot - 116} q4 52 14 52 q10 0 10 -30 q8 20 16 0 l2 -22 Z");
        }
    }

    static void Pipe(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1005);
        brush.Band(214, 26, C(0x14282C), 5);
        brush.Band(219, 5, C(0x4C6C68));
        foreach (var x in (float[])[300, 1240, 2080])
        {
            brush.Box(x, 206, 40, 42, C(0x0C1C20), 0, 5);
            // The drip starts at 248, the lower edge of the joint (206 + 42), and its lowest point
            // is at x + 20, the middle of the 40 wide joint.
            brush.Curve(C(0x5CB82C), 4, $"M{x + 8} 248 q2 40 12 40 q10 0 12 -40 Z");
        }
    }
}
