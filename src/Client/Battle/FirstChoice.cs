using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What is chosen for the player when a turn begins, and what Space therefore does. The game also plays it ahead, to choose a <see cref="Tutorial.GoodDay"/>.</summary>
public static class FirstChoice
{
    /// <summary>In the first streets, until the player has seen one: a team combination that can strike now, or else a mark for that of a team-mate.</summary>
    public static SkillCore.Skill? FindCombination(Player player, Character fighter) =>
        player.GetOfferedSkills(fighter).Find(skill => skill.skillProcess.isTeamCombo && player.GetRefusal(fighter, skill).Length == 0 && FindTargets(player, fighter, skill, null).Count > 0)
        ?? Advice.FindMark(player, fighter)?.Mark;

    /// <summary>The targets of a skill, or none if it can't be used.</summary>
    /// <param name="struck">The enemy that was attacked before.</param>
    public static List<Character> FindTargets(Player player, Character fighter, SkillCore.Skill skill, Character? struck)
    {
        var aim = Aim.Of(fighter, skill);
        if (aim.Group.Count > 0) return aim.Group;
        var able = aim.Singles.FindAll(target => skill.skillProcess.IsUseable(fighter, [target]).Length == 0);
        if (able.Count == 0) return [];
        if (skill.useOnSide != SkillCore.SideName.Enemy) return [able[0]];
        // Debuffs are worth most on the enemy who will stand longest.
        if (skill.maxDamage <= 0) return [able.MaxBy(static enemy => enemy.HP)!];
        if (ComingBlow.FindNext(fighter) is var (striker, _, _) && able.Contains(striker) && ComingBlow.CanStop(skill, fighter, striker) && !Advice.IsKept(player, fighter, striker)) return [striker];
        var meant = struck is not null && able.Contains(struck) ? struck : able[0];
        return [skill.skillProcess.isTeamCombo || !Advice.IsKept(player, fighter, meant) ? meant : able.Find(enemy => !Advice.IsKept(player, fighter, enemy)) ?? meant];
    }
}
