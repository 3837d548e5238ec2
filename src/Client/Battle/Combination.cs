using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Looks for team combinations: whoever has marked the enemy joins in when a team-mate calls one.</summary>
public static class Combination
{
    /// <summary>The damage of a team combination in relation to that of the caller: each mate who has marked the enemy adds half.</summary>
    const float WithMate = 1.5f;

    /// <summary>The team combination that the fighter can call now, if a team-mate strikes, too, and no free blow is enough for the marked enemy.</summary>
    public static SkillCore.Skill? FindOwn(Character fighter) => FindCallable(fighter) is { } combination
        && FirstChoice.FindTargets(fighter.player, fighter, combination, null).Exists(enemy => enemy.hasCombo(fighter.ID) && !Advice.IsEnoughFree(fighter, enemy))
            ? combination : null;

    /// <summary>The team combination that a fighter has and can pay for from its place.</summary>
    static SkillCore.Skill? FindCallable(Character fighter) =>
        fighter.player.GetOfferedSkills(fighter).Find(skill => skill.skillProcess.isTeamCombo && fighter.player.GetRefusal(fighter, skill).Length == 0);

    /// <summary>The team-mate who can call a team combination now, if only an enemy is marked for it.</summary>
    public static (Character Mate, SkillCore.Skill Skill)? FindCaller(Character fighter)
    {
        foreach (var mate in fighter.player.fighterList)
            if (mate != fighter && Advice.WillAct(mate) && FindCallable(mate) is { } skill) return (mate, skill);
        return null;
    }

    /// <summary>The team-mate for whom a skill opens a team combination, because it marks an enemy and that team-mate still acts in this round.</summary>
    public static (Character Mate, SkillCore.Skill Combination)? FindOpened(Character fighter, SkillCore.Skill skill) =>
        FindCaller(fighter) is var (mate, combination) && Marks(fighter, skill, combination) && fighter.Core.fighterAttackQueueList.Contains(mate) ? (mate, combination) : null;

    /// <summary>A fighter with this effect counts as marked for a team combination of its enemies.</summary>
    public static bool IsMark(Character holder, Buff.BuffType effect) => Needs(holder.Enemies, effect);

    /// <summary>Somebody among these fighters has a team combination for which this effect is a mark. One effect is nothing else, and says so itself.</summary>
    public static bool Needs(List<Character> team, Buff.BuffType effect) => effect != Buff.BuffType.SetCombo &&
        team.Exists(fighter => fighter.cardSkillList.Exists(card => card.skillProcess.isTeamCombo && card.skillProcess.Needs.Contains(effect)));

    /// <summary>The skill probably gives an enemy within reach a mark that the team combination needs.</summary>
    static bool Marks(Character fighter, SkillCore.Skill skill, SkillCore.Skill combination) =>
        Aim.Of(fighter, skill) is var aim && aim.Singles.Concat(aim.Group).Any(enemy => Advice.ForeseeEffect(skill, enemy, combination.skillProcess.Needs) >= Advice.FairChance);

    /// <summary>A team-mate joins if this fighter calls the team combination on the enemy.</summary>
    static bool IsReady(Character caller, SkillCore.Skill combination, Character enemy) =>
        enemy.hasCombo(caller.ID) && combination.skillProcess.IsUseable(caller, [enemy]).Length == 0;

    /// <summary>Another attack would use up the last mark that a team-mate's combination needs. Nobody is kept for whom a free blow is enough.</summary>
    public static bool IsKept(Character fighter, Character enemy) =>
        FindCaller(fighter) is var (mate, combination) && IsReady(mate, combination, enemy)
        && IsUsedUp(enemy, combination)
        && !Advice.IsEnoughFree(fighter, enemy) && !Advice.IsEnoughFree(mate, enemy);

    /// <summary>One more blow takes the last mark that a team combination needs.</summary>
    public static bool IsUsedUp(Character enemy, SkillCore.Skill combination) =>
        enemy.buffList.TrueForAll(buff => !combination.skillProcess.Needs.Contains(buff.buffType) || buff is { buffExpireEvent: Buff.BuffEvent.Damaged, number: < 2 });

    /// <summary>A free skill that marks an enemy, so that a team-mate can call a team combination. Null if an enemy is marked already, or if ordinary blows are enough.</summary>
    public static (SkillCore.Skill Mark, Character Mate, SkillCore.Skill Combination)? FindMark(Character fighter)
    {
        if (FindCaller(fighter) is not var (mate, combination)) return null;
        var enemies = fighter.Enemies.FindAll(enemy => enemy.IsStanding && !Advice.IsEnoughFree(fighter, enemy));
        if (enemies.Count == 0 || enemies.Exists(enemy => IsReady(mate, combination, enemy))) return null;
        var mark = fighter.player.GetOfferedSkills(fighter)
            .Find(skill => skill.IsFree && fighter.player.GetRefusal(fighter, skill).Length == 0 && Marks(fighter, skill, combination));
        return mark is null ? null : (mark, mate, combination);
    }

    /// <summary>The best target of a team combination: nobody for whom a free blow is enough, somebody whom team-mates have marked, and the leader before others.</summary>
    public static Character FindTarget(Character caller, SkillCore.Skill combination, List<Character> enemies)
    {
        var leader = Cast.FindLeader(caller.Core);
        return enemies.MaxBy(enemy => (!Advice.IsEnoughFree(caller, enemy), enemy.hasCombo(caller.ID), enemy == leader,
            !enemy.hasLastStand || enemy.lastStand || enemy.HP > WithMate * combination.skillProcess.Foresee(caller, enemy).High, enemy.HP))!;
    }
}
