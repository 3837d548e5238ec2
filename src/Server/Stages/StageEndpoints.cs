using Dorvane.Server.Arena;

namespace Dorvane.Server.Stages;

/// <summary>The list of stages, and the best scores of each.</summary>
static class StageEndpoints
{
    const int RowsOfBoard = 50;

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/game/master/stage", () => new StagesResponse { stages = StageCatalogue.All });
        api.MapGet("/game/stars", (GameRequest request) => new StarsResponse { stages = [.. request.GetStars().Select(static won => new StageStars(won.Key, won.Value))] });
        api.MapGet("/game/score-board", GetBoard).RequireRateLimiting(Limits.LongAnswers);
    }

    /// <summary>The most stars that the player has won on each stage.</summary>
    public static Dictionary<string, int> GetStars(this GameRequest request) =>
        request.Query<(string Stage, int Stars)>("SELECT stage_id, max(stars, 1) FROM score WHERE user_id = @UserId", new { request.UserId }).ToDictionary(static won => won.Stage, static won => won.Stars);

    /// <param name="pictures">"false" for screens that only show scores. The pictures make an answer hundreds of times as long.</param>
    static LeaderboardResponse GetBoard(string stage_id, GameRequest request, string? pictures)
    {
        var stage = StageCatalogue.Find(stage_id) ?? throw Refusal.NotFound("This stage");
        var bots = Bots.Scores(stage).ToList();
        // Of equal scores the earliest comes first, and players come before bots.
        List<UserScore> best = [.. Read("ORDER BY score DESC, reached, user_id LIMIT @RowsOfBoard").Concat(bots).OrderByDescending(static row => row.score).Take(RowsOfBoard)];
        foreach (var (index, row) in best.Index()) row.rank = index + 1;
        var own = Read("AND user_id = @UserId").ToList();
        foreach (var row in own) row.rank = 1 + bots.Count(bot => bot.score > row.score) + request.Value<int>("""
            SELECT count(*) FROM score JOIN (SELECT score AS own, reached AS since FROM score WHERE stage_id = @stageId AND user_id = @UserId)
            WHERE stage_id = @stageId AND (score > own OR score = own AND (reached, user_id) < (since, @UserId))
            """, new { stage.stageId, row.score, request.UserId });
        return new() { scores = best, users = own };

        // Pictures are long: only those that are shown are read.
        IEnumerable<UserScore> Read(string which) => request.Query<UserScore>($"""
            SELECT user_id AS user, player_name, iif(@hasPictures, profile_image, '') AS profile_image, stage_id, score, wave_no, progress
            FROM (SELECT * FROM score WHERE stage_id = @stageId {which}) JOIN user USING (user_id) JOIN player USING (user_id)
            ORDER BY score DESC, reached, user_id
            """, new { stage.stageId, request.UserId, RowsOfBoard, hasPictures = pictures != "false" });
    }
}
