/*
 * Paints one hand in the coordinates of the surface that Arm passes in, so the same numbers serve
 * the near and the far hand. Hand sends boxing gloves to BoxingGlove, which takes no account of
 * the grip. It finishes an open palm early, and otherwise paints a fist, with a stretched finger
 * for Grip.Point. Shapes are laid over each other, so the order of the calls matters.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.People;

sealed partial class PersonPainter
{
    void Hand(Surface hand, Grip grip)
    {
        if (_costume.Hands == HandWear.Boxing)
        {
            BoxingGlove(hand);
            return;
        }
        var skin = Dyed(Dye.Skin);
        var cloth = _costume.Hands == HandWear.Bare ? skin : Dyed(Dye.Gloves);
        var line = Tones.Mix(Tones.Shade(cloth), Inker.Ink, .45f);
        if (grip == Grip.Open)
        {
            inker.Solid(SurfaceShapes.Joined(
                hand.Soft(-9, -12, 4, -17, 19, -17, 24, 0, 20, 15, 4, 15, -9, 11),
                Finger(16, -12, 39, -17), Finger(18, -4, 45, -5), Finger(18, 4, 43, 7), Finger(15, 11, 36, 18), Finger(4, -12, 14, -31)), cloth, 5);
            inker.Stroke(hand.Line(21, -8, 28, -9), line, 2);
            inker.Stroke(hand.Line(22, 0, 30, 1), line, 2);
            inker.Stroke(hand.Line(20, 8, 27, 10), line, 2);
            // The lines of the palm, and the ball of the thumb.
            inker.Stroke(hand.Line(-1, -11, 9, -5, 10, 7, 3, 13), line, 2.2f);
            inker.Stroke(hand.Line(13, -13, 15, 0, 13, 11), line, 1.8f);
            return;
        }
        // The finger comes before the fist, so that the fist covers its root at x = 20.
        if (grip == Grip.Point) inker.Solid(Finger(20, -12, 64, -16), cloth, 5);
        var fist = hand.Soft(-9, -13, 3, -20, 24, -21, 36, -15, 38, 1, 35, 15, 22, 20, 2, 18, -9, 12);
        inker.Solid(fist, cloth, 6);
        if (_costume.Hands == HandWear.Wrapped)
        {
            // Bandaged palm, bare fingers.
            inker.Mark(hand.Soft(21, -26, 21, -26, 42, -26, 42, 26, 19, 26, 19, 26), skin);
            inker.Stroke(hand.Line(2, -20, 8, 0, 4, 18), line, 1.8f);
            inker.Stroke(hand.Line(11, -20, 16, 0, 12, 18), line, 1.8f);
        }
        // Three lines, starting at heights -8, 1 and 10, part the fist into four fingers.
        for (var i = -1; i < 2; i++) inker.Stroke(hand.Line(23, i * 9 + 1, 39, i * 9.5f + 1), line, 2.4f);
        inker.Solid(hand.Soft(-2, -15, 8, -19, 25, -17, 31, -10, 27, -4, 12, -5, -2, -8), cloth, 4);

        SKPath Finger(float x1, float y1, float x2, float y2)
        {
            // (nx, ny) goes 6 units across the finger and (ex, ey) 6 units along it. From (0, 0)
            // to (10, 0) the sides lie at y = 6 and -6, and the tip at (16, 0). The two points
            // must differ, because a length of zero makes the corners NaN.
            float dx = x2 - x1, dy = y2 - y1, length = MathF.Sqrt(dx * dx + dy * dy), nx = -dy / length * 6,
                ny = dx / length * 6, ex = dx / length * 6, ey = dy / length * 6;
            return hand.Soft(x1 + nx, y1 + ny, x2 + nx, y2 + ny, x2 + ex, y2 + ey, x2 - nx, y2 - ny, x1 - nx, y1 - ny);
        }
    }

    void BoxingGlove(Surface hand)
    {
        var leather = Dyed(Dye.Gloves);
        // The cuff reaches to x = 4 and the glove starts at -4, so the glove must come second to
        // cover the joint.
        inker.Solid(hand.Soft(-16, -18, -16, -18, 4, -17, 4, 17, -16, 18, -16, 18), Dyed(Dye.White), 5);
        inker.Solid(hand.Soft(-4, -22, 14, -32, 40, -30, 54, -14, 54, 10, 42, 27, 16, 28, -4, 20), leather, 9);
        inker.Mark(hand.Soft(26, -24, 40, -22, 46, -12, 38, -14), Tones.Light(leather, .55f));
        inker.Solid(hand.Soft(0, -20, 12, -27, 30, -22, 36, -12, 28, -4, 10, -4), leather, 5);
    }
}
