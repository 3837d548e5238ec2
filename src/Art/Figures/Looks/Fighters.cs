/*
 * Builds a fighter's look from a class id and a seed. Make rolls its way through the lists of the
 * class and the shared tables below, lets Dress join head pieces, costume and palette, and then
 * adjusts build, face and hue. All rolls advance one local counter, so the same class and seed
 * repeat the same fighter, and both the order of the picks and the length of the tables are part
 * of the result. Seeds from Recruits.First on are finished by Recruits.Make instead.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.People;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Creates individual looks for fighters of the eight classes.</summary>
static partial class Fighters
{
    static readonly uint[] Skins = [0xF6C5A0, 0xEDB083, 0xD99868, 0xB87748, 0x8F5636, 0x6E4030];
    /// <summary>
    /// Repeated colours are weights: 0x2B2140 has two of the 13 places. Tops removes the repeats,
    /// because there each colour should count once.
    /// </summary>
    static readonly uint[] Hairs = [0x2B2140, 0x2B2140, 0x4A2C2E, 0x7A3E26, 0x7A3E26, 0xC46A30, 0xF0B23C, 0xF0B23C, 0xD9473B, 0xE9E4F2, 0x3FB8C9, 0xE85C9C, 0x7A4BD1];
    static readonly uint[] Eyes = [0x4A9AE0, 0x53B06A, 0xA86A3A, 0x8A62D8, 0xE09A32];

    /// <summary>
    /// Hue rotations of an outfit, so that a class has more than three sets of colours. The seeds of the four starting fighters give a 0,
    /// because these faces of the game keep the original colours.
    /// </summary>
    static readonly float[] Turns = [0, 45, 110, 160, 0, 210, 0, 310];

    /// <summary>Variations of the class's build. The first one leaves it unchanged.</summary>
    static readonly Func<Build, Build>[] Builds =
    [
        build => build,
        // Long and thin.
        build => build with
        {
            Tall = build.Tall * 1.09f,
            Legs = build.Legs * 1.07f,
            Limbs = build.Limbs * .86f,
            Shoulders = build.Shoulders * .92f,
            Waist = build.Waist * .9f,
            Head = build.Head * .95f,
        },
        // Small and young.
        build => build with { Tall = build.Tall * .87f, Limbs = build.Limbs * .94f, Shoulders = build.Shoulders * .92f, Head = build.Head * 1.08f },
        // Wide.
        build => build with
        {
            Shoulders = build.Shoulders * 1.2f, Limbs = build.Limbs * 1.18f, Arms = build.Arms * 1.04f, Waist = build.Waist * 1.06f, Head = build.Head * .95f,
        },
        // Heavy.
        build => build with
        {
            Tall = build.Tall * .95f,
            Waist = build.Waist * 1.34f,
            Hips = build.Hips * 1.16f,
            Belly = build.Belly + 15,
            Limbs = build.Limbs * 1.12f,
            Legs = build.Legs * .95f,
        },
        // Strong on short legs.
        build => build with
        {
            Legs = build.Legs * .86f, Arms = build.Arms * 1.08f, Shoulders = build.Shoulders * 1.1f, Limbs = build.Limbs * 1.06f, Hunch = build.Hunch + 6,
        },
    ];

    /// <summary>
    /// Unlike Builds, which scales the class's own numbers, these set fixed values, and what an
    /// entry does not name stays as it was.
    /// </summary>
    static readonly Func<Face, Face>[] Features =
    [
        face => face,
        face => face with { Chin = 1.12f, Nose = 1.05f, Brow = 1.4f },
        face => face with { Eyes = 1.22f, Freckled = true, Chin = .93f, Nose = .5f },
        face => face with { Eyes = .78f, Jaw = .9f, Brow = .8f, Chin = 1.06f },
        face => face with { Lined = true, Jaw = 1.08f, Brow = 1.5f, Nose = 1 },
        face => face with { Jaw = 1.14f, Brow = 1.7f, Eyes = .88f, Chin = .96f },
        face => face with { Nose = 1.2f, Eyes = 1.08f, Chin = .95f },
    ];

    public static FigureLook Make(int classId, int seed)
    {
        var kind = Classes[classId - 1];
        // With class ids from 1 to 8, the factor 31 keeps classes of neighbouring seeds apart:
        // seed 2 of class 5 starts at 67, seed 3 of class 1 at 94.
        var dice = (uint)seed * 31 + (uint)classId;
        var woman = Roll(100) < kind.Women;
        var hair = Pick(woman ? kind.WomensHair : kind.MensHair);
        var colours = Pick(kind.Colours);
        var skin = Tones.Of(Pick(Skins));
        var (hairColour, eyes) = (Tones.Of(Pick(Hairs)), Tones.Of(Pick(Eyes)));
        var marks = Pick(Marks);
        // Drawn on the face, under the hair.
        var beard = woman || kind.Masked ? [] : Pick(Beards);
        // Women and masked classes skip the beard roll, so their later picks come one step earlier
        // in the sequence. Changing Women or Masked for a class therefore also changes the turn,
        // build and features of existing fighters.
        var look = Dress($"{kind.Name} {seed}", classId, woman, [.. beard, .. hair, .. marks], new()
        {
            Skin = skin,
            Hair = hairColour,
            Eyes = eyes,
            Main = Tones.Of(colours[0]),
            Second = Tones.Of(colours[1]),
            Third = Tones.Of(colours[2]),
            Trim = Tones.Of(colours[3]),
            Gloves = Tones.Of(colours[4]),
            Boots = Tones.Of(colours[5]),
        });
        // Three of the eight entries are 0, so about three in eight fighters keep the colours of
        // their row.
        var turn = Pick(Turns);
        // New random choices only come after the existing ones, because players know their fighters by hair and colours.
        var build = Pick(Builds);
        var features = Pick(Features);
        var keepsake = Pick(kind.Keepsakes);
        // Soft has to come after the features, since it limits what they set: a woman with the
        // fifth entry gets Nose .8 instead of 1, Brow 1.3 instead of 1.5, and no lines.
        look = look with { Build = build(look.Build), Face = Soft(features(look.Face)), Finery = Roll(Legends.Suits.Length) };
        // Recruits receive the Roll function itself, so their further rolls continue this
        // sequence. They leave before the keepsake is added and the hue is turned; the keepsake is
        // handed over, the turn is not.
        if (seed >= Recruits.First) return Recruits.Make(look, kind, [.. beard, .. marks], keepsake, Roll);
        look = look with { Pieces = [.. look.Pieces, .. keepsake] };
        return turn == 0 ? look : look with
        {
            Palette = look.Palette with
            {
                Main = Tones.Turn(look.Palette.Main, turn),
                Second = Tones.Turn(look.Palette.Second, turn),
                Trim = Tones.Turn(look.Palette.Trim, turn),
            },
        };

        int Roll(int sides)
        {
            // Mixes all bits, so that neighbouring seeds give very different fighters.
            dice += 0x9E3779B9;
            // The sums and products must be allowed to wrap at 32 bits, as the mixing depends on
            // it.
            var throwing = (dice ^ dice >> 16) * 0x85EBCA6B;
            throwing = (throwing ^ throwing >> 13) * 0xC2B2AE35;
            // The result lies between 0 and sides - 1. Zero sides would divide by zero, so Pick
            // needs a list with at least one entry.
            return (int)((throwing ^ throwing >> 16) % (uint)sides);
        }

        T Pick<T>(T[] choices) => choices[Roll(choices.Length)];
    }

    /// <summary>Women get no large noses, lines or heavy brows, which would make them look old.</summary>
    static Face Soft(Face face) => face.Female ? face with { Nose = Math.Min(.8f, face.Nose), Lined = false, Brow = Math.Min(1.3f, face.Brow) } : face;

    /// <summary>
    /// Shared by Make and Assemble. The head pieces go before those of the costume, so the costume
    /// lies over hair and face. The with expression makes a new costume and leaves the one of the
    /// class unchanged.
    /// </summary>
    static FigureLook Dress(string name, int classId, bool woman, Piece[] head, Palette palette)
    {
        var kind = Classes[classId - 1];
        return new(name)
        {
            ClassId = classId,
            Build = woman ? kind.Woman : kind.Man,
            Style = kind.Style,
            Face = new() { Female = woman, Masked = kind.Masked },
            Palette = palette,
            Costume = kind.Costume with { Pieces = [.. head, .. kind.Costume.Pieces] },
        };
    }

    /// <summary>
    /// Five of the nine entries are empty, so about five in nine men who roll here have no beard.
    /// Faces filters the empty ones out.
    /// </summary>
    static readonly Piece[][] Beards =
    [
        [], [], [], [], [],
        [new Mark(Place.Head, Dye.Hair, 14, 38, 26, 35, 40, 36, 36, 54, 26, 60, 14, 54)],
        [new Mark(Place.Head, Dye.Hair, -16, 14, -16, 14, 0, 32, 12, 28, 26, 24, 40, 26, 48, 16, 48, 16, 50, 60, -10, 60, -24, 26),
            new Mark(Place.Head, Dye.Skin, 15, 34, 26, 30, 37, 32, 28, 39)],
        [new Mark(Place.Head, Dye.Hair, 8, 30, 8, 30, 18, 24, 28, 25, 38, 23, 45, 28, 45, 28, 36, 30, 28, 30, 18, 31)],
        [new Mark(Place.Head, Dye.Skin, -16, 16, 4, 32, 30, 24, 50, 20, 50, 60, -10, 60, -24, 26) { Tone = -.22f }],
    ];

    /// <summary>Small details on some faces.</summary>
    static readonly Piece[][] Marks =
    [
        [], [], [], [],
        [new Seam(Place.Head, Dye.Red, 2.6f, 2, 12, 16, 24) { Tone = -.5f, Free = true }],
        [new Patch(Place.Head, Dye.White, 22, 13, 22, 13, 34, 11, 34, 11, 35, 18, 35, 18, 23, 20, 23, 20) { Depth = 0 }],
        [new Patch(Place.Head, Dye.Trim, -20, 15, -13, 15, -13, 23, -20, 23) { Depth = 2 }],
    ];
}
