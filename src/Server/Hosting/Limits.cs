using System.Net;
using System.Threading.RateLimiting;
using Dapper;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.RateLimiting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Dorvane.Server.Hosting;

/// <summary>What one address, or one player, can ask of the server, so that it has time for the others. Whoever asks for more waits.</summary>
sealed class Limits : IDisposable
{
    /// <summary>The name of the limit for answers with many players and their fighters.</summary>
    public const string LongLists = "long lists";

    /// <summary>For each address. A game asks some twenty times when it starts, and a few times after each battle.</summary>
    const int RequestsASecond = 1000, LongListsASecond = 50;

    /// <summary>In bytes. The longest that anybody needs is the player's picture.</summary>
    public const int LongestRequest = 120_000;

    /// <summary>In bytes, of all that stands between the address and the body. The game needs a few hundred, and a proxy adds some. To understand a long one takes long, and that comes before it is known who asks.</summary>
    const int LongestHead = 4000;

    /// <summary>In bytes a second. Whoever sends more slowly is cut after a while.</summary>
    const double SlowestBody = 240;

    /// <summary>In bytes, for each connection. Whatever else is sent stays with its sender until this was read.</summary>
    const int ReadBuffer = 64 * 1024;

    /// <summary>In bytes, for each connection: what the computer itself keeps for who reads slowly. It would take megabytes, and nobody would notice who reads nothing.</summary>
    const int SendBuffer = 64 * 1024;

    /// <summary>Connections that the computer itself keeps until they are taken, where its own settings allow that many. One that finds no place tries again a second later.</summary>
    const int Backlog = 4096;

    // Whoever sends a hundred purchases at once has one place in the line like everybody else behind the same address.
    const int WritesAtOnce = 1, ReadsAtOnce = 2;

    /// <summary>Players who can come from one address at once: a whole school can sit behind it. As many requests of one player wait before one is refused.</summary>
    public const int MostNeighbours = 500;

    readonly ServerOptions _options;
    readonly Database _database;

    readonly FairPace _requests = new(RequestsASecond, atOnce: RequestsASecond / 5);

    /// <summary>
    /// For new connections, so that nobody who opens one stands behind all that his neighbours ask. A whole school can come at once. Each that waits has an open file.
    /// Who wants more connections than he can have is given no more of them than this, or each that is taken from him would come again at once.
    /// </summary>
    readonly FairPace _visits = new(100, atOnce: MostNeighbours, together: 5, OpenFiles.MostWaiting);

    /// <summary>
    /// What a game asks for in ordinary play, when it starts and afterwards. Each player has that for himself, however much neighbours behind the same address ask for.
    /// It is little enough that somebody with hundreds of accounts doesn't get much more by it. Traffic is in kilobytes.
    /// </summary>
    readonly PartitionedRateLimiter<int> _ownRequests = PerPlayer(atFirst: 40, TimeSpan.FromSeconds(1)), _ownLists = PerPlayer(atFirst: 10, TimeSpan.FromSeconds(10)),
        _ownTraffic = PerPlayer(OwnTraffic, TimeSpan.FromSeconds(.1));

    /// <summary>Whoever finds a fault, or comes while the disk is full, doesn't fill the disk with lines about it.</summary>
    readonly FixedWindowRateLimiter _reports = new(new() { PermitLimit = 100, Window = TimeSpan.FromMinutes(1) });

    /// <summary>Nobody shall see them come one by one while others ask for pictures all day long.</summary>
    static readonly TimeSpan PicturesOfScreen = TimeSpan.FromSeconds(.5);

    // Passwords and pictures take a processor some 30 ms each. However long it takes to look something up, or to work for the relay, others have the rest of the processors.
    readonly WaitingLine _hashing = new("Passwords"), _drawing = new("Pictures", saved: PicturesOfScreen),
        _looking = new("Readers", Math.Max(2, Environment.ProcessorCount / 2)), _relaying = new("Relay", Math.Max(2, Environment.ProcessorCount / 4));

