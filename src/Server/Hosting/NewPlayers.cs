using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Limits the new players of each address, so that nobody can fill the disk with accounts. A whole school can join at once. After that, each game has to do a proof of work first,
/// which takes longer the more players have joined lately. So neighbours can still join during an attack.
/// </summary>
/// <param name="free">How many can join without any work.</param>
/// <param name="time">The server's clock.</param>
sealed class NewPlayers(int free, TimeProvider time)
{
    /// <summary>Steps of difficulty for each doubling of the number. Two of them make four times the work.</summary>
    const int StepsEachTime = 2;

    readonly RecentCounts<IPAddress> _lately = new(int.MaxValue, TimeSpan.FromMinutes(1), time);

    /// <summary>Refuses a new player who has to do more work first.</summary>
    /// <param name="key">Who signs in, and how.</param>
    /// <param name="effort">The game's proof of work for that key.</param>
    public void Check(IPAddress home, string key, string? effort)
    {
        var many = _lately.Count(home);
        if (many >= free && Effort.Measure(key, effort) < Math.Min(Effort.Most, Effort.Least + (int)(StepsEachTime * Math.Log2((double)many / free))))
            throw new Refusal("Too many new players from your address. Please wait a minute.", StatusCodes.Status428PreconditionRequired);
    }

    /// <summary>Counts a new player, unless <see cref="Check"/> refuses it.</summary>
    public void Add(IPAddress home, string key, string? effort)
    {
        Check(home, key, effort);
        _lately.Add(home);
    }
}
