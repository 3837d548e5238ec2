/*
 * Sets up the nine station fights that belong to the map. Each class gives StationStage its number
 * and platform and overrides Waves, and some add a passing train or a list of enemies that can be
 * called. The monsters come from StationEnemies, new on every read, and a stage strengthens single
 * ones with a with expression. Each fight ends with a BossWave, which may start with the path of a
 * sound.
 */
using static Dorvane.Rules.Stages.Story.StationEnemies;

namespace Dorvane.Rules.Stages.Story;

// The station belongs to the red gang. Its bosses strike twice a round.

public sealed class STG002_1() : StationStage(number: 1, platform: 1)
{
    public override List<string> bgDecorations => [Train];

    /// <summary>
    /// Both twins have the same HP and last stand from RazorTwin, but only the second is marked as
    /// boss.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(Drone, Drone),
        Wave(RedThug, Drone, Drone),
        BossWave("Sound/Boss_SFX/female-laugh-2", RedThug, Drone, RazorTwin, RazorTwin with { isBoss = true }),
    ];
}

public sealed class STG002_2() : StationStage(number: 2, platform: 2)
{
    /// <summary>
    /// The Red Thug Girl becomes a boss only through these three values. In STG002_8 she comes
    /// without them, as an ordinary enemy.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(RedThug, RazorGirl, Drone),
        BossWave(RedThug, RazorGirl, RazorGirl, RedThugGirl with { hasLastStand = true, protection = 10, resDebuf = 30 }),
    ];
}

public sealed class STG002_3() : StationStage(number: 3, platform: 3)
{
    public override List<string> bgDecorations => [Train];

    protected override EventBlock[] Waves =>
    [
        Wave(RedThug, ChainsawThug, Drone),
        Wave(SteelThug, ChainsawThug, Drone, RazorGirl),
        BossWave("Sound/Boss_SFX/female-laugh-2", SteelThug, RedThug, CommandoTwin, CommandoTwin with { isBoss = true }),
    ];
}

public sealed class STG002_4() : StationStage(number: 4, platform: 3, index: 12)
{
    /// <summary>
    /// The called drone has 24 HP, against 36 for the drones that stand in the waves.
    /// </summary>
    public override List<StageMonster> summonableEnemyList => [CalledDrone];

    /// <summary>
    /// The last stand is added to this copy, so the Winged Commander in the second wave of STG002_9
    /// has none.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(SteelThug, ChainsawThug, Drone, Drone),
        BossWave(SteelThug, RazorGirl, Drone, WingedCommander with { hasLastStand = true }),
    ];
}

public sealed class STG002_5() : StationStage(number: 5, platform: 3)
{
    /// <summary>
    /// RedBigThug sets no element itself, so it is given here. STG002_9 gives him resDebuf instead.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(SteelThug, RedThug, Drone, RazorGirl),
        BossWave(SteelThug, RazorGirl, Drone, RedBigThug(160) with { element = "ELECTRIC" }),
    ];
}

public sealed class STG002_6() : StationStage(number: 6, platform: 3)
{
    protected override EventBlock[] Waves =>
    [
        Wave(SteelThug, RedThug, Commando, Commando),
        BossWave("Sound/Boss_SFX/door-slam-2", SteelThug, RedThug, Machina),
    ];
}

public sealed class STG002_7() : StationStage(number: 7, platform: 3)
{
    /// <summary>
    /// The two numbers are HP and speed: 180 and 25 here, 200 and 5 in STG002_8, so the later one
    /// is tougher but slower.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(KeepsAiming(SteelThug), KeepsAiming(ChainsawThug), RazorGirl, Commando),
        BossWave("Sound/Boss_SFX/door-slam-2", KeepsAiming(SteelThug), KeepsAiming(OverloadedBigThug(180, 25))),
    ];
}

public sealed class STG002_8() : StationStage(number: 8, platform: 3)
{
    public override List<StageMonster> summonableEnemyList => [CalledDrone];

    protected override EventBlock[] Waves =>
    [
        Wave(SteelThug, ChainsawThug, Commando),
        Wave(SteelThug, Commando, Commando, RedThugGirl),
        BossWave("Sound/Boss_SFX/door-slam-2", SteelThug, Commando, OverloadedBigThug(200, 5)),
    ];
}

public sealed class STG002_9() : StationStage(number: 9, platform: 3)
{
    public override List<StageMonster> summonableEnemyList => [CalledDrone];

    protected override EventBlock[] Waves =>
    [
        Wave(RedThug, Drone, RazorGirl),
        Wave(SteelThug, ChainsawThug, RedThugGirl, WingedCommander),
        BossWave("Sound/Boss_SFX/door-slam-2", RedBigThug(140) with { resDebuf = 20 }, ChargedMachina),
    ];
}
