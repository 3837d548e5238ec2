/*
 * Scripts enemy skills that stun, daze and push, and that often strengthen or burden the user as
 * well. Gain comes in two forms: with an amount alone, or with two buff events before the amount.
 * What is put in EachTarget happens per target, even when ToCaster turns it on the user; what is
 * put in OnCaster happens once per use. There is no Level2 here, so each skill has a single list.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Big thugs: slow, hard to move, and dangerous for the front line.

public sealed class SKI_ENE004_001 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(GainSpirit(M3))];
}

public sealed class SKI_ENE004_001_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE004_001_R_2 : ScriptedSkill
{
    /// <summary>
    /// Rolled for each target: 51 stuns, 50 does not.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(99, r => r >= 51, Gain(Stunned, BuffEvent.TurnSelfBegin, BuffEvent.TurnSelfEnd, 1)))];
}

public sealed class SKI_ENE004_001_R_3 : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2)),
        OnCaster(Gain(Immune, BuffEvent.None, BuffEvent.RoundEnd, 3)),
    ];
}

public sealed class SKI_ENE004_001_R_4 : ScriptedSkill
{
    /// <summary>
    /// The user strikes itself down last. Placed earlier, the 999 would land before the targets are
    /// dazed. It has no test for a miss.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2)),
        use => use.Caster.DamagedWithOutAttack(999),
    ];
}

public sealed class SKI_ENE004_002 : ScriptedSkill
{
    /// <summary>
    /// The user pays with a stun of its own, 1 against the targets' 2, and has ResUp before that
    /// stun is given.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(Stunned, BuffEvent.TurnSelfBegin, BuffEvent.TurnSelfEnd, 2)),
        OnCaster(Gain(ResUp, BuffEvent.None, BuffEvent.RoundBegin, 5), Gain(Stunned, BuffEvent.TurnSelfBegin, BuffEvent.TurnSelfEnd, 1)),
    ];
}

public sealed class SKI_ENE004_002_R : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Stunned, BuffEvent.TurnSelfBegin, BuffEvent.TurnSelfEnd, 2))];
}

public sealed class SKI_ENE004_002_R_2 : ScriptedSkill
{
    /// <summary>
    /// StepBack stands beside the roll, not inside it: a 41 spares the target the stun, but it is
    /// still moved back by 2.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(99, r => r <= 40, Gain(Stunned, 1)), StepBack(2))];
}

public sealed class SKI_ENE004_003 : ScriptedSkill
{
    public override bool isSuperMove => true;
    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// The heal and Cure go to the target, the rest to the user, once per target: two targets bring
    /// AttackUp 2 twice.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(
            HealPoints(50, after: 1.7f),
            Gain(Cure, BuffEvent.Instant, BuffEvent.None, 1),
            ToCaster(Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 2)),
            ToCaster(Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 4)),
            ToCaster(GainSpirit(M3))),
    ];
}

public sealed class SKI_ENE004_003_R : ScriptedSkill
{
    public override bool isSuperMove => true;
    public override bool isUsableOnDisarmed => false;

    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE004_004 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(LoseSpirit(M4))];
}

public sealed class SKI_ENE004_004_R : ScriptedSkill
{
    /// <summary>
    /// Both moves depend on getting past OpeningOrStop. The targets are pushed before the user goes
    /// to the front.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Push(2)), OnCaster(ToFrontLine, Gain(ResUp, 2))];
}

public sealed class SKI_ENE004_005 : ScriptedSkill
{
    /// <summary>
    /// Three targets give three gains of Counter but a single ResUp, because only Counter is inside
    /// EachTarget.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(ToCaster(Gain(Counter, BuffEvent.None, BuffEvent.Damaged, 1))),
        OnCaster(Gain(ResUp, BuffEvent.None, BuffEvent.RoundBegin, 1)),
    ];
}

public sealed class SKI_ENE004_005_R : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, 1))];
}

public sealed class SKI_ENE004_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, M2), Push(1))];
}
