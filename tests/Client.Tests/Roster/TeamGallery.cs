namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class TeamGallery(ScreenFixture screen)
{
    [Fact]
    public void Team_set_up() => screen.Play(player =>
    {
        player.SignIn();
        // Rare fighters stand in their light.
        foreach (var (fighter, rarity) in player.Game.Session.fighters!.Zip([Fighter.Rarity.Legendary, Fighter.Rarity.Epic])) fighter.rarity_id = (int)rarity;
        player.Game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.Wait(.5f);
        player.Picture("team 1");
        player.Click("About 1");
        player.Wait(.3f);
        player.Picture("team 4 member");
        player.Click("Place 1");
        player.Wait(.5f);
        player.Picture("team 5 details");
        player.Click("CLOSE");
        player.Click("CHANGE");
        player.Picture("team 2 change");
        player.Click("CANCEL");
        player.Click("Rename");
        player.Wait(.3f);
        player.Picture("team 3 name");
    });
}
