using System.Net;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Remembers who has recently prevented a fight: by not accepting the opponent, leaving at once or never moving.
/// Such players are found last, and their neighbours too, because anybody can make new accounts. But nobody is shut out for what others have done.
/// Whoever was left as soon as a battle had begun first searches for players who have fought.
/// </summary>
sealed class LetDowns(TimeProvider time)
{
    /// <summary>
    /// How long a player searches for others before meeting somebody who is unreliable, for each time beyond the first.
    /// The game searches for 8 s, so with the fourth time nobody is left to meet for a while.
    /// </summary>
    public static readonly TimeSpan Reserve = TimeSpan.FromSeconds(3);

    /// <summary>So many reserves still leave time to find somebody who hasn't fought yet.</summary>
    const int MostForNew = 2;

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    /// <summary>A connection can always break, so the first time is free.</summary>
    readonly RecentCounts<int> _ofPlayers = new(2, Memory, time);

    /// <summary>An address can be a school.</summary>
    readonly RecentCounts<IPAddress> _ofHomes = new(10, Memory, time);

    /// <summary>Players who have fought a battle against each other, and left none at once since then.</summary>
    readonly RecentCounts<int> _fought = new(1, TimeSpan.FromDays(1), time);

    /// <summary>Players whose opponents have left as soon as the battle had begun.</summary>
    readonly RecentCounts<int> _left = new(1, Memory, time);

    readonly RecentCounts<(int, int)> _ofPairs = new(2, Memory, time);

    /// <summary>How long a player searches for others before meeting this one.</summary>
    public TimeSpan ReserveOf(RelayClient player, RelayClient other)
    {
        var times = Math.Max(_ofPlayers.Count(other.UserId) - 1, _ofHomes.AreTooMany(other.Home) ? 1 : 0);
        return Reserve * Math.Max(times, _fought.AreTooMany(other.UserId) ? 0 : Math.Min(MostForNew, _left.Count(player.UserId)));
    }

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

    /// <summary>Two players have begun a battle.</summary>
    /// <param name="blamed">Who has prevented a fight; null if there was one.</param>
    public void AddBattle(RelayClient one, RelayClient other, RelayClient? blamed)
    {
        if (blamed is null)
        {
            foreach (var player in (RelayClient[])[one, other]) _fought.Add(player.UserId);
            return;
        }
        Add(one, other, blamed);
        _fought.Forget(blamed.UserId);
        _left.Add((blamed == one ? other : one).UserId);
    }
}
