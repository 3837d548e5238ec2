/*
 * Reads and changes the player's teams at one address, where the HTTP method tells adding (PUT)
 * from updating (POST), and deletion has its own subpath.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>Requests about the player's teams.</summary>
public sealed class TeamRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client) : BaseApiRepository(session, config, client)
{
    /// <summary>
    /// Built on each use, so it follows the session's current user id. Inside this class it hides
    /// System.IO.Path.
    /// </summary>
    string Path => "/game/team/" + Session.getUserId();

    public Task<Teams> GetTeams() => Get<Teams>(Path);
    public Task<Teams> AddTeam(Team team) => Put<Teams>(Path, team.getAddTeamRequest());
    public Task<Teams> UpdateTeam(Team team) => Post<Teams>(Path, team.getUpdateTeamRequest());
    public Task<Teams> RemoveTeam(Team team) => Post<Teams>(Path + "/delete", team.getRemoveTeamRequest());
    public Task<CommonResponse> SelectTeam(int team_id, int type) => Post<CommonResponse>("/game/team/select", new SelectTeamRequest(team_id, type));
}
