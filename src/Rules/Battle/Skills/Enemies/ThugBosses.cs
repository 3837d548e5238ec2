/*
 * Gives two sets of boss skills as step lists that ScriptedSkill runs in order. The opening
 * decides what a miss costs: OpeningOrStop cancels the remaining steps, while after Opening they
 * still run unless UnlessMissed wraps them. M1 to M3 read the skill's record while a step runs, so
 * one list serves records with different numbers. PowerBlow is the base of two attacks whose extra
 * damage depends on the user's spirit.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// The leaders of the thugs: a boss with bandages, and a man who is half machine.

public sealed class SKI_ENE002_001_BossT : ScriptedSkill
{
    /// <summary>
    /// At 49 per cent health or less, the heal aims 10 points above half: with 30 of 100 HP it is
    /// 50 - 30 + 10 = 30. Above that it is a flat 10 + 10 = 20.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(
            (_, target) => target.Heal((target.GetHpPercent() <= 49 ? target.maxHP / 2 - target.HP : 10) + 10),
            Gain(Cure, BuffEvent.Instant, BuffEvent.None, 1)),
        OnCaster(ToFrontLine),
    ];
}

public sealed class SKI_ENE002_002_BossT : ScriptedSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        EachTarget(Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, M2), Gain(AttackDown, BuffEvent.None, BuffEvent.Attack, M1)),
    ];
}

public sealed class SKI_ENE002_003_BossT : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, M2))];
}

public sealed class SKI_ENE002_004_BossT : ScriptedSkill
{
    /// <summary>
    /// The amount is drawn anew for each fighter, from magnitue1 to one below magnitue2.
    /// </summary>
    static readonly FighterStep Patch = (use, fighter) =>
    {
        fighter.AddBuff(AttackUp, 2, use.Caster.ID);
        fighter.Heal(use.Dice.Next(use.Record.magnitue1, use.Record.magnitue2));
    };

    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// A user who is also among the targets is patched twice.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Patch), OnCaster(Patch)];
}

public sealed class SKI_ENE002_005_BossT : ScriptedSkill
{
    /// <summary>
    /// Only the push depends on a hit; the user steps back even after a miss.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Push(3))), OnCaster(StepBack(M1))];
}

public sealed class SKI_ENE002_006_BossT : ScriptedSkill
{
    public override bool isSuperMove => true;

    protected override Step[] Level1 => [Opening, OnCaster(Lose(Stunned))];
}

public sealed class SKI_ENE002_001_DEM : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    protected override Step[] Level1 => [OpeningOrStop, EachTarget(StepBack(M2)), OnCaster(GainSpirit(M3), Gain(ResUp, 1))];
}

/// <summary>An attack that grows with the user's spirit, and spends it. With full spirit it defeats any target.</summary>
/// <param name="bonus">What 20, 40, 60 and 80 spirit add to the damage in the table.</param>
public abstract class PowerBlow(params int[] bonus) : ScriptedSkill
{
    const int FullPower = 4995;

    public override bool isSuperMove => true;

    /// <summary>
    /// Spirit is cleared only after the opening, because GetExtraDamage reads it. After a miss the
    /// user keeps it.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, use => use.Caster.SP = 0];

    /// <summary>
    /// Only whole twenties count: with bonuses 5, 10, 30 and 40, a spirit of 59 gives step 2 and
    /// adds 10. A step past the last bonus, here from 100 spirit, gives FullPower, so the number of
    /// bonuses also sets that threshold.
    /// </summary>
    public override int GetExtraDamage(Character attacker) => (attacker.SP / 20) switch { 0 => 0, var steps when steps <= bonus.Length => bonus[steps - 1], _ => FullPower };
}

public sealed class SKI_ENE002_002_DEM() : PowerBlow(5, 10, 30, 40);

public sealed class SKI_ENE002_003_DEM : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 1))];
}

public sealed class SKI_ENE002_004_DEM : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Cure, 1))];
}

public sealed class SKI_ENE002_005_DEM() : PowerBlow(4, 8, 24, 32);

public sealed class SKI_ENE002_006_DEM : ScriptedSkill
{
    /// <summary>
    /// Move resistance stops only the push; the target is still locked.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Push(3), Gain(Locked, BuffEvent.None, BuffEvent.TurnSelfBegin, 1)), OnCaster(GainSpirit(M3))];
}

public sealed class SKI_ENE002_007_DEM : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(M3))];
}
