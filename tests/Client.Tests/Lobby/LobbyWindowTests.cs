namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyWindowTests(ScreenFixture screen)
{
    [Fact]
    public void The_settings_show_a_short_form_of_the_wallet_and_a_fighter_has_a_page() => screen.Play(player =>
    {
        player.SignIn();
        player.Game.Session.userInfo!.walletAddress = "0x51c0ffee0000000000000000000000000000d0e5";
        player.Click("Settings");
        Assert.True(player.Sees("0x51c...0e5"));
        player.Click("CLOSE");
        var fighter = player.Game.Session.fighters![2];
        player.Click(fighter.name);
        player.WaitForScene("FighterInfo");
        Assert.True(player.Sees(fighter.name));
    });
}