    /// <summary>
    /// Requests and lines to the relay. One whose connection was given up has yet to come to its end.
    /// A line lasts as long as it likes, so it has a place of its own: somebody with thousands of them locks no neighbour out.
    /// </summary>
    readonly PartitionedRateLimiter<IPAddress> _guests, _callers;

    /// <summary>Connections, and those that have become lines to the relay. The last tenth is for whoever comes next, and one address has half of them at most.</summary>
    readonly SharedRoom _connections, _openLines;

    /// <summary>Connections from this computer, where a proxy brings everybody.</summary>
    readonly SharedRoom _fromHere;

    /// <summary>In bytes: from where on a request or an answer counts, and what one address can have on its way.</summary>
    const int Long = 10_000, MostOnTheWay = 100_000_000;

    readonly SharedRoom _texts = new(Math.Min(10L * MostOnTheWay, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 8), MostOnTheWay);

    /// <summary>In kilobytes. A picture is a thousand times as long as the request for it, and whoever fetches it without a pause would have the server's whole line to the internet.</summary>
    const int LongestFree = 20, TrafficASecond = 5000, TrafficAtFirst = 500_000, OwnTraffic = 2000;

    /// <summary>A school finds everything new when it comes for the first time.</summary>
    readonly PartitionedRateLimiter<IPAddress> _traffic = PartitionedRateLimiter.Create<IPAddress, IPAddress>(home => RateLimitPartition.GetTokenBucketLimiter(home, _ => new()
    {
        TokenLimit = TrafficAtFirst,
        TokensPerPeriod = TrafficASecond / 10,
        ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
        QueueLimit = int.MaxValue,
    }));

    /// <summary>In what is paid to the relay.</summary>
    const int CostOfRequest = 5;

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

    public Limits(ServerOptions options, Database database)
    {
        (_options, _database) = (options, database);
        (_connections, _openLines, _fromHere) = (Share(), Share(), new(options.MostConnections));
        (_guests, _callers) = (AtOnce(), AtOnce());

        SharedRoom Share() => new(options.MostConnections * 9L / 10, Math.Max(1, options.MostConnections / 2));
        PartitionedRateLimiter<IPAddress> AtOnce() => PartitionedRateLimiter.Create<IPAddress, IPAddress>(home =>
            RateLimitPartition.GetConcurrencyLimiter(home, _ => new() { PermitLimit = options.MostConnections }));
    }

    const string Hurry = "You are asking too much at once. Please wait a moment.";

    static Refusal TooMuch(string reason) => new(reason, StatusCodes.Status429TooManyRequests);

    /// <summary>False when the console has had enough lines for now.</summary>
    public bool MayReport() => _reports.AttemptAcquire().IsAcquired;

    /// <summary>The turn of somebody who only reads. It ends before the answer travels. Null where nobody else has to wait.</summary>
    public async Task<IAsyncDisposable?> Look(HttpContext http) => _options.IsAlone ? await _looking.Join(Home.Of(http), FindPlayer(http) ?? 0) : null;

    /// <summary>The turn of somebody for whom the relay does something. Thousands who want that at once would otherwise have every thread, and purchases and battles none.</summary>
    public async Task<IAsyncDisposable?> Relay(HttpContext http) => _options.IsAlone ? await _relaying.Join(Home.Of(http), FindPlayer(http) ?? 0) : null;

    /// <summary>Long answers lie in memory until they have arrived, and somebody may hardly read them.</summary>
    public void Send(HttpContext http, byte[] answer)
    {
        if (_options.IsAlone && answer.Length >= Long) http.Response.RegisterForDispose(_texts.Take(Home.Of(http), FindPlayer(http), answer.Length, ConnectionOf(http).GiveUp));
    }

    /// <summary>The same for what the relay says on a line. Takes its letters.</summary>
    public Func<int, IDisposable?> Keep(HttpContext http)
    {
        if (!_options.IsAlone) return static _ => null;
        var (home, player, connection) = (Home.Of(http), FindPlayer(http), ConnectionOf(http));
        return letters => _texts.Take(home, player, letters * sizeof(char), connection.GiveUp);
    }

