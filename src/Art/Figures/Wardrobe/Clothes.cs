/*
 * Describes garments for the upper body, some of which reach over arms and legs, as arrays of the
 * type that Costume.Pieces holds. Layers are listed from the lowest up, so open fronts come before
 * collars, and belts after the cloth whose edge they cover. Costume colours its top with Main and
 * its legs with Second by default, so pieces in these dyes match the basic clothes only while a
 * costume keeps those defaults. The arrays are built once and shared. Striped also takes in
 * Gear.StripedSleeves, so the initialisers of Gear must not read Clothes in turn, or they could
 * find null.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Clothes for the upper body, and what belongs to them.</summary>
static class Clothes
{
    /// <summary>
    /// The front line of the chest lies near x .38, not 0: the opening of Hoodie runs from .04 to
    /// .72 at the neck, that of Gi from .06 to .7. Belts are centred on 0 instead, such as -1.05 to
    /// 1.05 in Kimono. Kimono lays Skin from .22 to .6 over White from .1 to .7, which leaves a
    /// white border; the other order would hide the skin. Dungarees makes dots from seams .01 long.
    /// Striped repeats every .24 with stripes .12 high, so the gaps are .12 too, and the middle
    /// hangs .04 lower: .1 to .22 becomes .14 to .26.
    /// </summary>
    public static readonly Piece[]
        // A hood that is down, an open zip, and a cloth over the mouth.
        Hoodie =
        [
            new Mark(Torso, White, .04f, -.1f, .04f, -.1f, .22f, .5f, .22f, 1.1f, .22f, 1.1f, .54f, 1.1f, .54f, 1.1f, .56f, .5f, .72f, -.1f, .72f, -.1f) { Tone = 0 },
            new Seam(Torso, Main, 3, .06f, -.05f, .2f, .5f, .22f, 1) { Tone = -1 }, new Seam(Torso, Main, 3, .72f, -.05f, .56f, .5f, .54f, 1) { Tone = -1 },
            new Mark(Torso, Main, -.8f, .68f, -.8f, .68f, -.2f, .66f, -.2f, .66f, -.1f, .86f, -.1f, .86f, -.86f, .88f, -.86f, .88f) { Tone = -.45f },
            new Patch(Torso, Main, -1.06f, .92f, -1.06f, .92f, 0, .98f, 1.06f, .92f, 1.06f, .92f, 1.06f, 1.02f, 1.06f, 1.02f, 0, 1.08f, -1.06f, 1.02f, -1.06f, 1.02f) { Depth = 3 },
            new Patch(Nape, Main, -44, 62, -44, 62, -56, 34, -34, 26, 0, 34, 24, 56, 24, 56) { Depth = 6 },
            new Band(Arms, Main, 1.72f, 1.86f, 1.5f) { Depth = 3 },
        ],
        // A shirt and tie between two lapels.
        Suit =
        [
            new Mark(Torso, White, -.02f, -.1f, -.02f, -.1f, .34f, .62f, .34f, .62f, .74f, -.1f, .74f, -.1f),
            new Patch(Torso, Trim, .26f, -.02f, .26f, -.02f, .46f, -.02f, .46f, -.02f, .44f, .1f, .52f, .46f, .36f, .62f, .36f, .62f, .22f, .46f, .3f, .1f) { Depth = 3 },
            new Patch(Torso, Main, -.3f, -.05f, -.3f, -.05f, -.02f, -.06f, .32f, .6f, .32f, .6f, -.06f, .34f, -.02f, .24f, -.22f, .22f) { Depth = 5 },
            new Patch(Torso, Main, .98f, -.04f, .98f, -.04f, .7f, -.06f, .36f, .6f, .36f, .6f, .74f, .34f, .72f, .24f, .9f, .22f) { Depth = 5 },
        ],
        Plates =
        [
            new Patch(Torso, Metal, -.98f, .04f, -.98f, .04f, -.3f, -.02f, .36f, .08f, .96f, .02f, .96f, .02f, 1.1f, .34f, .96f, .62f, .96f, .62f, .36f, .74f, -.98f, .64f, -.98f, .64f, -1.1f, .3f) { Depth = 14 },
            new Seam(Torso, Metal, 3.4f, .38f, .1f, .4f, .7f) { Tone = -.9f }, new Seam(Torso, Metal, 3, -.9f, .4f, .3f, .5f, .96f, .4f) { Tone = -.7f },
            new Patch(Torso, Trim, -.74f, .14f, -.74f, .14f, -.4f, .12f, -.4f, .12f, -.4f, .3f, -.57f, .38f, -.74f, .3f) { Depth = 3 },
            new Patch(Torso, Black, -1.04f, .78f, -1.04f, .78f, 0, .84f, 1.04f, .78f, 1.04f, .78f, 1.04f, .92f, 1.04f, .92f, 0, .98f, -1.04f, .92f, -1.04f, .92f) { Depth = 4 },
            new Band(Arms, Metal, -.06f, .5f, 1.5f, -.1f) { Depth = 9 }, new Band(Arms, Trim, .42f, .52f, 1.5f) { Depth = 3 },
            new Band(Arms, Metal, 1.08f, 1.86f, 1.3f, .3f) { Depth = 8 },
            new Band(Legs, Metal, .86f, 1.08f, 1.4f) { Depth = 6 }, new Band(Legs, Metal, 1.14f, 1.8f, 1.24f, .2f) { Depth = 8 },
        ],
        Kimono =
        [
            new Mark(Torso, White, .1f, -.1f, .1f, -.1f, .36f, .34f, .7f, -.1f, .7f, -.1f),
            new Mark(Torso, Skin, .22f, -.1f, .22f, -.1f, .38f, .2f, .6f, -.1f, .6f, -.1f),
            new Patch(Torso, Main, -1, .8f, -1, .8f, -1.16f, 1.2f, -1.1f, 1.84f, -1.1f, 1.84f, .1f, 1.92f, .3f, 1.5f, .3f, 1.5f, .5f, 1.9f, 1.02f, 1.78f, 1.02f, 1.78f, 1.12f, 1.2f, 1, .8f, 1, .8f) { Depth = 12 },
            new Mark(Torso, Trim, -.9f, 1.46f, -.7f, 1.36f, -.5f, 1.46f, -.56f, 1.62f, -.84f, 1.62f),
            new Mark(Torso, White, -.4f, 1.66f, -.26f, 1.6f, -.14f, 1.68f, -.2f, 1.78f, -.36f, 1.78f),
            new Mark(Torso, White, .6f, 1.3f, .74f, 1.24f, .86f, 1.32f, .8f, 1.42f, .64f, 1.42f),
            new Patch(Torso, Trim, -1.05f, .56f, -1.05f, .56f, 0, .62f, 1.05f, .56f, 1.05f, .56f, 1.05f, .84f, 1.05f, .84f, 0, .9f, -1.05f, .84f, -1.05f, .84f) { Depth = 6 },
            new Seam(Torso, Red, 5, -1, .7f, 0, .75f, 1, .7f),
            new Patch(Behind, Trim, -1.7f, .36f, -1, .44f, -1, .86f, -1.7f, .9f) { Depth = 7 },
            new Band(Arms, Main, .1f, 1.7f, 1.3f, 1.5f) { Depth = 9 }, new Band(Arms, White, 1.62f, 1.74f, 2.5f) { Depth = 3 },
        ],
        Tracksuit =
        [
            new Seam(Torso, White, 5, .36f, -.05f, .4f, .5f, .42f, 1),
            new Patch(Torso, Main, -.2f, .02f, -.06f, -.12f, .36f, -.06f, .78f, -.12f, .9f, .04f, .36f, .1f) { Depth = 4 },
            new Mark(Arms, White, -.3f, -.1f, -.3f, -.1f, .4f, -.1f, .4f, -.1f, .4f, 1.9f, .4f, 1.9f, -.3f, 1.9f, -.3f, 1.9f),
            new Mark(Legs, White, -.6f, 0, -.6f, 0, .1f, 0, .1f, 0, .1f, 1.96f, .1f, 1.96f, -.6f, 1.96f, -.6f, 1.96f),
        ],
        // Trousers with a bib.
        Dungarees =
        [
            new Patch(Torso, Main, -.5f, .34f, -.5f, .34f, .86f, .34f, .86f, .34f, .98f, .7f, 1.04f, 1.02f, 1.04f, 1.02f, -1.04f, 1.02f, -1.04f, 1.02f, -1, .76f) { Depth = 7 },
            new Seam(Torso, Main, 11, -.36f, .38f, -.56f, -.1f), new Seam(Torso, Main, 11, .78f, .38f, .78f, -.1f),
            new Seam(Torso, Gold, 8, -.34f, .4f, -.34f, .41f), new Seam(Torso, Gold, 8, .74f, .4f, .74f, .41f),
            new Mark(Torso, Trim, -.1f, .48f, -.1f, .48f, .54f, .48f, .54f, .48f, .5f, .7f, -.06f, .7f), new Band(Legs, Third, 1.66f, 1.84f, 1.3f) { Depth = 3 },
        ],
        // A jacket for training, crossed and tied.
        Gi =
        [
            new Mark(Torso, Skin, .06f, -.1f, .06f, -.1f, .38f, .32f, .7f, -.1f, .7f, -.1f), new Seam(Torso, Third, 11, .0f, -.08f, .38f, .38f, .66f, .8f),
            new Seam(Torso, Third, 11, .76f, -.08f, .38f, .38f),
            new Patch(Torso, Main, -1.04f, .84f, -1.04f, .84f, 1.04f, .84f, 1.04f, .84f, 1.2f, 1.24f, 1.2f, 1.24f, .3f, 1.3f, .3f, 1.3f, .2f, 1.1f, .1f, 1.3f, .1f, 1.3f, -1.2f, 1.24f, -1.2f, 1.24f) { Depth = 6 },
            new Patch(Torso, Trim, -1.06f, .74f, -1.06f, .74f, 0, .8f, 1.06f, .74f, 1.06f, .74f, 1.06f, .88f, 1.06f, .88f, 0, .94f, -1.06f, .88f, -1.06f, .88f) { Depth = 4 },
            new Tail(Torso, Trim, .4f, .86f, 12, 54, 12, 13) { Swing = .8f }, new Tail(Torso, Trim, .32f, .86f, -14, 48, 12, 13) { Swing = .8f },
        ],
        Poncho =
        [
            new Patch(Front, Main, -.5f, -.14f, .2f, -.04f, .9f, -.12f, 1.3f, .2f, 1.5f, .62f, 1.5f, .62f, .9f, .68f, .36f, .94f, .36f, .94f, -.4f, .78f, -1.44f, .72f, -1.44f, .72f, -1.24f, .1f) { Depth = 10 },
            new Mark(Front, Trim, -1.6f, .44f, -1.6f, .44f, -.4f, .52f, .36f, .66f, .9f, .44f, 1.6f, .4f, 1.6f, .4f, 1.6f, .52f, 1.6f, .52f, .9f, .56f, .36f, .8f, -.4f, .64f, -1.6f, .58f, -1.6f, .58f),
            new Patch(Front, Trim, -.5f, -.1f, .2f, -.14f, .9f, -.12f, .8f, .08f, .34f, .14f, -.36f, .08f) { Depth = 4 },
            new Patch(NearArm, Main, -1.3f, -.3f, .4f, -.34f, 1.6f, -.1f, 2.2f, .6f, 2.2f, .6f, .2f, .86f, -2.4f, .76f, -2.4f, .76f, -2.2f, .1f) { Depth = 10 },
            new Mark(NearArm, Trim, -3, .44f, -3, .44f, .2f, .56f, 3, .3f, 3, .3f, 3, .46f, 3, .46f, .2f, .72f, -3, .6f, -3, .6f),
        ],
        // Short, open, with a broad collar and studs.
        Biker =
        [
            new Mark(Torso, White, .0f, -.1f, .0f, -.1f, .14f, .5f, .1f, 1.1f, .1f, 1.1f, .62f, 1.1f, .62f, 1.1f, .6f, .5f, .76f, -.1f, .76f, -.1f),
            new Mark(Torso, Trim, .22f, .42f, .36f, .34f, .5f, .42f, .46f, .6f, .36f, .66f, .26f, .6f),
            new Patch(Torso, Main, -.36f, -.06f, -.36f, -.06f, -.02f, -.06f, .16f, .4f, .16f, .4f, -.2f, .28f, -.14f, .18f, -.34f, .2f) { Depth = 4 },
            new Patch(Torso, Main, .96f, -.04f, .96f, -.04f, .74f, -.06f, .58f, .4f, .58f, .4f, .86f, .28f) { Depth = 4 },
            new Patch(Torso, Black, -1.05f, .84f, -1.05f, .84f, 0, .9f, 1.05f, .84f, 1.05f, .84f, 1.05f, .96f, 1.05f, .96f, 0, 1.02f, -1.05f, .96f, -1.05f, .96f) { Depth = 3 },
            new Patch(Torso, Metal, .24f, .86f, .5f, .86f, .5f, 1, .24f, 1) { Depth = 3 },
            new Seam(Arms, Metal, 4, -.9f, .12f, 0, .2f, .9f, .12f), new Band(Arms, Main, 1.66f, 1.84f, 1.44f) { Depth = 3 },
        ],
        // A short skirt with a stripe, over what the legs wear.
        Skirt =
        [
            new Patch(Torso, Second, -1, .76f, -1, .76f, 1, .76f, 1, .76f, 1.34f, 1.1f, 1.56f, 1.42f, 1.56f, 1.42f, .8f, 1.5f, 0, 1.46f, -.9f, 1.5f, -1.66f, 1.4f, -1.66f, 1.4f, -1.36f, 1.1f) { Depth = 9 },
            new Mark(Torso, Trim, -1.8f, 1.28f, -1.8f, 1.28f, -.9f, 1.36f, 0, 1.34f, .8f, 1.36f, 1.8f, 1.28f, 1.8f, 1.28f, 1.8f, 1.38f, 1.8f, 1.38f, .8f, 1.44f, 0, 1.4f, -.9f, 1.44f, -1.8f, 1.36f, -1.8f, 1.36f),
            new Seam(Torso, Second, 3, -.4f, .84f, -.6f, 1.46f) { Tone = -.9f }, new Seam(Torso, Second, 3, .3f, .84f, .4f, 1.46f) { Tone = -.9f },
            new Patch(Torso, Trim, -1.04f, .72f, -1.04f, .72f, 0, .77f, 1.04f, .72f, 1.04f, .72f, 1.04f, .84f, 1.04f, .84f, 0, .9f, -1.04f, .84f, -1.04f, .84f) { Depth = 3 },
        ],
        // Open over a bare chest, with large flowers.
        Beach =
        [
            new Mark(Torso, Third, .06f, -.1f, .06f, -.1f, .2f, .5f, .16f, 1.1f, .16f, 1.1f, .58f, 1.1f, .58f, 1.1f, .58f, .5f, .72f, -.1f, .72f, -.1f),
            new Mark(Torso, Trim, -.7f, .3f, -.5f, .2f, -.3f, .3f, -.36f, .46f, -.64f, .46f),
            new Mark(Torso, White, -.5f, .68f, -.3f, .6f, -.1f, .7f, -.2f, .84f, -.44f, .82f),
            new Mark(Torso, Trim, .74f, .5f, .9f, .42f, 1.1f, .52f, .96f, .66f, .78f, .64f),
            new Mark(Torso, Trim, -1, .8f, -.84f, .74f, -.7f, .84f, -.8f, .96f), new Mark(Arms, Trim, -.8f, .2f, 0, .1f, .6f, .3f, 0, .44f),
            new Mark(Arms, White, -.2f, .6f, .6f, .52f, 1, .7f, .3f, .82f),
        ],
        // A number on the chest, and stripes on the sleeves.
        Jersey =
        [
            new Seam(Torso, Trim, 9, .14f, .3f, .5f, .28f, .5f, .28f, .3f, .7f),
            new Mark(Arms, Trim, -2, .28f, -2, .28f, 2, .28f, 2, .28f, 2, .4f, 2, .4f, -2, .4f, -2, .4f), new Seam(Torso, Trim, 6, -.16f, -.06f, .3f, .12f, .82f, -.06f),
            new Mark(Legs, Trim, -1.2f, -.1f, -1.2f, -.1f, -.5f, -.1f, -.5f, -.1f, -.5f, 1.2f, -.5f, 1.2f, -1.2f, 1.2f, -1.2f, 1.2f),
        ],
        // Broad stripes and braces.
        Striped =
        [
            .. new[] { .1f, .34f, .58f }.Select(static y => new Mark(Torso, Trim, -1.2f, y, -1.2f, y, 0, y + .04f, 1.2f, y, 1.2f, y, 1.2f, y + .12f, 1.2f, y + .12f, 0, y + .16f, -1.2f, y + .12f, -1.2f, y + .12f)),
            .. Gear.StripedSleeves, new Seam(Torso, Second, 9, -.4f, -.05f, -.3f, .5f, -.34f, 1), new Seam(Torso, Second, 9, .8f, -.05f, .74f, .5f, .8f, 1),
        ];
}
