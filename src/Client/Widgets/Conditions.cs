using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using static Dorvane.Rules.Battle.PassiveBuff;

namespace Dorvane.Client.Widgets;

/// <summary>Describes the current effects on a fighter, one per line.</summary>
static class Conditions
{
    /// <summary>The icons of passives that change a stat.</summary>
    static readonly Dictionary<PassiveBuffType, Buff.BuffType> PassiveSigns = new()
    {
        [PassiveBuffType.AttackUp] = Buff.BuffType.AttackUp,
        [PassiveBuffType.DefenseUp] = Buff.BuffType.Shield,
        [PassiveBuffType.Rage] = Buff.BuffType.FightingSpirit,
        [PassiveBuffType.ResStun] = Buff.BuffType.Stunned,
        [PassiveBuffType.ResMove] = Buff.BuffType.HoldFast,
    };

    public static IEnumerable<string> Of(Character fighter) => fighter.buffList.Select(buff => (Kind: BuffKind.Of(buff.buffType), buff.Strength, Loss: fighter.GetLoss(buff)))
        .Where(static buff => buff.Kind.ShortText.Length > 0).Select(static buff =>
            $"<color={(buff.Kind.IsDebuff ? "#FF96AA" : "#A0E2FF")}><sprite={buff.Kind.Glyph ?? 0}> {Tell(buff.Kind).Replace("{n}", buff.Strength.ToString())}{(buff.Loss > 0 ? $": -{buff.Loss} HP a round" : "")}</color>")
        .Concat(Of(fighter.passiveBuffList));

    public static IEnumerable<string> Of(List<PassiveBuff> passives) =>
        passives.SelectMany(static passive => passive.GetPassiveBuffStat().Select(stat => $"<color=#A0E2FF>{Describe(passive, stat)}</color>"));

    /// <summary>Two effects need their name and what they mean: the short text of Holdfast is also that of being locked by an enemy, and that of Set Combo only says what a skill does.</summary>
    static string Tell(BuffKind kind) => kind.Type switch
    {
        Buff.BuffType.HoldFast => kind.Name + "({n}): keeps its place when pushed",
        Buff.BuffType.SetCombo => kind.Name + ": open to a team combination",
        _ => kind.ShortText,
    };

    static string Describe(PassiveBuff passive, PassiveBuffStat stat) => passive.applyBuff != Buff.BuffType.None ? $"{stat.statName} {passive.number} turns"
        : $"+{stat.statMagnitued}%  <sprite={BuffKind.Of(PassiveSigns.GetValueOrDefault(stat.statType, Buff.BuffType.PassiveBuff)).Glyph}> {FighterWords.Spoken(stat.statName)} ({passive.number} Turns)";
}
