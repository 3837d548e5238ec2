/*
 * Chooses skills and targets for this group from position, HP, buffs, team sizes and the previous
 * skill. Most classes override Decide themselves, but AI_ENE002_RWC seals it and lets its subclass
 * change only when drones are called. No class here stores anything that changes between
 * decisions.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// Thugs with fists, pipes, signs, shields and saws. The first rule that applies decides.

public sealed class AI_ENE002_Thug : BaseEnemyAi
{
    /// <summary>
    /// Away from position 0, a failed roll still gives the second skill if AttackUp is held, but
    /// aimed at the front line.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 0 ? Use("SKI_ENE002_001")
        : Roll(100) < 51 ? Use("SKI_ENE002_002")
        : Holds(AttackUp) ? Use("SKI_ENE002_002", TargetType.FRONTLINE)
        : Use("SKI_ENE002_003");
}

public sealed class AI_ENE002_Shield : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Pos < 2 ? Use("SKI_ENE002_006") : Use("SKI_ENE002_003_SH");
}

public sealed class AI_ENE002_PT : BaseEnemyAi
{
    const string Guard = "SKI_ENE002_001_PT", Swing = "SKI_ENE002_002_PT", ToTheHead = "SKI_ENE002_003_PT";

    protected override SkillDecision? Decide()
    {
        if (HpPercent < 50 && Pos < 2) return Use(Swing);
        // Below 50 per cent HP this is reached only from position 2 on.
        var prepares = HpPercent < 50 ? Guard : ToTheHead;
        // The preparing skill must come directly before a roll. After Guard, either result differs
        // from Guard, so the next decision at that HP and position is Guard again.
        return Prev != prepares ? Use(prepares) : Roll(100) < 51 ? Use(Swing) : Use(ToTheHead);
    }
}

public sealed class AI_ENE002_ST : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        HpPercent < 50 && Pos < 2 ? Use("SKI_ENE002_002_ST")
        : HpPercent < 50 && Prev != "SKI_ENE002_001_ST" ? Use("SKI_ENE002_001_ST")
        : HpPercent >= 50 && !SomeEnemieshasBuff(Dazed) ? Use("SKI_ENE002_003_ST")
        : Roll(100) < 51 ? Use("SKI_ENE002_002_ST")
        : Use("SKI_ENE002_003_ST");
}

public sealed class AI_ENE002_R_RedThug : BaseEnemyAi
{
    /// <summary>
    /// Once a third daze turns into a stun in AddBuff, that enemy no longer holds Dazed, which can
    /// bring the first skill back.
    /// </summary>
    protected override SkillDecision? Decide() =>
        !SomeEnemieshasBuff(Dazed) ? Use("SKI_ENE002_006_R")
        : Pos >= 2 ? Use("SKI_ENE002_002", TargetType.MAX_HP)
        : Use("SKI_ENE002_001_R");
}

public sealed class AI_ENE002_R_AugT : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Holds(Shield) ? Use(Pos == 0 ? "SKI_ENE002_006_R" : "SKI_ENE002_005_R")
        : allies.Count >= 2 ? Use("SKI_ENE002_004_R", TargetType.MIN_HP)
        : Use("SKI_ENE002_006_R");
}

public sealed class AI_ENE002_R_Chainsaw : BaseEnemyAi
{
    /// <summary>
    /// A shield in slot 1 draws the attack only if slot 0 has none. With both or neither shielded,
    /// the front line is the target.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos >= 2 ? Use("SKI_ENE002_001_RCSM")
        : EnemyHolds(0, Weakened) ? Use("SKI_ENE002_003_RCSM")
        : !HasShield(0) && HasShield(1) ? Use("SKI_ENE002_002_RCSM", TargetType.MID1)
        : Use("SKI_ENE002_002_RCSM", TargetType.FRONTLINE);

    /// <summary>
    /// Checks both forms, because UpgradeBuff removes Shield when it adds ShieldEx.
    /// </summary>
    bool HasShield(int slot) => EnemyHolds(slot, Shield) || EnemyHolds(slot, ShieldEx);
}

/// <summary>Calls drones until the team is full, then attacks.</summary>
public class AI_ENE002_RWC : BaseEnemyAi
{
    protected const string CallDrones = "SKI_ENE002_001_RWC";

    protected virtual bool NeedsDrones => allies.Count < 4;

    /// <summary>
    /// A weakened enemy in slot 0 is singled out only while another enemy stands. Otherwise the
    /// choice falls through to MIN_HP.
    /// </summary>
    protected sealed override SkillDecision? Decide() =>
        NeedsDrones ? Use(CallDrones)
        : !isAllyAlive("ENE001_R_PatrolDrone") ? Use("SKI_ENE002_003_RWC")
        : enemies.Count >= 2 && EnemyHolds(0, Weakened) ? Use("SKI_ENE002_002_RWC", TargetType.FRONTLINE)
        : EnemyHolds(1, Weakened) ? Use("SKI_ENE002_002_RWC", TargetType.MID1)
        : Use("SKI_ENE002_002_RWC", TargetType.MIN_HP);
}

/// <summary>Needs fewer allies before it attacks if one of them is strong.</summary>
public sealed class AI_ENE002_RWC_Switch : AI_ENE002_RWC
{
    static readonly string[] StrongFriends = ["ENE004_R", "ENE002_DEM", "ENE002_DEM_Ph_2", "ENE002_DEM_Ph_3"];

    protected override bool NeedsDrones
    {
        get
        {
            var enough = StrongFriends.Any(isAllyAlive) ? 2 : 3;
            // At exactly enough allies, a call is made only if the last skill wasn't one. Without
            // a strong friend, two allies always lead to a call, three only then, and four never.
            return allies.Count < enough || allies.Count == enough && Prev != CallDrones;
        }
    }
}
