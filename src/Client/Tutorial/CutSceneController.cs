using Dorvane.Client.Scenery;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Tutorial;

/// <summary>The story before a battle, told once. A stage without a script goes straight on.</summary>
public sealed class CutSceneController(GameHost game) : Scene(game)
{
    const float Closing = .5f;

    readonly StageBackdrop _place = new(game, Color.White);
    readonly IReadOnlyList<Dialog> _pages = Dialog.Read(game.Battle!.Stage);
    DialoguePlayer? _dialogue;

    AnalyticManager Analytics => Game.Backend.Get<AnalyticManager>();

    public override Task Prepare(IProgress<float> progress) => _place.Prepare(_pages.FirstOrDefault()?.bgPath ?? "");

    public override void Start()
    {
        if (_pages.Count == 0)
        {
            NavigateToNextScreen();
            return;
        }
        _dialogue = new(Game, _pages, Game.Session.userInfo?.playerName ?? "Player");
        _dialogue.PageChanged += () =>
        {
            if (_dialogue.Page.bgPath is { Length: > 0 } place) _ = _place.Prepare(place);
        };
        _dialogue.Skipped += () => Analytics.SendSkipCutSceneEvent(_dialogue.PageIndex.ToString());
        _dialogue.Finished += () => Clock.After(this, Closing, NavigateToNextScreen);
        Root.Widgets.Add(_dialogue.Root);
    }

    public override void Update(float seconds)
    {
        _place.Update(seconds);
        _dialogue?.Update(seconds);
    }

    public override void Draw(SpriteBatch sprites) => _place.Draw();

    public override void End() => _place.Dispose();

    /// <summary>The battle is paid for: there is only the way on.</summary>
    public override void GoBack() => _dialogue?.Skip();

    void NavigateToNextScreen()
    {
        Analytics.SendCutSceneFinishEvent();
        Game.SceneChanger.LoadSceneReplacement("Play");
    }
}
