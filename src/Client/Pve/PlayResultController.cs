using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Pve;

/// <summary>How a battle went and what it has earned, and where to go from here.</summary>
public sealed partial class PlayResultController : Scene
{
    readonly BattleReport _battle;
    readonly StageChoice _choice;
    readonly StageBackdrop _place;
    readonly Particles _particles;
    readonly Confetti _confetti;
    readonly List<Fighter> _team;
    readonly List<FigureLook> _winners;

    public PlayResultController(GameHost game) : base(game)
    {
        _battle = game.LastBattle!;
        _choice = StageChoice.Current(game);
        _place = new(game, IsWon ? new(176, 150, 206) : new(120, 84, 130));
        _particles = new(game.Pictures);
        _confetti = new(game.Pictures.White);
        _team = [.. (game.Backend.Teams.GetTeamFor(_battle.Outcome.Stage)?.fighters ?? []).OfType<Fighter>()];
        var waves = _battle.Outcome.Stage.eventBlockList;
        _winners = IsWon ? [.. _team.Select(FighterLooks.Of)]
            : [.. waves[Math.Min(Result.wave, waves.Count - 1)].enemyList.Take(Team.Size).Select(FighterLooks.Of)];
    }

    StageResult Result => _battle.Outcome.Result;
    bool IsWon => Result.isPassed;
    int Energy => Game.Session.userStatus?.current_energy ?? 0;
    int Cost => _battle.Outcome.Stage.stageEnegyCost;

    /// <summary>After the first lesson everybody sees the lobby first.</summary>
    bool IsLesson => _battle.Outcome.Stage.hasTutorial || Game.Settings.GetInt(SavedKeys.TutorialCompleted) == 0;

    /// <summary>Where a winner is expected to go; null when only the way back is left.</summary>
    (string Name, Action Go)? Onward
    {
        get
        {
            if (Energy <= Cost) return ("LOBBY", BackToLobby);
            // Events stand outside the story: nothing follows them.
            var next = _choice.Index == 0 || _battle.Refusal is not null ? null : Game.Session.stages?.Find(stage => stage.stageIndex == _choice.Index + 1 && stage.difficulty == _choice.Difficulty);
            return next is null ? null : ("NEXT STAGE", () => OpenStage(StageChoice.Of(next, Game.Backend.Stages)));
        }
    }

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        _place.Prepare(_battle.Outcome.Stage.bgPath), Game.Films.Prepare(_winners, FigurePose.Idle, FigurePose.Taunt));

    public override async void Start()
    {
        // Whoever closes the window in the middle of the lesson is taught at the next start.
        if (_battle.Outcome.Stage.hasTutorial) Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
        Build();
        Game.Sound.PlaySFX("UI_SCORERESULT", .1f);
        await _battle.Answered;
        if (Game.Scenes.Current == this) ShowAnswer();
    }

    public override void Update(float seconds)
    {
        _place.Update(seconds);
        _particles.Update(seconds);
        if (IsWon) _confetti.Update(seconds);
    }

    public override void Draw(SpriteBatch sprites)
    {
        _place.Draw();
        sprites.Begin(blendState: BlendState.NonPremultiplied);
        if (IsWon) _confetti.Draw(sprites);
        sprites.End();
        sprites.Begin(blendState: BlendState.Additive);
        _particles.Draw(sprites);
        sprites.End();
    }

    public override void End() => _place.Dispose();

    /// <summary>Escape.</summary>
    public override void GoBack() => Leave(Quit);

    /// <summary>Whatever comes next needs the new balances, and a new battle would close the books on this one.</summary>
    async void Leave(Action go)
    {
        if (!_battle.Answered.IsCompleted)
        {
            Game.Screen.BeginWait();
            await _battle.Answered;
            Game.Screen.EndWait();
        }
        if (!Game.Scenes.IsChanging) go();
    }

    void Retry()
    {
        if (Energy < Cost)
        {
            Game.Popups.ShowWarnError("Not enough Energy!!");
            return;
        }
        Game.Sound.PlaySFX("UI_SELECT");
        Game.Popups.Ask(Game.Backend.User.GameStart, () => Game.SceneChanger.LoadSceneReplacement("Play"));
    }

    void OpenStage(StageChoice stage)
    {
        stage.Save(Game);
        Game.SceneChanger.LoadSceneReplacement("StageDetails");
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
