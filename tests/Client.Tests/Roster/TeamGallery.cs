/*
 * Takes pictures of the team screen, its member panel, its editor and its naming popup for a new
 * account, and checks no values. The rarities are set on the session's fighters before the scene
 * loads, and Zip ends after the first two fighters.
 */
namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class TeamGallery(ScreenFixture screen)
{
    [Fact]
    public void Team_set_up() => screen.Play(player =>
    {
        player.SignIn();
        // Rare fighters have an aura.
        foreach (var (fighter, rarity) in player.Game.Session.fighters!.Zip([Fighter.Rarity.Legendary, Fighter.Rarity.Epic])) fighter.rarity_id = (int)rarity;
        player.Game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.Picture("team 1", after: .5f);
        player.Click("About 1");
        player.Picture("team 4 member", after: .3f);
        player.Click("Place 1");
        player.Picture("team 5 details", after: .5f);
        player.Click("CLOSE");
        player.Click("CHANGE");
        player.Picture("team 2 change");
        player.Click("CANCEL");
        player.Click("Rename");
        player.Picture("team 3 name", after: .3f);
    });
}
