/*
 * Defines cards as lists of steps on top of Card, or as PlainCard where the attack and the spirit
 * change are enough. Effects that need a hit are wrapped in UnlessMissed, and the spirit step
 * stays outside it so that it also runs after a miss. Gain gives a buff at once, while Promise and
 * PromiseHealing set up a passive one that acts on a later event.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;
using Passive = Dorvane.Rules.Battle.PassiveBuff.PassiveBuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards 028 to 055.

public sealed class SKI_CRD_028 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Pull(3))), SpiritTail];
}

public sealed class SKI_CRD_029 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Pull(3), Gain(Locked, M2))), SpiritTail];
}

public sealed class SKI_CRD_031 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(BloodRite, 4))), SpiritTail];
}

public sealed class SKI_CRD_033 : Card
{
    /// <summary>
    /// Only AttackUpEx is given at once. The healing and AttackUp wait for GainBuffWhenHit, and the
    /// healing is measured by damage, not by maximum HP as in SKI_CRD_107.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(
            Gain(AttackUpEx, BuffEvent.None, BuffEvent.Attack, 1),
            PromiseHealing(Passive.GainBuffWhenHit, 4, 100, BaseValueType.DAMAGE),
            Promise(Passive.GainBuffWhenHit, 4, AttackUp)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_034 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, M1), Gain(Crit, M1)), SpiritTail];
}

public sealed class SKI_CRD_036 : Card
{
    /// <summary>
    /// Targets and caster are served by separate steps, so a caster that is also a target would be
    /// served twice.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(SpeedUp, M1), Gain(DodgeUp, 1)), OnCaster(Gain(SpeedUp, M1), Gain(DodgeUp, 1)), SpiritTail];
}

public sealed class SKI_CRD_037 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(HealShare(40)), SpiritCost];
}

/// <summary>Deals more damage for each debuff on its target, and removes them.</summary>
public sealed class SKI_CRD_041 : PlainCard
{
    /// <summary>
    /// The step list is sealed in PlainCard, so the card's special effect has to come through this
    /// property.
    /// </summary>
    public override (DamageChangeType Type, float Share)? damageChange => (DamageChangeType.DEBUFF_STACK, .1f);
}

public sealed class SKI_CRD_043 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, M2))), SpiritTail];
}

public sealed class SKI_CRD_045 : Card
{
    /// <summary>
    /// The caster's own purge is inside UnlessMissed too, so a miss purges nobody.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Purged), OnCaster(Purged)), SpiritTail];
}

public sealed class SKI_CRD_050 : PlainCard;

public sealed class SKI_CRD_051 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(20)), SpiritTail];
}

public sealed class SKI_CRD_054 : PlainCard;

public sealed class SKI_CRD_055 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, M2))), SpiritTail];
}
