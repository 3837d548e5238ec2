/*
 * Picks one skill per decision for each bot fighter from its spirit, HP, place, buffs and previous
 * skill. The conditions run from top to bottom and the first match wins, so a lower branch relies
 * on the failure of those above it, and reordering them changes the behaviour. The SKI_CRD skills
 * come first, each behind a spirit threshold of 40, 60 or 80. The classes keep no fields of their
 * own: Prev is their only memory of earlier turns.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// The fighters of the arena's bot teams. They save spirit for their cards.

public sealed class AI_ACB_01 : BaseEnemyAi
{
    protected override SkillDecision? Decide()
    {
        // Splits the two cards: a hurt fighter waits for 60 spirit, a healthy one needs only 40
        // but none of the three buffs. With a maxHP of 200, HP 149 is hurt and HP 150 isn't.
        var hurt = character.HP < character.maxHP * 75 / 100;
        return Spirit >= 60 && hurt ? Use("SKI_CRD_013", TargetType.MIN_HP)
            : Spirit >= 40 && !hurt && !Holds(AttackUp) && !Holds(Crit) && !Holds(DodgeUp) ? Use("SKI_CRD_017")
            : SomeEnemieshasBuff(Bled) ? Use("SKI_ACB_002", TargetType.MIN_HP)
            : Prev == "SKI_ACB_006" || Roll(100) < 51 ? Use("SKI_ACB_004", TargetType.MIN_HP)
            : Use("SKI_ACB_006");
    }
}

public sealed class AI_ARD_01 : BaseEnemyAi
{
    /// <summary>
    /// A weakened, stunned or locked enemy takes the 40 spirit card even at 80 spirit or more, so
    /// SKI_CRD_005 needs a team without these debuffs. In the Blinded branch, an empty first ally
    /// slot counts as having no ResUp.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Spirit >= 40 && SomeEnemieshasBuff(Weakened) ? Use("SKI_CRD_006", on: Weakened)
        : Spirit >= 40 && SomeEnemieshasBuff(Stunned) ? Use("SKI_CRD_006", on: Stunned)
        : Spirit >= 40 && SomeEnemieshasBuff(Locked) ? Use("SKI_CRD_006", on: Locked)
        : Spirit >= 80 ? Use("SKI_CRD_005", TargetType.MID2)
        : SomeEnemieshasBuff(Blinded) ? Ally(0)?.IsHasBuff(ResUp) ?? false ? Use("SKI_ARD_001", TargetType.MIN_HP) : Use("SKI_ARD_004")
        : Prev != "SKI_ARD_002" ? Use("SKI_ARD_002")
        : Use("SKI_ARD_001", TargetType.MIN_HP);
}

public sealed class AI_BDG_01 : BaseEnemyAi
{
    protected override SkillDecision? Decide()
    {
        var protege = Ally(1);
        // Comparing with a missing ally gives false, and so does exactly half HP, such as 50 of
        // 100. The null checks below keep a missing ally from being treated as a hurt one.
        var protegeIsWell = protege?.HP > protege?.maxHP * 50 / 100;
        return Spirit >= 80 ? Use(character.HP == 1 ? "SKI_CRD_001" : "SKI_CRD_002")
            : protege is not null && protegeIsWell && !Holds(Shield) ? Use("SKI_BDG_011")
            : protege is not null && !protegeIsWell && Prev != "SKI_BDG_009" ? Use("SKI_BDG_009")
            : Use("SKI_BDG_015", TargetType.MIN_HP);
    }
}

public sealed class AI_BRL_01 : BaseEnemyAi
{
    public override int[] preferedPosition => [0, 1];

    protected override SkillDecision? Decide()
    {
        // False when either slot is empty or both maxHP values are equal. Then, below 60 spirit,
        // the default decision takes over.
        var bigOneBehind = Enemy(1)?.maxHP > Enemy(0)?.maxHP;
        return Spirit >= 40 && bigOneBehind ? Use("SKI_CRD_028", TargetType.MID1)
            : Spirit >= 60 ? Use("SKI_CRD_011")
            : !bigOneBehind ? GetDefaultSkillDecision()
            : Prev != "SKI_BRL_011" ? Use("SKI_BRL_011", TargetType.MID1)
            : Holds(Shield) ? Use("SKI_BRL_001", TargetType.MIN_HP)
            : Use("SKI_BRL_006");
    }
}

public sealed class AI_DTY_01 : BaseEnemyAi
{
    public override int[] preferedPosition => [0, 1];

    /// <summary>
    /// From 60 spirit on, one roll decides. If it isn't 0, spirit of 80 or more gives SKI_CRD_009,
    /// while 60 to 79 falls back to the default decision.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Spirit >= 60 ? Roll(2) == 0 ? Use("SKI_CRD_043", TargetType.MIN_HP)
            : Spirit >= 80 ? Use("SKI_CRD_009", TargetType.MIN_HP)
            : GetDefaultSkillDecision()
        : !Holds(AttackUp) && Prev != "SKI_DTY_001" ? Use("SKI_DTY_001")
        : Use(SomeEnemieshasBuff(Bled) || Prev == "SKI_DTY_004" ? "SKI_DTY_002" : "SKI_DTY_004", TargetType.MIN_HP);
}

public sealed class AI_DUL_01 : BaseEnemyAi
{
    protected override SkillDecision? Decide()
    {
        if (Spirit >= 60) return Use(Roll(2) == 0 ? "SKI_CRD_003" : "SKI_CRD_004", TargetType.MIN_HP);
        // Needs more than two in allies. Place 2 never trades, which leaves SKI_DUL_009 to it
        // below. Place 1 trades only when under 40 % HP, and places 0 and 3 only while not locked.
        var trades = allies.Count > 2 && Pos switch { 0 or 3 => !Holds(Locked), 1 => character.HP < character.maxHP * 40 / 100, _ => false };
        return trades ? Use("SKI_DUL_005", TargetType.MID2)
            : Pos != 2 || SomeEnemieshasBuff(Blinded) || Prev == "SKI_DUL_009" ? Use("SKI_DUL_001", TargetType.MIN_HP)
            : Use("SKI_DUL_009", TargetType.MIN_HP);
    }
}

public sealed class AI_STK_01 : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Spirit >= 60 && (enemies.Count < 2 || IsWell(0) && IsWell(1)) ? Use("SKI_CRD_015")
        : Spirit >= 80 ? Use("SKI_CRD_014")
        : Pos >= 3 && SomeAllyhasHpLessThan(50) && Prev != "SKI_ARD_005" ? Use("SKI_ARD_005", TargetType.MIN_HP)
        : Pos >= 3 && (SomeEnemieshasBuff(Weakened) || Prev == "SKI_STK_013") ? Use("SKI_STK_015", TargetType.MIN_HP)
        : Use("SKI_STK_013");

    /// <summary>
    /// An empty slot is not well. That is why the caller tests enemies.Count &lt; 2 separately: a
    /// single enemy left would otherwise always fail the check of slot 1.
    /// </summary>
    bool IsWell(int slot) => Enemy(slot) is { } enemy && enemy.HP > enemy.maxHP * 50 / 100;
}

public sealed class AI_TST_01 : BaseEnemyAi
{
    /// <summary>
    /// With an ally under 75 % HP, low spirit and no weakened enemy, SKI_TST_002 and SKI_TST_009
    /// alternate, because each is barred right after itself. If an enemy is weakened, SKI_TST_004
    /// takes the place of SKI_TST_009.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Spirit >= 60 && SomeAllyhasHpLessThan(30) ? Use("SKI_CRD_007", TargetType.MIN_HP)
        : Spirit >= 40 && SomeEnemieshasBuff(Weakened) ? Use("SKI_CRD_008")
        : SomeAllyhasHpLessThan(75) && Prev != "SKI_TST_002" ? Use("SKI_TST_002", TargetType.MIN_HP)
        : SomeAllyhasHpLessThan(75) && !SomeEnemieshasBuff(Weakened) && Prev != "SKI_TST_009" ? Use("SKI_TST_009")
        : !SomeAllyhasHpLessThan(75) && Pos < 2 ? Use("SKI_TST_009")
        : Use("SKI_TST_004", TargetType.MIN_HP);
}
