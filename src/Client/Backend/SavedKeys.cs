using Dorvane.Rules.Records;

namespace DV;

/// <summary>Saved settings that more than one place reads.</summary>
static class SavedKeys
{
    /// <summary>1 once the first lesson is over.</summary>
    public const string TutorialCompleted = "IS_TUTORIAL_COMPLETED";

    /// <summary>1 is normal, 2 hard.</summary>
    public const string StageDifficulty = "STAGE_DIFFICULTY";

    /// <summary>The way of signing in that was used last.</summary>
    public const string TokenProvider = "TOKEN_PROVIDER";

    /// <summary>Who plays with a way of signing in, for greeting the player before the server is asked.</summary>
    public static string PlayerName(TokenProvider.Provider provider) => $"PLAYER_NAME_{provider}";

    public static string StageResultRate(IGameSession session, string stageId) => session.getUserId() + "_STAGE_RESULT_RATE" + stageId;
}
