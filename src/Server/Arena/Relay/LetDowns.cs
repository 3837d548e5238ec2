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

    /// <summary>How many times <see cref="Reserve"/> others search before they meet the neighbours of unreliable players. These are still found during each search.</summary>
    const int ForNeighbours = 1;

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    /// <summary>Counts up to four, with which a player meets nobody any more. More would only make that last for hours.</summary>
    readonly RecentCounts<int> _ofPlayers = new(4, Memory, time);

    readonly RecentCounts<(int, int)> _ofPairs = new(2, Memory, time);

    /// <summary>From so many on, everybody at an address is found later. It can be a school.</summary>
    const int ManyAtHome = 10;
    readonly RecentCounts<IPAddress> _ofHomes = new(ManyAtHome, Memory, time);

    /// <summary>How long others search before they meet this player. A connection can always break, so the first time is free.</summary>
    public TimeSpan ReserveOf(RelayClient player) =>
        Reserve * Math.Max(_ofPlayers.Count(player.UserId) - 1, _ofHomes.AreTooMany(player.Home) ? ForNeighbours : 0);

    /// <summary>These two have met twice without a fight, and look for others now.</summary>
    public bool HaveMetInVain(RelayClient one, RelayClient other) => _ofPairs.AreTooMany(PairOf(one, other));

    static (int, int) PairOf(RelayClient one, RelayClient other) => (Math.Min(one.UserId, other.UserId), Math.Max(one.UserId, other.UserId));

    /// <param name="left">Whose time was wasted. If both are at the same address, this doesn't count for the address: somebody could spoil it with accounts of their own.</param>
    /// <param name="isClear">If it isn't clear who is to blame, it counts as a quarter. Otherwise somebody could always leave when the other has thought for long.</param>
    public void Add(RelayClient blamed, RelayClient? left, bool isClear = true)
    {
        if (left is not null) _ofPairs.Add(PairOf(blamed, left));
        var times = isClear ? 1 : .25;
        if (!_ofPlayers.AreTooMany(blamed.UserId)) _ofPlayers.Add(blamed.UserId, times);
        if (left is not null && !left.Home.Equals(blamed.Home) && _ofHomes.Count(blamed.Home) <= ManyAtHome) _ofHomes.Add(blamed.Home, times);
    }
}
