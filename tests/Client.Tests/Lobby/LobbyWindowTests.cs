/*
 * Plays through the lobby by clicks, checking that the settings abbreviate a long wallet address
 * and that a fighter's name leads to the FighterInfo scene.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyWindowTests(ScreenFixture screen)
{
    [Fact]
    public void Settings_shorten_the_wallet_address_and_clicking_a_fighter_opens_its_page() => screen.Play(player =>
    {
        player.SignIn();
        // Its first five and last three characters remain visible, joined by dots: 0x51c...0e5.
        player.Game.Session.userInfo!.walletAddress = "0x51c0ffee0000000000000000000000000000d0e5";
        player.Click("Settings");
        Assert.True(player.Sees("0x51c...0e5"));
        player.Click("KEYS");
        Assert.True(player.Sees("Swap places"));
        player.Press(Keys.Escape);
        player.Click("CLOSE");
        var fighter = player.Game.Session.fighters![2];
        player.Click(fighter.name);
        player.WaitForScene("FighterInfo");
        Assert.True(player.Sees(fighter.name));
    });
}
