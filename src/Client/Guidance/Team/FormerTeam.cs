using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The members of a team before it is changed, and what everybody wears then.</summary>
sealed class FormerTeam(GameHost game, Team team)
{
    /// <summary>The words on the button that brings it back.</summary>
    public const string Call = "OLD TEAM BACK";

    readonly List<int?> _members = team.fighters.ConvertAll(static member => member?.fighter_id);
    readonly WornGear _worn = new(game);

    public async Task Return()
    {
        await game.Backend.Teams.Store(team, team.teamName, _members.ConvertAll(game.Session.getFighterById));
        await _worn.PutOn();
    }
}
