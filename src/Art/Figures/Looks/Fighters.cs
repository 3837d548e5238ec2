using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>Makes individuals of the eight classes.</summary>
static partial class Fighters
{
    static readonly uint[] Skins = [0xF6C5A0, 0xEDB083, 0xD99868, 0xB87748, 0x8F5636, 0x6E4030];
    static readonly uint[] Hairs = [0x2B2140, 0x2B2140, 0x4A2C2E, 0x7A3E26, 0x7A3E26, 0xC46A30, 0xF0B23C, 0xF0B23C, 0xD9473B, 0xE9E4F2, 0x3FB8C9, 0xE85C9C, 0x7A4BD1];
    static readonly uint[] Eyes = [0x4A9AE0, 0x53B06A, 0xA86A3A, 0x8A62D8, 0xE09A32];

    public static FigureLook Make(int classId, int seed)
    {
        var kind = Classes[classId - 1];
        var dice = (uint)seed * 31 + (uint)classId;
        var woman = Roll(100) < kind.Women;
        var hair = Pick(woman ? kind.WomensHair : kind.MensHair);
        var colours = Pick(kind.Colours);
        var skin = Tones.Of(Pick(Skins));
        return new(kind.Name)
        {
            ClassId = classId,
            Build = woman ? kind.Woman : kind.Man,
            Style = kind.Style,
            Face = new() { Female = woman, Masked = kind.Masked, Glowing = kind.Glowing },
            Palette = new()
            {
                Skin = skin, Hair = Tones.Of(Pick(Hairs)), Eyes = Tones.Of(Pick(Eyes)),
                Main = Tones.Of(colours[0]), Second = Tones.Of(colours[1]), Third = Tones.Of(colours[2]), Trim = Tones.Of(colours[3]), Gloves = Tones.Of(colours[4]), Boots = Tones.Of(colours[5]),
            },
            Costume = kind.Costume with { Pieces = [.. hair, .. Pick(Marks), .. kind.Costume.Pieces] },
        };

        int Roll(int sides)
        {
            // Neighbouring seeds must give strangers, so every throw stirs all bits.
            dice += 0x9E3779B9;
            var throwing = (dice ^ dice >> 16) * 0x85EBCA6B;
            throwing = (throwing ^ throwing >> 13) * 0xC2B2AE35;
            return (int)((throwing ^ throwing >> 16) % (uint)sides);
        }

        T Pick<T>(T[] choices) => choices[Roll(choices.Length)];
    }

    /// <summary>Small things on a face that only some have.</summary>
    static readonly Piece[][] Marks =
    [
        [], [], [], [],
        [new Seam(Place.Head, Dye.Red, 2.6f, 2, 12, 16, 24) { Tone = -.5f, Free = true }],
        [new Patch(Place.Head, Dye.White, 25, 9, 25, 9, 36, 7, 36, 7, 37, 13, 37, 13, 26, 15, 26, 15) { Depth = 0 }],
        [new Patch(Place.Head, Dye.Trim, -20, 15, -13, 15, -13, 23, -20, 23) { Depth = 2 }],
    ];
}
