using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.People;
using Dorvane.Art.Figures.Wardrobe;
using static Dorvane.Art.Figures.Wardrobe.FaceWear;
using static Dorvane.Art.Figures.Wardrobe.HairStyles;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Gives each recruit its own hair, clothes and colours, so that two of a class look like different people from afar.</summary>
static class Recruits
{
    /// <summary>The founders and everybody in the story have lower numbers. Players know their faces, so they stay as they are.</summary>
    public const int First = 5000;

    /// <summary>Hair that fits under a hat, and hair that needs none.</summary>
    static readonly Piece[][]
        MensFlat = [Buzz, Slick, Bob, Receding, Dreadlocks, Ponytail], WomensFlat = [Bob, Long, Plaits, Ponytail, Dreadlocks, Pixie],
        MensWild = [Pompadour, Dreadlocks, Bowl, Undercut, Crest, Receding, Spiky, Afro, Topknot, Curls, Mane, FlatTop, Bald, Swept],
        WomensWild = [SpaceBuns, Plaits, Mane, Pixie, Veil, Undercut, TwinTails, Afro, Curls, Bowl, Dreadlocks, Ponytail, Crest, Long, Topknot];

    static readonly Piece[][]
        MensFaces = [[], [], Handlebar, LongBeard, Whiskers, Moustache, RoundGlasses, ThickGlasses, Tinted, Scar, Stripes, [.. LongBeard, .. RoundGlasses]],
        WomensFaces = [[], [], Beauty, RoundGlasses, ThickGlasses, Tinted, Scar, Stripes];

    /// <summary>Colours that belong together and stand off the night: main, second, third, trim, gloves and boots.</summary>
    static readonly uint[][] Colours =
    [
        [0xE5443A, 0xF1E4CC, 0x2F4180, 0xFFCB3D, 0xF4EAD6, 0x8E3040], [0x2E7FE0, 0x4E5E92, 0xFAF2E2, 0xFF8A3A, 0xF4EAD6, 0xFF8A3A],
        [0x45C9A0, 0x4A5688, 0xFFF4DC, 0xFF6B5E, 0xFFF4DC, 0xF7F0FF], [0xF0B02C, 0x64749C, 0x7A2F3C, 0x2FA8A0, 0xF4EAD6, 0x7A4A2C],
        [0xF0709C, 0x6A58A4, 0xFFF4E6, 0x45D9C4, 0xFFF4E6, 0xFFF4E6], [0x5C8AC8, 0xE4D2B0, 0xF6E8D0, 0xE8523C, 0xE4D2B0, 0x8A5632],
        [0x3E9C5A, 0xD0AC78, 0xFAF2E2, 0xFFB02E, 0xE9DCC4, 0x6E4630], [0xF2E6CE, 0xA0503E, 0x3E6E8C, 0xE8523C, 0xA0503E, 0x5A3448],
        [0x9A6CE8, 0xE6DCF4, 0x3A2C5E, 0xFFD23D, 0xF5F1FF, 0xFFC83D], [0xF5822E, 0x3C64A0, 0xFFF0D8, 0x56D6C9, 0xFFF0D8, 0xF7F0FF],
        [0xBFE3F0, 0x4C6AA8, 0x2E4674, 0xFF5C7A, 0xF5F1FF, 0xFF5C7A], [0xB8324E, 0xA89CB4, 0xF6E6D8, 0xF0B83C, 0xF6E6D8, 0x4A2C40],
        [0xA6CC3A, 0x5C5A8C, 0xFAF2E2, 0xE84A8C, 0xFAF2E2, 0xFAF2E2], [0x8C9CB8, 0x6E5060, 0xFFDE8A, 0xF04A4F, 0xFFDE8A, 0x3E3858],
        [0xD8A868, 0x3E7078, 0xFFF6E4, 0xA03C5C, 0xFFF6E4, 0x6A4432], [0x22B4C8, 0xF4D8A0, 0x34406E, 0xFFF0D0, 0xF4D8A0, 0x34406E],
    ];

