/*
 * Holds the shapes that draw carried or worn equipment on a figure, as arrays of pieces tied to a
 * place on the body and coloured by a dye. The fixed ones are shared fields, built once; Crowbar
 * and Cards are methods because their dyes come from the caller, and they build a new array on
 * every call. Nothing is drawn here: the arrays are data for other code. Their order counts, since
 * details such as the red cross of Medkit come after the box on which they lie. The fields are
 * readonly but their elements are not, so changing an element changes it for every user.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Equipment that is visible on a fighter. Its colours are those of the icons.</summary>
static class Artifacts
{
    /// <summary>
    /// Points are x, y pairs with y growing downwards. Their scale depends on the place: Torso and
    /// Front stay roughly between -1 and 1, while hand, shield and head points run to tens or
    /// hundreds, so a shape cannot move elsewhere unchanged. The belt's middle is near x .38, not
    /// 0: Buckle runs from -.02 to .78. Taser's contacts reach from -76 to -46 and come before the
    /// housing, whose top at -58 hides their lower ends. Medkit and Toolbox share one box outline,
    /// so keep both in step. Place.Knuckles needs its prefix because the field Knuckles hides the
    /// imported name.
    /// </summary>
    public static readonly Piece[]
        Bat =
        [
            new Patch(NearHand, Wood, 7, 42, 7, 42, 6, -46, 0, -116, 4, -148, 16, -156, 28, -148, 33, -116, 23, -46, 22, 42, 22, 42) { Depth = 7 },
            new Mark(NearHand, Red, 0, -26, 0, -26, 30, -26, 30, -26, 30, 50, 30, 50, 0, 50, 0, 50), new Seam(NearHand, Wood, 2.6f, 14, -70, 16, -132) { Tone = -.7f },
        ],
        Taser =
        [
            new Patch(NearHand, Metal, -6, -46, -6, -46, -6, -76, -6, -76, 4, -76, 4, -76, 4, -46, 4, -46) { Depth = 2 },
            new Patch(NearHand, Metal, 24, -46, 24, -46, 24, -76, 24, -76, 34, -76, 34, -76, 34, -46, 34, -46) { Depth = 2 },
            new Patch(NearHand, Black, 4, 34, 4, 34, 2, -24, -10, -36, -10, -58, -10, -58, 38, -58, 38, -58, 38, -36, 27, -24, 25, 34, 25, 34) { Depth = 6 },
            new Mark(NearHand, Glow, -14, -40, -14, -40, 42, -40, 42, -40, 42, -49, 42, -49, -14, -49, -14, -49),
            new Seam(NearHand, Glow, 8, -1, -80, 6, -98, 13, -78, 20, -100, 29, -80) { Free = true },
            new Seam(NearHand, White, 3, -1, -80, 6, -98, 13, -78, 20, -100, 29, -80) { Free = true },
        ],
        Fan =
        [
            new Patch(NearHand, Red, 14, -4, 14, -4, -48, 25, -48, 25, -61, -8, -53, -43, -27, -67, 8, -72, 8, -72) { Depth = 7 },
            new Seam(NearHand, Gold, 7, -48, 21, -57, -7, -50, -41, -24, -64, 4, -70), new Seam(NearHand, White, 2.6f, 14, -4, -57, -4),
            new Seam(NearHand, White, 2.6f, 14, -4, -55, -24), new Seam(NearHand, White, 2.6f, 14, -4, -38, -54), new Seam(NearHand, White, 2.6f, 14, -4, -21, -65),
        ],
        StarShield =
        [
            new Patch(Place.Shield, Second, -28, -72, -28, -72, 12, -84, 48, -72, 48, -72, 50, -8, 40, 36, 12, 66, 12, 66, -18, 36, -30, -8) { Depth = 11 },
            new Seam(Place.Shield, Gold, 6, -22, -66, 12, -76, 43, -66, 44, -8, 35, 32, 12, 56, -13, 32, -24, -8, -22, -66),
            new Patch(Place.Shield, Gold, 12, -44, 12, -44, 19, -24, 19, -24, 37, -22, 37, -22, 24, -8, 24, -8, 28, 12, 28, 12, 12, 2, 12, 2, -4, 12, -4, 12, 0, -8, 0, -8, -13, -22, -13, -22, 5, -24, 5, -24) { Depth = 4 },
        ],
        RiotShield =
        [
            new Patch(Place.Shield, Black, -24, -104, -14, -114, 32, -114, 44, -102, 46, 0, 42, 78, 30, 90, -12, 90, -24, 78, -28, -10) { Depth = 12 },
            new Mark(Place.Shield, Glow, -12, -88, -12, -88, 32, -90, 32, -90, 34, -52, 34, -52, -13, -50, -13, -50) { Tone = .1f },
            new Mark(Place.Shield, White, 2, -92, 2, -92, 14, -92, 14, -92, 2, -46, 2, -46, -10, -46, -10, -46) { Tone = 0 },
            new Mark(Place.Shield, White, -40, 8, -40, 8, 60, 6, 60, 6, 60, 34, 60, 34, -40, 36, -40, 36), new Seam(Place.Shield, Black, 6, -12, 22, 32, 20),
        ],
        BallisticVest =
        [
            new Patch(Torso, Olive, -.8f, -.04f, -.8f, -.04f, -.36f, -.06f, -.36f, -.06f, -.14f, .18f, .34f, .24f, .68f, .14f, .74f, -.04f, .74f, -.04f, .98f, .02f, .98f, .02f, 1.08f, .38f, 1.04f, .8f, 1.04f, .8f, 0, .87f, -1.06f, .8f, -1.06f, .8f, -1.08f, .3f) { Depth = 10 },
            new Seam(Torso, Black, 4, .36f, .24f, .4f, .86f),
            new Patch(Torso, Olive, -.7f, .48f, -.7f, .48f, .12f, .52f, .12f, .52f, .12f, .74f, .12f, .74f, -.7f, .7f, -.7f, .7f) { Depth = 5 },
            new Patch(Torso, Olive, .56f, .52f, .56f, .52f, .96f, .48f, .96f, .48f, .94f, .7f, .94f, .7f, .56f, .74f, .56f, .74f) { Depth = 5 },
            new Mark(Torso, White, -.6f, .28f, -.6f, .28f, -.12f, .3f, -.12f, .3f, -.12f, .4f, -.12f, .4f, -.6f, .38f, -.6f, .38f),
        ],
        // At the belt.
        Medkit =
        [
            new Patch(Front, White, -1.04f, .8f, -1.04f, .8f, -.14f, .84f, -.14f, .84f, -.14f, 1.16f, -.14f, 1.16f, -1.04f, 1.12f, -1.04f, 1.12f) { Depth = 5 },
            new Seam(Front, Red, 8, -.59f, .86f, -.59f, 1.1f), new Seam(Front, Red, 8, -.84f, .97f, -.34f, .99f),
        ],
        Toolbox =
        [
            new Patch(Front, Metal, -.9f, .74f, -.9f, .74f, -.8f, .74f, -.8f, .96f, -.9f, .96f) { Depth = 2 },
            new Patch(Front, Red, -1.04f, .8f, -1.04f, .8f, -.14f, .84f, -.14f, .84f, -.14f, 1.16f, -.14f, 1.16f, -1.04f, 1.12f, -1.04f, 1.12f) { Depth = 5 },
            new Seam(Front, Black, 4, -1.1f, .92f, -.1f, .95f),
        ],
        // A spirit stone, as the buckle of the belt.
        Buckle =
        [
            new Patch(Front, Gold, -.02f, .88f, .1f, .75f, .38f, .71f, .66f, .75f, .78f, .88f, .66f, 1.02f, .38f, 1.07f, .1f, 1.02f) { Depth = 3 },
            new Patch(Front, Gem, .38f, .75f, .38f, .75f, .68f, .84f, .68f, .84f, .65f, .96f, .38f, 1.03f, .38f, 1.03f, .11f, .96f, .08f, .84f, .08f, .84f) { Depth = 4 },
            new Mark(Front, White, .18f, .85f, .38f, .79f, .43f, .84f, .24f, .9f),
        ],
        IronMask =
        [
            new Patch(Head, Metal, -34, 8, -34, 8, 0, 14, 24, 10, 50, 12, 50, 12, 46, 36, 30, 56, 10, 54, -14, 38) { Depth = 6 },
            new Seam(Head, Black, 4, 14, 26, 14, 40), new Seam(Head, Black, 4, 24, 26, 24, 42), new Seam(Head, Black, 4, 34, 26, 34, 40),
        ],
        Knuckles =
        [
            new Patch(Place.Knuckles, Gold, 24, -26, 36, -24, 46, -16, 48, 2, 44, 18, 32, 25, 22, 22, 30, 14, 32, 0, 30, -14) { Depth = 4 },
        ];

    /// <summary>
    /// The dye colours the rod only. The tip is a fixed Metal mark that comes second, so that it
    /// lies on the rod. It spans x 46 to 74 and y -156 to -108, which takes in the bent end at 64,
    /// -118 but not the shaft at x 7 to 22, so a new hook shape has to keep its end inside that
    /// box. The grip is as wide as that of Bat, also 7 to 22.
    /// </summary>
    public static Piece[] Crowbar(Dye dye) =>
    [
        new Patch(NearHand, dye, 7, 44, 7, 44, 7, -92, 4, -118, 10, -142, 32, -152, 54, -144, 64, -118, 64, -118, 48, -116, 38, -130, 27, -128, 21, -114, 22, -92, 22, 44, 22, 44) { Depth = 6 },
        new Mark(NearHand, Metal, 46, -156, 46, -156, 74, -156, 74, -156, 74, -108, 74, -108, 46, -108, 46, -108),
    ];

    /// <summary>
    /// Three cards fan out from nearly the same point at the hand, and turn from pointing left to
    /// pointing up: their far edges start at -71, -7, then -67, -48, then -34, -80. The paper dye
    /// goes to all three, the sign dye to a single mark on the third card, at x -14 to 3 and y -83
    /// to -58. The mark has to follow that card's patch, which would otherwise cover it, and has to
    /// move along if the card is moved.
    /// </summary>
    public static Piece[] Cards(Dye paper, Dye sign) =>
    [
        new Patch(NearHand, paper, 4, 3, 4, 3, -71, -7, -71, -7, -64, -42, -64, -42, 13, -17, 13, -17) { Depth = 3 },
        new Patch(NearHand, paper, 1, 0, 1, 0, -67, -48, -67, -48, -41, -76, -41, -76, 18, -17, 18, -17) { Depth = 3 },
        new Patch(NearHand, paper, 3, -4, 3, -4, -34, -80, -34, -80, 3, -95, 3, -95, 24, -14, 24, -14) { Depth = 3 },
        new Mark(NearHand, sign, -13, -68, -14, -83, 1, -76, 3, -58),
    ];
}
