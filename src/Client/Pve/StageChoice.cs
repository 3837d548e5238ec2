using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Pve;

/// <summary>The stage that the player goes to next. Whatever lets the player choose one saves it here; all later screens read it here.</summary>
/// <param name="Stage">The name of the stage's class.</param>
/// <param name="Index">Its place in the story; 0 when nothing follows it.</param>
/// <param name="Name">As the player reads it.</param>
/// <param name="Area">The district, or the event.</param>
/// <param name="Difficulty">1 is normal, 2 hard.</param>
public sealed record StageChoice(string Stage, int Index, string Name, string Area, int Difficulty = StageChoice.Normal)
{
    public const int Normal = 1, Hard = 2;

    const string StageKey = "stage", NameKey = "AreaName", AreaKey = "_AreaName";

    /// <summary>A stage of the story.</summary>
    public static StageChoice Of(Stage stage, IStageUseCase stages) =>
        new(stage.stageId, stage.stageIndex, stage.stageName, stages.GetAreaName(AreaOf(stage.stageId)), stage.difficulty);

    /// <summary>The district that a stage of the story lies in.</summary>
    public static string AreaOf(string stageId) => stageId[..Math.Min(6, stageId.Length)];

    public static StageChoice Current(GameHost game) => new(
        game.Settings.GetString(StageKey), game.Session.selectedStageIndex, game.Settings.GetString(NameKey), game.Settings.GetString(AreaKey),
        game.Settings.GetInt(SavedKeys.StageDifficulty, Normal));

    public void Save(GameHost game)
    {
        game.Settings.SetString(StageKey, Stage);
        game.Settings.SetString(NameKey, Name);
        game.Settings.SetString(AreaKey, Area);
        game.Settings.SetInt(SavedKeys.StageDifficulty, Difficulty);
        var session = game.Session;
        (session.selectedStage, session.selectedStageIndex) = (Stage, Index);
        (session.gameMode, session.pvpType) = ((int)PlayCore.GameMode.Stage, PvpType.HUMAN_VS_AI);
    }
}
