/*
 * Builds scripts that heal, move spirit about and hand out buffs, using fixed amounts or amounts
 * worked out from a fighter's values. Amounts given as a lambda are computed during the use, from
 * the caster and the target at hand. Spirit is settled by SpiritTail in most lists, but some use
 * SpiritGain, SpiritCost or EmptySpirit, so the last step should not be copied blindly.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Trickster: heals and strengthens the team, and confuses the enemy.

public sealed class SKI_TST_001 : PlainSkill;

public sealed class SKI_TST_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(HealPoints(15)), SpiritTail];
    /// <summary>
    /// A fifth of the target's own Power, with the fraction cut off: 48 gives 9, and anything below
    /// 5 gives 0.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(HealPoints((_, target) => (int)(target.Power * .2f))), SpiritTail];
    /// <summary>
    /// Goes with Level2, where the heal depends on the target; level 1 heals a fixed 15. Change the
    /// two together.
    /// </summary>
    public override bool HealsByTargetsAttack => skill.level > 1;
}

public sealed class SKI_TST_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Blinded, M2), Gain(Dazed, M2)), SpiritTail];
}

public sealed class SKI_TST_004 : PlainSkill;

public sealed class SKI_TST_005 : ScriptedSkill
{
    /// <summary>
    /// The caster loses spirit first, hit or miss. SpiritTail takes only the use, so a lambda fits
    /// it into EachTarget; there it runs once per target, and not at all after a miss.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(LoseSpirit(M4)),
        UnlessMissed(EachTarget(Gain(Weakened, M2), Gain(Dazed, M2), (use, _) => SpiritTail(use))),
    ];
}

public sealed class SKI_TST_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Stunned, M2)), SpiritTail];
}

public sealed class SKI_TST_007 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AccUp, M1), Gain(Cure, M1)), SpiritTail];
}

public sealed class SKI_TST_008 : ScriptedSkill
{
    /// <summary>
    /// The heal is half of a new roll in the skill's damage range, not half of the damage done: a
    /// roll of 16 heals 8.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, use => use.Caster.Heal(use.Dice.Next(use.Record.minDamage, use.Record.maxDamage) / 2), SpiritTail];
}

public sealed class SKI_TST_009 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Dazed, M2), Gain(Weakened, 1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(Gain(Dazed, 1), Gain(Weakened, 2), Gain(AttackDown, 1)), SpiritTail];
}

public sealed class SKI_TST_010 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, M2)), SpiritTail];
}

public sealed class SKI_TST_011 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackUp, M1)), SpiritTail];
}

public sealed class SKI_TST_012 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, M2)), SpiritTail];
}

public sealed class SKI_TST_013 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(LoseSpirit(M1)), SpiritGain];
}

public sealed class SKI_TST_014 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(HealPoints(M1)), SpiritTail];
    /// <summary>
    /// Cuts off the fraction: a maximum of 90 gives 13, not 13.5.
    /// </summary>
    protected override Step[] Level2 => [Opening, EachTarget(HealPoints((_, target) => (int)(target.maxHP * .15f))), SpiritTail];
}

public sealed class SKI_TST_015 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(M1)), SpiritTail];
    protected override Step[] Level2 => [Opening, EachTarget(GainSpirit(20)), OnCaster(GainSpirit(40)), SpiritCost];
}

public sealed class SKI_TST_016 : ScriptedSkill
{
    /// <summary>
    /// OneTarget stands before Opening, so that the narrowing already counts for the attack and not
    /// just for DodgeDown.
    /// </summary>
    protected override Step[] Level1 => [OneTarget, Opening, UnlessMissed(EachTarget(Gain(DodgeDown, M2))), SpiritTail];
}

public sealed class SKI_TST_001_ULT : ScriptedSkill
{
    /// <summary>
    /// The switch binds tighter than the plus, so it picks only the bonus: 40 Power at level 3
    /// heals 40 + 50 = 90. Levels other than 2 and 3 get 10.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(HealPoints((use, _) => use.Caster.Power + use.Record.level switch { 2 => 30, 3 => 50, _ => 10 }, after: 1.7f)),
        EmptySpirit,
    ];
}
