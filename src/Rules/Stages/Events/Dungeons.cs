/*
 * Lists the waves of the long battles outside the story. Each class overrides LineUps, which
 * EventStage reads through Waves right after it has restarted the dice from Seed. The waves are
 * built from top to bottom and each Draw throws once, so the same seed gives the same battle;
 * adding, removing or moving a Draw shifts the throws of those after it. Enemies come from the
 * static imports, mostly with HP, power and speed as arguments, and a with-expression adjusts
 * single ones.
 */
using static Dorvane.Rules.Stages.Events.EventEnemies;
using static Dorvane.Rules.Stages.Story.RedGang;
using static Dorvane.Rules.Stages.Story.StreetEnemies;

namespace Dorvane.Rules.Stages.Events;

// Battles outside the story: long, partly random, and with strangers who help or harm all fighters.

public sealed class STGDgn_HDM() : EventStage("STGDgn_HDM", zone: 4, index: 33, "Hoard of Demos")
{
    /// <summary>
    /// Made with the same numbers as the four dogs of the seventh wave.
    /// </summary>
    public override List<StageMonster> summonableEnemyList => [YoungBadDog(20, 50, 70)];

    /// <summary>
    /// Eight waves, four of them drawn. With the limits 50 and 100, a throw from 0 to 49 takes the
    /// first line-up and one from 50 to 99 the second. Limits must rise, because the first one
    /// above the throw wins, and the last must be 100, because Draw throws an exception if no limit
    /// is above the number.
    /// </summary>
    protected override EventBlock[] LineUps =>
    [
        Wave(Draw(
            (50, [LoneThug(35, 0, 25), Dog(24, 0, 70)]),
            (100, [Dog(24, 0, 70), BatThrower(30, 0, 40)]))),
        BossWave(Draw(
            (50, [SteadyThug(35, 0, 25), KeepsAiming(LoneBigThug(100, -50, 1))]),
            (100, [SeniorThugGirl(45, 30, 40), KeepsAiming(LoneBigThug(100, -50, 1))]))),
        Wave(Cop(999, "Let's Get Thing Right")),
        Wave(Draw(
            (50, [KeepsAiming(ShieldVeteran(80, 20, 20)), RoughThug(32, -50, 25), BadDog(20, 20, 70)]),
            (100, [KeepsAiming(ShieldVeteran(80, 20, 20)), BadDog(20, 20, 70), SeniorThugGirl(45, 30, 40)]))),
        BossWave(Draw(
            (50, [ShovingThug(40, 40, 25), KeepsAiming(LoneBigThug(100, -50, 1)), KeepsAiming(LoneBigThug(100, -50, 1))]),
            (100, [ShovingThug(40, 40, 25), Madame(80, -20, 40), KeepsAiming(LoneBigThug(120, -50, 1))]))),
        Wave(Cop(500, "Take this and Move!")),
        Wave(YoungBadDog(20, 50, 70), YoungBadDog(20, 50, 70), YoungBadDog(20, 50, 70), YoungBadDog(20, 50, 70)),
        BossWave(KeepsAiming(SavageDog(400, 65, 90))),
    ];
}

/// <summary>
/// Shares its stageId with STG_FSOR, so only the class name, which StageLibrary uses as the key,
/// tells the two apart.
/// </summary>
public sealed class STGHell_1() : EventStage("STGH_1", zone: 1, index: 1, "Dirudi re Rodo")
{
    public override List<StageMonster> summonableEnemyList => [Drone(20, -20, 60), PowerCharger(80, 0, -100)];

