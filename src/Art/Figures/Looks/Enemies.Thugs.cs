/*
 * Builds the street thugs, their boss and the big thug. Thug makes a figure in a hoodie from a
 * palette, a style and extra pieces, and entries then replace its build or size; the boss is
 * written out in full, and BigThug has its own body and clothes. Thugs hangs the Gang and Workers
 * variants on two of its looks as Others. Known lists each look together with its Others, but goes
 * only one level deep, so a variant that had Others of its own would not get those registered.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Clothes;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.FaceWear;
using static Dorvane.Art.Figures.Wardrobe.Hats;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

static partial class Enemies
{
    /// <summary>
    /// The first piece also serves as a sign: Thug searches its extra pieces for Bandana[0] to
    /// decide whether the face is masked. Spreading the array passes on the same objects, so keep
    /// the cloth first and do not build a changed copy of it for one figure. The cloth takes the
    /// Third colour, which the Gang variants leave at the red of Street, while ENE002_R and
    /// ENE002_ThugPipe make it dark. The three white diamonds are one shape, moved by 18, 2 and by
    /// 10, 14 from the first.
    /// </summary>
    static readonly Piece[]
        Bandana =
        [
            new Patch(Head, Third, -20, 6, -20, 6, 20, 12, 34, 8, 47, 10, 47, 10, 45, 34, 32, 62, 32, 62, 6, 52, -16, 42) { Depth = 6 },
            new Mark(Head, White, 8, 24, 13, 20, 17, 25, 12, 29), new Mark(Head, White, 26, 26, 31, 22, 35, 27, 30, 31),
            new Mark(Head, White, 18, 38, 23, 34, 27, 39, 22, 43),
        ];

    /// <summary>
    /// The hoodie comes first and the extra pieces follow in the order given; with no extra pieces
    /// the figure wears just the hoodie and is not masked. Masked is worked out once, here, so
    /// replacing the costume later through with does not update it. Replacing Build drops all the
    /// values set here, the Hunch of 4 included: Lean and Stout start from Build.Man again and set
    /// no hunch. To change a single value, repeat the others.
    /// </summary>
    static FigureLook Thug(string id, Palette palette, Style style, params Piece[] more) => new(id)
    {
        Style = style,
        Palette = palette,
        Face = new() { Masked = more.Contains(Bandana[0]), Jaw = 1.06f, Brow = 1.3f },
        Build = Build.Man with { Limbs = 1.08f, Shoulders = 1.08f, Waist = 1.08f, Hunch = 4 },
        Costume = new() { Sleeves = 1.8f, Baggy = .2f, Boots = 2, Hands = HandWear.Gloved, Pieces = [.. Hoodie, .. more] },
    };

    /// <summary>
    /// The base of the palettes passed to Thug. Eight colours are given, so the eyes and the glow
    /// take the defaults of Colours, 0x5A4A78 and 0x66F0FF. ENE002 wears it unchanged; the other
    /// thugs replace some colours but keep these gloves and boots, so changing either of the last
    /// two values recolours them all. The boss and BigThug have palettes of their own.
    /// </summary>
    static readonly Palette Street = Colours(0xD9A27C, 0x33243C, 0x6E8E50, 0x4C6A94, 0xE0483C, 0xE8963A, 0x332C44, 0xC9C2D2);

    /// <summary>
    /// Starts from Build.Man and not from the build in Thug, so the waist is 1.72 instead of 1.08
    /// and the limbs are 1.3 instead of 1.08. It is shared by one variant in Gang, one in Workers
    /// and ENE002_ThugPipe.
    /// </summary>
    static readonly Build Stout = Build.Man with { Shoulders = 1.32f, Limbs = 1.3f, Waist = 1.72f, Hips = 1.36f, Belly = 30 };

    // A red cloth over the mouth tells that they are thugs.
    static FigureLook[] Gang =>
    [
        Thug("ENE002 stout", Street with { Skin = C(0x8F5636), Main = C(0xE0A83A), Second = C(0x4A4468), Trim = C(0x2FA8A0) }, Style.Rowdy,
            [.. HairStyles.Buzz, .. Bandana, .. Backwards, .. Props.Bat]) with { Build = Stout },
        Thug("ENE002 hooded", Street with { Skin = C(0xF0C4A0), Main = C(0x3E8FB0), Second = C(0x5C5470) }, Style.Rowdy,
            [.. Bandana, .. Hood, .. Artifacts.Bat]) with { Build = Lean, Size = 1.08f },
        Thug("ENE002 punk", Street with { Skin = C(0xE8B48C), Hair = C(0xF0508C), Main = C(0xE4DCCB), Second = C(0x7A3448) }, Style.Rowdy,
            [.. HairStyles.Mohawk, .. Bandana, .. Props.Bat]),
        Thug("ENE002 locks", Street with { Skin = C(0x6E4030), Hair = C(0x3A2430), Main = C(0xD8643C), Second = C(0x3E6E70), Trim = C(0xA6CC3A) }, Style.Rowdy,
            [.. HairStyles.Dreadlocks, .. Bandana, .. Keepsakes.Headphones, .. Props.Pipe]) with { Build = Lean with { Shoulders = 1 } },
        Thug("ENE002 small", Street with { Skin = C(0xC98D66), Hair = C(0xF4D860), Main = C(0x8C9CB8), Second = C(0x8A5632) }, Style.Rowdy,
            [.. HairStyles.FlatTop, .. Bandana, .. Props.Bat]) with { Build = Build.Man with { Tall = .88f, Legs = .92f, Limbs = 1.18f, Shoulders = 1.16f, Waist = 1.2f } },
    ];

    /// <summary>
    /// Variants of ENE002_Shield, which keep its Shielded style, its pipe and its riot shield. They
    /// have beards and no bandana, so Thug leaves their faces unmasked. The text after the space
    /// belongs to the name: Find("ENE002_Shield lean") gets the second entry, while an unlisted
    /// "ENE002_Shield tall" is cut from 18 characters down to 13 and ends at ENE002_Shield.
    /// </summary>
    static FigureLook[] Workers =>
    [
        Thug("ENE002_Shield stout", Street with { Skin = C(0x8F5636), Main = C(0xC8642E), Second = C(0x4A4468), Trim = C(0xF4EEE2) }, Style.Shielded,
            [.. FullBeard, .. HairStyles.Buzz, .. HardHat, .. Props.Pipe, .. Props.RiotShield]) with { Build = Stout },
        Thug("ENE002_Shield lean", Street with { Skin = C(0xF0C4A0), Hair = C(0xC46A30), Main = C(0x3E8C7A), Second = C(0x6A5470), Trim = C(0xE8523C) }, Style.Shielded,
            [.. Handlebar, .. HairStyles.Bob, .. HardHat, .. Shades, .. Props.Pipe, .. Props.RiotShield]) with { Build = Lean, Size = 1.07f },
    ];

    /// <summary>
    /// ENE002 must stay in this list, because Find returns it when no known id fits and would throw
    /// without it. The boss does not go through Thug and so has no hoodie. His coat is made of
    /// pieces over bare skin: two Main patches on the torso leave the chest open from .1 to .7 at
    /// height .5, and a Main band on the arms forms the sleeves, since Sleeves is 0. His hands are
    /// bare, and the gold on the knuckles is a patch in Trim. BigThug gets an empty list for
    /// ENE004, which adds nothing to its fixed pieces.
    /// </summary>
    static FigureLook[] Thugs =>
    [
        Thug("ENE002", Street, Style.Rowdy, [.. HairStyles.Buzz, .. Bandana, .. Beanie, .. Props.Bat]) with { Others = Gang },
        Thug("ENE002_Shield", Street with { Main = C(0x5A5078), Second = C(0x51688C), Trim = C(0xF2C53A) }, Style.Shielded,
            [.. Moustache, .. HairStyles.Buzz, .. HardHat, .. Props.Pipe, .. Props.RiotShield]) with { Others = Workers },
        Thug("ENE002_R", Street with { Main = C(0xC23A3A), Trim = C(0x8E2238), Third = C(0x2E2740) }, Style.Rowdy,
            [.. HairStyles.Undercut, .. Bandana, .. Props.Pipe]) with { Build = Lean },
        Thug("ENE002_ThugPipe", Street with { Main = C(0x4A6A9C), Trim = C(0x5CB8A8), Third = C(0x3A3458) }, Style.Smash,
            [.. HairStyles.Bob, .. Bandana, .. Backwards, .. Props.Pipe])
            with { Build = Stout },
        Thug("ENE002_ThugTraffic", Street with { Main = C(0xE8782E), Trim = C(0xF2D23A) }, Style.Smash, [.. HairStyles.Spiky, .. Props.StopSign]),

        // The boss has golden knuckles and a coat with a fur collar.
        new("ENE002_BossT")
        {
            Style = Style.Boss, Size = 1.1f, Build = Build.Giant with { Tall = 1.08f, Shoulders = 1.36f, Waist = 1.24f, Limbs = 1.22f, Belly = 8 },
            Palette = Colours(0xC98D66, 0x2A1F33, 0x9C2A44, 0x352B48, 0xE8D2B0, 0xFFC83A, 0x352B48, 0x2B2338),
            Face = new() { Jaw = 1.14f, Brow = 1.5f },
            Costume = new()
            {
                Top = Skin, Sleeves = 0, Boots = 2, Polished = true, Hands = HandWear.Bare,
                Pieces =
                [
                    new Tail(Behind, Main, -.5f, .7f, -50, 138, 84, 70) { Bow = -8, Swing = .7f }, new Tail(Behind, Main, .5f, .74f, 12, 134, 70, 50) { Swing = .7f },
                    .. HairStyles.Slick,
                    new Patch(Head, Hair, -14, 18, -14, 18, 4, 30, 12, 26, 28, 24, 42, 26, 46, 18, 46, 18, 46, 42, 32, 62, 8, 60, -14, 44) { Depth = 5 },
                    new Mark(Head, Third, 14, 33, 26, 30, 38, 32, 28, 38), new Seam(Head, Trim, 4, 20, 34, 30, 34),
                    new Seam(Head, Red, 2.8f, 2, -20, 6, 0, 4, 18) { Tone = -.4f, Free = true },
                    new Seam(Torso, Skin, 3.2f, -.1f, .36f, .3f, .42f, .8f, .36f) { Tone = -.7f }, new Seam(Torso, Skin, 3, .34f, .42f, .34f, .72f) { Tone = -.7f },
                    new Patch(Torso, Main, -.4f, -.05f, -.4f, -.05f, -.06f, -.02f, .1f, .5f, .06f, 1.08f, .06f, 1.08f, -1.08f, 1.08f, -1.08f, 1.08f, -1.06f, .3f, -1.1f, .06f) { Depth = 10 },
                    new Patch(Torso, Main, .96f, -.02f, .96f, -.02f, .78f, .1f, .7f, .5f, .74f, 1.08f, .74f, 1.08f, 1.1f, 1.06f, 1.1f, 1.06f, 1.06f, .4f) { Depth = 5 },
                    new Seam(Torso, Trim, 7, 0, .0f, .2f, .34f, .4f, .42f, .6f, .34f, .76f, .02f),
                    new Patch(Torso, Trim, .3f, .36f, .5f, .36f, .54f, .52f, .4f, .6f, .26f, .52f) { Depth = 4 },
                    new Patch(Torso, Black, -1.04f, .86f, -1.04f, .86f, 0, .92f, 1.04f, .86f, 1.04f, .86f, 1.04f, .98f, 1.04f, .98f, 0, 1.05f, -1.04f, .98f, -1.04f, .98f) { Depth = 3 },
                    new Patch(Torso, Trim, .22f, .86f, .22f, .86f, .52f, .86f, .52f, .86f, .52f, 1.04f, .52f, 1.04f, .22f, 1.04f, .22f, 1.04f) { Depth = 4 },
                    new Patch(Front, Third, -1.12f, .1f, -1.2f, -.06f, -.9f, -.14f, -.6f, -.2f, -.3f, -.12f, -.06f, -.1f, .1f, .06f, .1f, .2f, .0f, .32f, -.16f, .26f, -.3f, .14f, -.5f, .18f, -.8f, .12f, -.96f, .2f) { Depth = 7 },
                    new Patch(Front, Third, 1.16f, .06f, 1.06f, -.08f, .86f, -.08f, .74f, .04f, .68f, .2f, .74f, .32f, .88f, .28f, 1.02f, .2f) { Depth = 5 },
                    new Band(Arms, Main, -.04f, 1.76f, 1.24f, .2f) { Depth = 9 }, new Band(Arms, Third, 1.66f, 1.84f, 1.9f) { Depth = 6 },
                    new Patch(Knuckles, Trim, 28, -20, 42, -16, 44, 0, 40, 17, 28, 20, 30, 0) { Depth = 4 },
                ],
            },
        },

        BigThug("ENE004", 0xE6DFD2, 0x4C5A86, 1.16f, []),
    ];

    // A big thug, whose shirt is too small.
    static FigureLook BigThug(string id, uint shirt, uint trousers, float size, Piece[] more) => new(id)
    {
        Style = Style.Heavy,
        Size = size,
        Build = Build.Giant with { Tall = 1.1f, Legs = .84f, Shoulders = 1.5f, Waist = 1.85f, Hips = 1.5f, Belly = 34, Limbs = 1.56f, Arms = 1.2f, Head = .86f,
            Hands = 1.42f, Feet = 1.3f, Hunch = 16 },
        Palette = Colours(0xD79C78, 0x3A2430, shirt, trousers, 0xB23A3A, 0xE0B13A, 0x4A3A44, 0x3A2E3C),
        Face = new() { Jaw = 1.2f, Brow = 1.7f },
        Costume = new()
        {
            Top = Skin,
            Boots = 1.6f,
            Baggy = 0,
            Hands = HandWear.Wrapped,
            Pieces =
            [
                .. more, .. HairStyles.Mohawk,
                new Patch(Head, Hair, -12, 22, -12, 22, 2, 44, 12, 38, 12, 38, 22, 44, 34, 40, 34, 40, 42, 44, 47, 26, 47, 26, 46, 50, 30, 66, 6, 62, -10, 46) { Depth = 5 },
                new Patch(Head, Trim, 31, 17, 37, 17, 38, 25, 31, 25) { Depth = 0 },
                // The vest ends above the belly.
                new Patch(Torso, Main, -.66f, .0f, -.66f, .0f, -.3f, .0f, -.1f, .18f, .3f, .24f, .66f, .16f, .74f, .0f, .74f, .0f, .94f, .04f, .94f, .04f, 1.06f, .4f, 1.05f, .66f, 1.05f, .66f, .2f, .76f, -1.05f, .66f, -1.05f, .66f, -1.05f, .3f) { Depth = 13 },
                new Mark(Torso, Main, -.2f, .5f, .1f, .44f, .3f, .56f, .0f, .66f) { Tone = -.35f },
                new Seam(Torso, Main, 2.8f, -1, .5f, -.6f, .54f, -.4f, .5f) { Tone = -.8f },
                new Seam(Torso, Skin, 4, .34f, .84f, .38f, .86f) { Tone = -1 }, new Seam(Torso, Skin, 3, -.6f, .8f, 0, .88f, .5f, .82f) { Tone = -.5f },
                new Patch(Torso, Third, -1.04f, .9f, -1.04f, .9f, 0, 1, 1.04f, .9f, 1.04f, .9f, 1.02f, 1.02f, 1.02f, 1.02f, 0, 1.12f, -1.02f, 1.02f, -1.02f, 1.02f) { Depth = 4 },
                new Patch(Torso, Metal, .2f, .94f, .2f, .94f, .48f, .92f, .48f, .92f, .48f, 1.1f, .48f, 1.1f, .2f, 1.1f, .2f, 1.1f) { Depth = 5 },
                new Seam(Arms, Hair, 5, -.5f, .3f, .4f, .36f, .2f, .56f, -.4f, .6f) { Tone = .12f },
                new Seam(Arms, Hair, 5, -.6f, .5f, .1f, .44f, .6f, .6f) { Tone = .12f },
                new Band(Arms, Third, 1.5f, 1.9f, 1.14f), new Seam(Arms, Metal, 6, -1.2f, 1.56f, 0, 1.64f, 1.2f, 1.58f),
                new Seam(Arms, Metal, 6, -1.2f, 1.76f, 0, 1.84f, 1.2f, 1.78f),
            ],
        },
    };
}
