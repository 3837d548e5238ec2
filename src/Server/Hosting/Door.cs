using System.Net;
using System.Net.Sockets;
using System.Threading.Channels;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Options;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Where connections come in. Whoever has to wait does so here, before anything is made ready for him:
/// somebody can open tens of thousands a second and break them off, and that would cost most of it.
/// </summary>
sealed class Door(IOptions<SocketTransportOptions> options, Connections room, ILoggerFactory loggers) : IConnectionListenerFactory
{
    public ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken stop = default)
    {
        var socket = options.Value.CreateBoundListenSocket(endpoint);
        WaitForFirstWord(socket);
        socket.Listen(options.Value.Backlog);
        var connections = new SocketConnectionContextFactory(new() { MaxReadBufferSize = options.Value.MaxReadBufferSize }, loggers.CreateLogger<Door>());
        return new(new Entrance(socket, connections, room));
    }

    /// <summary>
    /// Whoever comes says at once what he wants. Linux can keep those who don't outside for a while, and whoever opens tens of thousands a second and breaks them off
    /// leaves the line at the door to others.
    /// </summary>
    static void WaitForFirstWord(Socket socket)
    {
        const int tcp = 6, deferAccept = 9, seconds = 3;
        if (OperatingSystem.IsLinux()) socket.SetRawSocketOption(tcp, deferAccept, BitConverter.GetBytes(seconds));
    }

    sealed class Entrance : IConnectionListener
    {
        /// <summary>When one is held up, others go on letting people in: the line at the door is full within a tenth of a second.</summary>
        const int Doormen = 2;

        /// <summary>When the computer has no file left for somebody who comes.</summary>
        static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(10);

        readonly Socket _socket;
        readonly SocketConnectionContextFactory _connections;
        readonly Connections _room;
        readonly Channel<Socket> _guests = Channel.CreateUnbounded<Socket>();
        readonly CancellationTokenSource _end = new();

        public Entrance(Socket socket, SocketConnectionContextFactory connections, Connections room)
        {
            (_socket, _connections, _room, EndPoint) = (socket, connections, room, socket.LocalEndPoint!);
            for (var doorman = 0; doorman < Doormen; doorman++) new Thread(Open) { Name = "Door", IsBackground = true }.Start();
        }

        public EndPoint EndPoint { get; }

        /// <summary>On a thread of its own: to wake another one for each who comes takes longer than all the rest.</summary>
        void Open()
        {
            try
            {
                while (true)
                {
                    _room.EnterHall(_end.Token);
                    try
                    {
                        _ = LetIn(_socket.Accept());
                    }
                    catch (SocketException)
                    {
                        _room.LeaveHall();
                        Thread.Sleep(Pause);
                    }
                }
            }
            catch (Exception end) when (end is OperationCanceledException or ObjectDisposedException)
            {
                // Nobody else comes in.
            }
        }

        async Task LetIn(Socket guest)
        {
            try
            {
                if (await _room.LetIn(guest.RemoteEndPoint, () => HasLeft(guest), _end.Token) && _guests.Writer.TryWrite(guest)) return;
            }
            catch (Exception end) when (end is OperationCanceledException or SocketException)
            {
                // Somebody has closed the door, or left.
            }
            SendAway(guest);
        }

        void SendAway(Socket guest)
        {
            guest.Dispose();
            _room.LeaveHall();
        }

        static bool HasLeft(Socket guest)
        {
            try
            {
                return guest.Poll(0, SelectMode.SelectRead) && guest.Available == 0;
            }
            catch (Exception end) when (end is SocketException or ObjectDisposedException)
            {
                return true;
            }
        }

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop = default)
        {
            while (await _guests.Reader.WaitToReadAsync(stop))
                while (_guests.Reader.TryRead(out var guest))
                    try
                    {
                        guest.NoDelay = true;
                        return _connections.Create(guest);
                    }
                    catch (SocketException)
                    {
                        // He has left.
                        SendAway(guest);
                    }
            return null;
        }

        public async ValueTask UnbindAsync(CancellationToken stop = default)
        {
            await _end.CancelAsync();
            _socket.Dispose();
            _guests.Writer.TryComplete();
        }

        public async ValueTask DisposeAsync()
        {
            await UnbindAsync();
            _connections.Dispose();
        }
    }
}
