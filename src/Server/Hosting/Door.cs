using System.Net;
using System.Net.Sockets;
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
sealed class Door(IOptions<SocketTransportOptions> options, Connections room, Limits limits, ILoggerFactory loggers) : IConnectionListenerFactory
{
    public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken stop = default)
    {
        var sockets = ListenSockets.Open(options.Value.CreateBoundListenSocket(endpoint), options.Value.Backlog);
        var connections = new SocketConnectionContextFactory(new() { MaxReadBufferSize = options.Value.MaxReadBufferSize }, loggers.CreateLogger<Door>());
        return new(new Listener(sockets, connections, room, limits));
    }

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
        readonly Channel<(Socket Client, int Turns)> _accepted = Channel.CreateUnbounded<(Socket, int)>();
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
                        _room.ReservePending(_end.Token);
                        _ = LetIn(client);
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

        async Task LetIn(Socket client)
        {
            var isIn = false;
            try
            {
                isIn = await _room.LetIn(client.RemoteEndPoint, () => FindPlayer(client), () => HasLeft(client), _end.Token) is > 0 and var turns && _accepted.Writer.TryWrite((client, turns));
            }
            catch (Exception end) when (end is OperationCanceledException or SocketException)
            {
                // The server is stopping, or the client has left.
            }
            finally
            {
                if (!isIn) Close(client);
            }
        }

        /// <summary>
        /// Looks at the first request, which is read later. Games often open a new connection, and without its player's token it would have to wait
        /// for all those that a neighbour opens.
        /// </summary>
        int? FindPlayer(Socket client)
        {
            if (client.Available == 0) return null;
            Span<byte> head = stackalloc byte[Connections.LongestHead];
            return AccessToken.Find(head[..client.Receive(head, SocketFlags.Peek)]) is { } token ? _limits.FindPlayer(token) : null;
        }

        void Close(Socket client)
        {
            client.Dispose();
            _room.ReleasePending();
        }

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop = default)
        {
            while (await _accepted.Reader.WaitToReadAsync(stop))
                while (_accepted.Reader.TryRead(out var accepted))
                    try
                    {
                        accepted.Client.NoDelay = true;
                        var connection = _connections.Create(accepted.Client);
                        connection.Items[typeof(Limits)] = accepted.Turns;
                        return connection;
                    }
                    catch (SocketException)
                    {
                        // The client has left.
                        Close(accepted.Client);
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
