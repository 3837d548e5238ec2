/*
 * Runs skills that act on each target and then defeat their own user through the shared Leave
 * step. ScriptedSkill keeps one step list per class and level and shares it between uses, so a
 * random choice has to be drawn inside a step while it runs, not while the list is built. OneOf
 * makes one such draw for the whole group, while the last skill draws for each fighter separately.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// Strangers in the dungeons. Each does one thing to all fighters, good or bad, and leaves.

public abstract class PassingSkill : ScriptedSkill
{
    /// <summary>
    /// Marks the last stand as used before dealing 999 damage, so the user cannot survive its own
    /// exit.
    /// </summary>
    protected static readonly Step Leave = OnCaster(Finished);

    /// <summary>A random one of these steps, the same for every target.</summary>
    protected static Step OneOf(params FighterStep[] steps) => use => EachTarget(use.Dice.Pick(steps))(use);
}

public sealed class SKI_ENE011_001_SP : PassingSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(HealPercent(20), GainSpirit(20)), Leave];
}

public sealed class SKI_ENE011_002_SP : PassingSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        OneOf(
            Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2), Gain(Locked, BuffEvent.None, BuffEvent.TurnSelfBegin, 2),
            Gain(AttackDown, BuffEvent.None, BuffEvent.Attack, 2), Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 2)),
        Leave,
        use => use.Core.sound.PlaySFX("GAME_LAUGH1"),
    ];
}

public sealed class SKI_ENE011_003_SP : PassingSkill
{
    protected override Step[] Level1 =>
    [
        Opening,
        OneOf(
            Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 2), Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 2),
            Gain(DodgeUp, BuffEvent.None, BuffEvent.Damaged, 2), Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2)),
        Leave,
    ];
}

public sealed class SKI_ENE011_004_SP : PassingSkill
{
    /// <summary>
    /// Nine buffs and one shove. Next(0, 3) gives 0, 1 or 2 places, so even a fighter without move
    /// resistance can stay where it is.
    /// </summary>
    static readonly FighterStep[] Bag =
    [
        Gain(Shield, BuffEvent.None, BuffEvent.Damaged, 2), Gain(AttackUp, BuffEvent.None, BuffEvent.Attack, 2), Gain(DodgeUp, BuffEvent.None, BuffEvent.Damaged, 2),
        Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2), Gain(ResUp, BuffEvent.None, BuffEvent.TurnSelfBegin, 2),
        Gain(Dazed, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2), Gain(Locked, BuffEvent.None, BuffEvent.TurnSelfBegin, 2),
        Gain(AttackDown, BuffEvent.None, BuffEvent.TurnSelfEnd, 2), Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 2),
        (use, fighter) => { if (!fighter.IsMoveRes()) fighter.MoveBackward(use.Dice.Next(0, 3)); },
    ];

    static readonly FighterStep Something = (use, fighter) => use.Dice.Pick(Bag)(use, fighter);

    /// <summary>
    /// Two passes: the whole group gets its first draw before anyone gets a second. The draws are
    /// independent, so a fighter can get the same entry twice.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Something), EachTarget(Something), Leave];
}
