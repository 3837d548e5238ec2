/*
 * Sets out attacks, shields, shoves and a summoning skill as step lists for ScriptedSkill. Each
 * list starts with an opening that strikes or casts according to the skill's type, and the steps
 * after it change the targets, the user or both. Within one EachTarget or OnCaster, a fighter goes
 * through the steps from left to right before the next fighter's turn, so their order matters. The
 * lists are shared between uses and must not hold anything that belongs to a single battle.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Thugs: fists, pipes, stop signs and chainsaws.

public sealed class SKI_ENE002_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_001_PT : ScriptedSkill
{
    /// <summary>
    /// The shield and the move to the front happen even if an attack misses.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 2), ToFrontLine)];
}

public sealed class SKI_ENE002_001_R : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ResUp, 1))];
}

public sealed class SKI_ENE002_001_RCSM : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, 2), StepForward(2))];
}

public sealed class SKI_ENE002_001_RWC : ScriptedSkill
{
    public override bool CallsOnAndOn => true;

    /// <summary>
    /// Summoning sits in a step of its own because the places depend on where the user stands at
    /// that moment, which is unknown when the list is built.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        use =>
        {
            // One place nearer the front than the user, but not below 0: position 2 gives 1, and
            // position 0 stays 0. It is worked out once, so the three summons name the same place
            // even if one of them shifts the user.
            var ahead = Math.Max(0, use.Caster.positionInTeam - 1);
            Summon("ENE001_R_PatrolDrone", ahead, ahead, ahead)(use);
        },
        EachTarget(Gain(ResUp, BuffEvent.None, BuffEvent.TurnSelfBegin, 1)),
    ];
}

public sealed class SKI_ENE002_001_ST : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ShieldEx, BuffEvent.None, BuffEvent.TurnSelfBegin, 1), ToFrontLine)];
}

public sealed class SKI_ENE002_002 : ScriptedSkill
{
    /// <summary>
    /// A firm target stays in place, but the user still goes to the front. After a miss neither of
    /// them moves.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Push(1)), OnCaster(ToFrontLine)];
}

public sealed class SKI_ENE002_002_PT : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_002_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(AttackDown, BuffEvent.None, BuffEvent.Attack, 1))];
}

public sealed class SKI_ENE002_002_RCSM : ScriptedSkill
{
    public override bool BreaksShields => true;

    /// <summary>
    /// The check for a shield has to come before the two Lose steps, or it would find nothing and
    /// the trait would not be shown. Weakened goes to each target, shielded or not, and a miss does
    /// not prevent it.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(
            When(
                (_, target) => target.IsHasBuff(Shield) || target.IsHasBuff(ShieldEx),
                (_, target) => target.Look.ShowTrait(Records.Trait.TraitType.BROKEN_SHIELD)),
            Lose(Shield), Lose(ShieldEx), Gain(Weakened, M2)),
    ];
}

public sealed class SKI_ENE002_002_RWC : ScriptedSkill
{
    public override bool isSuperMove => true;

    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_002_ST : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 2))];
}

public sealed class SKI_ENE002_003_PT : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE002_003_RCSM : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_003_RWC : ScriptedSkill
{
    /// <summary>
    /// This short form of Gain names no events, and leaves the updating and expiry of the buff to
    /// AddBuff.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Weakened, 2))];
}

public sealed class SKI_ENE002_003_SH : ScriptedSkill
{
    /// <summary>
    /// The record's magnitue3 is the number of places and its magnitue1 the count for the shield,
    /// so swapping them in the data changes both effects.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(StepForward(M3), Gain(Shield, M1))];
}

public sealed class SKI_ENE002_003_ST : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE002_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE002_004_R : ScriptedSkill
{
    /// <summary>
    /// A user who is also among the targets gets Guarded besides its own two buffs.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Guarded, 1)), OnCaster(Gain(Shield, 1), Gain(ResUp, 1))];
}

public sealed class SKI_ENE002_005 : ScriptedSkill
{
    /// <summary>
    /// Here magnitue2 is a percentage, not a number of points, and the loss follows even after a
    /// miss.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(LoseSpirit(M2))];
}

public sealed class SKI_ENE002_005_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Push(1)), OnCaster(ToFrontLine)];
}

public sealed class SKI_ENE002_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 1))];
}

public sealed class SKI_ENE002_006_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, 2))];
}
