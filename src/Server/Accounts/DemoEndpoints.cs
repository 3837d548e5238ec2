/*
 * Stores demo scores in the score table under the stage id DEMO. The PUT route caps and writes a
 * player's score, and the GET route ranks what was stored.
 */
using Dorvane.Server.Stages;

namespace Dorvane.Server.Accounts;

/// <summary>The demo's leaderboard, without the players' pictures: no screen shows it.</summary>
static class DemoEndpoints
{
    const string Demo = "DEMO";

    /// <summary>The highest score of any stage. Reported scores are capped at it.</summary>
    static readonly int MostScore = StageCatalogue.All.Max(StageCatalogue.MostScore);

    public static void Map(IEndpointRouteBuilder api)
    {
        // The limit of 50 applies before the joins. Ties go to the earlier time, then the lower
        // user id, and still get different ranks.
        api.MapGet("/game/gamedemo/score", (GameRequest request) => request.Query<UserScore>("""
            SELECT player_name AS discordId, score, rank, stage_id, user_id AS user, player_name
            FROM (SELECT *, row_number() OVER (ORDER BY score DESC, reached, user_id) AS rank FROM (SELECT * FROM score WHERE stage_id = @Demo ORDER BY score DESC, reached, user_id LIMIT 50)) JOIN user USING (user_id) JOIN player USING (user_id)
            ORDER BY rank
            """, new { Demo }).ToList());
        api.MapPut("/game/gamedemo/submit-score", (DemoScoreRequest body, GameRequest request) =>
        {
            // Only a higher score replaces the stored one: after 500, another 500 keeps the old
            // time and so the place among ties.
            request.Execute("""
                INSERT INTO score (stage_id, user_id, score, wave_no, progress, reached) VALUES (@Demo, @UserId, @score, 0, 0, @now)
                ON CONFLICT DO UPDATE SET score = excluded.score, reached = excluded.reached WHERE excluded.score > score
                """, new { Demo, request.UserId, score = Math.Min(body.score, MostScore), now = request.Now.ToUnixTimeSeconds() });
            return new CommonResponse();
        });
    }
}
