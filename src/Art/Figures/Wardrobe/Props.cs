/*
 * Holds the outlines of hand-held objects as plain data, each an array of pieces for the near
 * hand, the far hand or the shield's place. The numbers are x and y in turn, with y growing
 * downward, so that the main end of an upright object has negative y. Order within an array
 * matters: later pieces cover earlier ones in the same place, and a Mark or a Seam belongs to the
 * piece just before it. Moving one of these away from its Patch would put it on another shape.
 * Nothing is computed here except for the one array that includes another.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Things to hold. They run across the fist, with the main end on the thumb's side.</summary>
static class Props
{
    /// <summary>
    /// Initializers run from top to bottom, and NailBat spreads Bat, so Bat must stay above it;
    /// otherwise Bat would still be null and the type would fail to load. The nails come before the
    /// spread, so that the wood covers their inner ends. Marks may be larger than their piece
    /// because they are clipped: the black grip of Bat reaches y 40, but the wood ends at 34. Chain
    /// draws one line twice, black at 11 and metal at 5.5, which leaves a dark edge of 2.75 on both
    /// sides. The arrays are shared and can be written to, so callers must not change their
    /// elements.
    /// </summary>
    public static readonly Piece[]
        Bat =
        [
            new Patch(NearHand, Wood, 8, 34, 8, 34, 7, -40, 2, -96, 6, -124, 16, -130, 26, -124, 30, -96, 21, -40, 20, 34, 20, 34) { Depth = 6 },
            new Mark(NearHand, Black, 4, 0, 4, 0, 24, 0, 24, 0, 24, 40, 24, 40, 4, 40, 4, 40), new Seam(NearHand, Wood, 2.4f, 14, -60, 16, -110) { Tone = -.7f },
        ],
        NailBat =
        [
            new Patch(NearHand, Metal, 2, -92, 2, -92, -16, -98, -16, -98, 2, -102, 2, -102) { Depth = 0 },
            new Patch(NearHand, Metal, 30, -96, 30, -96, 46, -104, 46, -104, 30, -108, 30, -108) { Depth = 0 },
            new Patch(NearHand, Metal, 26, -72, 26, -72, 42, -76, 42, -76, 28, -84, 28, -84) { Depth = 0 },
            new Patch(NearHand, Metal, 4, -70, 4, -70, -12, -72, -12, -72, 4, -80, 4, -80) { Depth = 0 },
            .. Bat,
        ],
        Pipe =
        [
            new Patch(NearHand, Metal, 8, 36, 8, 36, 8, -116, 8, -116, 21, -116, 21, -116, 21, 36, 21, 36) { Depth = 4 },
            new Patch(NearHand, Metal, 2, -104, 2, -104, 2, -128, 2, -128, 44, -128, 44, -128, 44, -108, 44, -108, 24, -104, 24, -104) { Depth = 6 },
        ],
        StopSign =
        [
            new Patch(NearHand, Metal, 9, 40, 9, 40, 9, -96, 9, -96, 20, -96, 20, -96, 20, 40, 20, 40) { Depth = 3 },
            new Patch(NearHand, Red, -4, -164, -4, -164, 32, -164, 32, -164, 54, -142, 54, -142, 54, -108, 54, -108, 32, -86, 32, -86, -4, -86, -4, -86, -26, -108, -26, -108, -26, -142, -26, -142) { Depth = 8 },
            new Seam(NearHand, White, 4, -2, -158, 30, -158, 48, -140, 48, -110, 30, -92, -2, -92, -20, -110, -20, -140, -2, -158),
            new Seam(NearHand, White, 12, -6, -125, 34, -125),
        ],
        Bottle =
        [
            new Patch(NearHand, Glow, 9, 24, 9, 24, 9, -22, -5, -42, -6, -98, -2, -104, 31, -104, 35, -98, 34, -42, 20, -22, 20, 24, 20, 24) { Depth = 7 },
            new Mark(NearHand, White, -9, -56, -9, -56, 38, -56, 38, -56, 38, -82, 38, -82, -9, -82, -9, -82), new Mark(NearHand, Red, 8, -60, 21, -60, 21, -78, 8, -78),
            new Seam(NearHand, White, 3, 27, -42, 29, -52),
        ],
        BrokenBottle =
        [
            new Patch(NearHand, Glow, 9, 20, 9, 20, 9, -20, -2, -34, -4, -78, -4, -78, 2, -62, 2, -62, 10, -82, 10, -82, 16, -64, 16, -64, 26, -80, 26, -80, 32, -34, 20, -20, 20, 20, 20, 20) { Depth = 6 },
            new Mark(NearHand, White, 18, -34, 26, -40, 26, -62, 20, -50) { Tone = 0 },
            new Mark(NearHand, White, -8, -38, -8, -38, 36, -38, 36, -38, 36, -50, 36, -50, -8, -50, -8, -50),
        ],
        RiotShield =
        [
            new Patch(Shield, Second, -24, -104, -14, -116, 30, -116, 44, -102, 46, 0, 42, 78, 28, 92, -12, 92, -24, 78, -28, -10) { Depth = 12 },
            new Mark(Shield, Glow, -12, -88, -12, -88, 32, -90, 32, -90, 34, -58, 34, -58, -13, -56, -13, -56) { Tone = .1f },
            new Mark(Shield, White, 2, -92, 2, -92, 14, -92, 14, -92, 2, -52, 2, -52, -10, -52, -10, -52) { Tone = 0 },
            new Mark(Shield, Trim, -14, -20, 6, -38, 28, -22, 28, 2, 18, 10, 18, 26, 18, 26, 0, 26, 0, 26, -2, 10, -14, 0),
            new Mark(Shield, Second, -6, -12, 2, -18, 4, -6, -4, -2) { Tone = -1 }, new Mark(Shield, Second, 12, -18, 22, -14, 20, -2, 12, -6) { Tone = -1 },
            new Seam(Shield, Second, 3, -20, 60, 38, 48) { Tone = -1 }, new Seam(Shield, Second, 3, 10, 70, 26, 44) { Tone = -1 },
        ],
        Whip =
        [
            new Patch(FarHand, Black, 8, 20, 8, 20, 8, -40, 8, -40, 20, -40, 20, -40, 20, 20, 20, 20) { Depth = 3 },
            new Seam(FarHand, Black, 7, 14, -40, 30, -120, 120, -90, 90, -10, 60, 40, 120, 70) { Free = true },
        ],
        Holder =
        [
            new Patch(FarHand, Black, 18, -8, 18, -8, 74, -20, 74, -20, 74, -15, 74, -15, 18, 0, 18, 0) { Depth = 0 },
            new Patch(FarHand, White, 72, -22, 72, -22, 92, -25, 92, -25, 92, -17, 92, -17, 72, -13, 72, -13) { Depth = 0 },
            new Mark(FarHand, Red, 88, -28, 88, -28, 96, -28, 96, -28, 96, -10, 96, -10, 88, -10, 88, -10),
        ],
        Chainsaw =
        [
            new Patch(NearHand, Metal, 0, -40, 0, -40, -2, -130, 10, -146, 22, -130, 24, -40, 24, -40) { Depth = 4 },
            new Seam(NearHand, Black, 4, 2, -44, 1, -130, 10, -142, 20, -130, 21, -44),
            new Patch(NearHand, Trim, -14, -50, 36, -50, 40, -10, 34, 16, -10, 16, -18, -10) { Depth = 8 },
            new Patch(NearHand, Black, -20, -36, -20, -36, -8, -36, -8, -36, -8, 8, -8, 8, -20, 8, -20, 8) { Depth = 2 },
        ],
        Razors =
        [
            new Patch(NearHand, Metal, 30, -16, 30, -16, 84, -26, 84, -26, 34, -4, 34, -4) { Depth = 2 },
            new Patch(NearHand, Metal, 32, -6, 32, -6, 92, -4, 92, -4, 34, 6, 34, 6) { Depth = 2 },
            new Patch(NearHand, Metal, 30, 6, 30, 6, 84, 18, 84, 18, 28, 16, 28, 16) { Depth = 2 },
            new Patch(FarHand, Metal, 30, -16, 30, -16, 84, -26, 84, -26, 34, -4, 34, -4) { Depth = 2 },
            new Patch(FarHand, Metal, 32, -6, 32, -6, 92, -4, 92, -4, 34, 6, 34, 6) { Depth = 2 },
            new Patch(FarHand, Metal, 30, 6, 30, 6, 84, 18, 84, 18, 28, 16, 28, 16) { Depth = 2 },
        ],
        Baton =
        [
            new Patch(NearHand, Black, 8, 30, 8, 30, 8, -84, 14, -92, 20, -84, 20, 30, 20, 30) { Depth = 4 },
            new Patch(NearHand, Glow, 5, -84, 14, -96, 23, -84, 22, -50, 6, -50) { Depth = 4 },
        ],
        Chain =
        [
            new Seam(NearHand, Black, 11, 12, 10, 10, 50, -30, 90, 20, 120, -10, 150) { Free = true },
            new Seam(NearHand, Metal, 5.5f, 12, 10, 10, 50, -30, 90, 20, 120, -10, 150) { Free = true },
            new Patch(NearHand, Metal, -22, 140, -2, 136, 6, 156, -8, 170, -26, 162) { Depth = 5 },
        ],
        Shotgun =
        [
            new Patch(FarHand, Metal, 0, -16, 0, -16, 118, -18, 118, -18, 118, -6, 118, -6, 0, -4, 0, -4) { Depth = 3 },
            new Patch(FarHand, Wood, -46, -6, -46, -6, -6, -16, 24, -14, 24, 0, 0, 4, -44, 16, -44, 16) { Depth = 4 },
            new Patch(FarHand, Wood, 58, -10, 90, -10, 90, 2, 58, 2) { Depth = 3 },
        ],
        Microphone =
        [
            new Patch(FarHand, Black, 8, 18, 8, 18, 8, -30, 8, -30, 20, -30, 20, -30, 20, 18, 20, 18) { Depth = 3 },
            new Patch(FarHand, Metal, -2, -40, 2, -56, 26, -56, 30, -40, 24, -28, 4, -28) { Depth = 5 },
            new Mark(FarHand, Trim, -6, -38, -6, -38, 34, -38, 34, -38, 34, -32, 34, -32, -6, -32, -6, -32),
        ],
        Guitar =
        [
            new Patch(NearHand, Wood, 9, 30, 9, 30, 9, -76, 9, -76, 20, -76, 20, -76, 20, 30, 20, 30) { Depth = 2 },
            new Patch(NearHand, Black, 2, 24, 2, 24, 4, 56, 4, 56, 26, 50, 26, 50, 26, 24, 26, 24) { Depth = 2 },
            new Patch(NearHand, Trim, 14, -72, 14, -72, 46, -96, 66, -84, 66, -84, 50, -116, 74, -160, 74, -160, 20, -142, -10, -142, -50, -160, -50, -160, -24, -116, -40, -84, -40, -84, -18, -96) { Depth = 10 },
            new Seam(NearHand, White, 2.2f, 12, 20, 11, -130), new Seam(NearHand, White, 2.2f, 17, 20, 18, -130),
            new Patch(NearHand, Black, 0, -128, 0, -128, 30, -128, 30, -128, 30, -116, 30, -116, 0, -116, 0, -116) { Depth = 0 },
        ];
}
