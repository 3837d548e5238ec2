using Dorvane.Server.Players;

namespace Dorvane.Server.Arena;

/// <summary>The arena's opponents, leaderboard and battle log.</summary>
static class ArenaEndpoints
{
    const int Opponents = 6, Near = 2 * Opponents;

    /// <summary>Of the player's own attacks, and of those by others.</summary>
    const int RowsOfLog = 20;

    sealed record Fight(long attacker_id, long defender_id, long battle_result, long earn_point, long is_flawless_victory, long time);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/pvp/find-match",
            (FindMatchRequest body, GameRequest request, ArenaBoard board) => FindOther(request, board, body.user_email, request.UserId).AsOpponent(request.Address))
            .WithMetadata(new OnlyReads()).RequireRateLimiting(Limits.LongAnswers);
        api.MapGet("/pvp/find-match-list", (GameRequest request, ArenaBoard board) =>
            new MatchListResponse
            {
                opponent_list = [.. GetOpponents(request, board).Shuffle().Take(Opponents)
                    .OrderBy(rival => rival.Rank).Select(rival => rival.AsOpponent(request.Address))],
            }).RequireRateLimiting(Limits.LongAnswers);
        api.MapPost("/pvp/match-making", (MatchMakingRequest body, GameRequest request, ArenaBoard board) =>
        {
            var attacker = FindOpponent(request, board, body.attacker_email);
            var defender = FindOther(request, board, body.defender_email, attacker.UserId);
            return new MatchMakingResponse { attacker = attacker.AsMatchData(request.Address), defender = defender.AsMatchData(request.Address) };
        }).WithMetadata(new OnlyReads()).RequireRateLimiting(Limits.LongAnswers);
        // Without pictures for screens that only show names and scores. Pictures and teams make the answer hundreds of times as long.
        api.MapGet("/pvp/leaderboard", (GameRequest request, ArenaBoard board, string? pictures) =>
            new PVPLeaderboardResponse { scores = [.. board.Get(request).Take(Rivals.RowsOfBoard).Select(rival => rival.AsRow(request.Address, hasPictures: pictures != "false"))] })
            .RequireRateLimiting(Limits.LongAnswers);
        api.MapGet("/pvp/battle-log", (GameRequest request, ArenaBoard board) => new BattleLogResponse { battle_log = GetLog(request, board.Get(request)) })
            .RequireRateLimiting(Limits.LongAnswers);
    }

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
        return request.FindRival(id) is { } rival ? request.Rank(rival) : throw Refusal.NotFound("This player");
    }

    /// <summary>Refuses the player on the other side. A battle tells its fighters apart by their ids.</summary>
    static Rival FindOther(GameRequest request, ArenaBoard board, string? email, int userId) =>
        FindOpponent(request, board, email) is var found && found.UserId != userId ? found : throw new Refusal("A team can't fight itself.");

    static List<BattleLog> GetLog(GameRequest request, List<Rival> board) =>
    [
        .. request.Query<Fight>("""
            SELECT attacker_id, defender_id, battle_result, earn_point, is_flawless_victory, time FROM
            (
                -- The player's own attacks apart from the others', so that frequent attackers don't crowd them out.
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
            ORDER BY log_id DESC
            """, new { request.UserId, RowsOfLog }).ToList().Select(fight =>
        {
            var isAttack = fight.attacker_id == request.UserId;
            var id = (int)(isAttack ? fight.defender_id : fight.attacker_id);
            var opponent = board.Find(rival => rival.UserId == id) ?? request.FindRival(id);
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
