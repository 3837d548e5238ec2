namespace Dorvane.Client.Tests.Startup;

[Collection(ScreenCollection.Name)]
public sealed class StartupGallery(ScreenFixture screen)
{
    [Fact]
    public void From_the_title_to_the_lobby() => screen.Play(player =>
    {
        player.Picture("startup 1 title", after: 1.5f);
        player.WaitForScene("Login");
        player.WaitFor(() => player.Sees("PLAY"));
        player.Picture("startup 2 first start");
        player.Click("PLAY");
        player.Wait(.5f);
        player.Type("Riko");
        player.Picture("startup 3 name");
        player.Click("THAT'S ME");
        player.WaitFor(() => player.Sees("20%") || player.Sees("9%"));
        player.Picture("startup 4 loading");
        player.WaitForScene("Play");
    });
}
