/*
 * Holds the common base of each red gang member: id, name, AI, skills and usual protection.
 * Callers pass HP, power and speed, and StationEnemies and OldStationEnemies adjust the result
 * with a with expression for their own waves. A change here therefore reaches both lists, except
 * where they override the value. Each call returns a new monster, so such adjustments stay with
 * the caller.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>The red gang with its machines. It owns the station and also appears in events.</summary>
public static class RedGang
{
    public static StageMonster Drone(int HP, int power, int speed) =>
        new("ENE001_R_PatrolDrone", "Patrol Drone", "AI_ENE001_R_PatrolDrone", HP, power, speed, "SKI_ENE001_001_R", "SKI_ENE001_002_R");
    public static StageMonster PowerCharger(int HP, int power, int speed) => new("ENE001_PCG", "Power Charger", "", HP, power, speed, "SKI_ENE001_001_PCG");
    /// <summary>
    /// The station's RedThug keeps this protection of 20, while the older waves set it to 0.
    /// </summary>
    public static StageMonster RedThug(int HP, int power, int speed) =>
        new("ENE002_R", "Red Thug", "AI_ENE002_R_RedThug", HP, power, speed, "SKI_ENE002_002", "SKI_ENE002_006_R", "SKI_ENE002_001_R") { protection = 20 };
    /// <summary>
    /// The protection of 50 survives only in ArmoredThug of the older waves. The station lowers it
    /// to 25, and the older SteelThug to 0.
    /// </summary>
    public static StageMonster SteelThug(int HP, int power, int speed) =>
        new("ENE002_AugT_R", "Augmented Red Thug", "AI_ENE002_R_AugT", HP, power, speed, "SKI_ENE002_004_R", "SKI_ENE002_005_R", "SKI_ENE002_006_R") { protection = 50 };
    public static StageMonster ChainsawThug(int HP, int power, int speed) =>
        new("ENE002_RCST", "Chainsaw Thug", "AI_ENE002_R_Chainsaw", HP, power, speed, "SKI_ENE002_001_RCSM",
            "SKI_ENE002_002_RCSM", "SKI_ENE002_003_RCSM")
        { protection = 50 };
    /// <summary>
    /// Both station lists replace this AI with their own value, so changing it here does not alter
    /// their commanders.
    /// </summary>
    public static StageMonster WingedCommander(int HP, int power, int speed) =>
        new("ENE002_R_RWC", "Red Winged Commander", "AI_ENE002_RWC", HP, power, speed, "SKI_ENE002_001_RWC", "SKI_ENE002_002_RWC", "SKI_ENE002_003_RWC");
    /// <summary>
    /// RazorTwin keeps the protection of 10, but the station's RazorGirl clears it. The Razor Girls
    /// of the older waves don't use this method.
    /// </summary>
    public static StageMonster RazorGirl(int HP, int power, int speed) =>
        new("ENE003_RZG_R", "Red Razor Girl", "AI_ENE003_R_RZG_New", HP, power, speed, "SKI_ENE003_001_R_2", "SKI_ENE003_004_R", "SKI_ENE003_002_R") { protection = 10 };
    public static StageMonster Commando(int HP, int power, int speed) =>
        new("ENE003_R_RCMD", "Red Commando", "AI_ENE003_RCMD", HP, power, speed, "SKI_ENE003_001_RCMD", "SKI_ENE003_002_RCMD", "SKI_ENE003_003_RCMD") { protection = 20 };
    /// <summary>
    /// Sets no hasLastStand. Stages that want it add it to their own copy.
    /// </summary>
    public static StageMonster Lieutenant(int HP, int power, int speed) => new("ENE003_RedL_R", "Red Thug Lieutenant", "AI_ENE003_R_RedL", HP, power, speed,
        "SKI_ENE003_001_RedL", "SKI_ENE003_002_RedL", "SKI_ENE003_003_RedL", "SKI_ENE003_004_RedL");
    public static StageMonster RedBigThug(int HP, int power, int speed) => new("ENE004_R", "Red Big Thug", "AI_ENE004_R_RedBigThug_new", HP, power, speed,
        "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R", "SKI_ENE004_003_R", "SKI_ENE004_001_R_4")
    { hasLastStand = true };

    /// <summary>Loses his machine piece by piece as his HP falls.</summary>
    public static StageMonster Machina(int HP, int power, int speed) => new("ENE002_DEM", "David Machina", "AI_ENE002__R_DEM_CEO_2", HP, power, speed,
        "SKI_ENE002_001_DEM", "SKI_ENE002_002_DEM", "SKI_ENE002_003_DEM", "SKI_ENE002_004_DEM", "SKI_ENE002_005_DEM", "SKI_ENE002_006_DEM")
    { hasLastStand = true, resDebuf = 100, extraSkin = [new("ENE002_DEM_Ph_2", 400)] };
    /// <summary>
    /// The skin numbers are fixed and independent of the HP parameter. 300 and 198 are 50 and 33
    /// percent of 600, so a caller with other HP should pass its own list, as OldStationEnemies
    /// does for 800.
    /// </summary>
    public static StageMonster YoungMachina(int HP, int power, int speed) => new("ENE002_DEM", "David Machina", "AI_ENE002_R_DEM_Plue", HP, power, speed,
        "SKI_ENE002_001_DEM", "SKI_ENE002_002_DEM", "SKI_ENE002_003_DEM", "SKI_ENE002_004_DEM", "SKI_ENE002_005_DEM", "SKI_ENE002_006_DEM", "SKI_ENE002_007_DEM")
    { size = 2, hasLastStand = true, resDebuf = 90, extraSkin = [new("ENE002_DEM_Ph_2", 300), new("ENE002_DEM_Ph_3", 198)] };
}
