namespace Dorvane.Client.Tests.Profile;

[Collection(ScreenCollection.Name)]
public sealed class ProfileGallery(ScreenFixture screen)
{
    [Fact]
    public void Profile() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(2, 3);
        player.Game.SceneChanger.BackToLobby();
        player.Wait(4);
        player.Picture("profile 0 lobby");
        player.Click("Profile");
        player.WaitForScene("Profile");
        player.Wait(1);
        player.Picture("profile 1 frames");
        player.Click("PICTURE");
        player.Wait(.5f);
        player.Picture("profile 2 faces");
        player.Click("ABOUT ME");
        player.Wait(.5f);
        player.Picture("profile 3 about");
        player.Click("INVITE");
        player.Wait(.5f);
        player.Picture("profile 4 invite");
    });
}
