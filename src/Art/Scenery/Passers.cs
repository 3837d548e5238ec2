using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>What crosses a place behind the fighters. Each is a layer of its own, named like the one before which it passes.</summary>
static class Passers
{
    /// <summary>It can be heard before it comes, and blows its horn when it has gone.</summary>
    public static readonly BackdropLayer Train = new("mg", canvas => With(canvas, Cars))
    {
        Passage = new(2760, -1500, Start: 5400, End: -24000) { Sounds = [("UI_TRAINPASS", 3), ("UI_TRAINHORN", 6)] },
    };

    public static readonly BackdropLayer Biker = new("fg", canvas => With(canvas, Motorbike)) { Passage = new(300, 620, Start: -3600, End: 6800) };

    public static readonly BackdropLayer Blimp = new("bg", canvas => With(canvas, Airship)) { Passage = new(430, -34, Start: 1100, End: -1700) };

    public static readonly BackdropLayer Drone = new("bg", canvas => With(canvas, Camera)) { Passage = new(150, 130, Start: -1300, End: 1700) };

    static void With(SKCanvas canvas, Action<Brush> draw)
    {
        using var brush = new Brush(canvas, 1);
        draw(brush);
    }

    static void Cars(Brush brush)
    {
        const float Rail = 788, Car = 900;
        var red = C(0xD0343C);
        for (var car = 0; car < 3; car++)
        {
            float x = 24 + car * (Car + 6), nose = car == 0 ? 120 : 0;
            foreach (var wheel in (float[])[150, 230, 690, 770])
            {
                brush.Oval(x + wheel, Rail - 24, 27, 24, Brush.Ink);
                brush.Oval(x + wheel, Rail - 24, 14, 13, C(0x8C9CB8));
            }
            brush.Box(x + 60, Rail - 52, Car - 120, 28, C(0x242C4C), 4);
            brush.Curve(red, 7, $"M{x + nose} {Rail - 312} H{x + Car} V{Rail - 46} H{x + nose * .1f} Q{x - nose * .06f} {Rail - 150} {x + nose} {Rail - 312} Z");
            brush.Curve(C(0xF4ECDC), 0, $"M{x + nose * .28f} {Rail - 128} H{x + Car} V{Rail - 92} H{x + nose * .14f} Z");
            brush.Box(x + nose + 8, Rail - 306, Car - nose - 12, 14, C(0xFF8C7C));
            brush.Box(x + nose * .2f + 4, Rail - 64, Car - nose * .2f - 8, 14, C(0x8C1C30));
            for (var window = 0; window < 6; window++)
            {
                var at = x + 150 + window * 122;
                var isDoor = window is 1 or 4;
                brush.Box(at, Rail - 262, isDoor ? 84 : 98, isDoor ? 200 : 104, isDoor ? C(0xA8283C) : C(0x3C1830), 5, 8);
                brush.Fade(at + 8, Rail - 252, isDoor ? 68 : 82, 84, C(0xFFF4C0), Warm);
                if (isDoor || window == 3) continue;
                brush.Canvas.Save();
                brush.Canvas.ClipRect(SKRect.Create(at + 8, Rail - 252, 82, 84));
                brush.Person(at + 47, Rail - 206, 19, C(0x8C4438));
                brush.Canvas.Restore();
            }
            if (car > 0) continue;
            // The driver's window and the lamps of the front.
            brush.Shape(C(0x9CE0F8), 5, x + 96, Rail - 262, x + 132, Rail - 262, x + 132, Rail - 168, x + 54, Rail - 168);
            brush.Oval(x + 30, Rail - 108, 17, 17, Brush.Ink);
            brush.Oval(x + 30, Rail - 108, 12, 12, C(0xFFFCE0));
            brush.Glow(x + 26, Rail - 108, 48, 60, C(0xFFF0B0));
        }
    }

    static void Motorbike(Brush brush)
    {
        const float Foot = 908;
        foreach (var wheel in (float[])[66, 222])
        {
            brush.Oval(wheel, Foot - 34, 38, 38, Brush.Ink);
            brush.Oval(wheel, Foot - 34, 24, 24, C(0x6C7CA8));
            brush.Oval(wheel, Foot - 34, 9, 9, Brush.Ink);
        }
        brush.Curve(C(0xF08A2C), 5, $"M48 {Foot - 84} L120 {Foot - 78} L152 {Foot - 104} L204 {Foot - 104} L226 {Foot - 62} L176 {Foot - 40} H104 Z");
        brush.Box(104, Foot - 50, 74, 24, C(0x3C4468), 5, 6);
        brush.Stroke(204, Foot - 100, 224, Foot - 36, 10, C(0x8C9CC8));
        // The rider.
        brush.Stroke(112, Foot - 88, 150, Foot - 54, 24, Brush.Ink);
        brush.Stroke(112, Foot - 88, 150, Foot - 54, 15, C(0x30407C));
        brush.Curve(C(0x38284C), 5, $"M92 {Foot - 88} C88 {Foot - 130} 118 {Foot - 158} 150 {Foot - 152} L158 {Foot - 130} L132 {Foot - 84} Z");
        brush.Stroke(146, Foot - 138, 198, Foot - 116, 19, Brush.Ink);
        brush.Stroke(146, Foot - 138, 198, Foot - 116, 11, C(0x54407C));
        brush.Oval(166, Foot - 172, 31, 30, Brush.Ink);
        brush.Oval(166, Foot - 172, 25, 25, C(0xE8404C));
        brush.Box(168, Foot - 182, 24, 16, C(0x8CE4FF), 3, 6);
        brush.Oval(228, Foot - 92, 10, 12, C(0xFFF8D0));
        brush.Glow(236, Foot - 92, 60, 34, C(0xFFF0B0));
        brush.Oval(46, Foot - 84, 7, 7, C(0xFF4A4A));
    }

    static void Airship(Brush brush)
    {
        const float Y = 372;
        brush.Shape(C(0x5C3C94), 5, 350, Y - 10, 418, Y - 66, 418, Y - 8, 418, Y + 62, 350, Y + 16);
        brush.Box(150, Y + 56, 110, 34, C(0x3C2C6C), 5, 10);
        for (var window = 0; window < 4; window++) brush.Box(162 + window * 24, Y + 66, 14, 10, Warm, 0, 2);
        brush.Oval(204, Y, 196, 70, Brush.Ink);
        brush.Oval(204, Y, 190, 64, C(0x7C54C0));
        brush.Oval(196, Y - 18, 160, 36, C(0xA884E0));
        brush.Box(84, Y - 26, 236, 54, C(0x1C1240), 4, 10);
        brush.Word("FIGHT NIGHT", 202, Y, 44, Gold, 220, true);
    }

    static void Camera(Brush brush)
    {
        const float Y = 330;
        foreach (var side in (int[])[-1, 1])
        {
            brush.Stroke(75, Y, 75 + side * 46, Y - 14, 7, Brush.Ink);
            brush.Oval(75 + side * 46, Y - 20, 25, 5, C(0x9CC8F0));
        }
        brush.Oval(75, Y + 2, 29, 23, Brush.Ink);
        brush.Oval(75, Y + 2, 24, 18, C(0x4C6CC0));
        brush.Oval(86, Y + 4, 9, 9, C(0xFF4A5A));
        brush.Glow(86, Y + 4, 30, 30, C(0xFF4A5A));
    }
}
