namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.
/// Such players are found last, and their neighbours too, because anybody can make new accounts. But nobody is shut out for what others have done.
/// </summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>How often it can happen to a player and at an address. A connection can always break, and an address can be a school.</summary>
    const int OfPlayer = 1, OfAddress = 9;

    /// <summary>How long two players search for others before they meet, if one of them is unreliable. The game searches for 8 s, so they are still found.</summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    /// <summary>By players, addresses and pairs of players.</summary>
    readonly RecentCounts<object> _times = new(1, TimeSpan.FromMinutes(10), time);

    public bool IsUnreliable(RelayClient client) => _times.Count(client.UserId) > OfPlayer || _times.Count(client.Home) > OfAddress;

    /// <summary>False if these two have met twice and not fought, whoever was to blame.</summary>
    public bool CanMeet(RelayClient one, RelayClient other) => _times.Count(PairOf(one, other)) < 2;

    static (int, int) PairOf(RelayClient one, RelayClient other) => (Math.Min(one.UserId, other.UserId), Math.Max(one.UserId, other.UserId));

    /// <summary>Two players have met and not fought.</summary>
    /// <param name="blamed">Who has prevented it; null for nobody.</param>
    public void Add(RelayClient one, RelayClient other, RelayClient? blamed)
    {
        _times.Add(PairOf(one, other));
        if (blamed is null) return;
        _times.Add(blamed.UserId);
        _times.Add(blamed.Home);
    }
}
