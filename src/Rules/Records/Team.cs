using System.Text.Json.Serialization;
using Dorvane.Rules.Messages;

namespace Dorvane.Rules.Records;

/// <summary>Up to four fighters who go into battle together.</summary>
public sealed class Team
{
    public const int Size = 4;

    /// <summary>How many teams a player can have.</summary>
    public const int MostTeams = 11;

    /// <summary>The id of a team that the server doesn't know yet.</summary>
    public const int NotStored = -1;

    /// <summary>Stands for the id of the current team.</summary>
    public const int Current = 0;

    /// <summary>The club's own teams for the tutorial and the tournament, from the front to the back, by their token ids.</summary>
    public static readonly int[] OfLesson = [1002, 1001], OfTournament = [1002, 1001, 1003, 1004];

    public int teamId;
    public string teamName = "";
    public int? fighterId1;
    public int? fighterId2;
    public int? fighterId3;
    public int? fighterId4;
    public bool selectedFlag;

    /// <summary>The fighters by slot; an empty slot is null.</summary>
    [JsonIgnore] public List<Fighter?> fighters = [];

    [JsonIgnore] public int?[] FighterIds => [fighterId1, fighterId2, fighterId3, fighterId4];

    public bool hasFighterId(int fighterId) => fighters.Exists(fighter => fighter?.fighter_id == fighterId);

    /// <summary>Copies the ids of the members into the fields that the server uses.</summary>
    public void KeepMembers() => (fighterId1, fighterId2, fighterId3, fighterId4) = (IdAt(0), IdAt(1), IdAt(2), IdAt(3));

    public AddTeamRequest getAddTeamRequest() => new(teamName, IdAt(0), IdAt(1), IdAt(2), IdAt(3));
    public UpdateTeamRequest getUpdateTeamRequest() => new(teamId, teamName, IdAt(0), IdAt(1), IdAt(2), IdAt(3));
    public RemoveTeamRequest getRemoveTeamRequest() => new(teamId);

    int? IdAt(int slot) => fighters.ElementAtOrDefault(slot)?.fighter_id;

    public sealed record AddTeamRequest([Name(30)] string teamName, int? fighterId1 = null, int? fighterId2 = null, int? fighterId3 = null, int? fighterId4 = null);
    public sealed record UpdateTeamRequest(int teamId, [Name(30)] string teamName, int? fighterId1 = null,
        int? fighterId2 = null, int? fighterId3 = null, int? fighterId4 = null);
    public sealed record RemoveTeamRequest(int teamId);
}
