/*
 * Tries the prototypes of the workshop: the mode selection, the offline lobby with its inventory,
 * teams and map, and the town. Most of the tests click through the screens and read the texts,
 * while a few call the rules behind them directly, without a screen: the look of each class, the
 * level for an amount of experience, and the grid that decides which fighters a team is offered.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Workshop.Prototypes;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class PrototypeTests(ScreenFixture screen)
{
    [Fact]
    public void Only_the_adventure_leads_into_the_offline_lobby() => screen.Open("Mode selection", player =>
    {
        player.Wait(1);
        player.Picture("workshop mode selection");
        player.Click("ADVENTURE");
        player.WaitForScene("MainLobby");
        Assert.True(player.Sees("ADVENTURE Mode isSelected"));
        // The choice is also stored in the settings, not just shown in the lobby.
        Assert.Equal("ADVENTURE", player.Game.Settings.GetString("ModeSelected"));
        // Pictures load in the background, and the screenshot would differ from run to run if some
        // were missing.
        player.WaitFor(() => player.Game.Pictures.Unfinished == 0);
        player.Press(Keys.D5);
        player.Wait(.2f);
        player.Picture("workshop lobby");
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
    });

    /// <summary>
    /// The inventory remembers the kind of thing it listed last. After ITEMS and a reopening,
    /// Goldbar can be clicked without choosing ITEMS again.
    /// </summary>
    [Fact]
    public void The_inventory_opens_with_what_it_listed_last() => screen.Open("Offline lobby", player =>
    {
        player.Click("INVENTORY");
        player.Click("ALL");
        player.Click("N ARD009");
        player.Picture("workshop lobby inventory");
        Assert.True(player.Sees("LEVEL5"));
        player.Click("ITEMS");
        player.Click("G Holobar");
        Assert.True(player.Sees("Holobar"));
        player.Press(Keys.Escape);
        player.Click("INVENTORY");
        player.Click("G Goldbar");
        player.Picture("workshop lobby item");
        // The team page lists fighters, too, so the inventory opens with them afterwards.
        player.Press(Keys.Escape);
        player.Click("FIGHTER TEAMS");
        player.Press(Keys.Escape);
        player.Click("INVENTORY");
        // Works only if the inventory lists fighters again, since no filter has been clicked after
        // reopening.
        player.Click("N ARD009");
    });

    [Fact]
    public void A_team_is_filled_swapped_and_emptied() => screen.Open("Offline lobby", player =>
    {
        player.Click("FIGHTER TEAMS");
        Assert.True(player.Sees("12FIGHTERS"));
        player.Click("Fill 1");
        player.Click("N ARD001");
        player.Click("Fill 2");
        player.Picture("workshop lobby pick");
        player.Click("N BDG002");
        Assert.True(player.Sees("MEMBER 1") && player.Sees("MEMBER 2"));
        // Clicking a member and then an empty place moves the member: place 2 becomes empty and
        // place 4 is taken.
        player.Click("Place 2");
        player.Click("Place 4");
        Assert.True(player.Sees("MEMBER 4") && !player.Sees("MEMBER 2"));
        player.Picture("workshop lobby team");
        // REMOVE comes first and the place second; the click on place 1 then empties it instead of
        // choosing its member.
        player.Click("REMOVE");
        player.Click("Place 1");
        Assert.False(player.Sees("MEMBER 1"));
        // Each team keeps its own places: TEAM 2 has nobody in place 4, and going back to TEAM 1
        // shows its member again.
        player.Click("TEAM 2");
        Assert.False(player.Sees("MEMBER 4"));
        player.Click("TEAM 1");
        Assert.True(player.Sees("MEMBER 4"));
    });

    [Fact]
    public void Teams_of_pictures_are_saved() => screen.Open("Offline lobby", player =>
    {
        player.Click("PICTURE INVENTORY");
        player.Click("GAME");
        player.Click("G Holobar");
        player.Picture("workshop picture inventory");
        player.Press(Keys.Escape);
        player.Click("PICTURE TEAMS");
        player.Click("Fill 3");
        player.Click("N STK004");
        // The first Escape closes the team page, the second leaves the lobby. Opening the lobby
        // anew shows whether the team was saved or only kept by the page.
        player.Press(Keys.Escape);
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
        player.Click("Offline lobby");
        player.Click("PICTURE TEAMS");
        // Team members show the number of their position.
        Assert.Contains("3", player.Texts);
        player.Picture("workshop picture teams");
    });

    [Fact]
    public void The_map_continues_with_the_first_area_after_the_last() => screen.Open("Offline lobby", player =>
    {
        player.Click("MAP");
        // The areas are numbered from 0 to 8, so a step to the left of 0 gives 8, and a step to
        // the right of that gives 0 again.
        player.Click("Left");
        Assert.Contains("8", player.Texts);
        player.Wait(10);
        player.Picture("workshop map");
        player.Click("Right");
        Assert.Contains("0", player.Texts);
    });

    /// <summary>
    /// A class that is added without a figure fails here, because the test goes through the whole
    /// list of classes.
    /// </summary>
    [Fact]
    public void Every_class_has_a_figure() => Assert.All(FighterClasses.Each, kind => Assert.NotNull(MainLobbyCreateCha.LookOf(kind)));

    /// <summary>
    /// With 99 points a fighter is still on level 1, having gained 99 of the 100 it takes. The
    /// 100th point starts level 2 with 0 of 150. On level 6, the highest, gain and span are both 0,
    /// however many points there are.
    /// </summary>
    [Theory]
    [InlineData(99, 1, 99, 100, false)]
    [InlineData(100, 2, 0, 150, false)]
    [InlineData(1000, 6, 0, 0, true)]
    [InlineData(5000, 6, 0, 0, true)]
    public void The_level_follows_from_the_experience(int exp, int level, int gained, int span, bool isMax) =>
        Assert.Equal((level, gained, span, isMax), LobbyContent.LevelCalculate(LobbyContent.ExpDataList, exp));

    [Fact]
    public void A_replaced_fighter_is_offered_again_once_the_team_is_shown_anew()
    {
        var teams = new TeamGrid<string>();
        // Riko can join each of the teams, so being in one doesn't bar a fighter from the others.
        // The loop ends with the last team selected, and the steps below work on that one.
        for (var team = 0; team < TeamGrid<string>.Teams; team++)
        {
            teams.TeamChangeClick(team);
            Fill(0, "Riko");
            Assert.Equal("Riko", teams[0]);
        }
        // Mara takes Riko's place, but choosing for another place still doesn't offer Riko. Only
        // selecting the team again, even though it is the current one, makes Riko available.
        Fill(0, "Mara");
        teams.TeamRollClick(1);
        Assert.False(teams.IsOffered("Riko"));
        teams.TeamChangeClick(teams.Team);
        Assert.True(teams.IsOffered("Riko"));

        // The place has to be chosen first, because ItemClick puts the fighter into the place
        // chosen last.
        void Fill(int place, string fighter)
        {
            teams.TeamRollClick(place);
            teams.ItemClick(fighter);
        }
    }

    [Fact]
    public void The_first_fighter_walks_through_the_town() => screen.Open("Town", player =>
    {
        player.Picture("workshop town");
        // Single also makes sure that the town shows exactly one fighter at the top level of the
        // scene.
        var figure = player.Game.Scenes.Current!.Root.Widgets.OfType<FighterView>().Single();
        player.Press(Keys.Left);
        Assert.True(figure.IsMirrored);
        player.Press(Keys.Right);
        Assert.False(figure.IsMirrored);
        player.Press(Keys.K);
        Assert.True(player.Sees("Skill Open!!"));
        player.Press(Keys.Z);
        // The pose is read shortly after the key, while the blow is still going on.
        player.Wait(.2f);
        Assert.Equal(FigurePose.AtkHard, figure.Pose);
        player.Picture("workshop town blow");
    });
}
