/*
 * Wins one stage three times as the same player and reads its score board after each win.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

public class StageTests
{
    [Fact]
    public async Task The_board_of_a_stage_keeps_the_best_score()
    {
        await using var player = await LonePlayer.SignIn();
        // The order matters: 3000 follows 4000 and must leave it standing, then 5000 must replace
        // it.
        foreach (var (score, best) in new[] { (4000, 4000), (3000, 4000), (5000, 5000) })
        {
            await player.Http.Win("STG001_1", score);
            var board = await player.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1");
            var own = Assert.Single(board.users);
            Assert.Equal((best, board.scores.Find(row => row.user == player.Id)!.rank), (own.score, own.rank));
        }
    }
}
