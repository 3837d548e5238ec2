using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <summary>The player's teams. The selected team is the one on the screen, the current one goes into the stages.</summary>
public interface ITeamUseCase
{
    List<Team> getTeams();
    Team? getCurrentTeam();
    Team? getSelectedTeam();
    int getCurrentTeamId();
    int getSelectedTeamId();
    /// <summary>Makes a team both the current and the selected one.</summary>
    void setCurrentTeamId(int teamId);
    void setSelectedTeamId(int teamId);

    /// <summary>Loads the teams. A player without any gets the first one made and stored.</summary>
    Task fetchTeam();

    /// <summary>Stores a team on the server, which gives it its number. It becomes the selected one.</summary>
    Task AddNewTeam(Team t);
    Task UpdateTeam(Team t);
    /// <summary>Deletes a stored team. Another one takes its place wherever it was chosen.</summary>
    Task RemoveTeam(Team t);
    /// <summary>Drops a team that was never stored.</summary>
    void RemoveTeamInSession(Team t);
    /// <summary>Puts an empty team beside the others and selects it, until it is stored.</summary>
    void AddTempTeam();

    /// <summary>Chooses a team: 0 for the stages, 1 to attack in the arena, 2 to defend there.</summary>
    Task SelectTeam(int teamID, int type);

    /// <summary>Puts a fighter of the roster into a place of the selected team; a number that nobody has empties it.</summary>
    void updateTeamMember(int position, int fighterId);

    /// <summary>Fills the selected team, or a new first one, with the fighters whose skills suit each place best.</summary>
    void AutoAssign(bool isInitial);

    /// <summary>The selected team with its fighters as the roster has them now. Null when no team is selected.</summary>
    Team? UpdateTeamFighters();

    Team getTutorialTeam();
    /// <summary>Copies at the first level and with nothing on: everybody starts the tournament even.</summary>
    Team getTourmentTeam();

    /// <summary>Who fights on a stage: the player's own team, but for the lesson and the tournament.</summary>
    Team? GetTeamFor(BaseStage stage);

    int GetTeamPower(IEnumerable<Fighter?>? fighters);
}
