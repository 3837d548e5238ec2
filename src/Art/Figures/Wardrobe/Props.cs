using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Things to hold. In a fist they run across the arm, with the business end on the side of the thumb.</summary>
static class Props
{
    public static readonly Piece[]
        Bat =
        [
            new Patch(NearHand, Wood, 8, 34, 8, 34, 7, -40, 2, -96, 6, -124, 16, -130, 26, -124, 30, -96, 21, -40, 20, 34, 20, 34) { Depth = 6 },
            new Mark(NearHand, Black, 4, 0, 4, 0, 24, 0, 24, 0, 24, 40, 24, 40, 4, 40, 4, 40), new Seam(NearHand, Wood, 2.4f, 14, -60, 16, -110) { Tone = -.7f },
        ],
        NailBat =
        [
            new Patch(NearHand, Metal, 2, -92, 2, -92, -16, -98, -16, -98, 2, -102, 2, -102) { Depth = 0 }, new Patch(NearHand, Metal, 30, -96, 30, -96, 46, -104, 46, -104, 30, -108, 30, -108) { Depth = 0 },
            new Patch(NearHand, Metal, 26, -72, 26, -72, 42, -76, 42, -76, 28, -84, 28, -84) { Depth = 0 }, new Patch(NearHand, Metal, 4, -70, 4, -70, -12, -72, -12, -72, 4, -80, 4, -80) { Depth = 0 },
            .. Bat,
        ],
        Pipe =
        [
            new Patch(NearHand, Metal, 8, 36, 8, 36, 8, -116, 8, -116, 21, -116, 21, -116, 21, 36, 21, 36) { Depth = 4 },
            new Patch(NearHand, Metal, 2, -104, 2, -104, 2, -128, 2, -128, 44, -128, 44, -128, 44, -108, 44, -108, 24, -104, 24, -104) { Depth = 6 },
        ],
        Bottle =
        [
            new Patch(NearHand, Glow, 9, 20, 9, 20, 9, -20, -2, -34, -4, -78, -4, -78, 2, -62, 2, -62, 10, -82, 10, -82, 16, -64, 16, -64, 26, -80, 26, -80, 32, -34, 20, -20, 20, 20, 20, 20) { Depth = 6 },
            new Mark(NearHand, White, 18, -34, 26, -40, 26, -62, 20, -50) { Tone = 0 }, new Mark(NearHand, White, -8, -38, -8, -38, 36, -38, 36, -38, 36, -50, 36, -50, -8, -50, -8, -50),
        ],
        RiotShield =
        [
            new Patch(Shield, Second, -24, -104, -14, -116, 30, -116, 44, -102, 46, 0, 42, 78, 28, 92, -12, 92, -24, 78, -28, -10) { Depth = 12 },
            new Mark(Shield, Glow, -12, -88, -12, -88, 32, -90, 32, -90, 34, -58, 34, -58, -13, -56, -13, -56) { Tone = .1f }, new Mark(Shield, White, 2, -92, 2, -92, 14, -92, 14, -92, 2, -52, 2, -52, -10, -52, -10, -52) { Tone = 0 },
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
            new Patch(FarHand, White, 72, -22, 72, -22, 92, -25, 92, -25, 92, -17, 92, -17, 72, -13, 72, -13) { Depth = 0 }, new Mark(FarHand, Red, 88, -28, 88, -28, 96, -28, 96, -28, 96, -10, 96, -10, 88, -10, 88, -10),
        ];
}
