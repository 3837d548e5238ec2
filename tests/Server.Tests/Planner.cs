/*
 * Plays a fighter's turn by ranking every permitted pair of skill and targets by estimated HP,
 * then trying them from the best down until the battle accepts one.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Server.Tests;

/// <summary>Always makes the move with the largest calculated effect, including cards and ultimates.</summary>
public sealed class Planner : IBattleView
{
    void IBattleView.Ask(Player player, Character fighter)
    {
        var moves =
            from skill in player.GetOfferedSkills(fighter)
            where player.GetRefusal(fighter, skill).Length == 0
            from targets in Choices(Aim.Of(fighter, skill))
            where skill.skillProcess.IsUseable(fighter, targets).Length == 0
            orderby targets.Sum(target => Worth(fighter, skill, target)) descending
            select (skill, targets);
        // UseSkill can still refuse a move that passed the filters; an empty answer means that it
        // was made.
        foreach (var (skill, targets) in moves)
            if (player.UseSkill(fighter, skill, targets).Length == 0) return;

        // Without a usable move, the fighter swaps to a place where at least one of its skills
        // works, or else passes.
        if (player.GetSwapPartners(fighter).Find(mate => fighter.skillList.Exists(skill => skill.IsPositionCanUseSkill(mate.positionInTeam))) is { } neighbour)
            player.SwapFighterToPosition(fighter, neighbour.positionInTeam);
        else player.Pass(fighter);
    }

    public static IEnumerable<List<Character>> Choices(Aim aim)
    {
        foreach (var one in aim.Singles) yield return [one];
        if (aim.Group.Count > 0) yield return aim.Group;
    }

    /// <summary>The HP that a move takes or restores. Defeating a target counts extra, and weak targets are preferred.</summary>
    static float Worth(Character user, SkillCore.Skill skill, Character target)
    {
        const float Buff = 5, Fall = 15, Heal = 20;
        if (!skill.DealsDamage) return skill.Lists(Rules.Battle.Buff.BuffType.Heal) ? Math.Min(target.maxHP - target.HP, Heal) : Buff;
        var damage = (skill.minDamage + skill.maxDamage) / 2f * (1 + user.Power * .005f) * skill.accuracy / 100;
        // Average damage 12, Power 20 and accuracy 90 give 12 * 1.1 * 0.9 = 11.88. A target with
        // 10 HP is worth 10 + 15 = 25, one with 30 HP 11.88 + 15 / 50 = 12.18.
        return damage >= target.HP ? target.HP + Fall : damage + Fall / (target.HP + Heal);
    }
}
