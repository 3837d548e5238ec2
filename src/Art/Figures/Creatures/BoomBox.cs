/*
 * Draws the boom box from back to front: feet, handle and aerial, then the case, the speakers and
 * the tape deck. The phase and force of the moment feed one factor, beat, that makes the speaker
 * cones and pupils throb together. The case follows the body surface, whereas the feet stay flat
 * on the floor unless the figure lies.
 */
using System.Numerics;
using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A walking boom box with two speakers as eyes and a tape deck as its mouth.</summary>
sealed class BoomBox : Thing
{
    protected override float Depth => .46f;
    protected override Vector2 Face => new(6, -130);
    public override FigureFall Fall => new(12);

    protected override void Draw(Inker inker, FigureLook look, Surface body, in Moment moment)
    {
        var palette = look.Palette;
        var dark = Tones.Of(0x332C48);
        // The absolute value gives four beats in one phase, each up to 1.09. A force of 1 adds .22
        // on top, and a negative force adds nothing.
        var beat = 1 + .09f * MathF.Abs(MathF.Sin(moment.Phase * MathF.Tau * 2)) + MathF.Max(0, moment.Force) * .22f;
        // A lambda can't capture the in parameter, so the offset is copied first.
        var step = moment.Move;
        // Standing feet ignore the tilt of the body. When the figure lies they must turn with the
        // case, or they would be left behind on the floor.
        var ground = moment.Lies ? body : (x, y) => step + new Vector2(x, y);
        foreach (var x in new[] { -56f, 52f })
        {
            inker.Solid(ground.Soft(x - 20, -26, x - 22, 0, x - 22, 0, x + 36, 0, x + 36, 0, x + 34, -16, x + 12, -26), palette.Trim, 6);
            inker.Mark(ground.Soft(x - 30, -6, x - 30, -6, x + 44, -6, x + 44, -6, x + 44, 4, x + 44, 4, x - 30, 4, x - 30, 4), Tones.Of(0xFAF2E2));
            inker.Solid(ground.Soft(x - 9, -44, x - 9, -44, x + 9, -44, x + 9, -44, x + 10, -18, x - 12, -18), dark, 3);
        }
        // The handle and the aerial end at about -206, a little below the top edge of the case,
        // which is drawn later and hides their ends.
        inker.Solid(body.Soft(-92, -206, -92, -206, -80, -246, -56, -250, 66, -250, 90, -242, 100, -206, 100, -206, 86, -206, 86, -206, 76, -232, 60, -236, -54, -236, -68, -230, -78, -206, -78, -206), Tones.Of(0xB9C3DA), 4);
        inker.Solid(body.Soft(70, -206, 70, -206, 108, -306, 108, -306, 113, -304, 113, -304, 80, -204, 80, -204), Tones.Of(0xB9C3DA), 2);
        inker.Solid(body.Oval(111, -308, 6, 6), palette.Eyes, 2);

        var box = body.Soft(-122, -206, -116, -212, 120, -214, 126, -206, 126, -44, 118, -36, -116, -36, -122, -44);
        inker.Solid(box, palette.Main, 16);
        // The stripe is wider than the case, 140 against about 126, and relies on being cut off at
        // the shape drawn just before it.
        inker.Mark(body.Soft(-140, -186, -140, -186, 140, -188, 140, -188, 140, -176, 140, -176, -140, -174, -140, -174), palette.Second);
        for (var i = 0; i < 5; i++) inker.Solid(body.Soft(-34 + i * 17, -206, -34 + i * 17, -206, -23 + i * 17, -206, -23 + i * 17, -206, -23 + i * 17, -193, -23 + i * 17, -193, -34 + i * 17, -193, -34 + i * 17, -193), i == 3 ? palette.Trim : Tones.Of(0xE8E2F2), 2);
        foreach (var x in new[] { -66f, 74f })
        {
            inker.Solid(body.Oval(x, -118, 45, 47), dark, 6);
            var cone = body.Oval(x, -118, 36 * beat, 38 * beat);
            inker.Solid(cone, Tones.Of(0x5B5274), 5);
            if (moment.Hurt)
            {
                inker.Stroke(body.Line(x - 14, -132, x + 14, -104), palette.Eyes, 7);
                inker.Stroke(body.Line(x + 14, -132, x - 14, -104), palette.Eyes, 7);
                // Crosses replace the eyes of a hurt box, so the eye and the eyelid are skipped.
                continue;
            }
            Eye(inker, body, x + 3, -116, palette.Eyes, 19 * beat, cone);
            // An eyelid that slants down toward the middle, for an angry look.
            inker.Mark(body.Soft(x - 46, x < 0 ? -168 : -138, x - 46, x < 0 ? -142 : -118, x + 46, x < 0 ? -118 : -142, x + 46, -168), dark, cone);
        }
        var deck = body.Soft(-30, -86, -30, -86, 38, -87, 38, -87, 44, -52, 44, -52, -36, -50, -36, -50);
        inker.Solid(deck, Tones.Of(0x241C36), 0);
        for (var i = 0; i < 6; i++)
        {
            // The upper teeth start at -90, above the deck, and the lower ones at -46, below it;
            // passing deck cuts them off at its edge. Their tips at -72 and -62 leave a gap of 10.
            inker.Mark(body.Soft(-34 + i * 13, -90, -34 + i * 13, -90, -22 + i * 13, -90, -22 + i * 13, -90, -28 + i * 13, -72, -28 + i * 13, -72), Tones.Of(0xFAF2E2), deck);
            inker.Mark(body.Soft(-34 + i * 13, -46, -34 + i * 13, -46, -22 + i * 13, -46, -22 + i * 13, -46, -28 + i * 13, -62, -28 + i * 13, -62), Tones.Of(0xFAF2E2), deck);
        }
    }
}
