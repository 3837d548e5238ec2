using Dorvane.Rules.Time;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

/// <summary>The targets that a skill can reach: it hits one of the singles, or the whole group.</summary>
public readonly record struct Aim(List<Character> Singles, List<Character> Group)
{
    /// <summary>Finds the targets of a skill. Fighters in stealth can't be picked, but are hit together with others.</summary>
    public static Aim Of(Character fighter, SkillCore.Skill skill, bool seesStealth = false)
    {
        var aim = new Aim([], []);
        var hides = !seesStealth && skill.useOnSide == SkillCore.SideName.Enemy && !skill.IsArea;
        foreach (var candidate in fighter.Core.GetCandidates(fighter, skill))
        {
            if (hides && candidate.IsHasBuff(BuffType.Stealth)) continue;
            switch (skill.IsSkillTargetable(candidate.positionInTeam))
            {
                case 1: aim.Singles.Add(candidate); break;
                case 2: aim.Group.Add(candidate); break;
            }
        }
        return fighter.AimedAt is { } victim && aim.Singles.Contains(victim) ? aim with { Singles = [victim] } : aim;
    }

    public int Count => Singles.Count + Group.Count;

    /// <summary>True for one of the singles, and for the whole group.</summary>
    public bool Allows(List<Character> targets) =>
        targets.Count == 1 && Singles.Contains(targets[0]) || targets.Count > 0 && targets.Count == Group.Count && targets.TrueForAll(Group.Contains);

    /// <summary>Chooses by chance. With the same draw it is the same fighter again as long as the skill reaches it, also if others have fallen or changed places.</summary>
    public List<Character> Choose(Dice dice)
    {
        if (Group.Count > 0 && (Singles.Count == 0 || dice.Next(1, 101) >= 50)) return [.. Group];
        return Singles.Count > 0 ? [dice.PickSteadily(Singles, static target => target.Number)] : [];
    }
}
