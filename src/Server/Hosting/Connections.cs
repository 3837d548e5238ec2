using System.Net;
using System.Net.Sockets;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Core.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Dorvane.Server.Hosting;

/// <summary>Limits connections, and the memory for requests and answers. When either runs out, whoever has the most loses some.</summary>
sealed class Connections : IDisposable
{
    /// <summary>In bytes, for a request's headers, and on a new connection for its first line too. The game needs a few hundred, and a proxy adds some. Long ones take time to parse, before it is known who sends them.</summary>
    public const int LongestHead = 4000;

    /// <summary>In bytes a second. Requests that arrive more slowly are cut off after a while.</summary>
    const double SlowestBody = 240;

    /// <summary>In bytes, for each connection. The client can send more only when this was read. If it were much, thousands of connections that send something at once would hold up everybody.</summary>
    const int ReadBuffer = 16 * 1024;

    /// <summary>In bytes, for each connection: the system's buffer for answers. By default it would grow to megabytes when a client reads slowly, and the server wouldn't notice.</summary>
    public const int SendBuffer = 64 * 1024;

    /// <summary>Connections that the system queues until they are accepted, if its settings allow that many. A client that finds no place tries again a second later.</summary>
    const int Backlog = 4096;

    readonly ServerOptions _options;
    readonly Limits _limits;

    /// <summary>Connections that were accepted, but not let in yet. Each has an open file, and without a spare one the server ends. So when there are too many, no more are accepted.</summary>
    readonly SemaphoreSlim _pending = new(OpenFiles.MostWaiting);

    /// <summary>
    /// Those that each address can have waiting, of each kind of guest. Further ones are turned away, because another try is quicker.
    /// The fewer places are left, the more each one counts, so hundreds of addresses leave room for others.
    /// </summary>
    readonly PartitionedRateLimiter<(IPAddress, Guest)> _waiting = AtOnce<(IPAddress, Guest)>(MostWaiting);

    /// <summary>Players who ask for more than in ordinary play wait long. So they have places of their own, and take none from those who go on at once.</summary>
    enum Guest { Newcomer, Player, BusyPlayer }

    static readonly int MostWaiting = Math.Max(1, OpenFiles.MostWaiting / 30);

    /// <summary>
    /// Simultaneous requests and relay connections of each address. A request whose connection was closed counts until it ends.
    /// Relay connections stay open, so they are counted apart: thousands of them don't block a neighbour's requests.
    /// </summary>
    readonly PartitionedRateLimiter<IPAddress> _requests, _relayRequests;

    readonly Endings _endings = new();

    /// <summary>Requests that are refused after a pause.</summary>
    int _refusing;

    static readonly TimeSpan LongestPause = TimeSpan.FromSeconds(2);

    /// <summary>Connections, and those that have become relay connections. The last tenth is kept for new clients, and one address gets half of them at most.</summary>
    readonly SharedRoom _connections, _relayConnections;

    /// <summary>Connections from this computer. A proxy brings all clients through these.</summary>
    readonly SharedRoom _localConnections;

    /// <summary>Of one player: enough for all requests that a screen sends at once.</summary>
    const int UsualConnections = 6;

    /// <summary>In bytes: the size from which requests and answers are counted, and how much of them one address can have on its way.</summary>
    const int Long = 10_000, MostOnTheWay = 100_000_000;

    readonly SharedRoom _buffers = new(Math.Min(10L * MostOnTheWay, GC.GetGCMemoryInfo().TotalAvailableMemoryBytes / 8), MostOnTheWay, 2 * Limits.LongestRequest);

    public Connections(ServerOptions options, Limits limits)
    {
        (_options, _limits) = (options, limits);
        (_connections, _relayConnections, _localConnections) = (Share(UsualConnections), Share(usual: 1), new(OpenFiles.MostLocal(options.MostConnections)));
        (_requests, _relayRequests) = (AtOnce<IPAddress>(options.MostConnections), AtOnce<IPAddress>(options.MostConnections));

        SharedRoom Share(int usual) => new(options.MostConnections * 9L / 10, Math.Max(1, options.MostConnections / 2), usual, options.MostConnections / 100);
    }

