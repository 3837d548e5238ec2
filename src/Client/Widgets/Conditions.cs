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

    public static IEnumerable<string> Of(Character fighter) => fighter.WorkingBuffs.Select(buff => (Kind: BuffKind.Of(buff.buffType), buff.number, Guard: PlayCore.FindGuard(fighter, buff), Loss: fighter.GetLoss(buff)))
        .Where(static buff => buff.Kind.ShortText.Length > 0).Select(static buff =>
            $"<color={(buff.Kind.IsDebuff ? "#FF96AA" : "#A0E2FF")}><sprite={buff.Kind.Glyph ?? 0}> {Tell(buff.Kind, buff.Guard).Replace("{n}", buff.number.ToString())}{(buff.Loss > 0 ? $": -{buff.Loss} HP a round" : "")}</color>")
        .Concat(Of(fighter.passiveBuffList));

    public static IEnumerable<string> Of(List<PassiveBuff> passives) =>
        passives.SelectMany(static passive => passive.GetPassiveBuffStat().Select(stat => $"<color=#A0E2FF>{Describe(passive, stat)}</color>"));

    /// <summary>Some short texts don't say what the effect means for its holder: that of Holdfast is also that of being locked by an enemy, and those of Set Combo and Guarded only say what a skill does.</summary>
    /// <param name="guard">Who may take a blow for the holder.</param>
    static string Tell(BuffKind kind, Character? guard) => kind.Type switch
    {
        Buff.BuffType.HoldFast => kind.Name + "({n}): keeps its place when pushed",
        Buff.BuffType.SetCombo => kind.Name + ": open to a team combination",
        Buff.BuffType.Guarded when guard is not null => $"{kind.Name}({{n}}) by {FighterWords.NameOf(guard)}",
        _ => kind.ShortText,
    };

    static string Describe(PassiveBuff passive, PassiveBuffStat stat) => passive.applyBuff != Buff.BuffType.None ? $"{stat.statName} {passive.number} turns"
        : $"+{stat.statMagnitued}%  <sprite={BuffKind.Of(PassiveSigns.GetValueOrDefault(stat.statType, Buff.BuffType.PassiveBuff)).Glyph}> {FighterWords.Spoken(stat.statName)} ({passive.number} Turns)";
}
