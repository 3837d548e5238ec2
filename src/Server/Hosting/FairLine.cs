using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The order of all who wait for something, whatever it is: next is the address that has had the least lately, and there the player who has, however much the others wait for.
/// Everybody who hasn't signed in is one player. Not for two threads at once.
/// </summary>
/// <param name="saved">A player who hasn't come for a while can have so much before neighbours go on who have asked all the time.</param>
sealed class FairLine<T>(long saved)
{
    /// <summary>All who wait at one address.</summary>
    sealed class Household(long saved)
    {
        public FairOrder<int> Players { get; } = new(saved);
        public Dictionary<int, LinkedList<T>> Waiting { get; } = [];
        public Queue<T> First { get; } = [];
        public int Count { get; set; }
    }

    readonly Dictionary<IPAddress, Household> _waiting = [];
    readonly FairOrder<IPAddress> _homes = new(0);

    /// <summary>Addresses where somebody waits.</summary>
    public int Homes => _waiting.Count;

    public int CountAt(IPAddress home) => _waiting.TryGetValue(home, out var household) ? household.Count : 0;

    /// <param name="isFirst">Whatever neighbours have had: these only wait for each other.</param>
    public void Add(IPAddress home, int player, T one, bool isFirst = false)
    {
        if (!_waiting.TryGetValue(home, out var household))
        {
            _waiting[home] = household = new(saved);
            _homes.Add(home);
        }
        household.Count++;
        if (isFirst)
        {
            household.First.Enqueue(one);
            return;
        }
        if (!household.Waiting.TryGetValue(player, out var own))
        {
            household.Waiting[player] = own = new();
            household.Players.Add(player);
        }
        own.AddLast(one);
    }

    /// <summary>The address that is next. It stands in line again after <see cref="TakeNext"/> or <see cref="PutBack"/>.</summary>
    public IPAddress TakeHome() => _homes.TakeNext();

    public void PutBack(IPAddress home) => _homes.Add(home);

    public T TakeNext(IPAddress home)
    {
        Begin(home);
        var household = _waiting[home];
        if (!household.First.TryDequeue(out var next)) next = TakeNext(household);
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

    /// <summary>Where most wait, the player who waits for the most gives up the last of it. False where nobody waits for more than one.</summary>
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

    /// <summary>Somebody there has a turn, and needn't have waited for it.</summary>
    public void Begin(IPAddress home) => _homes.Begin(home);

    /// <summary>A turn has lasted so long.</summary>
    public void End(IPAddress home, int player, long time)
    {
        _homes.End(home, time);
        if (_waiting.TryGetValue(home, out var household)) household.Players.End(player, time);
    }
}
