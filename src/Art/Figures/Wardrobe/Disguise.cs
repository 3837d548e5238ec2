using SkiaSharp;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>What makes a figure look like somebody else, until it loses it.</summary>
/// <param name="Worn">The pieces on its head and face.</param>
/// <param name="Lost">The same as one thing that flies away: a mask.</param>
/// <param name="Skin">The colour of its own face.</param>
sealed record Disguise(Piece[] Worn, Piece[] Lost, SKColor Skin)
{
    /// <summary>A white face with a red diamond and a wide grin, below the three points of a cap.</summary>
    public static readonly Piece[] JesterMask =
    [
        new Patch(NearHand, Main, -24, -18, -24, -18, -42, -59, -73, -43, -73, -43, -55, -35, -43, -3, -43, -3) { Depth = 7 },
        new Patch(NearHand, Trim, -81, -43, -73, -52, -64, -43, -73, -34) { Depth = 4 },
        new Patch(NearHand, Main, 24, -18, 24, -18, 42, -59, 73, -43, 73, -43, 55, -35, 43, -3, 43, -3) { Depth = 7 },
        new Patch(NearHand, Trim, 81, -43, 73, -52, 64, -43, 73, -34) { Depth = 4 },
        new Patch(NearHand, Second, -28, -21, -28, -21, -17, -53, 0, -78, 0, -78, 17, -53, 28, -21, 28, -21) { Depth = 8 },
        new Patch(NearHand, Trim, -8, -78, 0, -87, 8, -78, 0, -69) { Depth = 4 },
        new Patch(NearHand, White, -36, -24, 0, -32, 36, -24, 39, 7, 24, 35, 0, 46, -24, 35, -39, 7) { Depth = 8 },
        new Mark(NearHand, Red, 17, -21, 17, -21, 28, -1, 28, -1, 17, 18, 17, 18, 6, -1, 6, -1),
        new Mark(NearHand, Black, -27, 1, -17, -7, -7, 1, -17, 4), new Mark(NearHand, Black, 8, 1, 17, -7, 25, 1, 17, 4),
        new Mark(NearHand, Red, -25, 15, -25, 15, 0, 25, 25, 15, 25, 15, 15, 32, 0, 36, -15, 32),
        new Patch(NearHand, Trim, -39, -14, -39, -14, -39, -28, -39, -28, 0, -38, 39, -28, 39, -28, 39, -14, 39, -14, 0, -24) { Depth = 5 },
    ];
}
