using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>From this count on, all players of an address wait a little longer. One of them could use new accounts, but it can also be a school.</summary>
    const int Shared = 10;

    /// <summary>How much longer two players search for others before they meet, for each count that one of them has more than the other.</summary>
    static readonly TimeSpan Reserve = TimeSpan.FromSeconds(8);

    /// <summary>The same for players who only share an address with them. Shorter than any search, so they are still found.</summary>
    public static readonly TimeSpan ReserveOfNeighbours = TimeSpan.FromSeconds(3);

    static readonly TimeSpan Memory = TimeSpan.FromHours(2), ShortMemory = TimeSpan.FromMinutes(5);

    /// <summary>The keys are user ids and addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    /// <summary>By whom a player was let down last, from each address; 0 if nobody there may meet the player.</summary>
    readonly Dictionary<(int Player, IPAddress Home), (int By, DateTimeOffset Last)> _victims = [];

    /// <summary>How long a reliable player searches for others before meeting this one. The first time is free: a connection can always break.</summary>
    public TimeSpan ReserveFrom(RelayClient client) => Math.Max(0, Count(client.UserId) - 1) * Reserve + (Count(client.Home) >= Shared ? ReserveOfNeighbours : TimeSpan.Zero);

    int Count(object who) => _known.TryGetValue(who, out var found) && IsRecent(found.Last) ? found.Times : 0;

    bool IsRecent(DateTimeOffset last) => time.GetUtcNow() - last < Memory;

    /// <summary>
    /// False if one of the two was let down by somebody else at the other's address: anybody can make hundreds of accounts and let each player down with a new one.
    /// Neighbours can always meet.
    /// </summary>
    public bool CanMeet(RelayClient one, RelayClient other) => one.Home.Equals(other.Home) || !WasLetDown(one, other) && !WasLetDown(other, one);

    bool WasLetDown(RelayClient victim, RelayClient other) => _victims.TryGetValue((victim.UserId, other.Home), out var found) && found.By != other.UserId && IsRecent(found.Last);

    public void Add(RelayClient client, RelayClient victim)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => !IsRecent(old.Value.Last)).ToList()) _known.Remove(who);
        foreach (var (who, _) in _victims.Where(old => !IsRecent(old.Value.Last)).ToList()) _victims.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
        _victims[(victim.UserId, client.Home)] = (client.UserId, now);
    }

    /// <summary>Somebody has stopped waiting for an opponent who hadn't accepted yet. Nobody is to blame, but they don't meet again for a while.</summary>
    public void Part(RelayClient client, RelayClient opponent) => _victims[(client.UserId, opponent.Home)] = (0, time.GetUtcNow() - Memory + ShortMemory);
}
