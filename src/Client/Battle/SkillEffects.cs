/*
 * Chooses the effect to show for a skill or for a buff. For a skill, the words in its name are
 * tried first, row by row, and the class in its ID decides only if none fits. Buffs don't use
 * these tables: a few protective types share one effect, and the rest are split by whether they
 * are debuffs.
 */
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What is seen when a skill lands: its name tells, else the way its class fights.</summary>
static class SkillEffects
{
    static readonly Color Poison = new(170, 110, 240), Sand = new(236, 200, 130);

    /// <summary>
    /// The order of rows matters, as the first row with a fitting word wins: "Flash Bomb" is
    /// "fire", not "electric". Capitals count too, so "Storm" doesn't catch "Hailstorm", which
    /// reaches its own row.
    /// </summary>
    static readonly (string[] Words, string Effect, Color Color)[] ByName =
    [
        (["Fire", "Flame", "Inferno", "Burn", "Flare", "Rocket", "Bomb", "bomb", "IED", "Demolition", "Overload"], "fire", Color.White),
        (["Toxic", "Gas", "Miasma", "Venom", "Poison"], "gas", Poison),
        (["Smoke"], "smoke", Color.White),
        (["Dust", "Sand"], "gas", Sand),
        (["Wind", "Tornado", "Hurricane", "Gust", "Gale", "Storm", "Cyclone", "Updraft", "Turbulence"], "wind", Color.White),
        (["Hailstorm"], "water", Color.White),
        (["Earth", "Quake", "Ground", "Slam", "Flop", "Avalanche", "Rampage"], "earth", Color.White),
        (["Flash", "Power", "Taser", "Shock"], "electric", Color.White),
        (["Laser", "Dart", "Throw", "Bottle", "Drone"], "shot", Color.White),
        (["Bite", "Claw", "Maw", "Tiger", "Lunge", "Pack"], "claw", Color.White),
        (["Kick", "Guillotine", "Knee", "Entrance", "Joint"], "kick", Color.White),
        (["Punch", "Fist", "Hook", "Uppercut", "Knuckle", "Blow"], "punch", Color.White),
        (["Blade", "Stab", "Cut", "Saw", "Razor", "Knife"], "slash", Color.White),
    ];

    /// <summary>
    /// The keys are the second part of a skill's ID.
    /// </summary>
    static readonly Dictionary<string, string> ByClass = new() { ["ACB"] = "kick", ["DUL"] = "slash", ["STK"] = "slash", ["BRL"] = "punch", ["DTY"] = "shockwave" };

    public static (string Effect, Color Color) Of(SkillCore.Skill skill)
    {
        foreach (var (words, effect, color) in ByName)
            if (words.Any(word => skill.name.Contains(word, StringComparison.Ordinal))) return (effect, color);
        // The ID needs at least one underscore, or the index throws. With "DUL" as second part the
        // effect is "slash"; a class not in the table gives "hit".
        return (ByClass.GetValueOrDefault(skill.ID.Split('_')[1], "hit"), Color.White);
    }

    /// <summary>The effect of a buff that comes onto a fighter.</summary>
    public static string Of(Buff.BuffType type) => type switch
    {
        Buff.BuffType.Shield or Buff.BuffType.ShieldEx or Buff.BuffType.Barrier or Buff.BuffType.Guarded or Buff.BuffType.Immune => "shield",
        _ => BuffKind.Of(type).IsDebuff ? "debuff" : "buff",
    };
}
