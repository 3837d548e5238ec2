using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Counts how often players have recently left a match before its battle, or failed to accept it.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>From this count on, all players of an address wait a little longer. One of them could use new accounts, but it can also be a school.</summary>
    const int Shared = 10;

    /// <summary>How much longer two players search for others before they meet, for each count that one of them has more than the other.</summary>
    static readonly TimeSpan Reserve = TimeSpan.FromSeconds(8);

    /// <summary>The same for players who only share an address with them. Shorter than any search, so they are still found.</summary>
    public static readonly TimeSpan ReserveOfNeighbours = TimeSpan.FromSeconds(3);

    /// <summary>
    /// Neighbours who have won nothing in the arena yet count like those who have let others down, once for each ten times at their address, up to this.
    /// Anybody can make hundreds of such accounts. Real beginners there meet bots first, and after their first victory everybody.
    /// </summary>
    const int MostOfBeginners = 4;

    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>The keys are user ids and addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    /// <summary>How long a reliable player searches for others before meeting this one. The first time is free: a connection can always break.</summary>
    public TimeSpan ReserveFrom(RelayClient client) => Math.Max(0, Count(client.UserId) - 1) * Reserve + ReserveAt(client.Home, isBeginner: client.Data.pvp_score == 0);

    TimeSpan ReserveAt(IPAddress home, bool isBeginner)
    {
        var times = Count(home) / Shared;
        return isBeginner ? Math.Min(times, MostOfBeginners) * Reserve : times > 0 ? ReserveOfNeighbours : TimeSpan.Zero;
    }

    int Count(object who) => _known.TryGetValue(who, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    public void Add(RelayClient client)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => now - old.Value.Last >= Memory).ToList()) _known.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
    }
}