    /// <summary>Says when a line is needed. Others are cut before it.</summary>
    public static void Protect(HttpContext http, Func<bool> isNeeded)
    {
        if (LineOf(http) is { } line) line.IsNeeded = isNeeded;
    }

    /// <summary>Null on the game's built-in server.</summary>
    static SharedRoom.Place? LineOf(HttpContext http) => http.Items.TryGetValue(typeof(OpenLine), out var line) ? (SharedRoom.Place)line! : null;

    /// <summary>Does the slow work of a password.</summary>
    public Task<T> Hash<T>(HttpContext http, Func<T> hash) => Work(_hashing, http, hash);

    /// <summary>Draws a picture. How long it travels afterwards holds nobody up.</summary>
    public Task<T> Draw<T>(HttpContext http, Func<T> draw) => Work(_drawing, http, draw);

    async Task<T> Work<T>(WaitingLine line, HttpContext http, Func<T> work)
    {
        if (!_options.IsAlone) return work();
        await using var turn = await line.Join(Home.Of(http));
        http.RequestAborted.ThrowIfCancellationRequested();
        return work();
    }

    /// <summary>
    /// Whoever says more to the relay than a game does is heard more slowly. What costs the server as much as several requests counts like them,
    /// one after the other: a neighbour in the middle of a battle shall not wait until somebody has paid for all of it.
    /// </summary>
    public async Task Listen(HttpContext http, int userId, int cost, CancellationToken stop)
    {
        if (!_options.IsAlone) return;
        // Lines that nobody speaks on are cut before it.
        LineOf(http)?.Use(userId);
        using var words = await _words.AcquireAsync(userId, cost, stop);
        var unpaid = cost + (http.Items.TryGetValue(Unpaid, out var before) ? (int)before! : 0);
        http.Items[Unpaid] = unpaid % CostOfRequest;
        for (var request = 0; request < unpaid / CostOfRequest; request++) await TakeTurn(Home.Of(http), userId, stop);
    }

    /// <summary>The same for what a move shows to those who watch. It waits behind nobody else, and pays for a move a second.</summary>
    public async Task Show(int userId, int cost, CancellationToken stop)
    {
        if (_options.IsAlone) (await _words.AcquireAsync(userId, cost, stop)).Dispose();
    }

    /// <summary>
    /// Behind a proxy, connections don't tell who is there, but requests do: no address has more than its share of them at once, however slowly they travel.
    /// From here on it is known who pays for what comes on this connection, until the request ends.
    /// </summary>
    public async Task Admit(HttpContext http, RequestDelegate next)
    {
        var home = Home.Of(http);
        var (connection, meter) = (ConnectionOf(http), (Meter)ItemsOf(http)[typeof(Meter)]!);
        // Those that nobody needs just now are given up first.
        var player = FindPlayer(http);
        connection.Use(player);
        // Behind a proxy, a request has the connection to itself.
        using var visit = connection.Room == _fromHere ? _connections.Take(home, player, 1, connection.GiveUp) : null;
        OpenLine.Watch(http, () =>
        {
            meter.IsOpenLine = true;
            connection.Dispose();
            visit?.Dispose();
            var line = _openLines.Take(home, player, 1, connection.GiveUp);
            http.Response.RegisterForDispose(line);
            http.Items[typeof(OpenLine)] = line;
        });
        // Somebody may never come to its end. What comes in pieces doesn't say how long it will be.
        var isLong = http.Request.ContentLength >= Long || http.Request.Headers.TransferEncoding.Count > 0;
        using var room = isLong ? _texts.Take(home, player, LongestRequest, connection.GiveUp) : null;
        http.Response.OnStarting(() => Pace(http));
        // Thousands whose bodies never come would all be cut at the same moment, and everybody would wait for that.
        if (http.Features.Get<IHttpMinRequestBodyDataRateFeature>() is { } pace) pace.MinDataRate = new(SlowestBody, TimeSpan.FromSeconds(5 + 20 * Random.Shared.NextDouble()));
        var stop = http.RequestAborted;
        try
        {
            await meter.Settle(() => TakeTurn(home, player, stop));
            // Whoever still waits for his turn keeps nobody out.
            using var place = (OpenLine.MayBecome(http) ? _callers : _guests).AttemptAcquire(home);
            if (!place.IsAcquired) throw TooMuch("Too many are asking at once from your address. Please wait a moment.");
            await next(http);
        }
        finally
        {
            meter.Forget();
        }
    }

