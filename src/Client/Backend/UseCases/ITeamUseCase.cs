using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace DV;

/// <summary>The player's teams. The selected team is shown on the screen, the current one fights in the stages.</summary>
public interface ITeamUseCase
{
    List<Team> getTeams();
    Team? getCurrentTeam();
    Team? getSelectedTeam();
    /// <summary>The members of the current team, from the front, with the current data of each.</summary>
    List<Fighter> GetMembers();
    int getCurrentTeamId();
    int getSelectedTeamId();
    /// <summary>Makes a team both the current and the selected one.</summary>
    void setCurrentTeamId(int teamId);
    void setSelectedTeamId(int teamId);

    /// <summary>Loads the teams. A player without any gets a first team, which is saved.</summary>
    Task fetchTeam();

    /// <summary>Saves a new team on the server, which gives it an id, and selects it.</summary>
    Task AddNewTeam(Team t);
    Task UpdateTeam(Team t);
    /// <summary>Saves a team, new or not, with this name and these members. If the server refuses, the team stays as it was.</summary>
    Task Store(Team t, string name, IEnumerable<Fighter?> members);
    /// <summary>Deletes a saved team. Wherever it was chosen, another one takes its place.</summary>
    Task RemoveTeam(Team t);
    /// <summary>Removes a team that hasn't been saved.</summary>
    void RemoveTeamInSession(Team t);
    /// <summary>Adds an empty team and selects it. It isn't saved yet.</summary>
    void AddTempTeam();

    /// <summary>Chooses a team for a purpose: 0 the stages, 1 attacking in the arena, 2 defending there.</summary>
    Task SelectTeam(int teamID, int type);

    /// <summary>Puts a fighter into a position of the selected team. An unknown id leaves the position empty.</summary>
    void updateTeamMember(int position, int fighterId);

    /// <summary>Fills the free places of a line-up with the fighters whose skills fit each place best, of several the most trained.</summary>
    Fighter?[] AutoAssign(IReadOnlyCollection<Fighter?> lineUp);

    /// <summary>The selected team with the current data of its fighters. Null if no team is selected.</summary>
    Team? UpdateTeamFighters();

    Team getTutorialTeam();
    /// <summary>Copies of the fighters at level 1 and without equipment, so that all players have the same chances in the tournament.</summary>
    Team getTourmentTeam();

    /// <summary>The team that fights on a stage: the player's own one, except in the tutorial and the tournament.</summary>
    Team? GetTeamFor(BaseStage stage);

    /// <summary>The power with which the fighters came. Screens add what they have gained since.</summary>
    int GetTeamPower(IEnumerable<Fighter?>? fighters);
}
