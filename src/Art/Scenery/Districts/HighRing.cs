/*
 * Paints a boxing ring on a roof at night, with the city behind it. Layers lists the picture from
 * back to front: city, blimp, roof, ring floor and ropes. Each drawing method makes its own Brush
 * with a fixed seed and disposes it at the end. Roof calls Tower, Tank and Glove with that same
 * brush and then covers their lower ends with the roof wall. The heights of neighbouring layers
 * overlap on purpose, so a change to one may open a gap in another.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>A boxing ring on the roof of a block of flats, above the golden city.</summary>
static class HighRing
{
    const float Middle = Backdrop.Width / 2f;

    /// <summary>
    /// Canvas is the colour of the ring floor here, while the parameter canvas in the methods below
    /// is the surface they draw on.
    /// </summary>
    static readonly SKColor Night = C(0x160E3C), Violet = C(0x4A2C8C), Gleam = C(0xF0A04C), Wall = C(0x4A3880), Canvas = C(0xD4CCEC), Corner = C(0xE8404C), Blue = C(0x4C7CF0);

    /// <summary>
    /// The blimp stands between the city and the roof, so the tower hides it as it passes. The lamp
    /// shares its centre, 492, with the glove.
    /// </summary>
    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("bg", City), Passers.Blimp, BackdropLayer.Centred("mg", Roof, new Lamp(Middle, 492, 380, 300, Corner.WithAlpha(120), Lighting.Breath)), BackdropLayer.Centred("road", Ring), BackdropLayer.Centred("fg", Ropes)];

    static void City(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1101);
        brush.Fade(0, 0, Backdrop.Width, 790, Night, Violet, C(0xB85C7C), Gleam);
        for (var i = 0; i < 170; i++) brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 380), 1.7f, 1.7f, White.WithAlpha((byte)brush.Roll(60, 220)));
        // Each pair holds where a beam starts, at 760, and where it ends, at 40. The skylines are
        // drawn later and cover the lower ends.
        foreach (var (x, to) in ((float, float)[])[(560, 330), (980, 1240), (1900, 1640), (2330, 2560)]) brush.Beam(x, 760, 10, to, 40, 120, C(0xFFE8B0).WithAlpha(120));
        brush.Skyline(790, 180, 420, C(0x6C3C84), C(0xC87880), 30, Warm, C(0xFFE8B0));
        // A second, darker row with lower limits, drawn over the first, so that the taller one
        // shows behind it and gives depth.
        brush.Skyline(790, 90, 300, C(0x4A2C70), C(0xA86478), 36, Warm, WarmLow);
    }

    /// <summary>A tower with a neon glove, in the middle of the picture. Nothing passes in front of it.</summary>
    static void Tower(Brush brush)
    {
        brush.Box(Middle - 236, 300, 472, 480, C(0x2C1C54), 7, 6);
        brush.Box(Middle - 236, 300, 18, 480, C(0x8C5484));
        // A grid of 8 by 9 places, about half of them lit. It stays inside the tower: the last
        // window ends 194 right of the middle and at 758, where the walls are at 236 and 780.
        for (var row = 0; row < 9; row++)
            for (var column = 0; column < 8; column++)
                if (brush.Chance(46)) brush.Box(Middle - 196 + column * 52, 330 + row * 50, 26, 28, brush.Pick(Warm, C(0xFFE8B0), WarmLow).WithAlpha(120));
        Glove(brush, Middle, 492);
    }

    static void Glove(Brush brush, float x, float y)
    {
        brush.Glow(x, y, 440, 330, Corner.WithAlpha(170));
        brush.Curve(Corner, 16, $"M{x - 66} {y + 72} C{x - 128} {y + 34} {x - 136} {y - 70} {x - 76} {y - 110} C{x - 14} {y - 148} {x + 96} {y - 134} {x + 122} {y - 66} C{x + 140} {y - 4} {x + 92} {y + 40} {x + 72} {y + 72} Z");
        brush.Curve(C(0xFF7C7C), 0, $"M{x - 92} {y - 4} C{x - 104} {y - 62} {x - 60} {y - 106} {x - 4} {y - 110} C{x - 50} {y - 88} {x - 76} {y - 50} {x - 92} {y - 4} Z");
        brush.Wire(Brush.Ink, 11, $"M{x - 92} {y + 6} C{x - 60} {y - 46} {x + 30} {y - 44} {x + 50} {y - 4} C{x + 60} {y + 24} {x + 14} {y + 34} {x - 20} {y + 16}");
        brush.Box(x - 78, y + 76, 158, 48, C(0xFFF0D0), 10, 8);
        brush.Word("K.O.", x, y + 99, 44, Corner, 130, true);
        // Short strokes that fly off the glove. Each starts at .8 of its way across and .9 of its
        // way up or down: (-210, -70) runs from (-168, -63) to (-210, -70).
        foreach (var (dx, dy) in ((float, float)[])[(-210, -70), (-220, 20), (214, -80), (224, 14)]) brush.Stroke(x + dx * .8f, y + dy * .9f, x + dx, y + dy, 12, Gold);
    }

    static void Roof(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1102);
        // Tower, tanks and signs must come before the wall, which starts at 660 and hides their
        // lower ends at 780, 680 and 700.
        Tower(brush);
        foreach (var x in (float[])[210, 2370]) Tank(brush, x);
        foreach (var (x, words, light) in ((float, string, SKColor)[])[(820, "ROUND 8", Gold), (2060, "NO LIMITS", Pink)])
        {
            foreach (var leg in (float[])[-110, 110]) brush.Stroke(x + leg, 500, x + leg, 700, 13, Brush.Ink);
            brush.Box(x - 180, 436, 360, 112, C(0x1C1240), 7, 8);
            brush.Neon(words, x, 490, 78, light, 330, true);
            brush.Glow(x, 492, 270, 150, light.WithAlpha(50));
        }
        // The wall around the roof.
        brush.Fade(0, 660, Backdrop.Width, 150, Wall, C(0x30245C));
        // The ledge spans 648 to 668 and so covers the upper edge of the wall at 660.
        brush.Band(648, 20, C(0x9C88D0), 5);
        for (var x = 0; x < Backdrop.Width; x += 144) brush.Box(x, 672, 4, 130, Brush.Ink.WithAlpha(90));
    }

    static void Tank(Brush brush, float x)
    {
        // Here x is the left edge of the tank and not its centre, so the legs stand at 16, 150 and
        // 284 of a width of 300. They start at 560, and the body, drawn later, hides their tops by
        // reaching 570.
        foreach (var leg in (float[])[16, 150, 284])
        {
            brush.Stroke(x + leg, 560, x + leg, 680, 15, Brush.Ink);
            brush.Stroke(x + leg, 560, x + leg, 680, 6, Wall);
        }
        brush.Box(x, 370, 300, 200, C(0x8A4C54), 7, 6);
        brush.Box(x, 370, 40, 200, C(0xC87C6C), 0, 5);
        brush.Box(x + 240, 370, 60, 200, C(0x5C3048), 0, 5);
        foreach (var y in (float[])[400, 530]) brush.Box(x - 4, y, 308, 10, C(0x3C2448));
        // The roof sticks out 20 on both sides, with its tip above the middle leg. The lighter
        // shape after it covers only the left part, on the same side as the bright strip of the
        // body.
        brush.Shape(C(0x5C4494), 7, x - 20, 372, x + 150, 290, x + 320, 372);
        brush.Shape(C(0x9070C8), 0, x - 10, 368, x + 150, 294, x + 90, 368);
    }

    static void Ring(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1103);
        // The roof wall ends at 810, so the ring overlaps it slightly.
        const float Top = 806;
        // The skirt of the ring, and its worn canvas.
        brush.Band(Top - 8, 12, Brush.Ink);
        brush.Fade(0, Top, Backdrop.Width, Backdrop.Height - Top, Canvas, C(0xA89CD0), C(0x5C4C94));
        brush.Band(Top, 16, Blue);
        brush.Band(Top + 16, 5, White);
        for (var x = 0; x < Backdrop.Width; x += 480) brush.Stroke(x + 40, Top + 24, x - 20, Backdrop.Height - 8, 4, C(0x7C70B0).WithAlpha(120));
        foreach (var x in (float[])[Middle, 0])
        {
            // The paler oval that follows is 26 narrower and 8 lower on each side, which leaves a
            // red ring around the name.
            brush.Oval(x, 1000, 430, 92, Corner.WithAlpha(120));
            brush.Oval(x, 1000, 404, 84, C(0xC8BCE4));
            brush.Word("DORVANE", x, 1044, 62, Corner.WithAlpha(110), 560, true);
        }
        for (var i = 0; i < 60; i++) brush.Oval(brush.Roll(40, Backdrop.Width - 40), brush.Roll(850, 1180), brush.Roll(14, 50), brush.Roll(3, 8), C(0x6C5CA0).WithAlpha(50));
        foreach (var x in (float[])[480, Middle, 2400]) brush.Glow(x, 960, 420, 90, C(0xFFE0A0).WithAlpha(60));
    }

    static void Ropes(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1104);
        foreach (var (y, colour) in ((float, SKColor)[])[(690, Corner), (734, White), (778, Blue)])
        {
            // The dark band is 5 higher and 5 lower than the rope and gives it an outline: for 690
            // it spans 685 to 702, the rope 690 to 697.
            brush.Band(y - 5, 17, Brush.Ink);
            brush.Band(y, 7, colour);
        }
        // Posts come after the ropes and stand in front. The pads span 668 to 800, enough to cover
        // all three ropes, so a rope moved outside that range would cross the bare post.
        foreach (var (x, colour) in ((float, SKColor)[])[(360, Corner), (1080, Blue), (1800, Corner), (2520, Blue)])
        {
            brush.Box(x - 12, 640, 24, 200, C(0x8C84B8), 6, 4);
            brush.Box(x - 30, 668, 60, 132, colour, 6, 14);
            brush.Box(x - 22, 674, 10, 118, Brush.Mix(colour, White, .5f), 0, 5);
        }
        // Lamps on a wire from roof to roof.
        for (var span = 0; span < 4; span++)
        {
            var x = span * 720f;
            brush.Wire(Brush.Ink, 6, $"M{x} 244 Q{x + 360} 322 {x + 720} 244");
            for (var lamp = 1; lamp < 6; lamp++)
            {
                // Follows the wire, whose height is 244 + 156 * way * (1 - way). With 250 here and
                // the 10 added below, a lamp hangs 16 under it: halfway the wire is at 283 and the
                // lamp at 299.
                float way = lamp / 6f, y = 250 + 156 * way * (1 - way);
                brush.Glow(x + 720 * way, y + 10, 60, 60, C(0xFFD890).WithAlpha(200));
                brush.Oval(x + 720 * way, y + 10, 10, 13, C(0xFFF8E0));
            }
        }
    }
}
