/*
 * Supplies the monsters for the Legacy and Backup waves of the station. Most entries call a method
 * of RedGang with their own HP and speed and then override SP, protection or skills, so whatever
 * they don't override follows RedGang. The Red Thug Girl, the Razor Girls and the two big thugs
 * are built directly and are not affected by changes there.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>The red gang in the older waves: without elements, and always with full spirit.</summary>
public static class OldStationEnemies
{
    static readonly string[] RedSkills = ["SKI_ENE002_004_R", "SKI_ENE002_006_R", "SKI_ENE002_002_R"], RazorSkills = ["SKI_ENE003_001_R", "SKI_ENE003_002_R", "SKI_ENE003_005_R"];

    /// <summary>
    /// Derived from SlowDrone with only the speed raised from 60 to 80, so a new HP there applies
    /// to both.
    /// </summary>
    public static StageMonster Drone => SlowDrone with { speed = 80 };
    public static StageMonster SlowDrone => RedGang.Drone(32, 0, 60) with { SP = 100 };
    public static StageMonster RedThug => RedGang.RedThug(100, 0, 80) with { SP = 100, protection = 0 };
    public static StageMonster SlowRedThug => RedThug with { HP = 80, speed = 30 };
    public static StageMonster SteelThug => RedGang.SteelThug(90, 0, 80) with { SP = 100, protection = 0, skills = RedSkills };
    /// <summary>
    /// Keeps the protection of 50 and the skills from RedGang, while SteelThug above drops the one
    /// to 0 and replaces the other.
    /// </summary>
    public static StageMonster ArmoredThug => RedGang.SteelThug(60, 0, 10) with { SP = 100 };
    public static StageMonster WingedCommander => RedGang.WingedCommander(120, 0, 10) with { enemyAi = "", SP = 100, hasLastStand = true, skills = RedSkills };

    public static StageMonster RedThugGirl =>
        new("ENE003_R", "Red Thug Girl", "AI_ENE003_R_RedThugGirl", 140, 0, 50, "SKI_ENE003_001_R", "SKI_ENE003_004_R", "SKI_ENE003_002_R") { SP = 100 };
    public static StageMonster RazorGirl => new("ENE003_RZG_R", "Red Razor Girl", "AI_ENE003_R_RZG", 130, 0, 55, RazorSkills) { SP = 200 };
    public static StageMonster WildRazorGirl => new("ENE003_R_RZG", "Red Razor Girl", "", 130, 0, 55, RazorSkills) { SP = 200 };
    public static StageMonster Commando => RedGang.Commando(50, 0, 55) with { SP = 100, protection = 30 };
    public static StageMonster Lieutenant => RedGang.Lieutenant(240, 0, 45) with { SP = 100 };

    public static StageMonster HugeThug =>
        new("ENE004_R", "Red Big Thug.", "AI_ENE004_R_RedBigThug_FSOR", 400, 0, 25, "SKI_ENE004_001_R", "SKI_ENE004_002_R", "SKI_ENE004_003_R", "SKI_ENE004_004_R") { SP = 100, size = 2 };
    /// <summary>
    /// Shares its id and 400 HP with HugeThug, but has speed 1 instead of 25, and hasLastStand.
    /// </summary>
    public static StageMonster RedBigThug =>
        new("ENE004_R", "Red Big Thug", "AI_ENE004_R_RedBigThug_new", 400, 0, 1, "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R") { SP = 100, hasLastStand = true };

    /// <summary>
    /// Replaces the whole skin list, because the numbers in RedGang don't grow with the HP. Here
    /// 400 is half of 800, and 264 is 33 percent.
    /// </summary>
    public static StageMonster Machina(int speed) =>
        RedGang.YoungMachina(800, 0, speed) with { size = 4, SP = 100, resDebuf = 0, extraSkin = [new("ENE002_DEM_Ph_2", 400), new("ENE002_DEM_Ph_3", 264)] };
}
