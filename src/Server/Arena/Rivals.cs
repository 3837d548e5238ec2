using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Arena;

/// <summary>Loads the players of the arena with their teams. Bots stand among them.</summary>
static class Rivals
{
    /// <summary>How many players the board loads, and how many rows everybody sees.</summary>
    public const int RowsOfBoard = 50;

    sealed record Player(long user_id, string player_name, string profile_image, long exp, long pvp_score, long? frame_id);
    sealed record Members(long team_id, long? fighter_1, long? fighter_2, long? fighter_3, long? fighter_4);

    const string PlayerColumns = "SELECT user_id, player_name, profile_image, exp, pvp_score, frame_id FROM player JOIN user USING (user_id)";

    /// <summary>The place on the board that a score is worth.</summary>
    public static int GetArenaRank(this GameRequest request, int score) =>
        1 + Bots.CountAbove(score) + request.Value<int>("SELECT coalesce(sum(players), 0) FROM arena_score WHERE score > @score", new { score });

    /// <summary>The best players and all bots, the highest score first.</summary>
    public static IEnumerable<Rival> ReadBoard(this GameRequest request) =>
        request.Query<Player>(PlayerColumns
            + " WHERE user_id IN (SELECT user_id FROM player WHERE pvp_score > 0 ORDER BY pvp_score DESC LIMIT @RowsOfBoard)", new { RowsOfBoard })
            .Select(player => Describe(request, player)).Concat(Bots.Rivals)
            .OrderByDescending(rival => rival.Score).Select((rival, index) => rival with { Rank = index + 1 });

    /// <summary>A player with the team that defends, or a bot; null for an unknown id.</summary>
    public static Rival? FindRival(this GameRequest request, int userId) =>
        Bots.Find(userId)
        ?? (request.Find<Player>(PlayerColumns + " WHERE user_id = @userId", new { userId }) is { } player ? Describe(request, player) : null);

    /// <summary>The signed-in player with the chosen team, or else with the one that defends.</summary>
    public static MatchData GetMatchData(this GameRequest request, int team) =>
        request.Rank(Describe(request, request.Find<Player>(PlayerColumns + " WHERE user_id = @UserId", new { request.UserId })!, team)).AsMatchData(request.Address);

    /// <summary>Adds the rank of a single player. On the board it follows from the order.</summary>
    public static Rival Rank(this GameRequest request, Rival rival) => rival with { Rank = request.GetArenaRank(rival.Score) };

    static Rival Describe(GameRequest request, Player player, int chosen = 0)
    {
        var id = (int)player.user_id;
        var team = request.Find<Members>("""
            SELECT team_id, fighter_1, fighter_2, fighter_3, fighter_4 FROM team
            WHERE team_id = coalesce(
                (SELECT team_id FROM team WHERE user_id = @id AND team_id = @chosen),
                (SELECT coalesce(defender_team_id, current_team_id, (SELECT min(team_id) FROM team WHERE user_id = @id)) FROM player WHERE user_id = @id))
            """, new { id, chosen });
        var members = new[] { team?.fighter_1, team?.fighter_2, team?.fighter_3, team?.fighter_4 }.OfType<long>().Select(static member => (int)member).ToList();
        var fighters = request.GetFighters(id, members);
        // The game asks everybody for a name, but other programs can leave it out.
        var name = player.player_name.Length > 0 ? player.player_name : $"player{id}";
        return new Rival(id, (int)(team?.team_id ?? 0), name, player.profile_image,
            Growth.Player((int)player.exp).Level, (int)player.pvp_score, (int?)player.frame_id,
            [.. fighters.OrderBy(fighter => members.IndexOf(fighter.fighter_id))]);
    }
}
