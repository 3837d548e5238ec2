namespace Dorvane.Server.Hosting;

/// <summary>All who wait at one address. Next is the player who has had the least, however much the others wait for. Not for two threads at once.</summary>
/// <param name="saved">Who hasn't come for a while can have so much before others go on.</param>
sealed class FairQueue<T>(long saved)
{
    readonly Dictionary<int, Queue<T>> _waiting = [];
    readonly FairOrder<int> _players = new(saved);

    public int Count { get; private set; }

    public void Add(int player, T one)
    {
        if (!_waiting.TryGetValue(player, out var own))
        {
            _waiting[player] = own = [];
            _players.Add(player);
        }
        own.Enqueue(one);
        Count++;
    }

    public T TakeNext()
    {
        var player = _players.TakeNext();
        _players.Begin(player);
        var own = _waiting[player];
        var next = own.Dequeue();
        if (own.Count > 0) _players.Add(player);
        else _waiting.Remove(player);
        Count--;
        return next;
    }

    /// <summary>What a player has waited for has lasted so long.</summary>
    public void End(int player, long time) => _players.End(player, time);
}
