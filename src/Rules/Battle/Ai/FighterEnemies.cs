/*
 * Picks skills for enemies mostly by their place in the row, then by buffs, HP and the previous
 * skill. Each Decide is a chain in which the first matching case wins, so the later cases apply
 * only to the places and states left over. No state is kept apart from Prev, and a fighter that is
 * moved to another place follows that place's rules at its next decision.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// Enemies built like the fighters of a class. They pass unless their stage gives them the skills named here.

public sealed class AI_ENE_FT_ACB_ZORP : BaseEnemyAi
{
    /// <summary>
    /// Behind the front, above 25 % HP, SKI_ACB_004_POC alternates with SKI_ACB_003_POC. At 25 % or
    /// less it first looks for a dodge buff, and attacks with SKI_ACB_003_POC once it holds one.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 0 ? Use("SKI_ACB_005_POC")
        : HpPercent > 25 && Prev != "SKI_ACB_004_POC" ? Use("SKI_ACB_004_POC")
        : HpPercent <= 25 && !Holds(DodgeUp) && !Holds(DodgeUpEx) ? Use("SKI_ACB_006_POC")
        : Use("SKI_ACB_003_POC", TargetType.MIN_HP);
}

public sealed class AI_ENE_FT_ARD_CEO : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Pos == 0 ? Use("SKI_ARD_002_POC")
        : Pos == 1 && EnemyHolds(0, SetCombo) ? Use("SKI_ARD_002_POC", TargetType.FRONTLINE)
        : Use("SKI_ARD_001_POC");
}

public sealed class AI_ENE_FT_ARD_ZORP : BaseEnemyAi
{
    /// <summary>
    /// From place 2 on, AttackDown comes first: SKI_ARD_005_POC repeats until some enemy has it.
    /// Only then does a dazed enemy in the first two slots matter.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos < 2 ? Use("SKI_ARD_002_POC")
        : !SomeEnemieshasBuff(AttackDown) ? Use("SKI_ARD_005_POC")
        : EnemyHolds(0, Dazed) || EnemyHolds(1, Dazed) ? Use("SKI_ARD_001_POC")
        : Use("SKI_ARD_006_POC");
}

public sealed class AI_ENE_FT_BDG_CEO : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Pos == 0 ? "SKI_BDG_004_POC" : "SKI_BDG_002_POC", TargetType.MIN_HP);
}

public sealed class AI_ENE_FT_BDG_ZORP : BaseEnemyAi
{
    /// <summary>
    /// At place 1, the comparison with false matters: a missing front ally gives null, which
    /// doesn't match, so the fighter goes on to SKI_BDG_002_POC instead of guarding nobody.
    /// </summary>
    protected override SkillDecision? Decide() => Pos switch
    {
        0 => Use(Holds(ShieldEx) || Holds(HoldFast) || Prev == "SKI_BDG_008_POC" ? "SKI_BDG_001_POC" : "SKI_BDG_008_POC"),
        1 when Ally(0)?.IsHasBuff(Guarded) == false => Use("SKI_BDG_005_POC", TargetType.FRONTLINE),
        _ => Use("SKI_BDG_002_POC"),
    };
}

public sealed class AI_ENE_FT_BRL_ZORP : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        !Holds(Counter) ? Use("SKI_BRL_006_POC")
        : Use(SomeEnemieshasBuff(Shield) || SomeEnemieshasBuff(ShieldEx) ? "SKI_BRL_007_POC" : "SKI_BRL_003_POC", TargetType.MIN_HP);
}

public sealed class AI_ENE_FT_DTY_ZORP : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Pos >= 2 ? SomeAllyhasHpLessThan(50) ? Break() : Strike()
        : !Holds(AttackUp) || !Holds(AttackUpEx) ? Use("SKI_DTY_006_POC")
        : SomeEnemieshasBuff(Shield) || SomeEnemieshasBuff(ShieldEx) || SomeEnemieshasBuff(HoldFast) || SomeAllyhasBuff(Provoked) ? Break()
        : Strike();

    /// <summary>
    /// Break and Strike tie each skill to its target type, so the branches above can't pair them
    /// differently.
    /// </summary>
    SkillDecision Break() => Use("SKI_DTY_004_POC", TargetType.FRONTLINE);
    SkillDecision Strike() => Use("SKI_DTY_001_POC", TargetType.MIN_HP);
}

public sealed class AI_ENE_FT_DUL_CEO : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        Pos == 2 ? Use("SKI_DUL_003_POC")
        : Pos >= 3 ? Use("SKI_DUL_004_POC")
        : EnemyHolds(0, SetCombo) ? Use("SKI_DUL_002_POC", TargetType.FRONTLINE)
        : Use(EnemyHolds(1, SetCombo) ? "SKI_DUL_002_POC" : "SKI_DUL_003_POC");
}

public sealed class AI_ENE_FT_DUL_ZORP : BaseEnemyAi
{
    /// <summary>
    /// In the first two places, without a need for SpeedUp, it compares the HP in enemy slots 1 and
    /// 2 with its own. An empty slot counts as 0: 30 and 40 against its own 80 gives
    /// SKI_DUL_002_POC, while against 70 it gives SKI_DUL_003_POC.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos == 2 ? Use("SKI_DUL_003_POC")
        : Pos >= 3 ? Use("SKI_DUL_008_POC")
        : !Holds(SpeedUp) ? Use("SKI_DUL_006_POC")
        : Use((Enemy(1)?.HP ?? 0) + (Enemy(2)?.HP ?? 0) < character.HP ? "SKI_DUL_002_POC" : "SKI_DUL_003_POC");
}

public sealed class AI_ENE_FT_STK : BaseEnemyAi
{
    /// <summary>
    /// Only place 2 reaches the check for Weakened, since the cases above take the other places.
    /// </summary>
    protected override SkillDecision? Decide() =>
        Pos >= 3 ? Use("SKI_STK_003_POC")
        : Pos < 2 ? Use("SKI_STK_002_POC")
        : EnemyHolds(0, Weakened) ? Use("SKI_STK_004_POC", TargetType.FRONTLINE)
        : Use("SKI_STK_007_POC");
}

public sealed class AI_ENE_FT_TST_CEO : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use("SKI_TST_001_POC", TargetType.MIN_HP);
}

public sealed class AI_ENE_FT_TST_ZORP : BaseEnemyAi
{
    const string Trick = "SKI_TST_001_POC", Cleanse = "SKI_TST_003_POC", Heal = "SKI_TST_004_POC", HealAll = "SKI_TST_005_POC";

    protected override SkillDecision? Decide()
    {
        // Covers both heals, so a fighter that changes place still can't heal twice in a row.
        // Behind the front, with an ally under 25 % HP, the order is HealAll, Trick, HealAll, and
        // Cleanse waits until nobody is that low.
        var hasHealed = Prev is Heal or HealAll;
        return Pos == 0 ? !hasHealed && SomeAllyhasHpLessThan(50) ? Use(Heal, TargetType.MIN_HP) : Use(Trick)
            : SomeAllyhasHpLessThan(25) ? Use(hasHealed ? Trick : HealAll)
            : Prev != Cleanse && (SomeAllyhasBuff(Blinded) || SomeAllyhasBuff(Dazed) || SomeAllyhasBuff(Weakened)) ? Use(Cleanse)
            : Use(Trick);
    }
}
