using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Pve;

/// <summary>The map of the city: its districts, the stages on the way through each, and the one that comes next.</summary>
public sealed partial class PanelSelectStage(GameHost game) : Scene(game)
{
    readonly CityView _city = new(game);
    List<StoryMap.Stop> _stops = [];
    int _area;
    bool _isHard, _isNear;

    List<Stage> Stages => Game.Session.stages ?? [];

    int Difficulty => _isHard ? StagePlace.Hard : StagePlace.Normal;

    Consul Released => Game.Session.consul ?? new();

    /// <summary>The number of the last stage won.</summary>
    int Won => _isHard ? Game.Session.userStageIndexHard : Game.Session.userStageIndex;

    public override Task Prepare(IProgress<float> progress)
    {
        var looks = WaitingAt(Call(StoryMap.StopsOf(Stages, _area, Difficulty, Won, Released)));
        return Task.WhenAll(_city.Prepare(), Game.Films.Prepare(looks));
    }

    public override void Start()
    {
        (Game.Session.gameMode, Game.Session.pvpType) = ((int)PlayCore.GameMode.Stage, PvpType.HUMAN_VS_AI);
        Game.Sound.PlaySFX("UI_ZOOM");
        Build();
        // A moment to see the city while the clouds part.
        Clock.After(this, .45f, () => OpenArea(0));
    }

    public override void Update(float seconds)
    {
        _city.Update(seconds);
        if (_calling is { } next) next.Scale = new(1 + .05f * MathF.Sin((float)Clock.Now * 4));
    }

    public override void Draw(SpriteBatch sprites)
    {
        sprites.Begin();
        _city.Draw(sprites);
        if (_isNear) DrawWay(sprites);
        _city.DrawClouds(sprites);
        sprites.End();
    }

    public override void End() => _city.Dispose();

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>The stage that calls for a click: the next one, or the last open one where the way on is not on the map.</summary>
    static StoryMap.Stop? Call(List<StoryMap.Stop> stops)
    {
        var last = stops.FindLastIndex(stop => stop.IsOpen);
        return last < 0 ? null : stops[last];
    }

    /// <summary>Who stands at a stage: its boss with the two before.</summary>
    static List<FigureLook> WaitingAt(StoryMap.Stop? stop) => stop is null || StageLibrary.Create(stop.Value.Stage.stageId) is not { } stage ? [] :
        [.. stage.eventBlockList[^1].enemyList.DistinctBy(enemy => enemy.monsterID).TakeLast(MostWaiting).Select(FighterLooks.Of)];

    void OpenArea(int area)
    {
        if (!StoryMap.IsReached(Stages, area, Difficulty, Won))
        {
            Game.Sound.PlaySFX("UI_DISABLE");
            return;
        }
        (_area, _isNear) = (area, true);
        _city.Look(StoryMap.PlaceOf(area));
        ShowArea();
    }

    void CloseArea()
    {
        _isNear = false;
        _city.Look(null);
        ShowCity();
    }

    void OnClickSelectMode()
    {
        if (Game.Session.userStageIndex < StoryMap.StagesBeforeHard)
        {
            Game.Popups.ShowWarnError($"Complete Stage 1-{StoryMap.StagesBeforeHard} to unlock.");
            return;
        }
        _isHard = !_isHard;
        if (_isNear && StoryMap.IsReached(Stages, _area, Difficulty, Won)) ShowArea();
        else CloseArea();
    }

    void Choose(Stage stage)
    {
        Encounter.Of(stage).Choose(Game);
        Game.SceneChanger.LoadScene("StageDetails");
    }
}
