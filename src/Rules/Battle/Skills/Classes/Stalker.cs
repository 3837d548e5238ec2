/*
 * Describes a class that mostly wears its targets down with Poisoned and Weakened, and in a few
 * skills strengthens fighters instead. Every script is an ordered list: Opening or OpeningOrStop,
 * then the effects, then the spirit step. Where Level2 is given, it repeats the whole list with
 * other amounts or extra effects, so a change to the common part has to be made in both lists.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Stalker: poison, smoke and attacks from the back; more dangerous with every round.

public sealed class SKI_STK_001 : PlainSkill;

public sealed class SKI_STK_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Poisoned, M2)), SpiritTail];
}

public sealed class SKI_STK_003 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Poisoned, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Poisoned, 2)), SpiritTail];
}

public sealed class SKI_STK_004 : ScriptedSkill
{
    /// <summary>
    /// HP is read when this step runs, after Opening and the two gains. The product is taken before
    /// the whole-number division, since 20 / 100 alone would be 0. With a maximum of 99 the limit
    /// is 1980 / 100 = 19, so 18 HP brings AttackDown and 19 does not.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(Poisoned, M2), Gain(Weakened, 1), When((_, target) => target.HP < target.maxHP * 20 / 100, Gain(AttackDown, 1))),
        SpiritTail,
    ];
    /// <summary>
    /// The limit doubles: with a maximum of 99 it is 39, so a target at 30 HP gets AttackDown here
    /// but not at level 1.
    /// </summary>
    protected override Step[] Level2 =>
    [
        Opening,
        EachTarget(Gain(Poisoned, 3), Gain(Weakened, 3), When((_, target) => target.HP < target.maxHP * 40 / 100, Gain(AttackDown, 1))),
        SpiritTail,
    ];
}

public sealed class SKI_STK_005 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Weakened, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Weakened, 1)), SpiritTail];
}

public sealed class SKI_STK_006 : ScriptedSkill
{
    /// <summary>
    /// Each target is rolled for on its own: 30 poisons, 29 does not. Level2 has no roll, so only
    /// the amount remains to be set there.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Roll(100, r => r >= 30, Gain(Poisoned, M2))), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Poisoned, 2)), SpiritTail];
}

public sealed class SKI_STK_007 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Purged), SpiritTail];
    /// <summary>
    /// Purged comes first, so it cannot act on the Weakened that this same use gives.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Purged, Gain(Weakened, 1)), SpiritTail];
}

public sealed class SKI_STK_008 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AccUp, 1), Gain(Crit, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(AccUp, 2), Gain(Crit, 1)), SpiritTail];
}

public sealed class SKI_STK_009 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Crit, M1), Gain(ResUp, M1)), SpiritTail];
    /// <summary>
    /// Shield is outside EachTarget: the caster gains it once, however many targets there are.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Crit, 2), Gain(ResUp, 2)), OnCaster(Gain(Shield, 1)), SpiritTail];
}

public sealed class SKI_STK_010 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(SpeedUp, M1), Gain(Crit, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(SpeedUp, 2), Gain(Crit, 2)), OnCaster(Gain(AccUp, 1)), SpiritTail];
}

public sealed class SKI_STK_011 : ScriptedSkill
{
    /// <summary>
    /// SpiritTail runs before the targets are weakened, while the other lists here keep the spirit
    /// step for the end.
    /// </summary>
    protected override Step[] Level1 => [Opening, SpiritTail, EachTarget(Gain(Weakened, M2))];
}

public sealed class SKI_STK_012 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(HoldFast, M1)), SpiritTail];
}

public sealed class SKI_STK_013 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Weakened, M2)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Weakened, 2), Gain(Poisoned, 1)), SpiritTail];
}

public sealed class SKI_STK_014 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Poisoned, M2)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Poisoned, 2)), SpiritTail];
}

public sealed class SKI_STK_015 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_STK_016 : PlainSkill;

public sealed class SKI_STK_001_ULT : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EmptySpirit];
}
