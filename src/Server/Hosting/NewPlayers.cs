using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Counts who has come to an address for the first time. A whole school can do so at once. After that each has to show some work, and the more have come, the more:
/// nobody fills the disk with players and their pictures, and nobody keeps his neighbours from beginning.
/// </summary>
/// <param name="free">So many come without any work.</param>
/// <param name="time">The server's clock.</param>
sealed class NewPlayers(int free, TimeProvider time)
{
    /// <summary>When there are twice as many, each has four times the work.</summary>
    const int StepsEachTime = 2;

    readonly WrongTries<IPAddress> _lately = new(free, TimeSpan.FromMinutes(1), time);

    /// <param name="key">By which the player signs in.</param>
    /// <param name="effort">What its game has found for that key.</param>
    public void Add(IPAddress home, string key, string? effort)
    {
        var many = _lately.Count(home);
        if (many >= free && Effort.Measure(key, effort) < Effort.Least + (int)(StepsEachTime * Math.Log2((double)many / free)))
            throw new Refusal("Too many new players come from your address. Please wait a minute.", StatusCodes.Status428PreconditionRequired);
        _lately.Add(home);
    }
}
