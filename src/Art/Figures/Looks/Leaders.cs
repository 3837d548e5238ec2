/*
 * Changes the look of an ordinary enemy so that it reads as a leader. Make searches Own for the
 * enemy's exact name and applies the change found there, or else falls back to Robed with a dark
 * red cape and a crown. Robed puts the cloak before the enemy's pieces and the extras after them,
 * so the extras lie on top. Use it once per look: the result has a new name, which Own does not
 * contain, so a second call would add another cloak and a crown.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.Dye;
using static Dorvane.Art.Figures.Wardrobe.Place;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Turns an enemy into a leader who stands out from the others: with a cloak, a crown or a chain, and colours that no other enemy has.</summary>
static class Leaders
{
    /// <summary>
    /// The cloak is dyed with Cape, a colour that Robed sets, so it should only be added there. In
    /// the chain, the black and the gold seam follow the same points with sizes 11 and 7; black
    /// comes first and remains visible as a rim around the gold.
    /// </summary>
    static readonly Piece[]
        Cloak =
        [
            new Tail(Behind, Cape, -.3f, 0, -112, 226, 96, 176) { Notched = true, Bow = 18, Swing = 1.1f },
            new Seam(Behind, Cape, 3.4f, -1.2f, .5f, -2, 1.1f, -2.5f, 1.9f) { Tone = -.8f },
            new Seam(Behind, Cape, 3.4f, -.9f, .8f, -1.3f, 1.4f, -1.5f, 2.1f) { Tone = -.8f },
        ],
        // Fits on any hair.
        Crown =
        [
            new Patch(Head, Gold, -42, -44, -42, -44, -56, -102, -56, -102, -30, -78, -30, -78, -10, -116, -10, -116,
                12, -80, 12, -80, 44, -104, 44, -104, 48, -46, 48, -46, 4, -56) { Depth = 9 },
            new Seam(Head, Gold, 3.4f, -45, -58, 4, -70, 49, -60) { Tone = -.9f }, new Mark(Head, Red, -8, -82, 2, -92, 10, -80, 0, -70),
            new Mark(Head, White, -6, -82, 0, -88, 3, -82, -2, -78),
        ],
        Fur =
        [
            new Patch(Front, White, -1.14f, .12f, -1.2f, -.04f, -.92f, -.14f, -.6f, -.2f, -.3f, -.13f, -.06f, -.1f, .1f, .06f, .08f, .2f,
                -.04f, .3f, -.2f, .24f, -.36f, .14f, -.56f, .2f, -.8f, .14f, -.98f, .22f) { Depth = 7 },
            new Mark(Front, Black, -.9f, 0, -.84f, -.03f, -.8f, .08f, -.88f, .08f), new Mark(Front, Black, -.56f, -.04f, -.5f, -.07f, -.46f, .05f, -.54f, .05f),
            new Mark(Front, Black, -.18f, .06f, -.12f, .04f, -.08f, .15f, -.16f, .15f),
            new Patch(Front, White, 1.16f, .06f, 1.06f, -.08f, .86f, -.08f, .74f, .04f, .68f, .2f, .74f, .3f, .88f, .26f, 1.02f, .18f) { Depth = 5 },
        ],
        // A heavy chain.
        Chain = [new Seam(Front, Black, 11, -.06f, .02f, .12f, .36f, .4f, .46f, .62f, .36f, .78f, .02f) { Free = true },
            new Seam(Front, Gold, 7, -.06f, .02f, .12f, .36f, .4f, .46f, .62f, .36f, .78f, .02f) { Free = true },
            new Patch(Front, Gold, .24f, .44f, .4f, .4f, .56f, .44f, .56f, .6f, .4f, .68f, .24f, .6f) { Depth = 4 }];

    /// <summary>
    /// Keys must equal the name of the look, including case and spaces. ENE001S and ENE014 do not
    /// go through Robed, so they get no cloak and stand out by size or colours alone. An empty list
    /// of extras leaves just the cloak. Colours that an entry does not name stay those of the
    /// enemy.
    /// </summary>
    static readonly Dictionary<string, Func<FigureLook, FigureLook>> Own = new()
    {
        ["ENE001S"] = look => look with
        {
            Size = 1.62f,
            Palette = look.Palette with { Main = C(0x2B2440), Second = C(0xB8443C), Trim = C(0xFFC83A), Eyes = C(0xFF2E2E) },
        },
        ["ENE002_BossT"] = look => Robed(look, 0xC8963C, Crown, look.Palette with { Main = C(0x2E2444), Third = C(0xFAF2E2) }),
        ["ENE002_DEM"] = look => Robed(look, 0x9C1C3C, Chain),
        ["ENE003_Bottle"] = look => Robed(look, 0x9C1C3C, [.. Crown, .. Chain]),
        ["ENE003_Madam"] = look => Robed(look, 0x3C1C5C, Crown, look.Palette with { Main = C(0xB01C48), Trim = C(0xFFD86A) }),
        ["ENE004"] = look => Robed(look, 0xB02438, [.. Crown, .. Fur], look.Palette with { Hair = C(0xC8442C), Main = C(0xF0B23C), Second = C(0x3A2E54) }),
        ["ENE003_RZG_R"] = look => Robed(look, 0x2B2540, [], look.Palette with { Hair = C(0xF4F0FF), Trim = C(0xFFC83A) }),
        ["ENE003_R_RCMD"] = look => Robed(look, 0xC8323C, Chain, look.Palette with { Main = C(0xF0EAF6), Trim = C(0xD82C3C) }),
        ["ENE006 Senior Gangster"] = look => Robed(look, 0xB01C38, Chain,
            look.Palette with { Main = C(0xF6EEE2), Second = C(0xE4D8D2), Third = C(0xC8B8BC), Trim = C(0xE8A82C), Hair = C(0xE8E2EE) }),
        ["ENE009 Yakuza Man"] = look => Robed(look, 0x1C3C8C, [],
            look.Palette with { Hair = C(0xF4F2FF), Main = C(0xB8283C), Trim = C(0xFFC83A), Second = C(0xECE8F4), Boots = C(0xECE8F4) }),
        ["ENE011"] = look => Robed(look, 0xE8542C, Chain),
        ["ENE011_BadCop"] = look => Robed(look, 0xB81C34, Chain, look.Palette with { Main = C(0x2E2A48), Second = C(0x221E38) }),
        ["ENE014"] = look => look with { Palette = look.Palette with { Main = C(0x1E6C50), Second = C(0xE8C25A), Trim = C(0xFF4A2E), Eyes = C(0xFF2E2E) } },
        ["ENE015"] = look => Robed(look, 0x5C2C9C, [], look.Palette with { Main = C(0x2E2444), Second = C(0xF2B62E), Trim = C(0xFFE08A) }),
    };

    /// <summary>
    /// The lookup uses the old name, and the suffix is added afterwards: "ENE011" becomes "ENE011
    /// leader". In Robed the cape colour is set last, so it wins over a Cape in the given palette.
    /// </summary>
    public static FigureLook Make(FigureLook look) =>
        (Own.TryGetValue(look.Name, out var own) ? own(look) : Robed(look, 0x9C1C3C, Crown)) with { Name = look.Name + " leader" };

    /// <param name="palette">Replaces the usual colours.</param>
    static FigureLook Robed(FigureLook look, uint cape, Piece[] more, Palette? palette = null) =>
        look with { Pieces = [.. Cloak, .. look.Pieces, .. more], Palette = (palette ?? look.Palette) with { Cape = C(cape) } };

    /// <summary>
    /// Uses the same conversion as the fighters' colour tables, so numbers can be moved between
    /// them.
    /// </summary>
    static SkiaSharp.SKColor C(uint rgb) => Tones.Of(rgb);
}
