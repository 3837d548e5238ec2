using System.Net;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;

namespace Dorvane.Server.Hosting;

/// <summary>Accepts a connection only while there are files for it. All others wait in the system's queue: without a spare file, .NET ends the server.</summary>
sealed class Entrance(SocketTransportFactory sockets, ServerOptions options) : IConnectionListenerFactory
{
    /// <summary>Connections beyond the limits, which are about to be closed.</summary>
    const int Leaving = 50;

    public async ValueTask<IConnectionListener> BindAsync(EndPoint endpoint, CancellationToken stop = default) =>
        new Listener(await sockets.BindAsync(endpoint, stop), new(2 * options.MostConnections + Leaving));

    sealed class Listener(IConnectionListener own, SemaphoreSlim room) : IConnectionListener
    {
        public EndPoint EndPoint => own.EndPoint;

        public async ValueTask<ConnectionContext?> AcceptAsync(CancellationToken stop = default)
        {
            await room.WaitAsync(stop);
            var connection = await own.AcceptAsync(stop);
            connection?.ConnectionClosed.Register(() => room.Release());
            return connection;
        }

        public async ValueTask UnbindAsync(CancellationToken stop = default)
        {
            await own.UnbindAsync(stop);
            // Lets AcceptAsync end if it is waiting for room.
            room.Release();
        }

        public ValueTask DisposeAsync() => own.DisposeAsync();
    }
}
