namespace Dorvane.Client.Tests.Dungeon;

[Collection(ScreenCollection.Name)]
public sealed class DungeonGallery(ScreenFixture screen)
{
    [Fact]
    public void Dungeon_and_its_story() => screen.Play(player =>
    {
        player.SignIn();
        player.Game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Wait(.5f);
        player.Picture("dungeon 1");
        player.Click("Tournament");
        player.WaitForScene("StageDetails");
        player.Wait(3);
        player.Picture("dungeon 2 staging");
        player.Click("FIGHT!");
        player.WaitForScene("CutScene");
        player.Wait(1.5f);
        player.Picture("dungeon 3 story");
    });
}
