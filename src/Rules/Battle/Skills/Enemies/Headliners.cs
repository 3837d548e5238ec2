/*
 * Scripts the skills of four leading enemies, from combo attacks that also cheer the team on to
 * summons and a sharing of health. Most are plain step lists; the summons from the crowd and the
 * health sharing need code of their own. Two skills of one fighter are also the base classes for
 * another's, so a change there reaches both. The health sharing keeps its sum in one method, used
 * by the step that sets HP and by the method that reports the heal.
 */
using Dorvane.Rules.Battle.View;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Skills;

// The stars of District 99: Angelica Glowstar, White and Black, and William Devilhorn.

public sealed class SKI_ENE008_001 : ScriptedSkill
{
    /// <summary>
    /// One array serves all uses and both calls below, so its steps must take the fighters from
    /// their arguments and keep nothing.
    /// </summary>
    static readonly FighterStep[] Cheer = [Gain(AttackUp, M1), Gain(SpeedUp, M1), Gain(Shield, M1)];

    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), EachTarget(Cheer), OnCaster(Cheer)];
}

public sealed class SKI_ENE008_002 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), EachTarget(Gain(SetCombo, BuffEvent.None, BuffEvent.RoundBegin, 3)), OnCaster(GainSpirit(40))];
}

public sealed class SKI_ENE008_003 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo), EachTarget(Gain(Weakened, M2)), OnCaster(GainSpirit(40))];
}

/// <summary>With full spirit, calls three people from the crowd to the front and moves to the back.</summary>
public sealed class SKI_ENE008_004 : ScriptedSkill
{
    static readonly string[] Crowd = ["ENE005", "ENE005_G", "ENE006", "ENE006_G"];

    /// <summary>
    /// The calls, the move and the payment belong together: below full spirit only Opening has an
    /// effect.
    /// </summary>
    protected override Step[] Level1 =>
    [
        Opening,
        use =>
        {
            // Leaves this step only. The test is for exactly 100, so 99 is not enough.
            if (use.Caster.SP != 100) return;
            // Fills places 0, 1 and 2 before the user moves back. Each pick is made from the whole
            // crowd, so the same one can come twice.
            for (var place = 0; place < 3; place++) use.Core.SummonNewEnemy(use.Caster, place, use.Dice.Pick(Crowd));
            use.Caster.MoveBackLine();
            // Paid here because the list has no spirit step, and only when the crowd was called.
            use.Caster.DecreaseFS(100);
        },
    ];
}

/// <summary>
/// Left open because SKI_ENE010_003 derives from it; the sealed Level1 keeps both the same.
/// </summary>
public class SKI_ENE009_001 : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// A maximum of 100 restores 25, 200 restores 100 and 400 restores 400.
    /// </summary>
    protected sealed override Step[] Level1 =>
    [
        Opening,
        // A quarter of the maximum HP counts as a percentage: the more HP, the larger the share that is restored.
        OnCaster(HealPoints((_, fighter) => (int)(fighter.maxHP * (fighter.maxHP * 25 / 100) * .01f)), Gain(AttackUpEx, M1), Gain(SpeedUp, M1), Gain(AccUp, M1), Gain(ShieldEx, M1), Gain(Crit, M1)),
    ];
}

public class SKI_ENE009_002 : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;
    public override bool SharesHealth => true;

    protected sealed override Step[] Level1 =>
    [
        Opening,
        // Both get the same HP, even if that is more than the maximum of one of them.
        EachTarget(static (use, target) =>
        {
            // Worked out once, before either HP is written: the first write changes the user's HP,
            // which the sum reads. With several targets, each later share starts from the user's
            // new HP.
            var share = Share(use.Caster, target);
            GoOnWith(share, use.Caster);
            GoOnWith(share, target);
        }),
        OnCaster(Gain(AttackUp, M1), Gain(SpeedUp, M1), Gain(AccUp, 3)),
    ];

    /// <summary>
    /// Takes the target's maximum but the user's present HP: a maximum of 120 and 80 HP give 100.
    /// </summary>
    static int Share(Character user, Character target) => (target.maxHP + user.HP) / 2;

    /// <summary>
    /// Reports only a rise. With a share of 100, a target at 30 HP gets 70, and one at 115 gets 0,
    /// although the step will lower it to 100.
    /// </summary>
    public sealed override int GetHeal(Character user, Character target) => user == target ? 0 : Math.Max(0, Share(user, target) - target.HP);

    static void GoOnWith(int health, Character fighter)
    {
        // Taken before HP is overwritten, or the difference would be 0. An unchanged fighter goes
        // to ShowLoss with 0.
        var gain = health - fighter.HP;
        fighter.HP = health;
        if (gain > 0) fighter.Look.ShowHeal(gain);
        else fighter.Look.ShowLoss(-gain, IFighterLook.LossKind.Other);
    }
}

public sealed class SKI_ENE009_003 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EachTarget(Gain(SetCombo, BuffEvent.None, BuffEvent.RoundBegin, 2))];
}

public sealed class SKI_ENE009_004 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo)];
}

public sealed class SKI_ENE009_005 : ScriptedSkill
{
    public override bool isUsableOnDisarmed => false;

    /// <summary>
    /// The roll covers only SetCombo; AttackDown and Weakened are given without it.
    /// </summary>
    protected override Step[] Level1 =>
    [
        ComboOpening(ExecuteCombo),
        EachTarget(Gain(AttackDown, M2), Gain(Weakened, BuffEvent.None, BuffEvent.Damaged, M2), Roll(99, r => r <= 69, Gain(SetCombo, BuffEvent.None, BuffEvent.RoundBegin, 2))),
    ];
}

public sealed class SKI_ENE010_001 : ScriptedSkill
{
    protected override Step[] Level1 => [ComboOpening(ExecuteCombo)];
}

public sealed class SKI_ENE010_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening];
}

public sealed class SKI_ENE010_003 : SKI_ENE009_001;

public sealed class SKI_ENE010_004 : SKI_ENE009_002;

public sealed class SKI_ENE011_001 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(Gain(Dazed, M2), GainSpirit(M3))];
}

public sealed class SKI_ENE011_002 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, OnCaster(GainSpirit(M3), Gain(Relentless, 3))];
}

public sealed class SKI_ENE011_003 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(Shield, M1), Gain(ResUp, M1)), OnCaster(LoseSpirit(M4))];
}

public sealed class SKI_ENE011_004 : ScriptedSkill
{
    protected override Step[] Level1 => [Opening, EachTarget(Gain(AttackUp, M1), Gain(SpeedUp, M1)), OnCaster(LoseSpirit(M4))];
}

/// <summary>Defeats his own allies, to make room for stronger ones.</summary>
public sealed class SKI_ENE011_005 : ScriptedSkill
{
    /// <summary>
    /// The allies are finished before the user gains anything.
    /// </summary>
    protected override Step[] Level1 => [Opening, EachTarget(Finished), OnCaster(Gain(Cure, M1), Gain(SpeedUp, M1))];
}

public sealed class SKI_ENE011_006 : ScriptedSkill
{
    protected override Step[] Level1 => [OpeningOrStop, EmptySpirit];
}

public sealed class SKI_ENE011_007 : ScriptedSkill
{
    public override bool CallsOnce => true;

    /// <summary>
    /// Each enemy has its own place, so the three calls do not compete for one.
    /// </summary>
    protected override Step[] Level1 => [Opening, Summon("ENE009", 0), Summon("ENE010", 1), Summon("ENE008", 2)];
}
