/*
 * Scripts a pack of enemies with short lists: many skills only attack, others add one or two
 * buffs, and one calls more enemies. Effects follow the attack in array order; those in
 * UnlessMissed need a hit, while an OnCaster beside it does not. No list contains SpiritTail, so
 * spirit changes appear as explicit GainSpirit steps.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Street dogs and the machines that run with them.

public sealed class SKI_ENE001S_001 : ScriptedSkill
{
    /// <summary>
    /// The two events have the same type, so swapping them still compiles. Keep their order when
    /// copying a Gain.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M1))];
}

public sealed class SKI_ENE001S_002 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, M1))];
}

public sealed class SKI_ENE001S_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE001_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE001_001_BB : ScriptedSkill
{
    /// <summary>
    /// Both buffs go to the targets; the user gets nothing unless it is one of them.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, M1), Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M1)),
    ];
}

public sealed class SKI_ENE001_001_PCG : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(M3))];
}

public sealed class SKI_ENE001_001_R : ScriptedSkill
{
    /// <summary>
    /// Uses Strike alone, where its neighbours start with Opening.
    /// </summary>
    protected override Step[] Level1 => [Strike];
}

public sealed class SKI_ENE001_001_SP : ScriptedSkill
{
    /// <summary>
    /// A miss saves the target from AttackDown, but the user gains ResUp all the same.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        UnlessMissed(EachTarget(Gain(AttackDown, BuffEvent.None, BuffEvent.Attack, 1))),
        OnCaster(Gain(ResUp, BuffEvent.None, BuffEvent.RoundBegin, 1)),
    ];
}

public sealed class SKI_ENE001_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE001_002_BB : ScriptedSkill
{
    /// <summary>
    /// A separate roll for each target: 69 marks it, 70 does not.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Roll(99, r => r <= 69, Gain(SetCombo, BuffEvent.None, BuffEvent.Damaged, M2)))];
}

public sealed class SKI_ENE001_002_R : ScriptedSkill
{
    protected override Step[] Level1 => [Strike];
}

public sealed class SKI_ENE001_002_SP : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        UnlessMissed(EachTarget(Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 1))),
        OnCaster(Gain(ResUp, BuffEvent.None, BuffEvent.RoundBegin, 1)),
    ];
}

public sealed class SKI_ENE001_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 1))];
}

public sealed class SKI_ENE001_003_SP : ScriptedSkill
{
    public override bool CallsOnAndOn => true;

    /// <summary>
    /// Asks for the same enemy at places 0, 1 and 2, then gives Relentless to the user, not to the
    /// newcomers.
    /// </summary>
    protected override Step[] Level1 => [Opening, Summon("ENE001", 0, 1, 2), OnCaster(Gain(Relentless, BuffEvent.None, BuffEvent.TurnSelfEnd, 2))];
}

public sealed class SKI_ENE001_004 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(StepForward(1))];
}

public sealed class SKI_ENE001_005 : ScriptedSkill
{
    /// <summary>
    /// Spirit goes to the target and Cure to the user, once for each target.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(M2), ToCaster(Gain(Cure, BuffEvent.Instant, BuffEvent.None, M1)))];
}

public sealed class SKI_ENE001_006 : ScriptedSkill
{
    /// <summary>
    /// Here the first event is TurnSelfEnd and the second None, the other way round from most gains
    /// in these scripts. The user moves to the front only after the targets are locked.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Locked, BuffEvent.TurnSelfEnd, BuffEvent.None, 1)), OnCaster(ToFrontLine)];
}
