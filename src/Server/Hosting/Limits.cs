using System.Net;
using System.Threading.RateLimiting;
using Dapper;
using Dorvane.Rules.Battle;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;

namespace Dorvane.Server.Hosting;

/// <summary>Limits what one address, or one player, can ask of the server, so that others aren't slowed down. Requests beyond that wait.</summary>
sealed partial class Limits(ServerOptions options, Database database) : IDisposable
{
    /// <summary>In bytes. The longest that the game sends is the player's picture.</summary>
    public const int LongestRequest = 120_000;

    // For each player: however many purchases somebody sends at once, only one of them stands in the queue of all writers.
    const int WritesAtOnce = 1, ReadsAtOnce = 2;

    /// <summary>Players who can come from one address at once, such as a whole school. As many requests of one player can wait before one is refused.</summary>
    public const int MostNeighbours = 500;

    /// <summary>
    /// Turns that a new connection takes at once, because it keeps the processor busy for as long as a few requests. A player's first request is paid with them,
    /// so it doesn't wait again; and of a newcomer, all that a game asks until it has signed in.
    /// </summary>
    public const int TurnsOfConnection = 5;

    /// <summary>In turns. A higher cost is paid in pieces, so that nobody waits for all of it.</summary>
    const int LargestPiece = 10;

    /// <summary>For all requests and messages to the relay. A game needs some fifty turns when it starts, twenty to enter the arena, and a few after each battle.</summary>
    readonly FairPace _turns = new(options.Time, aSecond: 1000, atOnce: 200, own: 100, ownASecond: 1, mostWaiting: OpenFiles.MostLocal(options.MostConnections) / 2, whileIdle: 3);

    /// <summary>For what a game asks until it has signed in. That was paid with the connection, and only waits so that thousands of requests on open connections don't begin in the same instant.</summary>
    readonly FairPace _signIns = new(options.Time, aSecond: 1000, atOnce: 200);

    /// <summary>Limits the lines in the log, so that errors that are repeated on purpose, or come from a full disk, don't fill the disk.</summary>
    readonly FixedWindowRateLimiter _reports = new(new() { PermitLimit = 100, Window = TimeSpan.FromMinutes(1) });

    // A password or a picture takes a processor some 30 ms. Readers and the relay get only a part of the processors, which leaves the rest to others.
    readonly WaitingLine _hashing = new("Passwords", isPatient: true), _drawing = new("Pictures", isPatient: true), _copying = new("Profiles", isPatient: true),
        _looking = new("Readers", Math.Max(2, Environment.ProcessorCount / 2)), _relaying = new("Relay", Math.Max(2, Environment.ProcessorCount / 4));

    /// <summary>Most battles are repeated within a millisecond or two, but some take ten times as long, and that can't be known beforehand.</summary>
    readonly WaitingLine _repeating = new("Battles", Math.Max(1, Environment.ProcessorCount / 4), longest: TimeSpan.FromSeconds(.2));

    /// <summary>For battles that were drawn out, so that others don't wait for them. Two teams that can't reach each other never stop fighting.</summary>
    readonly WaitingLine _repeatingLong = new("Long battles", longest: TimeSpan.FromSeconds(.2), isPatient: true);

    /// <summary>The cost of relay messages that makes one turn.</summary>
    const int RelayCostPerTurn = BytesPerTurn / 1000;

    /// <summary>Key of the cost that a relay connection hasn't paid yet: thousands of short messages count too.</summary>
    static readonly object UnpaidKey = new();

    /// <summary>The cost of messages that each player can send to the relay at once. A battle takes a hundredth of it.</summary>
    const int MostRelayCost = 2000;

    readonly PartitionedRateLimiter<int> _relayMessages = PartitionedRateLimiter.Create<int, int>(user => RateLimitPartition.GetTokenBucketLimiter(user, _ => new()
    {
        TokenLimit = MostRelayCost,
        TokensPerPeriod = 10,
        ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
        QueueLimit = int.MaxValue,
    }));

    const string TooManyRequests = "You're going too fast. Please wait a moment.";

    /// <summary>False when the log has had enough lines for now.</summary>
    public bool MayReport() => _reports.AttemptAcquire().IsAcquired;

