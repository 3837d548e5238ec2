using Dorvane.Rules.Time;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

/// <summary>Whom a skill can reach: those it can pick one of, and those it hits together.</summary>
public readonly record struct Aim(List<Character> Singles, List<Character> Group)
{
    /// <summary>Somebody in hiding can't be picked, but is hit with the others.</summary>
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
        return aim;
    }

    public int Count => Singles.Count + Group.Count;

    /// <summary>One of those that can be picked, or all that are hit together.</summary>
    public bool Allows(List<Character> targets) =>
        targets.Count == 1 && Singles.Contains(targets[0]) || targets.Count > 0 && targets.Count == Group.Count && targets.TrueForAll(Group.Contains);

    public List<Character> Choose(Dice dice)
    {
        if (Group.Count > 0 && (Singles.Count == 0 || dice.Next(1, 101) >= 50)) return [.. Group];
        return Singles.Count > 0 ? [dice.Pick(Singles)] : [];
    }
}