    static readonly Func<Face, Face>[] Characters =
    [
        face => face,
        // Friendly, with a snub nose.
        face => face with { Gentle = .9f, Nose = .4f, Eyes = 1.16f, Brow = .8f, Freckled = true },
        // A hawk.
        face => face with { Nose = 1.6f, Eyes = .8f, Brow = .7f, Chin = 1.08f, Jaw = .86f },
        // Half asleep.
        face => face with { Sleepy = .75f, Gentle = .5f, Brow = .9f, Chin = 1.08f, Jaw = .94f },
        // Square and grim.
        face => face with { Jaw = 1.2f, Chin = .94f, Brow = 2, Eyes = .8f, Nose = 1.15f },
        // Old.
        face => face with { Lined = true, Gentle = .6f, Sleepy = .35f, Brow = 1.6f, Nose = 1.3f, Jaw = 1.05f },
        // Wide awake.
        face => face with { Eyes = 1.32f, Gentle = .7f, Brow = .6f, Chin = .88f, Jaw = .92f, Nose = .6f },
        // Round cheeks and a potato of a nose.
        face => face with { Jaw = 1.22f, Chin = .88f, Nose = 1.3f, Gentle = .4f, Eyes = .92f },
        // Long and narrow.
        face => face with { Chin = 1.18f, Jaw = .84f, Brow = .6f, Sleepy = .4f, Nose = .95f },
    ];

    static readonly Piece[][] WomensOrnaments = [Hats.Bow, Hats.Flower, Keepsakes.CatEars];

    static readonly Posture[] Postures =
    [
        new(), new(Mood: Mood.Smirk), new(Mood: Mood.Firm),
        // Upright, with the chest out.
        new(Lean: -9, Curl: -5, Crouch: -12, Head: -3, Wide: -8), new(Lean: -8, Curl: -3, Crouch: -8, Hands: 10, Mood: Mood.Smirk),
        // Low and bent.
        new(Lean: 8, Curl: 8, Crouch: 12, Head: -6, Wide: 10), new(Lean: 5, Curl: 8, Crouch: 4, Head: 2, Hands: 8),
        new(Crouch: 16, Wide: 20, Mood: Mood.Grit), new(Crouch: -8, Wide: -16, Hands: -8, Mood: Mood.Laugh),
    ];

    /// <param name="look">The same fighter in the clothes of its class.</param>
    /// <param name="roll">Draws a number below the given one.</param>
    public static FigureLook Make(FigureLook look, ClassLook kind, Piece[] beard, Piece[] keepsake, Func<int, int> roll)
    {
        var woman = look.Face.Female;
        var isCovered = roll(100) < kind.Hatted;
        var hat = Pick(isCovered ? kind.Hats : woman ? [.. kind.Ornaments, .. WomensOrnaments] : kind.Ornaments);
        var hair = Pick((woman, isCovered) switch { (true, true) => WomensFlat, (true, false) => WomensWild, (false, true) => MensFlat, _ => MensWild });
        var face = Pick(woman ? WomensFaces : MensFaces);
        // A skirt besides, for women of every class.
        var outfit = Pick(woman ? [.. kind.Outfits, Outfits.Skirt] : kind.Outfits);
        var colours = Pick(Colours);
        var character = Pick(Characters);
        var posture = Pick(Postures);
        // The hat hides the strands and the shine.
        if (isCovered) hair = [.. hair.Where(static piece => piece is Patch or Tail)];
        // Nobody wears two things on the head, or in the face.
        if (hat.Length > 0) keepsake = [.. keepsake.Where(static piece => piece.Place is not (Place.Head or Place.Nape))];
        if (kind.Masked) face = Hats.Mask;
        else if (keepsake.Any(static piece => piece.Place is Place.Head or Place.Face)) face = [];
        var main = Tones.Of(colours[0]);
        return look with
        {
            Hat = hat,
            Posture = posture,
            Style = kind.Style.In(posture),
            Face = character(new() { Female = woman, Masked = kind.Masked }),
            Costume = outfit with
            {
                Hands = kind.Costume.Hands,
                Pieces = [.. beard, .. face, .. hair, .. hat, .. outfit.Pieces, .. kind.Costume.Pieces.Where(IsTool), .. keepsake],
            },
            Palette = look.Palette with
            {
                Main = main,
                // A light mask would look like skin.
                Second = kind.Masked ? Tones.Dark(main, .6f) : Tones.Of(colours[1]),
                Third = Tones.Of(colours[2]),
                Trim = Tones.Of(colours[3]),
                Gloves = Tones.Of(colours[4]),
                Boots = Tones.Of(colours[5]),
            },
        };

        T Pick<T>(T[] choices) => choices[roll(choices.Length)];
    }

    /// <summary>The class fights with it.</summary>
    static bool IsTool(Piece piece) => piece.Place is Place.NearHand or Place.FarHand or Place.Arms or Place.NearArm or Place.FarArm;
}
