using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Pve;

/// <summary>The rewards of a victory, and the ways to continue.</summary>
public sealed partial class PlayResultController : PlaceScene
{
    readonly BattleReport _report;
    readonly Celebration _celebration;
    readonly List<Fighter> _team, _others;

    public PlayResultController(GameHost game) : base(game, new(176, 150, 206))
    {
        _report = game.LastBattle!;
        _celebration = new(game);
        _team = _report.Battle.GetTeam(game, _report.Stage);
        _others = _report.Battle.GetOthers(game, _report.Stage);
    }

    StageResult Result => _report.Result;
    int Energy => Game.Session.userStatus?.current_energy ?? 0;
    int Cost => _report.Stage.stageEnegyCost;

    /// <summary>Whether the player has left the tutorial early, so that there is nothing to praise.</summary>
    bool IsLessonSkipped => _report.Stage.hasTutorial && Result.score == 0;

    /// <summary>Whether this was the tutorial, after which the player continues in the lobby.</summary>
    bool IsLesson => _report.Stage.hasTutorial || Game.Settings.GetInt(SavedKeys.TutorialCompleted) == 0;

    /// <summary>Whether the score counts in the ranking of the stage.</summary>
    bool IsRanked => !IsLesson && !IsSkipped && _report.Battle.Token.Length > 0;

    /// <summary>Whether the battle was skipped, and so has neither time nor score.</summary>
    bool IsSkipped => _report.Seconds is null;

    bool IsTired => Energy <= Cost;

    /// <summary>Whether this was the last stage of the last district.</summary>
    bool IsEndOfStory => _report.Battle.Stage == StagePlace.EndOfStory.Stage;

    /// <summary>The following stage. There is none after events, because they aren't part of the story.</summary>
    Stage? FollowingStage
    {
        get
        {
            var (index, difficulty) = (_report.Battle.Index, _report.Battle.Difficulty);
            if (index == 0 || _report.Refusal is not null || index + 1 >= Game.Session.consul?.FIRST_CLOSED_STAGE) return null;
            return Game.Session.stages?.Find(stage => stage.stageIndex == index + 1 && stage.difficulty == difficulty);
        }
    }

    /// <summary>Whether the end of the story comes next.</summary>
    bool IsEndingNext => _report is { EndsStory: true, Refusal: null };

    /// <summary>What the player fights next, as on all screens.</summary>
    Challenge? Next => _report.Refusal is null ? Challenge.Of(Game) : null;

    /// <summary>The next stage with missing stars, if the player has come back to this one for stars. Null if it comes next anyway, or if a new stage does.</summary>
    Challenge? MoreStars => _report is { NewStars: > 0, StarsBefore: > 0, Battle.Index: > 0 } && Next is { } next && next.Title != StoryMap.NextTitle
        && Challenge.ForStars(Game) is { } stars && stars.Battle.Stage != next.Battle.Stage ? stars : null;

    protected override string Place => _report.Stage.bgPath;

    /// <summary>The scene continues in the place of the battle, without fading to black in between.</summary>
    public override bool HasCurtain => true;

    public override Task Prepare(IProgress<float> progress)
    {
        (Backdrop.Occasion, Backdrop.IsQuiet) = (Surroundings.OccasionOf(_report.Stage), true);
        return Task.WhenAll(
            base.Prepare(progress), Game.Films.Prepare(_team.Concat(_others).Select(FighterLooks.Of), FigurePose.Cheer, FigurePose.Taunt, FigurePose.Walk));
    }

    public override async void Start()
    {
        Build();
        if (!IsLessonSkipped)
        {
            Game.Sound.PlaySFX("UI_SCORERESULT", .1f);
            Game.Sound.PlayBGM(SceneMusic.OfResult(Result.isPassed));
        }
        await _report.Answered;
        if (IsLesson && _report.Refusal is null) await LevelPrice.Learn(Game);
        if (!IsLesson && !IsEndingNext && _report.Refusal is null) await (_welcome = Welcome());
        if (Game.Scenes.Current != this) return;
        ShowAnswer();
        // Prepares the next battle while the player is reading the result.
        if (Next is { } next) _ = PlayScene.GetReady(Game, next.Battle, Left);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _celebration.Update(seconds, isRaining: !IsLessonSkipped);
    }

    public override void Draw(SpriteBatch sprites)
    {
        base.Draw(sprites);
        _celebration.Draw(sprites);
    }

    /// <summary>Called for Escape.</summary>
    public override void GoBack() => Leave(Quit);

    void Leave(Action go) => _report.GoOn(Game, async () =>
    {
        // A quick click must not skip a fighter who has just joined.
        if (!_welcome.IsCompleted)
        {
            await _welcome;
            if (_friend is not null || Game.Scenes.IsChanging) return;
        }
        if (IsEndingNext) Game.SceneChanger.LoadSceneReplacement("Ending");
        else go();
    });

    void Retry()
    {
        if (!Encounter.HasEnergy(Game, Cost)) return;
        Game.Sound.PlaySFX("UI_SELECT");
        _report.Battle.Open(Game);
    }

    void Quit()
    {
        if (IsLesson) BackToLobby();
        else Game.SceneChanger.PreviousScene();
    }

    void BackToLobby()
    {
        Game.SceneChanger.BackToLobby();
        Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
    }
}
