using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Dorvane.Server.Hosting;

/// <summary>Who finds room: for a connection, and in the memory for what travels on it. Where there is none left, whoever has the most loses some of it.</summary>
sealed class Connections : IDisposable
{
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

    readonly ServerOptions _options;
    readonly Limits _limits;

    /// <summary>
    /// For new connections, so that nobody who opens one stands behind all that his neighbours ask. A whole school can come at once. Each that waits has an open file.
    /// Who wants more connections than he can have is given no more of them than this, or each that is taken from him would come again at once.
    /// </summary>
    readonly FairPace _visits = new(aSecond: 100, atOnce: Limits.MostNeighbours, fullPaces: 10, mostWaiting: OpenFiles.MostWaiting * 3 / 4);

    /// <summary>For all who have come and have no place yet. When there are too many, nobody is let in: each has an open file, and without one to spare the server ends.</summary>
    readonly SemaphoreSlim _hall = new(OpenFiles.MostWaiting);

    /// <summary>
    /// Requests and lines to the relay. One whose connection was given up has yet to come to its end.
    /// A line lasts as long as it likes, so it has a place of its own: somebody with thousands of them locks no neighbour out.
    /// </summary>
    readonly PartitionedRateLimiter<IPAddress> _guests, _callers;

    /// <summary>Connections, and those that have become lines to the relay. The last tenth is for whoever comes next, and one address has half of them at most.</summary>
    readonly SharedRoom _connections, _openLines;

    /// <summary>Connections from this computer, where a proxy brings everybody.</summary>
    readonly SharedRoom _fromHere;

    /// <summary>Of one player: for all that a screen asks for at once.</summary>
    const int UsualConnections = 6;

    /// <summary>In bytes: from where on a request or an answer counts, and what one address can have on its way.</summary>
    const int Long = 10_000, MostOnTheWay = 100_000_000;

    readonly SharedRoom _texts = new(Math.Min(10L * MostOnTheWay, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 8), MostOnTheWay, 2 * Limits.LongestRequest);

    public Connections(ServerOptions options, Limits limits)
    {
        (_options, _limits) = (options, limits);
        (_connections, _openLines, _fromHere) = (Share(), Share(), new(options.MostConnections));
        (_guests, _callers) = (AtOnce(), AtOnce());

        SharedRoom Share() => new(options.MostConnections * 9L / 10, Math.Max(1, options.MostConnections / 2), UsualConnections, options.MostConnections / 20);
        PartitionedRateLimiter<IPAddress> AtOnce() => PartitionedRateLimiter.Create<IPAddress, IPAddress>(home =>
            RateLimitPartition.GetConcurrencyLimiter(home, _ => new() { PermitLimit = options.MostConnections }));
    }

    // On the way in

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

    /// <summary>Before somebody is asked in. He leaves the hall when he is served, or with <see cref="LeaveHall"/>.</summary>
    public void EnterHall(CancellationToken stop) => _hall.Wait(stop);

    public void LeaveHall() => _hall.Release();

    /// <summary>Whoever opens a connection waits here for his turn. False when too many do.</summary>
    /// <param name="hasLeft">Asked when it is his turn.</param>
    public async ValueTask<bool> LetIn(EndPoint? from, Func<bool> hasLeft, CancellationToken stop) => FindHome(from) is not { } home || await _visits.Wait(home, stop, hasLeft: hasLeft);

    /// <summary>Null for this computer.</summary>
    static IPAddress? FindHome(EndPoint? from) => from is IPEndPoint { Address: var address } && !Home.IsHere(address) ? Home.Of(address) : null;

    /// <summary>Serves a connection that has been let in.</summary>
    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var home = FindHome(connection.RemoteEndPoint);
        using var room = (home is null ? _fromHere : _connections).Take(home ?? IPAddress.Loopback, null, 1, connection.Abort);
        if (_options.IsShared) LeaveHall();
        var meter = new Meter(connection.Transport);
        if (home is not null) meter.TakeTurnOnTrust = () => _limits.TakeTurn(home, null, connection.ConnectionClosed, meter.Turns);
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

    /// <summary>
    /// Behind a proxy, connections don't tell who is there, but requests do: no address has more than its share of them at once, however slowly they travel.
    /// From here on it is known who pays for what comes on this connection, until the request ends.
    /// </summary>
    public async Task Admit(HttpContext http, RequestDelegate next)
    {
        var home = Home.Of(http);
        var (connection, meter) = (ConnectionOf(http), (Meter)ItemsOf(http)[typeof(Meter)]!);
        // Those that nobody needs just now are given up first.
        var player = _limits.FindPlayer(http);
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
        using var room = isLong ? _texts.Take(home, player, Limits.LongestRequest, connection.GiveUp) : null;
        http.Response.OnStarting(() => _limits.Pace(http));
        // Thousands whose bodies never come would all be cut at the same moment, and everybody would wait for that.
        if (http.Features.Get<IHttpMinRequestBodyDataRateFeature>() is { } pace) pace.MinDataRate = new(SlowestBody, TimeSpan.FromSeconds(5 + 20 * Random.Shared.NextDouble()));
        var stop = http.RequestAborted;
        try
        {
            await meter.Settle(() => _limits.TakeTurn(home, player, stop, meter.Turns));
            // Whoever still waits for his turn keeps nobody out.
            using var place = (OpenLine.MayBecome(http) ? _callers : _guests).AttemptAcquire(home);
            if (!place.IsAcquired) throw new Refusal("Too many are asking at once from your address. Please wait a moment.", StatusCodes.Status429TooManyRequests);
            await next(http);
        }
        finally
        {
            meter.Forget();
        }
    }

    /// <summary>It is what can be given up at any moment: a request that has just ended is no more, and another one may have taken its place in the memory.</summary>
    static SharedRoom.Place ConnectionOf(HttpContext http) => (SharedRoom.Place)ItemsOf(http)[typeof(SharedRoom)]!;

    static IDictionary<object, object?> ItemsOf(HttpContext http) => http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items;

    // What lies in the memory

    /// <summary>Long answers lie in memory until they have arrived, and somebody may hardly read them.</summary>
    public void Send(HttpContext http, byte[] answer)
    {
        if (!_options.IsShared || answer.Length < Long) return;
        _limits.Remember(http, answer.Length);
        http.Response.RegisterForDispose(_texts.Take(Home.Of(http), _limits.FindPlayer(http), answer.Length, ConnectionOf(http).GiveUp));
    }

    /// <summary>The same for what the relay says on a line. Takes its letters.</summary>
    public Func<int, IDisposable?> Keep(HttpContext http)
    {
        if (!_options.IsShared) return static _ => null;
        var (home, player, connection) = (Home.Of(http), _limits.FindPlayer(http), ConnectionOf(http));
        return letters => _texts.Take(home, player, letters * sizeof(char), connection.GiveUp);
    }

    /// <summary>Says when a line is needed. Others are cut before it.</summary>
    public static void Protect(HttpContext http, Func<bool> isNeeded)
    {
        if (LineOf(http) is { } line) line.IsNeeded = isNeeded;
    }

    /// <summary>Null on the game's built-in server.</summary>
    public static SharedRoom.Place? LineOf(HttpContext http) => http.Items.TryGetValue(typeof(OpenLine), out var line) ? (SharedRoom.Place)line! : null;

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_visits, _guests, _callers, _hall]) limit.Dispose();
    }
}
