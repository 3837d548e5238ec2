using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Arena;

/// <summary>The arena's opponents, leaderboard and battle log.</summary>
static class ArenaEndpoints
{
    const int RowsOfBoard = 50, RowsOfLog = 30, Opponents = 6, Near = 2 * Opponents;

    sealed record Player(long user_id, string player_name, string profile_image, long exp, long pvp_score, long? frame_id);
    sealed record Members(long team_id, long? fighter_1, long? fighter_2, long? fighter_3, long? fighter_4);
    sealed record Fight(long attacker_id, long defender_id, long battle_result, long earn_point, long is_flawless_victory, long time);

    const string PlayerColumns = "SELECT user_id, player_name, profile_image, exp, pvp_score, frame_id FROM player JOIN user USING (user_id)";

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/pvp/find-match",
            (FindMatchRequest body, GameRequest request, ArenaBoard board) => FindOpponent(request, board, body.user_email).AsOpponent(request.Address))
            .WithMetadata(new OnlyReads());
        api.MapGet("/pvp/find-match-list", (GameRequest request, ArenaBoard board) =>
            new MatchListResponse
            {
                opponent_list = [.. GetOpponents(request, board).Shuffle().Take(Opponents)
                    .OrderBy(rival => rival.Rank).Select(rival => rival.AsOpponent(request.Address))],
            }).WithMetadata(new AlikeForAll());
        api.MapPost("/pvp/match-making", (MatchMakingRequest body, GameRequest request, ArenaBoard board) => new MatchMakingResponse
        {
            attacker = FindOpponent(request, board, body.attacker_email).AsMatchData(request.Address),
            defender = FindOpponent(request, board, body.defender_email).AsMatchData(request.Address),
        }).WithMetadata(new OnlyReads());
        // Without pictures for screens that only show names and scores. Pictures and teams make the answer hundreds of times as long.
        api.MapGet("/pvp/leaderboard", (GameRequest request, ArenaBoard board, string? pictures) =>
            new PVPLeaderboardResponse { scores = [.. board.Get(request).Take(RowsOfBoard).Select(rival => rival.AsRow(request.Address, hasPictures: pictures != "false"))] })
            .WithMetadata(new SameForAll(static asked => $"{asked["pictures"] == "false"}"));
        api.MapGet("/pvp/battle-log", (GameRequest request, ArenaBoard board) => new BattleLogResponse { battle_log = GetLog(request, board.Get(request)) })
            .WithMetadata(new AlikeForAll());
    }

    /// <summary>The place on the board that a score is worth.</summary>
    public static int GetArenaRank(this GameRequest request, int score) =>
        1 + Bots.CountAbove(score) + request.Value<int>("SELECT coalesce(sum(players), 0) FROM arena_score WHERE score > @score", new { score });

    public static IEnumerable<Rival> ReadBoard(this GameRequest request) =>
        request.Query<Player>(PlayerColumns
            + " WHERE user_id IN (SELECT user_id FROM player WHERE pvp_score > 0 ORDER BY pvp_score DESC LIMIT @RowsOfBoard)", new { RowsOfBoard })
            .Select(player => Describe(request, player)).Concat(Bots.Rivals)
            .OrderByDescending(rival => rival.Score).Select((rival, index) => rival with { Rank = index + 1 });

    /// <summary>Players and bots with a team whose scores are nearest to the player's. Each list shows a random part of them. A single fighter may reach nobody.</summary>
    static IEnumerable<Rival> GetOpponents(GameRequest request, ArenaBoard board)
    {
        var score = request.GetStatus().pvp.pvp_score;
        return board.Get(request).Where(rival => rival.UserId != request.UserId && rival.Fighters.Count > 1)
            .OrderBy(rival => Math.Abs(rival.Score - score)).Take(Near);
    }

    /// <summary>False for a bot that the player's list of opponents never shows, because enough others are nearer in score.</summary>
    public static bool MayFight(this GameRequest request, Rival rival)
    {
        var score = request.GetStatus().pvp.pvp_score;
        return !Bots.Exist(rival.UserId) || Bots.Rivals.Count(bot => Math.Abs(bot.Score - score) < Math.Abs(rival.Score - score)) < Near;
    }

    /// <summary>The player with this e-mail address; without one, the opponent nearest in score.</summary>
    static Rival FindOpponent(GameRequest request, ArenaBoard board, string? email)
    {
        if (string.IsNullOrEmpty(email)) return GetOpponents(request, board).First();
        var name = email.Split('@')[0];
        var id = name.StartsWith("player") && int.TryParse(name["player".Length..], out var number) ? number : 0;
        return FindRival(request, id) is { } rival ? Rank(request, rival) : throw Refusal.NotFound("This player");
    }

    /// <summary>A player with the team that defends, or a bot; null for an unknown id.</summary>
    public static Rival? FindRival(this GameRequest request, int userId) =>
        Bots.Find(userId)
        ?? (request.Find<Player>(PlayerColumns + " WHERE user_id = @userId", new { userId }) is { } player ? Describe(request, player) : null);

    /// <summary>The signed-in player with the chosen team, or else with the one that defends.</summary>
    public static MatchData GetMatchData(this GameRequest request, int team) =>
        Rank(request, Describe(request, request.Find<Player>(PlayerColumns + " WHERE user_id = @UserId", new { request.UserId })!, team)).AsMatchData(request.Address);

    /// <summary>Adds the rank of a single player. On the board it follows from the order.</summary>
    static Rival Rank(GameRequest request, Rival rival) => rival with { Rank = request.GetArenaRank(rival.Score) };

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

    static List<BattleLog> GetLog(GameRequest request, List<Rival> board) =>
    [
        .. request.Query<Fight>("""
            SELECT attacker_id, defender_id, battle_result, earn_point, is_flawless_victory, time FROM
            (
                -- As many of the player's own attacks as of the others', so that frequent attackers don't crowd them out.
                -- Each half ends early: thousands can have attacked the same player.
                SELECT * FROM
                (
                    SELECT * FROM (SELECT * FROM battle_log WHERE attacker_id = @UserId ORDER BY log_id DESC LIMIT @RowsOfLog)
                    UNION ALL
                    SELECT * FROM
                    (
                        SELECT * FROM battle_log
                        WHERE defender_id = @UserId AND attacker_id <> @UserId
                            -- A live battle has a row for each player: only the own one is shown.
                            AND NOT EXISTS (SELECT 1 FROM battle_log own WHERE own.attacker_id = @UserId AND own.defender_id = battle_log.attacker_id AND own.time = battle_log.time)
                        ORDER BY log_id DESC LIMIT @RowsOfLog
                    )
                )
                ORDER BY row_number() OVER (PARTITION BY attacker_id = @UserId ORDER BY log_id DESC) LIMIT @RowsOfLog
            )
            ORDER BY log_id DESC
            """, new { request.UserId, RowsOfLog }).ToList().Select(fight =>
        {
            var isAttack = fight.attacker_id == request.UserId;
            var id = (int)(isAttack ? fight.defender_id : fight.attacker_id);
            var opponent = board.Find(rival => rival.UserId == id) ?? FindRival(request, id);
            return new BattleLog
            {
                attacker_id = (int)fight.attacker_id,
                defender_id = (int)fight.defender_id,
                battle_result = (int)fight.battle_result,
                // Only attackers win or lose points.
                earn_point = isAttack ? (int)fight.earn_point : 0,
                is_flawless_victory = fight.is_flawless_victory != 0,
                battle_datetime = DateTimeOffset.FromUnixTimeSeconds(fight.time).ToString("yyyy-MM-dd HH:mm"),
                opponent_name = opponent?.Name ?? (id == 0 ? BattleLog.NameOfBots(fight.time) : ""),
                opponent_profile_image = opponent?.Picture ?? "",
                opponent_level = opponent?.Level ?? 1,
                opponent_pvp_score = opponent?.Score ?? 0,
                opponent_equipped_frame_id = opponent?.Frame,
                opponent_team = opponent?.FightersAt(request.Address) ?? [],
            };
        }),
    ];
}
