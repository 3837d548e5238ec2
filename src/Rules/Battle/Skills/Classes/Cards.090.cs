/*
 * Defines cards from lists of steps, and gives a static method to those whose effect needs values
 * read before something is changed. These methods take the SkillUse, which carries the caster,
 * targets, record, dice and battle core, and they fit in the list as a Step, or as a FighterStep
 * when they also take a fighter. Nothing is kept in the card between uses. Cards that settle the
 * caster's spirit themselves leave out SpiritTail, and the one that puts up a decoy leaves out
 * Opening.
 */
using Dorvane.Rules.Stages;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;
using Passive = Dorvane.Rules.Battle.PassiveBuff.PassiveBuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards 090 to 121.

public sealed class SKI_CRD_090 : PlainCard;

public sealed class SKI_CRD_091 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Disarm, 1), Gain(Weakened, M2)), SpiritTail];
}

public sealed class SKI_CRD_092 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(Flip), SpiritTail];
}

public sealed class SKI_CRD_093 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Bled, M2), Gain(Weakened, M2))), SpiritTail];
}

public sealed class SKI_CRD_094 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(HealShare(M1)), SpiritTail];
}

public sealed class SKI_CRD_095 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Dazed, M2)), OnCaster(Gain(DodgeUp, 1))), SpiritTail];
}

public sealed class SKI_CRD_096 : Card
{
    /// <summary>
    /// The limit is 51, so a 50 fails here although it passes in SKI_CRD_061.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Roll(99, r => r >= 51, Gain(Stunned, M2)))), SpiritTail];
}

public sealed class SKI_CRD_097 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(HealShare(M1), Upgrade(AttackUp, M2), Upgrade(Shield, M2), Upgrade(DodgeUp, M2)), SpiritTail];
}

public sealed class SKI_CRD_098 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(M3), Gain(AttackUp, M1), Gain(Shield, M1), Resist(Passive.ResStun, M1, 30)), SpiritCost];
}

public sealed class SKI_CRD_099 : Card
{
    /// <summary>
    /// Low rolls win: 80 blinds and 81 doesn't.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Roll(99, r => r <= 80, Gain(Blinded, 1)))), SpiritTail];
}

public sealed class SKI_CRD_100 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Poisoned, M2))), SpiritTail];
}

public sealed class SKI_CRD_101 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Pull(M2), Gain(Dazed, 1))), SpiritTail];
}

public sealed class SKI_CRD_102 : PlainCard;

/// <summary>The user pays for the spirit that the others gain.</summary>
public sealed class SKI_CRD_103 : Card
{
    /// <summary>
    /// The payment is in OnCaster, so it is made once however many targets gain spirit. It depends
    /// on Costs and takes the place of SpiritTail.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(M3), HealShare(M1)), OnCaster(When(Costs, LoseSpirit(M3), LoseSpirit(M4)))];
}

public sealed class SKI_CRD_104 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Pull(M2), Gain(Poisoned, M2))), SpiritTail];
}

public sealed class SKI_CRD_105 : Card
{
    /// <summary>
    /// The gain comes first, so a caster among its own targets would lose that spirit again when
    /// Costs holds.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(GainSpirit(20), Gain(AttackUp, M1)), OnCaster(When(Costs, LoseAllSpirit))];
}

public sealed class SKI_CRD_106 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(LoseSpirit(M2)), SpiritCost];
}

public sealed class SKI_CRD_107 : Card
{
    /// <summary>
    /// Nothing changes at once: the healing and the removal of the two debuffs wait for the start
    /// of a round.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(
            PromiseHealing(Passive.GainBuffWhenRoundStart, 3, 30, BaseValueType.MAX_HP),
            Promise(Passive.RemoveBuffWhenRoundStart, 3, Weakened),
            Promise(Passive.RemoveBuffWhenRoundStart, 3, AttackDown)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_108 : Card
{
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(
            Gain(AttackUp, 2),
            Promise(Passive.GainBuffWhenRoundStart, 3, AccUp),
            Promise(Passive.GainBuffWhenRoundStart, 3, AttackUp),
            Promise(Passive.GainBuffWhenDamaged, 3, DodgeUp)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_109 : Card
{
    /// <summary>
    /// One array serves caster and targets, so both get the same effects. It is shared by all uses,
    /// which works because the steps receive the use and the fighter as arguments.
    /// </summary>
    static readonly FighterStep[] Settle = [Resist(Passive.ResStun, 3, 80), Resist(Passive.ResMove, 3, 80), Gain(ShieldEx, 1), Promise(Passive.GainBuffWhenRoundStart, 3, Shield)];

    protected override Step[] Level1 => [Opening, OnCaster(Settle), EachTarget(Settle), SpiritTail];
}

public sealed class SKI_CRD_110 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Cure, 1)), SpiritTail];
}

