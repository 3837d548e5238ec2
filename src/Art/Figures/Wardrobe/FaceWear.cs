/*
 * Describes beards, glasses and marks on the face as shared arrays of pieces, all placed at Head
 * and measured in its units, with y growing downwards. It only holds data; the code that joins
 * these arrays with others decides what lies on top. The beards share the Hair dye, so they change
 * colour together with it, while Tinted and Stripes use Trim. The face is drawn turned to one
 * side, so its middle is not at x 0 and its two halves differ in width.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Beards, glasses and marks on the face.</summary>
static class FaceWear
{
    /// <summary>
    /// The two lenses differ in width and cannot be mirrored: RoundGlasses has one from x -3 to 23,
    /// which is 26 wide, and one from 31 to 49, which is 18 wide. ThickGlasses and Tinted start
    /// their second lens at 31 as well. A frame drawn as a seam closes because its last point
    /// repeats its first, such as -3, 2, so move both together. FullBeard adds a Skin mark after
    /// the beard to open the mouth between x 15 and 37; placed earlier, it would be covered. Beauty
    /// is a seam only .4 long, which makes a dot.
    /// </summary>
    public static readonly Piece[]
        Shades =
        [
            new Patch(Head, Black, -4, -6, -4, -6, 22, -4, 24, -2, 28, -4, 47, -6, 47, -6, 46, 6, 38, 11, 28, 6, 25, 2, 20, 10, 4, 12, -3, 4) { Depth = 0 },
            new Mark(Head, White, 2, -2, 2, -2, 10, -2, 4, 7, 4, 7) { Tone = -.6f }, new Seam(Head, Black, 3.4f, -4, -2, -20, -4) { Free = true },
        ],
        // Drawn on the face, so it comes before the hair.
        Moustache = [new Mark(Head, Hair, 6, 32, 6, 32, 17, 23, 28, 24, 38, 22, 47, 29, 47, 29, 37, 33, 28, 31, 18, 34)],
        FullBeard =
        [
            new Patch(Head, Hair, -18, 8, -18, 8, -2, 30, 12, 26, 26, 22, 40, 24, 48, 14, 48, 14, 52, 48, 34, 84, 20, 74, 10, 88, -6, 62, -20, 34) { Depth = 7 },
            new Mark(Head, Skin, 15, 34, 26, 30, 37, 32, 28, 39), new Seam(Head, Hair, 2.6f, 8, 50, 10, 74) { Tone = -.8f },
            new Seam(Head, Hair, 2.6f, 28, 48, 28, 70) { Tone = -.8f },
        ],
        Handlebar = [new Patch(Head, Hair, 26, 22, 38, 20, 50, 30, 62, 18, 62, 18, 62, 36, 46, 38, 27, 31, 12, 40, -6, 38, -12, 20, -12, 20, 0, 30, 14, 22) { Depth = 3 }],
        // Below the mouth, down to the chest.
        LongBeard =
        [
            new Patch(Head, Hair, -20, 10, -20, 10, -8, 32, 8, 46, 26, 48, 42, 40, 48, 16, 48, 16, 54, 54, 44, 88, 22, 116, 22, 116, 4, 88, -14, 54) { Depth = 7 },
            new Seam(Head, Hair, 2.6f, 8, 56, 14, 86) { Tone = -.8f }, new Seam(Head, Hair, 2.6f, 32, 52, 28, 88) { Tone = -.8f },
        ],
        // From the ears down to the jaw.
        Whiskers = [new Mark(Head, Hair, -30, -16, -30, -16, -12, -16, -6, 10, 6, 22, 20, 26, 14, 36, 4, 40, -4, 60, -40, 50)],
        RoundGlasses =
        [
            new Seam(Head, Gold, 4.5f, -3, 2, 0, -11, 12, -13, 23, -8, 23, 5, 12, 14, 0, 11, -3, 2) { Free = true },
            new Seam(Head, Gold, 4.5f, 31, 2, 34, -10, 44, -11, 49, -4, 48, 8, 40, 12, 33, 9, 31, 2) { Free = true },
            new Seam(Head, Gold, 4, 23, -2, 31, -2) { Free = true }, new Seam(Head, Gold, 3.4f, -3, -2, -18, -3) { Free = true },
        ],
        ThickGlasses =
        [
            new Seam(Head, Black, 6, -5, -9, -5, -9, 24, -9, 24, -9, 22, 12, 22, 12, -2, 13, -2, 13, -5, -9) { Free = true },
            new Seam(Head, Black, 6, 31, -9, 31, -9, 50, -9, 50, -9, 48, 11, 48, 11, 32, 12, 32, 12, 31, -9) { Free = true },
            new Seam(Head, Black, 5, 24, -5, 31, -5) { Free = true }, new Seam(Head, Black, 4, -5, -5, -18, -5) { Free = true },
        ],
        // Coloured glasses without a frame.
        Tinted =
        [
            new Patch(Head, Trim, -5, 0, 0, -12, 14, -13, 24, -6, 21, 9, 8, 14, -3, 10) { Depth = 3 },
            new Patch(Head, Trim, 31, 0, 35, -11, 46, -11, 51, -2, 46, 10, 36, 11) { Depth = 3 },
            new Seam(Head, White, 3, 3, 2, 10, -7), new Seam(Head, Black, 3.4f, -4, -2, -20, -4) { Free = true },
        ],
        // Through the brow down to the cheek.
        Scar = [new Seam(Head, Red, 4.2f, 2, -26, 8, -8, 8, 14, 14, 30) { Tone = -.5f, Free = true }],
        Beauty = [new Seam(Head, Black, 4, 17, 25, 17.4f, 25) { Free = true }],
        // Lines over the cheekbone.
        Stripes = [new Seam(Head, Trim, 5, -8, 14, 8, 20, 20, 18) { Free = true }, new Seam(Head, Trim, 5, -8, 23, 6, 28, 16, 27) { Free = true }];
}
