using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Undoes a change of the team or of its gear. It is created before the change.</summary>
/// <param name="Call">The words on the button.</param>
/// <param name="News">What the player is told afterwards.</param>
/// <param name="Earlier">Undoes the change before this one.</param>
sealed record TeamUndo(string Call, string News, Func<Task> Run, TeamUndo? Earlier = null)
{
    public static TeamUndo OfGear(GameHost game, TeamUndo? earlier) => new("UNDO GEAR", "The gear is back where it was", new WornGear(game).PutOn, earlier);

    /// <summary>Restores the members of a team, and the gear of all fighters.</summary>
    public static TeamUndo OfMembers(GameHost game, Team team)
    {
        var (members, worn) = (team.fighters.ConvertAll(static member => member?.fighter_id), new WornGear(game));
        return new("OLD TEAM BACK", "Your old team is back", async () =>
        {
            await game.Backend.Teams.Store(team, team.teamName, members.ConvertAll(game.Session.getFighterById));
            await worn.PutOn();
        });
    }
}
