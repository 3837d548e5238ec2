using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers matches that led to no fight. Players who have prevented several are matched last, and so are all players at their address, because new accounts are free.
/// Their opponents fight bots next, so that every player gets a fight.
/// </summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>How long others search before they meet an unreliable player, for each time beyond the first. The game searches for 8 s.</summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    readonly RecentCounts<int> _blamed = new(4, Memory, time);
    readonly RecentCounts<int> _letDown = new(2, Memory, time);

    /// <summary>An address can be a school, so the delay for its players is short enough for each search.</summary>
    readonly RecentCounts<IPAddress> _homes = new(10, Memory, time);

    /// <summary>How long others search before they meet this player. A connection can always break, so the first time is free.</summary>
    public TimeSpan ReserveOf(RelayClient player)
    {
        var times = Math.Max(0, _blamed.Count(player.UserId) - 1);
        return times == 0 && _homes.AreTooMany(player.Home) ? Reserve : Reserve * times;
    }

    /// <summary>The player was let down twice, and meets nobody until a search has ended with bots.</summary>
    public bool NeedsBots(RelayClient player) => _letDown.AreTooMany(player.UserId);

    public void MeetBots(RelayClient player) => _letDown.Forget(player.UserId);

    /// <param name="blamed">The player who has prevented the fight. If both have the same address, it doesn't count for the address: one player with two accounts could spoil it for all neighbours.</param>
    public void Add(RelayClient blamed, RelayClient other)
    {
        _blamed.Add(blamed.UserId);
        _letDown.Add(other.UserId);
        if (!other.Home.Equals(blamed.Home)) _homes.Add(blamed.Home);
    }
}
