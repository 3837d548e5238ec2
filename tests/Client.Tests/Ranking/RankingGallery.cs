/*
 * Signs in, opens the leaderboards with the RANKING button and takes one picture of the events and
 * one of the STORY tab, each only once "#9000" is on the screen.
 */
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
        player.WaitFor(() => player.Sees("#9000"));
        player.Picture("ranking 1 events", after: 4);
        player.Click("STORY");
        player.WaitFor(() => player.Sees("#9000"));
        player.Picture("ranking 2 story", after: 1);
    });
}
