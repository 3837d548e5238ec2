/*
 * Turns what currently affects a fighter into lines of markup, each with a colour and most with an
 * icon. Working buffs come first and passives after them, so a caller that takes only the first
 * few lines loses passives first. Tell chooses the words for a buff and Describe those for one
 * stat of a passive. The icons are glyph numbers in sprite tags, so the text view that shows the
 * lines needs the matching buff glyphs.
 */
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

    /// <summary>What effects mean for their holder if the short text is only a name, or that of what a skill does.</summary>
    static readonly Dictionary<Buff.BuffType, string> Meanings = new()
    {
        [Buff.BuffType.HoldFast] = "keeps its place when pushed",
        [Buff.BuffType.Provoked] = "draws attacks meant for others",
        [Buff.BuffType.Counter] = "strikes back",
        [Buff.BuffType.Dazed] = "acts last in the next round",
        [Buff.BuffType.Stunned] = "loses the next turn",
        [Buff.BuffType.Blinded] = "can miss the next attack",
        [Buff.BuffType.Weakened] = "the next blow takes 50% more",
        [Buff.BuffType.Immune] = "loses 1 HP to any blow",
        [Buff.BuffType.BloodRite] = "loses HP when it moves",
    };

    /// <summary>What 0 HP mean for most fighters.</summary>
    public static readonly string HangsOn = $"<sprite={BuffKind.Of(Buff.BuffType.LastStand).Glyph}> <color=yellow>Last Stand</color> : At 0 HP, this fighter hangs on until the next hit.";

    /// <summary>
    /// The lines are made while the caller walks through them, so they describe the fighter at that
    /// moment; copy them to keep a snapshot.
    /// </summary>
    public static IEnumerable<string> Of(Character fighter)
    {
        foreach (var buff in fighter.WorkingBuffs)
        {
            var kind = BuffKind.Of(buff.buffType);
            // An empty short text keeps an effect off the list, even if Meanings has words for it.
            if (kind.ShortText.Length == 0) continue;
            // Tell leaves "{n}" in its text, and the buff's number goes in here: Counter with
            // number 2 ends in "(2): strikes back". Guarded without a known guard has no entry in
            // Meanings, so it falls back to its short text.
            var text = Tell(kind, PlayCore.FindGuard(fighter, buff)).Replace("{n}", buff.number.ToString());
            if (fighter.GetLoss(buff) is > 0 and var loss) text += $": -{loss} HP a round";
            yield return $"<color={(kind.IsDebuff ? "#FF96AA" : "#A0E2FF")}><sprite={kind.Glyph ?? 0}> {text}</color>";
        }
        foreach (var passive in Of(fighter.passiveBuffList)) yield return passive;
    }

    /// <summary>
    /// One line per stat, not per passive: a passive with two stats gives two lines, and one
    /// without stats gives none.
    /// </summary>
    public static IEnumerable<string> Of(List<PassiveBuff> passives) =>
        passives.SelectMany(static passive => passive.GetPassiveBuffStat().Select(stat => $"<color=#A0E2FF>{Describe(passive, stat)}</color>"));

    /// <param name="guard">Who may take a blow for the holder.</param>
    static string Tell(BuffKind kind, Character? guard) => kind.Type switch
    {
        Buff.BuffType.SetCombo => kind.Name + ": open to a combo attack",
        Buff.BuffType.Guarded when guard is not null => $"{kind.Name}({{n}}) by {FighterWords.NameOf(guard)}",
        _ => Meanings.TryGetValue(kind.Type, out var meaning) ? $"{kind.Name}({{n}}): {meaning}" : kind.ShortText,
    };

    static string Describe(PassiveBuff passive, PassiveBuffStat stat)
    {
        // A passive that applies a buff has no percentage to show, only the stat's name and the
        // turns.
        if (passive.applyBuff != Buff.BuffType.None) return $"{stat.statName} {passive.number} turns";
        // Stats without an entry in PassiveSigns share the general icon for passives.
        var sign = BuffKind.Of(PassiveSigns.GetValueOrDefault(stat.statType, Buff.BuffType.PassiveBuff)).Glyph;
        return $"+{stat.statMagnitued}%  <sprite={sign}> {FighterWords.Spoken(stat.statName)} ({passive.number} Turns)";
    }
}
