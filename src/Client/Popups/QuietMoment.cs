using Dorvane.Rules.Time;

namespace Dorvane.Client.Popups;

/// <summary>Opens a window that the player hasn't asked for, such as a celebration, when there is nothing else to see or do.</summary>
static class QuietMoment
{
    /// <summary>A routine for the scene's clock.</summary>
    /// <param name="pause">Seconds without a click or another window.</param>
    /// <param name="isBusy">Whether the scene still shows something else.</param>
    public static IEnumerator<float> Await(GameHost game, Clock clock, float pause, Action then, Func<bool>? isBusy = null)
    {
        for (var start = clock.Now; clock.Now < start + pause;)
        {
            if (game.Screen.HasPopup || game.Screen.IsWaiting || game.Input.IsDown || isBusy?.Invoke() == true) start = clock.Now;
            yield return 0;
        }
        then();
    }
}
