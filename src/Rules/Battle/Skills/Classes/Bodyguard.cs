/*
 * Describes skills as data: Level1, and Level2 where a skill has a second form, give the steps in
 * the order they take effect. Opening steps and SpiritTail work on the whole use, while OnCaster
 * and EachTarget hand a fighter to the steps inside them. The classes keep no state, so a skill is
 * changed through its lists alone, and moving a step changes what the later ones find.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Bodyguard: stands in front, covers the others, and pushes enemies out of their line.

public sealed class SKI_BDG_001 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(ToFrontLine), EachTarget(Push(M2)), SpiritTail];
}

public sealed class SKI_BDG_002 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(ToFrontLine, Gain(HoldFast, M1)), SpiritTail];
}

public sealed class SKI_BDG_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(HoldFast, M1 - 1), Gain(Shield, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(HoldFast, 2), Gain(Shield, 2)), SpiritTail];
}

public sealed class SKI_BDG_004 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, SpiritTail, EachTarget(Push(M2))];
}

public sealed class SKI_BDG_005 : PlainSkill;

public sealed class SKI_BDG_006 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Shield, M1)), SpiritTail];
}

public sealed class SKI_BDG_007 : ScriptedSkill
{
    /// <summary>
    /// The roll sits inside EachTarget, so each target gets its own: 50 pushes, 49 doesn't.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, SpiritTail, EachTarget(Roll(99, r => r >= 50, Push(M2)))];
}

public sealed class SKI_BDG_008 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ShieldEx, M1), Gain(Provoked, M1)), SpiritTail];
}

public sealed class SKI_BDG_009 : ScriptedSkill
{
    /// <summary>
    /// The caster gives its own Guarded away. The loss is inside EachTarget, so without a target
    /// the caster keeps it.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Guarded, M1), ToCaster(Lose(Guarded))), OnCaster(Gain(Shield, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Guarded, 2), Gain(Shield, 2), ToCaster(Lose(Guarded))), SpiritTail];
}

public sealed class SKI_BDG_010 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Shield, M1), Gain(HoldFast, M1)), SpiritTail];
}

public sealed class SKI_BDG_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Shield, M1)), SpiritTail];
    /// <summary>
    /// Shields the targets instead of the caster, who gets nothing here unless it is a target too.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Shield, 2)), SpiritTail];
}

public sealed class SKI_BDG_012 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Provoked, M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(Provoked, 2), Gain(Shield, 1)), SpiritTail];
}

public sealed class SKI_BDG_013 : PlainSkill;

public sealed class SKI_BDG_014 : PlainSkill;

public sealed class SKI_BDG_015 : PlainSkill;

public sealed class SKI_BDG_016 : ScriptedSkill
{
    /// <summary>
    /// Exactly 30% still counts as low: with a maxHP of 200, 60 HP heals 30 points and 61 HP heals
    /// 15.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(Lose(Blinded), Lose(Weakened), HealPoints((_, self) => self.HP > self.maxHP * 30 / 100 ? 15 : 30)),
        SpiritTail,
    ];
    /// <summary>
    /// The cast comes after the doubling, so less is lost to rounding: a Power of 57 heals 11, or
    /// 22 (from 22.8) at 20% HP or below.
    /// </summary>
    protected override Step[] Level2 =>
    [
        Opening,
        OnCaster(Lose(Blinded), Lose(Weakened), HealPoints((_, self) => (int)(self.Power * .2f * (self.HP > self.maxHP * 20 / 100 ? 1 : 2)))),
        SpiritTail,
    ];
}

public sealed class SKI_BDG_001_ULT : ScriptedSkill
{
    /// <summary>
    /// EmptySpirit stands outside UnlessMissed, so a miss costs the spirit but gives no buffs.
    /// HoldFast joins from ultimate level 3.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        UnlessMissed(EachTarget(
            Gain(Immune, BuffEvent.None, BuffEvent.RoundEnd, Grown(2, M1)),
            FromUltimateLevel(3, Gain(HoldFast, BuffEvent.None, BuffEvent.TurnSelfBegin, M1)))),
        EmptySpirit,
    ];
}
