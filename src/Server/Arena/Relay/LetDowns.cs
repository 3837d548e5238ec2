using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.
/// Such players are found last, and their neighbours too, because anybody can make new accounts. But nobody is shut out for what others have done.
/// </summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>How long two players search for others before they meet, if one of them is unreliable. The game searches for 8 s, so they are still found.</summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    /// <summary>A connection can always break, so the first time is free.</summary>
    readonly RecentCounts<int> _ofPlayers = new(2, Memory, time);

    /// <summary>An address can be a school.</summary>
    readonly RecentCounts<IPAddress> _ofHomes = new(10, Memory, time);

    readonly RecentCounts<(int, int)> _ofPairs = new(2, Memory, time);

    public bool IsUnreliable(RelayClient client) => _ofPlayers.AreTooMany(client.UserId) || _ofHomes.AreTooMany(client.Home);

    /// <summary>False if these two have met twice and not fought, whoever was to blame.</summary>
    public bool CanMeet(RelayClient one, RelayClient other) => !_ofPairs.AreTooMany(PairOf(one, other));

    static (int, int) PairOf(RelayClient one, RelayClient other) => (Math.Min(one.UserId, other.UserId), Math.Max(one.UserId, other.UserId));

    /// <summary>Two players have met and not fought.</summary>
    /// <param name="blamed">Who has prevented it; null for nobody.</param>
    public void Add(RelayClient one, RelayClient other, RelayClient? blamed)
    {
        _ofPairs.Add(PairOf(one, other));
        if (blamed is null) return;
        _ofPlayers.Add(blamed.UserId);
        _ofHomes.Add(blamed.Home);
    }
}
