/*
 * Lists the enemies of the far districts as fixed entries, all built by the helper Enemy at the
 * bottom. Stages read them as properties and get a new monster each time, which they may vary with
 * a with expression. Enemies that fight alike name one of the shared skill sets, so editing a set
 * changes all its users.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>The enemies of the districts from the bar to the palace.</summary>
public static class FarEnemies
{
    // Sets of skills that several enemies share.
    static readonly string[]
        Bite = ["SKI_ENE001_001", "SKI_ENE001_002"],
        Streetwise = ["SKI_ENE003_001", "SKI_ENE003_002", "SKI_ENE003_006"],
        Heavy = ["SKI_ENE004_001", "SKI_ENE004_004"],
        Stubborn = ["SKI_ENE005_001", "SKI_ENE005_002"],
        Trained = ["SKI_ENE006_002", "SKI_ENE006_003"];

    public static StageMonster Dog => Enemy("ENE001", "Bad Dog", 16, 100, 80, Bite);
    public static StageMonster Shiba => Enemy("ENE008", "Bad Shiba", 16, 100, 80, Bite);
    public static StageMonster Alligator => Enemy("ENE014", "Giant Aligator", 40, 100, 60, Bite);
    public static StageMonster ThugGirl => Enemy("ENE003", "Thug Girl", 16, 100, 80, Bite);
    public static StageMonster Thug => Enemy("ENE002", "Thug", 40, 100, 80, "SKI_ENE002_001", "SKI_ENE002_002", "SKI_ENE002_006");
    /// <summary>
    /// Enemy has no parameter for hasLastStand, so it is set on the result.
    /// </summary>
    public static StageMonster BigThug => Enemy("ENE004", "Big Thug", 180, 80, 1, Heavy) with { hasLastStand = true };
    public static StageMonster ArmorGuy => Enemy("ENE007", "Armor Guy", 90, 100, 50, Heavy);
    public static StageMonster YakuzaMan => Enemy("ENE009", "Yakuza Man", 160, 80, 1, Heavy);
    public static StageMonster YakuzaGirl => Enemy("ENE010", "Yakuza Girl", 45, 200, 86, Streetwise);
    public static StageMonster Killer => Enemy("ENE013", "Killer", 45, 200, 86, Streetwise);
    public static StageMonster BadCop => Enemy("ENE011", "Bad Cop", 45, 200, 86, Streetwise);
    /// <summary>
    /// Has the same id and name as BadCop, so neither tells the two apart. This one has 160 HP and
    /// speed 1 instead of 45 and 86.
    /// </summary>
    public static StageMonster FatCop => Enemy("ENE011", "Bad Cop", 160, 100, 1, Streetwise);
    public static StageMonster Trainee => Enemy("ENE005", "Trainee Gangster", 40, 100, 60, Stubborn);
    public static StageMonster Senior => Enemy("ENE006", "Senior Gangster", 120, 100, 65, Trained);
    public static StageMonster Homeless => Enemy("ENE012", "Dirty Homeless", 40, 100, 60, Stubborn);
    public static StageMonster Jester => Enemy("ENE015", "Jester", 120, 100, 65, Trained);

    /// <summary>
    /// Mind the order of the numbers: SP comes before speed, so Dog with 16, 100, 80 has 16 HP, 100
    /// SP and speed 80.
    /// </summary>
    static StageMonster Enemy(string id, string name, int HP, int SP, int speed, params string[] skills) => new(id, name, "", HP, 0, speed, skills) { SP = SP };
}
