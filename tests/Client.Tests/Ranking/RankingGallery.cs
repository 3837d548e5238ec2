namespace Dorvane.Client.Tests.Ranking;

[Collection(ScreenCollection.Name)]
public sealed class RankingGallery(ScreenFixture screen)
{
    [Fact]
    public void Ranking() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("RANKING");
        player.WaitForScene("LeaderBoardNew");
        player.Wait(1);
        player.Picture("ranking 1 events");
        player.Click("STORY");
        player.Wait(1);
        player.Picture("ranking 2 story");
    });
}
