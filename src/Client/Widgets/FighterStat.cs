using System.Globalization;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Records.Fighter.ExtraStatsType;
using static Dorvane.Rules.Records.Item.EquipmentEffect;
using static Dorvane.Rules.Tables.ElementBonousData;

namespace Dorvane.Client.Widgets;

/// <summary>A stat of a fighter, as the screens show it.</summary>
/// <param name="Type">The kind of bonus from cores and equipment that raises it.</param>
/// <param name="Bonus">The kind of element bonus that raises it.</param>
/// <param name="Text">Explains it to players.</param>
/// <param name="Ready">Gets its value at the start of a battle, with equipment.</param>
/// <param name="Bare">Gets its value without equipment.</param>
/// <param name="IsShare">Whether it is a percentage.</param>
/// <param name="HelpsSkills">Whether it is added to a value that every skill has itself.</param>
sealed record FighterStat(
    Fighter.ExtraStatsType Type, BonusType Bonus, string Name, string Text, Func<Character, float> Ready, Func<Character.CharacterData, float> Bare, bool IsShare = true, bool HelpsSkills = false)
{
    public static readonly IReadOnlyList<FighterStat> All =
    [
        new(EXTRA_HP, BonusType.MAX_HP, "HP", "How much damage the fighter can take.", static now => now.maxHP, static own => own.HP, false),
        new(EXTRA_ATTACK, BonusType.ATTACK, "Attack", "Each point adds half a percent of damage. Damage is rounded down.", static now => now.Power, static own => own.Power, false),
        new(EXTRA_SPEED, BonusType.SPEED, "Speed", "Faster fighters usually act first.", static now => now.Speed, static own => own.Speed, false),
        new(EXTRA_DODGE, BonusType.DODGE, "Dodge", "The chance to dodge a blow that would hit.", static now => now.dodge, static own => own.dodge),
        new(EXTRA_ACCURACY, BonusType.ACCURACY, "Accuracy", "Accuracy stones make every skill hit more often.", static now => now.accuracy + AccuracyOfStones(now), static own => own.accuracy),
        new(EXTRA_CRIRATE, BonusType.CRI_RATE, "Critical", "Added to the CRI of every skill.", static now => now.criRate, static own => own.criRate, HelpsSkills: true),
        new(EXTRA_CRIDAMAGE, BonusType.CRI_DAMAGE, "Critical damage", "Critical hits always deal 30% more.", static now => now.criDamage, static own => own.criDamage),
        new(EXTRA_DEFENSE, BonusType.DEFENSE, "Defense", "Reduces the damage from enemies who counter your attacks.", static now => now.defense, static own => own.defense),
        new(EXTRA_RESSTUN, BonusType.RES_STUN, "Resist stun", "The chance to shake off a stun.", static now => now.resStun, static own => own.resStun),
        new(EXTRA_RESDEBUFF, BonusType.RES_DEBUFF, "Resist debuff", "The chance to shake off a debuff.", static now => now.resDebuf, static own => own.resDebuf),
        new(EXTRA_RESMOVE, BonusType.RES_MOVE, "Resist move", "The chance to hold its place when pushed or pulled.", static now => now.resMove, static own => own.resMove),
    ];

    /// <summary>The accuracy that spirit stones add to every skill.</summary>
    public static float AccuracyOfStones(Character now) => (Fighter.SelectEquipmentEvent(EventType.GAME_START, now.equipmentEffect, "") ?? [])
        .Where(static thing => IsOfStone(thing.Key)).SelectMany(static thing => thing.Value)
        .Where(static effect => effect.skillStatType == SkillCore.ExtraSkillStatType.ACCURACY).Sum(static effect => effect.magnitude1);

    /// <summary>The number of main stats, which come first.</summary>
    public const int Main = 3;

    public string Icon => IconOf(Type);

    /// <summary>Cores that give a skill point have no stat.</summary>
    public static string IconOf(Fighter.ExtraStatsType type) => type == NONE ? "stat/SKILLPOINT" : "stat/" + type.ToString().Replace("EXTRA_", "", StringComparison.Ordinal);

    /// <summary>A core that raises all main stats has an icon of its own.</summary>
    public static string IconOf(MasterCoreTree.CoreBenefit core) => core.benefitStat.Length == Main ? "ui/up" : IconOf(core.benefitStat[0].Stat);

    /// <summary>An abbreviated name for narrow places.</summary>
    public string ShortName => Name.Replace("Critical damage", "Crit dmg").Replace("Critical", "Crit").Replace("Resist", "Res");

    public static string NameOf(Fighter.ExtraStatsType type) => type == NONE ? "SKILL POINT" : All.FirstOrDefault(stat => stat.Type == type)?.Name ?? type.ToString();

    /// <summary>"+3", or "+7%" for percentages.</summary>
    public static string Amount(Fighter.ExtraStatsType type, float amount) =>
        amount < 1 ? string.Create(CultureInfo.InvariantCulture, $"+{MathF.Round(amount * 100)}%")
            : string.Create(CultureInfo.InvariantCulture, $"+{amount}{(All.Any(stat => stat.Type == type && stat.IsShare) ? "%" : "")}");

    /// <summary>The value in battle: "25%".</summary>
    public string Show(Character ready) => $"{Shown(ready):0}{(IsShare ? "%" : "")}";

    /// <summary>The value in battle as a number.</summary>
    public float Shown(Character ready) => HelpsSkills ? OfBestSkill(ready) : Ready(ready);

    /// <summary>The fighter's own critical chance is only a part: each skill adds some.</summary>
    float OfBestSkill(Character ready) => ready.skillList.Where(static skill => skill.DealsDamage)
        .Select(skill => SkillWords.GetCritical(skill, ready)).DefaultIfEmpty((int)Ready(ready)).Max();

    /// <summary>The value without equipment, in green if the fighter has raised it, followed by what is added in battle.</summary>
    public string Describe(Character ready)
    {
        var (bare, gain) = (Bare(ready.characterData), Ready(ready) - Bare(ready.characterData));
        // Skills have a chance of their own, to which this is added.
        var told = $"{(HelpsSkills || Type == EXTRA_ACCURACY ? "+" : "")}{bare:0}{(IsShare ? "%" : "")}";
        if (ready.fighter?.GetTotalExtraStats(Type) > 0) told = $"<color=good>{told}</color>";
        return gain >= 1 ? $"{told} <color=good>+{gain:0}</color>" : told;
    }
}
