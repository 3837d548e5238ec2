/*
 * Picks the big thug's next skill in Decide, with one class per variant, from HP, spirit, place,
 * team size and the previous skill. Some variants keep fields that remember what has already
 * happened in the fight, so each fighter needs its own instance. AI_ENE004_R_RedBigThug_overload
 * inherits the whole decision and replaces only the skill for fighting alone.
 */
namespace Dorvane.Rules.Battle.Ai;

public sealed class AI_ENE004_BigThug : BaseEnemyAi
{
    /// <summary>
    /// Once true it stays true, so healing doesn't calm him. With a maxHP of 200, HP 69 sets it and
    /// HP 70 doesn't.
    /// </summary>
    bool _angry;

    protected override SkillDecision? Decide()
    {
        if (_angry) return Use(Spirit < 40 ? "SKI_ENE004_001" : "SKI_ENE004_004");
        _angry = character.HP < character.maxHP * 35 / 100;
        return _angry ? Use("SKI_ENE004_003") : Use(Prev == "SKI_ENE004_006" ? "SKI_ENE004_001" : "SKI_ENE004_006");
    }
}

public sealed class AI_ENE004_BigThug_Easy : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Prev == "SKI_ENE004_006" ? "SKI_ENE004_001" : "SKI_ENE004_006");
}

public sealed class AI_ENE004_BigThug_Plue : BaseEnemyAi
{
    bool _hasOpened, _hasEaten;

    protected override SkillDecision? Decide()
    {
        if (!_hasOpened)
        {
            _hasOpened = true;
            return Use("SKI_ENE004_004");
        }
        // SKI_ENE004_003 waits for 74 % HP or less and comes once. After that, _hasEaten sends
        // each decision to the roll.
        if (_hasEaten || HpPercent > 74) return Use(Roll(100) > 25 ? "SKI_ENE004_006" : "SKI_ENE004_004");
        _hasEaten = true;
        return Use("SKI_ENE004_003");
    }
}

public sealed class AI_ENE004_R_RedBigThug_FSOR : BaseEnemyAi
{
    protected override SkillDecision? Decide() => Use(Pos == 0 || Roll(100) < 51 ? "SKI_ENE004_001_R" : "SKI_ENE004_004_R");
}

public class AI_ENE004_R_RedBigThug_new : BaseEnemyAi
{
    protected virtual string Alone => "SKI_ENE004_003_R";

    protected sealed override SkillDecision? Decide() =>
        allies.Count < 2 ? Use(Alone)
        : Pos != 0 ? Use("SKI_ENE004_004_R")
        : Use(Prev == "SKI_ENE004_002_R_2" ? "SKI_ENE004_001_R_2" : "SKI_ENE004_002_R_2");
}

public sealed class AI_ENE004_R_RedBigThug_overload : AI_ENE004_R_RedBigThug_new
{
    /// <summary>
    /// Evaluated at each decision, so a lone thug alternates: SKI_ENE004_004_R, then
    /// SKI_ENE004_003_R, then SKI_ENE004_004_R again.
    /// </summary>
    protected override string Alone => Prev == "SKI_ENE004_004_R" ? "SKI_ENE004_003_R" : "SKI_ENE004_004_R";
}
