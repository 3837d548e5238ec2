using Dorvane.Art.Scenery;
using Dorvane.Client.Tests.Battle;

namespace Dorvane.Client.Tests.Scenery;

/// <summary>The same fight in every place, with a train where one comes by.</summary>
[Collection(ScreenCollection.Name)]
public sealed class PlaceGallery(ScreenFixture screen)
{
    const string Train = "Stage/STG002 Train Staion/Train";

    [Fact]
    public void Fights_in_all_places() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        foreach (var path in Backdrops.Paths.Where(path => path.StartsWith("Stage/", StringComparison.Ordinal) && path != Train))
        {
            var surroundings = scene.World.Surroundings;
            player.WaitFor(surroundings.Prepare(player.Game, path, path.Contains("TrainStation") && !path.EndsWith('2') ? [Train] : []));
            // By now the train is in the middle of the picture, and so is the biker.
            for (var time = 0f; time < 4.6f; time += .1f) surroundings.Update(.1f);
            player.Picture("place " + string.Join(' ', path.Split('/', ' ').TakeLast(2)));
        }
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1"));
}
