/*
 * Scripts two kinds of enemy skill that work as a pair: some leave SetCombo on their targets,
 * others open with ComboOpening and ExecuteCombo. The classes share no field; the link between the
 * two is the buff that stays on the fighter after the first skill is over. Many skills also move
 * the user, through ToCaster inside EachTarget, which ties the move to having a target.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// The people at the concert: emos, punks and the crew. One marks a fighter, the next one strikes there.

public sealed class SKI_ENE005_001 : ScriptedSkill
{
    /// <summary>
    /// HoldFast and Provoked are gained by the user once per target healed.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(HealPercent(30), ToCaster(Gain(HoldFast, M1)), ToCaster(Gain(Provoked, M1)))];
}

public sealed class SKI_ENE005_001_G : ScriptedSkill
{
    /// <summary>
    /// The user steps forward before the mark is set. This SetCombo has Damaged as its second
    /// event; SKI_ENE006_002_G and SKI_ENE007_001_G pass RoundBegin, so the marks are not
    /// interchangeable.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(ToCaster(StepForward(M1)), Gain(SetCombo, BuffEvent.None, BuffEvent.Damaged, M2))];
}

public sealed class SKI_ENE005_002 : ScriptedSkill
{
    /// <summary>
    /// Without a target the user does not move; with two it steps forward twice.
    /// </summary>
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), EachTarget(ToCaster(StepForward(M1)))];
}

public sealed class SKI_ENE005_002_G : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(ToCaster(StepForward(M1)), Gain(SetCombo, BuffEvent.None, BuffEvent.Damaged, M2), Gain(Dazed, M2))];
}

public sealed class SKI_ENE005_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(ToCaster(StepForward(M1)), Gain(Weakened, M2))];
}

public sealed class SKI_ENE005_003_G : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), EachTarget(ToCaster(StepBack(1)))];
}

public sealed class SKI_ENE005_004_G : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(ToCaster(StepBack(1)), Gain(Weakened, M1), Gain(SetCombo, BuffEvent.None, BuffEvent.Damaged, M2))];
}

public sealed class SKI_ENE006_001 : ScriptedSkill
{
    /// <summary>
    /// Everything here falls on the user, Weakened included, and only once, whatever the number of
    /// targets.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(Gain(Weakened, M2), Gain(ResUp, BuffEvent.None, BuffEvent.TurnSelfBegin, M1), Gain(Relentless, BuffEvent.None, BuffEvent.TurnSelfEnd, 2), GainSpirit(M3)),
    ];
}

public sealed class SKI_ENE006_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE006_002_G : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(SetCombo, BuffEvent.None, BuffEvent.RoundBegin, M2), Gain(Weakened, M2))];
}

public sealed class SKI_ENE006_003 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo)];
}

public sealed class SKI_ENE006_003_G : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE007_001 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo)];
}

public sealed class SKI_ENE007_001_G : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(SetCombo, BuffEvent.None, BuffEvent.RoundBegin, M2))];
}

public sealed class SKI_ENE007_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE007_002_G : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Weakened, M1), Gain(Poisoned, M2))];
}
