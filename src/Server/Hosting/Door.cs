using System.Net;
using System.Net.Sockets;
using System.Runtime.CompilerServices;
using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Options;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Accepts connections. Those that have to wait do so here, before anything is prepared for them:
/// a client can open tens of thousands a second and drop them, and the preparation would cost most of the time.
/// </summary>
sealed class Door(IOptions<SocketTransportOptions> options, Connections room, Limits limits, ServerOptions server, ILoggerFactory loggers) : IConnectionListenerFactory
{
    public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken stop = default)
    {
        var sockets = ListenSockets.Open(options.Value.CreateBoundListenSocket(endpoint), options.Value.Backlog);
        var each = new SocketConnectionFactoryOptions { MaxReadBufferSize = options.Value.MaxReadBufferSize };
        try
        {
            UseMemory(each, new ReadyMemory(server.MostConnections));
        }
        catch (MissingMethodException)
        {
            // Another version of .NET. Its own memory does as well, except against thousands of connections in the same instant.
        }
        var connections = new SocketConnectionContextFactory(each, loggers.CreateLogger<Door>());
        return new(new Listener(sockets, connections, room, limits));
    }

    /// <summary>.NET has no other way to set this for connections that were accepted by somebody else.</summary>
    [UnsafeAccessor(UnsafeAccessorKind.Method, Name = "set_MemoryPoolFactory")]
    static extern void UseMemory(SocketConnectionFactoryOptions options, IMemoryPoolFactory<byte> memory);

    /// <summary>
    /// Also true if the client has sent a request before: nobody waits for the answer any more. Only Linux tells that before the request is read.
    /// Otherwise sign-ins that are begun and abandoned would take turns from neighbours.
    /// </summary>
    internal static bool HasLeft(Socket client)
    {
        const int tcp = 6, info = 11, established = 1;
        try
        {
            if (!OperatingSystem.IsLinux()) return client.Poll(0, SelectMode.SelectRead) && client.Available == 0;
            Span<byte> state = stackalloc byte[1];
            client.GetRawSocketOption(tcp, info, state);
            return state[0] != established;
        }
        catch (Exception end) when (end is SocketException or ObjectDisposedException)
        {
            return true;
        }
    }

    sealed class Listener : IConnectionListener
    {
        /// <summary>Before the next try when no open file is left for a new connection.</summary>
        static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

        readonly List<Socket> _sockets;
        readonly SocketConnectionContextFactory _connections;
        readonly Connections _room;
        readonly Limits _limits;
        readonly Channel<(Socket Client, IDisposable Place, bool? HasTurn)> _accepted = Channel.CreateUnbounded<(Socket, IDisposable, bool?)>();
        readonly CancellationTokenSource _end = new();

        public Listener(List<Socket> sockets, SocketConnectionContextFactory connections, Connections room, Limits limits)
        {
            (_sockets, _connections, _room, _limits, EndPoint) = (sockets, connections, room, limits, sockets[0].LocalEndPoint!);
            foreach (var socket in sockets) new Thread(() => AcceptAll(socket)) { Name = "Door", IsBackground = true }.Start();
        }

        public EndPoint EndPoint { get; }

        /// <summary>Runs on a thread of its own: waking another one for each connection takes longer than all the rest.</summary>
        void AcceptAll(Socket socket)
        {
            try
            {
                while (true)
                    try
                    {
                        var client = socket.Accept();
                        _ = LetIn(client, _room.Reserve(client, _end.Token));
                    }
                    catch (SocketException)
                    {
                        Thread.Sleep(Pause);
                    }
            }
            catch (Exception end) when (end is OperationCanceledException or ObjectDisposedException)
            {
                // The server is stopping.
            }
        }

        async Task LetIn(Socket client, IDisposable place)
        {
            var isIn = false;
            try
            {
                isIn = await TakeTurns(client) is (true, var hasTurn) && _accepted.Writer.TryWrite((client, place, hasTurn));
            }
            catch (Exception end) when (end is OperationCanceledException or SocketException or ObjectDisposedException)
            {
                // The server is stopping, or the client has left or lost its place.
            }
            finally
            {
                if (!isIn) Close(client, place);
            }
        }

        async ValueTask<(bool IsIn, bool? HasTurn)> TakeTurns(Socket client)
        {
            // Somebody can break off thousands a second. The rest takes several times as long as this.
            if (HasLeft(client)) return default;
            var home = Connections.FindHome(client.RemoteEndPoint);
            var (isLocal, hasSpoken, player) = (home is null, client.Available > 0, (int?)null);
            // Only its first request tells for whom a proxy has opened a connection.
            if (isLocal && !hasSpoken) await client.ReceiveAsync(Memory<byte>.Empty, _end.Token);
            if ((isLocal || hasSpoken) && !TryReadHead(client, ref home, out player))
            {
                // A proxy keeps its client's own connection open, and the next request would come at once.
                if (isLocal) await _room.PauseBeforeRefusal(_end.Token);
                client.Send("HTTP/1.1 431 Request Header Fields Too Large\r\nConnection: close\r\nContent-Length: 0\r\n\r\n"u8);
                return default;
            }
            return home is null ? (true, null) : await _room.LetIn(home, player, isLocal, () => HasLeft(client), _end.Token);
        }

        /// <summary>
        /// Looks at the first request, which is read later. Games often open a new connection, and without its player's token it would have to wait
        /// for all those that a neighbour opens. False if its head is too long: nobody can hide behind one.
        /// </summary>
        /// <param name="home">If it isn't known yet, the client that a proxy names. Still null for a program of this computer.</param>
        /// <param name="player">Null for newcomers.</param>
        bool TryReadHead(Socket client, ref IPAddress? home, out int? player)
        {
            player = null;
            Span<byte> head = stackalloc byte[Connections.LongestHead];
            head = head[..client.Receive(head, SocketFlags.Peek)];
            var end = head.IndexOf("\r\n\r\n"u8);
            if (end < 0 && head.Length == Connections.LongestHead) return false;
            if (end >= 0) head = head[..(end + 4)];
            home ??= Home.Find(head);
            if (home is not null && AccessToken.Find(head) is { } token) player = _limits.FindPlayer(token);
            return true;
        }

        static void Close(Socket client, IDisposable place)
        {
            client.Dispose();
            place.Dispose();
        }

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop = default)
        {
            while (await _accepted.Reader.WaitToReadAsync(stop))
                while (_accepted.Reader.TryRead(out var accepted))
                    try
                    {
                        accepted.Client.NoDelay = true;
                        var connection = _connections.Create(accepted.Client);
                        (connection.Items[typeof(Limits)], connection.Items[typeof(Door)]) = (accepted.HasTurn, accepted.Place);
                        return connection;
                    }
                    catch (Exception end) when (end is SocketException or ObjectDisposedException)
                    {
                        // The client has left, or lost its place.
                        Close(accepted.Client, accepted.Place);
                    }
            return null;
        }

        public async ValueTask UnbindAsync(CancellationToken stop = default)
        {
            await _end.CancelAsync();
            foreach (var socket in _sockets) socket.Dispose();
            _accepted.Writer.TryComplete();
        }

        public async ValueTask DisposeAsync()
        {
            await UnbindAsync();
            _connections.Dispose();
        }
    }
}
