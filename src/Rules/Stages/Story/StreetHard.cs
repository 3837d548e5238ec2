/*
 * Describes the hard versions of the nine streets, and STG001_5_P, with the same StreetEnemies
 * methods as the normal ones. Each class passes its own id, because the default made from the
 * number would be that of the normal stage. The name still comes from the number, except in
 * STG001_5_P, so both versions show the same one. No stage here overrides hasGullibleEnemies or
 * hasGentleEnemies, and no enemy gets isBoss or an ownBlow.
 */
using static Dorvane.Rules.Stages.Story.StreetEnemies;

namespace Dorvane.Rules.Stages.Story;

// The hard version of the street.

public sealed class STG001_1_Hard() : StreetStage(number: 1, street: 1, id: "STG001_1_Hard", index: 0)
{
    protected override EventBlock[] Waves =>
    [
        Wave(LoneThug(40, 0, 25), Dog(28, 30, 65)),
        Wave(LoneThug(40, 0, 25), LoneThug(40, 0, 25), Dog(28, 30, 70)),
    ];
}

/// <summary>
/// The first two hard stages pass an index one below their number, and the others up to the ninth
/// use the number itself. Zone and index therefore don't identify a stage: zone 1 with index 1 is
/// this one and also STG001_1. The id does.
/// </summary>
public sealed class STG001_2_Hard() : StreetStage(number: 2, street: 1, id: "STG001_2_Hard", index: 1)
{
    protected override EventBlock[] Waves =>
    [
        Wave(LoneThug(40, 0, 25), Dog(25, 20, 70), Dog(28, 20, 65)),
        Wave(RoughThug(40, 20, 25), ShovingThug(40, 20, 25), BatThrower(36, 40, 40)),
    ];
}

public sealed class STG001_3_Hard() : StreetStage(number: 3, street: 2, id: "STG001_3_Hard")
{
    /// <summary>
    /// LoneBigThug presets no element, so WIND is given here.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(RoughThug(40, 20, 25), Dog(25, 30, 70), Dog(28, 30, 70)),
        BossWave(RoughThug(40, 20, 25), RoughThug(40, 20, 25), Dog(29, 30, 70), LoneBigThug(123, 40, 1) with { element = "WIND" }),
    ];
}

public sealed class STG001_4_Hard() : StreetStage(number: 4, street: 2, id: "STG001_4_Hard")
{
    /// <summary>
    /// The bat throwers grow from wave to wave: first power rises from 50 to 75, then HP from 43 to
    /// 55.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(Stray(29, 20, 70), Stray(29, 20, 70), BatThrower(43, 50, 40)),
        Wave(RoughThug(49, 20, 25), Slugger(43, 50, 40), BatThrower(43, 75, 40)),
        Wave(RoughThug(49, 20, 25), LoneThugGirl(55, 60, 40), BatThrower(55, 75, 40), BatThrower(55, 75, 40)),
    ];
}

public sealed class STG001_5_Hard() : StreetStage(number: 5, street: 3, id: "STG001_5_Hard")
{
    protected override EventBlock[] Waves =>
    [
        Wave(RoughThug(49, 30, 25), RoughThug(49, 30, 25), Dog(25, 40, 70)),
        Wave(RoughThug(49, 30, 25), Batter(43, 50, 40), BatThrower(43, 50, 40)),
        BossWave(TrainedThug(49, 15, 30), TrainedThug(49, 15, 30), YoungBadDog(25, 40, 70), MadameThug(200, 50, 40)),
    ];
}

public sealed class STG001_6_Hard() : StreetStage(number: 6, street: 3, id: "STG001_6_Hard")
{
    /// <summary>
    /// The last two waves differ only in the HP of the shield thugs, 90 and then 98.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldVeteran(90, 20, 20), BadDog(25, 50, 70), SeniorThugGirl(55, 50, 40)),
        Wave(ShieldVeteran(90, 20, 20), ShieldVeteran(90, 20, 20), SeniorThugGirl(55, 50, 40), SeniorThugGirl(55, 50, 40)),
        Wave(ShieldVeteran(98, 20, 20), ShieldVeteran(98, 20, 20), SeniorThugGirl(55, 50, 40), SeniorThugGirl(55, 50, 40)),
    ];
}

public sealed class STG001_7_Hard() : StreetStage(number: 7, street: 1, id: "STG001_7_Hard")
{
    /// <summary>
    /// KeepsAiming wraps only BigThug, so MadameThug takes no turns in aiming. The with adds an
    /// element and leaves the aim as it is.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(KeepsAiming(BigThug(180, 40, 1)) with { element = "WIND" }, MadameThug(140, -22, 40)),
    ];
}

public sealed class STG001_8_Hard() : StreetStage(number: 8, street: 2, id: "STG001_8_Hard")
{
    /// <summary>
    /// Follows STG001_8 with higher HP, but LoneBigThug stands where that stage has a
    /// BottleVeteran.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldVeteran(90, 12, 20), ShieldVeteran(90, 12, 20), BadDog(25, 12, 70), SeniorThugGirl(55, 38, 40)),
        Wave(ShieldVeteran(98, 25, 20), ShieldVeteran(98, 25, 20), BadDog(25, 25, 70), SeniorThugGirl(55, 38, 40)),
        BossWave(ShieldVeteran(98, 25, 20), TrainedThug(50, 30, 25), LoneBigThug(123, 40, 1), BossThug(172, -15, 15)),
    ];
}

public sealed class STG001_9_Hard() : StreetStage(number: 9, street: 3, id: "STG001_9_Hard")
{
    /// <summary>
    /// Plain and boss waves alternate. In each boss wave the last enemy keeps aiming, first
    /// MadameThug and then BossThug; the MadameThug of the last wave doesn't.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(ShieldVeteran(98, 38, 20), ShieldVeteran(98, 38, 20), BadDog(20, 38, 70), BottleVeteran(55, 62, 40)),
        BossWave(ShieldVeteran(98, 38, 20), ShieldVeteran(98, 38, 20), BottleVeteran(55, 62, 50), KeepsAiming(MadameThug(123, -15, 40))),
        Wave(ShieldVeteran(110, 38, 20), ShieldVeteran(110, 38, 20), BadDog(25, 38, 70), BigThug(196, 12, 1) with { element = "WIND" }),
        BossWave(ShieldVeteran(110, 12, 20), ShieldVeteran(110, 12, 20), MadameThug(123, -15, 40), KeepsAiming(BossThug(172, -15, 15))),
    ];
}

public sealed class STG001_5_P() : StreetStage(number: 5, street: 3, id: "STG001_5_P", name: "The Street 5(2.0)", index: 0)
{
    /// <summary>
    /// Every enemy has power 0 and an SP set by hand: 80 for BigThug, 120 for OldBossThug and 100
    /// for the others. The factories take no SP, so an enemy added here needs its own with.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(BadDog(16, 0, 80) with { SP = 100 }, ShieldVeteran(55, 0, 50) with { SP = 100 }, BottleVeteran(45, 0, 80) with { SP = 100 }),
        Wave(BottleVeteran(45, 0, 80) with { SP = 100 }, BottleVeteran(45, 0, 80) with { SP = 100 }, BigThug(160, 0, 1) with { SP = 80 }),
        Wave(
            ShieldVeteran(55, 0, 50) with { SP = 100 }, ShieldVeteran(55, 0, 50) with { SP = 100 }, BottleVeteran(45, 0, 80) with { SP = 100 },
            OldBossThug(250, 0, 25) with { SP = 120 }),
    ];
}
