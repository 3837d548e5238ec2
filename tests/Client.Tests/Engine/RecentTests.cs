/*
 * Checks that a cache of disposable things spares what the current scene has used, even beyond the
 * number it should keep.
 */
using Dorvane.Engine;

namespace Dorvane.Client.Tests.Engine;

public sealed class RecentTests
{
    sealed class Thing : IDisposable
    {
        public bool IsGone { get; private set; }
        public void Dispose() => IsGone = true;
    }

    /// <summary>A place or a figure that is disposed while it is shown would end the game.</summary>
    [Fact]
    public void Only_what_the_scene_does_not_use_is_disposed()
    {
        using var things = new Recent<Thing>(kept: 2);
        Thing[] used = [Use("a"), Use("b"), Use("c")];
        things.Trim();
        Assert.DoesNotContain(used, static thing => thing.IsGone);

        things.BeginScene();
        Assert.Same(used[0], Use("a"));
        Use("d");
        things.Trim();
        // The new scene used "a" and "d", which fill both places, so "b" and "c" had to go.
        Assert.Equal([false, true, true], used.Select(static thing => thing.IsGone));

        Thing Use(string name) => things.Get(name, static () => new());
    }
}
