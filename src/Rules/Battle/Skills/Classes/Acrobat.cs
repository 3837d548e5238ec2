/*
 * Gives the Acrobat skills their effects: a scripted class returns an ordered list of steps for
 * Level1, some also for Level2, and the plain ones add none. A list starts with Opening or
 * OpeningOrStop, then puts buffs on the targets or the caster, and closes with SpiritTail, or with
 * EmptySpirit in the ultimate. Where Level1 reads M1 or M2, Level2 has fixed numbers, so changing
 * those values leaves Level2 as it is.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Acrobat: quick kicks, bleeding wounds, and tricks that strengthen the next attack.

public sealed class SKI_ACB_001 : ScriptedSkill
{
    /// <summary>
    /// A single roll picks one buff for the caster: 0 to 33 gives AttackUp, 34 to 66 Shield, and
    /// anything higher Weakened.
    /// </summary>
    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        use => use.Caster.AddBuff(use.Dice.Next(0, 99) switch { <= 33 => AttackUp, <= 66 => Shield, _ => Weakened }, 1, use.Caster.ID),
        SpiritTail,
    ];
    /// <summary>
    /// Shield is certain here. The roll decides only the second buff: AttackUp up to 50, Weakened
    /// from 51.
    /// </summary>
    protected override Step[] Level2 =>
    [
        OpeningOrStop,
        OnCaster(Gain(Shield, 1)),
        use => use.Caster.AddBuff(use.Dice.Next(0, 99) <= 50 ? AttackUp : Weakened, 1, use.Caster.ID),
        SpiritTail,
    ];
}

public sealed class SKI_ACB_002 : PlainSkill;

public sealed class SKI_ACB_003 : PlainSkill;

public sealed class SKI_ACB_004 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Bled, 2)), SpiritTail];
}

public sealed class SKI_ACB_005 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2)), SpiritTail];
}

public sealed class SKI_ACB_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2)), SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Bled, 2)), SpiritTail];
}

public sealed class SKI_ACB_007 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1), Gain(Crit, M2)), SpiritTail];
}

public sealed class SKI_ACB_008 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, SpiritTail];
    protected override Step[] Level2 => [OpeningOrStop, EachTarget(Gain(Bled, 1)), SpiritTail];
}

public sealed class SKI_ACB_009 : PlainSkill;

public sealed class SKI_ACB_010 : PlainSkill;

public sealed class SKI_ACB_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(DodgeUpEx, M1)), SpiritTail];
}

public sealed class SKI_ACB_012 : ScriptedSkill
{
    /// <summary>
    /// These buffs go to the caster, not to the targets. They come after OpeningOrStop, so a use
    /// that stops there doesn't bring them.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, OnCaster(Gain(DodgeDown, M2), Gain(Dazed, M2), Gain(Weakened, M2)), SpiritTail];
}

public sealed class SKI_ACB_013 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackUpEx, M1)), OnCaster(Gain(AttackUpEx, M1)), SpiritTail];
    /// <summary>
    /// Has no step for the caster, unlike Level1. The caster gains these buffs only as one of the
    /// targets.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(Gain(AttackUpEx, 1), Gain(DodgeUp, 1)), SpiritTail];
}

public sealed class SKI_ACB_014 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(DodgeUp, M1)), SpiritTail];
}

public sealed class SKI_ACB_015 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(DodgeUp, M1), Gain(Crit, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, OnCaster(Gain(DodgeUp, 2), Gain(Crit, 2)), SpiritTail];
}

public sealed class SKI_ACB_016 : ScriptedSkill
{
    /// <summary>
    /// Only the Bled step depends on a hit. SpiritTail stands outside UnlessMissed, so it also
    /// follows a miss.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Bled, M2))), SpiritTail];
}

public sealed class SKI_ACB_001_ULT : ScriptedSkill
{
    /// <summary>
    /// Ultimate level 2 brings Bled, and level 3 adds Weakened to it. EmptySpirit is outside
    /// UnlessMissed, so the spirit is emptied after a miss too.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        UnlessMissed(EachTarget(
            FromUltimateLevel(2, Gain(Bled, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2)),
            FromUltimateLevel(3, Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 2)))),
        EmptySpirit,
    ];
}
