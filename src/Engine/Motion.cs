using Dorvane.Rules.Time;

namespace Dorvane.Engine;

/// <summary>Animations on a game clock.</summary>
public static class Motion
{
    /// <summary>Calls <paramref name="show"/> each frame with a value from 0 to 1, the last time with exactly 1.</summary>
    public static Routine Animate(this Clock clock, object owner, float seconds, Action<float> show, Func<float, float>? ease = null, Action? then = null)
    {
        return clock.Start(owner, Run());

        IEnumerator<float> Run()
        {
            for (var passed = 0f; passed < seconds; passed += clock.Delta)
            {
                show((ease ?? Ease.Out)(passed / seconds));
                yield return 0;
            }
            show(1);
            then?.Invoke();
        }
    }
}
