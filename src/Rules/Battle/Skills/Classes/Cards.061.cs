/*
 * Defines cards from lists of steps, with a few that work through overrides such as
 * GetExtraDamage, damageChange and TargetDies instead. Buffs for the caster and for the targets
 * are given by separate steps, as EachTarget doesn't add the caster by itself. Promise sets up a
 * passive buff that acts on a later event, so it can stand beside a Gain of the same buff. Where a
 * step reads or removes a buff, its place in the list decides the result.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;
using Passive = Dorvane.Rules.Battle.PassiveBuff.PassiveBuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards 061 to 089: most of them protect the team.

public sealed class SKI_CRD_061 : Card
{
    /// <summary>
    /// Roll is outside EachTarget, so one roll decides for all targets together: 50 stuns them all,
    /// 49 none.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(Roll(99, r => r >= 50, EachTarget(Gain(Stunned, M2)))), SpiritTail];
}

public sealed class SKI_CRD_062 : PlainCard
{
    public override (DamageChangeType Type, float Share)? damageChange => (DamageChangeType.SAME_CLASS, .5f);
}

public sealed class SKI_CRD_063 : Card
{
    /// <summary>
    /// A separate hook, not a step: a kill heals the user by half its maximum HP, 125 of 250. The
    /// user comes in as the argument because a static lambda can't capture anything.
    /// </summary>
    public override Action<Character> TargetDies => static user => user.Heal(user.maxHP * 50 / 100, 0, true);

    /// <summary>
    /// Bled is tested before it is given, so only a target that was already bleeding heals the
    /// caster. In the other order each hit would heal. The amount is magnitue1 / 100, so 3000 gives
    /// 30, once for each bleeding target.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        UnlessMissed(EachTarget(
            When((_, target) => target.IsHasBuff(Bled), ToCaster(HealPoints((use, _) => use.Record.magnitue1 / 100, after: 1.7f))),
            Gain(Bled, M2))),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_065 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Shield, M1), Gain(Counter, 3)), SpiritTail];
}

public sealed class SKI_CRD_066 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Purged), SpiritTail];
}

public sealed class SKI_CRD_070 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Guarded, M1)), OnCaster(Gain(ShieldEx, M1)), SpiritTail];
}

public sealed class SKI_CRD_071 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(ShieldEx, M1)), OnCaster(Gain(ShieldEx, M1)), SpiritTail];
}

public sealed class SKI_CRD_072 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Stealth, M1)), EachTarget(Gain(Stealth, M1)), SpiritTail];
}

public sealed class SKI_CRD_073 : Card
{
    /// <summary>
    /// The protection goes before the opening, so the attack meets targets without it. It is gone
    /// even if OpeningOrStop then ends the skill.
    /// </summary>
    protected override Step[] Level1 => [EachTarget(Lose(Shield), Lose(ShieldEx), Lose(Immune)), OpeningOrStop, SpiritTail];
}

public sealed class SKI_CRD_074 : PlainCard
{
    /// <summary>
    /// Limits the sum of both kinds of shield, not each kind.
    /// </summary>
    const int MostShields = 3;

    /// <summary>
    /// Counts the attacker's shields, not the target's, and uses none up. Two Shield and two
    /// ShieldEx make 4, cut to 3, for 15 extra damage; no shields give 0.
    /// </summary>
    public override int GetExtraDamage(Character attacker) => 5 * Math.Min(MostShields, attacker.GetBuffCount(Shield) + attacker.GetBuffCount(ShieldEx));
}

public sealed class SKI_CRD_075 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Dazed, M2))), SpiritTail];
}

public sealed class SKI_CRD_076 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ShieldEx, M2), Resist(Passive.ResStun, M2, 30)), SpiritTail];
}

public sealed class SKI_CRD_077 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Provoked, 3), Gain(Counter, 2)), SpiritTail];
}

/// <summary>Each target counts as the giver of its own buffs.</summary>
public sealed class SKI_CRD_078 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(GainOwn(Provoked, 3), GainOwn(ShieldEx, 2)), SpiritTail];

    /// <summary>
    /// Passes the fighter's own ID as the giver, where SKI_CRD_116 passes the caster's.
    /// </summary>
    static FighterStep GainOwn(Buff.BuffType type, int count) => (_, fighter) => fighter.AddBuff(type, count, fighter.ID);
}

public sealed class SKI_CRD_079 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Counter, M1), Gain(Shield, M1)), SpiritTail];
}

public sealed class SKI_CRD_080 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Bled, M2))), SpiritTail];
}

public sealed class SKI_CRD_081 : Card
{
    protected override Step[] Level1 =>
        [Opening, EachTarget(Promise(Passive.GainBuffWhenDamaged, M1, AttackUp), Promise(Passive.GainBuffWhenDamaged, M1, Shield)), SpiritTail];
}

public sealed class SKI_CRD_082 : Card
{
    /// <summary>
    /// The last argument aims the promised Weakened at the enemy. Leaving it out, as SKI_CRD_081
    /// does for its helpful buffs, would drop that aim.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Promise(Passive.GainBuffWhenDamaged, M1, Weakened, Buff.BuffTargetType.Enemy)),
        OnCaster(Promise(Passive.GainBuffWhenDamaged, M1, Weakened, Buff.BuffTargetType.Enemy)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_083 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Promise(Passive.GainBuffWhenRoundStart, M1, ShieldEx)), SpiritTail];
}

public sealed class SKI_CRD_084 : Card
{
    /// <summary>
    /// AttackUp and Crit are given at once, and the promises add to them on a hit. With an M1 of 2,
    /// each promise gets 3.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(AttackUp, 1), Gain(Crit, 1), Promise(Passive.GainBuffWhenHit, M1 + 1, AttackUpEx), Promise(Passive.GainBuffWhenHit, M1 + 1, Crit)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_085 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, M1), Promise(Passive.GainBuffWhenRoundStart, 1, AttackUpEx)), SpiritTail];
}

public sealed class SKI_CRD_086 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(DodgeUp, M1), Gain(Counter, M1)), OnCaster(Promise(Passive.GainBuffWhenHit, M1, Crit)), SpiritTail];
}

public sealed class SKI_CRD_087 : Card
{
    /// <summary>
    /// Both debuffs fall on the caster, as the price of a hit. A miss spares it them, but
    /// SpiritCost still runs.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(Gain(Bled, M2), Gain(Weakened, M2))), SpiritCost];
}

public sealed class SKI_CRD_088 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, M2))), SpiritTail];
}

public sealed class SKI_CRD_089 : Card
{
    /// <summary>
    /// The caster's Shield is a reward for hitting, so it belongs inside UnlessMissed.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, M2)), OnCaster(Gain(Shield, M1))), SpiritTail];
}