    static PartitionedRateLimiter<T> AtOnce<T>(int most) where T : notnull =>
        PartitionedRateLimiter.Create<T, T>(who => RateLimitPartition.GetConcurrencyLimiter(who, _ => new() { PermitLimit = most }));

    // Incoming

    /// <summary>
    /// Idle connections are closed, because each has an open file, and the server needs some itself.
    /// Kestrel's own limits aren't used for that: they would still count connections that were closed to make room, and refuse the new clients.
    /// </summary>
    public void Configure(KestrelServerOptions kestrel)
    {
        (kestrel.Limits.MaxRequestBodySize, kestrel.Limits.MaxRequestHeadersTotalSize) = (LongestBody.Usual, LongestHead);
        kestrel.ConfigureEndpointDefaults(endpoint => endpoint.Use(next => connection =>
        {
            // Each connection takes over the current values. Randomised, so that thousands of idle connections don't time out in the same instant.
            kestrel.Limits.RequestHeadersTimeout = Between(15, 45);
            kestrel.Limits.KeepAliveTimeout = Between(130, 190);
            return Serve(connection, next);
        }));

        static TimeSpan Between(int least, int most) => TimeSpan.FromSeconds(least + (most - least) * Random.Shared.NextDouble());
    }

    /// <summary>Reserves a place for a connection that was accepted, and waits if there is none. Disposing of it makes it free again, at the latest when the connection is served.</summary>
    public IDisposable Reserve(Socket client, CancellationToken stop)
    {
        // Hundreds of a proxy's connections can wait for long, and take no place from others.
        if (FindHome(client.RemoteEndPoint) is null) return _localConnections.Take(IPAddress.Loopback, null, 1, client.Dispose);
        _pending.Wait(stop);
        return new Pending(_pending);
    }

    sealed class Pending(SemaphoreSlim all) : IDisposable
    {
        public void Dispose() => all.Release();
    }

    /// <summary>
    /// Waits until a new connection may be served. It isn't when too many are waiting, or the client has left.
    /// Also returns whether its first request has its turn with it: false if that is refused, null if it has to wait for one.
    /// </summary>
    /// <param name="player">Who sends the first request; null for newcomers.</param>
    /// <param name="isProxied">A proxy needs an answer for its client. So hundreds can wait, and when there are too many, the request itself is refused.</param>
    /// <param name="hasLeft">Asked when it is the connection's turn.</param>
    public async ValueTask<(bool IsIn, bool? HasTurn)> LetIn(IPAddress home, int? player, bool isProxied, Func<bool> hasLeft, CancellationToken stop)
    {
        if (isProxied)
        {
            var hasTurn = await _limits.LetIn(home, player, hasLeft, stop, mayBeRefused: true);
            return (hasTurn || !hasLeft(), hasTurn);
        }
        var guest = player is null ? Guest.Newcomer : _limits.IsBusy(home, player.Value) ? Guest.BusyPlayer : Guest.Player;
        using var place = _waiting.AttemptAcquire((home, guest), Math.Clamp(OpenFiles.MostWaiting / (1 + _pending.CurrentCount), 1, MostWaiting));
        return (place.IsAcquired && await _limits.LetIn(home, player, hasLeft, stop), player is null ? null : true);
    }

    /// <summary>Null for this computer.</summary>
    public static IPAddress? FindHome(EndPoint? from) => from is IPEndPoint { Address: var address } && !Home.IsHere(address) ? Home.Of(address) : null;

