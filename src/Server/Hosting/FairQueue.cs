namespace Dorvane.Server.Hosting;

/// <summary>All who wait at one address. Next is the player who has had the least, however much the others wait for. Not for two threads at once.</summary>
/// <param name="saved">Who hasn't come for a while can have so much before others go on.</param>
sealed class FairQueue<T>(long saved)
{
    readonly record struct Place(long Before, long Arrival, T One);

    static readonly Comparer<Place> Order = Comparer<Place>.Create(static (one, other) => (one.Before, one.Arrival).CompareTo((other.Before, other.Arrival)));

    readonly Dictionary<int, SortedSet<Place>> _waiting = [];
    readonly FairOrder<int> _players = new(saved);
    long _arrivals;

    public int Count { get; private set; }

    /// <param name="before">Of what a player waits for, that with less of it comes first.</param>
    public void Add(int player, T one, long before = 0)
    {
        if (!_waiting.TryGetValue(player, out var own))
        {
            _waiting[player] = own = new(Order);
            _players.Add(player);
        }
        own.Add(new(before, ++_arrivals, one));
        Count++;
    }

    public T TakeNext()
    {
        var player = _players.TakeNext();
        _players.Begin(player);
        var own = _waiting[player];
        var next = own.Min;
        own.Remove(next);
        if (own.Count > 0) _players.Add(player);
        else _waiting.Remove(player);
        Count--;
        return next.One;
    }

    /// <summary>Whoever waits for the most gives up the last of it. False where nobody waits for more than one.</summary>
    public bool TryTakeLast(out T last)
    {
        var most = _waiting.Values.MaxBy(static own => own.Count)!;
        var place = most.Max;
        last = place.One;
        if (most.Count == 1) return false;
        Count--;
        return most.Remove(place);
    }

    /// <summary>What a player has waited for has lasted so long.</summary>
    public void End(int player, long time) => _players.End(player, time);
}
