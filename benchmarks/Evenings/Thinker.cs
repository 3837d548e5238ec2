using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Server.Tests;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Plays like a player who reads what the screen says: reacts to the announced blow if that is worth more than an attack. It stops the enemy, protects its victims, or changes places.</summary>
sealed class Thinker : IBattleView
{
    // What things are worth, in HP: that a fighter keeps standing or keeps a turn, that an enemy falls, and each turn of an effect.
    const float MateSaved = 25, TurnSaved = 10, EnemyBeaten = 15, TurnOfEffect = 6, TurnOfProtection = 5;

    /// <summary>How much healing counts at once, and how many turns a better place does.</summary>
    const int MostHealed = 40, TurnsInPlace = 2, MostTurns = 3;

    void IBattleView.Ask(Player player, Character fighter)
    {
        var coming = FindAnnounced(fighter);
        var danger = coming is ({ } striker, { } blow, var victims) ? Danger(striker, blow, victims) : 0;
        var moves =
            from skill in player.GetOfferedSkills(fighter)
            where player.GetRefusal(fighter, skill).Length == 0
            from targets in Planner.Choices(Aim.Of(fighter, skill))
            where skill.skillProcess.IsUseable(fighter, targets).Length == 0
            select (Worth: Worth(fighter, skill, targets) + (coming is ({ } striker, _, { } victims) ? danger * Relief(fighter, skill, targets, striker, victims) : 0), Choice: Choice.Use(fighter, skill, targets));
        var places = player.GetSwapPartners(fighter).Select(mate =>
            (Worth: danger - DangerAfter(fighter, mate) + TurnsInPlace * (Gain(fighter, mate) + Gain(mate, fighter)), Choice: Choice.Move(fighter, mate.positionInTeam)));
        foreach (var (_, choice) in moves.Concat(places).OrderByDescending(static move => move.Worth).ToList())
            if (fighter.Core.Choose(choice).Length == 0) return;
        player.Pass(fighter);
    }

    static ComingTurn? FindAnnounced(Character fighter) => ComingTurn.FindAimed(fighter) ?? ComingTurn.FindNext(fighter);

    /// <summary>The damage and the effects of a skill, in HP.</summary>
    static float Worth(Character fighter, SkillCore.Skill skill, List<Character> targets)
    {
        var blow = Advice.Weigh(skill, fighter, targets.FindAll(target => target.side != fighter.side));
        return blow.Worth + blow.Ends * EnemyBeaten + skill.ComingIcons.Sum(effect => Receivers(effect, fighter, targets).Sum(receiver => effect.Type switch
        {
            Heal => Math.Min(receiver.maxHP - receiver.HP, MostHealed) * (2 * receiver.HP < receiver.maxHP ? 1.5f : 1),
            Crit or Stunned or Disarm => 2 * TurnOfEffect,
            Weakened or AttackUp or AttackUpEx or Bled or Poisoned => TurnOfEffect * Math.Min(effect.Turns, MostTurns),
            Shield or ShieldEx or Blinded or AttackDown or Guarded => TurnOfProtection * Math.Min(effect.Turns, MostTurns),
            _ => 0,
        }));
    }

    static List<Character> Receivers(SkillBuff effect, Character fighter, List<Character> targets) =>
        effect.Target switch { BuffTargetType.Self => [fighter], BuffTargetType.Team or BuffTargetType.SelfAndTarget => [.. targets.Append(fighter).Distinct()], _ => targets };

    /// <summary>How much harder a fighter can strike in another's place.</summary>
    static float Gain(Character fighter, Character mate) => (Advice.FindFree(fighter, mate.positionInTeam)?.Worth ?? 0) - (Advice.FindFree(fighter, fighter.positionInTeam)?.Worth ?? 0);

    static float DangerAfter(Character fighter, Character mate)
    {
        var battle = fighter.Core;
        if (FindAnnounced(fighter)?.Striker is not { } striker || battle.Foresee(striker, fighter, mate) is not { } choice || striker.FindSkill(choice.Skill) is not { } blow) return 0;
        return Danger(striker, blow, [.. choice.Targets.Select(battle.GetCharacterByID).OfType<Character>().Where(target => target.side == fighter.side)]);
    }

    static float Danger(Character striker, SkillCore.Skill blow, List<Character> victims) => victims.Sum(victim =>
    {
        var (low, high) = blow.DealsDamage ? blow.skillProcess.Foresee(striker, victim) : default;
        return Math.Min((low + high) / 2f, victim.HP) + (high >= victim.HP ? MateSaved : 0) + (blow.Stuns ? TurnSaved : 0);
    });

    /// <summary>The part of the coming blow that a skill spares the team.</summary>
    static float Relief(Character fighter, SkillCore.Skill skill, List<Character> targets, Character striker, List<Character> victims)
    {
        // Any help is enough against a heavy blow.
        if (striker.HeavyBlow > 0 && skill.ComingIcons.Any(effect => BuffKind.Of(effect.Type) is var kind && (kind.IsDebuff ? targets.Contains(striker) && striker.ForeseeBuff(effect.Type) > 50
            : effect.Type is Heal or Shield or ShieldEx or BuffType.Barrier && Receivers(effect, fighter, targets).Exists(victims.Contains)))) return 1;
        if (targets.Contains(striker))
        {
            if (skill.DealsDamage && skill.skillProcess.Foresee(fighter, striker) is var (low, high) && striker.FallsTo((low + high) / 2)) return .9f;
            return Math.Min(1, skill.ComingIcons.Sum(effect => striker.ForeseeBuff(effect.Type) / 100f * effect.Type switch { Stunned or Disarm => 1, AttackDown => .5f, Blinded => .4f, _ => 0 }));
        }
        return skill.ComingIcons.Select(effect => Receivers(effect, fighter, targets).Count(victims.Contains) / (float)victims.Count
            * effect.Type switch { BuffType.Barrier or Immune => 1, Guarded => .7f, ShieldEx or DodgeUpEx => .6f, Shield or DodgeUp => .4f, _ => 0 }).DefaultIfEmpty().Max();
    }
}
