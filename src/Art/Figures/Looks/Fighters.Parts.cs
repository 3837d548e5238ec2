/*
 * Lists the parts that each class offers and builds a look from chosen part indices, without any
 * random roll. Parts takes its counts from the same arrays that Assemble later indexes, so both
 * must see them in the same order and length. Reordering hair, colours, marks or beards therefore
 * changes what a stored index means.
 */
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>The choices of each class as single parts, for putting a fighter together by hand.</summary>
static partial class Fighters
{
    static readonly string[] Codes = ["ARD", "BDG", "DUL", "STK", "ACB", "TST", "DTY", "BRL"];

    static readonly float[] PartTurns = [0, 110, 210];

    sealed record Top(bool Woman, Piece[] Hair, uint Colour);
    sealed record FaceMarks(Piece[] Beard, Piece[] Marks, uint Eyes);
    sealed record Colourway(uint[] Colours, float Turn);

    static FaceMarks[] Faces
    {
        // Yields the plain face, three with marks, then four with beards, eight in all. Eye
        // colours repeat after five, so face 5 has Eyes[0] again.
        get
        {
            var plain = new FaceMarks([], [], Eyes[0]);
            var marked = Marks.Where(marks => marks.Length > 0).Select(marks => plain with { Marks = marks });
            var bearded = Beards.Where(beard => beard.Length > 0).Select(beard => plain with { Beard = beard });
            return [.. marked.Concat(bearded).Prepend(plain).Select((face, place) => face with { Eyes = Eyes[place % Eyes.Length] })];
        }
    }

    public static IEnumerable<CharacterCore.CharacterPartData> Parts => Enumerable.Range(1, Classes.Length).SelectMany(id =>
        Name(id, CharacterCore.PartType.Top, "Top_A", Tops(id).Length)
            .Concat(Name(id, CharacterCore.PartType.Face, "Face_A", Faces.Length))
            .Concat(Name(id, CharacterCore.PartType.Skin, "Skin_", Skins.Length))
            .Concat(Name(id, CharacterCore.PartType.CostumeA, "COA_A", Colourways(id).Length))
            .Concat(Name(id, CharacterCore.PartType.CostumeB, "COB_A", Classes[id - 1].Colours.Length)));

    /// <summary>Each argument is the index of a part among those of its kind.</summary>
    public static FigureLook Assemble(int classId, int top, int face, int skin, int costumeA, int costumeB)
    {
        var (head, marks, suit, rest) = (Tops(classId)[top], Faces[face], Colourways(classId)[costumeA], Classes[classId - 1].Colours[costumeB]);
        // Women and masked classes lose the beard here, so for them the bearded faces differ only
        // in their eyes.
        return Dress($"{Codes[classId - 1]} {top} {face} {skin} {costumeA} {costumeB}", classId, head.Woman, [.. head.Woman || Classes[classId - 1].Masked ? [] : marks.Beard, .. head.Hair, .. marks.Marks], new()
        {
            Skin = Tones.Of(Skins[skin]),
            Hair = Tones.Of(head.Colour),
            Eyes = Tones.Of(marks.Eyes),
            Main = Tones.Turn(Tones.Of(suit.Colours[0]), suit.Turn),
            Second = Tones.Turn(Tones.Of(suit.Colours[1]), suit.Turn),
            Third = Tones.Of(suit.Colours[2]),
            Trim = Tones.Of(rest[3]),
            Gloves = Tones.Of(rest[4]),
            Boots = Tones.Of(rest[5]),
        });
    }

    /// <summary>
    /// The index starts at 0 but the number in the name at 1: class 5 with "Top_A" begins with
    /// "ACB_Top_A001" for place 0.
    /// </summary>
    static IEnumerable<CharacterCore.CharacterPartData> Name(int classId, CharacterCore.PartType type, string kind, int count) =>
        Enumerable.Range(0, count).Select(place => new CharacterCore.CharacterPartData($"{Codes[classId - 1]}_{kind}{place + 1:000}", classId, type, place));

    /// <summary>Every haircut of the class, each in a different colour.</summary>
    static Top[] Tops(int classId)
    {
        // Hairs holds ten different colours. Steps of 3 meet all ten before repeating, so up to
        // ten tops differ: class 5 starts with colours 5, 8 and 1.
        var (kind, colours) = (Classes[classId - 1], Hairs.Distinct().ToArray());
        return [.. kind.MensHair.Distinct().Select(hair => (Woman: false, hair)).Concat(kind.WomensHair.Distinct().Select(hair => (Woman: true, hair)))
            .Select((cut, place) => new Top(cut.Woman, cut.hair, colours[(place * 3 + classId) % colours.Length]))];
    }

    /// <summary>
    /// The turn is the outer loop. With three colour rows, indices 0 to 2 are unturned, and index 4
    /// is row 1 turned by 110.
    /// </summary>
    static Colourway[] Colourways(int classId) => [.. from turn in PartTurns from colours in Classes[classId - 1].Colours select new Colourway(colours, turn)];
}
