using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>What the traits are called, and who has them.</summary>
public static class TraitData
{
    public static IReadOnlyDictionary<Trait.TraitType, Trait.TraitText> traitNames { get; } = GameData.Rows("traits.tsv").ToDictionary(
        row => row.Enum<Trait.TraitType>("type"), row => new Trait.TraitText(row["name"], row.Enum<Trait.TraitTextType>("colour"), row["about"]));

    /// <summary>Epic fighters have the first trait of their class, and legends both. Live battles are fought without them.</summary>
    public static IEnumerable<Trait.TraitType> Of(Fighter fighter) =>
        fighter.isDefaultStats || FighterClasses.Find(fighter.class_id) is not { } kind ? [] : kind.Traits.Take(fighter.rarity_id + 1 - (int)Fighter.Rarity.Epic);
}

/// <summary>The three skills of each sub-class. There are 48 of them, six per class.</summary>
public static class MasterSubClass
{
    public static IReadOnlyDictionary<int, string[]> masterSubClass { get; } = GameData.Rows("subclasses.tsv")
        .ToDictionary(row => row.Int("id"), row => row.Words("skills"));
}

/// <summary>An enemy in texts: its name, and the glyph of its face.</summary>
public sealed record EnemyData(string enemyCode, string enemyName, int Glyph);

/// <summary>The enemies that texts can name.</summary>
public static class MasterEnemyData
{
    public static IReadOnlyList<EnemyData> masterEnemyList { get; } =
        [.. GameData.Rows("enemies.tsv").Select(row => new EnemyData(row["code"], row["name"], row.Int("glyph")))];
}

/// <summary>Text colours by meaning.</summary>
public static class MasterColor
{
    public const string Increase = "#03FF00", Decrease = "#FF0000", Limit = "#FF0000", Disable = "#878787", NoElement = "#999999";
}

/// <summary>Paths of the pictures for items, fighters and ranks. Unknown names give "EMPTY".</summary>
public static class MasterPath
{
    public const string errorPath = "EMPTY";

    public static string Element(string? element) => "Element/" + (string.IsNullOrEmpty(element) ? errorPath : element.ToUpperInvariant());
    public static string ElementFrame(string? element) => "FrameElement/" + (string.IsNullOrEmpty(element) ? "Empty" : element.ToUpperInvariant());
    public static string UserFrame(int frame) => "UserFrame/" + frame;
    public static string BodyPart(int part) => part == 0 ? "UI/Emtry_Img" : "BodyPart/" + part;
    public static string SkillType(Item item, GameContent content) =>
        item.IsArtifact ? "Frame/Type/" + (item.GetArtifact(content)?.type ?? Item.ItemSkillType.ATTACK) : errorPath;
}
