/*
 * Makes the enemies that the event stages line up beside those of the story. Some are copies of
 * street enemies with the element taken away, others are built here from scratch. The strangers go
 * through one private helper, which fixes their HP, power and protection, so a caller chooses only
 * the speed and the greeting.
 */
using static Dorvane.Rules.Stages.Story.StreetEnemies;

namespace Dorvane.Rules.Stages.Events;

/// <summary>Enemies that only appear in events, among them strangers who do one thing and leave.</summary>
public static class EventEnemies
{
    // Enemies from the story, without an element

    public static StageMonster Madame(int HP, int power, int speed) => MadameThug(HP, power, speed) with { element = "" };
    public static StageMonster Boss(int HP, int power, int speed) => BossThug(HP, power, speed) with { element = "" };

    /// <summary>
    /// Built from scratch, so changes to the thugs in StreetEnemies don't reach it.
    /// </summary>
    public static StageMonster SteadyThug(int HP, int power, int speed) => new("ENE002", "Thug", "", HP, power, speed, "SKI_ENE002_001", "SKI_ENE002_002");

    public static StageMonster SavageDog(int HP, int power, int speed) =>
        new("ENE001S", "Savage Dog", "AI_ENE001_SavageDog", HP, power, speed, "SKI_ENE001_001_SP", "SKI_ENE001_002_SP", "SKI_ENE001_003_SP") { hasLastStand = true };

    /// <summary>
    /// The protection of 50 is a default that line-ups can lower: STGHell_1 sets it to 20 for some
    /// of these girls and keeps it for others.
    /// </summary>
    public static StageMonster SwiftGirl(int HP, int power, int speed) => new("ENE003_BurglarThugGirl", "Swift Thug Girl", "AI_ENE003_BurglarThugGirl", HP, power, speed,
        "SKI_ENE003_001_Bur", "SKI_ENE003_002_Bur", "SKI_ENE003_003_Bur", "SKI_ENE003_004_Bur")
    { protection = 50 };
    public static StageMonster MmaGirl(int HP, int power, int speed) =>
        new("ENE003_MMA", "MMA Thug Girl", "AI_ENE003_MMA", HP, power, speed, "SKI_ENE003_001_MMA", "SKI_ENE003_002_MMA", "SKI_ENE003_003_MMA") { protection = 20 };

    // Strangers: each says something, does one thing to all fighters, and leaves.

    public static StageMonster Cop(int speed, string greeting) => Stranger("ENE404_Temp_BadCop", "Joe the righteous Cop", speed, greeting, "SKI_ENE011_001_SP");
    /// <summary>
    /// The first number is the speed, not the HP as in the factories above.
    /// </summary>
    public static StageMonster Rider(int speed, string greeting) => Stranger("ENE012", "Rowdy the Rider", speed, greeting, "SKI_ENE011_002_SP");
    public static StageMonster Dealer(int speed, string greeting) => Stranger("ENE404_Killer", "Mr. L", speed, greeting, "SKI_ENE011_003_SP");

    /// <summary>
    /// Line-ups pass a speed of 500 or 999, against at most 90 for the arena's fighters.
    /// </summary>
    static StageMonster Stranger(string id, string name, int speed, string greeting, string skill) =>
        new(id, name, "", 200, 0, speed, skill) { protection = 50, greetingMessage = greeting };
}
