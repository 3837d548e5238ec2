using Dorvane.Art.Figures.Looks;

namespace Dorvane.Art.Figures;

/// <summary>The body parts of all fighters and enemies, and the figures that can be built from them.</summary>
public static class CharacterCore
{
    /// <summary>Stands for an enemy where fighters have the id of their class.</summary>
    public const int Monster = 9;

    public enum PartType { Top, Face, Skin, CostumeA, CostumeB, All }

    /// <summary>One body part.</summary>
    /// <param name="characterType">The class that can have it, or <see cref="Monster"/>.</param>
    /// <param name="Place">The index among the parts of the same class and kind.</param>
    public sealed record CharacterPartData(string ID, int characterType, PartType partType, int Place);

    static readonly Lazy<ILookup<(int, PartType), CharacterPartData>> Parts = new(() =>
        Fighters.Parts.Concat(Enemies.Ids.Select((id, place) => new CharacterPartData(id, Monster, PartType.All, place))).ToLookup(part => (part.characterType, part.partType)));

    /// <summary>All parts of a kind for a class; none if the class doesn't have any.</summary>
    public static IEnumerable<CharacterPartData> PartsOf(int characterType, PartType type) => Parts.Value[(characterType, type)];

    /// <summary>Null if there is no such part.</summary>
    public static CharacterPartData? GetPartData(int characterType, PartType type, string id) =>
        PartsOf(characterType, characterType == Monster ? PartType.All : type).FirstOrDefault(part => part.ID == id);

    /// <summary>Enemies consist of a single part, fighters of the other five. Null if one of them is missing.</summary>
    public static FigureLook? CreateCharacter(int characterType, string top, string face, string skin, string costumeA, string costumeB, string all)
    {
        if (characterType == Monster) return GetPartData(Monster, PartType.All, all) is { } whole ? FigureLooks.ForMonster(whole.ID) : null;
        return Place(PartType.Top, top) is { } head && Place(PartType.Face, face) is { } marks && Place(PartType.Skin, skin) is { } tone
            && Place(PartType.CostumeA, costumeA) is { } suit && Place(PartType.CostumeB, costumeB) is { } rest
            ? Fighters.Assemble(characterType, head, marks, tone, suit, rest) : null;

        int? Place(PartType type, string id) => GetPartData(characterType, type, id)?.Place;
    }
}