    /// <summary>A turn for work of the relay. Otherwise thousands of messages could take every thread, and leave none for purchases and battles.</summary>
    public async Task<IAsyncDisposable?> Relay(HttpContext http) => options.IsShared ? await _relaying.Join(Home.Of(http), FindPlayer(http) ?? 0) : null;

    /// <summary>Does the slow work of a password. The player isn't known yet, so all requests for the same account count as one.</summary>
    /// <param name="account">Null for a new one. Made-up names hold up neither those who have an account nor a neighbour's new name.</param>
    public Task<T> Hash<T>(HttpContext http, string? account, Func<T> hash) => Work(_hashing, http, account?.GetHashCode() ?? 0, hash, isNewcomer: account is null);

    /// <summary>Draws a picture of a fighter. Sending it afterwards holds nobody up.</summary>
    public Task<T> Draw<T>(HttpContext http, Func<T> draw) => Work(_drawing, http, FindPlayer(http) ?? 0, draw);

    /// <summary>Copies a picture that a player has sent. Fighters are kept once they are drawn, but players can send pictures without end, so no fighter waits for those.</summary>
    public Task<T> Copy<T>(HttpContext http, Func<T> copy) => Work(_copying, http, FindPlayer(http) ?? 0, copy);

    /// <summary>Repeats a battle. A player who reports many long ones holds up only himself.</summary>
    /// <param name="choices">Those in the report.</param>
    public Task<T> Repeat<T>(HttpContext http, int player, string choices, Func<T> repeat) =>
        Work(PlayedChoices.AreMany(choices) ? _repeatingLong : _repeating, http, player, repeat);

    async Task<T> Work<T>(WaitingLine line, HttpContext http, int player, Func<T> work, bool isNewcomer = false)
    {
        if (!options.IsShared) return work();
        await using var turn = await line.Join(Home.Of(http), player, isNewcomer);
        http.RequestAborted.ThrowIfCancellationRequested();
        return work();
    }

    /// <summary>
    /// Slows down players who send more to the relay than a game does. Messages that cost the server as much as a request take turns like one.
    /// False if the client leaves meanwhile.
    /// </summary>
    public async Task<bool> Listen(HttpContext http, int userId, int cost, CancellationToken stop)
    {
        if (!options.IsShared) return true;
        // Marks the connection as used: idle ones are closed first.
        Connections.LineOf(http)?.Use(userId);
        var messages = _relayMessages.AcquireAsync(userId, cost, stop).AsTask();
        await ((Task)messages).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        if (!messages.IsCompletedSuccessfully) return false;
        (await messages).Dispose();
        var unpaid = cost + (http.Items.TryGetValue(UnpaidKey, out var before) ? (int)before! : 0);
        http.Items[UnpaidKey] = unpaid % RelayCostPerTurn;
        return await Pay(_turns, Home.Of(http), userId, unpaid / RelayCostPerTurn, stop);
    }

    /// <summary>False if the client leaves meanwhile.</summary>
    static async Task<bool> Pay(FairPace pace, IPAddress home, int player, long turns, CancellationToken stop)
    {
        for (; turns > 0; turns -= LargestPiece)
            if (!await pace.Wait(home, stop, player, (int)Math.Min(turns, LargestPiece)) || stop.IsCancellationRequested) return false;
        return true;
    }

    /// <summary>Charges a player for showing a move to spectators. That waits for no other player, and however many watch, the allowance is enough for a move a second.</summary>
    public async Task Show(int userId, int cost, CancellationToken stop)
    {
        if (options.IsShared) (await _relayMessages.AcquireAsync(userId, Math.Min(cost, MostRelayCost), stop)).Dispose();
    }

