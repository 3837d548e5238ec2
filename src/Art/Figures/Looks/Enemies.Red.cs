/*
 * Builds the looks of the red gang from one palette, Reds. RedMan makes the ordinary members,
 * RedWoman alters its result, and Machina makes the three stages of the half-steel boss. RedGang
 * calls them and then gives each ordinary member a palette from Rank. The two big thugs come from
 * BigThug with their own red, so a change to Reds doesn't reach them.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Clothes;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>The red gang and the machines in it.</summary>
static partial class Enemies
{
    /// <summary>
    /// Rank and Machina copy this palette and replace some of its colours. Main is left alone by
    /// Rank, which keeps the members equally red, while Machina sets a darker red.
    /// </summary>
    static readonly Palette Reds = Colours(0xE0AC86, 0x2E2340, 0xD23840, 0x4A5C88, 0x2B2540, 0xFFC23A, 0x2B2540, 0x2B2540, 0xD8403C, 0xFF6A3A);

    /// <summary>All members wear red. The second colour and the trim show their rank.</summary>
    static Palette Rank(uint second, uint trim, uint hair = 0x2E2340) => Reds with { Second = C(second), Trim = C(trim), Hair = C(hair) };

    /// <summary>
    /// A mask is recognised by its first piece, so it must be passed with that piece included.
    /// ENE002_RCST wears the hockey mask and gets Masked = true, and ENE002_R_RWC with only a cap
    /// gets false. A new kind of mask has to be added to this test.
    /// </summary>
    static FigureLook RedMan(string id, Style style, HandWear hands, params Piece[] pieces) => new(id)
    {
        Style = style,
        Palette = Reds,
        Build = Build.Man with { Limbs = 1.06f, Shoulders = 1.1f },
        Face = new() { Brow = 1.3f, Masked = pieces.Contains(Gear.HockeyMask[0]) || pieces.Contains(Bandana[0]) },
        Costume = new() { Sleeves = 1.8f, Boots = 1.4f, Hands = hands, Pieces = pieces },
    };

    /// <summary>
    /// Build and Face are replaced as a whole, so nothing of the man's broader build, brow or
    /// Masked remains. Sleeves, boots and the red palette are kept from RedMan.
    /// </summary>
    static FigureLook RedWoman(string id, Style style, params Piece[] pieces) =>
        RedMan(id, style, HandWear.Gloved, pieces) with { Build = Build.Woman, Face = new() { Female = true, Brow = 1.2f } };

    /// <summary>
    /// One glow colour serves both the eyes and the lights in face, chest and arms, so a stage
    /// changes them together. The black band at the elbow ends at 1.1 and the lower steel starts at
    /// 1.06, so they overlap and leave no gap. Top = Metal with Sleeves = 0 makes the body itself
    /// steel.
    /// </summary>
    static FigureLook Machina(string id, uint glow, float size, params Piece[] more) => new(id)
    {
        Style = Style.Boss,
        Size = size,
        OwnBurden = Burdens.Engine,
        Build = Build.Giant with { Shoulders = 1.56f, Waist = 1.16f, Limbs = 1.4f },
        Face = new() { Brow = 1.6f, Jaw = 1.1f },
        Palette = Reds with
        {
            Skin = C(0xD8BBAA),
            Glow = C(glow),
            Eyes = C(glow),
            Main = C(0x8C1F38),
            Hair = C(0x4A3A5C),
            Gloves = C(0x9AA6C4),
            Boots = C(0x59617E),
            Second = C(0x454B66),
        },
        Costume = new()
        {
            Top = Metal,
            Sleeves = 0,
            Boots = 1.05f,
            Hands = HandWear.Gloved,
            Pieces =
            [
                .. more, .. HairStyles.Slick,
                // Half of the face is steel.
                new Patch(Head, Metal, 20, -44, 20, -44, 46, -34, 46, -8, 46, 24, 34, 52, 34, 52, 24, 28, 26, 4) { Depth = 6 },
                new Patch(Head, Glow, 28, -6, 38, -8, 43, 0, 38, 9, 29, 7) { Depth = 0 },
                new Seam(Head, Black, 2.4f, 28, 30, 42, 26), new Seam(Head, Black, 2.4f, 30, 38, 40, 36),
                new Seam(Torso, Black, 3.4f, -.9f, .4f, 0, .52f, .9f, .4f), new Seam(Torso, Black, 3.4f, .0f, .5f, .0f, .98f),
                new Seam(Torso, Black, 3.4f, .7f, .48f, .66f, .98f), new Seam(Torso, Black, 3, .0f, .7f, .7f, .7f), new Seam(Torso, Black, 3, .0f, .84f, .7f, .84f),
                new Patch(Torso, Black, .1f, .18f, .4f, .12f, .7f, .2f, .72f, .38f, .4f, .46f, .1f, .38f) { Depth = 4 },
                new Patch(Torso, Glow, .22f, .22f, .4f, .18f, .58f, .22f, .6f, .34f, .4f, .4f, .22f, .34f) { Depth = 3 },
                new Patch(Torso, Main, -1.06f, .88f, -1.06f, .88f, 0, .94f, 1.06f, .88f, 1.06f, .88f, 1.06f, 1, 1.06f, 1, 0, 1.07f, -1.06f, 1, -1.06f, 1) { Depth = 4 },
                new Band(Arms, Metal, -.04f, .8f, 1.16f) { Depth = 8 }, new Band(Arms, Black, .8f, 1.1f, 1), new Band(Arms, Metal, 1.06f, 1.96f, 1.3f, .5f) { Depth = 8 },
                new Seam(Arms, Glow, 5, 0, 1.2f, .1f, 1.8f), new Seam(Arms, Glow, 5, 0, .2f, 0, .6f),
            ],
        },
    };

    /// <summary>
    /// The stages of ENE002_DEM grow from 1.3 to 1.36 and swap the first two pieces of the coat for
    /// coils, and then add wings. Rank's third argument is given only where the hair isn't the
    /// usual dark 0x2E2340. The red women who wear Jacket list it themselves, because RedWoman,
    /// unlike Girl, doesn't add it.
    /// </summary>
    static FigureLook[] RedGang =>
    [
        RedMan("ENE002_AugT_R", Style.Thug, HandWear.Gloved,
            [.. HairStyles.Buzz, .. Hoodie, .. Bandana, .. Gear.Goggles, .. Gear.SteelArm]) with { Size = 1.04f, Palette = Rank(0x52607E, 0x4AC8F0) },
        RedMan("ENE002_RCST", Style.Thug, HandWear.Gloved,
            [.. HairStyles.Buzz, .. Hoodie, .. Gear.HockeyMask, .. Props.Chainsaw]) with { Size = 1.05f, Palette = Rank(0x6E4A2E, 0xF28A2E) },
        RedMan("ENE002_R_RWC", Style.Fence, HandWear.Gloved,
            [.. Gear.Wings, .. Gear.Coat, .. HairStyles.Slick, .. Gear.OfficerCap,
                new Patch(FarHand, Black, -20, -6, -20, -6, 22, -6, 22, -6, 22, 7, 22, 7, -20, 7, -20, 7) { Depth = 3 },
                new Patch(FarHand, Metal, 20, -5, 20, -5, 140, -14, 152, -20, 152, -20, 140, 0, 20, 6,
                    20, 6) { Depth = 2 }]) with { Size = 1.1f, Palette = Rank(0x2A2440, 0xFFC83A, 0xE8E2F2) },
        Machina("ENE002_DEM", 0x4AD8FF, 1.3f, Gear.Coat[0], Gear.Coat[1]),
        Machina("ENE002_DEM_Ph_2", 0xFFC83A, 1.32f, Gear.Coils),
        Machina("ENE002_DEM_Ph_3", 0xFF4A5E, 1.36f, [.. Gear.Coils, .. Gear.Wings]),

        RedWoman("ENE003_RZG_R", Style.Prowl, [.. HairStyles.Mane, .. Jacket, .. Props.Razors]) with { Palette = Rank(0x4A2C78, 0xB47BFF) },
        RedWoman("ENE003_R_RCMD", Style.Thug, [.. HairStyles.Ponytail, .. Gear.Vest, .. Gear.Beret, .. Props.Baton]) with { Palette = Rank(0x56663A, 0xC8B84A) },
        RedWoman("ENE003_RedL_R", Style.Queen, [.. Gear.Coat, .. HairStyles.Long, .. Gear.OfficerCap, .. Props.Whip]) with
        {
            Size = 1.06f, Palette = Rank(0xECE6F2, 0xFFC83A, 0xF0D08A),
        },
        RedWoman("ENE003_R_DogMaster", Style.Queen, [.. HairStyles.Mohawk, .. Jacket, .. Props.Whip]) with { Palette = Rank(0x7A5230, 0xE8B87A, 0xE8702E) },
        BigThug("ENE004_R", 0xC8323C, 0x3A3350, 1.18f, []),
        BigThug("ENE004_R_OV", 0xC8323C, 0x3A3350, 1.3f, Gear.Coils),
    ];
}
