namespace Dorvane.Server.Battles;

/// <summary>A battle that a player has begun and not reported yet.</summary>
/// <param name="begun">In milliseconds.</param>
/// <param name="terms">What the battle is repeated with. Null for skipped, unpaid and live battles, which aren't repeated.</param>
sealed record OpenBattle(string stage_id, long opponent_id, long is_paid, string live_game, long is_skip, long begun, string? terms)
{
    /// <summary>The columns that a query has to name.</summary>
    public const string Columns = "stage_id, opponent_id, is_paid, live_game, is_skip, begun, terms";

    public bool IsPaid => is_paid != 0;

    /// <summary>The player has skipped the fight and only asked for the rewards.</summary>
    public bool IsSkip => is_skip != 0;
    public long BegunSeconds => begun / 1000;
}
