using static Dorvane.Rules.Stages.Story.FarEnemies;

namespace Dorvane.Rules.Stages.Story;

// The districts after District 99 have one stage each so far. Their enemies use random skills and start with full spirit. In each, somebody keeps taking aim.

public sealed class STG004_1() : FarStage(zone: 4, index: 13, "The Bar 1", "STG004 The Bar/BG TheBar 1")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Trainee, Trainee),
        Wave(Trainee, Trainee, ArmorGuy),
        Wave(KeepsAiming(Senior), Senior, Trainee, Trainee),
    ];
}

public sealed class STG005_1() : FarStage(zone: 5, index: 17, "Underground 1", "STG005 UnderGround/BG UnderGround 1")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Homeless, Alligator),
        Wave(Killer, Alligator, Homeless),
        Wave(Killer, Alligator, Homeless, KeepsAiming(BigThug)),
    ];
}

public sealed class STG006_1() : FarStage(zone: 6, index: 21, "Stadium 1", "STG006 Stadium/BG Stadium")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Trainee, Thug, KeepsAiming(ArmorGuy) with { takesAim = 2 }, FatCop),
        Wave(ThugGirl, Thug, ArmorGuy, Jester),
        Wave(Alligator, Killer, KeepsAiming(ArmorGuy), Jester),
        Wave(KeepsAiming(FatCop), KeepsAiming(ArmorGuy), Killer, Jester),
    ];
}

public sealed class STG007_1() : FarStage(zone: 7, index: 29, "Toxic Zone 1", "STG007 Toxic Zone/BG Toxic Zone")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Alligator, Homeless, Dog, Killer),
        Wave(Alligator, Killer, KeepsAiming(Homeless), Homeless),
        Wave(Alligator, Homeless, KeepsAiming(BigThug), Killer),
        Wave(Alligator, Alligator, Killer),
    ];
}

public sealed class STG008_1() : FarStage(zone: 8, index: 29, "Rooftop 1", "STG008 Rooftop/BG Rooftop")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Homeless, Homeless, BadCop),
        Wave(Senior, Senior, BadCop),
        Wave(Senior, BadCop, BadCop),
        Wave(BadCop, KeepsAiming(ArmorGuy), KeepsAiming(ArmorGuy)),
    ];
}

public sealed class STG009_1() : FarStage(zone: 9, index: 33, "Sky Tower 1", "STG009 Sky Tower/BG Sky Tower")
{
    /// <summary>The district's own id stands for the music of bosses.</summary>
    public override string Music => "Sky Tower";

    protected override EventBlock[] Waves =>
    [
        Wave(Shiba, Shiba, Shiba, Shiba),
        Wave(Shiba, Killer with { SP = 100 }, Killer with { SP = 100 }, ArmorGuy),
        Wave(Shiba, Killer, ArmorGuy, ArmorGuy),
        Wave(Killer, Killer, ArmorGuy, KeepsAiming(YakuzaMan)),
    ];
}

public sealed class STG010_1() : FarStage(zone: 10, index: 37, "Dragon Palace 1", "STG010 Dragon Palace/BG Dragon Palace")
{
    protected override EventBlock[] Waves =>
    [
        Wave(Shiba, YakuzaGirl, KeepsAiming(YakuzaMan) with { takesAim = 2 }),
        Wave(Shiba, Shiba, YakuzaGirl, KeepsAiming(YakuzaMan)),
        Wave(Shiba, YakuzaGirl, KeepsAiming(YakuzaMan), Jester),
        // The last boss of the story and his double take turns to take aim. Any debuff stops the first one, only a heal or a shield the other.
        Wave(YakuzaGirl, YakuzaMan with { ownBlow = new(10, 19, "ooxx") },
            KeepsAiming(Jester) with { ownBlow = new(25, 31, "ooxx") }, KeepsAiming(Jester) with { takesAim = 2, aimsFirmly = true }),
    ];
}
