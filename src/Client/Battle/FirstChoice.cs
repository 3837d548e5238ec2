using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What Space does when a turn begins. The game also plays it in advance, to choose a <see cref="Tutorial.GoodDay"/>.</summary>
public static class FirstChoice
{
    /// <summary>The way to the player's first team combination: one that can strike now, or else a mark for that of a team-mate.</summary>
    public static SkillCore.Skill? LeadToCombination(Player player, Character fighter) => FindCombination(player, fighter) ?? Advice.FindMark(player, fighter)?.Mark;

    /// <summary>The team combination that the fighter can call now, unless a free blow is enough for the marked enemy.</summary>
    public static SkillCore.Skill? FindCombination(Player player, Character fighter) => player.GetOfferedSkills(fighter)
        .Find(skill => skill.skillProcess.isTeamCombo && player.GetRefusal(fighter, skill).Length == 0 && FindTargets(player, fighter, skill, null).Exists(enemy => !Advice.IsEnoughFree(fighter, enemy)));

    /// <summary>The fighter's skills in the order in which Space tries them: its own attacks, the one that it used last first, its other skills, and then cards and the rest.</summary>
    public static IEnumerable<SkillCore.Skill> Order(Player player, Character fighter) =>
        player.GetOfferedSkills(fighter).OrderBy(skill => !fighter.skillList.Contains(skill)).ThenBy(static skill => skill.maxDamage <= 0).ThenBy(skill => skill != fighter.previousUsedSkill);

    /// <summary>There is a free skill for enemies. Somebody out of place who can still blind or weaken them has a choice to make, so no change of places is chosen then.</summary>
    public static bool CanHarm(Player player, Character fighter) =>
        fighter.skillList.Exists(skill => skill is { useOnSide: SkillCore.SideName.Enemy, magnitue4: <= 0 } && player.GetRefusal(fighter, skill).Length == 0 && Aim.Of(fighter, skill).Count > 0);

    /// <summary>The targets of a skill, or none if it can't be used.</summary>
    /// <param name="struck">The enemy that was attacked before.</param>
    public static List<Character> FindTargets(Player player, Character fighter, SkillCore.Skill skill, Character? struck)
    {
        var aim = Aim.Of(fighter, skill);
        if (aim.Group.Count > 0) return aim.Group;
        var able = aim.Singles.FindAll(target => skill.skillProcess.IsUseable(fighter, [target]).Length == 0);
        if (able.Count == 0) return [];
        if (skill.useOnSide != SkillCore.SideName.Enemy) return [able[0]];
        return [Advice.FindEnemy(player, fighter, skill, able, struck is not null && able.Contains(struck) ? struck : able[0])];
    }
}
