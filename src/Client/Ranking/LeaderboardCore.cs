using System.Diagnostics;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Ranking;

/// <summary>The best scores of every stage: those of the story by district and difficulty, and those of the events.</summary>
public sealed partial class LeaderboardCore(GameHost game) : PlaceScene(game, new(150, 140, 190))
{
    const int Events = 0, Story = 1, MostRows = 50;
    const string StoryMark = "STG0";

    static readonly string[] EventStages = ["STGHell_1", "STGDgn_HDM", "STG_TNM", "STG_FSOR"];

    /// <summary>The stage whose board is shown, or on its way.</summary>
    string _currentStageID = "";

    // What was chosen last. A stage is remembered by its name and its place: other districts and difficulties have the one or the other.
    int _mode;
    string _zone = "", _stageName = "";
    int _difficulty = StagePlace.Normal, _stageIndex;

    List<Stage> Stages => Game.Backend.Stages.GetStages();

    static bool IsStory(Stage stage) => stage.stageId.Contains(StoryMark);

    protected override string Place => "Screen/Lobby";

    public override void Start()
    {
        // Whoever has just looked at a stage wants to see its board.
        if (Stages.Find(stage => stage.stageId == Game.Settings.GetString(SavedKeys.LeaderboardStage)) is { } last)
            (_mode, _zone, _stageName, _difficulty) = (IsStory(last) ? Story : Events, last.stageId, last.stageName, last.difficulty);
        Build();
        SelectMode(_mode);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>An event has its own door, and a stage may lie further on than the player has come.</summary>
    bool CanFight => Shown is { } stage && (!IsStory(stage) || StoryMap.IsOpen(Game, stage));

    Stage? Shown => Stages.Find(stage => stage.stageId == _currentStageID);

    /// <summary>To where a score on this board is earned.</summary>
    void Fight()
    {
        // Another board may be on its way.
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
            // The story begins anew after a look at the events.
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
                // The same stage can be asked for again.
                _currentStageID = "";
                _waiting.Visible = false;
                Game.Popups.ShowWarnError(error.errorMessage);
            })
            .withSuccessAction(board =>
            {
                // The player may have gone on to another one.
                if (_currentStageID == stage.stageId) ShowBoard([.. board.scores.Take(MostRows)], board.users.Exists(IsOwn));
            }).excute();
    }
}
