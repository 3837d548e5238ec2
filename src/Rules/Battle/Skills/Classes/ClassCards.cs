/*
 * Lists the steps of cards built directly on ScriptedSkill, so they don't take on the super move
 * flag or HealShare from Card. Gain is called with both of its buff events written out, and
 * UnlessMissed isn't used. A list without a spirit step for the caster leaves the caster's spirit
 * to whatever Opening does.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards that are staged like ordinary skills. Their effects apply even after a miss, and some don't change the user's spirit.

public sealed class SKI_CRD_ACB_R_001 : ScriptedSkill
{
    /// <summary>
    /// SetCombo is one of the marks that SKI_CRD_006 asks for, so this card can prepare that one.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(SetCombo, BuffEvent.None, BuffEvent.Damaged, 1)), SpiritTail];
}

public sealed class SKI_CRD_ARD_C_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Drain, BuffEvent.None, BuffEvent.Attack, 4)), SpiritTail];
}

public sealed class SKI_CRD_BDG_C_001 : ScriptedSkill
{
    /// <summary>
    /// The two buffs are tied to different events: Shield to Damaged, HoldFast to TurnSelfBegin.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 3), Gain(HoldFast, BuffEvent.None, BuffEvent.TurnSelfBegin, 3)), SpiritTail];
}

public sealed class SKI_CRD_BDG_R_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(HoldFast, BuffEvent.None, BuffEvent.TurnSelfBegin, M1)), SpiritTail];
}

public sealed class SKI_CRD_BRL_R_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_CRD_DTY_C_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(M3))];
}

public sealed class SKI_CRD_DUL_R_001 : ScriptedSkill
{
    /// <summary>
    /// Flip works on the whole use, so it needs no EachTarget around it.
    /// </summary>
    protected override Step[] Level1 => [Opening, Flip, SpiritTail];
}

public sealed class SKI_CRD_STK_R_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Cure, BuffEvent.Instant, BuffEvent.None, 1)), SpiritTail];
}

public sealed class SKI_CRD_TST_C_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(HealPercent(40)), SpiritTail];
}

public sealed class SKI_CRD_SP_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_CRD_SP_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Purged)];
}

public sealed class SKI_CRD_SP_003 : ScriptedSkill
{
    /// <summary>
    /// Each target loses M4, but the caster gains M3 just once. The gain doesn't depend on how many
    /// targets there were or what they really lost.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(LoseSpirit(M4)), OnCaster(GainSpirit(M3))];
}

public sealed class SKI_CRD_SP_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}
