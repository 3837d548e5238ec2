/*
 * Describes attacks, healing and support skills as step lists, which ScriptedSkill runs from the
 * opening onwards. EachTarget and OnCaster decide who receives a step, and the order in the list
 * is the order of effects. Skills that begin with OpeningOrStop give their later effects only
 * after a hit, while those with Opening go on after a miss. Numbers are either fixed in the list
 * or read from the skill's record through M2 to M4.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Thug girls: bats, bottles and first aid, and their madame's orders.

public sealed class SKI_ENE003_001 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop];
}

public sealed class SKI_ENE003_001_Boss : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(StepForward(3))];
}

public sealed class SKI_ENE003_001_Bur : ScriptedSkill
{
    /// <summary>
    /// Both buffs expire on the Attack event, so here SpeedUp ends with attacks and not with the
    /// start of a round.
    /// </summary>
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 2), Gain(SpeedUp, BuffEvent.None, BuffEvent.Attack, 2))];
}

public sealed class SKI_ENE003_001_MMA : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        OnCaster(Gain(ResUp, BuffEvent.None, BuffEvent.TurnSelfBegin, 2), Gain(Counter, BuffEvent.None, BuffEvent.TurnSelfBegin, 1)),
    ];
}

public sealed class SKI_ENE003_002 : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// The heal is a share of the target's own maximum: 25 per cent of 80 HP is 20. M4 is a
    /// percentage too, not a number of spirit points.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(HealPercent(25)), OnCaster(LoseSpirit(M4))];
}

public sealed class SKI_ENE003_002_Boss : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE003_002_Bur : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE003_002_MMA : ScriptedSkill
{
    /// <summary>
    /// The opening must come first, since an attack stores its damage in Result. The user heals
    /// half of it, rounded down: 7 damage gives 7 * 50 / 100 = 3. Multiplying before dividing keeps
    /// the whole-number division from turning 50 / 100 into 0.
    /// </summary>
    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        use => use.Caster.Heal(use.Result * 50 / 100),
        EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 1)),
    ];
}

public sealed class SKI_ENE003_003 : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget((use, target) => target.Heal(use.Dice.Next(use.Record.magnitue1, use.Record.magnitue2))),
        OnCaster(LoseSpirit(M4)),
    ];
}

public sealed class SKI_ENE003_003_Boss : ScriptedSkill
{
    /// <summary>
    /// The upper bound is fixed at 20 and not included, so the draw is 19 at most and magnitue1 has
    /// to stay below 20. Each fighter gets a draw of its own.
    /// </summary>
    static readonly FighterStep Encourage = (use, fighter) =>
    {
        fighter.Heal(use.Dice.Next(use.Record.magnitue1, 20), use.Caster.statusSP);
        fighter.AddBuff(AttackUp, BuffEvent.None, BuffEvent.Attack, 2, use.Caster.ID);
    };

    public override bool isUsableOnDisarmed => false;

    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Encourage), OnCaster(Encourage, StepBack(3))];
}

public sealed class SKI_ENE003_003_Bur : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE003_003_MMA : ScriptedSkill
{
    /// <summary>
    /// The user steps forward even after a miss; only Weakened needs a hit.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 2))), OnCaster(StepForward(1))];
}

public sealed class SKI_ENE003_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackDown, BuffEvent.None, BuffEvent.Attack, M2))];
}

public sealed class SKI_ENE003_004_Boss : ScriptedSkill
{
    /// <summary>
    /// The user gets the buff once per target: three targets mean three calls of AddBuff, and an
    /// empty list means none.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(ToCaster(Gain(AttackUpEx, BuffEvent.None, BuffEvent.Attack, 1)))];
}

public sealed class SKI_ENE003_004_Bur : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Blinded, BuffEvent.None, BuffEvent.Attack, 1))), OnCaster(ToBackLine)];
}

public sealed class SKI_ENE003_005 : ScriptedSkill
{
    /// <summary>
    /// The draw runs from 0 to 99 and 25 to 99 fit, so each target is stunned with a chance of 75
    /// in 100, separately from the others. Gullible enemies are stunned whatever the draw. The
    /// spirit comes once, however many draws succeed.
    /// </summary>
    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        EachTarget(Roll(99, r => r >= 25, Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, M2))),
        OnCaster(GainSpirit(M3)),
    ];
}

public sealed class SKI_ENE003_006 : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M2)),
        OnCaster(GainSpirit(M3)),
    ];
}

public sealed class SKI_ENE003_006_SP : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}
