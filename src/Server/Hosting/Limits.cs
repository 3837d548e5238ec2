using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Dorvane.Server.Hosting;

/// <summary>What one address can ask of a server for several players, so that the others hardly notice it.</summary>
sealed class Limits(ServerOptions options) : IDisposable
{
    /// <summary>For endpoints with long lists: .RequireRateLimiting(Limits.LongAnswers).</summary>
    public const string LongAnswers = "long answers";

    /// <summary>For each address.</summary>
    const int RequestsASecond = 1000, LongAnswersAtOnce = 2;

    /// <summary>For each address. Further requests are refused, and the game asks again.</summary>
    const int MostWaiting = 1000;

    /// <summary>In bytes. The longest that the game sends is the player's picture.</summary>
    public const int LongestRequest = 120_000;

    /// <summary>In bytes, for a request's headers. The game needs a few hundred, and a proxy adds some.</summary>
    const int LongestHead = 4000;

    /// <summary>In bytes a second. Slower clients are disconnected. Otherwise a computer that falls asleep while it loads a long list would block the lists of its neighbours for half an hour.</summary>
    static readonly MinDataRate SlowestReader = new(5000, gracePeriod: TimeSpan.FromSeconds(10));

    /// <summary>Players who can come from one address at once, such as a whole school.</summary>
    public const int MostNeighbours = 500;

    readonly PartitionedRateLimiter<HttpContext> _requests = LimitRate(MostWaiting);

    /// <summary>Each open line sends one piece after the other, so all can wait. To refuse one would close the line, and its player would lose a live battle.</summary>
    readonly PartitionedRateLimiter<HttpContext> _pieces = LimitRate(int.MaxValue);

    /// <summary>Requests without an answer yet, and open lines. Each takes a connection, also behind a proxy.</summary>
    readonly PartitionedRateLimiter<HttpContext> _unanswered = PartitionedRateLimiter.Create<HttpContext, IPAddress>(http =>
        RateLimitPartition.GetConcurrencyLimiter(Home.Of(http), _ => new() { PermitLimit = Share(options) }));

    readonly PartitionedRateLimiter<IPAddress> _connections = PartitionedRateLimiter.Create<IPAddress, IPAddress>(home =>
        // All players behind a proxy on this computer have this address.
        IPAddress.IsLoopback(home) ? RateLimitPartition.GetNoLimiter(home)
            : RateLimitPartition.GetConcurrencyLimiter(home, _ => new() { PermitLimit = Share(options) }));

    /// <summary>The connections that one address can have.</summary>
    static int Share(ServerOptions options) => Math.Max(1, options.MostConnections / 2);

    static PartitionedRateLimiter<HttpContext> LimitRate(int mostWaiting) => PartitionedRateLimiter.Create<HttpContext, IPAddress>(http =>
        RateLimitPartition.GetTokenBucketLimiter(Home.Of(http), _ => new()
        {
            ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
            TokensPerPeriod = RequestsASecond / 10,
            TokenLimit = RequestsASecond / 5,
            QueueLimit = mostWaiting,
        }));

    // Slow work has queues of its own, so that it never takes all processors.

    public WaitingLine Passwords { get; } = new();
    public WaitingLine Pictures { get; } = new();
    public WaitingLine Battles { get; } = new(Math.Max(1, Environment.ProcessorCount / 4));

    public void Configure(RateLimiterOptions limiter)
    {
        limiter.GlobalLimiter = PartitionedRateLimiter.CreateChained(_unanswered, _requests);
        limiter.AddPolicy(LongAnswers, static http =>
            RateLimitPartition.GetConcurrencyLimiter(Home.Of(http), static _ => new() { PermitLimit = LongAnswersAtOnce, QueueLimit = MostWaiting }));
        // By this status the game knows that nothing was done, and asks again.
        limiter.OnRejected = static (rejected, _) =>
            new(Refusal.Write(rejected.HttpContext, StatusCodes.Status503ServiceUnavailable, "Too many requests from your address. Please wait a moment."));
    }

    public void Configure(KestrelServerOptions kestrel)
    {
        kestrel.Limits.MaxConcurrentConnections = kestrel.Limits.MaxConcurrentUpgradedConnections = options.MostConnections;
        (kestrel.Limits.MaxRequestBodySize, kestrel.Limits.MaxRequestHeadersTotalSize) = (LongestBody.Usual, LongestHead);
        kestrel.Limits.MinResponseDataRate = SlowestReader;
        kestrel.ConfigureEndpointDefaults(endpoint => endpoint.Use(ShareConnections));
    }

    /// <summary>Closes new connections of an address that has half of all. The game tries again.</summary>
    public ConnectionDelegate ShareConnections(ConnectionDelegate next) => async connection =>
    {
        using var place = _connections.AttemptAcquire(Home.Of(((IPEndPoint)connection.RemoteEndPoint!).Address));
        if (place.IsAcquired) await next(connection);
    };

    /// <summary>Waits until the next piece that arrives on an open line may be read.</summary>
    public async Task Listen(HttpContext http, CancellationToken stop)
    {
        if (options.IsShared) (await _pieces.AcquireAsync(http, 1, stop)).Dispose();
    }

    public void Dispose()
    {
        _requests.Dispose();
        _pieces.Dispose();
        _unanswered.Dispose();
        _connections.Dispose();
    }
}
