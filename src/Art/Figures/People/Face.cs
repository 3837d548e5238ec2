/*
 * Describes the proportions of a face and draws them in the coordinates of a head surface, with x
 * toward the front and y down. Skull must run before Features, because it stores the outline that
 * nearly all later marks are given. Features then works from the ear over the eyes and brows to
 * the nose and mouth, so later shapes lie on earlier ones. The mood given to the painter sets the
 * eyes, brows and mouth; the painter doesn't read Face.Mood, so the caller has to settle which one
 * applies.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.People;

/// <summary>The features of a face.</summary>
sealed record Face
{
    /// <summary>
    /// Selects another skull outline, on which Jaw has no effect, and also taller eyes, lashes,
    /// thinner brows, a flush and, at rest, coloured lips.
    /// </summary>
    public bool Female { get; init; }
    /// <summary>The width of the jaw.</summary>
    public float Jaw { get; init; } = 1;
    /// <summary>
    /// Scales only the thickness of the brows. Their height and tilt come from the mood and Gentle.
    /// </summary>
    public float Brow { get; init; } = 1;
    /// <summary>From 0 to 1. Lifts the inner ends of the brows.</summary>
    public float Gentle { get; init; }
    /// <summary>How far the upper lids cover the eyes.</summary>
    public float Sleepy { get; init; }
    /// <summary>The length of the lower half of the head.</summary>
    public float Chin { get; init; } = 1;
    /// <summary>How wide the eyes are open.</summary>
    public float Eyes { get; init; } = 1;
    /// <summary>From 1 on it sticks out of the profile.</summary>
    public float Nose { get; init; } = .8f;
    /// <summary>
    /// Has no effect on a masked face.
    /// </summary>
    public bool Freckled { get; init; }
    /// <summary>Adds lines of age.</summary>
    public bool Lined { get; init; }
    /// <summary>
    /// Leaves out the shadow, freckles, lines, nose and mouth. The ear, eyes and brows are still
    /// drawn, so the mood remains visible.
    /// </summary>
    public bool Masked { get; init; }
    /// <summary>A fixed expression. Null follows the stance.</summary>
    public Mood? Mood { get; init; }
}

/// <summary>Draws a head without hair: skull, ear, eyes, brows, nose and mouth, with an expression.</summary>
sealed class FacePainter(Inker inker, Surface head, Face face, Palette palette, Mood mood)
{
    static readonly SKColor White = Tones.Of(0xFFFBF2), Mouth = Tones.Of(0x6B1733), Tongue = Tones.Of(0xE8627A);

    /// <summary>
    /// Positions on the head, four on the near cheek and three on the far one. Each becomes a
    /// stroke only .8 long but 2.8 thick, which reads as a dot.
    /// </summary>
    static readonly (float X, float Y)[] Freckles = [(-1, 15), (5, 18), (11, 15), (8, 22), (38, 14), (41, 19), (36, 20)];

    /// <summary>
    /// Null until Skull has run.
    /// </summary>
    SKPath _skull = null!;

    /// <summary>
    /// Returns the same path that the field keeps, so a caller must not change or dispose it before
    /// Features is done.
    /// </summary>
    public SKPath Skull()
    {
        // Chin scales only heights below the cheeks and Jaw only widths: with both at 1.1, the
        // male jaw point (31, 53) moves to (34.1, 58.3). The mouth has fixed coordinates and
        // doesn't follow.
        var (j, c) = (face.Jaw, face.Chin);
        _skull = face.Female
            ? head.Soft(-41, -18, -41, -50, 0, -59, 36, -50, 43, -20, 39, -2, 43, 10, 37, 30 * c, 25, 49 * c, 12, 48 * c, -10, 36, -25, 20, -38, 6)
            : head.Soft(-41, -18, -41, -50, 0, -59, 36, -51, 44, -22, 40, -2, 45, 12, 42 * j, 36 * c, 31 * j, 53 * c, 9, 53 * c, -15 * j, 42 * c, -27, 22, -38, 6);
        inker.Solid(_skull, palette.Skin, 9);
        return _skull;
    }

    public void Features()
    {
        var skin = palette.Skin;
        var dark = Tones.Mix(Tones.Shade(skin), Tones.Of(0x7A2038), .45f);
        var shade = Tones.Shade(skin);

        // Ear.
        inker.Solid(head.Soft(-27, -8, -18, -12, -10, -2, -12, 12, -19, 17, -26, 8), skin, 3);
        inker.Stroke(head.Line(-21, -4, -14, -1, -18, 8), dark, 2.4f);

        inker.Return(_skull);

        // A flush on the cheek, and the shadow under the brow.
        if (face.Female) inker.Mark(head.Oval(8, 20, 9, 4.5f), Tones.Mix(skin, Tones.Of(0xF0566C), .30f), _skull);
        if (!face.Masked) inker.Mark(head.Soft(24, 8, 31, 15, 33, 21, 22, 22.5f, 27, 17), shade, _skull);

        // The far eye is narrower because the head is turned. The last argument mirrors the hurt
        // shape and limits lashes to the near eye.
        Eye(9, 2, 11.5f, 1);
        Eye(33, 2, 7.6f, -1);
        Brow();
        if (face.Masked) return;
        if (face.Freckled)
            foreach (var (x, y) in Freckles) inker.Stroke(head.Line(x, y, x + .8f, y), dark, 2.8f);
        if (face.Lined)
        {
            inker.Stroke(head.Line(1, 15, 8, 19, 16, 16), shade, 2.4f);
            inker.Stroke(head.Line(18, 24, 12, 32, 11, 40), shade, 2.6f);
            inker.Stroke(head.Line(8, -30, 22, -32, 38, -30), shade, 2.4f);
        }
        // A small nose is only a line within the face. From 1 on it gets a lit shape and a profile
        // line whose tip moves with the value: at 2 it reaches x = 49, past the outline at about
        // 45.
        if (face.Nose < 1) inker.Stroke(head.Line(26, 13, 26 + 9 * face.Nose, 20, 25, 21.5f), dark, 2.6f);
        else
        {
            inker.Mark(head.Soft(25, 2, 31, 2, 30 + 9 * face.Nose, 15, 30 + 8 * face.Nose, 23, 26, 25, 21, 20), Tones.Light(skin, .2f), _skull);
            inker.Stroke(head.Line(29, 6, 30 + 9 * face.Nose, 15, 31 + 9 * face.Nose, 24, 22, 24), dark, 2.8f);
        }
        MouthOf(dark, shade);
    }

    void Eye(float x, float y, float wide, int near)
    {
        // Eyes scales the height fully but the width by half: at 1.2 a male near eye gets a height
        // of 11.4 and a width of 12.65, a factor of only 1.1.
        var high = (face.Female ? 11.5f : 9.5f) * face.Eyes;
        wide *= .5f + face.Eyes * .5f;
        // Closed eyes are a single line, so lids, lashes and Sleepy don't apply.
        if (mood is Mood.Hurt or Mood.Laugh)
        {
            // Hurt draws a wedge with its point toward the nose, hence the mirrored case for the
            // far eye. Laugh draws an arch.
            var line = mood switch
            {
                Mood.Hurt when near == 1 => head.Line(x - wide, y - 6, x + wide * .7f, y + 1, x + wide * .7f, y + 1, x - wide, y + 7),
                Mood.Hurt => head.Line(x + wide, y - 5, x - wide * .7f, y + 1, x - wide * .7f, y + 1, x + wide, y + 7),
                _ => head.Line(x - wide, y + 4, x, y - 8, x + wide, y + 4),
            };
            inker.Stroke(line, Inker.Ink, 4.4f, free: true);
            return;
        }
        // Lowers only the upper edge. The lower edge and the iris use the full height, so a male
        // Grit eye has 7.41 above its middle instead of 9.5 but keeps its iris size.
        var squint = mood switch { Mood.Shout => 1f, Mood.Smirk => .72f, Mood.Grit => .78f, _ => .86f };
        var top = high * squint;
        var eye = head.Soft(x - wide, y + 1, x - wide * .75f, y - top, x + wide * .5f, y - top * 1.02f, x + wide * 1.05f, y - 2,
            x + wide * .7f, y + high * .78f, x - wide * .55f, y + high * .85f);
        inker.Mark(eye, White, _skull);
        // The gaze is shifted slightly forward in both eyes. The layers go from the dark rim over
        // iris and pupil to the highlight, and each covers part of the one before.
        var ix = x + wide * .2f;
        inker.Mark(head.Oval(ix, y, wide * .62f, high * .92f), Tones.Dark(palette.Eyes, .45f), eye);
        inker.Mark(head.Oval(ix + .4f, y + 2.4f, wide * .46f, high * .6f), palette.Eyes, eye);
        inker.Mark(head.Oval(ix, y - .4f, wide * .28f, high * .5f), Inker.Ink, eye);
        inker.Mark(head.Oval(ix + wide * .24f, y - high * .38f, wide * .2f, high * .24f), White, eye);
        // Comes after the pupil in order to cover it. The edge drops by Sleepy times the height at
        // the front and 1.3 times that at the back, so the lid droops outward on the near eye.
        if (face.Sleepy > 0) inker.Mark(head.Soft(x - wide * 1.4f, y - high * 1.6f, x + wide * 1.4f, y - high * 1.6f, x + wide * 1.4f, y - top + face.Sleepy * high, x - wide * 1.4f, y - top + face.Sleepy * high * 1.3f), Tones.Shade(palette.Skin), eye);
        // The upper lid defines the look. Women also have lashes.
        var lid = face.Female ? 4.6f : 3.8f;
        inker.Stroke(head.Line(x - wide * 1.02f, y - 1, x - wide * .6f, y - top * .95f, x + wide * .5f, y - top * .98f, x + wide * 1.02f, y - 2),
            Inker.Ink, lid, free: true);
        if (face.Female && near == 1) inker.Stroke(head.Line(x - wide * .9f, y - 3, x - wide * 1.5f, y - 9), Inker.Ink, 3.6f, free: true);
    }

    /// <summary>
    /// Gentle shifts any mood toward worry: at 1 it turns the Grit values (6, 2) into (-4, -2),
    /// which raises the inner ends and the whole brow, since y points down.
    /// </summary>
    void Brow()
    {
        // A positive tilt lowers the inner ends, for anger. A negative one looks worried.
        var (tilt, up) = mood switch
        {
            Mood.Shout => (6f, -1f),
            Mood.Grit => (6f, 2f),
            Mood.Hurt => (-5f, -1f),
            Mood.Laugh => (-2f, -5f),
            Mood.Smirk => (3f, -1f),
            _ => (4.5f, 0f),
        };
        (tilt, up) = (tilt - 10 * face.Gentle, up - 4 * face.Gentle);
        var thick = (face.Female ? 4.4f : 7) * face.Brow;
        var hair = Tones.Mix(palette.Hair, Inker.Ink, .55f);
        var y = -14 + up;
        inker.Mark(head.Soft(-7, y - tilt * .6f, -7, y - tilt * .6f, 6, y - 5 - tilt * .2f, 21, y + tilt - 2, 21, y + tilt - 2,
            20, y + tilt + thick * .8f, 20, y + tilt + thick * .8f, 6, y + thick * .45f - tilt * .2f), hair, _skull);
        // A smirk lifts only the outer part of the far brow. Its inner end stays level with the
        // near one.
        var raised = mood == Mood.Smirk ? -5 : 0;
        inker.Mark(head.Soft(27, y + tilt - 2, 27, y + tilt - 2, 36, y - 3 + raised, 44, y - tilt * .5f + raised, 44, y - tilt * .5f + raised,
            38, y + thick * .6f + raised, 28, y + tilt + thick * .7f, 28, y + tilt + thick * .7f), hair, _skull);
    }

    /// <summary>
    /// Draws the mouth for the mood, with fills first and the ink line over their edges.
    /// </summary>
    void MouthOf(SKColor dark, SKColor shade)
    {
        switch (mood)
        {
            case Mood.Shout or Mood.Laugh:
                // Tongue and teeth are given the open mouth as their bounds in place of the skull,
                // so they belong to its shape. The outline uses a copy, which keeps this path
                // separate from the stroke.
                var open = mood == Mood.Shout
                    ? head.Soft(10, 27, 10, 27, 24, 24, 36, 26, 36, 26, 36, 40, 24, 45, 13, 38)
                    : head.Soft(7, 26, 7, 26, 22, 29, 38, 23, 38, 23, 34, 39, 22, 43, 11, 37);
                inker.Mark(open, Mouth, _skull);
                inker.Mark(head.Soft(15, 44, 22, 35, 32, 38, 32, 46), Tongue, open);
                inker.Mark(head.Soft(8, 24, 8, 24, 38, 22, 38, 22, 36, 30, 24, 32, 12, 32), White, open);
                inker.Stroke(new SKPath(open), Inker.Ink, 2.8f, free: true);
                break;
            case Mood.Grit or Mood.Hurt:
                // Clenched teeth serve both moods: one line across and two down divide them into
                // six fields.
                var teeth = head.Soft(10, 29, 10, 29, 24, 26, 37, 27, 37, 27, 36, 37, 24, 39, 12, 38);
                inker.Mark(teeth, White, _skull);
                inker.Stroke(head.Line(11, 33.5f, 24, 32.5f, 37, 32), dark, 1.8f);
                inker.Stroke(head.Line(20, 26, 20, 39), dark, 1.5f);
                inker.Stroke(head.Line(29, 26, 29, 39), dark, 1.5f);
                inker.Stroke(new SKPath(teeth), Inker.Ink, 2.8f, free: true);
                break;
            case Mood.Smirk:
                // Only the front corner rises, from y = 36 to 26, and a short crease crosses its
                // end.
                inker.Stroke(head.Line(13, 33, 25, 36, 38, 26), Inker.Ink, 3.4f, free: true);
                inker.Stroke(head.Line(37, 23, 41, 27), dark, 2.4f);
                break;
            default:
                if (face.Female)
                {
                    inker.Mark(head.Soft(17, 32, 23, 29, 27, 30.5f, 31, 28, 36, 31, 28, 37, 22, 37), Tones.Mix(palette.Skin, Tones.Of(0xD42F55), .62f), _skull);
                    inker.Stroke(head.Line(17, 32, 26, 34, 36, 31), Inker.Ink, 2.2f, free: true);
                }
                else
                {
                    inker.Stroke(head.Line(14, 34, 24, 32, 36, 31), Inker.Ink, 3.4f, free: true);
                    inker.Stroke(head.Line(20, 42, 29, 41), shade, 3);
                }
                break;
        }
    }
}
