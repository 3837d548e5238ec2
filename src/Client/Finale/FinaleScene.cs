using Dorvane.Client.Battle;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Finale;

/// <summary>
/// A district is won, and before its result is counted the player sees what that was: the last blow, and how far his team has come in the city.
/// At the end of the story the team stands above all of it. A click goes on to the next picture, Escape to the result.
/// </summary>
sealed class FinaleScene : Scene
{
    /// <summary>Whoever still clicks as in the battle skips nothing.</summary>
    const float LeastTime = .9f;

    /// <summary>A picture comes out of the dark, the first one out of a flash.</summary>
    const float Blend = .4f;

    readonly BattleReport _report;
    readonly Queue<FinalePicture> _coming;
    readonly ShowLayer _pictures = new();
    readonly Panel _veil = new ShowLayer { Background = new SolidBrush(Palette.Ink) };
    FinalePicture? _shown;
    Task _ready = Task.CompletedTask;
    float _time;

    public FinaleScene(GameHost game) : base(game)
    {
        _report = game.LastBattle!;
        _coming = new([new LastBlow(game, _report), new WayThroughCity(game, _report)]);
        if (EndsStory(_report.Battle)) _coming.Enqueue(new AboveTheCity(game, _report));
    }

    static bool EndsStory(Encounter battle) => battle.Stage == StagePlace.All.Last(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).Stage;

    /// <summary>The battle is seen until the first picture is there.</summary>
    public override bool HasCurtain => true;

    public override Task Prepare(IProgress<float> progress) => _coming.Peek().Prepare();

    public override void Start()
    {
        Root.With(_pictures, _veil, Game.Ui.Text("Click to go on", TextStyles.SmallButton with { Size = 24 }).FromRight(34).FromBottom(20));
        ShowNext();
    }

    void ShowNext()
    {
        Leave(_shown);
        _shown = _coming.Dequeue();
        _time = 0;
        _pictures.Widgets.Add(_shown.Root);
        _shown.Start(Clock);
        Clock.Animate(_veil, Blend, t => _veil.Opacity = 1 - t, Ease.Linear);
        // What comes next speaks of what the server has booked.
        if (_coming.TryPeek(out var next)) _ready = GetReady(next);
    }

    async Task GetReady(FinalePicture next)
    {
        await _report.Answered;
        await next.Prepare();
    }

    void Leave(FinalePicture? picture)
    {
        if (picture is null) return;
        Clock.Stop(picture);
        _pictures.Widgets.Clear();
        picture.Dispose();
    }

    public override void Update(float seconds)
    {
        _time += seconds;
        _shown!.Update(seconds);
        if (Game.Scenes.IsChanging) return;
        var isClicked = _time > LeastTime && (Game.Input.WasPressed || Game.Input.WantsToGoOn);
        if (!isClicked && _time < _shown.Length) return;
        if (_coming.Count == 0 || _report.Refusal is not null) GoBack();
        else if (_ready.IsCompleted) ShowNext();
    }

    public override void Draw(SpriteBatch sprites) => _shown?.Draw(sprites);

    /// <summary>To the result.</summary>
    public override void GoBack() => Game.SceneChanger.LoadSceneReplacement(_report.Battle.ResultScene);

    public override void End()
    {
        Leave(_shown);
        foreach (var picture in _coming) picture.Dispose();
    }
}
