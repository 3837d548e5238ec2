/*
 * Downloads a file in the workshop, checks that the profile's WebCache folder then holds two
 * files, and spoils the address to see both buttons report a 404.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class DownloadSceneTests(ScreenFixture screen)
{
    [Fact]
    public void A_file_comes_from_its_address() => screen.Open("Downloads", player =>
    {
        player.Click("DOWNLOAD FILE");
        player.WaitFor(() => player.Sees("fresh from the server"));
        player.Picture("workshop downloads");
        Assert.Equal(2, Directory.GetFiles(Path.Combine(player.Game.Options.Profile, "workshop", "WebCache")).Length);
        player.Click("Address");
        // End puts the cursor behind the address, so the x is appended to it.
        player.Press(Keys.End);
        player.Type("x");
        player.Click("DOWNLOAD FILE");
        player.WaitFor(() => player.Sees("There is no file: 404"));
        player.Click("READ PLAYER");
        player.WaitFor(() => player.Sees("404 (Not Found)"));
    });
}
