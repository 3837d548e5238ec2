/*
 * Builds the looks of gangsters, yakuza, a policeman, a jester and two animals. The piece lists at
 * the top are shared building blocks, which FarPeople spreads into costumes together with hair,
 * hats and props from the wardrobe. People go through Man or Woman with a palette and a Dressed
 * costume, while the animals go through Hound and Creature and have no costume. FarPeople is a
 * property, so each read builds the looks anew, but the pieces of the static lists stay the same
 * objects in all of them.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Creatures;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Clothes;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.FaceWear;
using static Dorvane.Art.Figures.Wardrobe.Hats;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>The districts from the bar to the palace. Many of these enemies share their id with one from the concert, so their name is added.</summary>
static partial class Enemies
{
    /// <summary>
    /// Torso points are fractions, about -1 to 1 across, while head and hand points are in much
    /// larger units, so pieces can't simply change their place. Each pinstripe keeps its x from top
    /// to bottom. Those at -.2 and .1 start at .66 and the other three at .2, which leaves the
    /// middle of the chest free, and all end at 1.02. The guard of the katana spans -12 to -21 and
    /// so bridges the gap between the grip, which ends at -14, and the blade, which starts at -18.
    /// Both yakuza carry this katana, with the guard in their own trim.
    /// </summary>
    static readonly Piece[]
        Pinstripes = [.. new[] { -.8f, -.5f, -.2f, .1f, .8f }.Select(x => new Seam(Torso, Third, 1.8f, x, x is > -.3f and < .5f ? .66f : .2f, x, 1.02f))],
        Katana =
        [
            new Patch(NearHand, Black, 9, 36, 9, 36, 8, -14, 8, -14, 20, -14, 20, -14, 20, 36, 20, 36) { Depth = 3 },
            new Patch(NearHand, Metal, 9, -18, 9, -18, 6, -90, 14, -168, 14, -168, 24, -90, 20, -18, 20, -18) { Depth = 3 },
            new Seam(NearHand, White, 2, 12, -24, 11, -90, 14, -140),
            new Patch(NearHand, Trim, -3, -12, -3, -21, 31, -21, 31, -12) { Depth = 3 },
        ],
        // Waves and dragon scales, from the chest down both arms.
        Tattoos =
        [
            new Mark(Torso, Main, -1.2f, -.1f, -1.2f, -.1f, -.2f, -.1f, -.1f, .14f, -.36f, .3f, -.2f, .46f, -.5f, .6f, -1.2f, .56f),
            new Mark(Torso, Main, 1.2f, -.1f, 1.2f, -.1f, .8f, 0, .74f, .22f, .9f, .4f, 1.2f, .44f),
            new Seam(Torso, Third, 3, -.9f, .14f, -.6f, .06f, -.4f, .2f), new Seam(Torso, Third, 3, -.96f, .34f, -.7f, .26f, -.5f, .4f),
            new Seam(Torso, Trim, 4, -.8f, .5f, -.6f, .44f, -.62f, .3f, -.4f, .28f),
            new Mark(Arms, Main, -2, -.2f, -2, -.2f, 2, -.2f, 2, -.2f, 2, 1.1f, .6f, 1.24f, -.4f, 1.1f, -2, 1.26f),
            new Seam(Arms, Third, 3, -.9f, .2f, 0, .3f, .9f, .2f), new Seam(Arms, Third, 3, -.9f, .5f, 0, .6f, .9f, .5f),
            new Seam(Arms, Trim, 3.4f, -.9f, .8f, 0, .9f, .9f, .8f),
            new Patch(Torso, White, -1.03f, .66f, -1.03f, .66f, 0, .72f, 1.03f, .66f, 1.03f, .66f, 1.04f, .94f, 1.04f, .94f, 0, 1, -1.04f, .94f, -1.04f, .94f) { Depth = 6 },
            new Seam(Torso, White, 2.4f, -1, .76f, 0, .8f, 1, .74f) { Tone = -.8f }, new Seam(Torso, White, 2.4f, -1, .85f, 0, .9f, 1, .84f) { Tone = -.8f },
        ],
        JesterCap =
        [
            new Patch(Nape, Main, -20, -50, -20, -50, -70, -76, -104, -40, -104, -40, -78, -44, -48, -20, -48, -20) { Depth = 7 },
            new Patch(Nape, Trim, -114, -40, -104, -50, -94, -40, -104, -28) { Depth = 4 },
            new Patch(Head, Second, 4, -52, 4, -52, 30, -100, 78, -76, 78, -76, 58, -70, 50, -34, 50, -34) { Depth = 7 },
            new Patch(Head, Trim, 70, -76, 80, -86, 90, -76, 80, -64) { Depth = 4 },
            new Patch(Head, Red, -44, -22, -44, -22, -44, -70, -10, -118, -10, -118, 8, -84, 22, -52, 22, -52) { Depth = 9 },
            new Patch(Head, Trim, -20, -118, -10, -128, 0, -118, -10, -106) { Depth = 4 },
            new Patch(Head, Trim, -47, -8, -47, -8, -50, -28, -50, -28, 2, -44, 50, -38, 50, -38, 49, -20, 49, -20, 2, -26) { Depth = 5 },
        ];

    /// <summary>
    /// A single piece and not a list, so it goes into a costume without a spread. Its points use
    /// the same head units as the cap: 30 to 47 across and 6 to 23 down. That is below the band of
    /// the cap, whose lower edge is at -20 on this side, so the two don't touch. If the cap is
    /// moved or enlarged, check that the band still ends above the nose.
    /// </summary>
    static readonly Piece JesterNose = new Patch(Head, Red, 30, 8, 42, 6, 47, 14, 42, 23, 31, 21) { Depth = 4 };

    /// <summary>
    /// Mind where a with stands. Inside the last argument of Man it changes the costume, and after
    /// the closing bracket the whole look: the senior gangster gets Boots and Polished on his
    /// costume, but Size = 1.04 on himself. The yakuza man has Top = Skin so that his tattoos lie
    /// on a bare chest. Road and Crew are palettes shared with other looks. A with copies them, so
    /// the killer's dark coat colour changes nobody else, and colours not named there stay as they
    /// were. The alligator gets its size as an argument, because Creature has a parameter for it.
    /// </summary>
    static FigureLook[] FarPeople =>
    [
        Man("ENE005 Trainee Gangster", Style.Box, Lean, Colours(0xE0AC86, 0x3A2430, 0x6A4CC0, 0x433A78, 0xFAF2E2, 0xF2A83A, 0xFAF2E2, 0xFAF2E2),
            Dressed(1.9f, HandWear.Wrapped,
        [
            .. HairStyles.Buzz, .. Gear.Cap,
            new Mark(Torso, White, .04f, -.1f, .04f, -.1f, .22f, .5f, .22f, 1.1f, .22f, 1.1f, .54f, 1.1f, .54f, 1.1f, .56f, .5f, .72f, -.1f, .72f, -.1f),
            new Seam(Torso, Trim, 5, .08f, -.02f, .24f, .26f, .4f, .32f, .56f, .26f, .7f, -.02f),
            new Patch(Torso, Trim, .32f, .3f, .48f, .3f, .5f, .44f, .4f, .5f, .3f, .44f) { Depth = 3 },
            new Mark(Arms, Third, -.3f, -.1f, -.3f, -.1f, .34f, -.1f, .34f, -.1f, .34f, 1.8f, .34f, 1.8f, -.3f, 1.8f, -.3f, 1.8f),
            new Mark(Legs, Third, -.9f, 0, -.9f, 0, -.4f, 0, -.4f, 0, -.4f, 1.9f, -.4f, 1.9f, -.9f, 1.9f, -.9f, 1.9f),
        ]) with { Boots = 2, Baggy = .2f }),
        Man("ENE006 Senior Gangster", Style.Boss, Build.Man with { Tall = 1.06f, Shoulders = 1.24f, Waist = 1.2f, Limbs = 1.12f, Belly = 8 },
            Colours(0xE0B08C, 0x5A4A50, 0x44507E, 0x38426A, 0xB8C4E8, 0xD8372F, 0x2B2540, 0x2B2338),
            Dressed(1.9f, HandWear.Gloved, [.. Moustache, .. HairStyles.Slick, .. Fedora, .. Suit, .. Pinstripes,
                new Patch(Head, Wood, 34, 32, 34, 32, 70, 24, 70, 24, 72, 32, 72, 32, 36, 40, 36, 40) { Depth = 2 },
                new Mark(Head, Red, 64, 20, 64, 20, 78, 20, 78, 20, 78, 40, 78, 40, 64, 40, 64, 40)]) with { Boots = 2, Polished = true }) with { Size = 1.04f },
        Man("ENE007 Armor Guy", Style.Wall, Build.Giant with { Shoulders = 1.3f }, Road with { Trim = C(0xFFC83A), Main = C(0x4A5474) },
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Helmet, .. Plates])) with { Size = 1.04f },
        Hound("ENE008 Bad Shiba", 0xE8923E, 0xFFF0DC, 0xD8372F, 0x3A2A1E),
        Man("ENE009 Yakuza Man", Style.Smash, Build.Giant with { Tall = 1.08f, Shoulders = 1.34f, Waist = 1.14f, Limbs = 1.2f },
            Colours(0xE8B890, 0x241C30, 0x2C7E8C, 0x2B2640, 0x9CE0D8, 0xE8503A, 0xE8B890, 0x241C30),
            Dressed(0, HandWear.Wrapped, [.. HairStyles.Slick, .. Tattoos, .. Katana]) with { Top = Skin, Boots = 2, Baggy = .3f }) with { Size = 1.06f },
        Woman("ENE010 Yakuza Girl", Style.Fence, Colours(0xF3CDB0, 0x241C30, 0xC02C50, 0x35264E, 0xFAF2E2, 0xFFC83A, 0xF3CDB0, 0xFAF2E2, 0xB02848),
            Dressed(0, HandWear.Bare, [.. HairStyles.Topknot, .. Kimono, .. Hairpin, .. Katana])),
        Man("ENE011_BadCop", Style.Shielded, Build.Man with { Shoulders = 1.14f, Waist = 1.4f, Belly = 18, Limbs = 1.1f },
            Crew with { Skin = C(0xF0BE9C), Hair = C(0x8A4A2C), Main = C(0x3E66B0), Second = C(0x2A3A64), Trim = C(0xFFC83A) },
            Dressed(.9f, HandWear.Gloved,
            [
                .. Moustache, .. HairStyles.Buzz, .. Gear.OfficerCap, .. Shades,
                new Patch(Torso, Black, .3f, .0f, .3f, .0f, .5f, .0f, .5f, .0f, .54f, .5f, .42f, .6f, .28f, .5f) { Depth = 3 },
                new Patch(Torso, Trim, -.6f, .2f, -.44f, .12f, -.28f, .2f, -.3f, .38f, -.44f, .46f, -.58f, .38f) { Depth = 4 },
                new Patch(Torso, Black, -1.04f, .84f, -1.04f, .84f, 0, .92f, 1.04f, .84f, 1.04f, .84f, 1.04f, .97f, 1.04f, .97f, 0, 1.04f, -1.04f, .97f, -1.04f, .97f) { Depth = 4 },
                new Patch(Torso, Trim, .28f, .88f, .54f, .88f, .54f, 1.01f, .28f, 1.02f) { Depth = 3 },
                .. Props.Baton,
            ])) with { OwnBurden = Burdens.Barrier },
        Man("ENE012 Dirty Homeless", Style.Thug, Lean with { Hunch = 10 },
            Colours(0xC09070, 0xA8A090, 0x7A6248, 0x54584A, 0x9A8A6A, 0x7A8A54, 0x54463A, 0x3E342C, 0x5A4A78, 0x6AC07A),
            Dressed(1.9f, HandWear.Wrapped,
        [
            .. HairStyles.Bob, .. FullBeard, .. Beanie, .. Gear.Coat,
            new Patch(Torso, Trim, -.8f, .4f, -.8f, .4f, -.4f, .38f, -.4f, .38f, -.38f, .58f, -.38f, .58f, -.78f, .6f, -.78f, .6f) { Depth = 0 },
            new Patch(Legs, Third, -.6f, .8f, -.6f, .8f, .5f, .8f, .5f, .8f, .5f, 1.04f, .5f, 1.04f, -.6f, 1.04f, -.6f, 1.04f) { Depth = 0 }, .. Props.Bottle,
        ])),
        Man("ENE013_Killer", Style.Prowl, Build.Man with { Tall = 1.06f }, Road with { Main = C(0x3A3A50), Third = C(0x8E2238) },
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Coat, .. HairStyles.Long, .. Gear.HockeyMask, .. Props.Razors])),
        Creature("ENE014", new Alligator(), 0x5FA84A, 0xE6DC9A, 0xE0483C, 0xFFD83A, 1.15f),
        Man("ENE015", Style.Show, Lean, Colours(0xFAF2F4, 0xE8412F, 0x7A3FB8, 0x2FA88A, 0xFAF2E2, 0xFFD23D, 0xFAF2E2, 0xE8412F, 0x53B06A), Dressed(1.8f, HandWear.Gloved,
        [
            .. HairStyles.Buzz, .. JesterCap, new Mark(Torso, Second, .36f, -.1f, .36f, -.1f, 1.2f, -.1f, 1.2f, 1.1f, .36f, 1.1f, .36f, 1.1f), JesterNose,
            new Patch(Front, Trim, -.7f, -.06f, -.9f, .1f, -.5f, .06f, -.4f, .2f, 0, .1f, .2f, .24f, .5f, .1f, .8f, .2f, .84f, .04f, 1.04f, .04f, .8f, -.1f, 0, -.04f) { Depth = 5 }, .. Props.Razors,
        ])) with { OwnBurden = Burdens.Bomb },
    ];
}
