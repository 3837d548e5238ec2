/*
 * Picks the skills of the thug bosses from HP, spirit, places, buffs and the previous skill.
 * Several keep a flag or phase that only moves forward, so each boss needs its own instance for
 * the whole fight, and a call to Decide can advance it. Derived bosses reuse their parent:
 * AI_ENE002_ThugBoss2 replaces only the Lead step, while AI_ENE002__R_DEM_CEO_2 and
 * AI_ENE002__R_DEM_Charge run the inherited Decide until they are hurt.
 */
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// Bosses of the thugs. Many change their attacks for good once they are hurt.

/// <summary>Supports its team from the back. Attacks once it has fewer than two allies or half of its HP.</summary>
public class AI_ENE002_ThugBoss : BaseEnemyAi
{
    protected const string GetUp = "SKI_ENE002_001_BossT", TrashTalk = "SKI_ENE002_002_BossT", Uppercut = "SKI_ENE002_003_BossT", PatchUp = "SKI_ENE002_004_BossT";

    bool _fightsAlone;

    protected sealed override SkillDecision? Decide()
    {
        // The |= keeps the flag set after healing or after new allies arrive. The count includes
        // the boss, so 3 means two others, and exactly 50 % HP is enough to set it.
        _fightsAlone |= HpPercent <= 50 || allies.Count < 3;
        if (!_fightsAlone)
            return Lead()
                ?? (Prev == TrashTalk || EnemyHolds(0, AttackDown) ? Use(Uppercut) : Use(TrashTalk));
        return Pos >= 2 && !EnemyHolds(0, AttackDown) && Prev != TrashTalk ? Use(TrashTalk)
            : EnemyHolds(0, Weakened) ? Use("SKI_ENE002_006_BossT")
            : Use("SKI_ENE002_005_BossT");
    }

    /// <summary>
    /// First choice while the boss still has its team. Null means no preference, and Decide then
    /// alternates between TrashTalk and Uppercut, or goes straight to Uppercut if the front enemy
    /// has AttackDown.
    /// </summary>
    protected virtual SkillDecision? Lead() =>
        Pos < 2 ? Use(Holds(Locked) ? Uppercut : PatchUp)
        : SomeAllyhasHpLessThan(50) ? Use(GetUp, TargetType.MIN_HP)
        : null;
}

public sealed class AI_ENE002_ThugBoss2 : AI_ENE002_ThugBoss
{
    /// <summary>
    /// When locked it returns null and leaves the choice to Decide. In the back with an ally under
    /// 50 % HP, GetUp and Uppercut alternate.
    /// </summary>
    protected override SkillDecision? Lead() =>
        Holds(Locked) ? null
        : Pos < 2 ? Use(PatchUp)
        : !SomeAllyhasHpLessThan(50) ? null
        : Prev != GetUp ? Use(GetUp, TargetType.MIN_HP) : Use(Uppercut);
}

public sealed class AI_ENE002_ThugBoss_FSOR : BaseEnemyAi
{
    protected override SkillDecision? Decide() => SomeEnemieshasBuff(Dazed) ? Use("SKI_ENE002_003_BossT") : Use("SKI_ENE002_002_BossT");
}

public sealed class AI_ENE002_ThugBoss_Reworked : BaseEnemyAi
{
    /// <summary>
    /// SKI_ENE002_002_BossT needs at least one other ally and can't follow itself. The later cases
    /// therefore also cover the turn after it, even when no enemy is dazed.
    /// </summary>
    protected override SkillDecision? Decide() =>
        !SomeEnemieshasBuff(Dazed) && Prev != "SKI_ENE002_002_BossT" && allies.Count >= 2 ? Use("SKI_ENE002_002_BossT")
        : SomeEnemieshasBuff(Stunned) ? Use("SKI_ENE002_006_BossT", TargetType.STUNNED)
        : Pos < 2 && allies.Count < 2 ? Use("SKI_ENE002_005_BossT")
        : Holds(AttackUp) ? Use("SKI_ENE002_003_BossT")
        : Use("SKI_ENE002_004_BossT");
}

/// <summary>Odd and even HP lead to different attacks.</summary>
public sealed class AI_ENE002_R_DEM : BaseEnemyAi
{
    protected override SkillDecision? Decide()
    {
        // Matters only on the turn after SKI_ENE002_001_DEM and when the roll doesn't pick
        // SKI_ENE002_004_DEM. With a maxHP of 200, HP 41 gives SKI_ENE002_005_DEM and HP 40 gives
        // SKI_ENE002_006_DEM.
        var odd = character.HP % 2 == 1;
        return Prev != "SKI_ENE002_001_DEM" ? Use("SKI_ENE002_001_DEM")
            : HpPercent <= 74 && Roll(100) < 51 ? Use("SKI_ENE002_004_DEM")
            : odd ? Use(HpPercent < 50 ? "SKI_ENE002_005_DEM" : "SKI_ENE002_002_DEM")
            : Use(HpPercent < 25 ? "SKI_ENE002_006_DEM" : "SKI_ENE002_003_DEM");
    }
}

public class AI_ENE002__R_DEM_CEO : BaseEnemyAi
{
    protected override SkillDecision? Decide() =>
        EnemyHolds(0, Weakened) ? Use("SKI_ENE002_002_DEM", TargetType.FRONTLINE)
        : EnemyHolds(1, Weakened) ? Use("SKI_ENE002_002_DEM", TargetType.MID1)
        : Use("SKI_ENE002_001_DEM");
}

public sealed class AI_ENE002__R_DEM_CEO_2 : AI_ENE002__R_DEM_CEO
{
    bool _hurt;

