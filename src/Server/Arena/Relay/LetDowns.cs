using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>From this count on, all players of an address wait a little longer. One of them could use new accounts, but it can also be a school.</summary>
    const int Shared = 10;

    /// <summary>
    /// How much longer two players search for others before they meet, for each count that one of them has more than the other, and once if only the address has.
    /// The game searches for 8 s, so they are still found at first.
    /// </summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>How long a player doesn't meet others from an address that has let him down: short, because honest players can live there too.</summary>
    static readonly TimeSpan Separation = TimeSpan.FromMinutes(10);

    /// <summary>The keys are user ids and addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    /// <summary>By whom a player was let down last, from each address.</summary>
    readonly Dictionary<(int Player, IPAddress Home), (int By, DateTimeOffset Last)> _victims = [];

    /// <summary>How long a reliable player searches for others before meeting this one. The first time is free: a connection can always break.</summary>
    public TimeSpan ReserveFrom(RelayClient client) => (Math.Max(0, Count(client.UserId) - 1) + (Count(client.Home) >= Shared ? 1 : 0)) * Reserve;

    int Count(object who) => _known.TryGetValue(who, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    /// <summary>
    /// False if one of the two was let down by somebody else at the other's address: anybody can make hundreds of accounts and let each player down with a new one.
    /// Neighbours can always meet.
    /// </summary>
    public bool CanMeet(RelayClient one, RelayClient other) => one.Home.Equals(other.Home) || !WasLetDown(one, other) && !WasLetDown(other, one);

    bool WasLetDown(RelayClient victim, RelayClient other) => _victims.TryGetValue((victim.UserId, other.Home), out var found) && found.By != other.UserId && time.GetUtcNow() - found.Last < Separation;

    /// <param name="client">Who has prevented the fight.</param>
    /// <param name="victim">Who has waited for it in vain; null if that was short.</param>
    public void Add(RelayClient client, RelayClient? victim)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => now - old.Value.Last >= Memory).ToList()) _known.Remove(who);
        foreach (var (who, _) in _victims.Where(old => now - old.Value.Last >= Separation).ToList()) _victims.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
        if (victim is not null) _victims[(victim.UserId, client.Home)] = (client.UserId, now);
    }
}
