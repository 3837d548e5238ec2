using System.Net;
using System.Threading.RateLimiting;
using Dapper;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Dorvane.Server.Hosting;

/// <summary>What one player, or one address without a player, can ask of the server, so that it has time for the others.</summary>
sealed class Limits : IDisposable
{
    /// <summary>The name of the limit for answers with many players and their fighters.</summary>
    public const string LongLists = "long lists";

    // Whoever sends a hundred purchases at once has one place in the line like everybody else. No game asks as often as this by itself.
    const int WritesAtOnce = 1, ReadsAtOnce = 2, ASecond = 200, AtFirst = 100;

    /// <summary>Connections from one address, behind which a whole school can sit. As many requests wait there before one is refused.</summary>
    const int MostNeighbours = 500;

    readonly ServerOptions _options;
    readonly Database _database;

    readonly PartitionedRateLimiter<IPAddress> _guesses = PerMinute(20, atFirst: 100), _newAccounts = PerMinute(20, atFirst: 100);

    // Passwords and pictures take a processor some 30 ms each. They stand in a line of their own, and each address has one place in it.
    readonly ConcurrencyLimiter _hashing = Line(Math.Max(1, Environment.ProcessorCount / 8)), _drawing = Line(1);
    readonly PartitionedRateLimiter<(IPAddress, ConcurrencyLimiter)> _places = AtOnce<(IPAddress, ConcurrencyLimiter)>(1, MostNeighbours);

    readonly PartitionedRateLimiter<IPAddress> _neighbours = AtOnce<IPAddress>(MostNeighbours, 0);

    /// <summary>How much each player can say to the relay. A battle takes a hundredth of it.</summary>
    readonly PartitionedRateLimiter<int> _words = PartitionedRateLimiter.Create<int, int>(user => RateLimitPartition.GetTokenBucketLimiter(user, _ => new()
    {
        TokenLimit = 2000,
        TokensPerPeriod = 10,
        ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
        QueueLimit = int.MaxValue,
    }));

    public Limits(ServerOptions options, Database database) => (_options, _database) = (options, database);

    static Refusal TooMuch(string reason) => new(reason, StatusCodes.Status429TooManyRequests);

    /// <summary>For passwords and codes, which somebody could find by trying.</summary>
    public void CountGuess(HttpContext http)
    {
        if (!_guesses.AttemptAcquire(Home(http)).IsAcquired) throw TooMuch("Too many tries. Please wait a minute.");
    }

    public void CountNewAccount(HttpContext http)
    {
        if (!_newAccounts.AttemptAcquire(Home(http)).IsAcquired) throw TooMuch("Too many new players come from your address. Please wait a minute.");
    }

    /// <summary>Does the slow work of a password.</summary>
    public Task<T> Hash<T>(HttpContext http, Func<T> hash) => Work(_hashing, http, hash);

    /// <summary>Draws a picture. How long it travels afterwards holds nobody up.</summary>
    public Task<T> Draw<T>(HttpContext http, Func<T> draw) => Work(_drawing, http, draw);

    async Task<T> Work<T>(ConcurrencyLimiter line, HttpContext http, Func<T> work)
    {
        if (!_options.IsAlone) return work();
        using var place = await _places.AcquireAsync((Home(http), line), 1, http.RequestAborted);
        using var turn = place.IsAcquired ? await line.AcquireAsync(1, http.RequestAborted) : place;
        return turn.IsAcquired ? work() : throw TooMuch("The server has too much to do. Please try again.");
    }

    /// <summary>Whoever says more to the relay than a game does is heard more slowly.</summary>
    public async Task Listen(int userId, int cost, CancellationToken stop)
    {
        if (!_options.IsAlone) return;
        using var words = await _words.AcquireAsync(userId, cost, stop);
    }

    /// <summary>Connections that say nothing cost something too: without an end to them, the computer has no room for the server's own files.</summary>
    public void Configure(KestrelServerOptions kestrel)
    {
        kestrel.Limits.MaxConcurrentConnections = kestrel.Limits.MaxConcurrentUpgradedConnections = _options.MostConnections;
        kestrel.ConfigureEndpointDefaults(endpoint => endpoint.Use(next => connection => Serve(connection, next)));
    }

