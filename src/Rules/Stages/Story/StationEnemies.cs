/*
 * Supplies the monsters for the station fights on the map. Most entries take a base from RedGang,
 * give it HP, power and speed, and override the element and often the protection. The Red Thug
 * Girl, the big thugs and both versions of Machina are built here directly, so edits to their
 * namesakes in RedGang don't reach them. Every use creates a new monster, which a stage may alter
 * further.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>The red gang in the station.</summary>
public static class StationEnemies
{
    const string Electric = "ELECTRIC";

    public static StageMonster Drone => RedGang.Drone(36, 0, 60) with { element = Electric };
    public static StageMonster CalledDrone => RedGang.Drone(24, 0, 60) with { element = Electric };
    public static StageMonster RedThug => RedGang.RedThug(60, 0, 30) with { element = Electric };
    /// <summary>
    /// Halves the protection of 50 that RedGang gives.
    /// </summary>
    public static StageMonster SteelThug => RedGang.SteelThug(60, 0, 10) with { element = Electric, protection = 25 };
    public static StageMonster ChainsawThug => RedGang.ChainsawThug(70, 0, 35) with { monsterName = "Red Chainsaw Thug", element = Electric, protection = 10 };
    public static StageMonster WingedCommander => RedGang.WingedCommander(100, 0, 130) with { enemyAi = "AI_ENE002_RWC_Switch", element = Electric };

    public static StageMonster RazorGirl => RedGang.RazorGirl(50, 20, 50) with { element = Electric, protection = 0 };
    /// <summary>
    /// Does not override protection, so the twin keeps 10 from RedGang, while RazorGirl above has
    /// 0.
    /// </summary>
    public static StageMonster RazorTwin => RedGang.RazorGirl(70, 20, 50) with { element = Electric, hasLastStand = true, resDebuf = 30 };
    public static StageMonster RedThugGirl =>
        new("ENE003_R", "Red Thug Girl", "AI_ENE003_R_RedThugGirl", 100, 0, 50, "SKI_ENE003_006_R", "SKI_ENE003_007_R", "SKI_ENE003_008_R") { element = Electric };
    /// <summary>
    /// Uses FIRE where the rest of the gang here has ELECTRIC or no element set.
    /// </summary>
    public static StageMonster Commando => RedGang.Commando(55, 0, 100) with { enemyAi = "AI_ENE003_RCMD_Marked", element = "FIRE", protection = 0 };
    /// <summary>
    /// Built from Commando, so it follows changes there and also has 55 HP, speed 100 and FIRE.
    /// </summary>
    public static StageMonster CommandoTwin => Commando with { hasLastStand = true, resDebuf = 40 };

    public static StageMonster RedBigThug(int HP) =>
        new("ENE004_R", "Red Big Thug", "AI_ENE004_R_RedBigThug_new", HP, 0, 5, "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R", "SKI_ENE004_003_R") { hasLastStand = true };
    /// <summary>
    /// The only enemy here with negative power, -20. It marks itself as boss with two turns, so
    /// stages need not add that.
    /// </summary>
    public static StageMonster OverloadedBigThug(int HP, int speed) => new("ENE004_R_OV", "Overloaded Red Big Thug", "AI_ENE004_R_RedBigThug_overload", HP, -20, speed,
        "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R", "SKI_ENE004_003_R", "SKI_ENE004_005_R")
    { size = 2, hasLastStand = true, resDebuf = 20, totalTurn = 2, isBoss = true };

    public static StageMonster Machina => DavidMachina(200, "AI_ENE002__R_DEM_MiniCharge");
    /// <summary>
    /// The skin numbers are 60 and 30 percent of 240 HP: 144 and 72. They are written out, so they
    /// must be changed along with the HP. Machina above sets no skins.
    /// </summary>
    public static StageMonster ChargedMachina => DavidMachina(240, "AI_ENE002__R_DEM_Charge") with { extraSkin = [new("ENE002_DEM_Ph_2", 144), new("ENE002_DEM_Ph_3", 72)] };

    static StageMonster DavidMachina(int HP, string enemyAi) => new("ENE002_DEM", "David Machina", enemyAi, HP, 0, 99,
        "SKI_ENE002_001_DEM", "SKI_ENE002_002_DEM", "SKI_ENE002_004_DEM", "SKI_ENE002_005_DEM", "SKI_ENE002_006_DEM", "SKI_ENE002_007_DEM")
    { size = 2, hasLastStand = true, element = Electric, protection = 10, resDebuf = 30, totalTurn = 2, isBoss = true };
}
