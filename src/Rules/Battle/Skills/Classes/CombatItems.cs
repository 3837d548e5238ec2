/*
 * Lists the steps of items used in battle: an opening, then effects on the user or on the targets,
 * with no spirit step at the end. IsWeak is shared by the items that give more to a fighter in
 * trouble. It is tested when its step is reached, so it sees what earlier steps did to the HP.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

/// <summary>An item that is used in a battle. It costs no spirit, and its effects apply even after a miss.</summary>
public abstract class CombatItem : ScriptedSkill
{
    /// <summary>Less than a quarter of the fighter's HP is left.</summary>
    protected static readonly Func<SkillUse, Character, bool> IsWeak = static (_, fighter) => fighter.HP < fighter.maxHP * 25 / 100;
}

public sealed class SKI_ITM_001 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(HealPercent(15))];
}

public sealed class SKI_ITM_002 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(HealPercent(25))];
}

public sealed class SKI_ITM_003 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(HealPercent(50))];
}

public sealed class SKI_ITM_004 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(20))];
}

public sealed class SKI_ITM_005 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(40))];
}

public sealed class SKI_ITM_006 : CombatItem
{
    /// <summary>
    /// The spirit is the same as in SKI_ITM_005; SpeedUp is the addition, with RoundBegin for both
    /// events.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(40), Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 1))];
}

public sealed class SKI_ITM_007 : CombatItem
{
    /// <summary>
    /// IsWeak has to come before the heal. With 49 of 200 HP the user is weak and gets the Shield;
    /// healed by 25% first, it would no longer pass. Exactly 50 isn't weak.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(When(IsWeak, Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 1)), HealPercent(25))];
}

public sealed class SKI_ITM_008 : CombatItem
{
    /// <summary>
    /// The large heal has a price: the user itself is weakened.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(HealPercent(60), Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, M2))];
}

public sealed class SKI_ITM_009 : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Cure, BuffEvent.Instant, BuffEvent.None, 1))];
}

public sealed class SKI_ITM_001_C : CombatItem
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, M2))];
}

public sealed class SKI_ITM_002_C : CombatItem
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Crit, BuffEvent.None, BuffEvent.Attack, M1), Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 1))];
}

public sealed class SKI_ITM_003_C : CombatItem
{
    /// <summary>
    /// The same poison as SKI_ITM_004_C, with one Weakened on top.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Poisoned, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M2), Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 1))];
}

public sealed class SKI_ITM_004_C : CombatItem
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Poisoned, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M2))];
}

public sealed class SKI_ITM_005_C : CombatItem
{
    /// <summary>
    /// AttackUpEx is given in any case, and only Crit depends on IsWeak. Neither changes HP, so the
    /// test gives the same answer before or after the first buff.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, BuffEvent.None, BuffEvent.Attack, M1), When(IsWeak, Gain(Crit, BuffEvent.None, BuffEvent.Attack, 1)))];
}
