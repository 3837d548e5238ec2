/*
 * Takes a picture of the title page with the pointer on PLAY, then checks that the button leads to
 * login.
 */
using Dorvane.Client.Tests.Playing;

namespace Dorvane.Client.Tests;

[Collection(ScreenCollection.Name)]
public sealed class LandingGallery(ScreenFixture screen)
{
    [Fact]
    public void Title() => screen.Play(player =>
    {
        player.Wait(1);
        player.PointAt("PLAY");
        player.Picture("title");
        player.Click("PLAY");
        player.WaitForScene("Login");
    });
}
