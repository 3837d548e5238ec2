/*
 * Visits the fight club as a signed-in player and checks what its fighters, buttons and posters
 * do. Progress and team are changed before the club is opened, so that it is built with them. The
 * tests then find the fighters' views among the widgets and follow their poses, or click a button
 * and wait for the scene it leads to.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Club;

/// <summary>The fight club with the player's team.</summary>
[Collection(ScreenCollection.Name)]
public sealed class FightClubTests(ScreenFixture screen)
{
    [Fact]
    public void Team_members_pose_and_an_empty_place_leads_to_the_team_screen() => screen.Play(player =>
    {
        player.SignIn();
        var team = player.Game.Backend.Teams.getCurrentTeam()!.fighters;
        var missing = team[1]!;
        // The fighter is remembered first, because its name must not appear in the club once its
        // place is empty.
        team[1] = null;
        Open(player);
        var views = player.Widgets().OfType<FighterView>().ToList();
        Assert.Equal(3, views.Count);
        Assert.False(player.Sees(missing.name));
        // Two fighters pose at a time, with pauses of at most 20 seconds.
        player.WaitFor(() => views.Exists(static view => view.Pose != FigurePose.Idle));
        // More than two of the longest pauses, so poses also end and others begin before the test
        // goes on.
        player.Wait(45);

        player.Click("THE CLUB'S BOOKS");
        Assert.True(player.Sees("Clubs don't earn anything yet."));
        player.Click("CLOSE");
        player.Click("Add a fighter");
        player.WaitForScene("TeamSetup");
    });

    [Fact]
    public void A_friendly_match_begins_in_the_club_and_leads_back_there() => screen.Play(player =>
    {
        player.SignIn();
        Open(player);
        // Until then, the buttons can still move.
        player.Click("FRIENDLY MATCH");
        player.Click("FIGHT");
        player.WaitForScene("Play");
        // Nothing is lost, and the pause doesn't threaten with it.
        player.Press(Keys.Escape);
        // Seeing the button proves that the pause is open. Without this wait, the missing warning
        // below would prove nothing.
        player.WaitFor(() => player.Sees("GIVE UP"));
        Assert.False(player.Sees("Counts as a defeat"));
        player.Press(Keys.Escape);
        // Ends the match directly. The pause has been closed by the second Escape before.
        player.Fight.Battle.Victory();
        player.WaitForScene("PVPResult");
        player.Click("CONTINUE");
        player.WaitForScene("FightClub");
    });

    [Fact]
    public void Clicking_a_fighter_makes_it_strike_and_the_third_blow_is_returned() => screen.Play(player =>
    {
        player.SignIn();
        Open(player);
        player.Picture("club", after: 1);
        var team = player.Game.Backend.Teams.getCurrentTeam()!.fighters;
        var views = player.Widgets().OfType<FighterView>().ToList();
        for (var blow = 0; blow < 3; blow++)
        {
            player.Click(team[0]!.name);
            // Waiting for the other fighter to be hit makes each click a blow of its own. The
            // first view is the clicked fighter, the second its opponent.
            player.WaitFor(() => views[1].Pose == FigurePose.Damaged);
            if (blow == 2) player.Picture("club blow");
        }
        // Only the clicked fighter's own damaged pose shows that the third blow was answered.
        player.WaitFor(() => views[0].Pose == FigurePose.Damaged);
    });

    [Fact]
    public void Posters_on_the_wall_lead_to_the_boss_stages() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("story_mark = 2009");
        // The session's index is set along with the story mark, and both before the club opens.
        player.Game.Session.userStageIndex = 18;
        Open(player);
        player.Picture("club late", after: 1);
        player.Click("The Streets");
        player.WaitForScene("StageDetails");
        Assert.Equal("STG001_9", player.Game.Battle!.Stage);
    });

    /// <summary>
    /// Needs a scene with the club's button, such as the one after signing in. It returns only when
    /// the club is there, so widgets read afterwards belong to it.
    /// </summary>
    static void Open(GamePlayer player)
    {
        player.Click("CLUB");
        player.WaitForScene("FightClub");
    }
}
