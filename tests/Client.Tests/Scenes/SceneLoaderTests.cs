/*
 * Checks that a scene loader cancels the preparation of a scene when another load replaces it. The
 * loader gets a factory that records each scene it makes, and it is stepped by hand with Load and
 * then Update.
 */
using Dorvane.Client.Scenes;

namespace Dorvane.Client.Tests.Scenes;

[Collection(ScreenCollection.Name)]
public sealed class SceneLoaderTests(ScreenFixture screen)
{
    /// <summary>Is never ready.</summary>
    sealed class SlowScene(GameHost game) : Scene(game)
    {
        /// <summary>
        /// Ends only by cancellation of Left, so the scene is sure to be still in preparation when
        /// the next load comes.
        /// </summary>
        public override Task Prepare(IProgress<float> progress) => Task.Delay(Timeout.Infinite, Left);
    }

    /// <summary>Its pictures are disposed as soon as the other scene opens, so nothing may show them any more.</summary>
    [Fact]
    public void The_work_for_a_scene_ends_when_the_player_goes_elsewhere_before_it_opens() => screen.Play(player =>
    {
        var made = new List<Scene>();
        Scene Make(GameHost game)
        {
            made.Add(new SlowScene(game));
            return made[^1];
        }
        var loader = new SceneLoader(player.Game, new Dictionary<string, Func<GameHost, Scene>> { ["slow"] = Make });
        loader.Load("slow");
        loader.Update(0);
        Assert.False(made[0].Left.IsCancellationRequested);
        loader.Load("slow");
        loader.Update(0);
        // The same name is loaded twice, yet two scenes are made: the abandoned one is cancelled,
        // its successor still runs.
        Assert.Equal([true, false], made.Select(static scene => scene.Left.IsCancellationRequested));
    }, scene: "Login");
}
