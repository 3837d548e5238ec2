/*
 * Describes hair as lists of pieces in head coordinates, built once and then shared by whoever
 * reads the fields. Most styles combine a Patch for the outline, a Mark with a positive Tone
 * inside it and Seams with a negative Tone for the strands. Hair that hangs or stands behind the
 * head goes to Nape, and the rest to Head. A larger first number lies further to the front and a
 * smaller second number lies higher. Patch and Mark take plain pairs of numbers, while a Seam has
 * one extra number before its pairs. The order of the fields matters where one list is spread into
 * another.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

static partial class HairStyles
{
    /// <summary>
    /// The outline goes back and forth between tips and valleys. Tips such as -86, -26 are written
    /// twice and the valleys between them, such as -50, -14, once. Keep that pattern when adding a
    /// spike: one doubled point outside, one single point further in.
    /// </summary>
    public static readonly Piece[] Spiky =
    [
        new Patch(Head, Hair, -46, 24, -46, 24, -44, 4, -72, 8, -72, 8, -50, -14, -86, -26, -86, -26, -54, -36, -74, -70, -74, -70, -36, -58, -36, -94, -36, -94, -8, -64, 12, -94, 12, -94, 18, -64, 48, -78, 48, -78, 44, -50, 62, -40, 62, -40, 48, -26, 50, -6, 50, -6, 38, -22, 32, -4, 32, -4, 24, -22, 10, -4, 10, -4, 4, -22, -10, -8, -12, 14, -12, 14, -24, -2, -32, 8) { Depth = 9 },
        new Mark(Head, Hair, -52, -34, -30, -50, -6, -54, 26, -54, 40, -46, 40, -46, 26, -46, 18, -38, 18, -38, 10, -47, -4, -38, -4, -38, -10, -46, -28, -36, -28, -36, -32, -42) { Tone = .42f },
        new Seam(Head, Hair, 3, -36, -12, -24, -30, -4, -40) { Tone = -.8f },
        new Seam(Head, Hair, 3, 24, -24, 24, -36, 14, -44) { Tone = -.8f },
    ];

    /// <summary>
    /// The Patch sets no Depth, unlike the other patches here, so it takes whatever Patch gives by
    /// default and follows any change made there. The doubled point 62, -62 is the tip at the
    /// front.
    /// </summary>
    public static readonly Piece[] Swept =
    [
        new Patch(Head, Hair, -38, 16, -38, 16, -44, -8, -50, -40, -34, -64, 0, -74, 30, -72, 62, -62, 62, -62, 50, -50, 58, -40, 58, -40, 46, -34, 48, -18, 48, -18, 30, -30, 8, -30, -8, -20, -10, 8, -10, 8, -22, -6, -30, -2),
        new Mark(Head, Hair, -36, -42, -10, -60, 26, -62, 44, -58, 44, -58, 20, -54, 0, -46, -20, -34) { Tone = .4f },
        new Seam(Head, Hair, 3, -30, -20, -16, -40, 20, -46, 40, -48) { Tone = -.8f },
        new Seam(Head, Hair, 2.6f, -42, -4, -34, -14, -22, -14) { Tone = -.8f },
    ];

    /// <summary>
    /// Stays close to the head: the outline climbs only to -63, where Spiky reaches -94. It has no
    /// Seams, and its Mark has a Tone of .25 against .42 in the fuller styles, so the surface stays
    /// plain.
    /// </summary>
    public static readonly Piece[] Buzz =
    [
        new Patch(Head, Hair, -34, 14, -34, 14, -45, -10, -46, -50, -4, -63, 38, -54, 46, -26, 46, -26, 34, -34, 10, -36, -8, -26, -10, 6, -10, 6, -22, -8) { Depth = 8 },
        new Mark(Head, Hair, -30, -40, -6, -54, 24, -52, 24, -52, 6, -46, -12, -38) { Tone = .25f },
    ];

    /// <summary>
    /// The top edge is almost straight, rising only from -74 to -80 between -48 and 44. The Mark
    /// runs along below it as a strip with four doubled corners, 10 high at both ends: -64 to -54
    /// at the back and -72 to -62 at the front. Tilt both together.
    /// </summary>
    public static readonly Piece[] FlatTop =
    [
        new Patch(Head, Hair, -36, 12, -36, 12, -46, -12, -52, -66, -52, -66, -48, -74, 44, -80, 50, -74, 48, -28, 48, -28, 32, -32, 8, -32, -8, -24, -10, 6, -10, 6, -22, -8) { Depth = 9 },
        new Mark(Head, Hair, -44, -64, -44, -64, 40, -72, 40, -72, 40, -62, 40, -62, -42, -54, -42, -54) { Tone = .28f },
    ];

    /// <summary>
    /// The lower edge stays high at the front and middle, at -38 to -46 between 46 and -18, and
    /// only comes down to 14 at the back. That is what sets it apart from Spiky, whose fringe hangs
    /// to -4. The crest tips are doubled points.
    /// </summary>
    public static readonly Piece[] Mohawk =
    [
        new Patch(Head, Hair, -54, 14, -54, 14, -50, -8, -78, -20, -78, -20, -54, -32, -78, -58, -78, -58, -44, -54, -52, -84, -52, -84, -18, -66, -12, -92, -12, -92, 10, -68, 32, -86, 32, -86, 36, -60, 60, -64, 60, -64, 46, -40, 34, -38, 8, -46, -18, -42, -34, -24, -40, 0) { Depth = 10 },
        new Mark(Head, Hair, -46, -36, -28, -54, 2, -62, 34, -58, 34, -58, 6, -52, -20, -42, -40, -22) { Tone = .4f },
        new Seam(Head, Hair, 3, -38, -62, -28, -50, -24, -44) { Tone = -.8f },
        new Seam(Head, Hair, 3, 2, -84, 2, -64, 6, -50) { Tone = -.8f },
    ];

    /// <summary>
    /// The Tail starts at -34, -40 on Nape, and the Trim patch at the end is the tie beside that
    /// start, covering -50 to -30 across and -58 to -44 down. Move the two together, or the tail
    /// comes loose from its tie. The tie takes the Trim dye, so it does not follow the hair colour.
    /// </summary>
    public static readonly Piece[] Ponytail =
    [
        new Tail(Nape, Hair, -34, -40, -74, 96, 26, 9) { Bow = 26, Swing = 1.5f },
        new Patch(Head, Hair, -34, 12, -34, 12, -46, -8, -52, -44, -26, -66, 10, -70, 40, -60, 50, -34, 48, -2, 48, -2, 38, -18, 30, -32, 18, -20, 2, -12, -6, -14, -8, 16, -8, 16, -20, 0) { Depth = 9 },
        new Mark(Head, Hair, -40, -36, -16, -54, 14, -58, 36, -50, 36, -50, 14, -48, -8, -42, -26, -28) { Tone = .42f },
        new Seam(Head, Hair, 3, 28, -32, 18, -50, -6, -58) { Tone = -.8f },
        new Patch(Head, Trim, -50, -50, -36, -58, -30, -44, -42, -34) { Depth = 3 },
    ];

    /// <summary>
    /// A piece has a single place, so the hair behind the neck and the hair on the head need a
    /// Patch each. They end at almost the same height, 48 on Nape and 46 on Head; change the length
    /// in both or the hem shows a step.
    /// </summary>
    public static readonly Piece[] Bob =
    [
        new Patch(Nape, Hair, -40, -40, -60, -8, -60, 36, -50, 48, -50, 48, -16, 44, -6, 10, -10, -40) { Depth = 9 },
        new Patch(Head, Hair, -50, 44, -50, 44, -60, 8, -56, -44, -26, -68, 12, -70, 44, -58, 54, -28, 52, 8, 52, 8, 42, -6, 40, -22, 24, -16, 6, -16, -8, -12, -10, 8, -14, 40, -14, 40, -30, 46) { Depth = 9 },
        new Mark(Head, Hair, -50, -22, -34, -42, 0, -54, 38, -46, 38, -46, 10, -42, -16, -32, -34, -12) { Tone = .42f },
        new Seam(Head, Hair, 3, 24, -16, 26, -40, 8, -60) { Tone = -.8f },
        new Seam(Head, Hair, 2.6f, -34, 42, -38, 14, -30, -8) { Tone = -.8f },
    ];

    /// <summary>
    /// The length comes from the Tail on Nape and not from the Patch, which already ends at 40. To
    /// shorten the hair, change the Tail's 128. Its Swing of 1.1 is below the 1.5 of Ponytail.
    /// </summary>
    public static readonly Piece[] Long =
    [
        new Tail(Nape, Hair, -26, -14, -40, 128, 56, 26) { Bow = 10, Swing = 1.1f, Notched = true },
        new Patch(Head, Hair, -48, 40, -48, 40, -56, 0, -54, -46, -24, -68, 14, -70, 44, -56, 52, -28, 48, 14, 48, 14, 40, -8, 34, -28, 14, -32, 2, -14, -8, 4, -12, 34, -12, 34, -26, 30) { Depth = 9 },
        new Mark(Head, Hair, -48, -24, -32, -44, 0, -56, 34, -50, 34, -50, 8, -44, -18, -30, -34, -10) { Tone = .42f },
        new Seam(Head, Hair, 3, 16, -32, 12, -48, -8, -62) { Tone = -.8f },
    ];

    /// <summary>
    /// The two Tails lean apart, one towards 62 and the other towards -62, and their Bow values
    /// have opposite signs to match, -34 and 36. Turning a tail to the other side means turning its
    /// Bow as well. The one Trim patch sits beside the second Tail, which starts at -36, -42.
    /// </summary>
    public static readonly Piece[] TwinTails =
    [
        new Tail(Nape, Hair, 20, -46, 62, 66, 22, 8) { Bow = -34, Swing = 1.4f },
        new Tail(Nape, Hair, -36, -42, -62, 84, 28, 8) { Bow = 36, Swing = 1.4f },
        new Patch(Head, Hair, -34, 14, -34, 14, -48, -8, -52, -44, -26, -66, 10, -70, 40, -60, 51, -34, 49, 4, 49, 4, 40, -14, 34, -26, 18, -18, 2, -14, -6, -12, -8, 18, -8, 18, -20, 0) { Depth = 9 },
        new Mark(Head, Hair, -42, -34, -18, -52, 14, -58, 36, -50, 36, -50, 14, -46, -8, -40, -28, -26) { Tone = .42f },
        new Seam(Head, Hair, 3, 12, -18, 8, -42, -10, -64) { Tone = -.8f },
        new Patch(Head, Trim, -54, -48, -40, -58, -32, -44, -44, -34) { Depth = 3 },
    ];

    /// <summary>
    /// The knot is a Patch and not a Tail, so it has no Swing to set. It reaches from -98 down to
    /// -50 on Nape, and the Trim tie on Head covers -68 to -50, across the foot of the knot. Raise
    /// or lower both together.
    /// </summary>
    public static readonly Piece[] Topknot =
    [
        new Patch(Nape, Hair, -40, -50, -60, -64, -62, -88, -38, -98, -16, -88, -14, -64) { Depth = 7 },
        new Patch(Head, Hair, -34, 12, -34, 12, -46, -10, -48, -46, -24, -64, 8, -66, 36, -56, 47, -30, 47, -30, 30, -36, 8, -36, -8, -24, -10, 8, -10, 8, -22, -6) { Depth = 8 },
        new Mark(Head, Hair, -38, -32, -22, -50, 10, -56, 30, -50, 30, -50, 8, -48, -14, -38, -28, -24) { Tone = .35f },
        new Seam(Head, Hair, 2.6f, 26, -36, 10, -50, -24, -60) { Tone = -.8f },
        new Seam(Head, Hair, 2.6f, -10, -24, -18, -42, -34, -56) { Tone = -.8f },
        new Patch(Head, Trim, -44, -60, -22, -68, -16, -58, -40, -50) { Depth = 3 },
    ];

    /// <summary>
    /// No point of the outline is doubled, because the shape is round throughout; a doubled point
    /// would put a corner in it. Its Depth of 12 is the largest among these styles.
    /// </summary>
    public static readonly Piece[] Afro =
    [
        new Patch(Head, Hair, -42, 22, -64, 12, -74, -16, -70, -48, -56, -78, -24, -98, 14, -100, 46, -86, 64, -58, 60, -28, 46, -18, 30, -30, 8, -32, -8, -22, -12, 8, -24, 12) { Depth = 12 },
        new Mark(Head, Hair, -52, -50, -34, -76, 4, -86, 36, -76, 36, -76, 4, -74, -22, -62, -40, -40) { Tone = .3f },
    ];

    /// <summary>
    /// The bumps come from single points that step out and in, as in -60, -2 then -72, -20 then
    /// -58, -38. Unlike the tips of Spiky they are not doubled, which keeps them round.
    /// </summary>
    public static readonly Piece[] Curls =
    [
        new Patch(Head, Hair, -40, 26, -62, 20, -60, -2, -72, -20, -58, -38, -64, -62, -40, -68, -34, -88, -10, -80, 8, -94, 26, -78, 48, -82, 52, -62, 66, -50, 54, -34, 58, -14, 42, -14, 36, -28, 24, -14, 8, -26, -4, -10, -12, -14, -10, 12, -26, 12) { Depth = 8 },
        new Mark(Head, Hair, -50, -40, -36, -62, -8, -68, 6, -74, 20, -66, 20, -66, 4, -60, -10, -54, -26, -48, -38, -28) { Tone = .35f },
        new Seam(Head, Hair, 3, -44, -8, -34, -20, -40, -32) { Tone = -.8f },
        new Seam(Head, Hair, 3, 12, -34, 22, -44, 14, -56) { Tone = -.8f },
    ];

    /// <summary>
    /// The Seams run from front to back, the long one from 24, -42 to -48, 0, and give the combed
    /// direction. The Mark has a Tone of .5, the strongest among the Hair marks here.
    /// </summary>
    public static readonly Piece[] Slick =
    [
        new Patch(Head, Hair, -52, 22, -52, 22, -54, -8, -56, -42, -30, -66, 8, -72, 40, -62, 49, -34, 49, -34, 30, -42, 8, -38, -6, -24, -12, 10, -12, 10, -24, -4, -36, 14) { Depth = 8 },
        new Mark(Head, Hair, -48, -24, -32, -48, 0, -60, 32, -56, 32, -56, 4, -50, -20, -38, -38, -14) { Tone = .5f },
        new Seam(Head, Hair, 2.6f, 24, -42, 0, -50, -36, -30, -48, 0) { Tone = -.8f },
        new Seam(Head, Hair, 2.6f, -4, -26, -18, -30, -36, -8) { Tone = -.8f },
    ];

    /// <summary>
    /// Has to stay above Receding, which spreads this array into its own. Static fields are
    /// initialised in the order they are written, so with Receding first Bald would still be null
    /// and the type initialiser would throw, taking every style in the class with it. A piece added
    /// here also turns up in Receding.
    /// </summary>
    public static readonly Piece[] Bald =
    [
        new Mark(Head, White, 10, -50, 22, -52, 32, -44, 20, -44) { Tone = .2f },
    ];

    /// <summary>Only around the ears.</summary>
    public static readonly Piece[] Receding =
    [
        .. Bald,
        new Patch(Head, Hair, -36, 26, -36, 26, -58, 14, -62, -12, -52, -38, -34, -40, -24, -20, -12, -16, -10, 10, -10, 10, -22, -2, -30, 12) { Depth = 7 },
        new Seam(Head, Hair, 2.6f, -48, 4, -46, -16, -34, -28) { Tone = -.8f },
    ];
}
