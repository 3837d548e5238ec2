/*
 * Defines the heavy things that a figure lifts with both hands, together with the fragments into
 * which they break. A Burden holds the whole picture in Pieces and the fragments in Parts, where
 * each inner array is one fragment. Burdens builds its ready-made ones once, from literal points,
 * from the helpers Board, Neck and Disc, and from bottles taken from Props. The whole is placed at
 * BothHands, while the fragments written here are placed at NearHand and kept small around its
 * origin. Records compare arrays by reference, so two burdens with equal points are unequal unless
 * they share the same arrays.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Something huge that a person lifts with both hands, and throws down on an enemy.</summary>
/// <param name="Name">Shown to the player, such as "whole crate".</param>
/// <param name="Parts">The pieces into which it bursts.</param>
sealed record Burden(string Name, Piece[] Pieces, params Piece[][] Parts)
{
    /// <summary>
    /// False unless an initialiser sets it; of the burdens below only Bomb does so, in the braces
    /// after its constructor call. The flag is not derived from the picture: Engine glows and still
    /// leaves it false, so a new burden that should count as explosive has to set it itself. Being
    /// init-only, it cannot change on a finished object, only on a copy made by a with expression.
    /// </summary>
    public bool IsExplosive { get; init; }
}

/// <summary>
/// Board, Neck and Disc return arrays that the spread operator unfolds into the list of the whole,
/// so their position in that list decides what they lie on. Board takes its middle height:
/// Board(-66) covers y -90 to -42 and Board(-134) covers -158 to -110, which leaves a gap of 20.
/// Its four stripes start at x -112, -48, 16 and 80, are 32 wide and slant 22 to the left on their
/// way down. They reach 30 above and below the middle, past the board's own 24, so a board taller
/// than that needs longer stripes.
/// </summary>
static class Burdens
{
    /// <summary>
    /// Has to stay above the burdens. Static fields are initialised in the order in which they are
    /// written, and Crate, Barrel and Speaker read Plank while they are built. Further down it
    /// would still be null at that moment, and the null would end up among their Parts without an
    /// error at this point. They share this one array, Barrel even twice, so a change to its
    /// elements shows in all of them.
    /// </summary>
    static readonly Piece[] Plank = [new Patch(NearHand, Wood, -38, -9, -38, -9, 30, -11, 30, -11, 42, -3, 34, 2, 40, 9, 40, 9, -36, 10, -36, 10, -44, 2) { Depth = 4 }];

    /// <summary>
    /// Each constructor call passes the name, the pieces of the whole, then one array per fragment.
    /// Barbell has two fragments and the others three, so do not count on a fixed number. Crate
    /// puts necks at x -80, -40, 0, 40 and 80 before its front panel, whose top at -92 covers the
    /// bottles from there down to their ends at -84. Barbell's discs are 24 wide: the one at -128
    /// spans -140 to -116, the one at -104 spans -116 to -92, so they touch. Its fragments reuse
    /// Disc at NearHand, with half-heights 44 and 56 instead of 48 and 62.
    /// </summary>
    public static readonly Burden
        Crate = new("whole crate",
        [
            .. Enumerable.Range(0, 5).SelectMany(static number => Neck(-80 + number * 40)),
            new Patch(BothHands, Wood, -112, -92, -112, -92, 112, -92, 112, -92, 106, 10, 106, 10, -106, 10, -106, 10) { Depth = 12 },
            new Seam(BothHands, Wood, 5, -112, -60, 112, -60) { Tone = -1 }, new Seam(BothHands, Wood, 5, -110, -26, 110, -26) { Tone = -1 },
            new Mark(BothHands, Red, -60, -80, -60, -80, 60, -80, 60, -80, 58, -8, 58, -8, -58, -8, -58, -8),
            new Mark(BothHands, White, -14, -70, -14, -70, 14, -70, 14, -70, 14, -56, 24, -44, 24, -16, 24, -16, -24, -16, -24, -16, -24, -44, -14, -56),
            new Patch(BothHands, Wood, -116, -96, -116, -96, -92, -96, -92, -96, -88, 13, -88, 13, -110, 13, -110, 13) { Depth = 6 },
            new Patch(BothHands, Wood, 92, -96, 92, -96, 116, -96, 116, -96, 110, 13, 110, 13, 88, 13, 88, 13) { Depth = 6 },
        ], Props.Bottle, Props.BrokenBottle, Plank),

        Barrel = new("beer barrel",
        [
            new Patch(BothHands, Wood, -98, -112, -98, -112, 98, -112, 98, -112, 118, -50, 98, 12, 98, 12, -98, 12, -98, 12, -118, -50) { Depth = 18 },
            new Seam(BothHands, Wood, 4, -106, -72, 106, -72) { Tone = -1 }, new Seam(BothHands, Wood, 4, -112, -50, 112, -50) { Tone = -1 },
            new Seam(BothHands, Wood, 4, -106, -28, 106, -28) { Tone = -1 },
            new Mark(BothHands, Metal, -84, -120, -84, -120, -66, -120, -66, -120, -74, -50, -66, 20, -66, 20, -84, 20, -84, 20, -94, -50),
            new Mark(BothHands, Metal, 84, -120, 84, -120, 66, -120, 66, -120, 74, -50, 66, 20, 66, 20, 84, 20, 84, 20, 94, -50),
            new Mark(BothHands, Gold, -34, -74, 34, -74, 42, -50, 34, -26, -34, -26, -42, -50),
            new Mark(BothHands, White, -34, -74, -20, -90, 0, -80, 20, -90, 36, -72, 34, -62, -34, -62),
        ], Plank, [new Patch(NearHand, Metal, -44, -8, 0, 6, 44, -8, 44, 2, 0, 18, -44, 2) { Depth = 3 }], Plank),

        Barbell = new("barbell",
        [
            new Patch(BothHands, Metal, -150, -8, -150, -8, 150, -8, 150, -8, 150, 6, 150, 6, -150, 6, -150, 6) { Depth = 4 },
            .. Disc(-128, 62, Black), .. Disc(-104, 48, Red), .. Disc(128, 62, Black), .. Disc(104, 48, Red),
        ], Disc(0, 44, Red, NearHand), Disc(0, 56, Black, NearHand)),

        Speaker = new("loudspeaker",
        [
            new Patch(BothHands, Black, -88, -168, -88, -168, 88, -168, 88, -168, 88, 10, 88, 10, -88, 10, -88, 10) { Depth = 14 },
            new Patch(BothHands, Metal, 0, -104, 50, -86, 66, -50, 48, -12, 0, 4, -48, -12, -66, -50, -50, -86) { Depth = 5 },
            new Patch(BothHands, Second, 0, -92, 38, -78, 52, -50, 38, -20, 0, -8, -38, -20, -52, -50, -38, -78) { Depth = 8 },
            new Patch(BothHands, Trim, 0, -68, 18, -50, 0, -32, -18, -50) { Depth = 4 },
            new Patch(BothHands, Metal, 0, -158, 26, -136, 0, -114, -26, -136) { Depth = 4 }, new Patch(BothHands, Trim, 0, -146, 11, -136, 0, -126, -11, -136) { Depth = 2 },
        ], [new Patch(NearHand, Metal, 0, -34, 30, -18, 34, 12, 0, 34, -34, 12, -30, -18) { Depth = 6 }, new Mark(NearHand, Black, 0, -16, 16, 0, 0, 16, -16, 0)],
            [new Patch(NearHand, Black, -40, -12, 30, -18, 42, 4, -30, 14) { Depth = 4 }], Plank),

        Barrier = new("road block",
        [
            new Patch(BothHands, Metal, -92, -40, -92, -40, -74, -40, -74, -40, -74, -150, -74, -150, -92, -150, -92, -150) { Depth = 3 },
            new Patch(BothHands, Metal, 74, -40, 74, -40, 92, -40, 92, -40, 92, -150, 92, -150, 74, -150, 74, -150) { Depth = 3 },
            .. Board(-66), .. Board(-134),
            new Patch(BothHands, Gold, -98, -146, -98, -146, -98, -170, -83, -182, -68, -170, -68, -146, -68, -146) { Depth = 6 },
            new Patch(BothHands, Gold, 68, -146, 68, -146, 68, -170, 83, -182, 98, -170, 98, -146, 98, -146) { Depth = 6 },
        ], [new Patch(NearHand, Red, -44, -14, -44, -14, 38, -16, 44, 10, 44, 10, -40, 14, -40, 14) { Depth = 4 }, new Mark(NearHand, White, -10, -20, -10, -20, 12, -20, 12, -20, 0, 20, 0, 20, -22, 20, -22, 20)],
            [new Patch(NearHand, Gold, -16, 16, -16, 16, -16, -8, 0, -22, 16, -8, 16, 16, 16, 16) { Depth = 5 }], [new Patch(NearHand, Metal, -44, -7, 44, -7, 44, 7, -44, 7) { Depth = 3 }]),

        // It still glows.
        Engine = new("power core",
        [
            new Patch(BothHands, Metal, -108, -128, -108, -128, 108, -128, 108, -128, 116, 8, 116, 8, -116, 8, -116, 8) { Depth = 14 },
            new Patch(BothHands, Black, -72, -108, -72, -108, 72, -108, 72, -108, 72, -14, 72, -14, -72, -14, -72, -14) { Depth = 4 },
            new Patch(BothHands, Glow, 0, -102, 44, -86, 56, -60, 44, -34, 0, -20, -44, -34, -56, -60, -44, -86) { Depth = 8 },
            new Mark(BothHands, White, -14, -60, -14, -60, 14, -96, 14, -96, 4, -66, 4, -66, 18, -62, 18, -62, -12, -26, -12, -26, -2, -54, -2, -54),
            new Patch(BothHands, Red, -92, -126, -92, -126, -92, -158, -92, -158, -56, -158, -56, -158, -56, -126, -56, -126) { Depth = 5 },
            new Patch(BothHands, Red, 56, -126, 56, -126, 56, -158, 56, -158, 92, -158, 92, -158, 92, -126, 92, -126) { Depth = 5 },
            new Seam(BothHands, Glow, 7, -74, -160, -50, -184, 0, -190, 50, -184, 74, -160) { Free = true },
        ], [new Patch(NearHand, Glow, 0, -28, 26, -6, 14, 24, -18, 22, -28, -6) { Depth = 6 }], [new Patch(NearHand, Metal, -40, -14, 20, -22, 40, 8, -26, 20) { Depth = 5 }],
            [new Patch(NearHand, Red, -18, -16, -18, -16, 18, -16, 18, -16, 18, 16, 18, 16, -18, 16, -18, 16) { Depth = 4 }]),

        // A grinning face is painted on it, and its fuse burns.
        Bomb = new("giant bomb",
        [
            new Patch(BothHands, Wood, -6, -152, -6, -152, 8, -178, 34, -184, 34, -184, 36, -176, 36, -176, 14, -170, 8, -146, 8, -146) { Depth = 3 },
            new Patch(BothHands, Red, 36, -206, 44, -188, 62, -192, 50, -176, 58, -160, 40, -168, 26, -156, 28, -174, 14, -184, 32, -188) { Depth = 3 },
            new Patch(BothHands, Gold, 38, -194, 50, -180, 40, -168, 28, -180) { Depth = 0 },
            new Patch(BothHands, Metal, -24, -152, -24, -152, 24, -152, 24, -152, 26, -128, 26, -128, -26, -128, -26, -128) { Depth = 5 },
            new Patch(BothHands, Black, 0, -138, 54, -124, 84, -86, 88, -48, 66, -8, 28, 12, -28, 12, -66, -8, -88, -48, -84, -86, -54, -124) { Depth = 20 },
            new Mark(BothHands, White, -50, -86, -34, -96, -20, -82, -34, -74), new Mark(BothHands, White, 50, -86, 34, -96, 20, -82, 34, -74),
            new Mark(BothHands, Red, -50, -54, -50, -54, 0, -40, 50, -54, 50, -54, 32, -22, 0, -12, -32, -22),
        ], [new Patch(NearHand, Black, -30, -14, 6, -26, 34, -6, 18, 20, -22, 16) { Depth = 5 }],
            [new Patch(NearHand, Red, -24, -8, 22, -12, 26, 8, -20, 12) { Depth = 2 }],
            [new Patch(NearHand, Gold, 0, -24, 8, -6, 26, 0, 8, 6, 0, 24, -8, 6, -26, 0, -8, -6) { Depth = 2 }])
        { IsExplosive = true };

    /// <summary>A striped board of a road block.</summary>
    static Piece[] Board(float y) =>
    [
        new Patch(BothHands, White, -128, y - 24, -128, y - 24, 128, y - 24, 128, y - 24, 128, y + 24, 128, y + 24, -128, y + 24, -128, y + 24) { Depth = 7 },
        .. Enumerable.Range(0, 4).Select(stripe => -112 + stripe * 64f).Select(x => new Mark(BothHands, Red, x, y - 30, x, y - 30, x + 32, y - 30, x + 32, y - 30, x + 10, y + 30, x + 10, y + 30, x - 22, y + 30, x - 22, y + 30)),
    ];

    /// <summary>The neck of a bottle that looks out of the crate.</summary>
    static Piece[] Neck(float x) =>
    [
        new Patch(BothHands, Glow, x - 16, -84, x - 16, -84, x - 14, -104, x - 7, -114, x - 7, -138, x - 7, -138, x + 7, -138, x + 7, -138, x + 7, -114, x + 14, -104, x + 16, -84, x + 16, -84) { Depth = 5 },
        new Patch(BothHands, Gold, x - 9, -144, x - 9, -144, x + 9, -144, x + 9, -144, x + 9, -132, x + 9, -132, x - 9, -132, x - 9, -132) { Depth = 2 },
    ];

    /// <summary>A disc of the barbell, seen from its edge.</summary>
    static Piece[] Disc(float x, float high, Dye dye, Place place = BothHands) =>
        [new Patch(place, dye, x - 12, -high, x - 12, -high, x + 12, -high, x + 12, -high, x + 12, high, x + 12, high, x - 12, high, x - 12, high) { Depth = 7 }];
}
