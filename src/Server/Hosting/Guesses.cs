using System.Collections.Concurrent;
using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>Keeps clients from finding a password or a code by trying. Those who know it get in, however often their neighbours try.</summary>
sealed class Guesses(TimeProvider time)
{
    const int MostKnown = 100_000;

    /// <summary>Wrong passwords by address, for any account. A whole school can make a slip.</summary>
    readonly RecentCounts<IPAddress> _wrongFrom = new(Limits.MostNeighbours, TimeSpan.FromSeconds(3), time);

    /// <summary>Wrong passwords by account and address: at the pace above, the ten thousand commonest ones would be tried in a night. The owner still gets in from another address.</summary>
    readonly RecentCounts<(string, IPAddress)> _wrongPasswords = new(20, TimeSpan.FromMinutes(5), time);

    /// <summary>Accounts that have signed in, and from where. Neighbours who try passwords all day don't keep them out.</summary>
    readonly ConcurrentDictionary<(string, IPAddress), bool> _known = [];

    /// <summary>For the doors that ask for an access code.</summary>
    readonly WrongCodes _wrongCodes = new(Limits.MostNeighbours, time);

    static Refusal TooMuch(string reason) => new(reason, StatusCodes.Status429TooManyRequests);

    public void CheckCodes(IPAddress home, int userId)
    {
        if (_wrongCodes.AreTooMany(home, userId)) throw TooMuch("Too many tries. Please wait a minute.");
    }

    public void CountWrongCode(IPAddress home, int userId) => _wrongCodes.Add(home, userId);

    /// <summary>Stands for the account's own devices, at whatever address they are.</summary>
    static readonly IPAddress OwnDevices = IPAddress.None;

    /// <summary>Throws if there were too many wrong tries. Called before a password is checked.</summary>
    /// <param name="isOwnDevice">The request has a token of the account. Neighbours have none, so their wrong tries don't count for it.</param>
    public void CheckPasswords(IPAddress home, string account, bool isOwnDevice = false)
    {
        if (_wrongPasswords.AreTooMany((account, isOwnDevice ? OwnDevices : home))) throw TooMuch("Too many wrong passwords. Please wait a few minutes.");
        if (!isOwnDevice && !_known.ContainsKey((account, home)) && _wrongFrom.AreTooMany(home)) throw TooMuch("Too many tries. Please wait a minute.");
    }

    public void CountWrongPassword(IPAddress home, string account, bool isOwnDevice = false)
    {
        _wrongPasswords.Add((account, isOwnDevice ? OwnDevices : home));
        // No more than the limit: otherwise somebody could collect wrong passwords of his own accounts, and keep neighbours out for hours after he has left.
        if (!isOwnDevice && !_wrongFrom.AreTooMany(home)) _wrongFrom.Add(home);
    }

    public void CountRightPassword(IPAddress home, string account)
    {
        if (_known.Count >= MostKnown) _known.Clear();
        _known[(account, home)] = true;
    }
}
