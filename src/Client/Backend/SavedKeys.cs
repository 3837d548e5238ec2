using Dorvane.Rules.Records;

namespace DV;

/// <summary>Saved settings that more than one place reads.</summary>
static class SavedKeys
{
    /// <summary>1 once the first lesson is over.</summary>
    public const string TutorialCompleted = "IS_TUTORIAL_COMPLETED";

    /// <summary>1 is normal, 2 hard.</summary>
    public const string StageDifficulty = "STAGE_DIFFICULTY";

    public static string StageResultRate(IGameSession session, string stageId) => session.getUserId() + "_STAGE_RESULT_RATE" + stageId;
}
