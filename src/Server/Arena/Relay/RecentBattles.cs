using System.Collections.Concurrent;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// The live battles of the last hours, for clients that still have to report one or come back late.
/// To limit the memory, a battle is also forgotten when both its players have had a few newer ones.
/// </summary>
sealed class RecentBattles(TimeProvider time)
{
    const int MostOfOne = 10;

    static readonly TimeSpan Longest = TimeSpan.FromHours(2);

    /// <summary>By room. Concurrent, because requests read it during a transaction and mustn't wait for the relay.</summary>
    readonly ConcurrentDictionary<string, LinkedListNode<LiveRecord>> _all = [];
    readonly LinkedList<LiveRecord> _byAge = [];
    readonly Dictionary<int, Queue<LiveRecord>> _own = [];

    public LiveRecord? Find(string game) => _all.GetValueOrDefault(game)?.Value;

    /// <summary>Not thread-safe: the relay calls it under its lock.</summary>
    public void Add(LiveRecord battle)
    {
        while (_byAge.First is { Value: var oldest } && time.GetUtcNow() - oldest.Started > Longest)
        {
            foreach (var user in oldest.Users.Where(user => IsKept(user, oldest)))
            {
                _own[user].Dequeue();
                if (_own[user].Count == 0) _own.Remove(user);
            }
            Forget(oldest);
        }
        _all[battle.Game] = _byAge.AddLast(battle);
        foreach (var user in battle.Users)
        {
            if (!_own.TryGetValue(user, out var own)) _own[user] = own = [];
            own.Enqueue(battle);
            if (own.Count <= MostOfOne) continue;
            var last = own.Dequeue();
            if (!last.Users.Any(player => IsKept(player, last))) Forget(last);
        }
    }

    /// <summary>The battle is still among this player's latest.</summary>
    bool IsKept(int user, LiveRecord battle) => _own.TryGetValue(user, out var own) && own.Contains(battle);

    /// <summary>Leaves out a battle that counts for nobody. Not thread-safe either.</summary>
    public void Drop(LiveRecord battle)
    {
        foreach (var user in battle.Users.Where(user => IsKept(user, battle)))
        {
            _own[user] = new(_own[user].Where(other => other != battle));
            if (_own[user].Count == 0) _own.Remove(user);
        }
        Forget(battle);
    }

    void Forget(LiveRecord battle)
    {
        if (_all.TryRemove(battle.Game, out var place)) _byAge.Remove(place);
    }
}