    /// <summary>
    /// Eleven waves, all drawn but the last. The limits are running totals, so a line-up's chance
    /// is its limit minus the one before: 26, 51, 76 and 100 give 26, 25, 25 and 24 percent. A
    /// throw of 26 in the first wave isn't below 26 but is below 51, and brings the LoneThug with
    /// two dogs. Strangers have 25, 45 and 30 percent. In the last wave, the braces after
    /// KeepsAiming work on its result, so Machina takes aim from round 4 on, whatever KeepsAiming
    /// has set, and resists debuffs until it has struck.
    /// </summary>
    protected override EventBlock[] LineUps =>
    [
        Wave(Draw(
            (26, [RedThug(35, 0, 30), Drone(20, 0, 60)]),
            (51, [LoneThug(35, 0, 25), Dog(24, 0, 70), Dog(24, 0, 70)]),
            (76, [LoneThug(35, 0, 25), LoneThug(35, 0, 25), Drone(20, 0, 60)]),
            (100, [RedThug(35, 0, 30), Dog(24, 0, 70)]))),
        Wave(Draw(
            (21, [SteelThug(30, 0, 10), RedThug(35, 0, 30), Drone(20, 0, 60)]),
            (41, [SteadyThug(35, 0, 25), ShovingThug(35, 0, 25), Dog(24, 0, 70), BatThrower(30, 0, 40)]),
            (61, [SteelThug(30, 0, 10), ShovingThug(35, 0, 25), Dog(24, 0, 70), BatThrower(30, 0, 40)]),
            (81, [RedThug(30, 0, 30), RedThug(30, 0, 30), Dog(20, 0, 70), BatThrower(30, 0, 40)]),
            (100, [SteelThug(30, -30, 10), ShovingThug(35, 0, 25), Drone(20, -30, 60), Drone(20, -30, 60)]))),
        BossWave(Draw(
            (35, [SteelThug(30, -40, 10), Drone(20, -40, 60), Drone(20, -40, 60), WingedCommander(50, 0, 15)]),
            (69, [RedThug(30, 0, 30), ShovingThug(35, 0, 25), Drone(24, -20, 60), LoneBigThug(60, -20, 1)]),
            (100, [ShovingThug(30, 0, 25), ShovingThug(35, 0, 25), Drone(20, -20, 60), Madame(60, -20, 40)]))),
        Wave(Draw(
            (25, [Rider(500, "Hey! Let's shed yer blood")]),
            (70, [Cop(500, "Take this and Move!")]),
            (100, [Dealer(500, "Got anything need buying?")]))),
        Wave(Draw(
            (26, [ShovingThug(40, 40, 25), RazorGirl(30, 0, 40), RazorGirl(30, 0, 40), Drone(20, 0, 60)]),
            (51, [ShovingThug(40, 40, 25), RazorGirl(40, 0, 40), Drone(20, 0, 60), Drone(20, 0, 60)]),
            (76, [ShieldVeteran(45, 0, 20) with { protection = 30 }, RazorGirl(40, 0, 40), RazorGirl(40, 0, 40), BottleVeteran(45, 80, 50)]),
            (100, [ShieldVeteran(45, 0, 20) with { protection = 30 }, ShieldVeteran(45, 0, 20) with { protection = 30 }, Drone(20, 0, 60), BottleVeteran(45, 80, 50)]))),
        BossWave(Draw(
            (34, [ShieldVeteran(45, 0, 20) with { protection = 30 }, BottleVeteran(45, 80, 50), BottleVeteran(45, 80, 50), KeepsAiming(RedBigThug(80, 0, 1))]),
            (67, [SteelThug(40, 0, 10), SteelThug(40, 0, 10), RazorGirl(40, 0, 40), KeepsAiming(Lieutenant(80, 0, 25))]),
            (100, [SteelThug(40, 0, 10), ShieldVeteran(45, 0, 20) with { protection = 30 }, BottleVeteran(45, 40, 50), KeepsAiming(Boss(80, 0, 30))]))),
        Wave(Draw(
            (25, [Rider(500, "Wat ya dam watchin at, take!?")]),
            (70, [Cop(500, "Let's Get Thing Right")]),
            (100, [Dealer(500, "Money solves everything")]))),
        Wave(Draw(
            (34, [SteelThug(40, 0, 10), SteelThug(40, 0, 10), SwiftGirl(35, 0, 65) with { protection = 20 }, SwiftGirl(35, 0, 65) with { protection = 20 }]),
            (67, [SteelThug(40, 0, 10), MmaGirl(40, 0, 55), MmaGirl(40, 0, 55), Commando(30, 0, 52)]),
            (100, [SteelThug(40, 0, 10), ChainsawThug(35, 0, 35) with { protection = 30 },
                ChainsawThug(35, 0, 35) with { protection = 30 }, SwiftGirl(35, 0, 25) with { protection = 20 }]))),
        BossWave(Draw(
            (34, [RedBigThug(100, 0, 1), ChainsawThug(50, 0, 35), SwiftGirl(40, 0, 65), Madame(120, 0, 40)]),
            (67, [BigThug(100, 0, 1), Drone(32, 0, 60), Drone(32, 0, 60), WingedCommander(60, 0, 15)]),
            (100, [SteelThug(65, 0, 10), ChainsawThug(50, 0, 35), YoungMachina(600, 0, 200)]))),
        BossWave(Draw(
            (51, [KeepsAiming(BigThug(120, 0, 1)), ChainsawThug(55, 0, 35), SwiftGirl(50, 0, 65), KeepsAiming(Lieutenant(120, 0, 45))]),
            (100, [KeepsAiming(RedBigThug(120, 0, 1)), Commando(50, 0, 55) with { protection = 30 }, Commando(50, 0, 55) with { protection = 30 }, KeepsAiming(Boss(120, 60, 25))]))),
        BossWave(Boss(120, 60, 25), RedBigThug(140, 0, 1), KeepsAiming(Machina(600, -15, 40)) with { takesAim = 4, aimsFirmly = true }),
    ];
}

