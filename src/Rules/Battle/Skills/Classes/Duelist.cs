/*
 * Builds the step lists for a class whose skills mix buffs with movement: Push, StepBack,
 * ChangePlaces and Flip. Steps run in array order, so the place of a move in the list decides
 * whether buffs are given before or after it. EachTarget repeats its steps for the targets, while
 * OnCaster and FirstTarget act on one fighter. Nothing is remembered in these classes between
 * uses.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Duelist: fast, changes places at will and breaks up the enemy's order.

public sealed class SKI_DUL_001 : ScriptedSkill
{
    protected override Step[] Level1 => [StrikeOrStop, SpiritTail];
}

public sealed class SKI_DUL_002 : ScriptedSkill
{
    /// <summary>
    /// The roll is inside EachTarget, so each target has its own chance. The two levels pass
    /// different ends of the range: 80 pushes only at level 1, 30 only at level 2, 60 at both.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(99, r => r >= 50, Push(M2))), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Roll(99, r => r <= 75, Push(M2))), SpiritTail];
}

public sealed class SKI_DUL_003 : PlainSkill;

public sealed class SKI_DUL_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(DodgeUp, 2), Gain(SpeedUp, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(DodgeUp, 2), Gain(SpeedUp, 2)), SpiritTail];
}

public sealed class SKI_DUL_005 : ScriptedSkill
{
    /// <summary>
    /// The swap is limited to the first target, as a swap with each one in turn would move the
    /// caster again and again. It comes before the gains here.
    /// </summary>
    protected override Step[] Level1 => [Opening, FirstTarget(ChangePlaces), EachTarget(Gain(DodgeUp, M1)), OnCaster(Gain(DodgeUp, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, FirstTarget(ChangePlaces), EachTarget(Gain(DodgeUp, 2)), OnCaster(Gain(DodgeUp, 2)), SpiritTail];
}

public sealed class SKI_DUL_006 : PlainSkill;

public sealed class SKI_DUL_007 : ScriptedSkill
{
    /// <summary>
    /// Here the swap is the last step, after the gains and SpiritTail, unlike in SKI_DUL_005.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(SpeedUp, M1)), OnCaster(Gain(SpeedUp, M1)), SpiritTail, FirstTarget(ChangePlaces)];
    protected override Step[] Level2 =>
    [
        Opening,
        EachTarget(Gain(SpeedUp, 2), Gain(DodgeUp, 1)),
        OnCaster(Gain(SpeedUp, 2), Gain(DodgeUp, 1)),
        SpiritTail,
        FirstTarget(ChangePlaces),
    ];
}

public sealed class SKI_DUL_008 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_DUL_009 : ScriptedSkill
{
    /// <summary>
    /// The limit belongs to the passing side: 25 blinds, 24 does not.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(100, r => r >= 25, Gain(Blinded, M1))), SpiritTail];
}

public sealed class SKI_DUL_010 : PlainSkill;

public sealed class SKI_DUL_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(DodgeUpEx, M1), Gain(Counter, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(DodgeUpEx, 2), Gain(Counter, 1)), SpiritTail];
}

public sealed class SKI_DUL_012 : PlainSkill;

public sealed class SKI_DUL_013 : ScriptedSkill
{
    /// <summary>
    /// Stealth comes last, so it is not yet in place while Opening and SpiritTail run.
    /// </summary>
    protected override Step[] Level1 => [Opening, SpiritTail, OnCaster(Gain(Stealth, M1))];
    protected override Step[] Level2 => [Opening, SpiritTail, OnCaster(Gain(Stealth, 2), Gain(AttackUp, 1))];
}

public sealed class SKI_DUL_014 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Push(1)), OnCaster(StepBack(1)), SpiritTail];
}

public sealed class SKI_DUL_015 : PlainSkill;

public sealed class SKI_DUL_016 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Push(M1)), SpiritTail];
}

public sealed class SKI_DUL_001_ULT : ScriptedSkill
{
    /// <summary>
    /// Flip and EmptySpirit run even after a miss; only Locked needs a hit.
    /// </summary>
    protected override Step[] Level1 => [Opening, Flip, UnlessMissed(EachTarget(Gain(Locked, M1))), EmptySpirit];
}
