/*
 * Plays the dialogue pages of the chosen stage, then loads the battle scene. Start creates the
 * dialogue player and subscribes to its events, which prepare new backgrounds, report a skip and
 * schedule the exit; Update then drives it. An empty script skips all this but still reports the
 * finish event.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Scenery;
using DV;

namespace Dorvane.Client.Tutorial;

/// <summary>The dialogue before a battle. A stage without a script goes straight on.</summary>
public sealed class CutSceneController(GameHost game) : PlaceScene(game, Color.White)
{
    const float Closing = .5f;

    /// <summary>
    /// Battle must be set before this scene is constructed.
    /// </summary>
    readonly IReadOnlyList<Dialog> _pages = Dialog.Read(game.Battle!.Stage);
    DialoguePlayer? _dialogue;

    AnalyticManager Analytics => Game.Backend.Get<AnalyticManager>();

    protected override string Place => _pages.FirstOrDefault()?.bgPath ?? "";

    public override void Start()
    {
        if (_pages.Count == 0)
        {
            NavigateToNextScreen();
            return;
        }
        _dialogue = new(Game, _pages, "Player");
        _dialogue.PageChanged += () =>
        {
            // An empty path means that the background stays.
            if (_dialogue.Page.bgPath is { Length: > 0 } place) _ = Backdrop.Prepare(place);
        };
        _dialogue.Skipped += () => Analytics.SendSkipCutSceneEvent(_dialogue.PageIndex.ToString());
        _dialogue.Finished += () => Clock.After(this, Closing, NavigateToNextScreen);
        Root.Widgets.Add(_dialogue.Root);
        // Runs while the player reads. It isn't awaited, so the change of scene doesn't wait for
        // it.
        _ = PlayScene.GetReady(Game, Game.Battle!, Left);
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        _dialogue?.Update(seconds);
    }

    /// <summary>Skips the rest. The battle has been paid for, so there is no way back.</summary>
    public override void GoBack() => _dialogue?.Skip();

    void NavigateToNextScreen()
    {
        Analytics.SendCutSceneFinishEvent();
        Game.SceneChanger.LoadSceneReplacement("Play");
    }
}
