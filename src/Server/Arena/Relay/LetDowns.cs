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

    /// <summary>By the players' ids and addresses.</summary>
    readonly RecentCounts<object> _times = new(Shared, TimeSpan.FromMinutes(30), time);

    /// <summary>How often a player has recently met another one, or anybody at an address, in vain. It is soon forgotten, because both can be honest.</summary>
    readonly RecentCounts<(int Player, object Other)> _inVain = new(1, TimeSpan.FromMinutes(10), time);

    /// <summary>How long a reliable player searches for others before meeting this one. The first time is free: a connection can always break.</summary>
    public TimeSpan ReserveFrom(RelayClient client) => (Math.Max(0, _times.Count(client.UserId) - 1) + (_times.AreTooMany(client.Home) ? 1 : 0)) * Reserve;

    public bool CanMeet(RelayClient one, RelayClient other) => !Avoids(one, other) && !Avoids(other, one);

    /// <summary>True after two tries with the same player, or one with somebody at the same address. Neighbours get a second one: there may be nobody else.</summary>
    bool Avoids(RelayClient one, RelayClient other) =>
        _inVain.Count((one.UserId, other.UserId)) > 1 || _inVain.Count((one.UserId, other.Home)) > (one.Home.Equals(other.Home) ? 1 : 0);

    /// <summary>Two players have met and not fought, whoever was to blame.</summary>
    public void Part(RelayClient one, RelayClient other)
    {
        _inVain.Add((one.UserId, other.UserId));
        _inVain.Add((other.UserId, one.UserId));
    }

    /// <param name="client">Who has prevented the fight. Somebody can make hundreds of accounts, so it counts for the whole address.</param>
    /// <param name="victim">Who wanted to fight.</param>
    /// <param name="hasWaited">The victim has lost much time. Otherwise only neighbours avoid the address: nobody can shut it out by leaving each opponent at once.</param>
    public void Add(RelayClient client, RelayClient victim, bool hasWaited)
    {
        foreach (var who in (object[])[client.UserId, client.Home]) _times.Add(who);
        if (hasWaited || victim.Home.Equals(client.Home)) _inVain.Add((victim.UserId, client.Home));
    }
}
