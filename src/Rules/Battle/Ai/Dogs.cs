/*
 * Picks the next skill for each dog or machine from team sizes, places, buffs, a roll or the
 * previous skill. The scripts hold no fields, but AI_ENE001_PCG also changes its fighter's skin
 * while deciding.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// Street dogs and the machines that run with them. The first rule that applies decides.

public sealed class AI_ENE001_BadDog : BaseEnemyAi
{
    /// <summary>
    /// The roll comes before the count, so a number is drawn even with fewer than three enemies.
    /// AI_ENE001_SavageDog counts first and then rolls only when it matters.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Roll(100) < 51 && enemies.Count >= 3 ? Use("SKI_ENE001_001") : Use("SKI_ENE001_002");
}

public sealed class AI_ENE001_BB : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        SomeEnemieshasBuff(SetCombo) && Prev != "SKI_ENE001_001_BB" ? Use("SKI_ENE001_001_BB") : Use("SKI_ENE001_002_BB");
}

public sealed class AI_ENE001_PCG : BaseEnemyAi
{
    protected override SkillDecision? Decide()
    {
        // Gives no skill while the previous one is its own. Otherwise the skin changes before the
        // skill is returned, so calling Decide only to preview a move would already alter the
        // fighter.
        if (Prev == "SKI_ENE001_001_PCG") return null;
        character.UpdateNewSkin("ENE001_PCG_Ph_2");
        return Use("SKI_ENE001_001_PCG");
    }
}

public sealed class AI_ENE001_SavageDog : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        allies.Count == 1 ? Use("SKI_ENE001_003_SP")
        : enemies.Count >= 3 && Roll(100) < 51 ? Use("SKI_ENE001_001_SP")
        : Use("SKI_ENE001_002_SP");
}

public sealed class AI_ENE001_R_PatrolDrone : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Pos == 0 ? Use("SKI_ENE001_002_R") : Use("SKI_ENE001_001_R");
}

public sealed class AI_ENE001_R_PatrolDrone_new : BaseEnemyAi
{
    protected override SkillDecision? Decide() => EnemyHolds(0, Weakened) ? Use("SKI_ENE001_002_R") : Use("SKI_ENE001_001_R");
}
