/*
 * Builds the looks of the women who share the ENE003 id: the bat and bottle girls, some
 * specialists and the madame. Girl makes the street girls, all in the same Jacket and with colours
 * derived from Alley. Batters and Drinkers are further versions of two of them, which Girls
 * attaches as Others. The specialists go through Woman with costumes of their own, and the madame
 * is put together by hand. RedGang also uses Jacket, so a change to it shows on two red women as
 * well.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Hats;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

static partial class Enemies
{
    // A short leather jacket over a shorter top, with a large belt.
    static readonly Piece[] Jacket =
    [
        new Mark(Torso, Skin, -1.2f, .6f, -1.2f, .6f, 1.2f, .6f, 1.2f, .6f, 1.2f, .84f, 1.2f, .84f, -1.2f, .84f, -1.2f, .84f),
        new Seam(Torso, Skin, 3, .36f, .72f, .36f, .75f) { Tone = -1 },
        new Mark(Torso, Trim, 0, -.1f, 0, -.1f, .1f, .6f, .1f, .6f, .66f, .6f, .66f, .6f, .74f, -.1f, .74f, -.1f),
        new Mark(Torso, Skin, .1f, -.1f, .1f, -.1f, .38f, .2f, .38f, .2f, .66f, -.1f, .66f, -.1f),
        new Patch(Torso, Main, -.36f, -.04f, -.36f, -.04f, -.06f, -.02f, .12f, .3f, .06f, .58f, .06f, .58f,
            -1.04f, .62f, -1.04f, .62f, -1.08f, .3f, -1.08f, .08f) { Depth = 8 },
        new Patch(Torso, Main, .94f, 0, .94f, 0, .72f, .02f, .7f, .3f, .74f, .57f, .74f, .57f, 1.06f, .56f, 1.06f, .56f, 1.1f, .3f) { Depth = 4 },
        new Seam(Torso, Metal, 4, -.2f, .3f, .02f, .34f), new Seam(Torso, Metal, 4, -.24f, .42f, 0, .45f),
        new Patch(Torso, Black, -1.04f, .84f, -1.04f, .84f, 0, .9f, 1.04f, .84f, 1.04f, .84f, 1.04f, .94f, 1.04f, .94f, 0, 1, -1.04f, .94f, -1.04f, .94f) { Depth = 3 },
        new Seam(Torso, Metal, 5.5f, -.7f, .9f, -.7f, .905f), new Seam(Torso, Metal, 5.5f, -.4f, .93f, -.4f, .935f),
        new Seam(Torso, Metal, 5.5f, -.1f, .95f, -.1f, .955f), new Seam(Torso, Metal, 5.5f, .2f, .95f, .2f, .955f), new Seam(Torso, Metal, 5.5f, .5f, .93f, .5f, .935f),
        new Mark(Legs, Skin, -.2f, .86f, -.2f, .86f, .8f, .84f, .8f, .84f, .6f, 1, .6f, 1, -.1f, .98f, -.1f, .98f),
        new Mark(Legs, Skin, 0, .5f, 0, .5f, .8f, .52f, .8f, .52f, .7f, .6f, .7f, .6f),
    ];

    /// <summary>
    /// The jacket is added here, after the pieces from the caller, so callers pass only hair and a
    /// weapon. Passing Jacket too would put it into the costume twice. Face, build, sleeves, boots
    /// and wrapped hands are the same for all of these girls. What sets them apart is the palette,
    /// the style and the extra pieces, and a different size needs a with on the result, as for the
    /// girl with the buns.
    /// </summary>
    static FigureLook Girl(string id, Palette palette, Style style, params Piece[] more) => new(id)
    {
        Style = style,
        Palette = palette,
        Face = new() { Female = true, Brow = 1.25f },
        Build = Build.Woman,
        Costume = new() { Sleeves = 1.7f, Boots = 1.5f, Hands = HandWear.Wrapped, Pieces = [.. more, .. Jacket] },
    };

    /// <summary>
    /// ENE003 wears this palette unchanged, and the other street girls override parts of it, so a
    /// new colour here reaches each girl who doesn't name her own. The second colour 0x3D4B78, for
    /// example, also shows on both Batters, but on none of the girls with bottles. In the Jacket,
    /// Main colours the leather and Trim the top below it, while belt and studs have the fixed dyes
    /// Black and Metal.
    /// </summary>
    static readonly Palette Alley = Colours(0xF0BE9C, 0xE0508C, 0x4B3A66, 0x3D4B78, 0xFAF2E2, 0x45D4BE, 0x2E2742, 0x2E2742, 0x46B8A0, 0x5ED08A);

    /// <summary>
    /// Both keep the style and the nail bat of ENE003, so they differ from her only in hairstyle
    /// and colours and still move and fight like her. The id is hers with the hairstyle after a
    /// space. A new version needs its own word there to stay distinct.
    /// </summary>
    static FigureLook[] Batters =>
    [
        Girl("ENE003 crest", Alley with { Skin = C(0x8F5636), Hair = C(0x45C9D4), Main = C(0xA8384E), Trim = C(0xFFD23D) }, Style.Sass, [.. HairStyles.Crest, .. Props.NailBat]),
        Girl("ENE003 plaits", Alley with { Skin = C(0xF6D2B4), Hair = C(0xF0B84A), Main = C(0x3E7C70), Trim = C(0xF0709C) }, Style.Sass, [.. HairStyles.Plaits, .. Props.NailBat]),
    ];

    /// <summary>
    /// These start from Alley and not from the colours of ENE003_Bottle, to whom they belong. That
    /// is why each names Second again: without it she would get 0x3D4B78 from Alley and not a tone
    /// chosen for the bottle girls. Style.Breaker and the bottle must match those of ENE003_Bottle,
    /// or a version would move differently or hold something else.
    /// </summary>
    static FigureLook[] Drinkers =>
    [
        Girl("ENE003_Bottle afro", Alley with { Skin = C(0x8F5636), Hair = C(0xE8783A), Main = C(0x3E6C9C), Trim = C(0xF4E4C0), Second = C(0x5A4468) },
            Style.Breaker, [.. HairStyles.Afro, .. Props.Bottle]),
        Girl("ENE003_Bottle buns", Alley with { Skin = C(0xF6D2B4), Hair = C(0x9A7CF0), Main = C(0xB83C5C), Trim = C(0x45D4BE), Second = C(0x3E4A70) },
            Style.Breaker, [.. HairStyles.SpaceBuns, .. Props.Bottle]) with { Size = 1.05f },
    ];

    /// <summary>
    /// The fighter and the burglar use Woman because Girl would put the jacket over their own
    /// clothes. The burglar's five stripes are .19 apart and .09 thick, which leaves .1 of the
    /// shirt between them. Their upper edges are at .1, .29, .48, .67 and .86 at the sides and .05
    /// lower in the middle, so they sag around the body. The madame's necklace is one line drawn
    /// twice, 8 wide in Trim and 1.5 wide in a darker tone, so both seams need the same points. The
    /// spots on her fur must likewise move with the fur.
    /// </summary>
    static FigureLook[] Girls =>
    [
        Girl("ENE003", Alley, Style.Sass, [.. HairStyles.TwinTails, .. Props.NailBat]) with { Others = Batters },
        Girl("ENE003_Bottle", Alley with
        {
            Hair = C(0x7FD858), Main = C(0x8A4A34), Trim = C(0xF2A83A), Second = C(0x46405E),
        }, Style.Breaker, [.. HairStyles.Bob, .. Props.Bottle]) with { Others = Drinkers },
        Girl("ENE003_R", Alley with
        {
            Hair = C(0xE0483C), Main = C(0xC23A3A), Trim = C(0xFAF2E2), Second = C(0x3A6AA0),
        }, Style.Sass, [.. HairStyles.Pixie, .. Props.NailBat]),
        // A martial artist with a champion's belt.
        Woman("ENE003_MMA", Style.Box, Colours(0xC98D66, 0x2E2742, 0xF08A2E, 0x2F3F6E, 0xFAF2E2, 0x45D4BE, 0xF08A2E, 0xC98D66, 0x46B8A0), new()
        {
            Trousers = .72f, Boots = 1.9f, Hands = HandWear.Wrapped,
            Pieces =
            [
                .. HairStyles.Ponytail, new Mark(Torso, Skin, -1.2f, .46f, -1.2f, .46f, 1.2f, .46f, 1.2f, .46f, 1.2f, .86f, 1.2f, .86f, -1.2f, .86f, -1.2f, .86f),
                new Seam(Torso, Skin, 3, .36f, .52f, .36f, .8f) { Tone = -1 },
                new Seam(Torso, White, 4, -1, .45f, 0, .5f, 1, .44f),
                new Patch(Torso, Trim, -1.03f, .86f, -1.03f, .86f, 0, .93f, 1.03f, .86f, 1.03f, .86f, 1.03f, .98f,
                    1.03f, .98f, 0, 1.05f, -1.03f, .98f, -1.03f, .98f) { Depth = 3 },
                new Seam(Legs, White, 5, -.4f, 0, -.4f, .7f),
            ],
        }),
        // A burglar with stolen goods.
        Woman("ENE003_BurglarThugGirl", Style.Prowl, Colours(0xF0BE9C, 0xC4502E, 0xFAF2E2, 0x35304A, 0x2B2540, 0x2B2540, 0x2B2540, 0x2B2540, 0x5ED08A), new()
        {
            Sleeves = 1.9f, Boots = 1.5f, Hands = HandWear.Gloved,
            Pieces =
            [
                new Mark(Head, Black, -30, -12, -30, -12, 0, -14, 46, -14, 46, -14, 45, 12, 32, 12, 25, 4, 14, 14, -2, 12, -30, 2),
                .. HairStyles.Bob, .. Beanie, .. Gear.StripedSleeves,
                .. Enumerable.Range(0, 5)
                    .Select(i => new Mark(Torso, Black, -2, .1f + i * .19f, -2, .1f + i * .19f, 0, .15f + i * .19f, 2, .1f + i * .19f, 2, .1f + i * .19f,
                        2, .19f + i * .19f, 2, .19f + i * .19f, 0, .24f + i * .19f, -2, .19f + i * .19f, -2, .19f + i * .19f)),
                .. Props.Pipe,
            ],
        }),
        Woman("ENE003_RiderGirl", Style.Thrower, Road with { Trim = C(0xE8508C) },
            new() { Sleeves = 1.9f, Hands = HandWear.Gloved, Pieces = [.. Gear.Vest, .. Gear.Helmet, .. Keepsakes.CatEars, .. Props.Chain] }),
        Woman("ENE003_GSG", Style.Show, Road with { Trim = C(0x8A5CE8), Main = C(0xD8A04A) },
            new() { Sleeves = 1.9f, Hands = HandWear.Gloved, Pieces = [.. Gear.Coat, .. Keepsakes.Plume, .. Gear.Helmet, .. Props.Shotgun] }),

        // The madame, in fur and pearls.
        new("ENE003_Madam")
        {
            Style = Style.Queen, Size = 1.06f, Face = new() { Female = true, Jaw = 1.1f, Brow = 1.1f },
            Build = Build.Woman with { Tall = 1.04f, Limbs = 1.06f, Shoulders = 1, Waist = 1.04f, Hips = 1.3f, Bust = 1.9f },
            Palette = Colours(0xF3C8A8, 0xD8452F, 0x6C2F86, 0x35264E, 0xE9B24C, 0xFFE9F2, 0x2A2038, 0xC22A55, 0x58B06A),
            Costume = new()
            {
                Hands = HandWear.Gloved, Boots = 1.88f, Trousers = .5f, Legs = Main,
                Pieces =
                [
                    new Tail(Behind, Main, -.4f, .86f, -22, 108, 92, 78) { Swing = .6f }, new Tail(Behind, Main, .4f, .86f, 10, 106, 70, 60) { Swing = .6f },
                    new Patch(Nape, Hair, -40, -30, -66, -50, -70, -88, -46, -118, -8, -126, 24, -108, 32, -70, 10, -40) { Depth = 10 },
                    new Patch(Head, Hair, -34, 16, -34, 16, -50, -4, -54, -44, -34, -70, 6, -76, 44, -62, 54, -34, 50, -6,
                        50, -6, 40, -18, 32, -34, 10, -36, -4, -22, -8, 14, -8, 14, -20, 2) { Depth = 9 },
                    new Mark(Head, Hair, -42, -36, -16, -58, 14, -62, 36, -52, 36, -52, 14, -50, -8, -44, -28, -24) { Tone = .42f },
                    new Seam(Nape, Hair, 3, -50, -56, -40, -90, 0, -108) { Tone = -.8f },
                    new Patch(Head, Trim, -20, 16, -13, 16, -12, 28, -21, 28) { Depth = 2 }, new Seam(Head, Black, 4, 3, 19, 4, 20),
                    new Mark(Torso, Skin, 0, -.1f, 0, -.1f, .3f, .3f, .46f, .3f, .8f, -.1f, .8f, -.1f), new Seam(Torso, Skin, 2.6f, .4f, .16f, .4f, .3f) { Tone = -.7f },
                    new Seam(Torso, Trim, 8, .02f, .02f, .2f, .2f, .4f, .25f, .6f, .2f, .78f, .02f),
                    new Seam(Torso, Trim, 1.5f, .02f, .02f, .2f, .2f, .4f, .25f, .6f, .2f, .78f, .02f) { Tone = -1 },
                    new Patch(Torso, Main, -1, .7f, -1, .7f, -1.14f, 1.1f, -1.12f, 1.66f, -1.12f, 1.66f, -.1f, 1.8f, .1f, 1.4f, .1f, 1.4f,
                        .4f, 1.8f, 1.04f, 1.68f, 1.04f, 1.68f, 1.12f, 1.1f, 1, .7f, 1, .7f) { Depth = 12 },
                    new Seam(Torso, Main, 3, -.8f, .9f, -.3f, 1.1f, -.2f, 1.5f) { Tone = -1 }, new Seam(Torso, Main, 3, .8f, .9f, .5f, 1.05f) { Tone = -1 },
                    new Patch(Torso, Third, -1.02f, .62f, -1.02f, .62f, 0, .68f, 1.02f, .62f, 1.02f, .62f,
                        1.02f, .74f, 1.02f, .74f, 0, .8f, -1.02f, .74f, -1.02f, .74f) { Depth = 4 },
                    // The spotted fur, which has slipped off one shoulder.
                    new Patch(Front, Third, -1.1f, .36f, -1.26f, .22f, -1.16f, .08f, -1, -.02f, -.7f, -.04f, -.4f, .06f, -.1f, .1f,
                        .0f, .24f, -.1f, .38f, -.3f, .34f, -.5f, .42f, -.7f, .36f, -.9f, .46f) { Depth = 8 },
                    new Mark(Front, Black, -.9f, .1f, -.8f, .08f, -.78f, .16f, -.9f, .18f), new Mark(Front, Black, -.6f, .18f, -.5f, .16f, -.48f, .26f, -.6f, .26f),
                    new Mark(Front, Black, -.3f, .16f, -.2f, .16f, -.2f, .24f, -.3f, .24f), new Mark(Front, Black, -.86f, .3f, -.74f, .28f, -.74f, .36f, -.84f, .38f),
                    new Patch(Front, Third, 1.2f, .34f, 1.24f, .16f, 1.08f, .04f, .92f, .12f, .86f, .26f, .94f, .4f, 1.08f, .42f) { Depth = 5 },
                    new Band(Arms, Gloves, 1.06f, 1.9f, 1.08f), .. Props.Holder,
                ],
            },
        },
    ];
}