public sealed class SKI_CRD_111 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(SpeedUp, M1), Gain(AttackUpEx, M1), Gain(DodgeUp, M1)), SpiritTail];
}

public sealed class SKI_CRD_112 : Card
{
    /// <summary>
    /// The gain is a fixed 20, whatever the target lost. A team-mate is picked anew for each
    /// target, so two targets may feed the same fighter twice.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(LoseAllSpirit, (use, _) => use.Dice.Pick(use.Caster.player.fighterList).IncreaseFS(20)), SpiritTail];
}

public sealed class SKI_CRD_113 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUpEx, M1), Gain(SpeedUp, 1)), SpiritTail];
}

public sealed class SKI_CRD_114 : Card
{
    /// <summary>
    /// Heals half of the use's Result: 90 gives 45.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(HealPoints((use, _) => use.Result / 2, after: 1.7f))), SpiritTail];
}

public sealed class SKI_CRD_115 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Stealth, M1)), SpiritTail];
}

/// <summary>The more buffs and debuffs a target holds, the more it is weakened. Removes its buffs.</summary>
public sealed class SKI_CRD_116 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Weaken), SpiritTail];

    static void Weaken(SkillUse use, Character target)
    {
        // Counts entries in the list, not their stacks, and must do so before the list is cleared.
        // Five entries give 3.
        var count = Math.Min(3, target.buffList.Count);
        target.ClearAllBuff();
        // Added after the clearing, which would otherwise take it away again.
        target.AddBuff(Weakened, count, use.Caster.ID);
    }
}

/// <summary>Turns the debuffs of the team into HP.</summary>
public sealed class SKI_CRD_117 : Card
{
    /// <summary>
    /// The caster joins the targets after Opening, so the opening doesn't include it but Recover
    /// does. The change to use.Targets stays for the steps that follow.
    /// </summary>
    protected override Step[] Level1 => [Opening, use => use.Targets.Add(use.Caster), EachTarget(Recover), SpiritTail];

    static void Recover(SkillUse use, Character fighter)
    {
        var debuffs = fighter.SelectBuffByType(false);
        // Adds up stacks, not entries, before the debuffs are removed: one debuff of 3 and one of
        // 1 make 4.
        var stacks = debuffs.Sum(static debuff => debuff.number);
        foreach (var debuff in debuffs) fighter.RemoveBuff(debuff.buffType);
        // The tenth is rounded down before it is multiplied: with a maxHP of 255, four stacks heal
        // 4 * 25 = 100, not 102. Without debuffs there is no heal.
        if (stacks >= 1) fighter.HealWithDelay(stacks * (int)(fighter.maxHP * .1f), 0, true, 1.7f);
    }
}

public sealed class SKI_CRD_118 : Card
{
    /// <summary>
    /// The caster's SP is read before LoseAllSpirit runs, so this order must stay.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget((use, target) => target.IncreaseFS(use.Caster.SP), ToCaster(LoseAllSpirit)), SpiritTail];
}

public sealed class SKI_CRD_119 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Immune, 2), Gain(AttackUp, 1)), SpiritTail];
}

/// <summary>The user and its target swap HP: one loses the difference, the other gains it.</summary>
public sealed class SKI_CRD_120 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(ChangeHealth), SpiritTail];

    static void ChangeHealth(SkillUse use)
    {
        // Needs exactly one target. With none, several or equal HP, nothing is swapped.
        if (use.Targets is not [var target] || target.HP == use.Caster.HP) return;
        var (richer, poorer) = target.HP > use.Caster.HP ? (target, use.Caster) : (use.Caster, target);
        // Taken once, before either fighter changes, and above zero because of the check for equal
        // HP. With 120 and 50 it is 70, so the fighters end at 50 and 120 if both changes apply in
        // full.
        var difference = richer.HP - poorer.HP;
        poorer.HealWithDelay(difference, 0, true, 1.7f);
        richer.Suffer(difference, View.IFighterLook.LossKind.Other);
    }
}

/// <summary>A decoy takes the place of its user.</summary>
public sealed class SKI_CRD_121 : Card
{
    public override bool BringsFighter => true;

    /// <summary>
    /// There is no Opening, so PutUpDecoy makes the Call itself.
    /// </summary>
    protected override Step[] Level1 => [PutUpDecoy, SpiritTail];

    static void PutUpDecoy(SkillUse use)
    {
        use.Caster.Call(use.Record);
        // With no power and no speed, the decoy's 200 HP are what it brings. It joins the caster's
        // own team, at the caster's position.
        var decoy = new StageMonster(StageMonster.Dummy, "Dummy", "", HP: 200, power: 0, speed: 0);
        use.Core.AddFighter(use.Caster.player, use.Caster.positionInTeam, decoy.ConvertToCharacterData(use.Dice));
    }
}
