using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the levels of a fighter bring: a core each, and some of them a skill point, a stone or the ultimate.</summary>
static class LevelGains
{
    public static bool BringsSkillPoint(Fighter fighter, int level) =>
        MasterCoreTree.GetCoreLevelBenefitsById(fighter.element, level, 1)?.benefitStat[0].Stat == Fighter.ExtraStatsType.NONE;

    /// <summary>The next level that brings a skill point. Null if there is none.</summary>
    public static int? NextSkillLevel(Fighter fighter) =>
        Enumerable.Range(fighter.level + 1, Fighter.HighestLevel - fighter.level).Where(level => BringsSkillPoint(fighter, level)).Cast<int?>().FirstOrDefault();

    /// <summary>A core that only raises one of these stats raises it so much that the next fights show it.</summary>
    static readonly Fighter.ExtraStatsType[] Felt = [Fighter.ExtraStatsType.EXTRA_ATTACK, Fighter.ExtraStatsType.EXTRA_HP, Fighter.ExtraStatsType.EXTRA_CRIRATE];

    /// <summary>The id of the core to propose for the next level: one that the player notices in a fight, or else the first, which is good for everyone.</summary>
    public static int ProposeCore(GameHost game, Fighter fighter) => MasterCoreTree.GetCoreLevelsBenefits(fighter.element)?.FirstOrDefault(row => row.level == fighter.level + 1)?.benefit
        .FirstOrDefault(core => core.benefitStat is [var (stat, _)] && Felt.Contains(stat)
            && new FighterForecast(game, fighter, next => next.UpdateUpgradeCoreSlot(fighter.level + 1, core.id)).Warning.Length == 0)?.id ?? 1;

    /// <summary>Whether the player has chosen a core for this fighter. Only even levels leave a choice.</summary>
    public static bool HasCores(Fighter fighter) => Enumerable.Range(1, Fighter.HighestLevel / 2).Any(half => fighter.GetCorePathUpgradedAtLevel(2 * half) > 0);

    /// <summary>Shown for a fighter that has joined at the highest level.</summary>
    public const string WithoutCores = "This fighter joined at the highest level, so there were no cores to choose.";

    /// <summary>Shown if a skill point would be wasted on every skill.</summary>
    public const string NothingToTrain = "You get a skill point, but this fighter's skills are already at their best.";

    /// <summary>What the next skill point brings the skill that gains most: "Rampage: DMG 12-19 › 15-24".</summary>
    public static string? TellTraining(GameHost game, Fighter fighter) =>
        SkillTraining.Best(game, fighter) is { } best ? $"{best.Skill.name}: {best.Gain}" : null;

    /// <summary>The stone, ultimate or trained skill that a level brings, or that the level after it will bring. Empty if there is only a core.</summary>
    public static string TellLure(GameHost game, Fighter fighter, int level)
    {
        if (TellGift(game, fighter, level) is { Length: > 0 } gift) return gift;
        var great = game.Session.consul?.UltimateLevel;
        var ultimate = level == great || level + 1 == great ? ReadyFighter.Of(game, fighter).ultimateSkill?.name : null;
        if (level == great && ultimate is not null) return $"Unlocks the ultimate: <color=good>{ultimate}</color>";
        var (bringsPoint, leadsToPoint) = (BringsSkillPoint(fighter, level), BringsSkillPoint(fighter, level + 1));
        if ((bringsPoint || leadsToPoint) && TellTraining(game, fighter) is { } training) return bringsPoint ? training : "One step closer to " + training;
        return ultimate is null ? "" : $"One step closer to the ultimate: <color=good>{ultimate}</color>";
    }

    /// <summary>The stone that comes with a level, and what it changes. Empty without a stone.</summary>
    public static string TellGift(GameHost game, Fighter fighter, int level) =>
        LevelGift.Of(fighter, level, game.Content) is var (socket, stone) ? $"<color=gold>{stone.item_name}:</color> {TellGift(game, fighter, socket, stone)}" : "";

    /// <summary>What that stone changes at once. If its socket is taken, what it does in general.</summary>
    public static string TellGift(GameHost game, Fighter fighter, int socket, Item stone) =>
        LevelGift.IsFree(fighter, socket) ? string.Join("   ", GearWords.TellGains(game, fighter, socket, stone)).TrimEnd('.') : $"{ItemWindow.TellEffect(game, stone)} <color=quiet>Goes into your bag.</color>";
}
