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

    /// <summary>The name of the limit for answers with many players and their fighters.</summary>
    public const string LongLists = "long lists";

    // Whoever sends a hundred purchases at once has one place in the line like everybody else. No game asks as often as this by itself.
    const int WritesAtOnce = 1, ReadsAtOnce = 2, ASecond = 200, AtFirst = 100, MostWaiting = 100;

    // A password takes a processor some 30 ms to check.
    readonly PartitionedRateLimiter<HttpContext> _passwords = PerMinute(20, atFirst: 10), _newAccounts = PerMinute(20, atFirst: 100);
    readonly ConcurrencyLimiter _hashing = new(new() { PermitLimit = Math.Max(1, Environment.ProcessorCount / 8), QueueLimit = MostWaiting });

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
        options.GlobalLimiter = PartitionedRateLimiter.CreateChained(
            PartitionedRateLimiter.Create<HttpContext, string>(http => RateLimitPartition.GetTokenBucketLimiter(Who(http), _ => new()
            {
                TokenLimit = AtFirst,
                TokensPerPeriod = ASecond / 10,
                ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
                QueueLimit = MostWaiting,
            })),
            PartitionedRateLimiter.Create<HttpContext, (string, bool)>(http =>
            {
                var writes = !HttpMethods.IsGet(http.Request.Method);
                return RateLimitPartition.GetConcurrencyLimiter((Who(http), writes), _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostWaiting });
            }));
        options.AddPolicy(LongLists, http => RateLimitPartition.GetTokenBucketLimiter(Who(http), _ => new()
        {
            TokenLimit = 10,
            TokensPerPeriod = 1,
            ReplenishmentPeriod = TimeSpan.FromSeconds(.2),
            QueueLimit = MostWaiting,
        }));
        options.AddConcurrencyLimiter(Drawing, drawing => (drawing.PermitLimit, drawing.QueueLimit) = (1, MostWaiting));
        options.OnRejected = (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, "You are asking too much at once. Please wait a moment."));
    }

    /// <summary>A token that was made up gets no further than to its own refusal.</summary>
    static string Who(HttpContext http) => http.Request.Headers.Authorization.ToString() is { Length: > 0 } token ? token : Home(http).ToString();

    static PartitionedRateLimiter<HttpContext> PerMinute(int tries, int atFirst) => PartitionedRateLimiter.Create<HttpContext, IPAddress>(http =>
        RateLimitPartition.GetTokenBucketLimiter(Home(http), _ => new() { TokenLimit = atFirst, TokensPerPeriod = 1, ReplenishmentPeriod = TimeSpan.FromMinutes(1) / tries }));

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
