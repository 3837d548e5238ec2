using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Pve;

/// <summary>The map of the city, with its districts and their stages.</summary>
public sealed partial class PanelSelectStage : Scene
{
    readonly CityView _city;
    readonly Stage? _last;
    /// <summary>Whether the player returns from the city's event, which belongs to the map of the whole city.</summary>
    readonly bool _isBackFromEvent;
    List<StoryMap.Stop> _stops = [];
    int _area;
    bool _isHard, _isNear;

    public PanelSelectStage(GameHost game) : base(game)
    {
        _city = new(game) { Flags = CityFlags.Of(game) };
        _last = StoryMap.LastPlayed(game);
        (_area, _isHard) = StoryMap.StartOf(game);
        _isBackFromEvent = game.Battle is { Index: 0 } && game.Scenes.Current is StagingController or PlayScene or PlayResultController;
    }

    List<Stage> Stages => Game.Session.stages ?? [];

    int Difficulty => _isHard ? StagePlace.Hard : StagePlace.Normal;

    Consul Released => Game.Session.consul ?? new();

    /// <summary>The index of the last stage won.</summary>
    int Won => _isHard ? Game.Session.userStageIndexHard : Game.Session.userStageIndex;

    bool IsReached(int area) => StoryMap.IsReached(Stages, area, Difficulty, Won);

    List<StoryMap.Stop> StopsOf(int area) => StoryMap.StopsOf(Stages, area, Difficulty, Won, Released);

    Stage? NextStage => StoryMap.NextStage(Game, _isHard);

    /// <summary>Null if the next stage of the story isn't open yet. The map then says so instead.</summary>
    Challenge? NextChallenge => NextStage is null && StoryMap.NextOf(Stages, Difficulty, Won) is not null ? null : Challenge.Of(Game, _isHard);

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(_city.Prepare(), Game.Films.Prepare(WaitingAt(Call(StopsOf(_area)))));

    public override void Start()
    {
        (Game.Session.gameMode, Game.Session.pvpType) = ((int)PlayCore.GameMode.Stage, PvpType.HUMAN_VS_AI);
        Game.Sound.PlaySFX("UI_ZOOM");
        _isNear = !_isBackFromEvent;
        Build();
        // Leaves a moment to see the city while the clouds part.
        Clock.After(this, .45f, () =>
        {
            if (_isBackFromEvent) ShowCity();
            else OpenArea(_area);
        });
    }

    public override void Update(float seconds)
    {
        _city.Update(seconds);
        if (_calling is { } next) next.Scale = new(1 + .05f * MathF.Sin((float)Clock.Now * 4));
    }

    public override void Draw(SpriteBatch sprites)
    {
        sprites.Begin(transformMatrix: Canvas.Transform);
        _city.Draw(sprites);
        if (_isNear) DrawWay(sprites);
        _city.DrawClouds(sprites);
        sprites.End();
    }

    public override void End() => _city.Dispose();

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>The highlighted stage: the next one, or the last open one if the next isn't on the map.</summary>
    static StoryMap.Stop? Call(List<StoryMap.Stop> stops)
    {
        var last = stops.FindLastIndex(stop => stop.IsOpen);
        return last < 0 ? null : stops[last];
    }

    /// <summary>The enemies shown at a stage: up to two, and last the boss.</summary>
    static List<FigureLook> WaitingAt(StoryMap.Stop? stop)
    {
        if (stop is null || StageLibrary.Create(stop.Value.Stage.stageId) is not { } stage) return [];
        var master = Cast.MasterOf(stage);
        return
        [
            .. stage.eventBlockList[^1].enemyList.DistinctBy(static enemy => enemy.monsterID).Where(enemy => enemy.monsterID != master.monsterID)
                .TakeLast(MostWaiting - 1).Select(enemy => Cast.Introduce(stage, enemy)),
            Cast.Introduce(stage, master),
        ];
    }

    /// <summary>The boss of a stage. Without one, an enemy that isn't shown at the stage before.</summary>
    static FigureLook? FaceAt(StoryMap.Stop stop, FigureLook? before) => StageLibrary.Create(stop.Stage.stageId) is not { } stage ? null
        : Cast.FindLeader(stage) is null && stage.eventBlockList[^1].enemyList.ConvertAll(FighterLooks.Of).FindLast(look => look != before) is { } other ? other
        : FighterLooks.Of(Cast.MasterOf(stage));

    void OpenArea(int area)
    {
        (_area, _isNear) = (area, true);
        _city.Look(StoryMap.PlaceOf(area));
        ShowArea();
    }

    void ClickNextArea() => OpenArea((_area + 1) % District.All.Count);

    void ClickPrevArea() => OpenArea((_area + District.All.Count - 1) % District.All.Count);

    void ClickPin(int area)
    {
        if (IsReached(area)) OpenArea(area);
        else Game.Sound.PlaySFX("UI_DISABLE");
    }

    void CloseArea()
    {
        _isNear = false;
        _city.Look(null);
        ShowCity();
    }

    void OnClickSelectMode()
    {
        if (!Novelty.HardStages.IsOpen(Game))
        {
            Game.Popups.ShowWarnError($"Complete Stage 1-{StagePlace.StagesBeforeHard} to unlock.");
            return;
        }
        _isHard = !_isHard;
        StoryMap.ChooseDifficulty(Game, Difficulty);
        if (_isNear) ShowArea();
        else ShowCity();
    }

    /// <summary>Shows the district of the next stage, and changes the difficulty if necessary.</summary>
    void GoTo(Stage next)
    {
        _isHard = next.difficulty == StagePlace.Hard;
        StoryMap.ChooseDifficulty(Game, Difficulty);
        OpenArea(next.zoneId - 1);
    }

    void Choose(Stage stage)
    {
        StoryMap.Choose(Game, stage);
        Game.SceneChanger.LoadScene("StageDetails");
    }

    void Take(Challenge next)
    {
        next.Choose(Game);
        Game.SceneChanger.LoadScene("StageDetails");
    }
}