    /// <summary>Before an endpoint reads anything. Who hasn't signed in, or sends more than a game does, hears so without being read.</summary>
    public Task Read(HttpContext http, RequestDelegate next)
    {
        if (http.GetEndpoint()?.Metadata is { } endpoint && endpoint.GetMetadata<LongestBody>()?.MaxRequestBodySize is { } longest)
        {
            if (endpoint.GetMetadata<OpenToAll>() is null && FindPlayer(http) is null) throw Refusal.NotSignedIn();
            if (http.Request.ContentLength > longest) throw new Refusal("This request is too long.", StatusCodes.Status413PayloadTooLarge);
        }
        return next(http);
    }

    /// <summary>Waits until one more request can come from there.</summary>
    async ValueTask TakeTurn(IPAddress home, int? player, CancellationToken stop)
    {
        if (player is not { } known || !_ownRequests.AttemptAcquire(known).IsAcquired) await _requests.Wait(home, stop);
    }

    /// <summary>It is what can be given up at any moment: a request that has just ended is no more, and another one may have taken its place in the memory.</summary>
    static SharedRoom.Place ConnectionOf(HttpContext http) => (SharedRoom.Place)ItemsOf(http)[typeof(SharedRoom)]!;

    static IDictionary<object, object?> ItemsOf(HttpContext http) => http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items;

    /// <summary>Before a long answer leaves. Short ones wait for none of the neighbours' long ones, and others for a piece of each.</summary>
    public async Task Pace(HttpContext http)
    {
        var length = (http.Response.ContentLength ?? 0) / 1000;
        if (length < LongestFree) return;
        if (length <= OwnTraffic && FindPlayer(http) is { } player && _ownTraffic.AttemptAcquire(player, (int)length).IsAcquired) return;
        try
        {
            for (var left = Math.Min(length, TrafficAtFirst); left > 0; left -= LongestFree)
                (await _traffic.AcquireAsync(Home.Of(http), (int)Math.Min(left, LongestFree), http.RequestAborted)).Dispose();
        }
        catch (OperationCanceledException)
        {
            // Nobody listens any more.
        }
    }

    /// <summary>
    /// Connections that say nothing cost something too: without an end to them, the computer has no room for the server's own files.
    /// Kestrel's own limits would turn newcomers away while those that were given up for them, and have no file any more, still come to their end.
    /// </summary>
    public void Configure(KestrelServerOptions kestrel)
    {
        (kestrel.Limits.MaxRequestBodySize, kestrel.Limits.MaxRequestHeadersTotalSize) = (LongestBody.Usual, LongestHead);
        kestrel.ConfigureEndpointDefaults(endpoint => endpoint.Use(next => connection =>
        {
            // Each connection takes over what stands there when it comes. Thousands that have come together, and say nothing more, would all be cut at the same moment, and everybody would wait for that.
            kestrel.Limits.RequestHeadersTimeout = Between(15, 45);
            kestrel.Limits.KeepAliveTimeout = Between(130, 190);
            return Serve(connection, next);
        }));

        static TimeSpan Between(int least, int most) => TimeSpan.FromSeconds(least + (most - least) * Random.Shared.NextDouble());
    }

    /// <summary>Whoever opens a connection waits here for his turn. False when too many do.</summary>
    /// <param name="hasLeft">Asked when it is his turn.</param>
    public async ValueTask<bool> LetIn(EndPoint? from, Func<bool> hasLeft, CancellationToken stop) => FindHome(from) is not { } home || await _visits.Wait(home, stop, hasLeft);

    /// <summary>Null for this computer.</summary>
    static IPAddress? FindHome(EndPoint? from) => from is IPEndPoint { Address: var address } && !Home.IsHere(address) ? Home.Of(address) : null;

