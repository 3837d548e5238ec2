/*
 * Checks through the team requests which team is the current one after another was deleted and a
 * new one added.
 */
using System.Net.Http.Json;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests.Roster;

public class TeamTests
{
    /// <summary>A new team gets the number of a deleted one again, so it can come before all others.</summary>
    [Fact]
    public async Task A_new_team_does_not_fight_in_place_of_the_last_one()
    {
        await using var player = await LonePlayer.SignIn();
        var fighter = (await player.GetFighter()).fighter_id;
        var first = (await Add("First")).teams!.Single().teamId;
        await Add("Second");
        Assert.Null(await player.Refusal($"game/team/{player.Id}/delete", new Team.RemoveTeamRequest(first)));
        var teams = await Add("Third");
        // First is deleted and Third may take over its number, so Third could now lead the list.
        // The current team still has to be Second, whatever the order.
        Assert.Equal("Second", teams.teams!.Single(team => team.teamId == teams.currentTeamId).teamName);

        async Task<Rules.Messages.Teams> Add(string name) =>
            await (await player.Http.PutAsJsonAsync($"game/team/{player.Id}", new Team.AddTeamRequest(name, fighter))).Read<Rules.Messages.Teams>();
    }
}
