using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;

namespace Dorvane.Client.Tests.Club;

/// <summary>The team among itself.</summary>
[Collection(ScreenCollection.Name)]
public sealed class FightClubTests(ScreenFixture screen)
{
    [Fact]
    public void Whoever_is_in_the_team_shows_off_and_an_empty_stand_waits_for_somebody() => screen.Play(player =>
    {
        player.SignIn();
        var team = player.Game.Backend.Teams.getCurrentTeam()!.fighters;
        var missing = team[1]!;
        team[1] = null;
        player.Click("CLUB");
        player.WaitForScene("FightClub");
        var views = player.Widgets().OfType<FighterView>().ToList();
        Assert.Equal(3, views.Count);
        Assert.False(player.Sees(missing.name));
        // Two of them at a time, each after 20 seconds at most.
        player.WaitFor(() => views.Exists(static view => view.Pose != FigurePose.Idle));
        player.Wait(1);
        player.Picture("club");
        player.Wait(45);

        player.Click("THE CLUB'S BOOKS");
        Assert.True(player.Sees("The club's books are coming soon!!"));
        player.Click("CLOSE");
        player.Click("Add a fighter");
        player.WaitForScene("TeamSetup");
    });
}
