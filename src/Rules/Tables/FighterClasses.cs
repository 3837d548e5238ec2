using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>What all fighters of a class have in common.</summary>
public sealed record FighterClass(
    Fighter.Class Id, string Code, int Health, int Speed, int Attack, string[] Skills, string Element, int SubClass,
    string Position, int[] Cards, string[] Milestones, Trait.TraitType[] Traits)
{
    public string UltimateSkill { get; } = $"SKI_{Code}_001_ULT";
}

/// <summary>The eight fighter classes.</summary>
public static class FighterClasses
{
    static readonly FighterClass?[] All = [null, .. GameData.Rows("classes.tsv").Select(row => new FighterClass(
        row.Enum<Fighter.Class>("name"), row["code"], row.Int("hp"), row.Int("speed"), row.Int("attack"), row.Words("skills"), row["element"], row.Int("subclass"),
        row["position"], [.. row.Words("cards").Select(int.Parse)], row.Words("milestones"), [.. row.Words("traits").Select(Enum.Parse<Trait.TraitType>)]))];

    public static IEnumerable<FighterClass> Each => All.OfType<FighterClass>();

    /// <summary>The class with this id; null for monsters and unknown ids.</summary>
    public static FighterClass? Find(int id) => id > 0 && id < All.Length ? All[id] : null;
}
