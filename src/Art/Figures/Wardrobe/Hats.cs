/*
 * Defines headwear as shared lists of pieces, built once during type initialisation and read by
 * field. Almost everything is placed on Head; parts that belong behind it, such as ribbons,
 * feathers and the far horn of Bull, are placed on Nape. Points are in the same scale as the hair
 * styles: the front lies towards larger first numbers, and smaller second numbers lie higher, so
 * the peak of Wizard at -146 stands above the -122 of TopHat. Colours are chosen only by dye name.
 * Nothing here checks which hair is worn underneath, so that choice rests with whoever combines
 * the lists.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Whatever is worn on the head.</summary>
static class Hats
{
    /// <summary>
    /// Many hats are a crown, a band and a brim that share points, so move them together. In TopHat
    /// the Trim band starts at the crown's own lower corners, -38, -50 and 42, -44; in Fedora the
    /// band repeats the crown's 51, -38 and 4, -44, and the latter is in the brim too. Backwards
    /// needs the Hair dye, because its Mark shows hair in the opening at the front. Bull splits its
    /// horns between Nape and Head, so a change of size takes two edits. Hairpin sets Depth to 0 on
    /// its long pin, while the other patches use 2 to 12.
    /// </summary>
    public static readonly Piece[]
        Headband =
        [
            new Tail(Nape, Main, -40, -24, -64, 30, 10, 14) { Notched = true, Swing = 1.3f },
            new Tail(Nape, Main, -40, -22, -50, 52, 10, 13) { Notched = true, Swing = 1.5f },
            new Patch(Head, Main, -45, -27, -45, -27, 0, -36, 46, -30, 46, -30, 46, -17, 46, -17, 0, -23, -45, -12, -45, -12) { Depth = 4 },
        ],
        // Over mouth and nose.
        Mask =
        [
            new Patch(Head, Second, -20, 8, -20, 8, 20, 12, 34, 8, 46, 12, 46, 12, 44, 38, 32, 56, 8, 56, -16, 44) { Depth = 6 },
            new Seam(Head, Second, 2.6f, 0, 24, 18, 30, 42, 24) { Tone = -.8f },
        ],
        Hood =
        [
            new Patch(Head, Main, -34, 54, -34, 54, -54, 20, -58, -24, -46, -62, -10, -80, 34, -74, 60, -46, 60, -46, 54, -32,
                48, -24, 30, -34, 8, -30, -8, -12, -14, 14, -6, 46, -6, 46, -18, 56) { Depth = 12 },
            new Seam(Head, Main, 3, -44, 34, -44, -10, -26, -40, 12, -54) { Tone = -.7f },
        ],
        TopHat =
        [
            new Patch(Head, Main, -38, -50, -38, -50, -32, -70, -50, -108, -50, -108, -4, -122, 40, -106, 40, -106, 34, -72, 42, -44, 42, -44) { Depth = 11 },
            new Mark(Head, Trim, -38, -50, -38, -50, -34, -68, -34, -68, 4, -78, 35, -68, 35, -68, 42, -44, 42, -44),
            new Patch(Head, Main, -74, -38, -58, -54, -10, -56, 36, -50, 68, -32, 74, -20, 52, -28, 10, -38, -36, -40, -60, -30) { Depth = 6 },
            new Patch(Head, Red, 14, -64, 22, -76, 30, -64, 22, -52) { Depth = 2 },
        ],
        Fedora =
        [
            new Patch(Head, Main, -46, -28, -46, -28, -49, -62, -34, -90, -6, -82, 20, -92, 46, -74, 51, -38, 51, -38, 4, -44) { Depth = 9 },
            new Patch(Head, Trim, -47, -30, -47, -30, -49, -46, -49, -46, 4, -60, 51, -52, 51, -52, 51, -38, 51, -38, 4, -44) { Depth = 3 },
            new Patch(Head, Main, -70, -16, -70, -16, -44, -32, 4, -44, 52, -40, 82, -24, 82, -24, 54, -22, 6, -30, -38, -12) { Depth = 5 },
        ],
        Beanie =
        [
            new Patch(Head, Trim, -46, -14, -46, -14, -52, -48, -30, -76, 6, -80, 40, -66, 50, -40, 48, -22, 48, -22) { Depth = 10 },
            new Seam(Head, Trim, 2.6f, -24, -26, -20, -52, -4, -74) { Tone = -.8f }, new Seam(Head, Trim, 2.6f, 14, -30, 16, -52, 8, -74) { Tone = -.8f },
            new Patch(Head, Trim, -50, -10, -52, -26, 0, -36, 50, -34, 53, -20, 46, -16, 0, -20, -40, -6) { Depth = 5 },
        ],
        Backwards =
        [
            new Patch(Nape, Trim, -26, -38, -26, -38, -76, -34, -90, -18, -70, -8, -36, -8) { Depth = 5 },
            new Patch(Head, Trim, -47, -12, -47, -12, -52, -46, -28, -70, 10, -73, 44, -60, 51, -30, 51, -30, 4, -36) { Depth = 10 },
            new Mark(Head, Hair, 12, -32, 12, -32, 16, -48, 28, -52, 40, -46, 44, -30, 44, -30) { Tone = -.2f },
            new Seam(Head, Trim, 2.6f, -8, -36, -12, -54, 4, -72) { Tone = -.8f },
        ],
        Kerchief =
        [
            new Tail(Nape, Trim, -42, -20, -40, 34, 13, 17) { Notched = true, Swing = 1.3f },
            new Tail(Nape, Trim, -42, -22, -58, 12, 13, 17) { Notched = true, Swing = 1.3f },
            new Patch(Head, Trim, -47, -8, -47, -8, -53, -42, -28, -68, 10, -71, 44, -58, 51, -30, 51, -30, 6, -32) { Depth = 9 },
            new Mark(Head, White, -30, -34, -22, -40, -16, -32, -24, -26), new Mark(Head, White, -10, -52, -2, -58, 4, -50, -4, -44),
            new Mark(Head, White, 14, -42, 22, -48, 28, -40, 20, -35), new Mark(Head, White, 30, -56, 38, -60, 42, -52, 34, -48),
        ],
        Bowler =
        [
            new Patch(Head, Second, -42, -34, -42, -34, -48, -70, -24, -96, 8, -100, 38, -90, 50, -62, 46, -34, 46, -34) { Depth = 11 },
            new Mark(Head, Trim, -50, -30, -50, -30, -50, -50, -50, -50, 2, -60, 52, -50, 52, -50, 52, -30, 52, -30),
            new Patch(Head, Second, -62, -42, -70, -32, -48, -20, 0, -34, 50, -26, 70, -34, 62, -42, 50, -38, 2, -48, -48, -34) { Depth = 5 },
        ],
        Tricorn =
        [
            new Patch(Head, Black, -36, -40, -36, -40, -38, -82, -8, -94, 28, -88, 42, -44, 42, -44) { Depth = 9 },
            new Patch(Head, Black, -90, -56, -90, -56, -60, -76, -30, -64, 4, -50, 38, -66, 68, -78, 100, -54, 100, -54, 58, -26, 4, -22, -48, -26) { Depth = 7 },
            new Seam(Head, Trim, 6, -86, -56, -60, -72, -30, -60, 4, -46, 38, -62, 68, -74, 95, -54),
            new Tail(Nape, White, -26, -70, -92, -52, 26, 9) { Bow = -22, Swing = .6f },
        ],
        // A wide brim, turned up at the back, with a long feather.
        Cavalier =
        [
            new Patch(Head, Main, -34, -44, -34, -44, -38, -84, -10, -94, 30, -90, 42, -46, 42, -46) { Depth = 9 },
            new Mark(Head, Trim, -40, -44, -40, -44, -40, -60, 2, -66, 46, -58, 46, -58, 46, -42, 46, -42),
            new Patch(Head, Main, -92, -60, -92, -60, -50, -50, 2, -54, 56, -50, 98, -28, 98, -28, 62, -24, 8, -36, -44, -24, -78, -36) { Depth = 7 },
            new Tail(Nape, Trim, -22, -66, -112, -34, 26, 9) { Bow = -30, Swing = .8f },
        ],
        Fez =
        [
            new Patch(Head, Red, -28, -46, -28, -46, -20, -100, -20, -100, 24, -104, 24, -104, 38, -50, 38, -50, 4, -58) { Depth = 9 },
            new Seam(Head, Black, 6, 2, -103, -30, -98, -40, -62) { Free = true }, new Seam(Head, Gold, 9, -40, -74, -41, -54) { Free = true },
        ],
        // Tall, bent and pointed.
        Wizard =
        [
            new Patch(Head, Main, -40, -40, -40, -40, -36, -84, -44, -112, -88, -122, -88, -122, -46, -146, -4, -124, 26, -80, 44, -40, 44, -40) { Depth = 11 },
            new Mark(Head, Trim, -44, -40, -44, -40, -42, -58, 2, -66, 44, -56, 44, -56, 50, -38, 50, -38),
            new Mark(Head, Gold, -10, -84, -10, -84, -2, -92, -2, -92, 6, -84, 6, -84, -2, -76, -2, -76),
            new Patch(Head, Main, -84, -32, -60, -46, -8, -52, 46, -46, 82, -24, 74, -16, 44, -28, 4, -36, -44, -24, -74, -20) { Depth = 7 },
        ],
        HardHat =
        [
            new Patch(Head, Gold, -46, -24, -46, -24, -52, -60, -20, -84, 16, -86, 48, -66, 52, -32, 52, -32) { Depth = 11 },
            new Patch(Head, Gold, -54, -16, -54, -16, -52, -30, 4, -42, 52, -38, 76, -24, 74, -16, 48, -22, 8, -28) { Depth = 4 },
            new Patch(Head, Gold, -12, -52, -14, -88, 4, -98, 20, -90, 22, -52, 6, -46) { Depth = 4 },
            new Patch(Head, Glow, 26, -62, 40, -66, 46, -54, 40, -44, 28, -46) { Depth = 4 },
        ],
        // With the horns of a bull.
        Bull =
        [
            new Patch(Nape, White, 28, -48, 28, -48, 64, -54, 76, -96, 76, -96, 96, -52, 62, -28, 40, -30) { Depth = 5 },
            new Patch(Head, Metal, -47, -14, -47, -14, -53, -50, -26, -76, 10, -79, 44, -64, 52, -30, 52, -30, 6, -34) { Depth = 11 },
            new Patch(Head, Trim, -50, -8, -50, -8, -50, -24, -50, -24, 4, -42, 53, -36, 53, -36, 52, -24, 52, -24, 4, -30) { Depth = 4 },
            new Patch(Head, White, -22, -36, -22, -36, -64, -38, -84, -88, -84, -88, -98, -40, -62, -12, -24, -20) { Depth = 7 },
        ],
        Hairpin =
        [
            new Patch(Head, Trim, -52, -86, -52, -86, -8, -66, -10, -60, -10, -60, -54, -80, -54, -80) { Depth = 0 },
            new Patch(Head, Red, -62, -92, -50, -98, -44, -86, -54, -78) { Depth = 3 },
        ],
        Flower =
        [
            new Patch(Head, Trim, -34, -40, -46, -54, -34, -62, -24, -54, -12, -64, -2, -52, -10, -42, 0, -30, -12, -20, -22, -30, -36, -22, -46, -32) { Depth = 5 },
            new Patch(Head, Gold, -30, -42, -22, -48, -14, -42, -22, -34) { Depth = 2 },
        ],
        Bow =
        [
            new Patch(Nape, Trim, -20, -60, -64, -104, -84, -76, -72, -44, -30, -50) { Depth = 7 },
            new Patch(Nape, Trim, -20, -60, 6, -116, 36, -104, 32, -70, 0, -56) { Depth = 7 },
            new Patch(Head, Trim, -32, -64, -18, -74, -8, -62, -20, -52) { Depth = 4 },
        ];
}
