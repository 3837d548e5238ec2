using Dorvane.Server.Arena;

namespace Dorvane.Server.Stages;

/// <summary>The list of stages, and the best scores of each.</summary>
static class StageEndpoints
{
    const int RowsOfBoard = 50;

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/game/master/stage", () => new StagesResponse { stages = StageCatalogue.All });
        api.MapGet("/game/score-board", GetBoard);
    }

    static LeaderboardResponse GetBoard(string stage_id, GameRequest request)
    {
        var stage = StageCatalogue.Find(stage_id) ?? throw Refusal.NotFound("This stage");
        var scores = request.Query<UserScore>("""
            SELECT user_id AS user, player_name, profile_image, stage_id, score, wave_no, progress FROM score JOIN user USING (user_id) WHERE stage_id = @stageId
            """, new { stage.stageId }).Concat(Bots.Scores(stage)).OrderByDescending(row => row.score).ToList();
        foreach (var (index, row) in scores.Index()) row.rank = index + 1;
        return new() { scores = [.. scores.Take(RowsOfBoard)], users = scores.FindAll(row => row.user == request.UserId) };
    }
}
