namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyWindowTests(ScreenFixture screen)
{
    [Fact]
    public void The_settings_show_a_short_form_of_the_wallet_and_a_fighter_all_that_it_resists() => screen.Play(player =>
    {
        player.SignIn();
        player.Game.Session.userInfo!.walletAddress = "0x51c0ffee0000000000000000000000000000d0e5";
        player.Click("Settings");
        Assert.True(player.Sees("0x51c...0e5"));
        player.Click("CLOSE");
        player.Click(player.Game.Session.fighters![0].name);
        Assert.True(player.Sees("Resist stun"));
    });
}
