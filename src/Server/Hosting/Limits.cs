using System.Collections.Concurrent;
using System.Net;
using System.Threading.RateLimiting;
using Dapper;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;

namespace Dorvane.Server.Hosting;

/// <summary>What one address, or one player, can ask of the server, so that it has time for the others. Whoever asks for more waits.</summary>
sealed class Limits(ServerOptions options, Database database) : IDisposable
{
    /// <summary>In bytes. The longest that anybody needs is the player's picture.</summary>
    public const int LongestRequest = 120_000;

    // Whoever sends a hundred purchases at once has one place in the line like everybody else behind the same address.
    const int WritesAtOnce = 1, ReadsAtOnce = 2;

    /// <summary>Players who can come from one address at once: a whole school can sit behind it. As many requests of one player wait before one is refused.</summary>
    public const int MostNeighbours = 500;

    /// <summary>In bytes of an answer. Each has a turn of its own, or whoever fetches long ones without a pause would have the server's whole line to the internet.</summary>
    const int PaidByTurn = 5000;

    /// <summary>What a game asks before its player is known. Each connection has as many of its own, and only a hundred connections a second come from an address.</summary>
    const int TurnsToSignIn = 10;

    /// <summary>In turns. What costs more is paid piece by piece, so that nobody waits for all of it.</summary>
    const int LargestPiece = 10;

    /// <summary>For everything that is asked or said. A game needs some fifty turns when it starts, ten for a list of opponents, and a few after each battle.</summary>
    readonly FairPace _turns = new(aSecond: 1000, atOnce: 200, own: 60, ownASecond: 1);

    /// <summary>Whoever finds a fault, or comes while the disk is full, doesn't fill the disk with lines about it.</summary>
    readonly FixedWindowRateLimiter _reports = new(new() { PermitLimit = 100, Window = TimeSpan.FromMinutes(1) });

    // Passwords and pictures take a processor some 30 ms each. However long it takes to look something up, or to work for the relay, others have the rest of the processors.
    readonly WaitingLine _hashing = new("Passwords"), _drawing = new("Pictures"),
        _looking = new("Readers", Math.Max(2, Environment.ProcessorCount / 2)), _relaying = new("Relay", Math.Max(2, Environment.ProcessorCount / 4));

    /// <summary>Most battles are repeated within a millisecond or two, but nobody knows beforehand which one takes a hundred times as long.</summary>
    readonly WaitingLine _repeating = new("Battles", Math.Max(1, Environment.ProcessorCount / 4), longest: TimeSpan.FromSeconds(.2));

    const int MostRemembered = 100_000;

    /// <summary>What each player's last long answers have cost.</summary>
    readonly ConcurrentDictionary<(int Player, Endpoint Asked), long> _longAnswers = [];

    /// <summary>In what is paid to the relay.</summary>
    const int PaidWords = PaidByTurn / 1000;

    /// <summary>By this, a line remembers what it has said since its last turn: thousands of short words cost something too.</summary>
    static readonly object Unpaid = new();

    /// <summary>How much each player can say to the relay. A battle takes a hundredth of it.</summary>
    readonly PartitionedRateLimiter<int> _words = PartitionedRateLimiter.Create<int, int>(user => RateLimitPartition.GetTokenBucketLimiter(user, _ => new()
    {
        TokenLimit = 2000,
        TokensPerPeriod = 10,
        ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
        QueueLimit = int.MaxValue,
    }));

    const string Hurry = "You are asking too much at once. Please wait a moment.";

    /// <summary>False when the console has had enough lines for now.</summary>
    public bool MayReport() => _reports.AttemptAcquire().IsAcquired;

    /// <summary>The turn of somebody who only reads. It ends before the answer travels. Null where nobody else has to wait.</summary>
    public async Task<IAsyncDisposable?> Look(HttpContext http) => options.IsShared ? await _looking.Join(Home.Of(http), FindPlayer(http) ?? 0) : null;

    /// <summary>The turn of somebody for whom the relay does something. Thousands who want that at once would otherwise have every thread, and purchases and battles none.</summary>
    public async Task<IAsyncDisposable?> Relay(HttpContext http) => options.IsShared ? await _relaying.Join(Home.Of(http), FindPlayer(http) ?? 0) : null;

    /// <summary>Does the slow work of a password. Nobody knows yet who asks, so all who name the same account are one.</summary>
    public Task<T> Hash<T>(HttpContext http, string account, Func<T> hash) => Work(_hashing, http, account.GetHashCode(), hash);

    /// <summary>Draws a picture. How long it travels afterwards holds nobody up.</summary>
    public Task<T> Draw<T>(HttpContext http, Func<T> draw) => Work(_drawing, http, FindPlayer(http) ?? 0, draw);

    /// <summary>Repeats a battle. Whoever reports long ones, one after the other, holds up himself.</summary>
    public Task<T> Repeat<T>(HttpContext http, int player, Func<T> repeat) => Work(_repeating, http, player, repeat);

    async Task<T> Work<T>(WaitingLine line, HttpContext http, int player, Func<T> work)
    {
        if (!options.IsShared) return work();
        await using var turn = await line.Join(Home.Of(http), player);
        http.RequestAborted.ThrowIfCancellationRequested();
        return work();
    }

