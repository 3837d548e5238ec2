using System.Globalization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Fighter.ExtraStatsType;

namespace Dorvane.Client.Roster;

/// <summary>One number of a fighter as its screens show it.</summary>
/// <param name="Type">What raises it.</param>
/// <param name="Name">For players.</param>
/// <param name="Ready">Its value when the fighter steps into a battle, with all that it wears.</param>
/// <param name="Bare">The same without what it wears.</param>
/// <param name="IsShare">It counts in per cent.</param>
/// <param name="HelpsSkills">Every skill has some of it, and this is added.</param>
sealed record FighterStat(
    Fighter.ExtraStatsType Type, string Name, Func<Character, float> Ready, Func<Character.CharacterData, float> Bare, bool IsShare = true, bool HelpsSkills = false)
{
    public static readonly IReadOnlyList<FighterStat> All =
    [
        new(EXTRA_HP, "HP", static now => now.maxHP, static own => own.HP, false),
        new(EXTRA_ATTACK, "Attack", static now => now.Power, static own => own.Power, false),
        new(EXTRA_SPEED, "Speed", static now => now.Speed, static own => own.Speed, false),
        new(EXTRA_DODGE, "Dodge", static now => now.dodge, static own => own.dodge),
        new(EXTRA_ACCURACY, "Accuracy", static now => now.accuracy, static own => own.accuracy, HelpsSkills: true),
        new(EXTRA_CRIRATE, "Critical", static now => now.criRate, static own => own.criRate, HelpsSkills: true),
        new(EXTRA_CRIDAMAGE, "Critical damage", static now => now.criDamage, static own => own.criDamage),
        new(EXTRA_DEFENSE, "Defense", static now => now.defense, static own => own.defense),
        new(EXTRA_RESSTUN, "Resist stun", static now => now.resStun, static own => own.resStun),
        new(EXTRA_RESDEBUFF, "Resist debuff", static now => now.resDebuf, static own => own.resDebuf),
        new(EXTRA_RESMOVE, "Resist move", static now => now.resMove, static own => own.resMove),
    ];

    /// <summary>How many lead the others.</summary>
    public const int Main = 3;

    public string Icon => IconOf(Type);

    /// <summary>A core that gives a skill point names no stat.</summary>
    public static string IconOf(Fighter.ExtraStatsType type) => type == NONE ? "stat/SKILLPOINT" : "stat/" + type.ToString().Replace("EXTRA_", "", StringComparison.Ordinal);

    /// <summary>The name where there is little room.</summary>
    public string ShortName => Name.Replace("Critical damage", "Crit dmg").Replace("Critical", "Crit").Replace("Resist", "Res");

    public static string NameOf(Fighter.ExtraStatsType type) => type == NONE ? "SKILL POINT" : All.FirstOrDefault(stat => stat.Type == type)?.Name ?? type.ToString();

    /// <summary>"+3", or "+7%" for an amount below 1.</summary>
    public static string Amount(float amount) =>
        amount < 1 ? string.Create(CultureInfo.InvariantCulture, $"+{MathF.Round(amount * 100)}%") : string.Create(CultureInfo.InvariantCulture, $"+{amount}");

    /// <summary>The value, in green when the fighter has raised it, and what it wears adds to it.</summary>
    public string Describe(Character ready)
    {
        var (bare, gain) = (Bare(ready.characterData), Ready(ready) - Bare(ready.characterData));
        var isRaised = ready.fighter?.GetTotalExtraStats(Type) > 0;
        return $"{(isRaised ? "<color=good>" : "")}{(HelpsSkills ? "+" : "")}{bare:0}{(IsShare ? "%" : "")}{(isRaised ? "</color>" : "")}{(gain >= 1 ? $" <color=good>+{gain:0}</color>" : "")}";
    }
}
