using Dorvane.Rules.Battle;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// How long a player of a live battle may take, for each turn and for the whole battle. Only the relay counts that, because clients can't be trusted.
/// Once the time for the whole battle is used up, every turn counts as slow, and so the player only gets the shortest turns.
/// </summary>
sealed class ThinkingTime
{
    /// <summary>Seconds of each turn that don't count towards the whole battle. Even the shortest turn has as many.</summary>
    const int Free = 10;

    /// <summary>Seconds beyond these: enough for nine turns of half a minute, or for a quarter of a minute in each turn of a usual battle.</summary>
    const int WholeBattle = 180;

    /// <summary>In seconds. Every client passes in time, and its message may take five seconds to come, so only a very bad connection is ever late.</summary>
    const int MostLate = 30;

    float _time = TurnTime.Normal;
    double _late;

    /// <summary>The seconds that count towards the whole battle.</summary>
    double _used;
    bool _wasSlow;

    /// <summary>The time for the whole battle is used up.</summary>
    public bool IsUsedUp => _used >= WholeBattle;

    /// <summary>Since then, the player has taken more time than the game itself would allow.</summary>
    public bool IsOver => _late >= MostLate;

    /// <summary>Returns the seconds for the turn that begins.</summary>
    public float BeginTurn() => _time = TurnTime.Next(_time, _wasSlow);

    /// <param name="seconds">How long the turn has taken.</param>
    /// <param name="saysSlow">The player's own client counts the turn as slow.</param>
    /// <returns>Whether the turn was slow.</returns>
    public bool EndTurn(double seconds, bool saysSlow)
    {
        if (IsUsedUp) _late += Math.Max(0, seconds - _time);
        // Before this turn is counted: the player's own client learns from the relay that the time is used up, and its next turn may have begun by then.
        _wasSlow = saysSlow || seconds > _time || IsUsedUp;
        _used += Math.Max(0, seconds - Free);
        return _wasSlow || IsUsedUp;
    }
}
