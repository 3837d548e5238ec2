namespace Dorvane.Server.Hosting;

/// <summary>
/// Orders those who wait: next is whoever has had the least time, and of equals the one whose last turn was longest ago. Each waits here once, however much it wants.
/// Not thread-safe.
/// </summary>
/// <param name="saved">How much time somebody can have after a pause before others go on.</param>
sealed class FairOrder<T>(long saved) where T : notnull
{
    const int MostRemembered = 100_000;

    /// <param name="Had">The time used so far. A pause saves up little: after it, this is hardly less than what others had when their turn came.</param>
    /// <param name="LastTurn">The number of the last turn.</param>
    readonly record struct Share(long Had, long LastTurn);

    readonly Dictionary<T, Share> _shares = [];

    /// <summary>Equals go in the order of their arrival.</summary>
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
            // It has used more time since it was added, so its place has changed.
            Add(who);
        }
    }

    /// <summary>Counts a turn that begins as one moment. <see cref="End"/> adds what it takes beyond that.</summary>
    public void Begin(T who)
    {
        var (had, _) = Find(who);
        if (_shares.Count == MostRemembered) _shares.Clear();
        _least = Math.Max(_least, had - saved);
        _shares[who] = new(had + 1, ++_number);
    }

    /// <summary>Adds the time that a turn has taken.</summary>
    public void End(T who, long time)
    {
        if (time > 0 && _shares.TryGetValue(who, out var share)) _shares[who] = share with { Had = share.Had + time };
    }

    Share Find(T who) => _shares.GetValueOrDefault(who) is var share && share.Had >= _least ? share : share with { Had = _least };
}
