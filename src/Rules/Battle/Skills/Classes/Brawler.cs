/*
 * Lists the steps of the Brawler's skills, mostly an opening, then effects on the targets or the
 * caster, then SpiritTail. Chances are written as Roll with a test on the number rolled, and the
 * test may favour high or low numbers, so read its direction before changing a threshold. Two
 * skills open with a combo through ExecuteCombo instead of the usual opening.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Brawler: pulls enemies to the front and strikes harder the longer the fight lasts.

public sealed class SKI_BRL_001 : PlainSkill;

public sealed class SKI_BRL_002 : ScriptedSkill
{
    /// <summary>
    /// Dazed is outside the Roll and so doesn't depend on it. Only the push needs a 75 or more.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, M2), Roll(99, r => r >= 75, Push(M2))), SpiritTail];
}

public sealed class SKI_BRL_003 : PlainSkill;

public sealed class SKI_BRL_004 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(99, r => r >= 70, Pull(M2))), SpiritTail];
}

public sealed class SKI_BRL_005 : ScriptedSkill
{
    public override bool CallsMarkers => true;

    /// <summary>
    /// SpiritTail takes the whole use, so a lambda turns it into a fighter step. Inside EachTarget
    /// it runs after each target's roll, not once at the end of the list.
    /// </summary>
    protected override Step[] Level1 => [ComboOrStop(ExecuteCombo), EachTarget(Roll(99, r => r >= 50, Push(M2)), (use, _) => SpiritTail(use))];
}

public sealed class SKI_BRL_006 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, SpiritTail, OnCaster(Gain(Shield, M1))];
}

public sealed class SKI_BRL_007 : PlainSkill;

public sealed class SKI_BRL_008 : PlainSkill;

public sealed class SKI_BRL_009 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Shield, 2), Gain(Counter, M1)), SpiritTail];
    /// <summary>
    /// Only Counter differs from Level1; Shield stays at 2.
    /// </summary>
    protected override Step[] Level2 => [Opening, OnCaster(Gain(Shield, 2), Gain(Counter, 2)), SpiritTail];
}

public sealed class SKI_BRL_010 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Stunned, M2)), SpiritTail];
}

public sealed class SKI_BRL_011 : ScriptedSkill
{
    /// <summary>
    /// Low rolls win here: 50 pulls and 51 doesn't, so raising the number makes the pull more
    /// likely. Weakened doesn't depend on the roll.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(99, r => r <= 50, Pull(M2)), Gain(Weakened, M2)), SpiritTail];
}

public sealed class SKI_BRL_012 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackUp, M1)), SpiritTail];
}

public sealed class SKI_BRL_013 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Locked, M2), Gain(DodgeDown, M2)), SpiritTail];
}

public sealed class SKI_BRL_014 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), OnCaster(ToFrontLine, Gain(Shield, M1), Gain(AttackUp, M1)), SpiritTail];
}

public sealed class SKI_BRL_015 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(AttackUp, 3), Gain(Crit, 1)), SpiritTail];
}

public sealed class SKI_BRL_016 : ScriptedSkill
{
    /// <summary>
    /// SpeedUp is one higher than AttackUpEx: an M1 of 2 gives 2 and 3.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, M1), Gain(SpeedUp, M1 + 1)), SpiritTail];
}

public sealed class SKI_BRL_001_ULT : ScriptedSkill
{
    /// <summary>
    /// The level steps add up: ultimate level 2 brings Cure, and level 3 brings Cure and
    /// Relentless. Nothing is under UnlessMissed, so the buffs don't depend on a hit.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(
            Gain(Crit, BuffEvent.None, BuffEvent.Attack, M1),
            Gain(AttackUpEx, BuffEvent.None, BuffEvent.Attack, M1),
            Gain(ShieldEx, BuffEvent.None, BuffEvent.TurnSelfBegin, M1),
            FromUltimateLevel(2, Gain(Cure, BuffEvent.Instant, BuffEvent.None, M1)),
            FromUltimateLevel(3, Gain(Relentless, BuffEvent.None, BuffEvent.TurnSelfEnd, M1))),
        EmptySpirit,
    ];
}
