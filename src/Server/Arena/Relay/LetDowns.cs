namespace Dorvane.Server.Arena.Relay;

/// <summary>Who has let opponents down lately, and how often.</summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>Anybody can have a new account each time. So a part of what has come from an address counts for all who are there, and not all of it: that can be a school.</summary>
    const int Shared = 10;

    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>By players and by addresses.</summary>
    readonly Dictionary<object, (int Times, DateTimeOffset Last)> _known = [];

    public int Count(RelayClient client) => Count(client.UserId) + Count(client.Home) / Shared;

    int Count(object who) => _known.TryGetValue(who, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    public void Add(RelayClient client)
    {
        var now = time.GetUtcNow();
        foreach (var (who, _) in _known.Where(old => now - old.Value.Last >= Memory).ToList()) _known.Remove(who);
        foreach (var who in (object[])[client.UserId, client.Home]) _known[who] = (Count(who) + 1, now);
    }
}
