using Dorvane.Rules.Time;

namespace Dorvane.Engine;

/// <summary>Movements that take some time, on a game clock.</summary>
public static class Motion
{
    /// <summary>Calls <paramref name="show"/> with 0 to 1, each frame, and once with exactly 1 at the end.</summary>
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
