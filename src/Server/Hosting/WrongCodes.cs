using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Counts wrong codes by address, because new players cost nothing, and by player:
/// a player who has hardly tried gets in, however often neighbours have.
/// </summary>
/// <param name="most">How many an address can try at first.</param>
/// <param name="time">The server's clock.</param>
sealed class WrongCodes(int most, TimeProvider time)
{
    readonly RecentCounts<IPAddress> _ofAddress = new(most, TimeSpan.FromSeconds(3), time);

    /// <summary>Allows a few slips. With all the players that one address can make, these add up to no more than the address has anyway.</summary>
    readonly RecentCounts<int> _ofPlayer = new(3, TimeSpan.FromMinutes(30), time);

    public bool AreTooMany(IPAddress home, int userId) => _ofAddress.AreTooMany(home) && _ofPlayer.AreTooMany(userId);

    public void Add(IPAddress home, int userId)
    {
        _ofAddress.Add(home);
        _ofPlayer.Add(userId);
    }
}
