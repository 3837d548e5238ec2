using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Counts how often players have recently prevented a fight: by not accepting their opponent, leaving at once or never moving.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>From this count on, all players of an address wait a little longer. One of them could use new accounts, but it can also be a school.</summary>
    const int Shared = 10;

    /// <summary>How much longer two players search for others before they meet, for each count that one of them has more than the other.</summary>
    static readonly TimeSpan Reserve = TimeSpan.FromSeconds(8);

    /// <summary>The same for players who only share an address with them. Shorter than any search, so they are still found.</summary>
    public static readonly TimeSpan ReserveOfNeighbours = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Beginners at such an address count like those who have let others down, once for each ten times there, up to this: anybody can make hundreds of new accounts.
    /// Real beginners there meet bots first.
    /// </summary>
    const int MostOfBeginners = 4;

    /// <summary>Whoever has this score is no beginner. Friends can't give it to each other within a day.</summary>
    const int KnownScore = 36;

    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>The keys are user ids and addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    /// <summary>Beginners in a match, by address. They count in advance: otherwise an address could open a hundred matches before the first one is over.</summary>
    readonly Dictionary<IPAddress, HashSet<RelayClient>> _matched = [];

    /// <summary>Players who have fought a real live battle since the server was started.</summary>
    readonly HashSet<int> _fighters = [];

    /// <summary>How long a reliable player searches for others before meeting this one. The first time is free: a connection can always break.</summary>
    public TimeSpan ReserveFrom(RelayClient client)
    {
        var times = (Count(client.Home) + (_matched.GetValueOrDefault(client.Home)?.Count ?? 0)) / Shared;
        return Math.Max(0, Count(client.UserId) - 1) * Reserve
            + (IsBeginner(client) ? Math.Min(times, MostOfBeginners) * Reserve : times > 0 ? ReserveOfNeighbours : TimeSpan.Zero);
    }

    bool IsBeginner(RelayClient client) => client.Data.pvp_score < KnownScore && !_fighters.Contains(client.UserId);

    int Count(object who) => _known.TryGetValue(who, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    /// <summary>The player has an opponent.</summary>
    public void Begin(RelayClient client)
    {
        if (!IsBeginner(client)) return;
        if (!_matched.TryGetValue(client.Home, out var neighbours)) _matched[client.Home] = neighbours = [];
        neighbours.Add(client);
    }

    /// <summary>The match is over.</summary>
    public void End(RelayClient client, bool hasFought)
    {
        if (hasFought) _fighters.Add(client.UserId);
        if (_matched.TryGetValue(client.Home, out var neighbours) && neighbours.Remove(client) && neighbours.Count == 0) _matched.Remove(client.Home);
    }

    public void Add(RelayClient client)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => now - old.Value.Last >= Memory).ToList()) _known.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
    }
}
