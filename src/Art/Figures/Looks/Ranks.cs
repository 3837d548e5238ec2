/*
 * Appends extra pieces to a look according to its rarity, and returns a look without such pieces
 * as it came. Treasures describes five ornaments for a given dye, and runs twice when the class is
 * first used, for Steel and Golden. Make then only picks by Finery and joins arrays.
 */
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Adds what only rarer fighters can afford: a treasure of steel, then one of gold, then also a cape.</summary>
static class Ranks
{
    /// <summary>
    /// Dyed with Trim, so the cape takes a colour the look already has and Make need not touch the
    /// palette.
    /// </summary>
    static readonly Piece[] Cape =
    [
        new Tail(Behind, Trim, -.3f, 0, -92, 150, 70, 112) { Notched = true, Bow = 14, Swing = 1.2f },
        new Patch(Behind, Trim, -.9f, .3f, -1, -.1f, -.86f, -.46f, -.86f, -.46f, -.3f, -.2f, .2f, .1f) { Depth = 6 },
        new Seam(Behind, Gold, 5, -1, -.1f, -.86f, -.42f, -.4f, -.24f),
    ];

    /// <summary>
    /// The same index means the same ornament in both arrays. Going from rarity 2 to 3 therefore
    /// changes the metal only, while black details stay black.
    /// </summary>
    static readonly Piece[][] Steel = Treasures(Metal), Golden = Treasures(Gold);

    /// <summary>As many as there are crests for legends, because one draw decides about both.</summary>
    static Piece[][] Treasures(Dye dye) =>
    [
        // A shoulder piece with a fringe.
        [
            new Patch(NearArm, dye, -1.7f, -.14f, -1.1f, -.38f, .6f, -.4f, 1.5f, -.12f, 1.6f, .2f, .2f, .3f, -1.6f, .24f) { Depth = 6 },
            new Seam(NearArm, dye, 5, -1.4f, .24f, -1.5f, .5f) { Free = true }, new Seam(NearArm, dye, 5, -.7f, .28f, -.7f, .54f) { Free = true },
            new Seam(NearArm, dye, 5, .1f, .3f, .1f, .56f) { Free = true }, new Seam(NearArm, dye, 5, .9f, .26f, 1, .52f) { Free = true },
        ],
        // A chain with a medal.
        [
            new Seam(Front, Black, 12, -.1f, .0f, .12f, .26f, .4f, .34f, .6f, .26f, .8f, .0f) { Free = true },
            new Seam(Front, dye, 8, -.1f, .0f, .12f, .26f, .4f, .34f, .6f, .26f, .8f, .0f) { Free = true },
            new Patch(Front, dye, .18f, .34f, .4f, .26f, .62f, .34f, .58f, .52f, .4f, .6f, .22f, .52f) { Depth = 4 },
        ],
        // A belt of plates.
        [
            new Patch(Front, dye, -1.08f, .78f, -1.08f, .78f, 0, .84f, 1.06f, .78f, 1.06f, .78f, 1.06f, .96f, 1.06f, .96f, 0, 1.03f, -1.08f, .96f, -1.08f, .96f) { Depth = 5 },
            new Seam(Front, Black, 3, -.6f, .82f, -.6f, 1), new Seam(Front, Black, 3, -.1f, .84f, -.1f, 1.02f),
            new Patch(Front, dye, .16f, .8f, .4f, .7f, .66f, .8f, .64f, 1, .4f, 1.1f, .18f, 1) { Depth = 5 },
        ],
        // A collar.
        [new Patch(Front, dye, -.84f, .1f, -.5f, -.08f, .2f, 0, .8f, -.08f, 1.04f, .1f, .84f, .26f, .36f, .44f, .36f, .44f, -.5f, .28f) { Depth = 7 },
            new Seam(Front, Black, 3, -.6f, .14f, .36f, .3f, .84f, .14f)],
        // Bracers.
        [new Band(Arms, dye, 1.2f, 1.88f, 1.34f, .3f) { Depth = 7 }, new Seam(Arms, Black, 3, -1.6f, 1.4f, 0, 1.44f, 1.6f, 1.4f)],
    ];

    /// <summary>
    /// For rarities 2 to 4, Finery must be 0 to 4. For others it is not read.
    /// </summary>
    public static FigureLook Make(FigureLook look, int rarity)
    {
        // Rarity 4 with Finery 1 gives six pieces: three of the cape and three of the golden
        // chain.
        Piece[] pieces = rarity switch
        {
            2 => Steel[look.Finery],
            3 => Golden[look.Finery],
            4 => [.. Cape, .. Golden[look.Finery]],
            _ => [],
        };
        // Without additions the very same object goes back, with its name unchanged. Otherwise the
        // rarity joins the name, which sets it apart from the plain look, and the additions follow
        // the look's own pieces.
        return pieces.Length == 0 ? look : look with { Name = $"{look.Name} {rarity}", Pieces = [.. look.Pieces, .. pieces] };
    }
}
