using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Something huge that a person lifts with both hands to bring it down on somebody.</summary>
/// <param name="Name">"whole crate".</param>
/// <param name="Parts">What flies about when it bursts.</param>
sealed record Burden(string Name, Piece[] Pieces, params Piece[][] Parts);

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
            new Seam(BothHands, Wood, 4, -106, -72, 106, -72) { Tone = -1 }, new Seam(BothHands, Wood, 4, -112, -50, 112, -50) { Tone = -1 }, new Seam(BothHands, Wood, 4, -106, -28, 106, -28) { Tone = -1 },
            new Mark(BothHands, Metal, -84, -120, -84, -120, -66, -120, -66, -120, -74, -50, -66, 20, -66, 20, -84, 20, -84, 20, -94, -50),
            new Mark(BothHands, Metal, 84, -120, 84, -120, 66, -120, 66, -120, 74, -50, 66, 20, 66, 20, 84, 20, 84, 20, 94, -50),
            new Mark(BothHands, Gold, -34, -74, 34, -74, 42, -50, 34, -26, -34, -26, -42, -50),
            new Mark(BothHands, White, -34, -74, -20, -90, 0, -80, 20, -90, 36, -72, 34, -62, -34, -62),
        ], Plank, [new Patch(NearHand, Metal, -44, -8, 0, 6, 44, -8, 44, 2, 0, 18, -44, 2) { Depth = 3 }], Plank),

        Barbell = new("barbell",
        [
            new Patch(BothHands, Metal, -150, -8, -150, -8, 150, -8, 150, -8, 150, 6, 150, 6, -150, 6, -150, 6) { Depth = 4 },
            .. Disc(-128, 62, Black), .. Disc(-104, 48, Red), .. Disc(128, 62, Black), .. Disc(104, 48, Red),
        ], Disc(0, 44, Red, NearHand), Disc(0, 56, Black, NearHand));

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
