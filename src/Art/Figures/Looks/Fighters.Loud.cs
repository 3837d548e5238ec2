/*
 * Describes four of the fighter classes as data: each entry gives a name, a style and a costume,
 * then the builds, hair, keepsakes and colours a fighter can get. Make draws from these arrays
 * with about the same chance for each place, so a repeated entry raises its share and an empty one
 * adds nothing. Classes and choices are both found by position, so moving, adding or removing
 * entries changes the fighters that existing seeds and part indices give. Loud is a getter that
 * builds its class objects anew at each read, so nothing should rely on their identity.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.HairStyles;
using static Dorvane.Art.Figures.Wardrobe.Hats;
using static Dorvane.Art.Figures.Wardrobe.Keepsakes;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

static partial class Fighters
{
    /// <summary>The second half of the classes, which are more colourful.</summary>
    static ClassLook[] Loud =>
    [
        // Stands on one foot, with ribbons.
        new("Acrobat", Style.Dance, new()
        {
            Legs = Third, Trousers = 1.94f, Boots = 1.5f, Hands = HandWear.Wrapped,
            Pieces =
            [
                new Tail(Behind, Trim, -.6f, .76f, -96, 40, 13, 17) { Notched = true, Swing = 2.2f, Bow = 12 },
                new Tail(Behind, Trim, -.6f, .78f, -70, 76, 13, 17) { Notched = true, Swing = 2.2f, Bow = 8 },
                new Mark(Torso, Skin, -.1f, -.1f, -.1f, -.1f, .36f, .16f, .36f, .16f, .8f, -.1f, .8f, -.1f),
                new Mark(Torso, Trim, -.3f, -.1f, -.3f, -.1f, -.1f, -.1f, .36f, .18f, .36f, .18f, .8f, -.1f, 1, -.1f, .36f, .3f, .36f, .3f),
                new Mark(Torso, White, -1.1f, .4f, -1.1f, .4f, -.2f, .5f, .1f, .8f, .1f, 1.1f, .1f, 1.1f, -1.1f, 1.1f, -1.1f, 1.1f) { Tone = 0 },
                new Patch(Torso, Trim, -1.04f, .68f, -1.04f, .68f, 0, .73f, 1.02f, .68f, 1.02f, .68f,
                    1.02f, .8f, 1.02f, .8f, 0, .86f, -1.04f, .8f, -1.04f, .8f) { Depth = 4 },
                new Mark(NearLeg, Main, -1.4f, -.1f, -1.4f, -.1f, 1.6f, -.1f, 1.6f, -.1f, 1.6f, .12f, 1.6f, .12f, -1.4f, .34f, -1.4f, .34f),
                new Seam(Legs, Trim, 5, -.5f, .2f, -.5f, .9f, -.5f, 1.5f),
                new Band(Arms, Main, 1.1f, 1.9f, 1.1f), new Band(Arms, Trim, 1.06f, 1.18f, 1.26f),
            ],
        })
        {
            // A row of Colours is read by position as Main, Second, Third, Trim, Gloves and Boots,
            // so it needs six values; a shorter one would make the lookup throw. Women is a chance
            // in a hundred: a roll from 0 to 99 that is below 75 gives a woman, who draws from
            // WomensHair and takes Woman as her build. The first of the seven Keepsakes is empty,
            // so about one fighter in seven carries none. For assembly by part, the hair lists
            // give 3 + 3 = 6 tops, and three rows in three turns give nine choices for CostumeA.
            Weapons = ["ITM_ATF_025"], Armed = Style.Dance.Shouldered,
            Man = Build.Man with { Limbs = .9f, Shoulders = .92f, Waist = .82f, Legs = 1.05f }, Woman = Build.Woman with { Legs = 1.1f }, Women = 75,
            MensHair = [Topknot, Swept, Ponytail], WomensHair = [Ponytail, TwinTails, Topknot],
            Keepsakes = [[], CatEars, Star, Plume, Domino, Scarf, HalfCape],
            Outfits = [Outfits.Striped, Outfits.Jersey, Outfits.Dungarees, Outfits.Gi, Outfits.Tracksuit],
            Hatted = 30, Hats = [Gear.Beret, Kerchief, Backwards, Beanie], Ornaments = [[], Headband],
            Colours =
            [
                [0x22A7D8, 0xF5F1FF, 0x2C3A72, 0xFF5C9A, 0xF5F1FF, 0xF5F1FF], [0xF0508C, 0xFFF4E6, 0x4A2C66, 0x45D9C4, 0xFFF4E6, 0xFFF4E6],
                [0x7C5CE0, 0xFFF4E6, 0x2E2A5C, 0xFFC83D, 0xFFF4E6, 0xFFC83D],
            ],
        },

        // A showman with sharp playing cards.
        new("Trickster", Style.Show, new()
        {
            Hands = HandWear.Gloved, Sleeves = 1.8f, Boots = 2, Polished = true, Legs = Second,
            Pieces =
            [
                new Tail(Behind, Main, -.5f, .7f, -52, 104, 54, 20) { Bow = -8 }, new Tail(Behind, Main, .4f, .74f, 8, 100, 46, 16),
                new Mark(Torso, White, 0, -.1f, 0, -.1f, .36f, .5f, .36f, .5f, .76f, -.1f, .76f, -.1f),
                new Patch(Torso, Third, .0f, .16f, .0f, .16f, .36f, .44f, .36f, .44f, .72f, .16f, .72f, .16f, .7f, .78f,
                    .7f, .78f, .36f, .94f, .36f, .94f, .02f, .78f, .02f, .78f) { Depth = 5 },
                new Seam(Torso, Trim, 5.5f, .36f, .56f, .36f, .57f), new Seam(Torso, Trim, 5.5f, .36f, .7f, .36f, .71f),
                new Patch(Torso, Trim, .34f, .08f, .1f, -.02f, .1f, -.02f, .08f, .18f, .08f, .18f,
                    .34f, .1f, .62f, .18f, .62f, .18f, .6f, -.02f, .6f, -.02f) { Depth = 3 },
                new Seam(Legs, Third, 3, -.4f, .2f, -.4f, .9f, -.4f, 1.9f), new Seam(Legs, Third, 3, .4f, .2f, .4f, .9f, .4f, 1.9f),
                .. TopHat,
                new Patch(FarHand, White, 14, -4, 14, -4, 54, -50, 54, -50, 74, -34, 74, -34, 34, 10, 34, 10) { Depth = 3 },
                new Patch(FarHand, White, 18, -10, 18, -10, 76, -26, 76, -26, 84, -2, 84, -2, 24, 12, 24, 12) { Depth = 3 },
                new Patch(FarHand, White, 20, -10, 20, -10, 82, 0, 82, 0, 78, 26, 78, 26, 18, 14, 18, 14) { Depth = 3 },
                new Mark(FarHand, Red, 60, 12, 68, 4, 74, 14, 66, 20),
            ],
        })
        {
            // The with expression copies Shouldered and replaces Mid alone, so the rest stays as
            // Style.Show has it. Woman is not set, so women use the build that ClassLook has by
            // default. In all three rows Boots repeats Second, such as 0x322852 in the first, but
            // Make turns the hue of Main, Second and Trim and leaves Boots alone, so the two are
            // sure to match only when the turn is 0. The costume above already contains the pieces
            // of TopHat, and Dress puts costume pieces after the hair, so this hat needs no roll
            // and lies over any haircut.
            Weapons = ["ITM_ATF_024", "ITM_ATF_023", "ITM_ATF_025"], Armed = Style.Show.Shouldered with { Mid = Moves.Swing },
            Man = Build.Man with { Limbs = .88f, Shoulders = .88f, Waist = .8f, Legs = 1.06f }, Women = 45,
            MensHair = [Curls, Swept, Slick], WomensHair = [Bob, Curls, Long],
            Keepsakes = [[], Monocle, HalfCape, Domino, Scarf, Star, Plume],
            Outfits = [Outfits.Striped, Outfits.Coat, Outfits.Suit, Outfits.Beach, Outfits.Poncho],
            Hatted = 75, Hats = [TopHat, Bowler, Fez, Wizard, Cavalier, TopHat], Ornaments = [[], Gear.Goggles, Headband],
            Colours =
            [
                [0x6A3FB8, 0x322852, 0xF2643A, 0xFFC93D, 0xF8F2E6, 0x322852], [0x1F8A7A, 0x27324A, 0xE84A6A, 0xFFD95A, 0xF8F2E6, 0x27324A],
                [0xC23A5E, 0x35213F, 0x3B5BB8, 0xFFD95A, 0xF8F2E6, 0x35213F],
            ],
        },

        // A huge fighter with a hammer.
        new("Destroyer", Style.Smash, new()
        {
            Top = Skin, Hands = HandWear.Wrapped, Boots = 1.35f, Baggy = 0,
            Pieces =
            [
                new Seam(Torso, Skin, 3.4f, -.7f, .36f, -.3f, .44f, .3f, .38f, .4f, .3f) { Tone = -.75f },
                new Seam(Torso, Skin, 3.4f, .42f, .3f, .6f, .42f, .96f, .38f) { Tone = -.75f },
                new Seam(Torso, Skin, 3, .36f, .44f, .34f, .6f, .34f, .8f) { Tone = -.75f },
                new Seam(Torso, Skin, 3, .0f, .58f, .3f, .6f, .7f, .57f) { Tone = -.6f }, new Seam(Torso, Skin, 3, .02f, .7f, .3f, .72f, .68f, .69f) { Tone = -.6f },
                new Patch(Torso, Third, -.96f, .08f, -.96f, .08f, -.7f, .02f, .98f, .6f, .98f, .6f,
                    .98f, .74f, .98f, .74f, -.1f, .4f, -1.04f, .2f, -1.04f, .2f) { Depth = 4 },
                new Patch(Torso, Main, -1.08f, .8f, -1.08f, .8f, 0, .86f, 1.08f, .8f, 1.08f, .8f, 1.08f, .98f,
                    1.08f, .98f, 0, 1.06f, -1.08f, .98f, -1.08f, .98f) { Depth = 5 },
                new Patch(Torso, Metal, .14f, .8f, .4f, .76f, .62f, .8f, .64f, .98f, .4f, 1.08f, .14f, 1) { Depth = 5 },
                new Mark(Torso, Black, .28f, .88f, .36f, .86f, .36f, .94f, .28f, .94f), new Mark(Torso, Black, .42f, .86f, .5f, .88f, .5f, .94f, .42f, .94f),
                new Seam(Head, Main, 6, -2, 14, 8, 18, 20, 16), new Seam(Head, Main, 6, -4, 23, 6, 27, 16, 25),
                new Band(FarArm, Main, 1.1f, 1.9f, 1.2f), new Band(NearArm, Main, 1.2f, 1.9f, 1.2f),
                new Patch(NearArm, Main, -1.7f, -.22f, -1.2f, -.4f, .6f, -.42f, 1.5f, -.16f, 1.5f, .3f, .4f, .46f, -1.4f, .42f, -1.9f, .1f) { Depth = 9 },
                new Patch(NearArm, Metal, -1.9f, -.1f, -1.9f, -.1f, -3.1f, -.36f, -3.1f, -.36f, -1.5f, -.34f, -1.5f, -.34f) { Depth = 3 },
                new Patch(NearArm, Metal, -.8f, -.3f, -.8f, -.3f, -1.1f, -.86f, -1.1f, -.86f, .1f, -.36f, .1f, -.36f) { Depth = 3 },
                new Patch(NearArm, Metal, -1.6f, .3f, -1.6f, .3f, -2.8f, .34f, -2.8f, .34f, -1.8f, .06f, -1.8f, .06f) { Depth = 3 },
                new Patch(NearHand, Wood, 6, 66, 6, 66, 6, -92, 6, -92, 20, -92, 20, -92, 20, 66, 20, 66) { Depth = 4 },
                new Patch(NearHand, Metal, -34, -88, -34, -88, -34, -146, -34, -146, 62, -146, 62, -146, 62, -88, 62, -88) { Depth = 12 },
                new Mark(NearHand, Main, -14, -80, -14, -80, -14, -150, -14, -150, -2, -150, -2, -150, -2, -80, -2, -80),
                new Mark(NearHand, Main, 30, -80, 30, -80, 30, -150, 30, -150, 42, -150, 42, -150, 42, -80, 42, -80),
            ],
        })
        {
            // Mohawk fills two of the four places in MensHair, so about half of the men get it.
            // Tops calls Distinct, which compares arrays by reference, so the repeat disappears
            // there only if both entries are the same array object. Both builds start from
            // Build.Giant, and the variations in Builds work on top of these numbers: the wide one
            // turns a woman's shoulders into 1.22 * 1.2 = 1.464, the heavy one a man's belly into
            // 4 + 15 = 19. The hammer is part of the costume, as pieces on NearHand; Weapons is
            // not set and keeps its default.
            Man = Build.Giant with { Belly = 4 }, Women = 20,
            Woman = Build.Giant with { Shoulders = 1.22f, Waist = .94f, Hips = 1.16f, Limbs = 1.18f, Hands = 1.15f, Feet = 1.1f },
            MensHair = [Mohawk, Mohawk, Bald, Slick], WomensHair = [Mohawk, Long],
            Keepsakes = [[], WarPaint, Mantle, Chains, EyePatch, Scarf, ChampionBelt],
            Outfits = [Outfits.Dungarees, Outfits.Biker, Outfits.Armour, Outfits.Striped, Outfits.Gi, Outfits.Poncho],
            Hatted = 50, Hats = [HardHat, Bull, Kerchief, Bull], Ornaments = [[], [], Gear.Goggles, Headband],
            Colours =
            [
                [0xD8432F, 0x4A3A34, 0x6E4630, 0xFFB52E, 0xE9DCC4, 0x3A2C34], [0xE08A24, 0x3C4450, 0x5E4632, 0x59E07A, 0xE9DCC4, 0x30303E],
                [0x8B3FB0, 0x3C3450, 0x5E4632, 0xFF7A3A, 0xE9DCC4, 0x2E2840],
            ],
        },

        // A boxer with large gloves.
        new("Brawler", Style.Box, new()
        {
            Legs = Main, Trousers = .78f, Baggy = .24f, Boots = 1.28f, Hands = HandWear.Boxing, Top = Second,
            Pieces =
            [
                new Mark(Torso, Skin, -.16f, -.1f, -.16f, -.1f, .2f, .2f, .36f, .24f, .52f, .2f, .84f, -.1f, .84f, -.1f),
                new Seam(Torso, Trim, 5, -.16f, -.08f, .1f, .2f, .36f, .26f, .62f, .2f, .84f, -.06f),
                new Mark(Torso, Trim, .1f, .4f, .1f, .4f, .5f, .38f, .5f, .38f, .38f, .52f, .38f, .52f, .62f, .52f,
                    .62f, .52f, .2f, .78f, .2f, .78f, .3f, .6f, .3f, .6f, .06f, .6f, .06f, .6f),
                new Patch(Torso, Trim, -1.04f, .8f, -1.04f, .8f, 0, .86f, 1.04f, .8f, 1.04f, .8f, 1.04f, .95f,
                    1.04f, .95f, 0, 1.02f, -1.04f, .95f, -1.04f, .95f) { Depth = 4 },
                new Mark(Legs, Trim, -1.6f, .62f, -1.6f, .62f, 1.8f, .62f, 1.8f, .62f, 1.8f, .74f, 1.8f, .74f, -1.6f, .74f, -1.6f, .74f),
                new Seam(Legs, White, 2.6f, -.2f, 1.4f, .6f, 1.46f), new Seam(Legs, White, 2.6f, -.2f, 1.56f, .6f, 1.62f),
                new Seam(Legs, White, 2.6f, -.2f, 1.72f, .6f, 1.78f),
            ],
        })
        {
            // Buzz, Topknot and Afro stand in both hair lists. Tops removes repeats within a list
            // but not between the two, so these cuts count once for men and once for women, and
            // the class has 4 + 4 = 8 tops. In the second row of Colours, Trim and Gloves are both
            // 0xFFD23D; they part when Make turns the hue, since it turns Trim but not Gloves,
            // while Assemble takes both unturned from one row. HeadGuard is offered as a keepsake
            // and as a hat, so a change to its pieces shows in both places.
            Man = Build.Man with { Limbs = 1.16f, Shoulders = 1.14f, Waist = 1.04f },
            Woman = Build.Woman with { Limbs = .98f, Shoulders = .94f, Waist = .84f }, Women = 40,
            MensHair = [Buzz, Topknot, Curls, Afro], WomensHair = [Bob, Afro, Topknot, Buzz],
            Keepsakes = [[], Towel, ChampionBelt, HeadGuard, WarPaint, Headphones, Chains],
            Outfits = [Outfits.Tracksuit, Outfits.Hoodie, Outfits.Jersey, Outfits.Gi, Outfits.Puffer, Outfits.Dungarees],
            Hatted = 35, Hats = [Backwards, HeadGuard, Beanie, Gear.Cap], Ornaments = [[], [], Headband],
            Colours =
            [
                [0xF2B02C, 0x5A35A8, 0xFAF2E2, 0xF7F0FF, 0xE8412F, 0xE8412F], [0x2FA8E0, 0x26335E, 0xFAF2E2, 0xFFD23D, 0xFFD23D, 0xFFFFFF],
                [0x38B26A, 0x2B2F3E, 0xFAF2E2, 0xF7F0FF, 0xF2772A, 0x2B2F3E],
            ],
        },
    ];
}
