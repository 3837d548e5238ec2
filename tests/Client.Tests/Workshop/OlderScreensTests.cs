/*
 * Drives the older screens of the workshop: the stage map, the team editor and the dialogues.
 * Tests open a screen by its workshop entry, click through it and check the texts, and those of
 * the editor also compare the teams that the backend holds. Saving is a request, so they wait for
 * a message, an id or the next scene before they look at its result.
 */
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class OlderScreensTests(ScreenFixture screen)
{
    [Fact]
    public void The_older_map_continues_with_the_first_area_after_the_last() => screen.Open("Older stage map", player =>
    {
        player.Click("Description");
        player.Click("Street left");
        Assert.True(player.Sees("Concert"));
        player.Picture("workshop older map");
        player.Click("STG001_2");
        Assert.True(player.Sees("STG001_2"));
        // One step to the left of The Streets already leads to the Sky Tower. The nine steps to
        // the right further down must bring the Sky Tower back, which only works if the map goes
        // round.
        player.Click("Left");
        Assert.True(player.Sees("Sky Tower 03") && !player.Sees("The Streets 01"));
        player.Wait(10);
        player.Picture("workshop older map far");
        for (var area = 0; area < 9; area++) player.Click("Right");
        Assert.True(player.Sees("Sky Tower 01"));
    });

    [Fact]
    public void The_older_team_editor_assigns_and_saves_fighters() => screen.Open("Older team editor", player =>
    {
        var teams = player.Game.Backend.Teams;
        var team = teams.getSelectedTeam()!;
        // Places count from 1 on the screen and from 0 in the list, so this is the member in place
        // 2. Putting it into place 1 as well makes the duplicate that saving refuses.
        var second = team.fighters[1]!;
        player.Wait(1);
        player.Picture("workshop older team");
        player.Click("Place 1");
        // A place that is taken offers no ASSIGN until a fighter is picked. An empty place offers
        // it at once, which the test of the new team relies on.
        Assert.False(player.Sees("ASSIGN"));
        player.Click("Fighter " + second.fighter_id);
        player.Click(GameContent.BuiltIn.GetSkill(second.skills![0].skill_code)!.name);
        Assert.True(player.Sees("ACC "));
        player.Picture("workshop older picker");
        player.Click("ASSIGN");
        Assert.Equal(second, team.fighters[0]);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("each only once"));

        // Emptying place 2 removes the duplicate, and the team can be saved with a gap: fetching
        // it again gives the fighter followed by null.
        player.Click("Remove 2");
        player.Click("SAVE");
        player.WaitForScene("Workshop");
        // Fetches the team anew, so that the comparison doesn't just find the editor's own
        // changes.
        player.WaitFor(teams.fetchTeam());
        Assert.Equal([second.fighter_id, null], teams.getSelectedTeam()!.fighters.Take(2).Select(member => member?.fighter_id));
    });

    [Fact]
    public void The_older_team_editor_finds_a_member_in_a_long_roster() => screen.Open("Older team editor", player =>
    {
        // Fills the roster up to 30 with ids that follow its size, such as 912 after 12 fighters,
        // so the added ones differ from each other. The last one becomes the member in place 1,
        // and its card must be there as soon as the picker opens.
        var roster = player.Game.Session.fighters!;
        while (roster.Count < 30) roster.Add(Fighter.Create(Fighter.Class.Trickster, 900 + roster.Count, 1));
        player.Game.Backend.Teams.updateTeamMember(0, roster[^1].fighter_id);
        player.Click("Place 1");
        Assert.Contains(player.Widgets(), card => card.Id == $"Fighter {roster[^1].fighter_id}");
    });

    [Fact]
    public void The_older_team_editor_creates_and_names_a_team() => screen.Open("Older team editor", player =>
    {
        var teams = player.Game.Backend.Teams;
        player.Click("NEW TEAM");
        player.Click("Place 4");
        player.Click("ASSIGN");
        player.Click("Rename");
        player.Erase();
        // Only letters and digits survive: the space, the hyphen and the exclamation mark are
        // dropped, which leaves Team1.
        player.Type("Te am-1!");
        player.Picture("workshop older team name");
        player.Click("SAVE NAME");
        player.Click("CLOSE");
        Assert.Equal("Team1", teams.getSelectedTeam()!.teamName);
        player.Click("SAVE");
        // The id becomes positive once the new team has been saved. The editor stays open after
        // this first save, and the second one leads back to the workshop.
        player.WaitFor(() => teams.getSelectedTeam()!.teamId > 0);
        player.Picture("workshop older new team");
        player.Click("SAVE");
        player.WaitForScene("Workshop");
        player.Click("Older team editor");
        player.Click("NEW TEAM");
        // Leaving without saving must discard the team just begun, so the count remains 2.
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");
        Assert.Equal(2, teams.getTeams().Count);
    });

    [Fact]
    public void Clicks_speed_up_an_older_dialogue() => screen.Open("Older dialogues", player =>
    {
        player.Wait(1);
        player.Picture("workshop older dialogues");
        player.Click("STG001_1");
        // Space shows the rest of the line at once, so its text can be checked without waiting.
        player.Press(Keys.Space);
        Assert.True(player.Sees("a little after midnight"));
        player.Wait(1);
        player.Picture("workshop older dialogue System");
        // Each round clicks just once and expects the whole line and its speaker immediately,
        // without a wait between click and check.
        foreach (var (line, name) in (ReadOnlySpan<(string, string)>)[("never been this quiet", "Trickster"),
            ("pay the toll", "Thug Girl"), ("Take your places", "Riko"), ("Yes, coach!", "All")])
        {
            player.Wait(2);
            player.Click(new Point(960, 300));
            Assert.True(player.Sees(line) && player.Sees(name));
            player.Wait(2);
            player.Picture("workshop older dialogue " + name);
        }
        player.Press(Keys.Space);
        player.WaitForScene("Workshop");
    });

    [Fact]
    public void The_older_intro_continues_by_itself_and_a_stage_without_dialogue_starts_at_once() => screen.Open("Older dialogues", player =>
    {
        player.Click("STG000_0");
        // No clicks from here on: the intro has to reach its next lines by time alone.
        player.Wait(4.5f);
        Assert.True(player.Sees("others keep order"));
        player.WaitFor(() => player.Sees("From Friday on"));
        player.Wait(2);
        player.Picture("workshop older intro");
        player.WaitFor(() => player.Sees("last train"));
        player.Press(Keys.Escape);
        player.WaitForScene("Workshop");

        // The stage is stored before the screen opens again, which then offers it. It has no
        // dialogue, so the click leads straight to Play.
        player.Game.Settings.SetString("stage", "STG002_3");
        player.Click("Older dialogues");
        player.Click("STG002_3");
        player.WaitForScene("Play");
    });
}
