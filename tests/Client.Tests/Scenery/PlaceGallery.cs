using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Scenery;

/// <summary>Pictures of the last battle in each place, with the boss, and with a train where there is one.</summary>
[Collection(ScreenCollection.Name)]
public sealed class PlaceGallery(ScreenFixture screen)
{
    [Fact]
    public void Fights_in_all_places() => screen.Fight("STG001_1", player =>
    {
        player.AwaitChoice();
        var places = StagePlace.All.Where(place => place is { IsEvent: false, Difficulty: StagePlace.Normal })
            .Select(place => StageLibrary.Create(place.Stage)!).GroupBy(stage => stage.bgPath);
        foreach (var place in places)
        {
            var scene = Fight(player, new(place.Last().stageId) { StartAtWave = place.Last().eventBlockList.Count });
            player.Wait(1.5f);
            // At this time the train is in the middle of the picture.
            for (var time = scene.Seconds; time < 4.6f; time += .1f) scene.World.Surroundings.Update(.1f);
            var name = "place " + string.Join(' ', place.Key.Split('/', ' ').TakeLast(2));
            player.Picture(name);
            scene.Panel.Root.Visible = false;
            player.Picture(name + " alone");
        }
    });

    /// <summary>Pictures of all stages of a district, each with its own light.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Stages_of_a_district(int zone) => screen.Fight("STG001_1", player =>
    {
        player.AwaitChoice();
        foreach (var place in StagePlace.All.Where(place => place.Zone == zone && place.Difficulty == StagePlace.Normal))
        {
            var scene = Fight(player, new(place.Stage));
            player.Wait(1.2f);
            scene.Panel.Root.Visible = false;
            player.Picture("stage " + place.Stage);
        }
    });

    /// <summary>Pictures of arena battles, with spectators around them, who cheer after an attack.</summary>
    [Fact]
    public void Fights_of_the_arena() => screen.Fight("STG001_1", player =>
    {
        player.AwaitChoice();
        foreach (var district in (string[])["STG001", "STG002", "STG003", "STG004"])
        {
            var scene = Fight(player, new(district + "_1") { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) });
            player.Picture("arena in " + district, after: 1.5f);
            player.Press(Keys.Space);
            player.Picture($"arena in {district} blow", after: 1.1f);
            scene.Panel.Root.Visible = false;
            player.Picture($"arena in {district} alone", after: 2);
        }
    });

    static PlayScene Fight(GamePlayer player, Encounter battle)
    {
        player.Game.Battle = battle;
        var before = player.Game.Scenes.Current;
        player.Game.Scenes.Load("Play");
        player.WaitFor(() => player.Game.Scenes.Current != before && !player.Game.Scenes.IsChanging);
        return player.AwaitChoice();
    }
}
