using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Client.Guidance;

/// <summary>One effect of an ultimate that strengthens its own fighter, in plain words.</summary>
/// <param name="Level">The first level of the ultimate that brings this.</param>
sealed record UltimateGain(BuffType Effect, string Words, int Level = 1)
{
    /// <summary>What an ultimate does, on one line.</summary>
    public static string Tell(SkillCore.Skill ultimate, Character fighter) => Of(ultimate) is [var gain, ..] ? gain.Words : SkillWords.Introduce(ultimate, fighter);

    /// <summary>Empty for an ultimate that affects other fighters.</summary>
    public static List<UltimateGain> Of(SkillCore.Skill ultimate)
    {
        List<UltimateGain> all = ultimate.ID switch
        {
            "SKI_BRL_001_ULT" =>
            [
                new(BuffType.AttackUpEx, $"The next {Count(BuffType.AttackUpEx)} blows hit {Percent(BuffType.AttackUpEx)}% harder"),
                new(BuffType.Crit, $"All {Count(BuffType.Crit)} are critical: 30% more damage"),
                new(BuffType.ShieldEx, $"For {Count(BuffType.ShieldEx)} turns, enemy blows take {Percent(BuffType.ShieldEx)}% less"),
                new(BuffType.Cure, "Bleeding, poison and the like are gone", Level: 2),
                new(BuffType.Relentless, "Nothing of that kind can come back", Level: 3),
            ],
            "SKI_BDG_001_ULT" =>
            [
                new(BuffType.Immune, $"For {Count(BuffType.Immune)} rounds, any blow takes just 1 HP"),
                new(BuffType.HoldFast, "Nobody can push this fighter away", Level: 3),
            ],
            _ => [],
        };
        return all.FindAll(gain => gain.Level <= ultimate.level);

        int Count(BuffType effect) => ultimate.Icons.Find(icon => icon.Type == effect).Turns;
        static int Percent(BuffType effect) => BuffKind.Of(effect).Magnitude;
    }
}
