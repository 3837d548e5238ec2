using Dorvane.Rules.Stages;

namespace Dorvane.Client;

/// <summary>Something that new players don't see at once, so that no evening brings too much that is new.</summary>
/// <param name="Streets">How many streets of the story have to be won first.</param>
sealed record Novelty(int Streets)
{
    const int FirstStreet = 1, SecondStreet = 2, FirstEvening = 5, FirstDistrict = StagePlace.StagesBeforeHard;

    /// <summary>The window with the daily reward opens by itself.</summary>
    public static readonly Novelty DailyReward = new(FirstStreet);

    /// <summary>The fight calls louder than training and gear, which can wait.</summary>
    public static readonly Novelty QuietSteps = new(FirstStreet);

    /// <summary>The gym shows what all levels of a fighter bring.</summary>
    public static readonly Novelty LevelRoad = new(FirstStreet);

    /// <summary>The lobby counts what waits behind its buttons. Until then, only the next step calls.</summary>
    public static readonly Novelty Counts = new(SecondStreet);

    /// <summary>The club is called to have somebody new.</summary>
    public static readonly Novelty Recruits = new(SecondStreet);

    /// <summary>DV and RUBY are among the balances.</summary>
    public static readonly Novelty RareMoney = new(SecondStreet);

    /// <summary>The gym shows the goal of the whole team.</summary>
    public static readonly Novelty TeamGoal = new(SecondStreet);

    /// <summary>A part of a fighter's next level can be paid.</summary>
    public static readonly Novelty PartPayments = new(SecondStreet);

    /// <summary>Somebody else is advised in place of a member of the team.</summary>
    public static readonly Novelty TeamChanges = new(FirstEvening);

    /// <summary>Cores alone are a reason to ask what the next levels of a fighter shall bring.</summary>
    public static readonly Novelty LongTraining = new(FirstEvening);

    /// <summary>The gym leads to quests and shops that bring GRIT, not only to the next fight.</summary>
    public static readonly Novelty OtherGrit = new(FirstEvening);

    /// <summary>The gym shows the player's own level.</summary>
    public static readonly Novelty PlayerLevel = new(FirstEvening);

    /// <summary>The hard stages are open, and the event of the red gang. From then on, stars have prizes.</summary>
    public static readonly Novelty HardStages = new(FirstDistrict);

    /// <summary>The lobby says what waits in the other modes.</summary>
    public static readonly Novelty OtherModes = new(FirstDistrict);

    /// <summary>Boxes can wait and open faster, all that helps is put on at once, and nobody is told the rule of the stars any more.</summary>
    public static readonly Novelty Routine = new(FirstDistrict);

    public bool IsOpen(GameHost game) => game.Session.userStageIndex >= Streets;
}
