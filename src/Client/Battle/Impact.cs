using Dorvane.Art.Figures;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;

namespace Dorvane.Client.Battle;

/// <summary>What a kind of blow does besides damage: a blade cuts and is gone, a fist carries its victim along, teeth hold on, a hammer goes into the floor.</summary>
/// <param name="Hold">Additional seconds for which it stands still when it lands.</param>
/// <param name="Push">How far its victim slides, relative to a common blow of the same weight.</param>
/// <param name="Lift">How high it throws the victim, in pixels.</param>
/// <param name="Squash">By how much it presses the victim together.</param>
/// <param name="Tremor">How high it lets the other fighters hop, in pixels.</param>
public readonly record struct Impact(float Hold, float Push, float Lift, float Squash, float Tremor)
{
    /// <summary>How the victim takes it: with its head thrown back (Damaged), doubled up (Tired) or limp in the air (Beaten).</summary>
    public FigurePose Pose { get; init; } = FigurePose.Damaged;

    /// <summary>How far the victim leans back, in radians. Forward if negative; 0 for a little of both by turns.</summary>
    public float Lean { get; init; }

    /// <summary>How often it turns the victim around.</summary>
    public float Turns { get; init; }

    /// <summary>The attacker itself turns around on its way.</summary>
    public bool IsSpun { get; init; }

    /// <summary>Seconds for which the attacker holds on to its victim.</summary>
    public float Grip { get; init; }

    /// <summary>The light on the victim, and the seconds until it is gone.</summary>
    public Color Light { get; init; } = new(255, 240, 210);
    public float Glow { get; init; } = .2f;

    /// <summary>It comes so low that a fighter can leap over it. Others are dodged by bending back.</summary>
    public bool IsLow => Tremor > 0 || Grip > 0;

    /// <summary>Its effect shows a force such as wind, and not what has struck.</summary>
    public bool IsForce { get; init; }

    /// <summary>How it sounds on a body.</summary>
    public string Sound { get; init; } = "GAME_HIT";

    /// <summary>A heavy one lets its victim turn over backward in the air.</summary>
    public bool Tumbles { get; init; }

    static readonly Impact
        Fist = new(.045f, 2, 0, .07f, 0) { Lean = .34f },
        Overhand = Fist with { Push = .8f, Squash = .2f, Pose = FigurePose.Tired, Lean = -.24f },
        Gut = Fist with { Push = 2, Lift = 26, Pose = FigurePose.Tired, Lean = -.1f },
        Uppercut = Fist with { Push = .5f, Lift = 150, Pose = FigurePose.Beaten, Lean = .5f },
        Kick = new(.04f, 1.8f, 66, .05f, 0) { Turns = 1, Lean = .3f, Sound = "GAME_HIT_KICK" },
        Bat = new(.05f, 2.2f, 120, .08f, 0) { Pose = FigurePose.Beaten, Lean = .8f, Light = new(255, 196, 110), Tumbles = true, Sound = "GAME_HIT_CLUB" },
        Bump = new(.03f, 1.6f, 0, .2f, 0) { Lean = .12f, Light = new(150, 170, 220), Sound = "GAME_HIT_HEAVY" },
        Slap = new(.02f, .8f, 0, .03f, 0) { Turns = .5f, Lean = .1f, Light = new(255, 90, 150), Glow = .35f, Sound = "GAME_HIT_SLAP" },
        Bottle = new(.04f, .7f, 0, .2f, 0) { Pose = FigurePose.Tired, Lean = -.16f, Light = new(120, 255, 200), Glow = .3f },
        Cards = new(.05f, 1.8f, 76, .08f, 0) { Pose = FigurePose.Beaten, Lean = .55f, Light = new(255, 150, 170), Sound = "GAME_HIT_SLAP" },
        Bite = new(.02f, .1f, 0, .04f, 0) { Lean = .1f, Grip = .32f, Light = new(255, 110, 100), Sound = "GAME_HIT_BITE" },
        Blade = new(.02f, .1f, 0, .02f, 0) { Lean = .24f, Light = new(190, 235, 255), Glow = .12f, Sound = "GAME_HIT_BLADE" },
        Shot = new(.01f, .7f, 0, .03f, 0) { Lean = .4f, Sound = "GAME_HIT_SHOT" },
        Hammer = new(.07f, 1.1f, 0, .26f, 16) { Pose = FigurePose.Tired, Lean = -.1f, Sound = "GAME_HIT_HEAVY" },
        Earth = Hammer with { IsForce = true, Push = 1.7f, Lift = 100, Squash = .1f, Pose = FigurePose.Beaten, Lean = .5f, Light = new(255, 190, 110) },
        Cloud = new(.01f, 1.2f, 0, .02f, 0) { IsForce = true, Pose = FigurePose.Tired, Lean = -.06f, Light = new(150, 120, 160), Glow = .5f },
        Gust = new(.04f, 1.7f, 80, 0, 0) { IsForce = true, Turns = 1, Lean = .3f, Light = new(120, 230, 190) },
        Fire = new(.03f, 1, 50, 0, 0) { IsForce = true, Light = new(255, 120, 30), Glow = .8f },
        Water = new(.03f, 1.8f, 0, .1f, 0) { IsForce = true, Lean = .4f, Light = new(70, 150, 255), Glow = .6f },
        Electric = new(.03f, .2f, 20, 0, 0) { Pose = FigurePose.Beaten, Grip = .26f, Light = new(150, 220, 255), Glow = .5f };

    /// <summary>By the effect that is seen when the blow lands. All others count as a fist.</summary>
    static readonly Dictionary<string, Impact> Kinds = new()
    {
        ["gut"] = Gut,
        ["uppercut"] = Uppercut,
        ["kick"] = Kick,
        ["bat"] = Bat,
        ["spin"] = Bat with { IsSpun = true },
        ["bump"] = Bump,
        ["slap"] = Slap,
        ["bottle"] = Bottle,
        ["cards"] = Cards,
        ["bite"] = Bite,
        ["slash"] = Blade,
        ["shards"] = Blade,
        ["claw"] = Blade,
        ["talon"] = Blade,
        ["shot"] = Shot,
        ["drones"] = Shot,
        ["toxic"] = Cloud,
        ["sand"] = Cloud,
        ["smoke"] = Cloud,
        ["earth"] = Earth,
        ["heavy"] = Hammer,
        ["shockwave"] = Hammer,
        ["fist"] = Hammer,
        ["wind"] = Gust,
        ["fire"] = Fire,
        ["water"] = Water,
        ["blast"] = Fire,
        ["electric"] = Electric,
        ["hurricane"] = Gust with { Lift = 190 },
    };

    /// <summary>The same kind of blow with a certain weight.</summary>
    /// <param name="weight">From 0 to 1.</param>
    public Impact Of(float weight)
    {
        var share = MathHelper.Lerp(.4f, 1, weight);
        return this with { Hold = Hold * MathHelper.Lerp(.25f, 1, weight), Lift = Lift * share, Lean = Lean * share, Squash = Squash * share, Tremor = Tremor * share };
    }

    /// <summary>The same blow from another angle: from below it throws a victim higher, and a straight blow drives it back.</summary>
    /// <param name="degrees">90 from above, -90 from below.</param>
    public Impact Along(float degrees) => this == Fist ? degrees > 45 ? Overhand : degrees < -25 ? Uppercut : this
        : !IsForce || Lift == 0 || degrees > 45 ? this
        : degrees < -25 ? this with { Lift = Lift + 60, Push = Push * .7f }
        : this with { Pose = FigurePose.Damaged, Lean = .34f, Lift = Lift * .6f, Push = Push * 1.25f };

    /// <summary>The same with empty hands or a weapon, whatever force comes with the blow.</summary>
    public static Impact Of(BlowTool tool) => tool switch { BlowTool.Foot => Kick, BlowTool.Club => Bat, BlowTool.Blade => Blade, _ => Fist };

    public static Impact Of(SkillCore.Skill? skill) => skill is null ? Fist : Kinds.GetValueOrDefault(EffectOf(skill), Fist);

    /// <summary>The effect that is seen when the skill lands, or nothing.</summary>
    public static string EffectOf(SkillCore.Skill skill) =>
        skill.effectList.SelectMany(static moment => moment.vfxDataList).FirstOrDefault(static effect => effect.vfxType == VFXCore.VFXType.Hit)?.vfxEffectID ?? "";
}