    /// <summary>Serves a connection that has been let in.</summary>
    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var home = FindHome(connection.RemoteEndPoint);
        using var room = (home is null ? _fromHere : _connections).Take(home ?? IPAddress.Loopback, null, 1, connection.Abort);
        var meter = new Meter(connection.Transport);
        if (home is not null) meter.TakeTurnOnTrust = () => TakeTurn(home, null, connection.ConnectionClosed);
        (connection.Items[typeof(SharedRoom)], connection.Items[typeof(Meter)], connection.Transport) = (room, meter, meter);
        await next(connection);
    }

    public static void Configure(SocketTransportOptions transport)
    {
        (transport.MaxReadBufferSize, transport.Backlog) = (ReadBuffer, Backlog);
        transport.CreateBoundListenSocket = static address =>
        {
            var socket = SocketTransportOptions.CreateDefaultBoundListenSocket(address);
            // All that come in by it have the same.
            socket.SendBufferSize = SendBuffer;
            return socket;
        };
    }

    /// <summary>Limits that ASP.NET Core itself looks after, before an endpoint runs.</summary>
    public void Configure(RateLimiterOptions options)
    {
        options.GlobalLimiter = PartitionedRateLimiter.Create<HttpContext, (int?, bool)>(http =>
        {
            var (player, writes) = (FindPlayer(http), !HttpMethods.IsGet(http.Request.Method));
            // Without a player, one slow request would hold up everybody behind the same address. A line to the relay lasts as long as it likes.
            return player is null || http.Request.Path.StartsWithSegments("/relay")
                ? RateLimitPartition.GetNoLimiter<(int?, bool)>((null, writes))
                : RateLimitPartition.GetConcurrencyLimiter<(int?, bool)>((player, writes),
                    _ => new() { PermitLimit = writes ? WritesAtOnce : ReadsAtOnce, QueueLimit = MostNeighbours });
        });
        // Who hasn't signed in gets none, and takes no place of his neighbours.
        options.AddPolicy(LongLists, http => FindPlayer(http) is { } player && !_ownLists.AttemptAcquire(player).IsAcquired
            ? PerSecond(Home.Of(http)) : RateLimitPartition.GetNoLimiter(IPAddress.None));
        options.OnRejected = static (rejected, _) => new(Refusal.Write(rejected.HttpContext, StatusCodes.Status429TooManyRequests, Hurry));
    }

    /// <summary>A player is one, on however many devices. Null for a token that was made up, or has ended.</summary>
    int? FindPlayer(HttpContext http)
    {
        if (http.Items.TryGetValue(typeof(Limits), out var found)) return (int?)found;
        if (AccessToken.Find(http.Request) is not { } token) return null;
        using var connection = _database.Connect();
        var player = connection.ExecuteScalar<int?>("SELECT user_id FROM token WHERE hash = @token AND expires > @now",
            new { token, now = _options.Time.GetUtcNow().ToUnixTimeSeconds() });
        http.Items[typeof(Limits)] = player;
        return player;
    }

    /// <summary>Everybody who is connected can wait here.</summary>
    RateLimitPartition<IPAddress> PerSecond(IPAddress home) => RateLimitPartition.GetTokenBucketLimiter(home, _ => new()
    {
        TokenLimit = LongListsASecond / 5,
        TokensPerPeriod = LongListsASecond / 10,
        ReplenishmentPeriod = TimeSpan.FromSeconds(.1),
        QueueLimit = _options.MostConnections,
    });

    static PartitionedRateLimiter<int> PerPlayer(int atFirst, TimeSpan another) => PartitionedRateLimiter.Create<int, int>(player =>
        RateLimitPartition.GetTokenBucketLimiter(player, _ => new() { TokenLimit = atFirst, TokensPerPeriod = 1, ReplenishmentPeriod = another }));

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_requests, _visits, _ownRequests, _ownLists, _ownTraffic, _guests, _callers, _traffic, _words, _reports]) limit.Dispose();
        foreach (var line in (WaitingLine[])[_hashing, _drawing, _looking, _relaying]) line.Close();
    }
}
