namespace Dorvane.Server.Hosting;

/// <summary>
/// Who is next of those who wait: whoever has had the least time, and of equals the one whose last turn lies furthest back. Somebody stands here once, however much he waits for.
/// Not for two threads at once.
/// </summary>
/// <param name="saved">Who hasn't come for a while can have so much time before others go on.</param>
sealed class FairOrder<T>(long saved) where T : notnull
{
    const int MostRemembered = 100_000;

    /// <param name="Had">The time that somebody has had. To come seldom saves little up: it is hardly less than what others had whose turn came.</param>
    /// <param name="LastTurn">By the number of the turn.</param>
    readonly record struct Share(long Had, long LastTurn);

    readonly Dictionary<T, Share> _shares = [];

    /// <summary>Of equals, who came first is first.</summary>
    readonly PriorityQueue<T, (long Had, long LastTurn, long Arrival)> _waiting = new();
    long _least, _number;

    public int Count => _waiting.Count;

    public void Add(T who)
    {
        var (had, lastTurn) = Find(who);
        _waiting.Enqueue(who, (had, lastTurn, ++_number));
    }

    public T TakeNext()
    {
        while (true)
        {
            _waiting.TryPeek(out _, out var place);
            var who = _waiting.Dequeue();
            if (place.Had == Find(who).Had) return who;
            // One of its turns has ended since it stood in line.
            Add(who);
        }
    }

    /// <summary>Somebody's turn begins. It counts as a moment, and for as much more as it lasts.</summary>
    public void Begin(T who)
    {
        var (had, _) = Find(who);
        if (_shares.Count == MostRemembered) _shares.Clear();
        _least = Math.Max(_least, had - saved);
        _shares[who] = new(had + 1, ++_number);
    }

    /// <summary>It has lasted so long.</summary>
    public void End(T who, long time)
    {
        if (time > 0 && _shares.TryGetValue(who, out var share)) _shares[who] = share with { Had = share.Had + time };
    }

    Share Find(T who) => _shares.GetValueOrDefault(who) is var share && share.Had >= _least ? share : share with { Had = _least };
}
