/*
 * Defines moving things as layers, each with a drawing and a passage that says how it travels. The
 * drawings start at the left edge of the layer and know nothing of the movement, but they must fit
 * the length given in the passage and face the way the speed points. Each is painted from back to
 * front through a brush that exists only for that one call. Dark shapes slightly larger than the
 * coloured ones on top of them serve as outlines.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>Things that cross a place behind the fighters. Each is a layer of its own, with the name of the layer in front of which it passes.</summary>
static class Passers
{
    /// <summary>A train that is heard before it appears, and sounds its horn when it is gone.</summary>
    public static readonly BackdropLayer Train = new("mg", canvas => With(canvas, Cars))
    {
        Passage = new(2760, -1500, Start: 5400, End: -24000) { Sounds = [("UI_TRAINPASS", 3), ("UI_TRAINHORN", 6)] },
    };

    /// <summary>Vehicles and their drivers at night.</summary>
    public static readonly BackdropLayer Traffic = new("fg", canvas => With(canvas, Vehicles))
    {
        Passage = new(LaneOfOne, 620, Start: -2200, End: 2200) { Kinds = 5, Pause = (9, 40) },
    };

    /// <summary>
    /// Crosses 2800 pixels at 34 per second, so one flight takes about 82 seconds.
    /// </summary>
    public static readonly BackdropLayer Blimp = new("bg", canvas => With(canvas, Airship)) { Passage = new(430, -34, Start: 1100, End: -1700) };

    /// <summary>
    /// The rotors reach from 4 to 146, which just fits the length of 150.
    /// </summary>
    public static readonly BackdropLayer Drone = new("bg", canvas => With(canvas, Camera)) { Passage = new(150, 130, Start: -1300, End: 1700) };

    /// <summary>The width of each vehicle's area in the picture.</summary>
    const int LaneOfOne = 540;

    /// <summary>The row where the wheels touch the street.</summary>
    const float Foot = 908;

    /// <summary>
    /// The canvas stays with the caller. Only the brush is disposed here.
    /// </summary>
    static void With(SKCanvas canvas, Action<Brush> draw)
    {
        using var brush = new Brush(canvas, 1);
        draw(brush);
    }

    static void Cars(Brush brush)
    {
        // Car is the length of one carriage here and hides the method of that name. Three
        // carriages with gaps of 6 end at 2736, within the 2760 of the passage.
        const float Rail = 788, Car = 900;
        var red = C(0xD0343C);
        for (var car = 0; car < 3; car++)
        {
            // Only the first carriage has a slanted nose, on the left, because the train moves
            // that way.
            float x = 24 + car * (Car + 6), nose = car == 0 ? 120 : 0;
            foreach (var wheel in (float[])[150, 230, 690, 770])
            {
                // The wheels reach down exactly to the rail. They come first, so that the box
                // below the carriage hides their upper halves.
                brush.Oval(x + wheel, Rail - 24, 27, 24, Brush.Ink);
                brush.Oval(x + wheel, Rail - 24, 14, 13, C(0x8C9CB8));
            }
            brush.Box(x + 60, Rail - 52, Car - 120, 28, C(0x242C4C), 4);
            // With a nose of 0, all the offsets vanish and the outline becomes a plain rectangle.
            // With 120, the roof starts at 120 but the lower edge at 12, joined by a curve.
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
                // Windows 1 and 4 are doors, and 3 stays empty, so passengers sit behind 0, 2 and
                // 5.
                if (isDoor || window == 3) continue;
                brush.Canvas.Save();
                // Cuts the passenger off at the edges of the pane, so that nobody covers the frame
                // or the wall.
                brush.Canvas.ClipRect(SKRect.Create(at + 8, Rail - 252, 82, 84));
                brush.Person(at + 47, Rail - 206, 19, C(0x8C4438));
                brush.Canvas.Restore();
            }
            // The rest belongs to the nose, which only the first carriage has.
            if (car > 0) continue;
            // The driver's window and the lamps of the front.
            brush.Shape(C(0x9CE0F8), 5, x + 96, Rail - 262, x + 132, Rail - 262, x + 132, Rail - 168, x + 54, Rail - 168);
            brush.Oval(x + 30, Rail - 108, 17, 17, Brush.Ink);
            brush.Oval(x + 30, Rail - 108, 12, 12, C(0xFFFCE0));
            brush.Glow(x + 26, Rail - 108, 48, 60, C(0xFFF0B0));
        }
    }

    static void Vehicles(Brush brush)
    {
        // The number of entries must match Kinds of the traffic layer, and their order is the
        // order of the areas in the picture.
        Action[] all =
        [
            () => Motorbike(brush, C(0xF08A2C), C(0x54407C), C(0xE8404C)),
            () => Car(brush, C(0xFFC63A), "TAXI"),
            () => Bicycle(brush),
            () => Motorbike(brush, C(0x2CB0A8), C(0x8C3458), C(0xFFE07C), hasBox: true),
            () => Car(brush, C(0x7A4CD8), ""),
        ];
        foreach (var draw in all)
        {
            draw();
            // Each vehicle is drawn as if it stood at x = 0, so the canvas moves on by one area:
            // the third one starts at 1080.
            brush.Canvas.Translate(LaneOfOne, 0);
        }
        // Takes back all five steps, 2700 pixels, so that the caller finds the canvas where it
        // was.
        brush.Canvas.Translate(-LaneOfOne * all.Length, 0);
    }

    /// <summary>
    /// Faces right, like all vehicles here, since the traffic has a positive speed.
    /// </summary>
    static void Car(Brush brush, SKColor paint, string sign)
    {
        SKColor shade = Brush.Mix(paint, Brush.Ink, .35f), glass = C(0x8CC8F0);
        if (sign.Length > 0)
        {
            // Comes before the body, whose roof at 186 above the street covers the lowest 4 pixels
            // of the sign. That makes it sit on the roof.
            brush.Box(206, Foot - 226, 92, 44, C(0xFFF8D0), 5, 8);
            brush.Word(sign, 252, Foot - 207, 26, Brush.Ink, 80);
        }
        brush.Curve(paint, 6, $"M36 {Foot - 44} V{Foot - 96} Q40 {Foot - 116} 92 {Foot - 120} L148 {Foot - 178} Q156 {Foot - 186} 176 {Foot - 186} H318 Q334 {Foot - 186} 346 {Foot - 176} L402 {Foot - 120} L476 {Foot - 104} Q500 {Foot - 98} 500 {Foot - 72} V{Foot - 44} Z");
        brush.Curve(glass, 5, $"M124 {Foot - 122} L162 {Foot - 168} H238 V{Foot - 122} Z");
        brush.Curve(glass, 5, $"M254 {Foot - 122} V{Foot - 168} H318 L372 {Foot - 122} Z");
        // The driver.
        brush.Oval(304, Foot - 138, 15, 17, C(0x8C4438));
        // Drawn after the driver's head and 3 pixels inside the body on each side, so that the
        // dark outline stays whole.
        brush.Box(39, Foot - 66, 458, 20, shade);
        brush.Stroke(246, Foot - 116, 246, Foot - 52, 4, shade);
        brush.Box(262, Foot - 104, 30, 8, shade, 0, 4);
        foreach (var wheel in (float[])[128, 408])
        {
            // The wheels lie over the body, and their dark discs reach 34 pixels above its lower
            // edge. This saves cutting out wheel arches.
            brush.Oval(wheel, Foot - 36, 42, 42, Brush.Ink);
            brush.Oval(wheel, Foot - 36, 22, 22, C(0x9CA8C8));
            brush.Oval(wheel, Foot - 36, 8, 8, Brush.Ink);
        }
        brush.Box(34, Foot - 98, 14, 22, C(0xFF4A4A), 3, 4);
        brush.Oval(488, Foot - 84, 10, 13, C(0xFFF8D0));
        brush.Glow(496, Foot - 84, 44, 34, C(0xFFF0B0));
    }

    static void Bicycle(Brush brush)
    {
        var frame = C(0xFF5C9C);
        foreach (var wheel in (float[])[64, 220])
        {
            brush.Ring(wheel, Foot - 40, 36, 10, Brush.Ink);
            brush.Ring(wheel, Foot - 40, 36, 3, C(0x9CA8C8));
        }
        // The second and fourth numbers are heights above the street, not rows. Each tube leaves
        // 3.5 pixels of dark outline on both sides.
        foreach (var (x, y, toX, toY) in ((float, float, float, float)[])[(64, 40, 134, 40), (64, 40, 108, 98), (108, 98, 134, 40), (108, 98, 194, 98), (134, 40, 194, 98), (190, 118, 220, 40)])
        {
            brush.Stroke(x, Foot - y, toX, Foot - toY, 13, Brush.Ink);
            brush.Stroke(x, Foot - y, toX, Foot - toY, 6, frame);
        }
        // The rider.
        brush.Stroke(110, Foot - 112, 154, Foot - 76, 22, Brush.Ink);
        // Both dark strokes of the leg come before both blue ones. In pairs, the outline of the
        // shin would cut through the colour at the knee.
        brush.Stroke(154, Foot - 76, 136, Foot - 34, 20, Brush.Ink);
        brush.Stroke(110, Foot - 112, 154, Foot - 76, 13, C(0x3C6CC0));
        brush.Stroke(154, Foot - 76, 136, Foot - 34, 11, C(0x3C6CC0));
        brush.Curve(C(0x38B47C), 5, $"M90 {Foot - 108} C90 {Foot - 150} 124 {Foot - 182} 158 {Foot - 178} L166 {Foot - 154} L132 {Foot - 104} Z");
        // The arm lies on the jacket and ends near the top of the fork at 190, 118. If the frame
        // moves, the arm and the leg must move with it.
        brush.Stroke(152, Foot - 160, 194, Foot - 120, 18, Brush.Ink);
        brush.Stroke(152, Foot - 160, 194, Foot - 120, 10, C(0x2C8C64));
        brush.Oval(176, Foot - 202, 27, 28, Brush.Ink);
        brush.Oval(176, Foot - 202, 21, 22, C(0xC88058));
        brush.Curve(C(0xFFC63A), 4, $"M150 {Foot - 208} C150 {Foot - 238} 198 {Foot - 238} 200 {Foot - 210} L220 {Foot - 206} V{Foot - 200} H152 Z");
        brush.Oval(222, Foot - 108, 7, 9, C(0xFFF8D0));
        brush.Glow(230, Foot - 108, 40, 26, C(0xFFF0B0));
    }

    static void Motorbike(Brush brush, SKColor paint, SKColor jacket, SKColor helmet, bool hasBox = false)
    {
        foreach (var wheel in (float[])[66, 222])
        {
            brush.Oval(wheel, Foot - 34, 38, 38, Brush.Ink);
            brush.Oval(wheel, Foot - 34, 24, 24, C(0x6C7CA8));
            brush.Oval(wheel, Foot - 34, 9, 9, Brush.Ink);
        }
        brush.Curve(paint, 5, $"M48 {Foot - 84} L120 {Foot - 78} L152 {Foot - 104} L204 {Foot - 104} L226 {Foot - 62} L176 {Foot - 40} H104 Z");
        brush.Box(104, Foot - 50, 74, 24, C(0x3C4468), 5, 6);
        brush.Stroke(204, Foot - 100, 224, Foot - 36, 10, C(0x8C9CC8));
        // The rider.
        brush.Stroke(112, Foot - 88, 150, Foot - 54, 24, Brush.Ink);
        brush.Stroke(112, Foot - 88, 150, Foot - 54, 15, C(0x30407C));
        // The body is darker than the jacket's colour, so that the arm in the full colour stands
        // out in front of it.
        brush.Curve(Brush.Mix(jacket, Brush.Ink, .4f), 5, $"M92 {Foot - 88} C88 {Foot - 130} 118 {Foot - 158} 150 {Foot - 152} L158 {Foot - 130} L132 {Foot - 84} Z");
        brush.Stroke(146, Foot - 138, 198, Foot - 116, 19, Brush.Ink);
        brush.Stroke(146, Foot - 138, 198, Foot - 116, 11, jacket);
        brush.Oval(166, Foot - 172, 31, 30, Brush.Ink);
        brush.Oval(166, Foot - 172, 25, 25, helmet);
        brush.Box(168, Foot - 182, 24, 16, C(0x8CE4FF), 3, 6);
        brush.Oval(228, Foot - 92, 10, 12, C(0xFFF8D0));
        brush.Glow(236, Foot - 92, 60, 34, C(0xFFF0B0));
        brush.Oval(46, Foot - 84, 7, 7, C(0xFF4A4A));
        if (!hasBox) return;
        // Comes last, because it covers part of the rider's back. It ends above the tail lamp,
        // which stays visible.
        brush.Box(22, Foot - 168, 70, 66, C(0xF4ECDC), 5, 8);
        brush.Word("PIZZA", 57, Foot - 135, 22, C(0xE8404C), 60);
    }

    static void Airship(Brush brush)
    {
        const float Y = 372;
        // The fin is at the right, as the airship flies to the left. The hull is drawn later and
        // covers where the fin and the cabin join it.
        brush.Shape(C(0x5C3C94), 5, 350, Y - 10, 418, Y - 66, 418, Y - 8, 418, Y + 62, 350, Y + 16);
        brush.Box(150, Y + 56, 110, 34, C(0x3C2C6C), 5, 10);
        for (var window = 0; window < 4; window++) brush.Box(162 + window * 24, Y + 66, 14, 10, Warm, 0, 2);
        brush.Oval(204, Y, 196, 70, Brush.Ink);
        brush.Oval(204, Y, 190, 64, C(0x7C54C0));
        brush.Oval(196, Y - 18, 160, 36, C(0xA884E0));
        brush.Box(84, Y - 26, 236, 54, C(0x1C1240), 4, 10);
        // The board is 236 wide. A limit of 220 leaves 8 pixels free on each side.
        brush.Word("FIGHT NIGHT", 202, Y, 44, Gold, 220, true);
    }

    static void Camera(Brush brush)
    {
        const float Y = 330;
        foreach (var side in (int[])[-1, 1])
        {
            // The sides -1 and 1 mirror arm and rotor around the middle at 75, which gives rotors
            // at 29 and 121.
            brush.Stroke(75, Y, 75 + side * 46, Y - 14, 7, Brush.Ink);
            brush.Oval(75 + side * 46, Y - 20, 25, 5, C(0x9CC8F0));
        }
        brush.Oval(75, Y + 2, 29, 23, Brush.Ink);
        brush.Oval(75, Y + 2, 24, 18, C(0x4C6CC0));
        // The lens sits right of the middle, in the direction of flight.
        brush.Oval(86, Y + 4, 9, 9, C(0xFF4A5A));
        brush.Glow(86, Y + 4, 30, 30, C(0xFF4A5A));
    }
}
