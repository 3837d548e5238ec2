using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>What a kind of blow does besides damage: a blade cuts and is gone, a fist carries its victim along, a hammer goes into the floor.</summary>
/// <param name="Hold">Additional seconds for which it stands still when it lands.</param>
/// <param name="Push">How far its victim slides, in pixels.</param>
/// <param name="Lift">How high it throws the victim, in pixels.</param>
/// <param name="Squash">By how much it presses the victim together.</param>
/// <param name="Tremor">How high it lets the other fighters hop, in pixels.</param>
public readonly record struct Impact(float Hold, float Push, float Lift, float Squash, float Tremor)
{
    /// <summary>How long a whirlwind carries its victim through the air, in seconds.</summary>
    public const float StormTime = .55f;

    /// <summary>Whether it is a whirlwind.</summary>
    public bool IsStorm { get; init; }

    /// <summary>The share of the impact that the lightest blow has.</summary>
    const float LightShare = .25f;

    static readonly Impact Fist = new(.045f, 80, 0, .07f, 0), Blade = new(.02f, 40, 0, .02f, 0), Hammer = new(.07f, 200, 34, .16f, 16), Gust = new(.03f, 60, 60, 0, 0);

    /// <summary>By the effect that is seen when the blow lands. All others count as a fist.</summary>
    static readonly Dictionary<string, Impact> Kinds = new()
    {
        ["slash"] = Blade,
        ["claw"] = Blade,
        ["shot"] = Blade,
        ["toxic"] = Blade,
        ["earth"] = Hammer,
        ["heavy"] = Hammer,
        ["shockwave"] = Hammer,
        ["fist"] = Hammer,
        ["wind"] = Gust,
        ["fire"] = Gust,
        ["water"] = Gust,
        ["blast"] = Gust,
        ["electric"] = Gust,
        ["hurricane"] = Gust with { IsStorm = true },
    };

    /// <summary>The same kind of blow with a certain weight.</summary>
    /// <param name="weight">From 0 to 1.</param>
    public Impact Of(float weight)
    {
        var share = MathHelper.Lerp(LightShare, 1, weight);
        return new(Hold * share, Push * share, Lift * share, Squash * share, Tremor * share) { IsStorm = IsStorm };
    }

    public static Impact Of(SkillCore.Skill? skill) => skill is null ? Fist : Kinds.GetValueOrDefault(EffectOf(skill), Fist);

    /// <summary>The effect that is seen when the skill lands, or nothing.</summary>
    public static string EffectOf(SkillCore.Skill skill) =>
        skill.effectList.SelectMany(static moment => moment.vfxDataList).FirstOrDefault(static effect => effect.vfxType == VFXCore.VFXType.Hit)?.vfxEffectID ?? "";
}
