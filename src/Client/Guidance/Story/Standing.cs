using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The player's place among the best scores of a stage.</summary>
/// <param name="board">The best scores, the highest first.</param>
/// <param name="result">This victory.</param>
sealed class Standing(GameHost game, IEnumerable<UserScore> board, StageResult result)
{
    /// <summary>The player's own best score is a rival, too, unless it is this one.</summary>
    readonly List<UserScore> _others = [.. board.Where(row => !IsOwn(game, row) || row.score > result.score)];

    static bool IsOwn(GameHost game, UserScore row) => row.user.ToString() == game.Session.getUserId();

    int Above => _others.Count(row => row.score > result.score || row.score == result.score && !BotIds.Contains(row.user));

    public string Place => $"Rank {Above + 1} in this stage";

    string NameOf(UserScore rival) => IsOwn(game, rival) ? "your own best" : rival.player_name;

    /// <summary>Which ranking this is, and what it takes to pass the next rival.</summary>
    public string Goal
    {
        get
        {
            const string what = "Your place among the best scores.";
            var above = Above;
            if (above == 0) return what;
            var next = _others[above - 1];
            return $"{what} {next.score - result.score:N0} behind {NameOf(next)}. {(result.isFlawlessVictory ? "Each turn saved is worth 20." : "Each fighter still standing is worth 500.")}";
        }
    }
}
