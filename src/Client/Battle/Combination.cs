using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Looks for team combinations: when a fighter calls one, all team-mates who have marked the enemy strike, too.</summary>
public static class Combination
{
    /// <summary>The damage of a team combination in relation to that of the caller: each mate who has marked the enemy adds half.</summary>
    const float WithMate = 1.5f;

    /// <summary>The team combination that the fighter can call now, if a team-mate strikes, too, and no free blow is enough for the marked enemy.</summary>
    public static SkillCore.Skill? FindOwn(Character fighter) => FindCallable(fighter) is { } combination
        && FirstChoice.FindTargets(fighter.player, fighter, combination, null).Exists(enemy => enemy.hasCombo(fighter.ID) && !IsEnoughFree(fighter, enemy))
            ? combination : null;

    /// <summary>The team combination that a fighter has and can pay for from its place.</summary>
    static SkillCore.Skill? FindCallable(Character fighter) =>
        fighter.player.GetOfferedSkills(fighter).Find(skill => skill.skillProcess.isTeamCombo && fighter.player.GetRefusal(fighter, skill).Length == 0);

    /// <summary>The team-mate who can call a team combination now, as soon as an enemy is marked for it.</summary>
    public static (Character Mate, SkillCore.Skill Skill)? FindCaller(Character fighter)
    {
        foreach (var mate in fighter.player.fighterList)
            if (mate != fighter && Advice.WillAct(mate) && FindCallable(mate) is { } skill) return (mate, skill);
        return null;
    }

    /// <summary>The team-mate who can call a team combination later in this round, because a skill marks an enemy for it.</summary>
    public static (Character Mate, SkillCore.Skill Combination)? FindOpened(Character fighter, SkillCore.Skill skill) =>
        FindCaller(fighter) is var (mate, combination) && Marks(fighter, skill, combination) && fighter.Core.fighterAttackQueueList.Contains(mate) ? (mate, combination) : null;

    /// <summary>A fighter with this effect counts as marked for a team combination of its enemies.</summary>
    public static bool IsMark(Character holder, Buff.BuffType effect) => Needs(holder.Enemies, effect);

    /// <summary>One of these fighters has a team combination for which this effect is a mark. SetCombo is nothing but a mark, and says so itself.</summary>
    public static bool Needs(List<Character> team, Buff.BuffType effect) => effect != Buff.BuffType.SetCombo &&
        team.Exists(fighter => fighter.cardSkillList.Exists(card => card.skillProcess.isTeamCombo && card.skillProcess.Needs.Contains(effect)));

    /// <summary>The skill probably marks an enemy who is worth the team combination.</summary>
    static bool Marks(Character fighter, SkillCore.Skill skill, SkillCore.Skill combination) =>
        Aim.Of(fighter, skill) is var aim && aim.Singles.Concat(aim.Group).Any(enemy => !IsEnoughFree(fighter, enemy) && Advice.ForeseeEffect(skill, enemy, combination.skillProcess.Needs) >= Advice.FairChance);

    /// <summary>A team-mate joins if this fighter calls the team combination on the enemy.</summary>
    static bool IsReady(Character caller, SkillCore.Skill combination, Character enemy) =>
        enemy.hasCombo(caller.ID) && combination.skillProcess.IsUseable(caller, [enemy]).Length == 0;

    /// <summary>Another attack would use up the last mark that a team-mate's combination needs, on an enemy for whom no free blow is enough.</summary>
    public static bool IsKept(Character fighter, Character enemy) =>
        FindCaller(fighter) is var (mate, combination) && IsReady(mate, combination, enemy)
        && IsUsedUp(enemy, combination)
        && !IsEnoughFree(fighter, enemy);

    /// <summary>A free blow of any fighter in the team takes the last HP of this enemy, so a team combination would be wasted there.</summary>
    static bool IsEnoughFree(Character fighter, Character enemy) =>
        fighter.player.fighterList.Exists(mate => Advice.WillAct(mate) && Advice.IsEnoughFree(mate, enemy));

    /// <summary>One more blow takes the last mark that a team combination needs.</summary>
    public static bool IsUsedUp(Character enemy, SkillCore.Skill combination) =>
        enemy.buffList.TrueForAll(buff => !combination.skillProcess.Needs.Contains(buff.buffType) || buff is { buffExpireEvent: Buff.BuffEvent.Damaged, number: < 2 });

    /// <summary>A free skill that marks an enemy, so that a team-mate can call a team combination. Null if an enemy is marked already, or if the fighter can beat one now.</summary>
    public static (SkillCore.Skill Mark, Character Mate, SkillCore.Skill Combination)? FindMark(Character fighter)
    {
        if (FindCaller(fighter) is not var (mate, combination) || Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true) is { IsLast: true }) return null;
        if (fighter.Enemies.Exists(enemy => enemy.IsStanding && !IsEnoughFree(fighter, enemy) && IsReady(mate, combination, enemy))) return null;
        var mark = fighter.player.GetOfferedSkills(fighter)
            .Find(skill => skill.IsFree && fighter.player.GetRefusal(fighter, skill).Length == 0 && Marks(fighter, skill, combination));
        return mark is null ? null : (mark, mate, combination);
    }

    /// <summary>With this mark, the team combination will take more than a free blow of each of the two, and its caller still has the spirit for it then.</summary>
    public static bool IsWorthMark(Character fighter, SkillCore.Skill mark, Character caller, SkillCore.Skill combination)
    {
        if (fighter.Core.TurnsUntilBurnOut(caller) == 0 || FirstChoice.FindTargets(fighter.player, fighter, mark, null) is not [var enemy, ..]) return false;
        var (low, high) = combination.skillProcess.Foresee(caller, enemy);
        return Math.Min(enemy.HP, WithMate * (low + high) / 2) > FindFree(fighter) + FindFree(caller);

        static float FindFree(Character one) => Advice.FindFree(one, one.positionInTeam)?.Worth ?? 0;
    }

    /// <summary>The best target of a team combination: if possible an enemy for whom no free blow is enough, and of those a marked one, and then the leader.</summary>
    public static Character FindTarget(Character caller, SkillCore.Skill combination, List<Character> enemies)
    {
        var leader = Cast.FindLeader(caller.Core);
        return enemies.MaxBy(enemy => (!IsEnoughFree(caller, enemy), enemy.hasCombo(caller.ID), enemy == leader,
            !enemy.hasLastStand || enemy.lastStand || enemy.HP > WithMate * combination.skillProcess.Foresee(caller, enemy).High, enemy.HP))!;
    }
}
