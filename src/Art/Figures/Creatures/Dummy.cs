/*
 * Paints the dummy from back to front on the body surface that Thing tilts for each moment. Each
 * Solid becomes the part that later Mark and Stroke calls are clipped to, so details have to
 * follow their own part directly, name it, or be free. The tyre goes on a surface that ignores the
 * tilt, and the foot of the post is painted again over it.
 */
using System.Numerics;
using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A decoy made of sacks, a tyre and a traffic cone, with a painted face.</summary>
sealed class Dummy : Thing
{
    /// <summary>
    /// Thing drops the offset but keeps the tilt, so the dummy sways about its foot at (0, 0).
    /// </summary>
    protected override bool Rooted => true;
    protected override Vector2 Face => new(6, -262);
    public override FigureFall Fall => new(94, new(-20, 0));

    protected override void Draw(Inker inker, FigureLook look, Surface body, in Moment moment)
    {
        var cloth = look.Palette.Main;
        var seam = Tones.Dark(cloth, .45f);
        var wood = Tones.Of(0xB9783F);
        Surface ground = (x, y) => new(x, y);
        inker.Solid(body.Soft(-8, -300, -8, -300, 9, -300, 9, -300, 11, -10, 11, -10, -11, -10, -11, -10), wood, 5);

        // The arms: a crossbeam with boxing gloves.
        inker.Solid(body.Soft(-104, -196, -104, -196, 100, -206, 100, -206, 100, -190, 100, -190, -104, -180, -104, -180), wood, 5);
        foreach (var side in new[] { -1, 1 })
        {
            var glove = body.Soft(side * 84, -216, side * 100, -226, side * 128, -222, side * 140, -202, side * 134, -176, side * 108, -168, side * 86, -176);
            inker.Solid(glove, look.Palette.Trim, 8);
            inker.Stroke(body.Line(side * 96, -206, side * 112, -198, side * 104, -184), Tones.Shade(look.Palette.Trim), 3);
        }

        var sack = body.Soft(-40, -222, 38, -226, 54, -200, 50, -150, 56, -110, 44, -82, -44, -80, -56, -110, -48, -150, -54, -196);
        inker.Solid(sack, cloth, 14);
        // The rings go from large to small, since each covers the middle of the one before.
        inker.Mark(body.Oval(4, -152, 33, 36), Tones.Of(0xFAF2E2));
        inker.Mark(body.Oval(4, -152, 23, 25), Tones.Of(0xE23B4E));
        inker.Mark(body.Oval(4, -152, 13, 14), Tones.Of(0xFAF2E2));
        inker.Mark(body.Oval(4, -152, 5, 5.5f), Tones.Of(0xE23B4E));
        inker.Stroke(body.Line(-44, -118, -30, -112, -24, -98), seam, 3);
        for (var i = 0; i < 3; i++) inker.Stroke(body.Line(-42 + i * 8, -108 + i * 5, -34 + i * 8, -118 + i * 5), seam, 2.4f);
        inker.Solid(body.Soft(-58, -94, -58, -94, 0, -84, 58, -94, 58, -94, 58, -82, 58, -82, 0, -72, -58, -82, -58, -82), Tones.Of(0xD9C08A), 4);

        // Kept for the marks of the hurt face, because the band at the neck becomes the current
        // part before the face is painted.
        var head = body.Soft(-38, -240, -42, -280, -24, -306, 12, -310, 42, -292, 46, -256, 32, -228, -20, -226);
        inker.Solid(head, cloth, 11);
        inker.Solid(body.Soft(-36, -234, -36, -234, 4, -226, 38, -234, 38, -234, 36, -222, 36, -222, 4, -214, -34, -222, -34, -222), Tones.Of(0xD9C08A), 4);
        if (moment.Hurt)
        {
            inker.Mark(body.Oval(-4, -268, 9, 9), Tones.Of(0xFAF2E2), head);
            inker.Mark(body.Oval(26, -268, 8, 9), Tones.Of(0xFAF2E2), head);
            inker.Mark(body.Oval(14, -246, 7, 6), Inker.Ink, head);
        }
        else
        {
            foreach (var x in new[] { -4f, 26f })
            {
                // Free, because Stroke can't be given a part, and clipping to the neck band, at
                // about -234 to -214, would cut the eyes away.
                inker.Stroke(body.Line(x - 7, -276, x + 7, -262), Inker.Ink, 5, free: true);
                inker.Stroke(body.Line(x + 7, -276, x - 7, -262), Inker.Ink, 5, free: true);
            }
            inker.Stroke(body.Line(-8, -250, 14, -238, 34, -252), Inker.Ink, 4.4f, free: true);
            for (var i = 0; i < 4; i++) inker.Stroke(body.Line(-1 + i * 9, -250, 0 + i * 9, -240), Inker.Ink, 2.6f, free: true);
        }

        var cone = Tones.Of(0xFF7A2E);
        inker.Solid(body.Soft(-30, -300, -30, -300, -8, -372, -8, -372, 10, -374, 10, -374, 36, -304, 36, -304), cone, 8);
        // Wider than the cone at this height, so the clip trims it to the cone's sides.
        inker.Mark(body.Soft(-30, -324, -30, -324, 40, -328, 40, -328, 40, -344, 40, -344, -30, -340, -30, -340), Tones.Of(0xFAF2E2));
        inker.Solid(body.Soft(-50, -300, -50, -300, 54, -306, 54, -306, 54, -294, 54, -294, -50, -288, -50, -288), cone, 4);

        // The tyre doesn't move with the rest.
        inker.Solid(ground.Soft(-70, -30, -44, -42, 44, -42, 70, -30, 74, -10, 54, 0, -54, 0, -74, -10), Tones.Of(0x45405A), 9);
        inker.Mark(ground.Oval(0, -32, 40, 7), Tones.Of(0x221A30));
        for (var i = -3; i <= 3; i++) inker.Stroke(ground.Line(i * 18, -16, i * 19, -4), Tones.Of(0x2A2338), 3.4f);
        // The tyre has covered the foot of the post, so the piece from -60 to -30 is painted
        // again, ending near the middle of the hole. It uses body, and so leans with the post
        // while the tyre stays still.
        inker.Solid(body.Soft(-9, -60, -9, -60, 9, -60, 9, -60, 11, -30, 11, -30, -11, -30, -11, -30), wood, 5);
    }
}
