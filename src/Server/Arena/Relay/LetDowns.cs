using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.
/// Such players are found last, and their neighbours too, because anybody can make new accounts. But nobody is shut out for what others have done.
/// </summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>
    /// How long a player searches for others before meeting somebody who is unreliable, for each time beyond the first.
    /// The game searches for 8 s, so with the fourth time nobody is left to meet for a while.
    /// </summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    /// <summary>Neighbours of unreliable players are still found during each search.</summary>
    const int ForNeighbours = 1;

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    /// <summary>More aren't counted, so that nobody is found last for hours. With so many, a player meets nobody any more.</summary>
    readonly RecentCounts<int> _ofPlayers = new(4, Memory, time);

    readonly RecentCounts<(int, int)> _ofPairs = new(2, Memory, time);

    /// <summary>An address can be a school.</summary>
    const int ManyAtHome = 10;
    readonly RecentCounts<IPAddress> _ofHomes = new(ManyAtHome, Memory, time);

    /// <summary>How long others search before they meet this player. A connection can always break, so the first time is free.</summary>
    public TimeSpan ReserveOf(RelayClient player) =>
        Reserve * Math.Max(_ofPlayers.Count(player.UserId) - 1, _ofHomes.AreTooMany(player.Home) ? ForNeighbours : 0);

    /// <summary>These two have met twice without a fight, and look for others now.</summary>
    public bool HaveMetInVain(RelayClient one, RelayClient other) => _ofPairs.AreTooMany(PairOf(one, other));

    static (int, int) PairOf(RelayClient one, RelayClient other) => (Math.Min(one.UserId, other.UserId), Math.Max(one.UserId, other.UserId));

    /// <param name="left">Whose time was wasted. Neighbours can't spoil their address by letting each other down.</param>
    /// <param name="isClear">False if it may have been the other's fault as well: then it counts for both.</param>
    public void Add(RelayClient blamed, RelayClient? left, bool isClear = true)
    {
        Count(blamed);
        if (left is null) return;
        _ofPairs.Add(PairOf(blamed, left));
        if (!isClear) Count(left);
        else if (!left.Home.Equals(blamed.Home) && _ofHomes.Count(blamed.Home) <= ManyAtHome) _ofHomes.Add(blamed.Home);

        void Count(RelayClient player)
        {
            if (!_ofPlayers.AreTooMany(player.UserId)) _ofPlayers.Add(player.UserId);
        }
    }
}
