/*
 * Picks the next skill for the enemies of this group. Each class overrides Decide and works down
 * its rules to the first that holds, so their order is their priority, and a Roll further down is
 * made only if the rules above it fail. Prev, compared with skill IDs, links decisions into
 * sequences. Only AI_ENE003_MadamThug_Plue keeps a field that changes between decisions.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// Thug girls with bottles and bats, some of whom heal their team, and the madame who leads them.

public sealed class AI_ENE003_BottleThugGirl : BaseEnemyAi
{
    /// <summary>
    /// The spirit test comes first, so that without spirit neither a hurt ally nor a roll can lead
    /// to another skill.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Spirit == 0 ? Use("SKI_ENE003_005")
        : SomeAllyhasHpLessThan(50) ? Use("SKI_ENE003_002", TargetType.MIN_HP)
        : Roll(100) < 51 ? Use("SKI_ENE003_004")
        : Use("SKI_ENE003_005");
}

public sealed class AI_ENE003_BottleThugGirl2 : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Spirit == 0 || Roll(100) > 20 ? Use("SKI_ENE003_005") : Use("SKI_ENE003_004");
}

public sealed class AI_ENE003_ThugGirl : BaseEnemyAi
{
    /// <summary>
    /// At position 0 the first skill is used even without spirit.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 0 ? Use("SKI_ENE003_001")
        : Spirit == 0 ? Use("SKI_ENE003_006")
        : SomeAllyhasHpLessThan(70) ? Use("SKI_ENE003_002", TargetType.MIN_HP)
        : Roll(100) < 21 ? Use("SKI_ENE003_004")
        : Use("SKI_ENE003_006");
}

public sealed class AI_ENE003_ThugGirlThrow : BaseEnemyAi
{
    /// <summary>
    /// The arms are tried in order: a roll of 25 fails 0 and &lt;= 10, so it aims at MID1. A 0
    /// gives null instead of a skill.
    /// </summary>
    protected override SkillDecision? Decide() => Roll(70) switch
    {
        0 => null,
        <= 10 => Use("SKI_ENE003_006", TargetType.MID2),
        <= 30 => Use("SKI_ENE003_006", TargetType.MID1),
        _ => Use("SKI_ENE003_006", TargetType.FRONTLINE),
    };
}

public sealed class AI_ENE003_BurglarThugGirl : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Pos != 0 && !Holds(AttackUp) ? Use("SKI_ENE003_001_Bur")
        : Pos == 0 && allies.Count >= 3 ? Use("SKI_ENE003_004_Bur")
        : enemies.Count < 3 ? Use("SKI_ENE003_002_Bur")
        : Use("SKI_ENE003_003_Bur");
}

public sealed class AI_ENE003_MMA : BaseEnemyAi
{
    const string Stance = "SKI_ENE003_001_MMA", ArmBar = "SKI_ENE003_002_MMA", FlyingKnee = "SKI_ENE003_003_MMA";

    /// <summary>
    /// With three allies, position 0 alternates between Stance and ArmBar.
    /// </summary>
    protected override SkillDecision? Decide() => Pos switch
    {
        0 => Use(Prev == Stance || allies.Count < 3 ? ArmBar : Stance),
        1 => Use(ArmBar),
        2 => Use(allies.Count < 3 || Roll(100) > 50 ? ArmBar : FlyingKnee),
        _ => Use(FlyingKnee),
    };
}

public sealed class AI_ENE003_R_RedL : BaseEnemyAi
{
    const string First = "SKI_ENE003_004_RedL", Second = "SKI_ENE003_003_RedL", Third = "SKI_ENE003_001_RedL";

    /// <summary>
    /// From position 2 on, the three skills run in a cycle, which starts again at First after any
    /// other skill.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos >= 2 ? Use(Prev switch { First => Second, Second => Third, _ => First })
        : allies.Count <= 2 ? Use(Prev == First ? Second : First)
        : Use(Pos == 1 ? Third : "SKI_ENE003_002_RedL");
}

public sealed class AI_ENE003_R_RedThugGirl : BaseEnemyAi
{
    /// <summary>
    /// At position 0 this alternates between 008 and 007, because the first rule also catches a
    /// Prev of 007. Elsewhere 007 and 006 take turns.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 0 && Prev != "SKI_ENE003_008_R" ? Use("SKI_ENE003_008_R")
        : Prev == "SKI_ENE003_007_R" ? Use("SKI_ENE003_006_R", TargetType.SINGLE_BLED_ONLY)
        : Use("SKI_ENE003_007_R");
}

public sealed class AI_ENE003_R_RZG : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Prev != "SKI_ENE003_002_R" ? Use("SKI_ENE003_002_R")
        : Roll(100) > 50 ? Use("SKI_ENE003_005_R")
        : Use("SKI_ENE003_001_R");
}

public sealed class AI_ENE003_R_RZG_New : BaseEnemyAi
{
    /// <summary>
    /// Position 0 alternates 002 with 004, the others 004 with 001_R_2.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 0 && Prev != "SKI_ENE003_002_R" ? Use("SKI_ENE003_002_R")
        : Prev == "SKI_ENE003_004_R" ? Use("SKI_ENE003_001_R_2")
        : Use("SKI_ENE003_004_R");
}

public sealed class AI_ENE003_MadamThug : BaseEnemyAi
{
    const string MakeWay = "SKI_ENE003_001_Boss", Slap = "SKI_ENE003_002_Boss", Orders = "SKI_ENE003_003_Boss", Temper = "SKI_ENE003_004_Boss";

    /// <summary>
    /// Below position 2, HP of 64 per cent or less skips the next three rules and leaves the choice
    /// to the rolls. The last two rolls are separate: 80 rejects Temper, then 20 picks MakeWay.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos < 2 && !Holds(Locked) && allies.Count >= 2 ? Use(Orders)
        : Pos < 2 && HpPercent > 64 ? Use(Slap)
        : Pos >= 2 && !SomeEnemieshasBuff(Weakened) ? Use(Roll(100) > 50 ? Slap : MakeWay)
        : Pos >= 2 && !SomeAllyhasHpLessThan(50) ? Use(Slap)
        : Roll(100) < 51 ? Use(Temper)
        : Use(Roll(100) > 50 ? Slap : MakeWay);
}

/// <summary>Every order she gives makes the next one less likely.</summary>
public sealed class AI_ENE003_MadamThug_Plue : BaseEnemyAi
{
    const string MakeWay = "SKI_ENE003_001_Boss", Slap = "SKI_ENE003_002_Boss", Orders = "SKI_ENE003_003_Boss", Temper = "SKI_ENE003_004_Boss";

    /// <summary>
    /// Counts orders given for either reason, though only the roll below 50 per cent HP reads it.
    /// </summary>
    int _orders;

    protected override SkillDecision? Decide()
    {
        if (Pos >= 2) return Use(MakeWay);
        // The limit for the roll falls from 100 to 75, 50, 25 and 0 with each order. If the roll
        // fails, the second condition can still allow an order, whatever the count, unless Prev
        // was MakeWay or Orders.
        if (!Holds(Locked) && allies.Count >= 2
            && (HpPercent < 50 && Roll(100) < 100 - 25 * _orders || HpPercent <= 60 && Prev is not (MakeWay or Orders)))
        {
            // Deciding changes state here, so an extra call to Decide would lower later chances.
            _orders++;
            return Use(Orders);
        }
        return Use(enemies.Count >= 3 && Roll(100) > 50 ? Slap : Temper);
    }
}

public sealed class AI_ENE003_RCMD : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        !Holds(AttackUp) && Prev != "SKI_ENE003_003_RCMD" ? Use("SKI_ENE003_003_RCMD", TargetType.MIN_HP)
        : enemies.Count == 1 || IsWeakest(0) || IsWeakest(1) ? Use("SKI_ENE003_001_RCMD", TargetType.MIN_HP)
        : Use("SKI_ENE003_002_RCMD", TargetType.MIN_HP);

    /// <summary>
    /// An empty slot is never the weakest, and neither is a tie: with 30, 30 and 80 HP no slot
    /// qualifies.
    /// </summary>
    bool IsWeakest(int slot) => Enemy(slot) is { } one && enemies.TrueForAll(other => other == one || one.HP < other.HP);
}

public sealed class AI_ENE003_RCMD_Marked : BaseEnemyAi
{
    /// <summary>
    /// The roll stands before the count, so it is made even against fewer than three enemies.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Roll(100) > 50 && enemies.Count >= 3 ? Use("SKI_ENE003_002_RCMD", TargetType.MIN_HP)
        : SomeEnemieshasBuff(Marked) ? Use("SKI_ENE003_001_RCMD", TargetType.MARKED)
        : Use("SKI_ENE003_003_RCMD", TargetType.MIN_HP);
}
