using Dorvane.Rules.Battle;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// How long a player of a live battle may take: for each turn, and for all of them together. Only the relay counts that, since neither game can be believed.
/// Who has used up the time for the whole battle is slow in every turn from then on, whatever he does, and so has the shortest ones.
/// </summary>
sealed class ThinkingTime
{
    /// <summary>In seconds. Even the shortest turn has as much, so nobody has to hurry more than that.</summary>
    const int Free = 10;

    /// <summary>In seconds, of what goes beyond that: somebody can think for half a minute nine times, or for a quarter in each turn of a usual battle.</summary>
    const int WholeBattle = 180;

    /// <summary>In seconds. Every game passes in time, and its word has five seconds to come, so only a very bad line is ever late.</summary>
    const int MostLate = 30;

    float _time = TurnTime.Normal;
    double _used, _late;
    bool _wasSlow;

    /// <summary>Nothing is left for the whole battle.</summary>
    public bool IsUsedUp => _used >= WholeBattle;

    /// <summary>Since then its player has gone on taking more time than any game would let him.</summary>
    public bool IsOver => _late >= MostLate;

    /// <summary>Gives the seconds for the turn that begins.</summary>
    public float BeginTurn() => _time = TurnTime.Next(_time, _wasSlow);

    /// <param name="seconds">That it has taken.</param>
    /// <param name="saysSlow">The player's own game counts it as slow.</param>
    /// <returns>Whether it was.</returns>
    public bool EndTurn(double seconds, bool saysSlow)
    {
        if (IsUsedUp) _late += Math.Max(0, seconds - _time);
        _used += Math.Max(0, seconds - Free);
        return _wasSlow = saysSlow || seconds > _time || IsUsedUp;
    }
}
