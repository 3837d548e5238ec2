/*
 * Make turns an already dressed look into its legendary version and returns it as a changed copy.
 * Two numbers in the look steer it: Finery picks a row of Suits for the colours, and ClassId picks
 * the entry of Crests. The pieces themselves are built once, as static arrays, and are shared by
 * the looks made here. They name dyes instead of colours, so one cape serves all the suits. Only
 * the fan of cards is computed, by Card, while Crests is being filled.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Dresses a legendary fighter: the crest of its class at the head, a cape, and gold on one of the splendid suits.</summary>
static class Legends
{
    /// <summary>
    /// Ranks.Make has no case for this value and returns the look unchanged, so a figure of this
    /// rarity gets its splendour from Make below.
    /// </summary>
    public const int Rarity = 5;

    /// <summary>
    /// Where a Black and a Gold seam have the same points, the black one comes first and has the
    /// larger number, as 15 against 9 in the diadem. Change the points of such a pair together and
    /// keep their order, or the gold loses its even dark edge.
    /// </summary>
    static readonly Piece[]
        Cloak =
        [
            new Tail(Behind, Cape, -.3f, 0, -104, 206, 84, 138) { Notched = true, Bow = 16, Swing = 1.2f },
            new Seam(Behind, Cape, 3.4f, -1.2f, .5f, -2, 1.1f, -2.5f, 1.9f) { Tone = -.8f },
        ],
        Diadem =
        [
            new Seam(Head, Black, 15, -42, -34, 4, -24, 50, -34) { Free = true }, new Seam(Head, Gold, 9, -42, -34, 4, -24, 50, -34) { Free = true },
            new Patch(Head, Cape, 24, -30, 34, -44, 44, -32, 34, -18) { Depth = 4 },
        ],
        Shoulder =
        [
            new Patch(NearArm, Gold, -1.7f, -.2f, -1.2f, -.44f, .6f, -.46f, 1.6f, -.18f, 1.7f, .36f, .3f, .5f, -1.5f, .42f, -2, .1f) { Depth = 9 },
            new Seam(NearArm, White, 5, -1.6f, .24f, .2f, .32f, 1.5f, .2f),
        ],
        Clasp =
        [
            new Seam(Front, Black, 10, -.7f, .06f, .1f, .22f, .84f, .02f) { Free = true },
            new Seam(Front, Gold, 6, -.7f, .06f, .1f, .22f, .84f, .02f) { Free = true },
            new Patch(Front, Gold, .02f, .12f, .16f, .04f, .32f, .14f, .18f, .32f) { Depth = 4 },
        ];

    /// <summary>What is at the diadem, by class: two legends of different classes are told apart by it from afar.</summary>
    static readonly Piece[][] Crests =
    [
        // All-rounder: the sun behind the head.
        [
            new Patch(Nape, Gold, -120, -34, -120, -34, -74, -39, -74, -39, -91, -64, -91, -64, -61, -62, -61, -62, -80, -104, -80, -104, -41, -78, -41, -78,
                -38, -108, -38, -108, -17, -87, -17, -87, -4, -132, -4, -132, 9, -87, 9, -87, 30, -108, 30, -108, 33, -78, 33, -78, 72, -104, 72, -104,
                53, -62, 53, -62, 83, -64, 83, -64, 66, -39, 66, -39, 112, -34, 112, -34, 0, 20) { Depth = 9 },
        ],
        // Bodyguard: a brush like that of an old helmet, behind the hair.
        [
            new Patch(Nape, Cape, 44, -40, 44, -40, 56, -98, 16, -134, -40, -134, -92, -102, -116, -48, -118, 20, -118, 20, -84, 10, -84, 10, -60, -20) { Depth = 12 },
            new Seam(Nape, Cape, 3.4f, 10, -60, 22, -130) { Tone = -.8f }, new Seam(Nape, Cape, 3.4f, -18, -60, -30, -132) { Tone = -.8f },
            new Seam(Nape, Cape, 3.4f, -40, -50, -82, -110) { Tone = -.8f }, new Seam(Nape, Cape, 3.4f, -50, -30, -112, -62) { Tone = -.8f },
            new Seam(Nape, Black, 15, 40, -66, 12, -94, -30, -96, -66, -72, -84, -36, -88, 8) { Free = true },
            new Seam(Nape, Gold, 9, 40, -66, 12, -94, -30, -96, -66, -72, -84, -36, -88, 8) { Free = true },
        ],
        // Duelist: long feathers.
        [
            new Tail(Nape, Cape, -24, -40, -128, 14, 34, 12) { Bow = 26, Swing = .8f }, new Tail(Nape, White, -16, -48, -122, -44, 34, 12) { Bow = 26, Swing = .7f },
            new Tail(Nape, Gold, -6, -54, -84, -92, 34, 12) { Bow = 22, Swing = .6f },
        ],
        // Stalker: the moon, and a star.
        [
            new Patch(Nape, White, 60, -152, 60, -152, -24, -168, -104, -122, -136, -40, -112, 36, -44, 78, -44, 78, -78, 22, -86, -40, -60, -100, -8, -136) { Depth = 9 },
            new Patch(Nape, Gold, 62, -146, 62, -146, 69, -125, 69, -125, 90, -118, 90, -118, 69, -111, 69, -111, 62, -90, 62, -90, 55, -111, 55, -111, 34, -118, 34, -118, 55, -125, 55, -125) { Depth = 3 },
        ],
        // Acrobat: a wing.
        [
            new Patch(Head, Gold, -22, -34, -22, -34, -46, -46, -92, -62, -92, -62, -70, -72, -70, -72, -88, -96, -88, -96, -58, -86, -58, -86,
                -62, -118, -62, -118, -26, -78, -8, -44) { Depth = 9 },
            new Seam(Head, Gold, 3.4f, -24, -46, -46, -60, -76, -66) { Tone = -.9f }, new Seam(Head, Gold, 3.4f, -20, -54, -40, -74, -70, -90) { Tone = -.9f },
        ],
        // Trickster: a fan of cards behind the head.
        [.. Enumerable.Range(0, 5).SelectMany(static card => Card(-74 + card * 34, card % 2 == 0 ? White : Gold))],
        // Destroyer: horns.
        [
            new Patch(Nape, Gold, 26, -40, 26, -40, 62, -62, 74, -92, 62, -126, 62, -126, 100, -96, 92, -54, 52, -30, 52, -30) { Depth = 6 },
            new Patch(Head, Gold, -4, -38, -4, -38, -10, -66, -44, -86, -72, -84, -90, -104, -84, -136, -84, -136, -122, -108, -112, -66, -74, -48, -40, -32, -40, -32) { Depth = 9 },
            new Seam(Head, Gold, 3.4f, -30, -74, -40, -56, -38, -40) { Tone = -.9f }, new Seam(Head, Gold, 3.4f, -66, -84, -76, -68, -76, -52) { Tone = -.9f },
        ],
        // Brawler: a head on fire.
        [
            new Patch(Nape, Red, -48, 16, -48, 16, -98, -30, -116, -94, -116, -94, -78, -78, -76, -140, -76, -140, -36, -104, -10, -172, -10, -172,
                24, -106, 60, -146, 60, -146, 58, -84, 96, -94, 96, -94, 72, -34, 44, 4, 44, 4) { Depth = 9 },
            new Patch(Nape, Gold, -40, 6, -40, 6, -76, -34, -84, -70, -84, -70, -58, -62, -54, -106, -54, -106, -24, -80, -6, -128, -6, -128,
                18, -82, 44, -108, 44, -108, 44, -62, 70, -66, 70, -66, 54, -24, 36, 0, 36, 0) { Depth = 5 },
        ],
    ];

    /// <summary>A card that stands out behind the head.</summary>
    static Piece[] Card(float degrees, Dye paper)
    {
        // MathF.SinCos wants radians. Crests passes -74, -40, -6, 28 and 62 degrees for cards 0 to
        // 4, with the even ones white and the odd ones gold. Sine and cosine are taken once here,
        // and At reuses them for each point of the card.
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        // Before the turn, a card is 46 wide (-23 to 23) and 86 long (40 to 126). The red diamond
        // runs from 82 to 114, beyond the card's middle at 83, so it lies in the half farther from
        // the head. Each corner is listed twice, like the tips in the crests above.
        return
        [
            new Patch(Nape, paper, [.. At(-23, 40), .. At(-23, 40), .. At(-23, 126), .. At(-23, 126), .. At(23, 126), .. At(23, 126), .. At(23, 40), .. At(23, 40)]) { Depth = 4 },
            new Mark(Nape, Red, [.. At(0, 82), .. At(0, 82), .. At(-12, 98), .. At(-12, 98), .. At(0, 114), .. At(0, 114), .. At(12, 98), .. At(12, 98)]),
        ];

        // Turns a point about (0, -20). Here x runs across the card and far runs outwards, with 0
        // degrees pointing straight up because smaller y is higher. At -6 degrees, At(0, 82) gives
        // about (-8.6, -101.6), slightly left of the middle.
        float[] At(float x, float far) => [x * cos + far * sin, -20 + x * sin - far * cos];
    }

    /// <summary>Two legends of one class are told apart by the colours: cape, main, second, third, gloves and boots. All have gold.</summary>
    public static readonly uint[][] Suits =
    [
        [0xC8283C, 0xFFF4DC, 0x3A2C6E, 0x2C2456, 0xFFF4DC, 0xFFC83A], [0xFFF4DC, 0x7A48D8, 0x2C2456, 0xFFF4DC, 0xFFC83A, 0xFFF4DC],
        [0xFFF4DC, 0xD02C42, 0x452040, 0xFFF4DC, 0xFFC83A, 0xFFC83A], [0xFFC83A, 0x1FA583, 0x1C4460, 0xFFF4DC, 0xFFF4DC, 0xFFC83A],
        [0xD02C42, 0x2F80E8, 0xFFF4DC, 0x24305E, 0xFFC83A, 0xD02C42],
    ];

    /// <summary>
    /// ClassId counts from 1 and must not exceed the 8 crests, so a new class needs its own entry
    /// at the matching position. An id of 0 would index -1 and throw.
    /// </summary>
    public static FigureLook Make(FigureLook look)
    {
        // Finery must be 0 to 4 here. Ranks uses the same number for its five treasures, so both
        // lists have to keep the same length.
        var suit = Suits[look.Finery];
        // The hat goes because the crest takes its place. Except compares pieces by equality, so
        // Hat has to hold pieces equal to those in Pieces, and it also drops repeated ones. The
        // cloak is put before the figure's own pieces and the ornaments after them. Trim is the
        // same gold for every suit, and palette entries not named here keep the colours of the
        // look.
        return look with
        {
            Name = look.Name + " legend",
            Pieces = [.. Cloak, .. look.Pieces.Except(look.Hat), .. Crests[look.ClassId - 1], .. Diadem, .. Shoulder, .. Clasp],
            Palette = look.Palette with
            {
                Cape = Tones.Of(suit[0]),
                Main = Tones.Of(suit[1]),
                Second = Tones.Of(suit[2]),
                Third = Tones.Of(suit[3]),
                Trim = Tones.Of(0xFFC83A),
                Gloves = Tones.Of(suit[4]),
                Boots = Tones.Of(suit[5]),
            },
        };
    }
}
