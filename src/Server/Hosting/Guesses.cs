using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>Keeps who doesn't know a password or a code from finding it by trying. Whoever knows it gets in, however often his neighbours try.</summary>
sealed class Guesses(TimeProvider time)
{
    const int MostKnown = 100_000;

    /// <summary>By address, whatever account they were for. A whole school can make a slip.</summary>
    readonly WrongTries<IPAddress> _wrongFrom = new(Limits.MostNeighbours, TimeSpan.FromSeconds(3), time);

    /// <summary>By account and address: at the pace of all guesses the ten thousand commonest passwords would be tried in a night. Its owner, who is elsewhere, still gets in.</summary>
    readonly WrongTries<(string, IPAddress)> _wrongPasswords = new(20, TimeSpan.FromMinutes(5), time);

    /// <summary>Who has come with the right password, and from where. Neighbours who try passwords all day keep none of them out.</summary>
    readonly ConcurrentDictionary<(string, IPAddress), bool> _known = [];

    /// <summary>For the doors that ask for one.</summary>
    readonly WrongCodes _wrongCodes = new(Limits.MostNeighbours, time);

    static Refusal TooMuch(string reason) => new(reason, StatusCodes.Status429TooManyRequests);

    public void CheckCodes(IPAddress home, int userId)
    {
        if (_wrongCodes.AreTooMany(home, userId)) throw TooMuch("Too many tries. Please wait a minute.");
    }

    public void CountWrongCode(IPAddress home, int userId) => _wrongCodes.Add(home, userId);

    /// <summary>Where the account's own devices try, wherever they are.</summary>
    static readonly IPAddress OwnDevices = IPAddress.None;

    /// <summary>Before a password is looked at.</summary>
    /// <param name="isOwnDevice">It comes with a token of the account. Neighbours have none, so their wrong tries don't count for it.</param>
    public void CountPassword(IPAddress home, string account, bool isOwnDevice = false)
    {
        if (_wrongPasswords.AreTooMany((account, isOwnDevice ? OwnDevices : home))) throw TooMuch("Too many wrong passwords. Please wait a few minutes.");
        if (!isOwnDevice && !_known.ContainsKey((account, home)) && _wrongFrom.AreTooMany(home)) throw TooMuch("Too many tries. Please wait a minute.");
    }

    public void CountWrongPassword(IPAddress home, string account, bool isOwnDevice = false)
    {
        _wrongPasswords.Add((account, isOwnDevice ? OwnDevices : home));
        if (!isOwnDevice) _wrongFrom.Add(home);
    }

    public void CountRightPassword(IPAddress home, string account)
    {
        if (_known.Count >= MostKnown) _known.Clear();
        _known[(account, home)] = true;
    }
}
