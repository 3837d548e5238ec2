/*
 * Builds the looks of the concert hall enemies and the riders as FigureLook records, each
 * combining a style, a build, a palette and a costume made of pieces. Man, Woman and Dressed fill
 * in what the entries share, and an entry then changes single values through a with expression.
 * Stars is a property, so its body runs when Known is first read, after the static fields of the
 * class are filled. Find then looks the results up by name, so a name in this list is also the id
 * that callers ask for.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Enemies from the concert halls, and motorcycle riders.</summary>
static partial class Enemies
{
    /// <summary>
    /// The with expression replaces these four values of Build.Man and does not multiply them; the
    /// rest stay as in Man. The thugs use this build too, so a change here also reshapes "ENE002
    /// hooded", ENE002_R and others.
    /// </summary>
    static readonly Build Lean = Build.Man with { Limbs = .84f, Shoulders = .86f, Waist = .82f, Legs = 1.04f };

    /// <summary>
    /// Size, Others and OwnBurden are left at their defaults, so entries that need them add a with
    /// expression after the call. Setting Face there replaces the whole face, and the brow of 1.2
    /// is lost unless it is given again.
    /// </summary>
    static FigureLook Man(string id, Style style, Build build, Palette palette, Costume costume) =>
        new(id) { Style = style, Build = build, Palette = palette, Costume = costume, Face = new() { Brow = 1.2f } };

    /// <summary>
    /// Takes no build, because Build.Woman is set here. The face carries its own Female flag, so
    /// giving another build through with does not change it.
    /// </summary>
    static FigureLook Woman(string id, Style style, Palette palette, Costume costume) =>
        new(id) { Style = style, Build = Build.Woman, Palette = palette, Costume = costume, Face = new() { Female = true } };

    /// <summary>
    /// Top, Legs and Boots keep the defaults of Costume. ENE006_G therefore adds Top = Third and
    /// Legs = Main to the result, while ENE008 and ENE011 need more changes and write out their
    /// costume in full.
    /// </summary>
    static Costume Dressed(float sleeves, HandWear hands, params Piece[] pieces) => new() { Sleeves = sleeves, Hands = hands, Pieces = pieces };

    /// <summary>
    /// Points are x, y pairs with y growing downwards, so -70 is near the crown. The Trim mark
    /// shares the points 50, 26 and 38, 4 with the patch; move them in both, or the coloured streak
    /// leaves the edge of the hair. In a Seam the first number, here 3, is not a coordinate, and
    /// the pairs start after it.
    /// </summary>
    static readonly Piece[] Fringe =
    [
        new Patch(Head, Hair, -44, 30, -44, 30, -54, -8, -52, -50, -20, -70, 18, -70, 48, -54, 54, -24, 50, 26, 50, 26, 38, 4,
            22, -6, 22, -6, 8, -4, -8, -16, -8, -16, -10, 20, -10, 20, -24, 8) { Depth = 9 },
        new Mark(Head, Trim, 24, -60, 24, -60, 46, -44, 50, 26, 50, 26, 38, 4, 34, -30), new Seam(Head, Hair, 3, 20, -8, 14, -40, -10, -62) { Tone = -.8f },
    ];

    /// <summary>
    /// The three seams are only .005 long, as from 1.66 to 1.665, which makes them studs and not
    /// lines. The two patches are triangles on the near arm, with each corner given twice.
    /// </summary>
    static readonly Piece[] Spikes =
    [
        new Seam(Arms, Metal, 7, -.8f, 1.66f, -.8f, 1.665f), new Seam(Arms, Metal, 7, 0, 1.68f, 0, 1.685f), new Seam(Arms, Metal, 7, .8f, 1.66f, .8f, 1.665f),
        new Patch(NearArm, Metal, -.9f, -.2f, -.9f, -.2f, -1.3f, -.66f, -1.3f, -.66f, -.1f, -.26f, -.1f, -.26f) { Depth = 3 },
        new Patch(NearArm, Metal, -1.4f, .1f, -1.4f, .1f, -2.3f, -.1f, -2.3f, -.1f, -1.2f, -.14f, -1.2f, -.14f) { Depth = 3 },
    ];

    // Riders differ by their helmets.
    static readonly Piece[]
        Stripes = [new Mark(Head, Black, -14, -82, -14, -82, 0, -82, 0, -82, -26, -50, -36, 40, -36, 40, -46, 40, -46, 40, -38, -54),
            new Mark(Head, Black, 10, -82, 10, -82, 20, -82, 20, -82, 0, -50, -8, -20, -8, -20, -16, -20, -16, -20, -10, -54)],
        Crest = [new Patch(Nape, Red, -60, 10, -60, 10, -86, -10, -86, -10, -64, -26, -64, -26, -92, -50, -92, -50, -62, -54, -62, -54, -74, -90, -74, -90, -40, -76,
            -40, -76, -30, -112, -30, -112, -4, -84, -4, -84, 22, -110, 22, -110, 26, -70, 0, -50) { Depth = 7 }],
        Skull = [new Mark(Head, White, -42, -40, -36, -58, -16, -60, -8, -42, -14, -28, -18, -16, -32, -14, -36, -28),
            new Mark(Head, Black, -34, -42, -28, -46, -24, -38, -30, -33), new Mark(Head, Black, -20, -44, -14, -44, -13, -36, -20, -34)];

    /// <summary>
    /// The arguments follow the order of Colours: skin, hair, main, second, third, trim, gloves,
    /// boots, eyes, glow. Emo and Punk stop after the eyes and so get the default glow 0x66F0FF.
    /// Variants such as Crew with another Trim are copies, so the shared palette stays as it is.
    /// </summary>
    static readonly Palette
        Emo = Colours(0xF8DCCB, 0x2A2138, 0x4A4268, 0x84406C, 0xB23BD6, 0xE8508C, 0x2A2138, 0xE8E2F2, 0x8A62D8),
        Crew = Colours(0xC98D66, 0x2A1F33, 0x4E5C84, 0x465078, 0xF2C53A, 0x2B3048, 0x2A2740, 0x2A2740, 0x6A5038, 0xFFE45A),
        Punk = Colours(0xF0C09C, 0x7BE04A, 0x33304A, 0x5A4A7E, 0xFAF2E2, 0xE8412F, 0x2A2740, 0x8E2238, 0x53B06A),
        Road = Colours(0xD9A27C, 0x5A3A2A, 0x5E4C54, 0x4E5C8C, 0xFAF2E2, 0xE8782E, 0x2B2430, 0x2B2430, 0x6A5038, 0x5AD8F0);

    /// <summary>
    /// Names must be unique among all families, since ToDictionary throws on a duplicate and the
    /// Lazy keeps that exception for later lookups. The codes at the end must follow the order of
    /// Fighters.Classes: "DUL" has index 2 and becomes Fighters.Make(3, 902), the Duelist. ClassId
    /// is then set to 0, so FaceCuts uses its first entry, and such a look cannot go through
    /// Equipped.Make, which subtracts 1 to find the class.
    /// </summary>
    static FigureLook[] Stars =>
    [
        Man("ENE005", Style.Thrower, Lean, Emo, Dressed(1.9f, HandWear.Wrapped, [.. Fringe, .. Gear.StripedSleeves])) with { OwnBurden = Burdens.Speaker },
        Woman("ENE005_G", Style.Sass, Emo, Dressed(1.9f, HandWear.Wrapped, [.. HairStyles.SpaceBuns, .. Gear.StripedSleeves, .. Clothes.Skirt, .. Props.Microphone])),
        Man("ENE006", Style.Shielded, Build.Man with { Shoulders = 1.2f, Limbs = 1.16f, Waist = 1.14f }, Crew,
            Dressed(.8f, HandWear.Gloved, [.. HairStyles.Buzz, .. Gear.Vest, .. Gear.Cap, .. Props.Baton])),
        Woman("ENE006_G", Style.Thug, Crew with { Trim = C(0xE8782E) },
            Dressed(.8f, HandWear.Gloved, [.. HairStyles.Ponytail, .. Clothes.Dungarees, .. Hats.Backwards, .. Props.Pipe]) with { Top = Third, Legs = Main }),
        Man("ENE007", Style.Thug, Build.Man, Punk, Dressed(0, HandWear.Wrapped, [.. HairStyles.Mohawk, .. Gear.Vest, .. Spikes, .. Props.Guitar])) with { OwnBurden = Burdens.Speaker },
        Woman("ENE007_G", Style.Sass, Punk with { Hair = C(0xF0508C) },
            Dressed(0, HandWear.Wrapped, [.. HairStyles.Crest, .. Jacket, .. Spikes, .. Props.NailBat])) with { OwnBurden = Burdens.Speaker },

        // The singer.
        Woman("ENE008", Style.Dance, Colours(0xF8D0B0, 0xFFE08A, 0xF0508C, 0xFFF4FA, 0xFFFFFF, 0x66E0F0, 0xFFFFFF, 0xFFC83A, 0xF0508C), new()
        {
            Hands = HandWear.Gloved, Boots = 1.1f, Trousers = .3f, Legs = Main,
            Pieces =
            [
                new Tail(Behind, Trim, -.5f, .7f, -78, 96, 70, 50) { Notched = true, Swing = 1.8f }, .. HairStyles.Long,
                new Mark(Torso, Second, .36f, .1f, .44f, .26f, .66f, .28f, .5f, .4f, .56f, .58f, .36f, .48f, .16f, .58f, .22f, .4f, .06f, .28f, .28f, .26f),
                new Patch(Torso, Trim, -1.04f, .7f, -1.04f, .7f, 0, .76f, 1.04f, .7f, 1.04f, .7f, 1.2f, 1.12f,
                    .7f, 1.24f, .3f, 1.12f, -.2f, 1.26f, -.7f, 1.14f, -1.2f, 1.16f) { Depth = 8 },
                new Patch(Head, Trim, -10, -62, -10, -62, -6, -86, 4, -70, 14, -92, 22, -70, 34, -82, 34, -58, 34, -58) { Depth = 4 }, .. Props.Microphone,
            ],
        }) with { Size = 1.06f },
        Man("ENE009", Style.Wall, Build.Man with { Shoulders = 1.16f, Tall = 1.06f },
            Colours(0xF8DCCB, 0xFAF6FF, 0xEDE8F6, 0xDAD2EA, 0x2B2540, 0xE23B4E, 0xFAF6FF, 0xFAF6FF, 0x66A0F0),
            Dressed(1.9f, HandWear.Gloved, [.. HairStyles.Swept, .. Gear.Coat])) with { Size = 1.06f },
        Man("ENE010", Style.Box, Build.Man with { Shoulders = 1.16f, Tall = 1.06f },
            Colours(0x8F5636, 0x1F1830, 0x35304A, 0x2B2640, 0xFAF6FF, 0xE23B4E, 0x2B2540, 0x2B2540, 0xE09A32),
            Dressed(1.9f, HandWear.Gloved, [.. HairStyles.FlatTop, .. Gear.Coat])) with { Size = 1.06f },
        Man("ENE011", Style.Smash, Build.Giant with { Tall = 1.14f, Limbs = 1.1f, Shoulders = 1.3f, Waist = 1 },
            Colours(0xE05A4A, 0x2A1F33, 0x3A2440, 0x2B2036, 0x2B2036, 0xFFC83A, 0x2B2036, 0x2B2036, 0xFFE45A), new()
            {
                Top = Skin, Boots = 1.3f, Hands = HandWear.Wrapped,
                Pieces = [new Tail(Behind, Main, -.4f, .0f, -88, 190, 70, 110) { Notched = true, Swing = 1.6f }, .. HairStyles.Long, .. Gear.Horns,
                    new Seam(Torso, Skin, 3.4f, -.7f, .36f, 0, .46f, .9f, .36f) { Tone = -.75f },
                    new Seam(Torso, Skin, 3, .36f, .44f, .34f, .8f) { Tone = -.75f }, .. Spikes, .. Props.Guitar],
            }) with { Size = 1.16f },

        Man("ENE012", Style.Thug, Build.Man with { Shoulders = 1.12f, Limbs = 1.08f }, Road,
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Vest, .. Gear.Helmet, .. Stripes, .. Props.Pipe])),
        Man("ENE012_Chain", Style.Thrower, Build.Man with { Shoulders = 1.12f, Limbs = 1.08f }, Road with { Trim = C(0x3FA0D8) },
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Vest, .. Crest, .. Gear.Helmet, .. Props.Chain])),
        Man("ENE013", Style.Smash, Build.Giant with { Shoulders = 1.3f }, Road with { Main = C(0x2E2A42), Trim = C(0xD8372F) },
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Vest, .. Gear.Helmet, .. Keepsakes.Horns, .. Spikes, .. Props.Chainsaw])),
        Man("ENE013_SG", Style.Show, Build.Giant with { Shoulders = 1.24f },
            Road with { Main = C(0x2E2A42), Trim = C(0x4A4662), Glow = C(0xFF5A3A) },
            Dressed(1.9f, HandWear.Gloved, [.. Gear.Coat, .. Gear.Helmet, .. Skull, .. Props.Shotgun])),
        .. new[] { "ARD", "BDG", "DUL", "STK", "ACB", "TST", "DTY", "BRL" }
            .Select((code, i) => Fighters.Make(i + 1, 900 + i) with { Name = "ENE_FT_" + code, ClassId = 0 }),
    ];
}
