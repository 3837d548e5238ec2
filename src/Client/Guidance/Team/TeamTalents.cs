using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a team can do besides dealing damage, such as healing or stunning. It decides fights as much as power does.</summary>
static class TeamTalents
{
    static readonly (string Name, Func<SkillCore.Skill, bool> IsShownBy)[] All =
    [
        ("healing", static skill => skill.HealsOthers),
        ("somebody who shields others", FighterWords.Protects),
        ("a blow that hits all", static skill => skill.DealsDamage && skill.positionSkillTarget == "cccc"),
        ("blows that stun", static skill => skill.Stuns),
        ("blows that push", static skill => skill.Pushes),
        ("blows that poison", static skill => FighterWords.Brings(skill, Buff.BuffType.Poisoned)),
        ("blows that weaken", static skill => FighterWords.Brings(skill, Buff.BuffType.Weakened, Buff.BuffType.AttackDown, Buff.BuffType.Dazed, Buff.BuffType.Blinded)),
    ];

    /// <summary>"Your team gains healing, but loses blows that stun." Empty if both teams can do the same.</summary>
    /// <param name="power">The power that the later team gains. It is only mentioned if there is no talent to name.</param>
    public static string Compare(GameHost game, IEnumerable<Fighter?> then, IEnumerable<Fighter?> now, int power = 0)
    {
        var (later, before) = (Of(game, then), Of(game, now));
        string[] parts = [Tell("gains", "good", later.Except(before), power), Tell("loses", "bad", before.Except(later), -power)];
        return string.Join(", but ", parts.Where(static part => part.Length > 0)) is { Length: > 0 } difference ? $"Your team {difference}." : "";

        static string Tell(string verb, string color, IEnumerable<string> talents, int power) => (talents.Any() || power <= 0 ? talents.ToList() : [$"{power:N0} POWER"]) is { Count: > 0 } names ? $"{verb} <color={color}>{Phrases.List(names)}</color>" : "";
    }

    /// <summary>Whether the later team can't do something that the present one can.</summary>
    public static bool AreLost(GameHost game, IEnumerable<Fighter?> then, IEnumerable<Fighter?> now) => Of(game, now).Except(Of(game, then)).Any();

    /// <summary>Ultimates don't count, because they can seldom be used.</summary>
    static List<string> Of(GameHost game, IEnumerable<Fighter?> team)
    {
        var skills = team.OfType<Fighter>().Select(fighter => ReadyFighter.Of(game, fighter, [])).SelectMany(static fighter => fighter.skillList.Concat(fighter.cardSkillList)).ToList();
        return [.. All.Where(talent => skills.Exists(skill => talent.IsShownBy(skill))).Select(static talent => talent.Name)];
    }
}
