using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Battle.Ai;

// The stars of District 99.

/// <summary>Calls helpers whenever its spirit is full and it has fewer than two allies.</summary>
public sealed class AI_ENE008 : BaseEnemyAi
{
    const string Lights = "SKI_ENE008_001", Spotlight = "SKI_ENE008_002", HighNote = "SKI_ENE008_003", Encore = "SKI_ENE008_004";

    protected override SkillDecision? Decide() =>
        Spirit == 100 && allies.Count < 3 ? Use(Encore)
        : Prev != Lights ? Use(Lights)
        : Spirit == 100 ? Use(SomeEnemieshasBuff(SetCombo) ? HighNote : Spotlight)
        : SetUp is { } marked ? Use(HighNote, marked)
        : Use(Spotlight);
}

/// <summary>White and Black support each other. When one falls, the other rages.</summary>
public abstract class PartnerAi(string partner, string opening, string combo, string plain) : BaseEnemyAi
{
    const string Rage = "SKI_ENE009_001", Share = "SKI_ENE009_002";

    bool _hunts, _mourns;

    protected sealed override SkillDecision? Decide()
    {
        if (_mourns) return Use(plain);
        if (!isAllyAlive(partner))
        {
            _mourns = true;
            return Use(Rage);
        }
        if (!_hunts && !SomeAllyhasBuff(AccUp))
        {
            _hunts = SpecificAllyHP(partner, 50);
            return _hunts ? UseSkillOnTargetEnemy(Share, partner) : Use(opening);
        }
        _hunts = true;
        return SetUp is { } marked ? Use(combo, marked) : Use(plain);
    }
}

public sealed class AI_ENE009() : PartnerAi("ENE010", opening: "SKI_ENE009_005", combo: "SKI_ENE009_004", plain: "SKI_ENE009_003");

public sealed class AI_ENE010() : PartnerAi("ENE009", opening: "SKI_ENE010_001", combo: "SKI_ENE010_001", plain: "SKI_ENE010_002");

/// <summary>When he is losing, he gets rid of his allies and calls stronger ones. At the end he fights alone.</summary>
public sealed class AI_ENE011 : BaseEnemyAi
{
    const string HeadBang = "SKI_ENE011_001", LastRiff = "SKI_ENE011_002", Fired = "SKI_ENE011_005", Finale = "SKI_ENE011_006", Headliners = "SKI_ENE011_007";

    int _phase = 1;

    protected override SkillDecision? Decide()
    {
        if (Prev == Fired) return Use(Headliners);
        if (_phase == 1 && (allies.Count <= 2 || HpPercent < 50))
        {
            _phase = 2;
            return Use(Fired);
        }
        if (_phase == 2 && allies.Count <= 2)
        {
            _phase = 3;
            return Use(LastRiff);
        }
        return _phase == 3 ? Use(Spirit == 100 ? Finale : LastRiff)
            : Prev != HeadBang ? Use(HeadBang)
            : Use(Roll(2) == 0 ? "SKI_ENE011_003" : "SKI_ENE011_004");
    }

    /// <summary>He calls only once, also when he can't strike.</summary>
    protected override bool SuitsDisarmed(SkillCore.Skill skill) => Prev == Fired ? skill.ID == Headliners : skill.ID is not (Fired or Headliners);
}
