/*
 * Holds the base classes of the cards and the first of the cards themselves. Card marks its skills
 * as super moves and offers HealShare, which takes a whole percentage of a fighter's maximum HP:
 * 40 of 200 heals 80. PlainCard fixes the step list, so its subclasses can vary only through other
 * overrides. The rest list their own steps, with UnlessMissed around what needs a hit and the
 * spirit step after it. Cards that bring in a fighter go through the battle core instead of
 * Opening.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards: the big moves that a fighter carries besides the skills of its class.

/// <summary>Every card is staged like an ultimate.</summary>
public abstract class Card : ScriptedSkill
{
    /// <summary>
    /// Sealed, so no card can opt out. A move that isn't a super move has to derive from
    /// ScriptedSkill, as those in ClassCards do.
    /// </summary>
    public sealed override bool isSuperMove => true;

    /// <summary>Heals by a percentage of the maximum HP, once the animation is over.</summary>
    protected static FighterStep HealShare(Count percent) => HealPoints((use, fighter) => fighter.maxHP * percent.Of(use.Record) / 100, after: 1.7f);
}

/// <summary>A card that only deals damage. It changes the user's spirit even if it misses.</summary>
public abstract class PlainCard : Card
{
    /// <summary>
    /// Sealed as well: a card that needs another step has to derive from Card.
    /// </summary>
    protected sealed override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_CRD_001 : Card
{
    /// <summary>
    /// The HP test comes before the buffs and affects only the heal: 9 percent heals, 10 doesn't,
    /// and both get Shield and AttackUp.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(
            When((_, target) => target.GetHpPercent() <= 9, HealShare(40)),
            Gain(Shield, 2),
            Gain(AttackUp, 2)),
        SpiritTail,
    ];
}

public sealed class SKI_CRD_002 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ShieldEx, M1), Gain(HoldFast, M1)), SpiritTail];
}

public sealed class SKI_CRD_003 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Push(2))), SpiritTail];
}

public sealed class SKI_CRD_004 : Card
{
    /// <summary>
    /// Only a target at position 1 moves. Others are attacked but keep their place.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(When((_, target) => target.positionInTeam == 1, ToFrontLine))), SpiritTail];
}

public sealed class SKI_CRD_005 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Disarm, 2)), SpiritTail];
}

public sealed class SKI_CRD_006 : Card
{
    public override bool isTeamCombo => true;

    // A stun is enough for the attack, but not for a team-mate to join.
    public override IReadOnlyList<Buff.BuffType> Needs => [SetCombo, Locked, Weakened];

    /// <summary>
    /// Only the first target is checked. The count is tested first, so an empty list leads to the
    /// message and not to an index error.
    /// </summary>
    public override string IsUseable(Character SetFighter, List<Character> SetTargetList) =>
        SetTargetList.Count > 0 && SetTargetList[0].buffList.Exists(IsMark) ? ""
            : "Target enemy must be affected by the following debuffs: SetCombo, Locked, Stunned, or Weakened.";

    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), SpiritTail];
}

public sealed class SKI_CRD_007 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(HealShare(M1)), SpiritTail];
}

public sealed class SKI_CRD_008 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Weakened, 3), Gain(Blinded, M2)), SpiritTail];
}

public sealed class SKI_CRD_009 : Card
{
    /// <summary>
    /// The caster is weakened, not the target, and only after a hit.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(Gain(Weakened, M2))), SpiritTail];
}

public sealed class SKI_CRD_010 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Bled, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))), SpiritCost];
}

public sealed class SKI_CRD_011 : PlainCard;

public sealed class SKI_CRD_012 : Card
{
    public override bool BringsFighter => true;
    public override bool IsForFallen => true;

    /// <summary>
    /// FirstTarget hands over a single fallen fighter. Revive makes the Call that Opening would
    /// otherwise cover.
    /// </summary>
    protected override Step[] Level1 => [FirstTarget(Revive), SpiritTail];

    static void Revive(SkillUse use, Character fallen)
    {
        var player = use.Caster.player;
        use.Caster.Call(use.Record);
        // The team may have shrunk since the fighter fell, so its old position is limited to the
        // current count: position 3 in a team of two becomes 2, behind the last. The fighter
        // returns from its characterData, marked as revived.
        use.Core.AddFighter(player, Math.Min(fallen.positionInTeam, player.fighterList.Count), fallen.characterData, revived: true);
    }
}

public sealed class SKI_CRD_013 : PlainCard;

public sealed class SKI_CRD_014 : PlainCard;

public sealed class SKI_CRD_015 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Poisoned, 2))), SpiritTail];
}

public sealed class SKI_CRD_016 : Card
{
    /// <summary>
    /// Like a PlainCard but with SpiritCost, which the sealed list there doesn't allow.
    /// </summary>
    protected override Step[] Level1 => [Opening, SpiritCost];
}

public sealed class SKI_CRD_017 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1), Gain(Crit, M1), Gain(DodgeUp, M1)), SpiritTail];
}

public sealed class SKI_CRD_019 : Card
{
    /// <summary>
    /// SpiritGain needs a hit, but SpiritCost runs either way.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(SpiritGain), SpiritCost];
}

public sealed class SKI_CRD_021 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(Flip, EachTarget(Gain(Locked, 1))), SpiritCost];
}

public sealed class SKI_CRD_023 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Crit, M1), Gain(AttackUpEx, M1), Gain(ShieldEx, M1)), SpiritCost];
}

public sealed class SKI_CRD_024 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Immune, 2), Gain(HoldFast, M2)), SpiritTail];
}

public sealed class SKI_CRD_026 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Weakened, 1)), OnCaster(Gain(SpeedUp, 1))), SpiritTail];
}

public sealed class SKI_CRD_027 : Card
{
    protected override Step[] Level1 =>
    [
        Opening,
        use =>
        {
            // Kills only when the Result is at least 1 and there is exactly one target, which must
            // be in its last stand. In all other cases the step does nothing.
            if (use.Result >= 1 && use.Targets is [{ lastStand: true } desperate]) desperate.KillImmediately();
        },
        SpiritTail,
    ];
}
