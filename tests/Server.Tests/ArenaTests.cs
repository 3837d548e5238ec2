/*
 * Checks that the arena gives one rank by two routes: find-match, asked with an opponent's mail
 * address, must report the same place as the leaderboard, for its fourth row and for the player's
 * own.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

public class ArenaTests
{
    [Fact]
    public async Task Whoever_is_looked_up_has_the_same_place_as_on_the_board()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET pvp_score = 50");
        var board = (await player.Get<PVPLeaderboardResponse>("pvp/leaderboard")).scores;
        // Besides the player only bots are there.
        foreach (var row in (PVPUserScore[])[board[3], board.Find(score => score.user == player.Id)!])
            Assert.Equal(row.pvp_rank, (await player.Ask<FindMatchResponse>("pvp/find-match", new FindMatchRequest($"player{row.user}@dorvane.local"))).opponent_pvp_rank);
    }
}
