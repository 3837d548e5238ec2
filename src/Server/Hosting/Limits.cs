using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;

namespace Dorvane.Server.Hosting;

/// <summary>What one player, or one address without a player, can ask of the server, so that it has time for the others.</summary>
sealed class Limits : IDisposable
{
    /// <summary>The name of the limit for pictures that may have to be drawn.</summary>
    public const string Drawing = "drawing";

    // Whoever sends a hundred purchases at once has one place in the line like everybody else.
    const int WritesAtOnce = 1, ReadsAtOnce = 2, MostWaiting = 100;

    // A password takes a processor some 30 ms to check.
    readonly PartitionedRateLimiter<HttpContext> _passwords = PerMinute(20, atFirst: 20), _newAccounts = PerMinute(20, atFirst: 100);
    readonly ConcurrencyLimiter _hashing = new(new() { PermitLimit = Math.Max(1, Environment.ProcessorCount / 4), QueueLimit = 100 });

    static Refusal TooMuch(string reason) => new(reason, StatusCodes.Status429TooManyRequests);

    /// <summary>Does the slow work of a password, for few at a time.</summary>
    public async Task<T> Hash<T>(HttpContext http, Func<T> hash)
    {
        if (!_passwords.AttemptAcquire(http).IsAcquired) throw TooMuch("Too many tries. Please wait a minute.");
        using var turn = await _hashing.AcquireAsync(1, http.RequestAborted);
        return turn.IsAcquired ? hash() : throw TooMuch("Too many people are signing in. Please try again.");
    }

    public void CountNewAccount(HttpContext http)
    {
        if (!_newAccounts.AttemptAcquire(http).IsAcquired) throw TooMuch("Too many new players come from your address. Please wait a minute.");
    }

    /// <summary>Limits that ASP.NET Core itself looks after, before an endpoint runs.</summary>
    public static void Configure(RateLimiterOptions options)
    {
        options.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, (string, bool)>(AtOnce);
        options.AddConcurrencyLimiter(Drawing, drawing => (drawing.PermitLimit, drawing.QueueLimit) = (2, MostWaiting));
        options.OnRejected = (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, "You are asking too much at once. Please wait a moment."));
    }

    /// <summary>A player's next requests wait until the earlier ones are answered. What lies outside the game costs little, or, like a live battle, takes long.</summary>
    static RateLimitPartition<(string, bool)> AtOnce(HttpContext http)
    {
        if (!http.Request.Path.StartsWithSegments("/api")) return RateLimitPartition.GetNoLimiter(("", false));
        var writes = !HttpMethods.IsGet(http.Request.Method);
        // A token that was made up gets no further than to its own refusal.
        var who = http.Request.Headers.Authorization.ToString() is { Length: > 0 } token ? token : Home(http).ToString();
        return RateLimitPartition.GetConcurrencyLimiter((who, writes), _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostWaiting });
    }

    static PartitionedRateLimiter<HttpContext> PerMinute(int tries, int atFirst) => PartitionedRateLimiter.Create<HttpContext, IPAddress>(http =>
        RateLimitPartition.GetTokenBucketLimiter(Home(http), _ => new() { TokenLimit = atFirst, TokensPerPeriod = tries, ReplenishmentPeriod = TimeSpan.FromMinutes(1) }));

    /// <summary>One household has as many of the long addresses as it likes, and they all begin alike.</summary>
    static IPAddress Home(HttpContext http)
    {
        var address = http.Connection.RemoteIpAddress ?? IPAddress.None;
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        var bytes = address.GetAddressBytes();
        if (bytes.Length == 16) bytes.AsSpan(8).Clear();
        return new(bytes);
    }

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_passwords, _newAccounts, _hashing]) limit.Dispose();
    }
}
