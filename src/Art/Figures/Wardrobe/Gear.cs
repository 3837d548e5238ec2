/*
 * Builds fixed lists of drawing pieces once, during type initialisation, and computes nothing
 * after that. A user picks a list by its field and gets the shared array itself; readonly guards
 * the field, not the elements, so writing to an element would change it for whoever else holds the
 * array. Outfits takes Vest for its Puffer and Coat for its Coat, so an edit to either shows
 * there. A piece names its place first and its dye second, then its numbers. The scale depends on
 * the place: Head points run in tens, while Torso points stay around -1 to 1.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Clothes and headgear for several figures.</summary>
static class Gear
{
    /// <summary>
    /// A point written twice in a row marks a corner or tip, so move both copies together. Five
    /// Seams in HockeyMask have ends one unit apart, such as 10, 26 and 10, 27, which makes them
    /// dots, not lines. Keepsakes has its own Horns with other points, so name the class when using
    /// either. StripedSleeves computes its Marks: for i = 0 to 7 a stripe starts at .2 + i * .22
    /// and is .1 deep, leaving gaps of .12. The first covers .2 to .3 and the last 1.74 to 1.84; a
    /// ninth would reach 2.06, past the 1.98 where SteelArm's long Band ends.
    /// </summary>
    public static readonly Piece[]
        Coat =
        [
            new Tail(Behind, Main, -.5f, .7f, -50, 132, 66, 56) { Bow = -8, Notched = true }, new Tail(Behind, Main, .5f, .74f, 8, 128, 54, 40) { Notched = true },
            new Mark(Torso, Third, 0, -.1f, 0, -.1f, .14f, .5f, .1f, 1.1f, .1f, 1.1f, .62f, 1.1f, .62f, 1.1f, .6f, .5f, .76f, -.1f, .76f, -.1f),
            new Patch(Torso, Main, -.36f, -.06f, -.36f, -.06f, -.02f, -.06f, .16f, .44f, .16f, .44f, -.1f, .3f, -.04f, .2f, -.26f, .2f) { Depth = 4 },
            new Patch(Torso, Main, .96f, -.04f, .96f, -.04f, .74f, -.06f, .56f, .44f, .56f, .44f, .8f, .3f, .76f, .2f, .9f, .18f) { Depth = 4 },
            new Patch(Torso, Black, -1.04f, .74f, -1.04f, .74f, 0, .8f, 1.04f, .74f, 1.04f, .74f, 1.04f, .85f, 1.04f, .85f, 0, .91f, -1.04f, .85f, -1.04f, .85f) { Depth = 3 },
            new Patch(Torso, Trim, .24f, .77f, .24f, .77f, .5f, .77f, .5f, .77f, .5f, .91f, .5f, .91f, .24f, .91f, .24f, .91f) { Depth = 3 },
        ],
        Vest =
        [
            new Patch(Torso, Third, -.74f, .0f, -.74f, .0f, -.3f, .02f, -.1f, .2f, .34f, .26f, .72f, .16f, .8f, .02f, .8f, .02f, .96f, .06f, .96f, .06f, 1.04f, .4f, .98f, .7f, .98f, .7f, 0, .76f, -1, .7f, -1, .7f, -1.02f, .3f) { Depth = 10 },
            new Patch(Torso, Third, -.6f, .46f, -.6f, .46f, -.14f, .48f, -.14f, .48f, -.14f, .64f, -.14f, .64f, -.58f, .62f, -.58f, .62f) { Depth = 4 },
            new Patch(Torso, Third, .16f, .48f, .16f, .48f, .6f, .46f, .6f, .46f, .6f, .62f, .6f, .62f, .16f, .64f, .16f, .64f) { Depth = 4 },
            new Seam(Torso, Trim, 4, -.5f, .34f, -.2f, .35f),
        ],
        Cap =
        [
            new Patch(Head, Trim, -46, -18, -46, -18, -50, -48, -26, -68, 10, -70, 42, -58, 49, -28, 49, -28, 10, -34) { Depth = 9 },
            new Patch(Head, Trim, 14, -38, 14, -38, 46, -38, 76, -24, 78, -16, 50, -20, 18, -26) { Depth = 5 },
            new Mark(Head, White, 12, -58, 26, -58, 28, -44, 14, -44) { Tone = 0 },
        ],
        Beret =
        [
            new Patch(Head, Trim, -48, -20, -48, -20, -70, -30, -72, -56, -44, -74, 4, -76, 42, -62, 49, -34, 49, -34, 0, -38) { Depth = 10 },
            new Patch(Head, Metal, 18, -56, 30, -58, 32, -46, 22, -42) { Depth = 3 },
        ],
        OfficerCap =
        [
            new Patch(Head, Main, -46, -40, -46, -40, -62, -66, -50, -84, 10, -100, 60, -82, 54, -50, 54, -50, 10, -58) { Depth = 9 },
            new Patch(Head, Black, -46, -20, -46, -20, -48, -42, -48, -42, 4, -54, 50, -46, 50, -46, 74, -24, 72, -16, 46, -24, 10, -32) { Depth = 4 },
            new Patch(Head, Trim, 14, -74, 26, -82, 38, -72, 26, -56) { Depth = 3 },
        ],
        HockeyMask =
        [
            new Patch(Head, White, -10, -34, 12, -42, 40, -34, 48, -8, 46, 26, 32, 54, 10, 50, -6, 24, -14, -8) { Depth = 9 },
            new Mark(Head, Black, -2, -6, 8, -10, 20, -2, 14, 8, 2, 6), new Mark(Head, Black, 27, -4, 36, -10, 44, -4, 40, 7, 30, 6),
            new Mark(Head, Red, 16, -40, 16, -40, 30, -40, 30, -40, 25, -14, 25, -14), new Seam(Head, Black, 4.5f, 10, 26, 10, 27),
            new Seam(Head, Black, 4.5f, 22, 28, 22, 29), new Seam(Head, Black, 4.5f, 34, 26, 34, 27), new Seam(Head, Black, 4.5f, 16, 38, 16, 39),
            new Seam(Head, Black, 4.5f, 30, 38, 30, 39),
        ],
        Goggles =
        [
            new Patch(Head, Black, -46, -30, -46, -30, 0, -38, 47, -34, 47, -34, 47, -24, 47, -24, 0, -28, -46, -18, -46, -18) { Depth = 3 },
            new Patch(Head, Glow, 0, -46, 18, -48, 22, -34, 16, -22, 2, -22, -4, -34) { Depth = 4 },
            new Patch(Head, Glow, 28, -46, 42, -44, 46, -32, 40, -22, 28, -22, 24, -34) { Depth = 4 },
        ],
        Helmet =
        [
            new Patch(Head, Trim, -48, 20, -48, 20, -56, -14, -50, -56, -14, -78, 26, -74, 52, -50, 54, -26, 54, -26, 20, -34, -2, -24, -8, 6, -10, 30, -10, 30, -30, 34) { Depth = 12 },
            new Mark(Head, White, -30, -70, -10, -80, 6, -78, -14, -60, -26, -30, -30, 0, -42, 0, -42, -40),
            new Patch(Head, Glow, 2, -24, 20, -34, 54, -28, 54, -28, 50, -8, 50, -8, 24, -12, 4, -8, 4, -8) { Depth = 5 },
        ],
        Horns =
        [
            new Patch(Nape, Trim, 24, -50, 24, -50, 40, -78, 62, -92, 62, -92, 62, -64, 42, -42, 42, -42) { Depth = 4 },
            new Patch(Head, Trim, -24, -48, -24, -48, -26, -84, -6, -108, -6, -108, 0, -78, 0, -54, 0, -54) { Depth = 5 },
            new Seam(Head, Trim, 2.4f, -22, -66, -2, -70) { Tone = -.8f }, new Seam(Head, Trim, 2.4f, -18, -82, -4, -84) { Tone = -.8f },
        ],
        Wings =
        [
            new Tail(Behind, Metal, -.6f, .12f, -150, -92, 30, 12) { Swing = .8f }, new Tail(Behind, Trim, -.6f, .16f, -154, -44, 30, 12) { Swing = .8f },
            new Tail(Behind, Metal, -.6f, .2f, -140, 4, 28, 12) { Swing = .8f },
            new Patch(Behind, Trim, -1.3f, .02f, -.6f, 0, -.6f, .56f, -1.3f, .54f) { Depth = 7 },
        ],
        Coils =
        [
            new Patch(Behind, Metal, -1.3f, -.1f, -.9f, -.2f, -.7f, .5f, -1.2f, .5f) { Depth = 6 },
            new Seam(Behind, Glow, 6, -1.1f, -.1f, -1.5f, -.3f, -1.1f, -.4f, -1.5f, -.6f) { Free = true },
            new Seam(Behind, Glow, 5, -1.2f, .1f, -1.6f, .0f, -1.5f, .2f, -1.9f, .1f) { Free = true },
        ],
        SteelArm =
        [
            new Band(NearArm, Metal, .1f, 1.98f, 1.18f, .12f) { Depth = 8 }, new Band(NearArm, Trim, .34f, .46f, 1.34f) { Depth = 3 },
            new Band(NearArm, Black, .92f, 1.08f, 1.34f) { Depth = 3 }, new Band(NearArm, Trim, 1.7f, 1.82f, 1.5f) { Depth = 3 },
            new Seam(NearArm, Glow, 4, 0, .54f, .1f, .86f), new Seam(NearArm, Glow, 4, 0, 1.16f, .1f, 1.6f),
        ],
        StripedSleeves = [.. Enumerable.Range(0, 8).Select(i => new Mark(Arms, Trim, -2, .2f + i * .22f, -2, .2f + i * .22f, 2, .2f + i * .22f, 2, .2f + i * .22f, 2, .3f + i * .22f, 2, .3f + i * .22f, -2, .3f + i * .22f, -2, .3f + i * .22f))];
}
