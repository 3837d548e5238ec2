/*
 * Describes the tutorial fight and the nine normal stages of the first zone as data. The nine pass
 * a number and a block to StreetStage, which derives id, index, name and background from them,
 * while the tutorial passes everything itself. StoryStage then builds eventBlockList from the
 * overridden Waves. Waves is computed, so each read makes new blocks and enemies through the
 * StreetEnemies methods. A with after such a call changes that one enemy and leaves the shared
 * preset alone.
 */
using static Dorvane.Rules.Stages.Story.StreetEnemies;

namespace Dorvane.Rules.Stages.Story;

// The first street, and the fight in the training hall before it.

public sealed class STG000_0() : StoryStage("STG001_1", zone: 100, index: 1, "Tutoria1 Stage", "Stage/BG_Training", "Sound/BGM/BGM_STG005_Underground")
{
    public override bool hasTutorial => true;
    /// <summary>
    /// The tutorial and the first two streets set this, and the first three streets set
    /// hasGentleEnemies. From STG001_4 on neither is overridden, so the value of the base class
    /// applies.
    /// </summary>
    public override bool hasGullibleEnemies => true;

    protected override EventBlock[] Waves =>
    [
        Wave(LoneThug(30, -60, 0), Stray(16, -80, 0)),
    ];
}

/// <summary>
/// Its id comes out as STG001_1, which the tutorial above passes too. Zone 1 against zone 100 tells
/// the two apart.
/// </summary>
public sealed class STG001_1() : StreetStage(number: 1, street: 1)
{
    public override bool hasGullibleEnemies => true;
    public override bool hasGentleEnemies => true;

    /// <summary>
    /// BossWave marks the wave but none of its enemies, so the leader needs isBoss of her own. Here
    /// that is the last girl, while FullBottle carries the heavy blow.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(Thug(30, 0, 50), Dog(16, 0, 65)),
        BossWave("Sound/Boss_SFX/bottle-smash", Thug(40, 0, 50), Dog(30, 40, 70), FullBottle, BottleGirl(40, 80, 50) with { hasLastStand = true, isBoss = true, takesAim = 2 }),
    ];

    /// <summary>The leader throws at the front fighter, and takes aim in the second round, so that the player can react before the heavy blow. If she is marked or beaten by then, her friend takes aim instead.</summary>
    static StageMonster FullBottle => BottleGirl(40, 80, 50) with { hasLastStand = true, ownBlow = new(6, 11, "oxxx"), takesAim = 2 };
}

public sealed class STG001_2() : StreetStage(number: 2, street: 1)
{
    public override bool hasGullibleEnemies => true;
    public override bool hasGentleEnemies => true;

    /// <summary>
    /// SlowBigThug already brings hasLastStand and WIND, so the with adds only what is special to
    /// this fight.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(Thug(32, 0, 50), Dog(20, 0, 70), Dog(20, 0, 70)),
        BossWave(Thug(32, 0, 50), Thug(32, 0, 50), Dog(20, 20, 70), SlowBigThug(100, 40, 1) with { isBoss = true, takesAim = 2, aimsFirmly = true, ownBlow = new(8, 14, "oxxx") }),
    ];
}

public sealed class STG001_3() : StreetStage(number: 3, street: 2)
{
    public override bool hasGentleEnemies => true;

    protected override EventBlock[] Waves =>
    [
        Wave(Thug(40, 30, 50), Thug(40, 0, 50), Dog(24, 40, 70)),
        BossWave(
            "Sound/Boss_SFX/female_laugh", LoneThug(45, 40, 50), Thug(45, 40, 50), Dog(30, 30, 70),
            MadameThug(100, 40, 40) with { resDebuf = 40, isBoss = true }),
    ];
}

