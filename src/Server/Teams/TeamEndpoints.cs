/*
 * Serves the routes with which a player lists, adds, changes, deletes and selects teams of up to
 * four fighters. Routes with a user id in the path first pass it to RequireOwn, and their SQL then
 * works with the id of the request. Add and Update check the members before they write. Which team
 * serves which purpose stands in three columns of the player row, and GetTeams joins both into the
 * list that most routes answer with.
 */
namespace Dorvane.Server.Teams;

/// <summary>The player's teams, and which of them fights where.</summary>
static class TeamEndpoints
{
    /// <summary>From here on, each player has as many team ids as teams, and uses them again. Smaller ids were given out one after the other.</summary>
    const int FirstNumber = 100_000_000;

    // By the number that the game sends for each purpose.
    static readonly string[] Purposes = ["current_team_id", "attacker_team_id", "defender_team_id"];

    /// <summary>
    /// The names repeat the columns that GetTeams selects. Null means that no team is stored for
    /// that purpose.
    /// </summary>
    sealed record Chosen(long? current_team_id, long? attacker_team_id, long? defender_team_id);

    public static void Map(IEndpointRouteBuilder api)
    {
        // Selecting or updating twice writes the same values again. A repeated Add would insert
        // another team and a repeated Delete would find no row, so those routes go without the
        // mark.
        api.MapPost("/game/team/select", Select).WithMetadata(new HarmlessTwice());
        api.MapGet("/game/team/{userId:int}", (int userId, GameRequest request) => GetTeams(request, userId));
        api.MapPut("/game/team/{userId:int}", Add);
        api.MapPost("/game/team/{userId:int}", Update).WithMetadata(new HarmlessTwice());
        api.MapPost("/game/team/{userId:int}/delete", Delete);
        api.MapPost("/game/team/{userId:int}/select", (int userId, Team.RemoveTeamRequest body, GameRequest request) =>
        {
            request.RequireOwn(userId);
            // Type 0 is the first entry of Purposes, so this route sets current_team_id.
            Select(new SelectTeamRequest(body.teamId, 0), request);
            return GetTeams(request, userId);
        }).WithMetadata(new HarmlessTwice());
    }

    static Rules.Messages.Teams GetTeams(GameRequest request, int userId)
    {
        request.RequireOwn(userId);
        var teams = request.Query<Team>("""
            SELECT team_id AS teamId, name AS teamName, fighter_1 AS fighterId1, fighter_2 AS fighterId2, fighter_3 AS fighterId3, fighter_4 AS fighterId4
            FROM team WHERE user_id = @UserId ORDER BY team_id
            """, new { request.UserId }).ToList();
        var chosen = request.Find<Chosen>("SELECT current_team_id, attacker_team_id, defender_team_id FROM player WHERE user_id = @UserId", new { request.UserId })!;
        // Without a stored choice the team with the lowest id counts as current, because the query
        // sorts by team_id. Without teams it stays null.
        var current = (int?)chosen.current_team_id ?? teams.FirstOrDefault()?.teamId;
        foreach (var team in teams) team.selectedFlag = team.teamId == current;
        return new()
        {
            // Null, not an empty list, makes the game build the first team.
            teams = teams.Count > 0 ? teams : null,
            currentTeamId = current,
            attacker_team_id = (int?)chosen.attacker_team_id,
            defender_team_id = (int?)chosen.defender_team_id,
        };
    }

    static Rules.Messages.Teams Add(int userId, Team.AddTeamRequest body, GameRequest request)
    {
        request.RequireOwn(userId);
        if (request.Value<int>("SELECT count(*) FROM team WHERE user_id = @UserId", new { request.UserId }) >= Team.MostTeams)
            throw new Refusal($"You can have {Team.MostTeams} teams.");
        CheckMembers(request, body.fighterId1, body.fighterId2, body.fighterId3, body.fighterId4);
        // Without a choice the first team is the current one. The new team can come before it, and mustn't replace it.
        request.Execute("""
            UPDATE player SET current_team_id = (SELECT min(team_id) FROM team WHERE user_id = @UserId) WHERE user_id = @UserId AND current_team_id IS NULL
            """, new { request.UserId });
        // Each player has a block of MostTeams ids, and blocks don't overlap: if MostTeams were
        // 10, player 7 would have 100,000,070 to 100,000,079.
        var numbers = Enumerable.Range(FirstNumber + Team.MostTeams * userId, Team.MostTeams);
        // Takes the lowest free id of the block, so one that Delete has freed comes back. First
        // would throw on a full block, which the count check above prevents.
        var team_id = numbers.Except(request.Query<int>("SELECT team_id FROM team WHERE team_id BETWEEN @first AND @last",
            new { first = numbers.First(), last = numbers.Last() })).First();
        request.Execute("""
            INSERT INTO team (team_id, user_id, name, fighter_1, fighter_2, fighter_3, fighter_4)
            VALUES (@team_id, @UserId, @teamName, @fighterId1, @fighterId2, @fighterId3, @fighterId4)
            """, new { team_id, request.UserId, teamName = body.teamName.Trim(), body.fighterId1, body.fighterId2, body.fighterId3, body.fighterId4 });
        return GetTeams(request, userId);
    }

    static Rules.Messages.Teams Update(int userId, Team.UpdateTeamRequest body, GameRequest request)
    {
        request.RequireOwn(userId);
        CheckMembers(request, body.fighterId1, body.fighterId2, body.fighterId3, body.fighterId4);
        // With the user id in the WHERE clause, another player's team matches no row, just like an
        // unknown id, and the answer is not found.
        var isFound = request.Execute("""
            UPDATE team SET name = @teamName, fighter_1 = @fighterId1, fighter_2 = @fighterId2, fighter_3 = @fighterId3, fighter_4 = @fighterId4
            WHERE team_id = @teamId AND user_id = @UserId
            """, new { request.UserId, body.teamId, teamName = body.teamName.Trim(), body.fighterId1, body.fighterId2, body.fighterId3, body.fighterId4 }) > 0;
        return isFound ? GetTeams(request, userId) : throw Refusal.NotFound("This team");
    }

    static Rules.Messages.Teams Delete(int userId, Team.RemoveTeamRequest body, GameRequest request)
    {
        request.RequireOwn(userId);
        var isFound = request.Execute("DELETE FROM team WHERE team_id = @teamId AND user_id = @UserId", new { body.teamId, request.UserId }) > 0;
        return isFound ? GetTeams(request, userId) : throw Refusal.NotFound("This team");
    }

    static CommonResponse Select(SelectTeamRequest body, GameRequest request)
    {
        // A column name can't be an SQL parameter, so it comes from the fixed list: type 1 writes
        // attacker_team_id. EXISTS keeps the old choice unless the team is the player's own.
        var isFound = request.Execute($"""
            UPDATE player SET {Purposes[body.type]} = @team_id
            WHERE user_id = @UserId AND EXISTS (SELECT 1 FROM team WHERE team_id = @team_id AND user_id = @UserId)
            """, new { body.team_id, request.UserId }) > 0;
        return isFound ? new() : throw Refusal.NotFound("This team");
    }

    static void CheckMembers(GameRequest request, params int?[] members)
    {
        // Empty places are null, and OfType drops them. The query counts a fighter once even if it
        // is named twice: 5, 5, 8 and null give at most 2 against 3, which is refused.
        var fighters = members.OfType<int>().ToList();
        var own = request.Value<int>("SELECT count(*) FROM fighter WHERE user_id = @UserId AND fighter_id IN @fighters", new { request.UserId, fighters });
        if (own != fighters.Count) throw new Refusal("A team needs your own fighters, each only once.");
    }
}