    async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        // A proxy on this computer brings everybody.
        if (connection.RemoteEndPoint is not IPEndPoint { Address: var address } || IPAddress.IsLoopback(address))
        {
            await next(connection);
            return;
        }
        using var place = _neighbours.AttemptAcquire(Home(address));
        if (place.IsAcquired) await next(connection);
    }

    /// <summary>Limits that ASP.NET Core itself looks after, before an endpoint runs.</summary>
    public void Configure(RateLimiterOptions options)
    {
        options.GlobalLimiter = PartitionedRateLimiter.CreateChained(
            PartitionedRateLimiter.Create<HttpContext, string>(http => RateLimitPartition.GetTokenBucketLimiter(Who(http), _ => new()
            {
                TokenLimit = AtFirst,
                TokensPerPeriod = ASecond / 10,
                ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
                QueueLimit = MostNeighbours,
            })),
            PartitionedRateLimiter.Create<HttpContext, (string, bool)>(http =>
            {
                var writes = !HttpMethods.IsGet(http.Request.Method);
                var who = (Who(http), writes);
                // One slow request would hold up everybody behind the same address.
                if (FindPlayer(http) is null) return RateLimitPartition.GetNoLimiter(who);
                return RateLimitPartition.GetConcurrencyLimiter(who, _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostNeighbours });
            }));
        options.AddPolicy(LongLists, http => RateLimitPartition.GetTokenBucketLimiter(Who(http), _ => new()
        {
            TokenLimit = 10,
            TokensPerPeriod = 1,
            ReplenishmentPeriod = TimeSpan.FromSeconds(.2),
            QueueLimit = MostNeighbours,
        }));
        options.OnRejected = (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, "You are asking too much at once. Please wait a moment."));
    }

    /// <summary>A player is one, on however many devices. A token that was made up counts for the address it comes from.</summary>
    string Who(HttpContext http) => FindPlayer(http)?.ToString() ?? Home(http).ToString();

    int? FindPlayer(HttpContext http)
    {
        if (http.Items.TryGetValue(this, out var known)) return (int?)known;
        int? player = null;
        if (AccessToken.Find(http.Request) is { } token)
        {
            using var connection = _database.Connect();
            player = connection.ExecuteScalar<int?>("SELECT user_id FROM token WHERE hash = @token", new { token });
        }
        http.Items[this] = player;
        return player;
    }

    static ConcurrencyLimiter Line(int atOnce) => new(new() { PermitLimit = atOnce, QueueLimit = 1000 });

    static PartitionedRateLimiter<T> AtOnce<T>(int most, int waiting) where T : notnull => PartitionedRateLimiter.Create<T, T>(who =>
        RateLimitPartition.GetConcurrencyLimiter(who, _ => new() { PermitLimit = most, QueueLimit = waiting }));

    static PartitionedRateLimiter<IPAddress> PerMinute(int tries, int atFirst) => PartitionedRateLimiter.Create<IPAddress, IPAddress>(home =>
        RateLimitPartition.GetTokenBucketLimiter(home, _ => new() { TokenLimit = atFirst, TokensPerPeriod = 1, ReplenishmentPeriod = TimeSpan.FromMinutes(1) / tries }));

    static IPAddress Home(HttpContext http) => Home(http.Connection.RemoteIpAddress ?? IPAddress.None);

    /// <summary>Whoever has one of the long addresses can have 2^80 of them, and they all begin alike.</summary>
    static IPAddress Home(IPAddress address)
    {
        if (address.IsIPv4MappedToIPv6) return address.MapToIPv4();
        var bytes = address.GetAddressBytes();
        if (bytes.Length == 16) bytes.AsSpan(6).Clear();
        return new(bytes);
    }

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_guesses, _newAccounts, _hashing, _drawing, _places, _neighbours, _words]) limit.Dispose();
    }
}