    /// <summary>
    /// Refuses a body if the player hasn't signed in or it is longer than the game's, and waits until all of it is there. Nothing of the request begins before that:
    /// it would hold up its player's other ones, and a client can cut thousands without their last letters in the same instant.
    /// </summary>
    public async Task Receive(HttpContext http, RequestDelegate next)
    {
        var endpoint = http.GetEndpoint()?.Metadata;
        if (endpoint?.GetMetadata<LongestBody>()?.MaxRequestBodySize is { } longest)
        {
            if (endpoint.GetMetadata<OpenToAll>() is null && FindPlayer(http) is null) throw Refusal.NotSignedIn();
            if (http.Request.ContentLength > longest) throw new Refusal("This request is too long.", StatusCodes.Status413PayloadTooLarge);
            try
            {
                for (var (body, isThere) = (http.Request.BodyReader, false); !isThere;)
                {
                    var read = await body.ReadAsync();
                    isThere = read.IsCompleted;
                    // Nothing is taken out: the endpoint does that.
                    body.AdvanceTo(read.Buffer.Start, isThere ? read.Buffer.Start : read.Buffer.End);
                }
                http.Response.Headers.Connection = default;
            }
            catch (BadHttpRequestException fault)
            {
                if (!Connections.TryEnd(http)) http.Response.StatusCode = fault.StatusCode;
                return;
            }
        }
        await next(http);
    }

    /// <summary>Waits for a turn for one more request, or for another piece of it. False if too many wait, which only happens if that is allowed.</summary>
    /// <param name="isNewcomer">The client may have just come to sign in.</param>
    public ValueTask<bool> TakeTurn(IPAddress home, int? player, CancellationToken stop, bool isNewcomer, bool mayBeRefused) =>
        _turns.Wait(home, stop, player ?? 0, isNewcomer: isNewcomer && player is null, mayBeRefused: mayBeRefused);

    /// <summary>Waits for one more request of a client that has yet to sign in, or for another piece of it, if it was paid with the connection.</summary>
    public ValueTask<bool> BeginSignIn(IPAddress home, CancellationToken stop) => _signIns.Wait(home, stop, isNewcomer: true);

    /// <summary>True if the player asks for more than in ordinary play.</summary>
    public bool IsBusy(IPAddress home, int player) => _turns.IsBusy(home, player);

    /// <summary>Waits until a new connection may be served. False when the client has left, or too many wait, which only happens if that is allowed.</summary>
    /// <param name="hasLeft">Asked when it is the connection's turn.</param>
    public ValueTask<bool> LetIn(IPAddress home, int? player, Func<bool> hasLeft, CancellationToken stop, bool mayBeRefused = false) =>
        _turns.Wait(home, stop, player ?? 0, TurnsOfConnection, hasLeft, isNewcomer: player is null, mayBeRefused);

    /// <summary>Limits that ASP.NET Core itself enforces, before an endpoint runs.</summary>
    public void Configure(RateLimiterOptions limiter)
    {
        limiter.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, (int?, bool)>(http =>
        {
            var (player, writes) = (FindPlayer(http), !HttpMethods.IsGet(http.Request.Method) || http.GetEndpoint()?.Metadata.GetMetadata<ChangesData>() is not null);
            // Without a player, one slow request would hold up everybody behind the same address. Relay connections stay open, and would hold up the player's own requests.
            return player is null || http.Request.Path.StartsWithSegments("/relay")
                ? RateLimitPartition.GetNoLimiter<(int?, bool)>((null, writes))
                : RateLimitPartition.GetConcurrencyLimiter<(int?, bool)>((player, writes),
                    _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostNeighbours });
        });
        limiter.OnRejected = static (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, TooManyRequests));
    }

    /// <summary>The player whose token the request has, the same on all devices. Null if the token is missing, unknown or expired.</summary>
    public int? FindPlayer(HttpContext http)
    {
        if (http.Items.TryGetValue(typeof(Limits), out var found)) return (int?)found;
        if (AccessToken.Find(http.Request) is not { } token) return null;
        var player = FindPlayer(token);
        http.Items[typeof(Limits)] = player;
        return player;
    }

    /// <param name="token">The hash of the token.</param>
    public int? FindPlayer(string token)
    {
        using var connection = database.Connect();
        return connection.ExecuteScalar<int?>(AccessToken.FindPlayer, new { token, now = options.Time.GetUtcNow().ToUnixTimeSeconds() });
    }

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_turns, _signIns, _answers, _relayMessages, _reports]) limit.Dispose();
        foreach (var line in (WaitingLine[])[_hashing, _drawing, _copying, _looking, _lookingFirst, _relaying, _repeating, _repeatingLong]) line.Close();
    }
}
