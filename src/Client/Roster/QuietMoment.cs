using Dorvane.Rules.Time;

namespace Dorvane.Client.Roster;

/// <summary>Lets a window that nobody has asked for wait until the player has seen everything else.</summary>
static class QuietMoment
{
    /// <summary>A routine for the clock of a scene. Who clicks until then is busy, and isn't interrupted any more.</summary>
    /// <param name="pause">Seconds until then, and after other windows.</param>
    /// <param name="isBusy">The scene still shows something.</param>
    public static IEnumerator<float> Await(GameHost game, Clock clock, float pause, Action then, Func<bool>? isBusy = null)
    {
        for (var start = clock.Now; clock.Now < start + pause;)
        {
            if (game.Screen.HasPopup || game.Screen.IsWaiting || isBusy?.Invoke() == true) start = clock.Now;
            else if (game.Input.WasPressed) yield break;
            yield return 0;
        }
        then();
    }
}