public sealed class STG001_4() : StreetStage(number: 4, street: 2)
{
    /// <summary>
    /// The with comes after KeepsAiming and names neither takesAim nor aimsAgain, so both keep
    /// their values. BigThug has no element of its own and gets WIND here, while MadameThug brings
    /// hers along.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(Thug(40, 20, 25), BottleGirl(40, 30, 50), BottleGirl(40, 30, 50)),
        // The first leader who keeps taking aim. Who never answers that loses stars here, and in the seventh street the fight.
        BossWave(
            Thug(40, 20, 25), KeepsAiming(BigThug(70, 20, 1)) with { element = "WIND", resDebuf = 25, isBoss = true, ownBlow = new(12, 20, "oxxx") },
            MadameThug(60, 20, 40) with { resDebuf = 25 }),
    ];
}

public sealed class STG001_5() : StreetStage(number: 5, street: 3)
{
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldThug(70, 10, 20), BadDog(24, 30, 70), ThugGirl(45, 30, 40)),
        BossWave(
            "Sound/Boss_SFX/angry-cat", ShieldThug(60, 20, 20), ShieldThug(60, 20, 20), BottleNurse(40, 30, 50),
            BossThug(90, 0, 15) with { resDebuf = 50, isBoss = true }),
    ];
}

public sealed class STG001_6() : StreetStage(number: 6, street: 3)
{
    /// <summary>
    /// Two boss waves in a row, each with its own leader marked isBoss: first MadameThug, then
    /// BigThug.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldThug(45, 0, 20), ShieldThug(45, 0, 20), BadDog(24, 30, 70), BottleNurse(35, 40, 40)),
        BossWave(ShieldThug(45, 0, 20), ShieldThug(45, 0, 20), BottleThrower(35, 40, 50), MadameThug(60, 0, 40) with { resDebuf = 50, isBoss = true }),
        BossWave(ShieldThug(45, 10, 20), BottleNurse(35, 30, 50), BigThug(60, 10, 1) with { element = "WIND", resDebuf = 50, isBoss = true }),
    ];
}

/// <summary>
/// Back to the first block. Over the nine stages the blocks run 1, 1, 2, 2, 3, 3, 1, 2, 3.
/// </summary>
public sealed class STG001_7() : StreetStage(number: 7, street: 1)
{
    protected override EventBlock[] Waves =>
    [
        // Their other blows are light, so that it is the aimed one that decides the fight.
        Wave(MadameThug(120, -30, 40) with { ownBlow = new(12, 20, "ooox") }, KeepsAiming(BigThug(140, 60, 1)) with { element = "WIND", ownBlow = new(12, 20, "ooxx") }),
    ];
}

public sealed class STG001_8() : StreetStage(number: 8, street: 2)
{
    /// <summary>
    /// The second wave repeats the first with power 20 instead of 10 for all but the girl. In the
    /// last one only the wave is marked as a boss fight, not an enemy.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldVeteran(80, 10, 20), ShieldVeteran(80, 10, 20), BadDog(20, 10, 70), SeniorThugGirl(45, 30, 40)),
        Wave(ShieldVeteran(80, 20, 20), ShieldVeteran(80, 20, 20), BadDog(20, 20, 70), SeniorThugGirl(45, 30, 40)),
        BossWave(ShieldVeteran(80, 20, 20), TrainedThug(50, 30, 25), BottleVeteran(40, 30, 50), BossThug(140, -20, 15)),
    ];
}

public sealed class STG001_9() : StreetStage(number: 9, street: 3)
{
    /// <summary>
    /// Led by MadameThug and BigThug like STG001_6, but with 90 and 120 HP instead of 60 each.
    /// Power may be negative, as her -20 shows.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldVeteran(80, 0, 20), ShieldVeteran(80, 0, 20), BadDog(16, 30, 70), BottleVeteran(45, 50, 40)),
        BossWave(ShieldVeteran(80, 0, 20), ShieldVeteran(80, 0, 20), BottleVeteran(45, 50, 50), MadameThug(90, -20, 40)),
        BossWave(ShieldVeteran(90, 10, 20), BottleVeteran(40, 30, 50), BigThug(120, 10, 1) with { element = "WIND" }),
    ];
}
