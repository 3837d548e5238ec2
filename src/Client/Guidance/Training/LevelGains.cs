using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the levels of a fighter bring: a core each, and some of them a skill point, a stone or the ultimate.</summary>
static class LevelGains
{
    public static bool BringsSkillPoint(Fighter fighter, int level) =>
        MasterCoreTree.GetCoreLevelBenefitsById(fighter.element, level, 1)?.benefitStat[0].Stat == Fighter.ExtraStatsType.NONE;

    /// <summary>The next level with a skill point. Null behind the last one.</summary>
    public static int? NextSkillLevel(Fighter fighter) =>
        Enumerable.Range(fighter.level + 1, Fighter.HighestLevel - fighter.level).Where(level => BringsSkillPoint(fighter, level)).Cast<int?>().FirstOrDefault();

    /// <summary>The core to propose for the next level: one that makes a blow harder at once, or else the first, which helps everybody. Who heals the others isn't there to strike.</summary>
    public static int ProposeCore(GameHost game, Fighter fighter) => ReadyFighter.HealsOthers(game, fighter) ? 1
        : MasterCoreTree.GetCoreLevelsBenefits(fighter.element)?.FirstOrDefault(row => row.level == fighter.level + 1)?.benefit
            .FirstOrDefault(core => new FighterForecast(game, fighter, next => next.UpdateUpgradeCoreSlot(fighter.level + 1, core.id)).HarderBlows.Count > 0)?.id ?? 1;

    /// <summary>At least one of the even levels has brought what the player chose. The others leave no choice.</summary>
    public static bool HasCores(Fighter fighter) => Enumerable.Range(1, Fighter.HighestLevel / 2).Any(half => fighter.GetCorePathUpgradedAtLevel(2 * half) > 0);

    /// <summary>Shown for a fighter who was on the highest level from the start.</summary>
    public const string WithoutCores = "This fighter joined at the highest level, so there were no cores to choose.";

    /// <summary>Said of a skill point that would be wasted on any skill.</summary>
    public const string NothingToTrain = "You get a skill point, but this fighter's skills are already at their best.";

    /// <summary>The skill that gains most by the next skill point, and what: "Rampage: DMG 12-19 › 15-24".</summary>
    public static string? TellTraining(GameHost game, Fighter fighter) =>
        SkillTraining.Best(game, fighter) is { } best ? $"{best.Skill.name}: {best.Gain}" : null;

    /// <summary>The stone, the ultimate or the trained skill that a level brings or leads to. Empty when it only raises stats.</summary>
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

    /// <summary>The stone that comes with a level, and what it changes. Empty if there is none.</summary>
    public static string TellGift(GameHost game, Fighter fighter, int level) =>
        LevelGift.Of(fighter, level, game.Content) is var (socket, stone) ? $"<color=gold>{stone.item_name}:</color> {TellGift(game, fighter, socket, stone)}" : "";

    /// <summary>What that stone changes at once, or what it is for if both sockets are taken.</summary>
    public static string TellGift(GameHost game, Fighter fighter, int socket, Item stone) =>
        LevelGift.IsFree(fighter, socket) ? string.Join("   ", GearWords.TellGains(game, fighter, socket, stone)).TrimEnd('.') : $"{ItemWindow.TellEffect(game, stone)} <color=quiet>Goes into your bag.</color>";
}
