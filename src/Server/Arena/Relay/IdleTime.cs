namespace Dorvane.Server.Arena.Relay;

/// <summary>How long a player's turns have taken without a fight: passing or changing places again and again is none.</summary>
sealed class IdleTime
{
    /// <summary>Each turn counts as at least this long. Otherwise a program that passes at once would never seem idle.</summary>
    static readonly TimeSpan ShortestTurn = TimeSpan.FromSeconds(5);

    /// <summary>How long the player's turns have taken since the last skill.</summary>
    public TimeSpan SinceSkill { get; private set; }

    /// <summary>How long the player's turns have taken since the last skill that can hurt somebody.</summary>
    public TimeSpan SinceBlow { get; private set; }

    /// <summary>How many turns that were. A slow player who heals the whole team still fights.</summary>
    public int TurnsSinceBlow { get; private set; }

    public void EndTurn(TimeSpan taken, bool isSkill, bool isBlow)
    {
        if (taken < ShortestTurn) taken = ShortestTurn;
        SinceSkill = isSkill ? TimeSpan.Zero : SinceSkill + taken;
        (SinceBlow, TurnsSinceBlow) = isBlow ? (TimeSpan.Zero, 0) : (SinceBlow + taken, TurnsSinceBlow + 1);
    }
}
