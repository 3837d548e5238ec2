/*
 * Paints the single objects that stand on the pavement: a street lamp, a hydrant, a bin, crates, a
 * newspaper box and a bike. Every method takes the brush, an anchor x and foot, the y of the
 * ground; y grows downward, so heights are subtracted from foot. Kerb in the same class picks the
 * places and makes the calls. Nothing is kept between calls, and later strokes cover earlier ones,
 * so bodies come before their shading and details.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

// Objects on the pavement
static partial class Street
{
    static void Lamp(Brush brush, float x, float foot)
    {
        var iron = C(0x2A2348);
        brush.Box(x - 18, foot - 34, 36, 34, iron, 5, 4);
        // The post ends at foot - 30, inside the base that starts at foot - 34, so the joint shows
        // no gap.
        brush.Box(x - 7, foot - 560, 14, 530, iron, 5, 3);
        brush.Box(x - 7, foot - 560, 5, 530, C(0x5A4E8A), 0, 2);
        brush.Stroke(x, foot - 556, x + 84, foot - 582, 20, Brush.Ink);
        brush.Stroke(x, foot - 556, x + 84, foot - 582, 10, iron);
        // The head spans x + 52 to x + 150, so its centre is x + 101, the x that the glows and the
        // beam below use. Move them together.
        brush.Shape(iron, 5, x + 62, foot - 590, x + 140, foot - 590, x + 150, foot - 566, x + 52, foot - 566);
        brush.Box(x + 60, foot - 566, 82, 12, C(0xFFF0C4), 0, 5);
        brush.Glow(x + 101, foot - 556, 180, 130, C(0xFFDFA0).WithAlpha(200));
        // The light of the lamp on the pavement.
        brush.Beam(x + 101, foot - 556, 39, x + 101, foot + 40, 229, C(0xFFDFA0).WithAlpha(70));
        brush.Glow(x + 101, foot + 14, 230, 34, C(0xFFDFA0).WithAlpha(90));
    }

    static void Hydrant(Brush brush, float x, float foot)
    {
        var red = C(0xD8433F);
        brush.Box(x - 24, foot - 12, 48, 12, red, 5, 3);
        brush.Box(x - 17, foot - 74, 34, 64, red, 5, 5);
        brush.Box(x + 4, foot - 74, 13, 64, C(0x96283A), 0, 4);
        brush.Box(x - 31, foot - 56, 62, 16, red, 4, 6);
        brush.Oval(x, foot - 78, 24, 19, Brush.Ink);
        brush.Oval(x, foot - 77, 18, 14, red);
        brush.Oval(x - 6, foot - 82, 5, 4, C(0xFF9A8A));
    }

    static void Bin(Brush brush, float x, float foot)
    {
        var tin = C(0x6F7AA8);
        brush.Shape(tin, 5, x - 40, foot - 104, x + 40, foot - 104, x + 33, foot, x - 33, foot);
        // The step is 15 at the top and 12.5 at the bottom, so the grooves lean in with the
        // tapered sides: i = 2 runs from x + 30 down to x + 25.
        for (var i = -2; i <= 2; i++) brush.Stroke(x + i * 15, foot - 96, x + i * 12.5f, foot - 8, 5, C(0x454E7C));
        brush.Box(x - 47, foot - 118, 94, 16, C(0x8D98C4), 5, 6);
        brush.Shape(C(0x2E2650), 5, x - 30, foot - 118, x - 36, foot - 146, x - 6, foot - 158, x + 26, foot - 142, x + 30, foot - 118);
        brush.Stroke(x - 22, foot - 140, x - 8, foot - 150, 4, C(0x665C98));
    }

    static void Crates(Brush brush, float x, float foot)
    {
        // Two crates stand side by side with a gap of 4. The third is 70 higher and lies across
        // that gap, from x - 22 to x + 52.
        foreach (var (dx, dy) in ((float, float)[])[(-58, 0), (20, 0), (-22, -70)])
        {
            brush.Box(x + dx, foot - 70 + dy, 74, 66, C(0xA8683C), 5, 3);
            brush.Box(x + dx, foot - 70 + dy, 74, 10, C(0xD08E54));
            brush.Stroke(x + dx + 7, foot - 54 + dy, x + dx + 67, foot - 12 + dy, 8, C(0x7A4528));
            brush.Box(x + dx, foot - 16 + dy, 74, 11, C(0x7A4528));
        }
    }

    static void Paper(Brush brush, float x, float foot)
    {
        brush.Box(x - 36, foot - 116, 72, 116, C(0x2F7FB8), 5, 6);
        brush.Box(x + 12, foot - 116, 24, 116, C(0x1F5688), 0, 4);
        brush.Box(x - 27, foot - 104, 54, 48, C(0xF4ECDC), 3, 3);
        brush.Word("NEWS", x, foot - 92, 22, C(0xC0392B));
        for (var i = 0; i < 3; i++) brush.Box(x - 21, foot - 78 + i * 7, 42, 3, C(0x8A84A0));
        brush.Box(x - 20, foot - 40, 40, 6, Brush.Ink, 0, 3);
    }

    static void Bike(Brush brush, float x, float foot)
    {
        using var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke };
        foreach (var wheel in (float[])[x - 62, x + 62])
        {
            pen.Color = Brush.Ink;
            pen.StrokeWidth = 12;
            brush.Canvas.DrawCircle(wheel, foot - 44, 38, pen);
            pen.Color = C(0x7C86B4);
            pen.StrokeWidth = 3;
            brush.Canvas.DrawCircle(wheel, foot - 44, 37, pen);
            // Six steps of 1.05 radians, about 60 degrees each, go once round the wheel.
            for (var spoke = 0; spoke < 6; spoke++)
                brush.Stroke(wheel, foot - 44, wheel + 36 * MathF.Cos(spoke * 1.05f), foot - 44 + 36 * MathF.Sin(spoke * 1.05f), 1.5f, C(0x7C86B4));
        }
        // The whole frame is drawn wide in ink first and then narrow in colour. Outlining bar by
        // bar would put ink across joints that are already coloured.
        foreach (var (line, colour) in ((float, SKColor)[])[(15, Brush.Ink), (7, C(0xF0A03C))])
        {
            brush.Stroke(x - 62, foot - 44, x - 22, foot - 104, line, colour);
            brush.Stroke(x - 22, foot - 104, x + 42, foot - 104, line, colour);
            brush.Stroke(x - 22, foot - 104, x + 2, foot - 44, line, colour);
            brush.Stroke(x + 2, foot - 44, x + 42, foot - 104, line, colour);
            brush.Stroke(x + 62, foot - 44, x + 38, foot - 128, line, colour);
        }
        brush.Box(x - 44, foot - 122, 40, 11, C(0x3A2E58), 4, 5);
        brush.Stroke(x + 38, foot - 128, x + 18, foot - 134, 9, Brush.Ink);
    }
}
