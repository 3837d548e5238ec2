using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// A queue that is fair to addresses and players: next is the address that has had the least lately, and there the player who has, however much the others wait for.
/// All clients that haven't signed in count as one player. Not thread-safe.
/// </summary>
/// <param name="saved">How much a player can have after a pause before busy neighbours go on.</param>
sealed class FairLine<T>(long saved)
{
    /// <summary>Everything that waits at one address.</summary>
    sealed class Household(long saved)
    {
        public FairOrder<int> Players { get; } = new(saved);
        public Dictionary<int, LinkedList<T>> Waiting { get; } = [];
        public PriorityQueue<T, (int Had, long Arrival)> First { get; } = new();
        public bool WasFirst { get; set; }
        public int Count { get; set; }
    }

    readonly Dictionary<IPAddress, Household> _waiting = [];
    readonly FairOrder<IPAddress> _homes = new(0);
    long _arrivals;

    /// <summary>How many addresses have something waiting.</summary>
    public int Homes => _waiting.Count;

    public int CountAt(IPAddress home) => _waiting.TryGetValue(home, out var household) ? household.Count : 0;

    /// <param name="newcomer">
    /// How many turns a new connection has had. It doesn't wait for the players of this address: every second turn there belongs to new connections, and those that have had the fewest are next.
    /// Null for all others.
    /// </param>
    public void Add(IPAddress home, int player, T one, int? newcomer = null)
    {
        if (!_waiting.TryGetValue(home, out var household))
        {
            _waiting[home] = household = new(saved);
            _homes.Add(home);
        }
        household.Count++;
        if (newcomer is { } had)
        {
            household.First.Enqueue(one, (had, ++_arrivals));
            return;
        }
        if (!household.Waiting.TryGetValue(player, out var own))
        {
            household.Waiting[player] = own = new();
            household.Players.Add(player);
        }
        own.AddLast(one);
    }

    /// <summary>Takes the next address out of the queue. <see cref="TakeNext(IPAddress)"/> or <see cref="PutBack"/> adds it again.</summary>
    public IPAddress TakeHome() => _homes.TakeNext();

    public void PutBack(IPAddress home) => _homes.Add(home);

    public T TakeNext(IPAddress home)
    {
        Begin(home);
        var household = _waiting[home];
        household.WasFirst = household.First.Count > 0 && !(household.WasFirst && household.Waiting.Count > 0);
        var next = household.WasFirst ? household.First.Dequeue() : TakeNext(household);
        if (--household.Count > 0) _homes.Add(home);
        else _waiting.Remove(home);
        return next;
    }

    static T TakeNext(Household household)
    {
        var player = household.Players.TakeNext();
        household.Players.Begin(player);
        var own = household.Waiting[player];
        var next = own.First!.Value;
        own.RemoveFirst();
        if (own.Count > 0) household.Players.Add(player);
        else household.Waiting.Remove(player);
        return next;
    }

    /// <summary>Takes the last entry of the player with the most, at the address with the most. False if that player has only one.</summary>
    public bool TryTakeLast(out T last)
    {
        var household = _waiting.Values.MaxBy(static household => household.Count)!;
        var own = household.Waiting.Values.MaxBy(static own => own.Count)!;
        last = own.Last!.Value;
        if (own.Count == 1) return false;
        household.Count--;
        own.RemoveLast();
        return true;
    }

    /// <summary>Counts a turn that begins, also if it didn't have to wait.</summary>
    public void Begin(IPAddress home) => _homes.Begin(home);

    /// <summary>Adds the time that a turn has taken.</summary>
    public void End(IPAddress home, int player, long time)
    {
        _homes.End(home, time);
        if (_waiting.TryGetValue(home, out var household)) household.Players.End(player, time);
    }
}
