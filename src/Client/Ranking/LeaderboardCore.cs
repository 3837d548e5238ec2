using System.Diagnostics;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Ranking;

/// <summary>The best scores of all stages: the story by district and difficulty, and the events.</summary>
public sealed partial class LeaderboardCore(GameHost game) : PlaceScene(game, new(150, 140, 190))
{
    const int Events = 0, Story = 1, MostRows = 50;
    const string StoryMark = "STG0";

    static readonly string[] EventStages = ["STGHell_1", "STGDgn_HDM", "STG_TNM", "STG_FSOR"];

    /// <summary>The stage whose scores are shown or being loaded.</summary>
    string _currentStageID = "";

    // The last selection. A stage is remembered by name and index, because other districts and difficulties may have only one of the two.
    int _mode;
    string _zone = "", _stageName = "";
    int _difficulty = StagePlace.Normal, _stageIndex;

    List<Stage> Stages => Game.Backend.Stages.GetStages();

    static bool IsStory(Stage stage) => stage.stageId.Contains(StoryMark);

    protected override string Place => "Screen/Lobby";

    public override void Start()
    {
        // Opens with the stage that the player has just looked at.
        if (Stages.Find(stage => stage.stageId == Game.Settings.GetString(SavedKeys.LeaderboardStage)) is { } last)
            (_mode, _zone, _stageName, _difficulty) = (IsStory(last) ? Story : Events, last.stageId, last.stageName, last.difficulty);
        Build();
        SelectMode(_mode);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Events have their own screen, while stages of the story may not be open yet.</summary>
    bool CanFight => Shown is { } stage && (!IsStory(stage) || StoryMap.IsOpen(Game, stage));

    Stage? Shown => Stages.Find(stage => stage.stageId == _currentStageID);

    /// <summary>Opens the screen where a score for this leaderboard can be earned.</summary>
    void Fight()
    {
        // Another leaderboard may be loading, whose stage isn't open.
        if (!CanFight || Shown is not { } stage) return;
        if (IsStory(stage)) StoryMap.Choose(Game, stage);
        Game.SceneChanger.LoadScene(IsStory(stage) ? "StageDetails" : "Dungeon");
    }

    /// <summary>The events, or the first stage of each district.</summary>
    List<Stage> GetZones() => _mode == Events
        ? Stages.FindAll(stage => EventStages.Contains(stage.stageId))
        : [.. Stages.Where(stage => IsStory(stage) && stage.difficulty == StagePlace.Normal).DistinctBy(stage => stage.zoneId).OrderBy(stage => stage.zoneId)];

    List<Stage> GetStagesOfZone()
    {
        var zone = Stages.Find(stage => stage.stageId == _zone)?.zoneId;
        return Stages.FindAll(stage => stage.zoneId == zone && stage.difficulty == _difficulty && IsStory(stage));
    }

    void SelectMode(int mode)
    {
        _mode = mode;
        var zones = GetZones();
        var zone = mode == Story ? Stages.Find(stage => stage.stageId == _zone && IsStory(stage))?.zoneId : null;
        var chosen = zones.Find(one => mode == Story ? one.zoneId == zone : one.stageId == _zone) ?? zones.FirstOrDefault();
        ShowZones(zones);
        if (chosen is not null) SelectZone(chosen);
    }

    void SelectZone(Stage zone)
    {
        _zone = zone.stageId;
        MarkZone();
        if (_mode == Story) SelectDifficulty(_difficulty);
        else
        {
            // After the events, the story starts again with the first stage.
            (_difficulty, _stageIndex, _stageName) = (StagePlace.Normal, 0, "");
            ShowPickers([]);
            Fetch(zone);
        }
    }

    void SelectDifficulty(int difficulty)
    {
        _difficulty = difficulty;
        var stages = GetStagesOfZone();
        if (stages.FindIndex(stage => stage.stageName == _stageName) is >= 0 and var known) _stageIndex = known;
        if (_stageIndex >= stages.Count) _stageIndex = 0;
        ShowPickers(stages);
        if (stages.Count > 0) SelectStage(stages[_stageIndex], _stageIndex);
        else
        {
            (_currentStageID, _stageName) = ("", "");
            ShowBoard([]);
        }
    }

    void SelectStage(Stage stage, int index)
    {
        (_stageIndex, _stageName) = (index, stage.stageName);
        Fetch(stage);
    }

    void Fetch(Stage stage)
    {
        if (stage.stageId == _currentStageID) return;
        _currentStageID = stage.stageId;
        ShowWaiting();
        _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(stage.stageId))
            .withErrorAction(error =>
            {
                Trace.TraceError(" ===== API ERROR =====");
                if (_currentStageID != stage.stageId) return;
                // Allows the same stage to be requested again.
                _currentStageID = "";
                _waiting.Visible = false;
                Game.Popups.ShowWarnError(error.errorMessage);
            })
            .withSuccessAction(board =>
            {
                // The player may have selected another stage in the meantime.
                if (_currentStageID == stage.stageId) ShowBoard([.. board.scores.Take(MostRows)], board.users.Exists(IsOwn));
            }).excute();
    }
}
