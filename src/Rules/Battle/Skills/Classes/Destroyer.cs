/*
 * Turns the skills of one fighter class into lists of steps, which work in array order on a single
 * use of the skill. A list starts with Opening or OpeningOrStop, hands out buffs through
 * EachTarget or OnCaster and settles spirit with SpiritTail, or with EmptySpirit for the ultimate.
 * The classes hold no state, and a class based on PlainSkill adds nothing to it.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Destroyer: the heaviest attacks in the game, which weaken its own defence.

public sealed class SKI_DTY_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, SpiritTail, OnCaster(Gain(AttackUp, M1), Gain(SpeedUp, 1))];
    /// <summary>
    /// A full list with its own Opening and SpiritTail, not an addition to Level1: Crit stands
    /// where Level1 has SpeedUp.
    /// </summary>
    protected override Step[] Level2 => [Opening, SpiritTail, OnCaster(Gain(AttackUp, 2), Gain(Crit, 1))];
}

public sealed class SKI_DTY_002 : PlainSkill;

public sealed class SKI_DTY_003 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Bled, 2)), SpiritTail];
}

public sealed class SKI_DTY_004 : ScriptedSkill
{
    /// <summary>
    /// ToCaster sits inside EachTarget, so the caster gains Provoked once for each target: three
    /// targets, three gains.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(AttackDown, M2), ToCaster(Gain(Provoked, M2))), SpiritTail];
}

public sealed class SKI_DTY_005 : PlainSkill;

public sealed class SKI_DTY_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2)), SpiritTail];
}

public sealed class SKI_DTY_007 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Crit, M1)), SpiritTail];
}

public sealed class SKI_DTY_008 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, 1)), SpiritTail];
}

public sealed class SKI_DTY_009 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(Gain(Weakened, M2)), SpiritTail];
}

public sealed class SKI_DTY_010 : ScriptedSkill
{
    /// <summary>
    /// AccUp is kept one below AttackUp: 3 of one goes with 2 of the other.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1), Gain(AccUp, M1 - 1)), SpiritTail];
}

public sealed class SKI_DTY_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Counter, M1), Gain(Shield, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(Counter, 2), Gain(Shield, 2)), SpiritTail];
}

public sealed class SKI_DTY_012 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Bled, M2)), SpiritTail];
}

public sealed class SKI_DTY_013 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Stunned, M2)), SpiritTail];
}

public sealed class SKI_DTY_014 : PlainSkill;

public sealed class SKI_DTY_015 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(AttackDown, M2), ToCaster(Gain(Provoked, M2))), SpiritTail];
}

public sealed class SKI_DTY_016 : ScriptedSkill
{
    /// <summary>
    /// Only the caster's Weakened depends on a hit; SpiritTail stands outside UnlessMissed and runs
    /// either way.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(Gain(Weakened, M2))), SpiritTail];
}

public sealed class SKI_DTY_001_ULT : ScriptedSkill
{
    /// <summary>
    /// Shared by the icon and the step, so that both begin at the same level.
    /// </summary>
    const int StunsFrom = 3;

    /// <summary>
    /// Level 2 gives an empty list, level 3 one icon. Its amount of 1 repeats the Gain below and
    /// must be changed with it.
    /// </summary>
    public override IReadOnlyList<SkillBuff> LateIcons => skill.level >= StunsFrom ? [new(Stunned, BuffTargetType.Enemy, 1)] : [];

    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        EachTarget(FromUltimateLevel(2, Push(3)), FromUltimateLevel(StunsFrom, Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, 1))),
        EmptySpirit,
    ];
}
