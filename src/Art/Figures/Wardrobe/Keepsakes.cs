/*
 * Supplies accessories as shared lists of pieces that can be put on top of clothes and hair. Most
 * are fixed data built once during type initialisation; the scarf comes from a method, so the same
 * shape can be had in another dye. An accessory that goes around the body is split by place, with
 * one part on Behind and another on Front, as in Backpack and HalfCape. Paint lies on Face and
 * solid headgear on Head, both in tens, while Torso, Front and Behind points are small fractions.
 * A number copied between these groups therefore needs rescaling.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Accessories that make a fighter recognisable from a distance. None of them hides the hair.</summary>
static class Keepsakes
{
    /// <summary>
    /// Chains lists each chain twice with the same points, Black with 12 and then Metal with 7, so
    /// a moved point must be moved in both. Headphones pairs its Black and Trim Seams in a similar
    /// way, with slightly different ends. The ring of Monocle closes only because its Seam begins
    /// and ends at -3, 2. Star has 20 pairs of numbers, which are 10 corners written twice: five
    /// tips and the five inner corners between them. The two Black Seams of ShoulderPlate have ends
    /// .005 apart and so make dots. Scarf can call ScarfIn here because that method reads no field.
    /// </summary>
    public static readonly Piece[]
        Headphones =
        [
            new Seam(Head, Black, 11, -20, -4, -26, -54, -4, -68, 24, -61) { Free = true }, new Seam(Head, Trim, 5, -21, -8, -26, -54, -4, -68, 23, -61) { Free = true },
            new Patch(Head, Trim, -34, -12, -18, -20, -4, -10, -4, 12, -18, 22, -33, 14) { Depth = 5 },
            new Mark(Head, Black, -24, -4, -18, -8, -12, -3, -12, 6, -18, 10, -24, 6),
        ],
        Scarf = ScarfIn(Trim),
        ShoulderPlate =
        [
            new Patch(NearArm, Metal, -1.7f, -.2f, -1.2f, -.42f, .6f, -.44f, 1.6f, -.16f, 1.7f, .4f, .3f, .54f, -1.5f, .46f, -2, .1f) { Depth = 9 },
            new Seam(NearArm, Trim, 5, -1.6f, .3f, .2f, .38f, 1.5f, .26f), new Seam(NearArm, Black, 5, -1.2f, -.06f, -1.2f, -.055f),
            new Seam(NearArm, Black, 5, 1, -.1f, 1, -.095f),
        ],
        Backpack =
        [
            new Patch(Behind, Trim, -2.5f, .0f, -2, -.12f, -1, -.06f, -.8f, .3f, -.8f, .8f, -1.2f, .96f, -2.2f, .94f, -2.6f, .7f) { Depth = 12 },
            new Seam(Behind, Trim, 4, -2.5f, .38f, -1.6f, .44f, -1, .36f) { Tone = -1 },
            new Seam(Front, Trim, 10, -.5f, -.06f, -.7f, .3f, -.84f, .56f),
        ],
        Plume = [new Tail(Nape, Trim, -20, -54, -84, -64, 18, 7) { Bow = -26, Swing = .7f }, new Tail(Nape, White, -22, -50, -92, -28, 15, 6) { Bow = -22, Swing = .8f }],
        Domino = [new Mark(Face, Black, -41, -14, -41, -14, 8, -18, 22, -12, 34, -17, 50, -12, 50, -12, 48, 12, 36, 14, 25, 8, 12, 16, -6, 13, -41, 0, -41, 0)],
        EyePatch = [new Seam(Head, Black, 5, -40, -36, -6, -22, 20, -4, 40, 18), new Patch(Head, Black, -4, -10, 8, -13, 23, -9, 23, 4, 11, 14, -2, 6) { Depth = 3 }],
        HalfCape =
        [
            new Tail(Behind, Second, -.2f, .02f, -62, 150, 76, 96) { Notched = true, Bow = 10, Swing = 1.2f },
            new Patch(Front, Second, -1.2f, -.1f, -.6f, -.22f, .0f, -.1f, .1f, .1f, -.3f, .4f, -1, .52f, -1.5f, .4f) { Depth = 9 },
            new Patch(Front, Trim, -.16f, -.06f, .02f, -.1f, .1f, .04f, -.06f, .1f) { Depth = 2 },
        ],
        Mantle =
        [
            new Patch(Front, Wood, -1.2f, .2f, -1.36f, .02f, -1.1f, -.16f, -.7f, -.24f, -.3f, -.14f, 0, -.1f, .1f, .1f,
                -.08f, .28f, -.24f, .2f, -.42f, .34f, -.62f, .22f, -.84f, .36f, -1, .24f) { Depth = 9 },
            new Patch(Front, Wood, 1.2f, .06f, 1.06f, -.1f, .86f, -.1f, .72f, .04f, .7f, .22f, .84f, .3f, 1, .2f, 1.12f, .28f) { Depth = 5 },
        ],
        Chains = [new Seam(Torso, Black, 12, -.9f, .08f, -.2f, .52f, .96f, .74f) { Free = true },
            new Seam(Torso, Metal, 7, -.9f, .08f, -.2f, .52f, .96f, .74f) { Free = true }, new Seam(Torso, Black, 12, .86f, .04f, .2f, .5f, -.96f, .72f) { Free = true },
            new Seam(Torso, Metal, 7, .86f, .04f, .2f, .5f, -.96f, .72f) { Free = true },
            new Patch(Torso, Metal, -.06f, .44f, .06f, .36f, .2f, .44f, .06f, .56f) { Depth = 3 }],
        WarPaint = [new Mark(Face, Trim, -30, 4, -30, 4, 0, 12, 24, 10, 48, 8, 48, 8, 47, 21, 47, 21, 24, 23, 0, 25, -26, 18),
            new Mark(Face, Trim, 18, -52, 18, -52, 30, -52, 30, -52, 28, 8, 28, 8, 22, 8, 22, 8)],
        Star = [new Mark(Face, Trim, 10, -22, 10, -22, 16, -6, 16, -6, 32, -6, 32, -6, 19, 4, 19, 4, 24, 22, 24, 22, 10, 11,
            10, 11, -5, 22, -5, 22, 1, 4, 1, 4, -12, -6, -12, -6, 4, -6, 4, -6) { Tone = .2f }],
        Towel =
        [
            new Patch(Front, White, -.6f, -.12f, -.1f, -.1f, .14f, .06f, .1f, .6f, .1f, .6f, -.3f, .62f, -.3f, .62f, -.3f, .18f, -.7f, .04f) { Depth = 7 },
            new Seam(Front, Trim, 6, -.3f, .5f, .1f, .48f),
            new Patch(Front, White, .8f, -.1f, 1.04f, .02f, .94f, .2f, .94f, .5f, .94f, .5f, .62f, .52f, .62f, .52f, .62f, .06f) { Depth = 5 },
            new Seam(Front, Trim, 6, .62f, .42f, .94f, .4f),
        ],
        ChampionBelt =
        [
            new Patch(Torso, Black, -1.07f, .74f, -1.07f, .74f, 0, .8f, 1.07f, .74f, 1.07f, .74f, 1.07f, .98f,
                1.07f, .98f, 0, 1.05f, -1.07f, .98f, -1.07f, .98f) { Depth = 4 },
            new Patch(Torso, Gold, .04f, .78f, .36f, .64f, .7f, .76f, .74f, .96f, .38f, 1.14f, .02f, 1) { Depth = 6 },
            new Mark(Torso, Red, .26f, .88f, .37f, .8f, .48f, .88f, .37f, .97f), new Patch(Torso, Gold, -.7f, .8f, -.4f, .8f, -.4f, .98f, -.7f, .97f) { Depth = 3 },
        ],
        HeadGuard =
        [
            new Patch(Head, Trim, -46, -18, -46, -18, -20, -34, 20, -42, 48, -36, 48, -36, 48, -22, 48, -22, 16, -26, -6, -16, -6, 18, 10, 40, 10, 40, -4, 50,
                -28, 34, -38, 10) { Depth = 8 }, new Seam(Head, Trim, 3, -36, -12, -18, -18, -12, 10, 0, 36) { Tone = -.9f },
            new Patch(Head, Trim, -34, -8, -22, -14, -12, -2, -16, 14, -28, 14) { Depth = 4 },
        ],
        CatEars = [new Patch(Nape, Trim, 16, -50, 16, -50, 34, -96, 34, -96, 48, -48, 48, -48) { Depth = 4 },
            new Patch(Head, Trim, -32, -52, -32, -52, -24, -104, -24, -104, 10, -60, 10, -60) { Depth = 6 },
            new Mark(Head, White, -20, -62, -20, -62, -18, -88, -18, -88, -2, -62, -2, -62)],
        Monocle = [new Seam(Head, Gold, 4.5f, -3, 2, 0, -11, 12, -13, 23, -8, 23, 5, 12, 14, 0, 11, -3, 2),
            new Seam(Head, Gold, 3, 0, 10, -6, 34, 0, 56) { Free = true }],

        // Only for classes whose hair is hidden anyway, because it also covers the face.
        FoxMask =
        [
            new Patch(Head, White, -12, -36, -12, -36, -4, -66, -4, -66, 14, -42, 30, -44, 30, -44, 44, -64, 44, -64,
                50, -30, 50, -30, 48, 2, 56, 26, 56, 26, 40, 40, 14, 44, -8, 16) { Depth = 7 },
            new Mark(Head, Trim, -8, -38, -8, -38, -3, -56, -3, -56, 8, -40, 8, -40), new Mark(Head, Trim, 34, -42, 34, -42, 43, -56, 43, -56, 46, -36, 46, -36),
            new Mark(Head, Black, 0, -6, 0, -6, 10, -14, 24, -4, 24, -4, 10, 0), new Mark(Head, Black, 34, -5, 34, -5, 42, -13, 49, -8, 49, -8, 42, 0),
            new Mark(Head, Trim, -4, 10, -4, 10, 16, 18, 16, 18, -2, 17, -2, 17), new Mark(Head, Trim, 0, 22, 0, 22, 18, 26, 18, 26, 3, 29, 3, 29),
            new Mark(Head, Black, 42, 20, 56, 20, 56, 30, 44, 28),
        ],
        StrawHat =
        [
            new Patch(Head, Wood, -92, -22, -92, -22, -48, -58, 0, -100, 8, -106, 16, -100, 60, -60, 98, -26, 98, -26, 60, -16, 4, -22, -56, -12) { Depth = 12 },
            new Seam(Head, Wood, 3, 8, -100, -20, -56, -56, -18) { Tone = -.8f },
            new Seam(Head, Wood, 3, 8, -100, 4, -60, 2, -24) { Tone = -.8f }, new Seam(Head, Wood, 3, 10, -100, 34, -56, 62, -20) { Tone = -.8f },
            new Seam(Head, Trim, 6, -48, -52, 6, -66, 58, -54),
        ],
        Horns =
        [
            new Patch(Nape, Trim, 30, -60, 30, -60, 52, -84, 50, -112, 50, -112, 72, -84, 56, -50, 56, -50) { Depth = 4 },
            new Patch(Head, Trim, -42, -52, -42, -52, -50, -86, -30, -112, -30, -112, -26, -86, -12, -66, -12, -66) { Depth = 5 },
        ],
        Visor = [new Patch(Head, Glow, -10, -12, -10, -12, 20, -16, 52, -13, 52, -13, 50, 4, 50, 4, 20, 8, -8, 3, -8, 3) { Depth = 5 },
            new Mark(Head, White, 2, -10, 2, -10, 12, -11, 12, -11, 4, 4, 4, 4, -4, 2, -4, 2)];

    /// <summary>
    /// Makes a new array with new pieces on each call, so a caller may change its result without
    /// touching the shared Scarf; keep the result if it is needed often. The dye is passed
    /// unchecked to the three pieces. The Seam has the same dye as the Patch it lies on and is set
    /// apart by its Tone of -.8, so a fold needs no second colour. The loose end is a Tail on
    /// Behind and the wrap is a Patch on Front. Changing a point here changes Scarf and the scarves
    /// in other dyes alike.
    /// </summary>
    public static Piece[] ScarfIn(Dye dye) =>
    [
        new Tail(Behind, dye, -.5f, .02f, -112, 40, 24, 26) { Notched = true, Swing = 1.9f, Bow = 14 },
        new Patch(Front, dye, -.84f, -.06f, -.5f, -.2f, .2f, -.14f, .8f, -.22f, 1.02f, -.06f, .84f, .12f, .1f, .2f, -.64f, .14f) { Depth = 7 },
        new Seam(Front, dye, 3, -.44f, -.02f, .1f, .07f, .62f, -.01f) { Tone = -.8f },
    ];
}
