/*
 * Describes the first four fighter classes and appends those in Loud. A class consists of a name,
 * a style and a basic costume, followed by lists of choices for hair, keepsakes, outfits, hats,
 * ornaments and colours, and by what changes when the fighter is armed or gloved. The position in
 * the array is the class id minus 1: Equipped.Make reads Classes[look.ClassId - 1], and the enemy
 * list numbers its codes in the same order. Inserting or moving a class therefore gives fighters
 * the wrong weapons and styles, and Loud has to stay at the end.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.FaceWear;
using static Dorvane.Art.Figures.Wardrobe.HairStyles;
using static Dorvane.Art.Figures.Wardrobe.Hats;
using static Dorvane.Art.Figures.Wardrobe.Keepsakes;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

static partial class Fighters
{
    /// <summary>The eight classes, in the order of their ids.</summary>
    public static readonly ClassLook[] Classes =
    [
        // A street hero: open jacket without sleeves, headband, bandaged fists.
        new("AllRounder", Style.Allround, new()
        {
            Hands = HandWear.Wrapped, Baggy = .14f, Boots = 2,
            Pieces =
            [
                .. Headband,
                new Mark(Torso, Third, -.1f, -.1f, -.1f, -.1f, .1f, .3f, .1f, 1.1f, .1f, 1.1f, .6f, 1.1f, .6f, 1.1f, .62f, .3f, .72f, -.1f, .72f, -.1f),
                new Mark(Torso, Skin, .08f, -.1f, .08f, -.1f, .3f, .2f, .36f, .22f, .44f, .2f, .6f, -.1f, .6f, -.1f),
                new Seam(Torso, Skin, 2.6f, .36f, .34f, .36f, .62f) { Tone = -.5f },
                new Patch(Torso, Trim, -1.06f, .84f, -1.06f, .84f, 0, .9f, 1.06f, .84f, 1.06f, .84f, 1.06f, .95f,
                    1.06f, .95f, 0, 1.02f, -1.06f, .95f, -1.06f, .95f) { Depth = 4 },
                new Tail(Torso, Trim, .42f, .93f, 14, 52, 11, 13) { Swing = .8f },
                new Tail(Torso, Trim, .34f, .93f, -12, 46, 11, 13) { Swing = .8f },
                new Patch(Torso, Trim, .24f, .86f, .54f, .86f, .54f, 1, .24f, 1) { Depth = 3 },
                new Band(Arms, Third, 1.55f, 1.95f, 1.12f),
            ],
        })
        {
            // The order is the preference: Equipped.Make takes the first code here that is in the
            // bag. With ITM_ATF_026 and ITM_ATF_003 both carried, ITM_ATF_003 is shown, because it
            // stands earlier. A code must also occur in Equipped.Weapons, since First throws when
            // it finds none; this class accepts all seven of them. Armed changes just the Light
            // move of the armed style. Gloved is the style for gloves without a weapon; once a
            // weapon is shown, gloves keep the armed style. An empty entry, as in Keepsakes and
            // Ornaments, is a choice that adds no pieces.
            Weapons = ["ITM_ATF_022", "ITM_ATF_014", "ITM_ATF_003", "ITM_ATF_026", "ITM_ATF_025", "ITM_ATF_024", "ITM_ATF_023"],
            Armed = Style.Allround.Armed with { Light = Moves.Smash }, Gloved = Style.Allround.Gloved,
            MensHair = [Spiky, Swept, Spiky], WomensHair = [Ponytail, Spiky, TwinTails],
            Keepsakes = [[], Headphones, ShoulderPlate, Backpack, Scarf, Star, Chains],
            Outfits = [Outfits.Tracksuit, Outfits.Hoodie, Outfits.Gi, Outfits.Jersey, Outfits.Puffer, Outfits.Biker],
            Hatted = 40, Hats = [Backwards, Beanie, Kerchief, Gear.Cap], Ornaments = [Headband, Headband, [], Gear.Goggles],
            Colours =
            [
                [0xE5443A, 0x2F4180, 0xFAF2E2, 0xFFCB3D, 0xF4EAD6, 0xE5443A], [0x2E7FE0, 0x3A3350, 0xFAF2E2, 0xFF8A3A, 0xF4EAD6, 0xFF8A3A],
                [0xF28A2E, 0x35496B, 0xFAF2E2, 0x56D6C9, 0xF4EAD6, 0x35496B],
            ],
        },

        // Suit, steel on both forearms, sunglasses, an earpiece.
        new("Bodyguard", Style.Wall, new()
        {
            Hands = HandWear.Gloved, Sleeves = 1.9f, Boots = 2, Polished = true,
            Pieces =
            [
                new Mark(Torso, White, -.02f, -.1f, -.02f, -.1f, .34f, .62f, .34f, .62f, .74f, -.1f, .74f, -.1f),
                new Patch(Torso, Trim, .26f, -.02f, .26f, -.02f, .46f, -.02f, .46f, -.02f, .44f, .1f,
                    .52f, .46f, .36f, .62f, .36f, .62f, .22f, .46f, .3f, .1f) { Depth = 3 },
                new Patch(Torso, Main, -.3f, -.05f, -.3f, -.05f, -.02f, -.06f, .32f, .6f, .32f, .6f, -.06f, .34f, -.02f, .24f, -.22f, .22f) { Depth = 5 },
                new Patch(Torso, Main, .98f, -.04f, .98f, -.04f, .7f, -.06f, .36f, .6f, .36f, .6f, .74f, .34f, .72f, .24f, .9f, .22f) { Depth = 5 },
                new Seam(Torso, Main, 3, .34f, .6f, .4f, .8f, .44f, 1.02f) { Tone = -1 },
                new Mark(Torso, Trim, -.6f, .3f, -.6f, .3f, -.34f, .27f, -.34f, .27f, -.4f, .36f, -.56f, .38f),
                new Seam(Torso, Main, 3, -.7f, .76f, -.3f, .78f) { Tone = -1 },
                new Patch(Head, Black, -4, -6, -4, -6, 22, -4, 24, -2, 28, -4, 47, -6, 47, -6, 46, 6, 38, 11, 28, 6, 25, 2, 20, 10, 4, 12, -3, 4) { Depth = 0 },
                new Mark(Head, Trim, 2, -2, 2, -2, 10, -2, 4, 7, 4, 7) { Tone = .4f },
                new Mark(Head, Trim, 31, -2, 31, -2, 37, -2, 32, 5, 32, 5) { Tone = .4f },
                new Seam(Head, Black, 3.4f, -4, -2, -20, -4) { Free = true },
                new Seam(Head, White, 2.6f, -16, 6, -24, 16, -18, 26, -26, 38) { Free = true },
                new Band(Arms, Metal, 1.12f, 1.9f, 1.5f, .55f) { Depth = 9 },
                new Mark(Arms, Trim, -2, 1.3f, -2, 1.3f, 2.2f, 1.3f, 2.2f, 1.3f, 2.2f, 1.42f, 2.2f, 1.42f, -2, 1.42f, -2, 1.42f),
                new Seam(Arms, Metal, 3, -1.2f, 1.66f, 1.4f, 1.66f) { Tone = -1 },
                new Band(Arms, Trim, 1.9f, 1.98f, 2.1f) { Depth = 4 },
            ],
        })
        {
            // A weapon missing from this list is not shown: with just ITM_ATF_022 in the bag, the
            // search gives null, and style and pieces stay as they were. No Gloved style is given
            // here; where it is null, Equipped.Make keeps the current style when gloves are worn.
            // Shoes from the bag lower the Boots of 2 to 1.66 and switch Polished off. The woman's
            // build starts from Build.Giant too, with values of her own for seven measures, so a
            // change to Giant reaches both. The second hat is one choice made of two sets, a
            // fedora with sunglasses.
            Weapons = ["ITM_ATF_026", "ITM_ATF_014", "ITM_ATF_003"], Armed = Style.Wall.Armed with { Hard = Moves.Charge },
            Man = Build.Giant, Woman = Build.Giant with { Shoulders = 1.26f, Waist = 1, Hips = 1.2f, Limbs = 1.2f, Bust = 1.2f, Hands = 1.15f, Feet = 1.1f }, Women = 30,
            MensHair = [FlatTop, Buzz, Bald, Slick], WomensHair = [Bob, Buzz, Slick],
            Keepsakes = [[], Headphones, HalfCape, Chains, ShoulderPlate, Mantle],
            Outfits = [Outfits.Suit, Outfits.Coat, Outfits.Puffer, Outfits.Beach, Outfits.Armour, Outfits.Biker],
            Hatted = 45, Hats = [Fedora, [.. Fedora, .. Shades], Gear.Beret, Bowler, Gear.OfficerCap], Ornaments = [Shades, Shades, [], []],
            Colours =
            [
                [0x46569A, 0x36437A, 0xFAF2E2, 0xF04A4F, 0x2E2A48, 0x2E2A48], [0x5A5870, 0x454358, 0xFAF2E2, 0x4FC3F0, 0x2B2838, 0x2B2838],
                [0x8A6448, 0x6A4A3A, 0xFAF2E2, 0xFFC247, 0x2A2024, 0x2A2024],
            ],
        },

        // A fencer in a long coat with a straight blade.
        new("Duelist", Style.Fence, new()
        {
            Hands = HandWear.Gloved, Sleeves = 1.75f, Boots = 1.1f,
            Pieces =
            [
                new Tail(Behind, Main, -.5f, .74f, -64, 128, 58, 46) { Notched = true, Bow = -10 },
                new Tail(Behind, Main, .4f, .78f, -6, 128, 50, 38) { Notched = true },
                new Patch(Torso, Third, .02f, .02f, .02f, .02f, .68f, .02f, .68f, .02f, .62f, .5f, .4f, .82f, .4f, .82f, .14f, .5f) { Depth = 5 },
                new Seam(Torso, Trim, 5, .2f, .18f, .2f, .19f), new Seam(Torso, Trim, 5, .52f, .18f, .52f, .19f),
                new Seam(Torso, Trim, 5, .24f, .34f, .24f, .35f), new Seam(Torso, Trim, 5, .5f, .34f, .5f, .35f),
                new Seam(Torso, Trim, 5, .28f, .5f, .28f, .51f), new Seam(Torso, Trim, 5, .48f, .5f, .48f, .51f),
                new Patch(Torso, Second, -1.04f, .74f, -1.04f, .74f, 0, .8f, 1.04f, .74f, 1.04f, .74f,
                    1.04f, .84f, 1.04f, .84f, 0, .9f, -1.04f, .84f, -1.04f, .84f) { Depth = 3 },
                new Patch(Torso, Trim, .26f, .76f, .26f, .76f, .52f, .76f, .52f, .76f, .52f, .9f, .52f, .9f, .26f, .9f, .26f, .9f) { Depth = 2 },
                new Patch(Front, White, -.2f, -.02f, .1f, -.1f, .6f, -.1f, .76f, 0, .6f, .08f, .58f, .26f, .38f, .36f, .2f, .26f, .16f, .1f, -.14f, .08f) { Depth = 5 },
                new Seam(Front, White, 2.6f, .36f, .06f, .38f, .28f) { Tone = -.7f },
                new Band(Arms, Third, 1.56f, 1.8f, 1.5f, .5f),
                new Patch(FarHand, Black, -16, -5, -16, -5, 30, -5, 30, -5, 30, 5, 30, 5, -16, 5, -16, 5) { Depth = 2 },
                new Patch(FarHand, Metal, 20, -5, 20, -5, 160, -6, 160, -6, 20, 5, 20, 5) { Depth = 2 },
                new Patch(FarHand, Trim, 32, -24, 42, -14, 44, 2, 40, 18, 32, 26, 28, 2) { Depth = 4 },
            ],
        })
        {
            // The fan ITM_ATF_025 is the one weapon that this class shows; others in the bag are
            // passed over. Armed is Style.Fence itself, the same style that the constructor gets,
            // so picking up the fan does not bring other moves. The straight blade is part of the
            // costume, as three pieces on the far hand: a black grip, metal from 20 to 160 and a
            // guard in Trim. Equipped.Make appends the fan to the Pieces of the look and leaves
            // those of the costume alone. Boots of 1.1 are below 1.66, so shoes from the bag do
            // not shorten them.
            Weapons = ["ITM_ATF_025"], Armed = Style.Fence,
            Man = Build.Man with { Limbs = .92f, Shoulders = .94f, Waist = .86f, Legs = 1.04f }, Women = 60,
            MensHair = [Ponytail, Slick, Swept], WomensHair = [Ponytail, Long, Topknot],
            Keepsakes = [[], Plume, Domino, HalfCape, EyePatch, ShoulderPlate],
            Outfits = [Outfits.Coat, Outfits.Poncho, Outfits.Kimono, Outfits.Armour, Outfits.Suit],
            Hatted = 45, Hats = [Tricorn, Cavalier, Gear.Beret, Fedora], Ornaments = [[], [], Headband],
            Colours =
            [
                [0x2E6FC4, 0x2B3358, 0xF6F1E6, 0xFFCB52, 0xF6F1E6, 0x6B3A3A], [0xB8324E, 0x34243F, 0xF6F1E6, 0xFFCB52, 0xF6F1E6, 0x2F2540],
                [0xE9E6F0, 0x3B3566, 0x8A63D6, 0xFFCB52, 0x3B3566, 0x3B3566],
            ],
        },

        // Hood, mask, scarf and two blades.
        new("Stalker", Style.Prowl, new()
        {
            Hands = HandWear.Gloved, Sleeves = 1.6f, Boots = 1.3f,
            Pieces =
            [
                new Tail(Behind, Trim, -.4f, .02f, -118, 12, 22, 20) { Notched = true, Swing = 2, Bow = 10 },
                new Tail(Behind, Trim, -.4f, .04f, -88, 46, 20, 18) { Notched = true, Swing = 2.2f, Bow = 6 },
                new Tail(Behind, Main, -.5f, .8f, -54, 74, 50, 40) { Notched = true }, new Tail(Behind, Main, .3f, .84f, 4, 72, 44, 30) { Notched = true },
                new Patch(Torso, Second, -1.06f, .14f, -1.06f, .14f, -.6f, .06f, 1, .62f, 1, .62f, 1, .74f, 1, .74f, -.2f, .4f, -1.04f, .26f, -1.04f, .26f) { Depth = 3 },
                new Patch(Torso, Second, -1.05f, .78f, -1.05f, .78f, 0, .84f, 1.05f, .78f, 1.05f, .78f,
                    1.05f, .9f, 1.05f, .9f, 0, .96f, -1.05f, .9f, -1.05f, .9f) { Depth = 3 },
                new Patch(Torso, Glow, -.5f, .8f, -.34f, .8f, -.34f, .98f, -.5f, .98f) { Depth = 3 },
                new Patch(Torso, Glow, -.24f, .82f, -.08f, .82f, -.08f, 1, -.24f, 1) { Depth = 3 },
                .. Mask, .. Hood,
                new Patch(Front, Trim, -.78f, -.08f, -.5f, -.2f, .2f, -.12f, .8f, -.22f, .98f, -.06f, .8f, .1f, .1f, .16f, -.6f, .1f) { Depth = 6 },
                new Seam(Front, Trim, 2.8f, -.4f, -.04f, .1f, .04f, .6f, -.02f) { Tone = -.7f },
                new Band(Arms, Second, 1.3f, 1.86f, 1.2f), new Band(Legs, Second, .42f, .56f, 1.16f),
                new Patch(NearHand, Black, 10, -20, 10, -20, 24, -20, 24, -20, 24, 16, 24, 16, 10, 16, 10, 16) { Depth = 3 },
                new Patch(FarHand, Black, 10, -20, 10, -20, 24, -20, 24, -20, 24, 16, 24, 16, 10, 16, 10, 16) { Depth = 3 },
                new Patch(NearHand, Metal, 8, 14, 8, 14, 26, 14, 26, 14, 32, 50, 26, 88, 26, 88, 12, 56) { Depth = 5 },
                new Patch(FarHand, Metal, 8, 14, 8, 14, 26, 14, 26, 14, 32, 50, 26, 88, 26, 88, 12, 56) { Depth = 5 },
                new Mark(FarHand, Glow, 24, 40, 24, 40, 32, 50, 26, 88, 26, 88),
            ],
        })
        {
            // Weapons, Armed and Gloved are not set and keep the defaults of ClassLook;
            // Equipped.Make searches Weapons without a null check, so that default must be a list.
            // Both hair lists hold one entry that is empty, which differs from an empty list:
            // there is still something to choose, and it adds no pieces under the hood. Masked is
            // stated by hand, unlike in Enemies.Thug, so it has to be changed together with the
            // Mask pieces of the costume. Hood stands twice among the hats, as two entries. This
            // is class id 4, so the first class in Loud gets 5.
            Man = Build.Man with { Limbs = .92f, Shoulders = .92f, Waist = .84f }, Masked = true, Women = 50,
            MensHair = [[]], WomensHair = [[]],
            Keepsakes = [[], FoxMask, StrawHat, Horns, Visor, HalfCape, Chains],
            Outfits = [Outfits.Gi, Outfits.Poncho, Outfits.Coat, Outfits.Hoodie, Outfits.Kimono, Outfits.Armour],
            Hatted = 50, Hats = [Hood, StrawHat, Kerchief, Beanie, Hood], Ornaments = [[], Headband, FoxMask, Visor, Keepsakes.Horns],
            Colours =
            [
                [0x4A4468, 0x2B2742, 0x3B355A, 0xB23BD6, 0x2B2742, 0x2B2742], [0x35585C, 0x23323C, 0x2C4449, 0x9CE03C, 0x23323C, 0x23323C],
                [0x5C3A4A, 0x33222F, 0x47303C, 0xF0553C, 0x33222F, 0x33222F],
            ],
        },
        .. Loud,
    ];
}
