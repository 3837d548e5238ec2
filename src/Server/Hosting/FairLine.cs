using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The order of all who wait for something, whatever it is: next is the address that has had the least lately, and there the player who has.
/// Everybody who hasn't signed in is one player. Not for two threads at once.
/// </summary>
/// <param name="savedByHomes">An address that hasn't come for a while can have so much before others go on.</param>
/// <param name="savedByPlayers">The same for a player among his neighbours.</param>
sealed class FairLine<T>(long savedByHomes, long savedByPlayers)
{
    readonly Dictionary<IPAddress, FairQueue<T>> _waiting = [];
    readonly FairOrder<IPAddress> _homes = new(savedByHomes);

    /// <summary>Addresses where somebody waits.</summary>
    public int Homes => _waiting.Count;

    public int CountAt(IPAddress home) => _waiting.TryGetValue(home, out var household) ? household.Count : 0;

    /// <param name="before">Of what a player waits for, that with less of it comes first.</param>
    public void Add(IPAddress home, int player, T one, long before = 0)
    {
        if (!_waiting.TryGetValue(home, out var household))
        {
            _waiting[home] = household = new(savedByPlayers);
            _homes.Add(home);
        }
        household.Add(player, one, before);
    }

    /// <summary>The address that is next. It stands in line again after <see cref="TakeNext"/> or <see cref="PutBack"/>.</summary>
    public IPAddress TakeHome() => _homes.TakeNext();

    public void PutBack(IPAddress home) => _homes.Add(home);

    public T TakeNext(IPAddress home)
    {
        Begin(home);
        var household = _waiting[home];
        var next = household.TakeNext();
        if (household.Count > 0) _homes.Add(home);
        else _waiting.Remove(home);
        return next;
    }

    /// <summary>The address where most wait gives up one of them. False where nobody waits for more than one.</summary>
    public bool TryTakeLast(out T last) => _waiting.Values.MaxBy(static household => household.Count)!.TryTakeLast(out last);

    /// <summary>Somebody there has a turn, and needn't have waited for it.</summary>
    public void Begin(IPAddress home) => _homes.Begin(home);

    /// <summary>A turn has lasted so long.</summary>
    public void End(IPAddress home, int player, long time)
    {
        _homes.End(home, time);
        if (_waiting.TryGetValue(home, out var household)) household.End(player, time);
    }
}
