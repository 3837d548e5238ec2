namespace Dorvane.Server.Players;

/// <summary>How experience turns into levels. The first number of a level is the experience at which it begins.</summary>
static class Growth
{
    // A fighter's level also needs a choice for its core, so experience alone never raises it.
    static readonly int[] FighterLevels = [0, 40, 120, 240, 420, Rules.Records.Fighter.MostExperience];

    /// <summary>The experience that a new fighter needs for its first trained skill.</summary>
    public static int FirstSkill => FighterLevels[2];

    public static (int Level, int Base, int Next) Player(int exp)
    {
        var level = 1;
        while (level < Rules.Records.UserStatus.HighestLevel && exp >= Start(level + 1)) level++;
        return (level, Start(level), Start(level + 1));
    }

    /// <summary>Each level takes 20 more than the one before, beginning with 60.</summary>
    static int Start(int level) => (level - 1) * (60 + (level - 2) * 10);

    public static (int Base, int Next) Fighter(int level)
    {
        var at = Math.Clamp(level, 1, FighterLevels.Length - 1);
        return (FighterLevels[at - 1], FighterLevels[at]);
    }
}
