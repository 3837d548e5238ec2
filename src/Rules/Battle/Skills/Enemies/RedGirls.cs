/*
 * Scripts enemy skills built around wounds, marks and changes of place. Several skills leave Bled
 * on their targets, and SKI_ENE003_006_R counts those stacks, turns them into damage and removes
 * them. In the same way SKI_ENE003_003_RCMD leaves Marked, which SKI_ENE003_001_RCMD takes off.
 * The buffs on the fighters carry this from one skill to the next; the only lasting change to a
 * skill is the damage range that SKI_ENE003_006_R raises in its own record.
 */
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// The women of the red gang: razors, rifles, and a lieutenant who keeps changing places.

public sealed class SKI_ENE003_001_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M1))];
}

public sealed class SKI_ENE003_001_R_2 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE003_002_R : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(ResUp, M1))];
}

public sealed class SKI_ENE003_004_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, M2))];
}

public sealed class SKI_ENE003_005_R : ScriptedSkill
{
    /// <summary>
    /// SpeedUp needs a hit, the move to the front does not, hence two separate OnCaster steps.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(OnCaster(Gain(SpeedUp, BuffEvent.RoundBegin, BuffEvent.RoundBegin, 1))), OnCaster(ToFrontLine)];
}

public sealed class SKI_ENE003_005_R_2 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

/// <summary>Every stack of Bled on the targets raises the skill's damage for the rest of the battle. Half of the damage heals the user.</summary>
public sealed class SKI_ENE003_006_R : ScriptedSkill
{
    const int DamagePerWound = 8;

    public override bool isSuperMove => true;

    /// <summary>
    /// The order matters: the range is raised before the attack that uses it, and Bled is removed
    /// only after it has been counted. Stacks of 2 and 1 on two targets add 3 * 8 = 24, so 10 to 14
    /// becomes 34 to 38, and the next use starts from there.
    /// </summary>
    protected override Step[] Level1 =>
    [
        use =>
        {
            // Ends this step alone; the attack, the loss of Bled and the heal still follow.
            if (use.Record.skillAttackType != SkillCore.SkillAttackType.Attack) return;
            var more = use.Targets.Sum(GetGrowth);
            (use.Record.minDamage, use.Record.maxDamage) = (use.Record.minDamage + more, use.Record.maxDamage + more);
        },
        OpeningOrStop,
        EachTarget(Lose(Bled)),
        use => use.Caster.Heal(use.Result / 2),
    ];

    /// <summary>
    /// Growth from one target; without Bled it is 0. The first step adds these up over the targets.
    /// </summary>
    protected override int GetGrowth(Character target) => target.GetBuffCount(Bled) * DamagePerWound;
}

public sealed class SKI_ENE003_007_R : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(Bled, 2))];
}

public sealed class SKI_ENE003_008_R : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(AttackUp, M1))];
}

public sealed class SKI_ENE003_001_RCMD : ScriptedSkill
{
    public override bool isSuperMove => true;

    /// <summary>
    /// Marked is taken off before the stun is given, whether or not the target carries it.
    /// </summary>
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Lose(Marked), Gain(Stunned, 1))];
}

public sealed class SKI_ENE003_002_RCMD : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Dazed, 1)))];
}

public sealed class SKI_ENE003_003_RCMD : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// The targets keep the mark for a later skill, while the user strengthens itself once.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackDown, 1), Gain(Marked, 3)), OnCaster(Gain(AttackUp, 2), Gain(ResUp, 2))];
}

public sealed class SKI_ENE003_001_RedL : ScriptedSkill
{
    /// <summary>
    /// The user steps back once, after the targets have their buffs, and only if OpeningOrStop lets
    /// the list go on.
    /// </summary>
    protected override Step[] Level1 =>
    [
        OpeningOrStop,
        EachTarget(Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, 1), Gain(Dazed, BuffEvent.None, BuffEvent.TurnSelfEnd, 1)),
        OnCaster(StepBack(1)),
    ];
}

public sealed class SKI_ENE003_002_RedL : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(DodgeUp, BuffEvent.None, BuffEvent.Damaged, 1)), OnCaster(StepBack(3))];
}

public sealed class SKI_ENE003_003_RedL : ScriptedSkill
{
    /// <summary>
    /// A miss spares the targets the stun, but the user still moves to the front.
    /// </summary>
    protected override Step[] Level1 => [Opening, UnlessMissed(EachTarget(Gain(Stunned, BuffEvent.None, BuffEvent.TurnSelfEnd, 1))), OnCaster(ToFrontLine)];
}

public sealed class SKI_ENE003_004_RedL : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop];
}
