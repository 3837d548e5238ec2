/*
 * Walks from the lobby through the parts of the profile screen and saves a numbered picture of
 * each, without checking anything but the scene; each click needs the screen that the step before
 * has left.
 */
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
        player.Picture("profile 0 lobby", after: 4);
        player.Click("Profile");
        player.WaitForScene("Profile");
        player.Picture("profile 1 frames", after: 1);
        player.Click("PICTURE");
        player.Picture("profile 2 faces", after: .5f);
        player.Click("ABOUT ME");
        player.Picture("profile 3 about", after: .5f);
        player.Click("INVITE");
        player.Picture("profile 4 invite", after: .5f);
    });
}
