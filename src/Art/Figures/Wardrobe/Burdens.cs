using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Something huge that a person lifts with both hands to bring it down on somebody.</summary>
/// <param name="Name">"whole crate".</param>
/// <param name="Parts">What flies about when it bursts.</param>
sealed record Burden(string Name, Piece[] Pieces, params Piece[][] Parts)
{
    /// <summary>It explodes where it bursts.</summary>
    public bool IsExplosive { get; init; }
}

static class Burdens
{
    static readonly Piece[] Plank = [new Patch(NearHand, Wood, -38, -9, -38, -9, 30, -11, 30, -11, 42, -3, 34, 2, 40, 9, 40, 9, -36, 10, -36, 10, -44, 2) { Depth = 4 }];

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
