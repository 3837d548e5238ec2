/*
 * Picks between two skills for each concert guest, by its own place or buffs, or by the buffs on
 * enemies in particular slots. Nothing is remembered between decisions, so the same situation
 * gives the same skill.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// The people at the concert. Several of them strike where an enemy is marked.

public sealed class AI_ENE005_EmoBoy : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Pos >= 2 || Holds(Provoked) ? "SKI_ENE005_002" : "SKI_ENE005_001");
}

public sealed class AI_ENE005_EmoGirl : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Pos >= 2 ? "SKI_ENE005_002_G" : "SKI_ENE005_001_G");
}

public sealed class AI_ENE006 : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(EnemyHolds(0, SetCombo) ? "SKI_ENE006_003" : "SKI_ENE006_002");
}

public sealed class AI_ENE006_G : BaseEnemyAi
{
    /// <summary>
    /// Checks the slots from front to back, so the weakened enemy nearest the front is hit. The
    /// target type must match the slot tested. With only slots 0 and 2 weakened, FRONTLINE wins.
    /// </summary>
    protected override SkillDecision? Decide() =>
        EnemyHolds(0, Weakened) ? Use("SKI_ENE006_003_G", TargetType.FRONTLINE)
        : EnemyHolds(1, Weakened) ? Use("SKI_ENE006_003_G", TargetType.MID1)
        : EnemyHolds(2, Weakened) ? Use("SKI_ENE006_003_G", TargetType.MID2)
        : Use("SKI_ENE006_002_G");
}

public sealed class AI_ENE007 : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Holds(SpeedUp) ? "SKI_ENE007_002" : "SKI_ENE007_001");
}

public sealed class AI_ENE007_G : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Holds(AttackUp) ? "SKI_ENE007_002_G" : "SKI_ENE007_001_G");
}
