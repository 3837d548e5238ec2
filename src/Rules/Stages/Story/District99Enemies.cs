/*
 * Builds the monsters that the concert stages put into their waves. Ordinary enemies are methods
 * that take the HP, since it differs from stage to stage, while Boom Box and the four stars are
 * properties with fixed values. Both return a new monster on each use, so a stage can alter one
 * with a with expression and leave the rest alone. GuestsOfWilliam starts from the same star
 * entries and passes them through AsGuest, so a change to a star also reaches its guest version
 * unless AsGuest overrides that value.
 */
namespace Dorvane.Rules.Stages.Story;

/// <summary>Visitors, staff and stars of the concert in District 99.</summary>
public static class District99Enemies
{
    const string Fire = "FIRE", Electric = "ELECTRIC";

    public static StageMonster BoomBox => new("ENE001_BB", "Boom Box", "AI_ENE001_BB", 40, 0, 200, "SKI_ENE001_001_BB", "SKI_ENE001_002_BB") { element = Electric };
    /// <summary>
    /// The speed is optional because some stages want two Emo Boys that differ in it.
    /// </summary>
    public static StageMonster EmoBoy(int HP, int speed = 35) => new("ENE005", "Emo Boy", "AI_ENE005_EmoBoy", HP, 0, speed, "SKI_ENE005_001", "SKI_ENE005_002") { element = Fire };
    public static StageMonster EmoGirl(int HP, int speed = 60) =>
        new("ENE005_G", "Emo Girl", "AI_ENE005_EmoGirl", HP, 0, speed, "SKI_ENE005_001_G", "SKI_ENE005_002_G") { element = Electric };
    public static StageMonster SecurityCrew(int HP) => new("ENE006", "Security Crew", "AI_ENE006", HP, 0, 30, "SKI_ENE006_003", "SKI_ENE006_002") { element = Fire };
    public static StageMonster StageHand(int HP) => new("ENE006_G", "Stage Hand", "AI_ENE006_G", HP, 0, 60, "SKI_ENE006_003_G", "SKI_ENE006_002_G") { element = Electric };
    public static StageMonster PunkBoy(int HP) => new("ENE007", "Punk Boy", "AI_ENE007", HP, 0, 40, "SKI_ENE007_001", "SKI_ENE007_002") { element = Fire };
    public static StageMonster PunkGirl(int HP) => new("ENE007_G", "Punk Girl", "AI_ENE007_G", HP, 0, 20, "SKI_ENE007_001_G", "SKI_ENE007_002_G") { element = Fire };

    /// <summary>
    /// AsGuest resets the SP of 100 to 0 but does not touch hasLastStand or the element, so the
    /// guest keeps both. Her HP becomes 250 / 2 = 125.
    /// </summary>
    public static StageMonster Angelica => new("ENE008", "Angelica Glowstar", "AI_ENE008", 250, 0, 200, "SKI_ENE008_001", "SKI_ENE008_002", "SKI_ENE008_003", "SKI_ENE008_004")
    { SP = 100, hasLastStand = true, element = Electric };
    public static StageMonster White => new("ENE009", "White", "AI_ENE009", 160, 0, 999, "SKI_ENE009_001", "SKI_ENE009_002", "SKI_ENE009_003", "SKI_ENE009_004", "SKI_ENE009_005")
    { hasLastStand = true, resDebuf = 50, element = Electric };
    /// <summary>
    /// The first two skills are the same ids that White uses, so a change to those skills affects
    /// both.
    /// </summary>
    public static StageMonster Black => new("ENE010", "Black", "AI_ENE010", 160, 0, 888, "SKI_ENE009_001", "SKI_ENE009_002", "SKI_ENE010_001", "SKI_ENE010_002")
    { hasLastStand = true, resDebuf = 50, element = Fire };
    public static StageMonster William => new("ENE011", "William Devilhorn", "AI_ENE011", 400, 0, 200,
        "SKI_ENE011_001", "SKI_ENE011_002", "SKI_ENE011_003", "SKI_ENE011_004", "SKI_ENE011_005", "SKI_ENE011_006", "SKI_ENE011_007")
    { hasLastStand = true, element = Fire };

    /// <summary>The stars that William calls when his own people have failed him.</summary>
    public static List<StageMonster> GuestsOfWilliam =>
        [AsGuest(White, 65, "SKI_ENE009_003"), AsGuest(Black, 40, "SKI_ENE010_002"), AsGuest(Angelica, 200, "SKI_ENE008_002", "SKI_ENE008_003")];

    /// <summary>A star who joins another one's show: half the HP, and random skills instead of a script.</summary>
    static StageMonster AsGuest(StageMonster star, int speed, params string[] skills) => star with { enemyAi = "", HP = star.HP / 2, speed = speed, SP = 0, resDebuf = 0, skills = skills };
}