    protected override SkillDecision? Decide()
    {
        // Stays set after healing, so the inherited attacks never return. From then on,
        // SKI_ENE002_004_DEM repeats while neither of the two ids is alive, and only after that do
        // full SP and the roll count.
        _hurt |= HpPercent < 67;
        return !_hurt ? base.Decide()
            : !isAllyAlive("ENE001_PCG") && !isAllyAlive("ENE001_PCG_Ph_2") ? Use("SKI_ENE002_004_DEM")
            : Ally(0)?.SP == 100 || Ally(1)?.SP == 100 ? Use("SKI_ENE002_005_DEM")
            : Roll(2) == 0 ? Use("SKI_ENE002_006_DEM")
            : Use("SKI_ENE002_003_DEM");
    }
}

/// <summary>Recharges, then strikes with full power. Gets rid of its debuffs first.</summary>
public class AI_ENE002__R_DEM_MiniCharge : BaseEnemyAi
{
    protected const string Fist = "SKI_ENE002_001_DEM", FullPower = "SKI_ENE002_002_DEM", Reboot = "SKI_ENE002_004_DEM",
        Overload = "SKI_ENE002_005_DEM", Kick = "SKI_ENE002_006_DEM", Recharge = "SKI_ENE002_007_DEM";

    /// <summary>
    /// Reboot counts as a charge, so the strike after it doesn't need 100 spirit. Decide asks this
    /// before IsFree, so a charged boss strikes even while it holds a debuff.
    /// </summary>
    protected bool IsCharged => Spirit == 100 || Prev == Reboot;

    protected bool IsFree =>
        !Holds(Dazed) && !Holds(Stunned) && !Holds(Blinded) && !Holds(Weakened) && !Holds(AttackDown) && !Holds(Disarm) && !Holds(Locked);

    protected override SkillDecision? Decide() =>
        IsCharged ? Use(FullPower, TargetType.FRONTLINE)
        : IsFree ? Use(Recharge)
        : Use(Reboot);
}

public sealed class AI_ENE002__R_DEM_Charge : AI_ENE002__R_DEM_MiniCharge
{
    int _phase = 1;

    protected override SkillDecision? Decide()
    {
        // Math.Max keeps the phase from falling when HP is restored. It can also skip a phase: a
        // drop from 70 % to 25 % leads from 1 straight to 3, and healing to 80 % leaves it at 3.
        _phase = Math.Max(_phase, HpPercent < 30 ? 3 : HpPercent < 60 ? 2 : 1);
        if (_phase == 1) return base.Decide();
        // Phase 2 alternates Recharge and Fist, phase 3 Fist and Kick. After an Overload or Reboot
        // the pair starts again with its first skill. Fist gets its own case below because it
        // needs a target type and Recharge is used without one.
        var (prepares, follows) = _phase == 2 ? (Recharge, Fist) : (Fist, Kick);
        return IsCharged ? Use(Overload, TargetType.FRONTLINE)
            : !IsFree ? Use(Reboot)
            : Prev == prepares ? Use(follows, TargetType.FRONTLINE)
            : prepares == Fist ? Use(Fist, TargetType.FRONTLINE)
            : Use(prepares);
    }
}

/// <summary>Reboots and changes its attacks when its HP falls below 50 % and below 33 %.</summary>
public sealed class AI_ENE002_R_DEM_Plue : BaseEnemyAi
{
    int _phase = 1;

    protected override SkillDecision? Decide()
    {
        // Moves one phase per decision. A drop from 80 % to 20 % in phase 1 therefore causes two
        // reboots in a row, the first leading to phase 2 and the second to phase 3.
        if (_phase == 1 && HpPercent < 50 || _phase == 2 && HpPercent < 33)
        {
            _phase++;
            return Use("SKI_ENE002_004_DEM");
        }
        var weakened = SomeEnemieshasBuff(Weakened);
        return _phase switch
        {
            1 => Use(weakened ? "SKI_ENE002_002_DEM" : "SKI_ENE002_001_DEM"),
            2 => !weakened ? Use("SKI_ENE002_001_DEM")
                : Prev != "SKI_ENE002_005_DEM" && Roll(100) > 50 ? Use("SKI_ENE002_005_DEM")
                : Use("SKI_ENE002_006_DEM"),
            _ => Use(weakened ? "SKI_ENE002_003_DEM" : "SKI_ENE002_001_DEM"),
        };
    }
}

public sealed class AI_ENE002_R_DEM_Shield : BaseEnemyAi
{
    int _phase = 1;

    protected override SkillDecision? Decide()
    {
        if (_phase == 1 && HpPercent < 50 || _phase == 2 && HpPercent < 25)
        {
            _phase++;
            return Use("SKI_ENE002_004_DEM_Shield");
        }
        // Phase 1 alternates two skills while the shield holds. Phase 2 uses
        // SKI_ENE002_007_DEM_Shield every other turn and lets the shield choose the skill between.
        // Phase 3, the last case, looks only for a weakened enemy.
        return _phase switch
        {
            1 => Holds(Shield) ? Use(Prev == "SKI_ENE002_002_DEM_Shield" ? "SKI_ENE002_001_DEM_Shield" : "SKI_ENE002_002_DEM_Shield")
                : Use(SomeEnemieshasBuff(Weakened) ? "SKI_ENE002_007_DEM_Shield" : "SKI_ENE002_001_DEM_Shield"),
            2 => Prev != "SKI_ENE002_007_DEM_Shield" ? Use("SKI_ENE002_007_DEM_Shield")
                : Use(Holds(Shield) ? "SKI_ENE002_005_DEM_Shield" : "SKI_ENE002_006_DEM_Shield"),
            _ => Use(SomeEnemieshasBuff(Weakened) ? "SKI_ENE002_003_DEM_Shield" : "SKI_ENE002_006_DEM_Shield"),
        };
    }
}
