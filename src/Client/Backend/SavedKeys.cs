using Dorvane.Rules.Records;

namespace DV;

/// <summary>Keys of saved settings that are used in more than one place.</summary>
static class SavedKeys
{
    /// <summary>1 once the tutorial is completed.</summary>
    public const string TutorialCompleted = "IS_TUTORIAL_COMPLETED";

    // The last battle that was chosen.
    public const string Mode = "mode", Stage = "stage", StageName = "AreaName", StageDifficulty = "STAGE_DIFFICULTY";
    public const string AreaName = "_AreaName", Background = "background";

    /// <summary>The stage last chosen on the map or after a victory, where the map opens again.</summary>
    public static string StoryStage(IGameSession session) => session.getUserId() + "_STORY_STAGE";

    /// <summary>The last difficulty on the map, 1 or 2.</summary>
    public static string StoryDifficulty(IGameSession session) => session.getUserId() + "_STORY_DIFFICULTY";

    /// <summary>The duration of the last battle.</summary>
    public const string TimeRecordHour = "TimeRecordHour", TimeRecordMinute = "TimeRecordMinute", TimeRecordSecond = "TimeRecordSecond";

    /// <summary>The sort order of fighters and items.</summary>
    public const string OrderBy = "orderByIndex";

    /// <summary>When the player last left a live battle early.</summary>
    public const string PlayerAfkTime = "PLAYER_AFK_TIME";

    /// <summary>The id of the owned item with which the forge opens.</summary>
    public const string UpgradeEquipment = "Upgrade Equipment RID";

    /// <summary>The id of the material for which the forge opens.</summary>
    public const string CraftMaterial = "CraftMaterial";

    /// <summary>The stage with which the leaderboards open, which is the last one viewed.</summary>
    public const string LeaderboardStage = "LEADERBOARD_STAGE_ID";

    /// <summary>The page of the arena's log: 0 the leaderboard, 1 the player's battles.</summary>
    public const string LogPanel = "LogPanel";

    /// <summary>The number of observers in the room that the player enters.</summary>
    public const string ObserversTotal = "OBSERVERS_TOTAL";

    /// <summary>The last way of signing in.</summary>
    public const string TokenProvider = "TOKEN_PROVIDER";

    /// <summary>The rarity of the newest recruit, from 1 to 5.</summary>
    public const string NewFighter = "newFighter";

    /// <summary>The name of the fight that has begun and hasn't ended.</summary>
    public static string OpenFight(IGameSession session) => session.getUserId() + "_OPEN_FIGHT";

    /// <summary>The player's name for each way of signing in, for a greeting before the server is asked.</summary>
    public static string PlayerName(TokenProvider.Provider provider) => $"PLAYER_NAME_{provider}";

    /// <summary>"TRUE" while automatic fighting is on.</summary>
    public static string AutoBattler(IGameSession session) => session.getUserId() + "IS_AUTO_BATTLER";

    /// <summary>The id of the fighter who has joined for a victory and whom the player hasn't met beside the team yet.</summary>
    public static string Unmet(IGameSession session) => session.getUserId() + "_UNMET";

    /// <summary>What the player's fighters have done since their first fight.</summary>
    public static string Chronicle(IGameSession session) => session.getUserId() + "_CHRONICLE";

    /// <summary>1 once the player has been told what cards are.</summary>
    public static string CardsExplained(IGameSession session) => session.getUserId() + "_CARDS_EXPLAINED";

    /// <summary>1 once the player's team has made a team combination in a stage.</summary>
    public static string CombinationMade(IGameSession session) => session.getUserId() + "_COMBINATION_MADE";

    /// <summary>1 once the player has been told that a full spirit burns out.</summary>
    public static string FullSpiritExplained(IGameSession session) => session.getUserId() + "_FULL_SPIRIT_EXPLAINED";

    /// <summary>1 once the player has been told what helps against a coming stun.</summary>
    public static string StunExplained(IGameSession session) => session.getUserId() + "_STUN_EXPLAINED";

    /// <summary>1 once the player knows automatic play.</summary>
    public static string AutoExplained(IGameSession session) => session.getUserId() + "_AUTO_EXPLAINED";

    /// <summary>1 once the player knows what to do about an enemy who is best beaten last.</summary>
    public static string LastExplained(IGameSession session) => session.getUserId() + "_LAST_EXPLAINED";

    /// <summary>1 once the player knows what to do about an enemy who keeps calling others.</summary>
    public static string CallerExplained(IGameSession session) => session.getUserId() + "_CALLER_EXPLAINED";

    /// <summary>When the player last agreed to pay for levels without being asked again that day.</summary>
    public static string LevelPaid(IGameSession session) => session.getUserId() + "_LEVEL_PAID";

    /// <summary>The level that the whole team is trained for.</summary>
    public static string TeamGoal(IGameSession session) => session.getUserId() + "_TEAM_GOAL";

    /// <summary>1 once a legend of each class has been celebrated, 2 once everything has been won.</summary>
    public static string LegendsFeast(IGameSession session) => session.getUserId() + "_LEGENDS_FEAST";

    /// <summary>The ids and levels of all fighters when the player last decided who of them fights.</summary>
    public static string KnownClub(IGameSession session) => session.getUserId() + "_KNOWN_CLUB";

    /// <summary>The ids of the fighters whom the player has trained, armed or brought into the team last.</summary>
    public static string LastRaised(IGameSession session) => session.getUserId() + "_LAST_RAISED";

    /// <summary>The id of the thing that the player has put on a fighter in this slot.</summary>
    public static string OwnChoice(IGameSession session, int fighter, int slot) => $"{session.getUserId()}_OWN_CHOICE_{fighter}_{slot}";

    /// <summary>The most waves beaten on a stage that the player hasn't won yet.</summary>
    public static string MostWaves(IGameSession session, string stageId) => $"{session.getUserId()}_MOST_WAVES_{stageId}";

    /// <summary>Why the last victory on a stage has brought only two stars, in words.</summary>
    public static string MissedStar(IGameSession session, string stageId) => $"{session.getUserId()}_MISSED_STAR_{stageId}";

    /// <summary>How many of ten fights the team would have won by itself when the player last tried a stage.</summary>
    public static string LastOdds(IGameSession session, string stageId) => $"{session.getUserId()}_LAST_ODDS_{stageId}";

    /// <summary>The team that has lost a stage, and what it had.</summary>
    public static string LostWith(IGameSession session, string stageId) => $"{session.getUserId()}_LOST_WITH_{stageId}";

    public static string StageResultRate(IGameSession session, string stageId) => session.getUserId() + "_STAGE_RESULT_RATE" + stageId;
}
