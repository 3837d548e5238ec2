/*
 * Describes the AllRounder skills as lists of steps that act in order on one use, which carries
 * the caster, the targets, the dice and the skill's record. Steps inside EachTarget treat the
 * targets one by one, those inside OnCaster only the caster. Chances are written as rolls compared
 * with a limit, so a changed limit must fit the direction of its comparison. SpiritTail ends most
 * lists, but a few skills place or replace it differently.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// AllRounder: solid attacks, first aid for the team, and ways to keep an enemy from attacking.

public sealed class SKI_ARD_001 : PlainSkill;

public sealed class SKI_ARD_002 : ScriptedSkill
{
    /// <summary>
    /// Blinds a target on a roll from 0 to 67. SpiritTail comes before these rolls, not at the end
    /// as in the other skills.
    /// </summary>
    protected override Step[] Level1 => [Opening, SpiritTail, EachTarget(Roll(99, r => r < 68, Gain(Blinded, M2)))];
    /// <summary>
    /// Only the limit differs from Level1: rolls up to 90 succeed, and the value is still M2.
    /// </summary>
    protected override Step[] Level2 => [Opening, SpiritTail, EachTarget(Roll(99, r => r < 91, Gain(Blinded, M2)))];
}

public sealed class SKI_ARD_003 : PlainSkill;

public sealed class SKI_ARD_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(ResUp, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(ResUp, 3)), SpiritTail];
}

public sealed class SKI_ARD_005 : ScriptedSkill
{
    /// <summary>
    /// Healing depends on the caster's power, not on the target, and the cast drops the fraction:
    /// with a power of 55 it is 5 + 5.5, so 10 points.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(HealPoints((use, _) => (int)(5 + use.Caster.Power * .1f))), SpiritTail];
    /// <summary>
    /// The same power of 55 gives 5 + 8.25 here, so 13 points.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(HealPoints((use, _) => (int)(5 + use.Caster.Power * .15f))), SpiritTail];
}

public sealed class SKI_ARD_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(Gain(Shield, 1)), EachTarget(Gain(Weakened, 1)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, OnCaster(Gain(Shield, 1)), EachTarget(Gain(Weakened, 2)), SpiritTail];
}

public sealed class SKI_ARD_007 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(ResUp, M1), Gain(Cure, M1)), SpiritTail];
}

public sealed class SKI_ARD_008 : PlainSkill;

public sealed class SKI_ARD_009 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackDown, 2), Gain(Weakened, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(AttackDown, 2), Gain(Weakened, 2)), SpiritTail];
}

public sealed class SKI_ARD_010 : PlainSkill;

public sealed class SKI_ARD_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Weakened, M2), Gain(Locked, M2)), SpiritTail];
    /// <summary>
    /// Only Locked has the higher fixed value. Weakened stays at 1.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Weakened, 1), Gain(Locked, 2)), SpiritTail];
}

public sealed class SKI_ARD_012 : PlainSkill;

public sealed class SKI_ARD_013 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Dazed, 1), Gain(AttackDown, 1)), SpiritTail];
}

public sealed class SKI_ARD_014 : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget((use, target) =>
        {
            // A roll of 10 or more locks the target at once. Only on 0 to 9 is FallsForIt asked,
            // and if it says no, the target gets no buff and a miss is shown. Each target has its
            // own roll, so one can escape while another is locked.
            if (use.Dice.Next(0, 101) >= 10 || FallsForIt(use, target)) target.AddBuff(Locked, use.Record.magnitue2, use.Caster.ID);
            else target.Look.ShowHit(new(Miss, false, false, true, null, "", use.Record.Landing));
        }),
        SpiritTail,
    ];
}

public sealed class SKI_ARD_015 : ScriptedSkill
{
    /// <summary>
    /// The roll decides only about the pull, which needs 50 or more. Weakened is a separate step
    /// and comes even if the pull fails.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Roll(99, r => r >= 50, Pull(M2)), Gain(Weakened, M2)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Roll(99, r => r >= 50, Pull(M2)), Gain(Weakened, 2)), SpiritTail];
}

public sealed class SKI_ARD_016 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Cure, 1)), SpiritTail];
    /// <summary>
    /// Gives the caster 20 spirit in a step of its own and then ends with SpiritCost in place of
    /// SpiritTail.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Cure, 1)), OnCaster(GainSpirit(20)), SpiritCost];
}

public sealed class SKI_ARD_001_ULT : ScriptedSkill
{
    /// <summary>
    /// Starts with CastBuff instead of Opening, and nothing here depends on a hit. While Disarm
    /// lasts, PlayerAI leaves out skills of the type Attack when it picks at random, and asks a
    /// script for its non-physical choice. DodgeDown is added from ultimate level 3.
    /// </summary>
    protected override Step[] Level1 =>
    [
        use => use.Process.CastBuff(use.Caster, use.Targets),
        EachTarget(
            Gain(Disarm, BuffEvent.None, BuffEvent.TurnSelfEnd, Grown(1, M1)),
            FromUltimateLevel(3, Gain(DodgeDown, BuffEvent.None, BuffEvent.Damaged, M1))),
        EmptySpirit,
    ];
}
