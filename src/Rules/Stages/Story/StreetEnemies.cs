/*
 * Builds the enemies of the street stages: each method fixes id, name, AI id and skill list, and
 * some also preset hasLastStand or element. Several methods share an id and a name and differ only
 * in AI and skills, so the id doesn't reveal which method made an enemy. They hold no state and
 * don't call each other; a stage calls one and may adjust the result using with. HP, power and
 * speed are all int, so swapped arguments still compile. A change to a skill list reaches the
 * normal and the hard streets that use it.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>The enemies of the first zone. Their stage sets HP, power and speed.</summary>
public static class StreetEnemies
{
    // Dogs

    public static StageMonster Stray(int HP, int power, int speed) => new("ENE001", "Bad Dog", "", HP, power, speed, "SKI_ENE001_002_SP");
    /// <summary>
    /// Differs from Stray only in its skill, which lacks the _SP ending. The tutorial and
    /// STG001_4_Hard use Stray, so a change to one doesn't reach the stages of the other.
    /// </summary>
    public static StageMonster Dog(int HP, int power, int speed) => new("ENE001", "Bad Dog", "", HP, power, speed, "SKI_ENE001_002");
    public static StageMonster BadDog(int HP, int power, int speed) =>
        new("ENE001", "Bad Dog", "AI_ENE001_BadDog", HP, power, speed, "SKI_ENE001_001", "SKI_ENE001_002", "SKI_ENE001_003", "SKI_ENE001_004");
    /// <summary>
    /// The AI of BadDog with only the first two of its four skills.
    /// </summary>
    public static StageMonster YoungBadDog(int HP, int power, int speed) =>
        new("ENE001", "Bad Dog", "AI_ENE001_BadDog", HP, power, speed, "SKI_ENE001_001", "SKI_ENE001_002");

    // Thugs

    public static StageMonster LoneThug(int HP, int power, int speed) => new("ENE002", "Thug", "", HP, power, speed, "SKI_ENE002_001");
    /// <summary>
    /// The plain thugs build on each other: LoneThug has 001, this one 001 to 003, and TrainedThug
    /// adds 006 under the same AI id.
    /// </summary>
    public static StageMonster Thug(int HP, int power, int speed) =>
        new("ENE002", "Thug", "AI_ENE002_Thug", HP, power, speed, "SKI_ENE002_001", "SKI_ENE002_002", "SKI_ENE002_003");
    public static StageMonster TrainedThug(int HP, int power, int speed) =>
        new("ENE002", "Thug", "AI_ENE002_Thug", HP, power, speed, "SKI_ENE002_001", "SKI_ENE002_002", "SKI_ENE002_003", "SKI_ENE002_006");
    /// <summary>
    /// Its list starts with 006 and has no 001. WIND is preset, so stages needn't add it, though a
    /// with can still replace it.
    /// </summary>
    public static StageMonster BossThug(int HP, int power, int speed) => new("ENE002_BossT", "Boss Thug", "AI_ENE002_ThugBoss_Reworked", HP, power, speed,
        "SKI_ENE002_006_BossT", "SKI_ENE002_002_BossT", "SKI_ENE002_003_BossT", "SKI_ENE002_004_BossT", "SKI_ENE002_005_BossT")
    { hasLastStand = true, element = "WIND" };
    public static StageMonster ShieldThug(int HP, int power, int speed) =>
        new("ENE002_Shield", "Shield Thug", "AI_ENE002_Shield", HP, power, speed, "SKI_ENE002_003_SH", "SKI_ENE002_006");
    /// <summary>
    /// Puts two skills of the plain thug before the two of ShieldThug. 003 and 003_SH are different
    /// ids, not a repetition.
    /// </summary>
    public static StageMonster ShieldVeteran(int HP, int power, int speed) =>
        new("ENE002_Shield", "Shield Thug", "AI_ENE002_Shield", HP, power, speed, "SKI_ENE002_001", "SKI_ENE002_003", "SKI_ENE002_003_SH", "SKI_ENE002_006");
    /// <summary>
    /// Lists 002 before 001, the reverse of Thug, and has neither 003 nor an AI id.
    /// </summary>
    public static StageMonster RoughThug(int HP, int power, int speed) => new("ENE002", "Thug", "", HP, power, speed, "SKI_ENE002_002", "SKI_ENE002_001");
    public static StageMonster ShovingThug(int HP, int power, int speed) => new("ENE002", "Thug", "", HP, power, speed, "SKI_ENE002_002");
    /// <summary>
    /// Unlike BossThug it has 001 to 006 in order, another AI id and no element. STG001_5_P relies
    /// on this variant, so the two can't be merged without changing that fight.
    /// </summary>
    public static StageMonster OldBossThug(int HP, int power, int speed) => new("ENE002_BossT", "Boss Thug", "AI_ENE002_ThugBoss", HP, power, speed,
        "SKI_ENE002_001_BossT", "SKI_ENE002_002_BossT", "SKI_ENE002_003_BossT", "SKI_ENE002_004_BossT", "SKI_ENE002_005_BossT", "SKI_ENE002_006_BossT")
    { hasLastStand = true };

    // Thug girls

    public static StageMonster ThugGirl(int HP, int power, int speed) =>
        new("ENE003", "Thug Girl", "AI_ENE003_ThugGirl", HP, power, speed, "SKI_ENE003_001", "SKI_ENE003_002", "SKI_ENE003_006");
    /// <summary>
    /// The skills of ThugGirl with 003 inserted before 006.
    /// </summary>
    public static StageMonster SeniorThugGirl(int HP, int power, int speed) =>
        new("ENE003", "Thug Girl", "AI_ENE003_ThugGirl", HP, power, speed, "SKI_ENE003_001", "SKI_ENE003_002", "SKI_ENE003_003", "SKI_ENE003_006");
    public static StageMonster BottleGirl(int HP, int power, int speed) =>
        new("ENE003_Bottle", "Bottle Thug Girl", "AI_ENE003_BottleThugGirl", HP, power, speed, "SKI_ENE003_004", "SKI_ENE003_002", "SKI_ENE003_005");
    /// <summary>
    /// Has the same AI id and the same three skills as BottleGirl. Only the order differs, 002
    /// before 004, so sorting the list would make the two identical.
    /// </summary>
    public static StageMonster BottleNurse(int HP, int power, int speed) =>
        new("ENE003_Bottle", "Bottle Thug Girl", "AI_ENE003_BottleThugGirl", HP, power, speed, "SKI_ENE003_002", "SKI_ENE003_004", "SKI_ENE003_005");
    /// <summary>
    /// The only bottle girl here with the AI id that ends in 2, and the only one without 002.
    /// </summary>
    public static StageMonster BottleThrower(int HP, int power, int speed) =>
        new("ENE003_Bottle", "Bottle Thug Girl", "AI_ENE003_BottleThugGirl2", HP, power, speed, "SKI_ENE003_004", "SKI_ENE003_005");
    /// <summary>
    /// Has 001 and 003 in place of 004, and 002 at the end.
    /// </summary>
    public static StageMonster BottleVeteran(int HP, int power, int speed) => new("ENE003_Bottle", "Bottle Thug Girl", "AI_ENE003_BottleThugGirl", HP, power, speed,
        "SKI_ENE003_001", "SKI_ENE003_003", "SKI_ENE003_005", "SKI_ENE003_002");
    public static StageMonster MadameThug(int HP, int power, int speed) => new("ENE003_Madam", "Madame Thug", "AI_ENE003_MadamThug_Plue", HP, power, speed,
        "SKI_ENE003_001_Boss", "SKI_ENE003_002_Boss", "SKI_ENE003_003_Boss", "SKI_ENE003_004_Boss")
    { hasLastStand = true, element = "WIND" };
    public static StageMonster BatThrower(int HP, int power, int speed) => new("ENE003", "Thug Girl", "AI_ENE003_ThugGirlThrow", HP, power, speed, "SKI_ENE003_006");
    /// <summary>
    /// Slugger and Batter differ only in their first skill, 006_SP against 006.
    /// </summary>
    public static StageMonster Slugger(int HP, int power, int speed) => new("ENE003", "Thug Girl", "", HP, power, speed, "SKI_ENE003_006_SP", "SKI_ENE003_001");
    public static StageMonster LoneThugGirl(int HP, int power, int speed) => new("ENE003", "Thug Girl", "", HP, power, speed, "SKI_ENE003_001");
    public static StageMonster Batter(int HP, int power, int speed) => new("ENE003", "Thug Girl", "", HP, power, speed, "SKI_ENE003_006", "SKI_ENE003_001");

    // Big thugs

    public static StageMonster SlowBigThug(int HP, int power, int speed) =>
        new("ENE004", "Big Thug", "AI_ENE004_BigThug_Easy", HP, power, speed, "SKI_ENE004_006", "SKI_ENE004_001") { hasLastStand = true, element = "WIND" };
    /// <summary>
    /// Presets no element, unlike SlowBigThug. Stages that want WIND add it with a with, and
    /// STG001_5_P leaves it out.
    /// </summary>
    public static StageMonster BigThug(int HP, int power, int speed) => new("ENE004", "Big Thug", "AI_ENE004_BigThug", HP, power, speed,
        "SKI_ENE004_001", "SKI_ENE004_003", "SKI_ENE004_004", "SKI_ENE004_006")
    { hasLastStand = true };
    /// <summary>
    /// The two skills of SlowBigThug in the same order, but without AI id and element.
    /// STG001_3_Hard adds WIND, STG001_8_Hard doesn't.
    /// </summary>
    public static StageMonster LoneBigThug(int HP, int power, int speed) =>
        new("ENE004", "Big Thug", "", HP, power, speed, "SKI_ENE004_006", "SKI_ENE004_001") { hasLastStand = true };
}