    /// <summary>
    /// Whoever says more to the relay than a game does is heard more slowly. What costs the server as much as several requests counts like them.
    /// </summary>
    public async Task Listen(HttpContext http, int userId, int cost, CancellationToken stop)
    {
        if (!options.IsShared) return;
        // Lines that nobody speaks on are cut before it.
        Connections.LineOf(http)?.Use(userId);
        using var words = await _words.AcquireAsync(userId, cost, stop);
        var unpaid = cost + (http.Items.TryGetValue(Unpaid, out var before) ? (int)before! : 0);
        http.Items[Unpaid] = unpaid % PaidWords;
        await Pay(Home.Of(http), userId, unpaid / PaidWords, stop);
    }

    async Task Pay(IPAddress home, int player, long turns, CancellationToken stop)
    {
        for (; turns > 0; turns -= LargestPiece) await _turns.Wait(home, stop, player, (int)Math.Min(turns, LargestPiece));
    }

    /// <summary>The same for what a move shows to those who watch. It waits behind nobody else, and pays for a move a second.</summary>
    public async Task Show(int userId, int cost, CancellationToken stop)
    {
        if (options.IsShared) (await _words.AcquireAsync(userId, cost, stop)).Dispose();
    }

    /// <summary>Before an endpoint reads anything. Who hasn't signed in, or sends more than a game does, hears so without being read.</summary>
    public async Task Read(HttpContext http, RequestDelegate next)
    {
        var endpoint = http.GetEndpoint()?.Metadata;
        if (endpoint?.GetMetadata<LongestBody>()?.MaxRequestBodySize is { } longest)
        {
            if (endpoint.GetMetadata<OpenToAll>() is null && FindPlayer(http) is null) throw Refusal.NotSignedIn();
            if (http.Request.ContentLength > longest) throw new Refusal("This request is too long.", StatusCodes.Status413PayloadTooLarge);
        }
        if (FindPlayer(http) is { } player && http.GetEndpoint() is { } asked && _longAnswers.TryGetValue((player, asked), out var turns))
        {
            await Pay(Home.Of(http), player, turns, http.RequestAborted);
            http.Items[typeof(FairPace)] = turns;
        }
        await next(http);
    }

    /// <summary>The next one like it is paid before it is made: somebody could break off each time, and leave all the work to the server.</summary>
    public void Remember(HttpContext http, int length)
    {
        if (FindPlayer(http) is not { } player) return;
        if (_longAnswers.Count >= MostRemembered) _longAnswers.Clear();
        _longAnswers[(player, http.GetEndpoint()!)] = length / PaidByTurn;
    }

    /// <summary>Waits until one more request can come from there.</summary>
    /// <param name="before">How many have come on the same connection.</param>
    public async ValueTask TakeTurn(IPAddress home, int? player, CancellationToken stop, long before) => await _turns.Wait(home, stop, player ?? 0, isFirst: before < TurnsToSignIn);

    /// <summary>Before an answer leaves that is longer than usual.</summary>
    public async Task Pace(HttpContext http)
    {
        if (http.Response.ContentLength is not { } length) return;
        try
        {
            var paid = http.Items.TryGetValue(typeof(FairPace), out var turns) ? (long)turns! : 0;
            await Pay(Home.Of(http), FindPlayer(http) ?? 0, length / PaidByTurn - paid, http.RequestAborted);
        }
        catch (OperationCanceledException)
        {
            // Nobody listens any more.
        }
    }

    /// <summary>Limits that ASP.NET Core itself looks after, before an endpoint runs.</summary>
    public void Configure(RateLimiterOptions limiter)
    {
        limiter.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, (int?, bool)>(http =>
        {
            var (player, writes) = (FindPlayer(http), !HttpMethods.IsGet(http.Request.Method) || http.GetEndpoint()?.Metadata.GetMetadata<ChangesData>() is not null);
            // Without a player, one slow request would hold up everybody behind the same address. A line to the relay lasts as long as it likes.
            return player is null || http.Request.Path.StartsWithSegments("/relay")
                ? RateLimitPartition.GetNoLimiter<(int?, bool)>((null, writes))
                : RateLimitPartition.GetConcurrencyLimiter<(int?, bool)>((player, writes),
                    _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostNeighbours });
        });
        limiter.OnRejected = static (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, Hurry));
    }

    /// <summary>A player is one, on however many devices. Null for a token that was made up, or has ended.</summary>
    public int? FindPlayer(HttpContext http)
    {
        if (http.Items.TryGetValue(typeof(Limits), out var found)) return (int?)found;
        if (AccessToken.Find(http.Request) is not { } token) return null;
        using var connection = database.Connect();
        var player = connection.ExecuteScalar<int?>("SELECT user_id FROM token WHERE hash = @token AND expires > @now",
            new { token, now = options.Time.GetUtcNow().ToUnixTimeSeconds() });
        http.Items[typeof(Limits)] = player;
        return player;
    }

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_turns, _words, _reports]) limit.Dispose();
        foreach (var line in (WaitingLine[])[_hashing, _drawing, _looking, _relaying, _repeating]) line.Close();
    }
}
