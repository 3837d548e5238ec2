using System.Net;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Codes that opened nothing. They count for the address they came from, since new players cost nothing, and for the player:
/// whoever has hardly tried gets in, however often his neighbours have.
/// </summary>
/// <param name="most">So many are allowed to an address at first.</param>
/// <param name="time">The server's clock.</param>
sealed class WrongCodes(int most, TimeProvider time)
{
    readonly WrongTries<IPAddress> _ofAddress = new(most, TimeSpan.FromSeconds(3), time);

    /// <summary>A few slips. With all the players that one address can make, they are no more than the address has anyway.</summary>
    readonly WrongTries<int> _ofPlayer = new(3, TimeSpan.FromMinutes(30), time);

    public bool AreTooMany(IPAddress home, int userId) => _ofAddress.AreTooMany(home) && _ofPlayer.AreTooMany(userId);

    public void Add(IPAddress home, int userId)
    {
        _ofAddress.Add(home);
        _ofPlayer.Add(userId);
    }
}
