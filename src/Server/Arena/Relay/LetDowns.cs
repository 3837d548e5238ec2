namespace Dorvane.Server.Arena.Relay;

/// <summary>Who has let opponents down lately, and how often.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>Anybody can have a new account each time. So from this number on, what has come from an address counts for all who are there, but little: that can be a school.</summary>
    const int Shared = 10;

    /// <summary>How long others are looked for before somebody meets a player who has let one opponent more down.</summary>
    static readonly TimeSpan Reserve = TimeSpan.FromSeconds(8);

    /// <summary>The same for who only shares an address with such players. Every search lasts longer.</summary>
    public static readonly TimeSpan ReserveOfNeighbours = TimeSpan.FromSeconds(3);

    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>By players and by addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    /// <summary>How long somebody reliable looks for others before it meets this player.</summary>
    public TimeSpan ReserveFrom(RelayClient client) => Count(client.UserId) * Reserve + (Count(client.Home) >= Shared ? ReserveOfNeighbours : TimeSpan.Zero);

    int Count(object who) => _known.TryGetValue(who, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    public void Add(RelayClient client)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => now - old.Value.Last >= Memory).ToList()) _known.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
    }
}
