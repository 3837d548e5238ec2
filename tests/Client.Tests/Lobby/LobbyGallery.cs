using Dorvane.Client.Tests.Playing;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyGallery(ScreenFixture screen)
{
    [Fact]
    public void Lobby_and_its_windows() => screen.Play(player =>
    {
        player.SignIn();
        player.Wait(1);
        player.Picture("lobby 1");
        while (player.Game.Screen.CloseTop()) player.Wait(.3f);
        player.Picture("lobby 2");
        player.Click("Settings");
        player.Wait(.5f);
        player.Picture("lobby 3 settings");
        player.Click("CLOSE");
        player.Click(player.Game.Session.fighters![0].name);
        Assert.True(player.Sees("Resist stun"));
        player.Wait(.5f);
        player.Picture("lobby 4 fighter");
    });
}
