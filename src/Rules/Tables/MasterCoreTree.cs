using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>The choices that a fighter has when it levels up, by element.</summary>
public static class MasterCoreTree
{
    public sealed record CoreBenefit(int id, (Fighter.ExtraStatsType Stat, float Amount)[] benefitStat);

    public sealed record CoreLevel(int level, CoreBenefit[] benefit);

    static readonly CoreBenefit Base = new(1, [(Fighter.ExtraStatsType.EXTRA_SPEED, 3), (Fighter.ExtraStatsType.EXTRA_ATTACK, 3), (Fighter.ExtraStatsType.EXTRA_HP, 3)]);

    /// <summary>One skill point, written as an amount without a stat.</summary>
    static readonly CoreBenefit SkillPoint = new(1, [(Fighter.ExtraStatsType.NONE, 1)]);

    // Benefits that all elements share have entries of their own.
    static readonly Dictionary<string, CoreLevel[]> All = new(MasterElementData.Each.Where(element => element.Benefits[0].Length > 0).Select(PathOf))
    {
        ["BASE"] = [new(0, [Base])],
        ["SKILL"] = [new(0, [SkillPoint])],
    };

    static KeyValuePair<string, CoreLevel[]> PathOf(ElementRow element) => new(element.Name, [.. Enumerable.Range(2, 5).Select(level =>
        new CoreLevel(level, level % 2 == 1 ? [SkillPoint] : [Base, new(2, element.Benefits[0]), new(3, element.Benefits[1])]))]);

    /// <summary>The levels of an element's path; null for an unknown name.</summary>
    public static CoreLevel[]? GetCoreLevelsBenefits(string? element) => element is not null && All.TryGetValue(element, out var levels) ? levels : null;

    public static CoreBenefit? GetCoreLevelBenefitsById(string? element, int level, int id) =>
        GetCoreLevelsBenefits(element)?.FirstOrDefault(row => row.level == level)?.benefit.FirstOrDefault(benefit => benefit.id == id);
}