    /// <summary>Serves a connection that has been let in. Its items tell whether its first request has its turn.</summary>
    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var home = FindHome(connection.RemoteEndPoint);
        using var room = (home is null ? _localConnections : _connections).Take(home ?? IPAddress.Loopback, null, 1, connection.Abort);
        (connection.Items[typeof(Door)] as IDisposable)?.Dispose();
        var meter = new Meter(connection.Transport) { WaitForEnd = _endings.Wait, HasTurn = connection.Items[typeof(Limits)] as bool? };
        if (home is not null) (meter.TurnsLeft, meter.TakeTurnOnTrust) = (meter.HasTurn is null ? Limits.TurnsOfConnection : 0, () => TakeTurn(meter, home, null, connection.ConnectionClosed));
        (connection.Items[typeof(SharedRoom)], connection.Items[typeof(Meter)], connection.Transport) = (room, meter, meter);
        connection.ConnectionClosed = _endings.Delay(connection.ConnectionClosed);
        await next(connection);
    }

    public static void Configure(SocketTransportOptions transport)
    {
        (transport.MaxReadBufferSize, transport.Backlog) = (ReadBuffer, Backlog);
        transport.CreateBoundListenSocket = static address =>
        {
            var socket = SocketTransportOptions.CreateDefaultBoundListenSocket(address);
            // Accepted connections inherit this.
            socket.SendBufferSize = SendBuffer;
            return socket;
        };
    }

    /// <summary>
    /// Limits the requests that each address has at once, however slowly they travel. Behind a proxy, connections don't show the client's address, but requests do.
    /// From here until the request ends, its player pays for what arrives on the connection.
    /// </summary>
    public async Task Admit(HttpContext http, RequestDelegate next)
    {
        var (home, player) = (Home.Of(http), _limits.FindPlayer(http));
        var (connection, meter) = (ConnectionOf(http), MeterOf(http));
        // Marks the connection as used: idle ones are closed first.
        connection.Use(player);
        var isProxied = connection.Room == _localConnections;
        SharedRoom.Place? proxied = null;
        OpenLine.Watch(http, () =>
        {
            // From now on, it only counts as a relay connection.
            meter.IsOpenLine = true;
            connection.Dispose();
            proxied?.Dispose();
            var line = _relayConnections.Take(home, player, 1, connection.GiveUp);
            http.Response.RegisterForDispose(line);
            http.Items[typeof(OpenLine)] = line;
        });
        LimitPace(http);
        // Until all of it is there: the connection closes if the rest isn't read. A proxy has to know, or it sends somebody else's request there, which is lost.
        if (http.Request.ContentLength > LongestBody.Usual || http.Request.Headers.TransferEncoding.Count > 0) http.Response.Headers.Connection = "close";
        var stop = http.RequestAborted;
        try
        {
            if (!(meter.HasTurn ?? await TakeTurn(meter, home, player, stop, isProxied, mayBeRefused: isProxied)))
            {
                await Refuse(http);
                return;
            }
            // Only the first turn can be a newcomer's: what a long request costs beyond it waits with the players.
            if (!await meter.Settle(() => TakeTurn(meter, home, player, stop))) return;
            // Taken after the wait, so that waiting requests block nobody.
            // A proxy sends no other request on this connection meanwhile, so it can be closed.
            if (isProxied) proxied = _connections.Take(home, player, 1, connection.GiveUp);
            using var room = IsLong(http.Request) ? _buffers.Take(home, player, Limits.LongestRequest, connection.GiveUp) : null;
            using var place = (OpenLine.MayBecome(http) ? _relayRequests : _requests).AttemptAcquire(home);
            if (!place.IsAcquired) throw TooMany();
            await next(http);
        }
        finally
        {
            proxied?.Dispose();
            meter.Forget();
            // Whoever has used the connection last will most likely send the next request too.
            if (!isProxied && http.Features.Get<IConnectionLifetimeFeature>() is { } line)
                meter.TakeNextTurn = () => TakeTurn(meter, home, player, line.ConnectionClosed);
        }
    }

    /// <summary>The answer waits until its player may have it, and a request that hardly arrives is cut off.</summary>
    void LimitPace(HttpContext http)
    {
        http.Response.OnStarting(() => _limits.Pace(http));
        // Randomised, so that thousands of stalled requests don't time out in the same instant.
        if (http.Features.Get<IHttpMinRequestBodyDataRateFeature>() is { } pace) pace.MinDataRate = new(SlowestBody, TimeSpan.FromSeconds(5 + 20 * Random.Shared.NextDouble()));
    }

    /// <summary>A long request may never be complete. A chunked one doesn't say its length.</summary>
    static bool IsLong(HttpRequest request) => request.ContentLength >= Long || request.Headers.TransferEncoding.Count > 0;

    async Task Refuse(HttpContext http)
    {
        await PauseBeforeRefusal(http.RequestAborted);
        if (!http.RequestAborted.IsCancellationRequested) await Refusal.Write(http, TooMany().Status, TooMany().Message);
    }

    /// <summary>Waits if there is room for that. Otherwise a client could ask again at once, thousands of times a second. Randomised, so that hundreds don't do that in the same instant.</summary>
    public async Task PauseBeforeRefusal(CancellationToken stop)
    {
        try
        {
            var hasRoom = Interlocked.Increment(ref _refusing) <= OpenFiles.MostLocal(_options.MostConnections) / 3;
            var pause = LongestPause * (1 + Random.Shared.NextDouble()) / 2;
            if (hasRoom) await Task.Delay(pause, _options.Time, stop).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
        finally
        {
            Interlocked.Decrement(ref _refusing);
        }
    }

    /// <summary>By this status the game knows that nothing was done, and repeats what mustn't get lost, such as the report of a battle.</summary>
    static Refusal TooMany() => new("Too many requests from your address. Please wait a moment.", StatusCodes.Status503ServiceUnavailable);

    /// <summary>Requests without a player are paid with the turns that the connection has taken, as long as some are left. A proxy's connections are everybody's, so there each request may be a newcomer's first.</summary>
    ValueTask<bool> TakeTurn(Meter meter, IPAddress home, int? player, CancellationToken stop, bool isProxied = false, bool mayBeRefused = false)
    {
        if (player is not null || meter.TurnsLeft == 0) return _limits.TakeTurn(home, player, stop, isNewcomer: isProxied, mayBeRefused);
        meter.TurnsLeft--;
        return _limits.BeginSignIn(home, stop);
    }

    /// <summary>To make room, the connection is closed, not the request: that may just have ended, and its memory may belong to another one.</summary>
    static SharedRoom.Place ConnectionOf(HttpContext http) => (SharedRoom.Place)ItemsOf(http)[typeof(SharedRoom)]!;

    /// <summary>Ends the connection of a request that can't become complete any more. False if the client may still send something, so it needs an answer.</summary>
    public static bool TryEnd(HttpContext http)
    {
        var hasEnded = MeterOf(http).TryEnd();
        if (hasEnded) http.Abort();
        return hasEnded;
    }

    static Meter MeterOf(HttpContext http) => (Meter)ItemsOf(http)[typeof(Meter)]!;

    static IDictionary<object, object?> ItemsOf(HttpContext http) => http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items;

    // Outgoing

    /// <summary>Counts a long answer until it has been sent: it stays in memory while a client hardly reads.</summary>
    public void Send(HttpContext http, byte[] answer)
    {
        if (!_options.IsShared) return;
        _limits.Remember(http, answer.Length);
        if (answer.Length < Long) return;
        http.Response.RegisterForDispose(_buffers.Take(Home.Of(http), _limits.FindPlayer(http), answer.Length, ConnectionOf(http).GiveUp));
    }

    /// <summary>Returns a function that counts a message from the relay until it has been sent. It takes the length in letters.</summary>
    public Func<int, IDisposable?> Keep(HttpContext http)
    {
        if (!_options.IsShared) return static _ => null;
        var (home, player, connection) = (Home.Of(http), _limits.FindPlayer(http), ConnectionOf(http));
        return letters => _buffers.Take(home, player, letters * sizeof(char), connection.GiveUp);
    }

    /// <summary>Tells when a relay connection is needed. Others are closed before it.</summary>
    public static void Protect(HttpContext http, Func<bool> isNeeded)
    {
        if (LineOf(http) is { } line) line.IsNeeded = isNeeded;
    }

    /// <summary>Tells whether the client has sent more than the server has read. A program's messages can wait in the system, too.</summary>
    public static Func<bool> Watch(HttpContext http)
    {
        var (meter, socket) = (MeterOf(http), http.Features.GetRequiredFeature<IConnectionSocketFeature>().Socket);
        return () =>
        {
            try
            {
                return meter.IsBehind || socket.Available > 0;
            }
            catch (Exception end) when (end is SocketException or ObjectDisposedException)
            {
                // The client has left.
                return true;
            }
        };
    }

    /// <summary>Null on the game's built-in server.</summary>
    public static SharedRoom.Place? LineOf(HttpContext http) => http.Items.TryGetValue(typeof(OpenLine), out var line) ? (SharedRoom.Place)line! : null;

    public void Dispose()
    {
        foreach (var limit in (IDisposable[])[_waiting, _requests, _relayRequests, _pending]) limit.Dispose();
    }
}
