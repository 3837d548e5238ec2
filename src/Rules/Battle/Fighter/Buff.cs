using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>A condition that a fighter holds in a battle: a bonus, a shield, a stun, a poison.</summary>
public sealed class Buff
{
    public enum BuffType
    {
        Crit, Counter, DodgeUp, DodgeUpEx, Shield, ShieldEx, Guarded, ResUp, AttackUp, AttackUpEx, SpeedUp, Cure, Dazed, Stunned, Blinded, AttackDown,
        Weakened, Provoked, Poisoned, Locked, HoldFast, Bomb, Relentless, Barrier, Drain, Marked, Rage, PassiveBuff, PassiveDebuff, LastStand, BurnOut,
        Panic, Heal, FightingSpirit, FightingSpiritUp, FightingSpiritDown, MoveBack, MoveForward, KnockBack, PullForward, Swap, SetCombo, ExecuteCombo,
        Purge, Bled, Disarm, Immune, ExecuteWeakCombo, ExecuteLockCombo, ExecuteStunCombo, AccUp, AccDown, DodgeDown, Stealth, FrontLineDefense,
        FullyAmped, None, BloodRite, Buff,
    }

    /// <summary>The moments of a battle at which buffs act or count down.</summary>
    public enum BuffEvent { None, TurnSelfBegin, TurnSelfEnd, TurnAnyBegin, TurnAnyEnd, RoundBegin, RoundEnd, Attack, Damaged, Instant, Custom, Move }

    public enum BuffTargetType { Self, Team, Ally, Allies, Enemy, SelfAndTarget }

    /// <summary>What a percentage is taken of.</summary>
    public enum BaseValueType { NONE, MAX_HP, CURRENT_HP, DAMAGE }

    public BuffType buffType;
    public BuffEvent buffUpdateEvent;
    public BuffEvent buffExpireEvent;
    /// <summary>The number of stacks, which is also how often the buff still counts down.</summary>
    public int number;
    /// <summary>The ID of the fighter that gave the buff. On a guarded fighter it is the guard's.</summary>
    public string fromCharacterID = "";

    internal Buff Copy() => (Buff)MemberwiseClone();
}

/// <summary>Properties and texts of a buff type. The full text is shown with skills, the hint on fighters that hold the buff.</summary>
public sealed record BuffKind(
    Buff.BuffType Type, BuffKind.Class Kind, Buff.BuffEvent? Update, Buff.BuffEvent Expire, int Magnitude, int Cap, int? Glyph, string Effect, string ShortText, string FullText, string Hint)
{
    public enum Class { Neutral, Positive, Debuff, Trait }

    static readonly BuffKind[] All = [.. GameData.Rows("buffs.tsv").Select(row => new BuffKind(
        row.Enum<Buff.BuffType>("type"),
        row["class"] switch { "positive" => Class.Positive, "debuff" => Class.Debuff, "trait" => Class.Trait, _ => Class.Neutral },
        row["update"].Length > 0 ? row.Enum<Buff.BuffEvent>("update") : null,
        row.Enum<Buff.BuffEvent>("expire"),
        row.Int("magnitude"),
        row["cap"].Length > 0 ? row.Int("cap") : int.MaxValue,
        row["glyph"].Length > 0 ? row.Int("glyph") : null,
        row["effect"],
        row["short"],
        row["full"],
        row["hint"].Length > 0 ? row["hint"] : row["full"]))];

    public static BuffKind Of(Buff.BuffType type) => All[(int)type];
    public static IReadOnlyList<BuffKind> Each => All;

    // Some skill texts use other names for these two.
    static readonly Dictionary<string, BuffKind> ByWord = new(All.Select(kind => KeyValuePair.Create(kind.Type.ToString(), kind)))
    {
        ["Couter"] = Of(Buff.BuffType.Counter),
        ["Poison"] = Of(Buff.BuffType.Poisoned),
    };

    /// <summary>Finds the buff that a skill's text names in brackets, such as "[Bled]".</summary>
    public static BuffKind? Find(string word) => ByWord.GetValueOrDefault(word);

    /// <summary>The name with which its explanation begins, such as "Attack Up". Empty if it has none.</summary>
    public string Name { get; } = Hint.StartsWith("<color=", StringComparison.Ordinal) ? Hint[(Hint.IndexOf('>') + 1)..Hint.IndexOf("</", StringComparison.Ordinal)].Trim() : "";

    /// <summary>The magnitude of a buff that is measured in per cent, as a factor.</summary>
    public float Share => Magnitude / 100f;

    public bool IsDebuff => Kind == Class.Debuff;
    public bool IsPositive => Kind == Class.Positive;
}

/// <summary>A lasting rule on a fighter: a resistance, the bonus of rage, or a buff gained at certain events.</summary>
public sealed class PassiveBuff
{
    public enum PassiveBuffType
    {
        Crit = 1, AttackUp, DefenseUp, ResStun, ResMove, ResDebuff, ResFire, ResWater, ResEarth, ResWind, ResElectric, ResPoison, ResBreed, Rage,
        GainBuffWhenDamaged, GainBuffWhenRoundStart, GainBuffWhenHit, GainBuffWhenMoved, RemoveBuffWhenRoundStart,
    }

    public PassiveBuffType buffType;
    public Buff.BuffType applyBuff = Buff.BuffType.None;
    public int number;
    public int magnitue;
    public Buff.BuffTargetType targetType;
    public Buff.BaseValueType baseType;

    internal PassiveBuff Copy() => (PassiveBuff)MemberwiseClone();

    public bool IsTrigger => buffType is >= PassiveBuffType.GainBuffWhenDamaged and <= PassiveBuffType.GainBuffWhenMoved;

    /// <summary>One line of the tooltip, with its value in per cent.</summary>
    public readonly record struct PassiveBuffStat(PassiveBuffType statType, string statName, int statMagnitued);

    public List<PassiveBuffStat> GetPassiveBuffStat()
    {
        var glyph = $"<sprite={BuffKind.Of(applyBuff).Glyph ?? 0}>";
        return buffType switch
        {
            PassiveBuffType.Rage => [new(PassiveBuffType.AttackUp, "ATK", 20), new(PassiveBuffType.DefenseUp, "DEF", 20), new(buffType, "Rage", magnitue)],
            PassiveBuffType.GainBuffWhenDamaged => [new(buffType, $"Gain {glyph} buff when damaged", magnitue)],
            PassiveBuffType.GainBuffWhenRoundStart => [new(buffType, $"Gain {glyph} buff when round start", magnitue)],
            PassiveBuffType.GainBuffWhenHit => [new(buffType, $"Gain {glyph} buff when hit", magnitue)],
            PassiveBuffType.GainBuffWhenMoved => [new(buffType, $"Gain {glyph} buff when moved", magnitue)],
            PassiveBuffType.RemoveBuffWhenRoundStart => [new(buffType, $"Remove {glyph} buff when round start", magnitue)],
            _ => [new(buffType, buffType.ToString(), magnitue)],
        };
    }
}
