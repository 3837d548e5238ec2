using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Takes back a change of the team or of its gear.</summary>
/// <param name="Call">The words on the button.</param>
/// <param name="News">What the player is told afterwards.</param>
/// <param name="Earlier">Takes back the change before this one.</param>
sealed record WayBack(string Call, string News, Func<Task> Go, WayBack? Earlier = null)
{
    /// <summary>Back to what everybody wears now.</summary>
    public static WayBack ToGear(GameHost game, WayBack? earlier) => new("UNDO GEAR", "The gear is back where it was", new WornGear(game).PutOn, earlier);

    /// <summary>Back to the present members of a team, and to what everybody wears now.</summary>
    public static WayBack ToTeam(GameHost game, Team team)
    {
        var (members, worn) = (team.fighters.ConvertAll(static member => member?.fighter_id), new WornGear(game));
        return new("OLD TEAM BACK", "Your old team is back", async () =>
        {
            await game.Backend.Teams.Store(team, team.teamName, members.ConvertAll(game.Session.getFighterById));
            await worn.PutOn();
        });
    }
}
