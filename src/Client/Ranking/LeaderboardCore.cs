using System.Diagnostics;
using Dorvane.Client.Guidance;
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

    /// <summary>The stage whose scores are shown or being loaded. All that is chosen on the screen follows from it.</summary>
    Stage? _stage;

    List<Stage> Stages => Game.Backend.Stages.GetStages();

    static bool IsStory(Stage stage) => stage.stageId.Contains(StoryMark);

    List<Stage> StagesOf(int zone, int difficulty) => Stages.FindAll(stage => IsStory(stage) && stage.zoneId == zone && stage.difficulty == difficulty);

    protected override string Place => "Screen/Lobby";

    public override void Start()
    {
        // Opens with the stage that the player has just looked at.
        var last = Stages.Find(stage => stage.stageId == Game.Settings.GetString(SavedKeys.LeaderboardStage));
        var mode = last is not null && IsStory(last) ? Story : Events;
        Build(mode);
        SelectMode(mode, last);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Events have their own screen, while stages of the story may not be open yet.</summary>
    bool CanFight => _stage is { } stage && (!IsStory(stage) || StoryMap.IsOpen(Game, stage));

    /// <summary>Opens the screen where a score for this leaderboard can be earned.</summary>
    void Fight()
    {
        // Another leaderboard may be loading, whose stage isn't open.
        if (!CanFight || _stage is not { } stage) return;
        if (IsStory(stage)) StoryMap.Choose(Game, stage);
        Game.SceneChanger.LoadScene(IsStory(stage) ? "StageDetails" : "Dungeon");
    }

    /// <summary>The events, or the first stage of each district.</summary>
    List<Stage> GetZones(int mode) => mode == Events
        ? Stages.FindAll(stage => EventStages.Contains(stage.stageId))
        : [.. Stages.Where(stage => IsStory(stage) && stage.difficulty == StagePlace.Normal).DistinctBy(stage => stage.zoneId).OrderBy(stage => stage.zoneId)];

    void SelectMode(int mode, Stage? stage = null)
    {
        var zones = GetZones(mode);
        ShowZones(zones);
        if ((stage ?? zones.FirstOrDefault()) is { } first) Open(first);
    }

    /// <summary>Opens the stage with the same number and difficulty in another district, if it has that.</summary>
    void SelectZone(Stage zone)
    {
        if (IsStory(zone)) SelectStage(zone.zoneId, _stage?.difficulty ?? StagePlace.Normal);
        else Open(zone);
    }

    void SelectStage(int zone, int difficulty)
    {
        var number = _stage is { } now ? StagesOf(now.zoneId, now.difficulty).IndexOf(now) : 0;
        var stages = StagesOf(zone, difficulty);
        if (stages.Count == 0) stages = StagesOf(zone, StagePlace.Normal);
        Open(stages.ElementAtOrDefault(number) ?? stages[0]);
    }

    void Open(Stage stage)
    {
        if (stage == _stage) return;
        _stage = stage;
        MarkZone(stage);
        ShowPickers(stage);
        ShowWaiting();
        Fetch(stage);
    }

    void Fetch(Stage stage) => _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(stage.stageId))
        .withErrorAction(error =>
        {
            Trace.TraceError(" ===== API ERROR =====");
            if (_stage != stage) return;
            // Allows the same stage to be requested again.
            _stage = null;
            _waiting.Visible = false;
            Game.Popups.ShowWarnError(error.errorMessage);
        })
        .withSuccessAction(board =>
        {
            // The player may have selected another stage in the meantime.
            if (_stage == stage) ShowBoard([.. board.scores.Take(MostRows)], board.users.Exists(IsOwn));
        }).excute();
}
