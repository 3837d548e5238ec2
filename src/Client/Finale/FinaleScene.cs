using Dorvane.Client.Battle;
using Microsoft.Xna.Framework.Graphics;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Finale;

/// <summary>
/// Shown after winning a district, before the result: the last attack, and the team's progress through the city.
/// At the end of the story, that progress and a picture of the team above the city come after the result, as the very last.
/// A click opens the next picture, Escape ends the scene.
/// </summary>
sealed class FinaleScene : Scene
{
    /// <summary>Clicks that were still meant for the battle are ignored during this time, in seconds.</summary>
    const float LeastTime = .9f;

    /// <summary>How long each picture takes to fade in, in seconds.</summary>
    const float Blend = .4f;

    /// <summary>How much faster the rest of a picture comes after a click.</summary>
    const float Hurry = 8;

    readonly BattleReport _report;
    readonly bool _isEnding;
    readonly Queue<FinalePicture> _coming;
    readonly ShowLayer _pictures = new();
    readonly Panel _veil = new ShowLayer { Background = new SolidBrush(Palette.Ink) };
    readonly TextView _hint;
    FinalePicture? _shown;
    Task _ready = Task.CompletedTask;
    float _time;

    public FinaleScene(GameHost game, bool isEnding = false) : base(game)
    {
        (_report, _isEnding) = (game.LastBattle!, isEnding);
        _hint = game.Ui.Text("Click to continue", TextStyles.SmallButton with { Size = 24 }).FromRight(34).FromBottom(20);
        _coming = new(isEnding ? [new WayThroughCity(game, _report), new AboveTheCity(game, _report)]
            : _report.EndsStory ? [new LastBlow(game, _report)] : [new LastBlow(game, _report), new WayThroughCity(game, _report)]);
    }

    /// <summary>The battle stays visible until the first picture is ready.</summary>
    public override bool HasCurtain => true;

    public override Task Prepare(IProgress<float> progress) => _coming.Peek().Prepare();

    public override void Start()
    {
        Root.With(_pictures, _veil, _hint);
        ShowNext();
    }

    void ShowNext()
    {
        Leave(_shown);
        _shown = _coming.Dequeue();
        (_time, _hint.Visible, Clock.Scale) = (0, _shown.Length is null, 1);
        _pictures.Widgets.Add(_shown.Root);
        _shown.Start(Clock);
        Clock.Animate(_veil, Blend, t => _veil.Opacity = 1 - t, Ease.Linear);
        // The next picture depends on the server's answer.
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
        if (!isClicked && !(_time >= _shown.Length)) return;
        if (!_shown.IsTold) Clock.Scale = Hurry;
        else if (_coming.Count == 0 || _report.Refusal is not null) GoBack();
        else if (_ready.IsCompleted) ShowNext();
    }

    public override void Draw(SpriteBatch sprites) => _shown?.Draw(sprites);

    public override void GoBack()
    {
        if (_isEnding) Game.SceneChanger.BackToLobby();
        else Game.SceneChanger.LoadSceneReplacement(_report.Battle.ResultScene);
    }

    public override void End()
    {
        Leave(_shown);
        foreach (var picture in _coming) picture.Dispose();
    }
}