/// <summary>A partner's event. It counts as <see cref="STGHell_1"/>, but always has the same waves.</summary>
public sealed class STG_FSOR() : EventStage("STGH_1", zone: 1, index: 1, "Dirudi re Rodo")
{
    /// <summary>
    /// Repeats the list of STGHell_1; a change there doesn't reach this stage.
    /// </summary>
    public override List<StageMonster> summonableEnemyList => [Drone(20, -20, 60), PowerCharger(80, 0, -100)];

    /// <summary>
    /// Twelve waves without any Draw, so the seed has no say in who appears. The first three are
    /// line-ups that STGHell_1 can draw as well: throws of 0, 81 and 0 would give them there. In
    /// the last wave, Boss gets another enemyAi, and its skills are replaced as a whole, not added
    /// to.
    /// </summary>
    protected override EventBlock[] LineUps =>
    [
        Wave(RedThug(35, 0, 30), Drone(20, 0, 60)),
        Wave(RedThug(30, 0, 30), RedThug(30, 0, 30), Dog(20, 0, 70), BatThrower(30, 0, 40)),
        BossWave(SteelThug(30, -40, 10), Drone(20, -40, 60), Drone(20, -40, 60), WingedCommander(50, 0, 15)),
        Wave(Cop(500, "Take this and Move!")),
        Wave(SteelThug(30, -40, 10), RazorGirl(40, 0, 40), Drone(20, 0, 60), Drone(20, 0, 60)),
        BossWave(SteelThug(40, 0, 10), SteelThug(40, 0, 10), RazorGirl(40, 0, 40), KeepsAiming(Lieutenant(80, 0, 25))),
        Wave(Cop(500, "Let's Get Thing Right")),
        Wave(SteelThug(40, 0, 10), MmaGirl(40, 0, 55), MmaGirl(40, 0, 55), Commando(30, 0, 52)),
        BossWave(PlainBigThug, ChainsawThug(50, 0, 35), SwiftGirl(40, 0, 65), Madame(120, -20, 40)),
        Wave(Cop(500, "Let's Get Thing Right")),
        BossWave(BigThug(120, 0, 1), ChainsawThug(55, 0, 35), Commando(30, 0, 52), KeepsAiming(Lieutenant(120, 0, 45))),
        BossWave(Boss(120, 60, 25) with { enemyAi = "AI_ENE002_ThugBoss_FSOR", skills = ["SKI_ENE002_002_BossT", "SKI_ENE002_003_BossT"] },
            PlainBigThug, KeepsAiming(Machina(600, -15, 40)) with { takesAim = 4, aimsFirmly = true }),
    ];

    /// <summary>
    /// Setting skills replaces the whole array that RedBigThug has passed, so only these two are
    /// left. It is computed at each use, so the ninth and the last wave get separate records.
    /// </summary>
    static StageMonster PlainBigThug => RedBigThug(140, 0, 1) with { enemyAi = "AI_ENE004_R_RedBigThug_FSOR", skills = ["SKI_ENE004_001_R", "SKI_ENE004_004_R"] };
}

/// <summary>
/// Has the name, zone and index of STGDgn_HDM but a stageId of its own, so the two can be told
/// apart by id.
/// </summary>
public sealed class STG_TNM() : EventStage("STG_TNM", zone: 4, index: 33, "Hoard of Demos")
{
    public override bool hasCutScene => true;
    public override bool isTournament => true;
    public override List<StageMonster> summonableEnemyList => [YoungBadDog(20, 50, 70)];

    /// <summary>
    /// Follows the course of STGDgn_HDM but without Draw, so all who play it meet the same enemies
    /// whatever the seed. The big thugs aren't wrapped in KeepsAiming here, only the dog at the end
    /// is, and that has 300 HP instead of 400. The seventh wave brings a veteran, one young dog and
    /// Boss in place of four young dogs.
    /// </summary>
    protected override EventBlock[] LineUps =>
    [
        Wave(LoneThug(35, 0, 25), Dog(24, 0, 70)),
        BossWave(SeniorThugGirl(45, 30, 40), LoneBigThug(100, -50, 1)),
        Wave(Cop(999, "Let's Get Thing Right")),
        Wave(ShieldVeteran(80, 20, 20), BadDog(20, 20, 70), SeniorThugGirl(45, 30, 40)),
        BossWave(ShovingThug(40, 40, 25), Madame(80, -20, 40), LoneBigThug(120, -50, 1)),
        Wave(Cop(500, "Take this and Move!")),
        Wave(ShieldVeteran(60, 10, 20), YoungBadDog(20, 40, 70), Boss(100, -40, 15)),
        BossWave(KeepsAiming(SavageDog(300, 65, 90))),
    ];
}
