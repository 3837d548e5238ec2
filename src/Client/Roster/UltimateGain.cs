using Dorvane.Rules.Battle;

namespace Dorvane.Client.Roster;

/// <summary>What an ultimate that only strengthens its own fighter changes, in words that need no explanation.</summary>
/// <param name="First">The first level of the ultimate that brings this.</param>
/// <param name="Last">The last one.</param>
sealed record UltimateGain(Buff.BuffType Effect, string Words, int First = 1, int Last = 3)
{
    static readonly Dictionary<string, UltimateGain[]> All = new()
    {
        ["SKI_BRL_001_ULT"] =
        [
            new(Buff.BuffType.AttackUpEx, "The next 3 blows hit 75% harder"),
            new(Buff.BuffType.Crit, "All 3 are critical: twice the damage"),
            new(Buff.BuffType.ShieldEx, "For 3 turns, enemy blows take 60% less"),
            new(Buff.BuffType.Cure, "Bleeding, poison and the like are gone", 2),
            new(Buff.BuffType.Relentless, "Nothing of that kind can come back", 3),
        ],
        ["SKI_BDG_001_ULT"] =
        [
            new(Buff.BuffType.Immune, "For 2 rounds, any blow takes just 1 HP", Last: 1),
            new(Buff.BuffType.Immune, "For 3 rounds, any blow takes just 1 HP", 2),
            new(Buff.BuffType.HoldFast, "Nobody can push this fighter away", 3),
        ],
    };

    /// <summary>Empty for an ultimate that does something to others.</summary>
    public static List<UltimateGain> Of(SkillCore.Skill ultimate) => [.. All.GetValueOrDefault(ultimate.ID, []).Where(gain => gain.First <= ultimate.level && ultimate.level <= gain.Last)];
}
