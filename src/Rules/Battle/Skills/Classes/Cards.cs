using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Cards: the big moves that a fighter carries besides the skills of its class.

/// <summary>Every card gets the show of an ultimate.</summary>
public abstract class Card : ScriptedSkill
{
    public sealed override bool isSuperMove => true;
}

public sealed class SKI_CRD_001 : Card
{
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(
            When((_, target) => target.GetHpPercent() <= 9, HealPoints((_, target) => target.maxHP * 40 / 100, after: 1.7f)),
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
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(When((_, target) => target.positionInTeam == 1, ToFrontLine))), SpiritTail];
}

public sealed class SKI_CRD_005 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Disarm, 2)), SpiritTail];
}

public sealed class SKI_CRD_006 : Card
{
    static readonly Buff.BuffType[] Marks = [SetCombo, Locked, Weakened, Stunned];

    public override bool isTeamCombo => true;

    public override string IsUseable(Character SetFighter, List<Character> SetTargetList) =>
        SetTargetList.Count > 0 && Array.Exists(Marks, SetTargetList[0].IsHasBuff) ? ""
            : "Target enemy must be affected by the following debuffs: SetCombo, Locked, Stunned, or Weakened.";

    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), SpiritTail];
}

public sealed class SKI_CRD_007 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(HealPoints((use, target) => target.maxHP * use.Record.magnitue1 / 100, after: 1.7f)), SpiritTail];
}

public sealed class SKI_CRD_008 : Card
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Weakened, 3), Gain(Blinded, M2)), SpiritTail];
}

public sealed class SKI_CRD_009 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(Gain(Weakened, M2))), SpiritTail];
}

public sealed class SKI_CRD_011 : Card
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_CRD_013 : Card
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_CRD_014 : Card
{
    protected override Step[] Level1 => [Opening, SpiritTail];
}

public sealed class SKI_CRD_015 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Poisoned, 2))), SpiritTail];
}

public sealed class SKI_CRD_017 : Card
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1), Gain(Crit, M1), Gain(DodgeUp, M1)), SpiritTail];
}

public sealed class SKI_CRD_028 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Pull(3))), SpiritTail];
}

public sealed class SKI_CRD_043 : Card
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, M2))), SpiritTail];
}
