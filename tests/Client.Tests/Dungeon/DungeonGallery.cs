/*
 * Takes pictures on the way from the dungeon through the tournament's stage page to its story,
 * without checking more than that each scene is reached.
 */
namespace Dorvane.Client.Tests.Dungeon;

[Collection(ScreenCollection.Name)]
public sealed class DungeonGallery(ScreenFixture screen)
{
    [Fact]
    public void Dungeon_and_its_story() => screen.Play(player =>
    {
        player.SignIn();
        // Loads the scene directly, so the lobby's button plays no part.
        player.Game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Picture("dungeon 1", after: .5f);
        player.Click("Tournament");
        player.WaitForScene("StageDetails");
        player.Picture("dungeon 2 staging", after: 3);
        player.Click("FIGHT!");
        player.WaitForScene("CutScene");
        player.Picture("dungeon 3 story", after: 1.5f);
    });
}
