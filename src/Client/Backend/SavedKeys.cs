using Dorvane.Rules.Records;

namespace DV;

/// <summary>Saved settings that more than one place reads.</summary>
static class SavedKeys
{
    /// <summary>1 once the first lesson is over.</summary>
    public const string TutorialCompleted = "IS_TUTORIAL_COMPLETED";

    /// <summary>Where the next battle's fighters come from: 1 the server, 2 the workshop's sandbox.</summary>
    public const string DataFrom = "datafrom";

    // The battle that was chosen last.
    public const string Mode = "mode", Stage = "stage", StageName = "AreaName", StageDifficulty = "STAGE_DIFFICULTY";
    public const string AreaName = "_AreaName", AreaId = "areaID", Background = "background";

    /// <summary>The stage that was chosen last on the map, or after a victory: the map opens there.</summary>
    public static string StoryStage(IGameSession session) => session.getUserId() + "_STORY_STAGE";

    /// <summary>1 or 2: the difficulty that the map was left with.</summary>
    public static string StoryDifficulty(IGameSession session) => session.getUserId() + "_STORY_DIFFICULTY";

    /// <summary>How long the last battle took.</summary>
    public const string TimeRecordHour = "TimeRecordHour", TimeRecordMinute = "TimeRecordMinute", TimeRecordSecond = "TimeRecordSecond";

    /// <summary>The order in which fighters and the things of the bag are listed. The bag had one of its own before.</summary>
    public const string OrderBy = "orderByIndex", FormerBagOrder = "bagOrderByIndex";

    /// <summary>When the player last walked out of a live battle early.</summary>
    public const string PlayerAfkTime = "PLAYER_AFK_TIME";

    /// <summary>The number of the thing from the bag that the forge opens with.</summary>
    public const string UpgradeEquipment = "Upgrade Equipment RID";

    /// <summary>The stage that was looked at last: the boards open there.</summary>
    public const string LeaderboardStage = "LEADERBOARD_STAGE_ID";

    /// <summary>What the arena's log shows: 0 the board, 1 the player's battles.</summary>
    public const string LogPanel = "LogPanel";

    /// <summary>How many watch the room that the player enters.</summary>
    public const string ObserversTotal = "OBSERVERS_TOTAL";

    /// <summary>The way of signing in that was used last.</summary>
    public const string TokenProvider = "TOKEN_PROVIDER";

    /// <summary>The rarity of the fighter that has just been recruited, 1 to 5.</summary>
    public const string NewFighter = "newFighter";

    /// <summary>Who plays with a way of signing in, for greeting the player before the server is asked.</summary>
    public static string PlayerName(TokenProvider.Provider provider) => $"PLAYER_NAME_{provider}";

    /// <summary>"TRUE" while the player lets the team fight on its own.</summary>
    public static string AutoBattler(IGameSession session) => session.getUserId() + "IS_AUTO_BATTLER";

    /// <summary>1 once the player has been told what a last stand is.</summary>
    public static string LastStandExplained(IGameSession session) => session.getUserId() + "_LAST_STAND_EXPLAINED";

    /// <summary>1 once the player has been told that a full spirit burns out.</summary>
    public static string FullSpiritExplained(IGameSession session) => session.getUserId() + "_FULL_SPIRIT_EXPLAINED";

    /// <summary>What one of the player's fighters was like in its last battle.</summary>
    public static string FormerSelf(IGameSession session, Fighter fighter) => $"{session.getUserId()}_FORMER_SELF_{fighter.fighter_id}";

    public static string StageResultRate(IGameSession session, string stageId) => session.getUserId() + "_STAGE_RESULT_RATE" + stageId;
}
