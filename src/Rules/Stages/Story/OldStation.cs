/*
 * Defines two alternative series of station fights, Legacy and Backup, from the monsters in
 * OldStationEnemies. Each class hands its number and platform to StationStage and overrides Waves,
 * which builds new monsters whenever it is read. Numbers repeat between the series and the stages
 * of the map, so a number alone does not identify a fight: 5 belongs to STG002_5, STG002_5_Legacy
 * and STG002_5_Backup. Even Machina and the Lieutenant come in a plain Wave here, never in a
 * BossWave.
 */
using static Dorvane.Rules.Stages.Story.OldStationEnemies;

namespace Dorvane.Rules.Stages.Story;

// Two more sets of waves for the station. The map has no place for them; the sandbox lists them, and a server can name them as stages.

public sealed class STG002_1_Legacy() : StationStage(number: 1, platform: 1, id: "STG002_1_Legacy")
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone, Drone), Wave(Drone, RedThug, RedThug), Wave(RedThug, RedThug, RedThugGirl)];
}

public sealed class STG002_2_Legacy() : StationStage(number: 2, platform: 2, id: "STG002_2_Legacy")
{
    protected override EventBlock[] Waves => [Wave(RedThug, RedThug, SteelThug), Wave(RazorGirl, RazorGirl, RedThugGirl), Wave(RazorGirl, RazorGirl, SteelThug)];
}

public sealed class STG002_3_Legacy() : StationStage(number: 3, platform: 3, id: "STG002_3_Legacy")
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone, RedThug), Wave(Drone, RedThug, RedThugGirl), Wave(RedThug, RedThugGirl, Lieutenant)];
}

public sealed class STG002_4_Legacy() : StationStage(number: 4, platform: 3, id: "STG002_4_Legacy")
{
    /// <summary>
    /// HugeThug brings 400 HP into the last wave, more than the 130 and 90 of his two companions
    /// together.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Drone, RedThug, SteelThug), Wave(RazorGirl, RazorGirl, SteelThug), Wave(RazorGirl, SteelThug, HugeThug)];
}

public sealed class STG002_5_Legacy() : StationStage(number: 5, platform: 3, id: "STG002_5_Legacy")
{
    /// <summary>
    /// The wild Razor Girl has the same HP, speed and skills as RazorGirl but another id and AI
    /// value, so swapping them changes more than a name.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(RedThug, RedThugGirl, Lieutenant), Wave(WildRazorGirl, SteelThug, HugeThug), Wave(Machina(speed: 99))];
}

/// <summary>
/// Passes no id, like number 11 below, so both depend on the default of StationStage. The other
/// classes here pass their own class name.
/// </summary>
public sealed class STG002_10_Legacy() : StationStage(number: 10, platform: 3)
{
    /// <summary>
    /// The last ArmoredThug is remade in place: HP goes from 60 to 90, protection from 50 to 0, and
    /// the skills become those of SlowRedThug. His speed of 10 stays.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ArmoredThug, SlowRedThug, SlowRedThug, Commando),
        Wave(ArmoredThug, SlowDrone, SlowDrone, WingedCommander),
        Wave(ArmoredThug with { HP = 90, protection = 0, skills = SlowRedThug.skills }, SlowRedThug, SlowDrone, RedBigThug),
    ];
}

public sealed class STG002_11_Legacy() : StationStage(number: 11, platform: 3)
{
    /// <summary>
    /// Machina fights alone in the fourth wave, at speed 200 instead of the 99 he has in the other
    /// stages here.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ArmoredThug, ArmoredThug, SlowDrone, Commando),
        Wave(ArmoredThug, SlowDrone, SlowDrone, WingedCommander),
        Wave(ArmoredThug, SlowDrone, SlowDrone, Commando),
        Wave(Machina(speed: 200)),
    ];
}

public sealed class STG002_1_Backup() : StationStage(number: 1, platform: 1, id: "STG002_1_Backup")
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone), Wave(Drone, RedThug, RedThug)];
}

public sealed class STG002_2_Backup() : StationStage(number: 2, platform: 2, id: "STG002_2_Backup")
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone, RedThug), Wave(RedThug, RedThug, SteelThug)];
}

public sealed class STG002_3_Backup() : StationStage(number: 3, platform: 3, id: "STG002_3_Backup")
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone, RedThug), Wave(Drone, RedThug, RedThug, HugeThug)];
}

/// <summary>
/// Sets the index to 12, as STG002_4 does. STG002_4_Legacy has the same number but leaves the index
/// to the default.
/// </summary>
public sealed class STG002_4_Backup() : StationStage(number: 4, platform: 3, id: "STG002_4_Backup", index: 12)
{
    protected override EventBlock[] Waves => [Wave(Drone, Drone, SteelThug), Wave(RedThug, RedThug, SteelThug), Wave(RedThug, SteelThug, SteelThug, SteelThug)];
}

public sealed class STG002_5_Backup() : StationStage(number: 5, platform: 3, id: "STG002_5_Backup")
{
    /// <summary>
    /// The Lieutenant's entry does not set hasLastStand, so it is added here for this wave only. In
    /// STG002_9_Backup he comes without it.
    /// </summary>
    protected override EventBlock[] Waves =>
        [Wave(Drone, Drone, SteelThug), Wave(RedThug, SteelThug, SteelThug), Wave(Drone, RedThug, RedThug, Lieutenant with { hasLastStand = true })];
}

public sealed class STG002_6_Backup() : StationStage(number: 6, platform: 3, id: "STG002_6_Backup")
{
    protected override EventBlock[] Waves => [Wave(Drone, RedThugGirl, SteelThug), Wave(RedThugGirl, RedThugGirl, SteelThug), Wave(WildRazorGirl, WildRazorGirl, SteelThug)];
}

public sealed class STG002_7_Backup() : StationStage(number: 7, platform: 3, id: "STG002_7_Backup")
{
    protected override EventBlock[] Waves => [Wave(Machina(speed: 99))];
}

public sealed class STG002_8_Backup() : StationStage(number: 8, platform: 3, id: "STG002_8_Backup")
{
    /// <summary>
    /// The Lieutenant with the last stand comes in the second wave, and the third is an ordinary
    /// one.
    /// </summary>
    protected override EventBlock[] Waves =>
        [Wave(Drone, RedThugGirl, SteelThug), Wave(RedThugGirl, RedThugGirl, SteelThug, Lieutenant with { hasLastStand = true }), Wave(WildRazorGirl, Drone, SteelThug)];
}

public sealed class STG002_9_Backup() : StationStage(number: 9, platform: 3, id: "STG002_9_Backup")
{
    protected override EventBlock[] Waves =>
        [Wave(WildRazorGirl, WildRazorGirl, SteelThug, Lieutenant), Wave(WildRazorGirl, WildRazorGirl, SteelThug, HugeThug), Wave(Machina(speed: 99))];
}
