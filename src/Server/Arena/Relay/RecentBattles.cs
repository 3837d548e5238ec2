using System.Collections.Concurrent;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// The live battles of the last hours, for who still has to report one or comes back late. Somebody who begins a thousand and leaves them fills no memory:
/// a battle is forgotten when both its players have had a few since.
/// </summary>
sealed class RecentBattles(TimeProvider time)
{
    const int MostOfOne = 10;

    static readonly TimeSpan Longest = TimeSpan.FromHours(2);

    /// <summary>By their rooms. Requests look here while they have the database, so nothing can keep them waiting.</summary>
    readonly ConcurrentDictionary<string, LinkedListNode<LiveRecord>> _all = [];
    readonly LinkedList<LiveRecord> _byAge = [];
    readonly Dictionary<int, Queue<LiveRecord>> _own = [];

    public LiveRecord? Find(string game) => _all.GetValueOrDefault(game)?.Value;

    /// <summary>Not for two threads at once.</summary>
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

    /// <summary>This player has had few battles since.</summary>
    bool IsKept(int user, LiveRecord battle) => _own.TryGetValue(user, out var own) && own.Contains(battle);

    void Forget(LiveRecord battle)
    {
        if (_all.TryRemove(battle.Game, out var place)) _byAge.Remove(place);
    }
}
