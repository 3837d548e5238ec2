/*
 * Checks that ListenSockets.Open spreads one port over several listening sockets, by the address a
 * client comes from. Listen opens them on a free port, and Connect makes a connection from a
 * chosen address and tells which socket received it. Both put their sockets into a shared list,
 * which keeps them open until the test ends and Dispose closes them.
 */
using System.Net;
using System.Net.Sockets;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Hosting;

public sealed class ListenSocketsTests : IDisposable
{
    readonly List<Socket> _open = [];

    public void Dispose() => _open.ForEach(static socket => socket.Dispose());

    List<Socket> Listen(IPAddress address)
    {
        var first = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        // Has to be set before binding. Without it, the socket for "::" would take no IPv4
        // clients.
        if (address.Equals(IPAddress.IPv6Any)) first.DualMode = true;
        first.Bind(new IPEndPoint(address, 0));
        var sockets = ListenSockets.Open(first, backlog: 100);
        _open.AddRange(sockets);
        return sockets;
    }

    /// <summary>Returns the number of the socket on which a new connection arrives.</summary>
    int Connect(List<Socket> sockets, IPAddress from)
    {
        var client = new Socket(from.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        _open.Add(client);
        client.Bind(new IPEndPoint(from, 0));
        client.Connect(from.AddressFamily == AddressFamily.InterNetwork ? IPAddress.Loopback : IPAddress.IPv6Loopback, ((IPEndPoint)sockets[0].LocalEndPoint!).Port);
        client.Send([1]);
        // Select removes the sockets that aren't ready from its list, so it gets a copy and the
        // index still refers to the full one. After a minute without a connection the copy is
        // empty, and Single fails.
        List<Socket> ready = [.. sockets];
        Socket.Select(ready, null, null, TimeSpan.FromMinutes(1));
        _open.Add(Assert.Single(ready).Accept());
        return sockets.IndexOf(ready[0]);
    }

    /// <summary>So a client that opens thousands of connections a second fills only the queue of its own address.</summary>
    [Theory]
    [InlineData("0.0.0.0")]
    [InlineData("::")]
    public void The_connections_of_an_address_share_a_queue_and_others_hardly_ever_do(string listening)
    {
        if (!OperatingSystem.IsLinux()) return;
        var sockets = Listen(IPAddress.Parse(listening));
        var queues = Enumerable.Range(1, 30).Select(home =>
        {
            // The casts keep the lowest eight bits: for 30, 1110 becomes 86 and 2730 becomes 170,
            // which gives 127.86.170.30. The last byte alone makes the addresses distinct.
            var from = new IPAddress([127, (byte)(37 * home), (byte)(91 * home), (byte)home]);
            return Assert.Single(Enumerable.Range(0, 3).Select(_ => Connect(sockets, from)).Distinct());
        }).ToList();
        Assert.InRange(queues.Distinct().Count(), 8, 30);
        if (listening == "::") Assert.Single(Enumerable.Range(0, 5).Select(_ => Connect(sockets, IPAddress.IPv6Loopback)).Distinct());
    }

    /// <summary>Several sockets share the port, but a server that is started twice has to notice.</summary>
    [Fact]
    public void Nobody_else_gets_the_port()
    {
        var sockets = Listen(IPAddress.Loopback);
        // Plays the second server, with a plain socket that doesn't ask to share the port.
        using var other = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        Assert.Throws<SocketException>(() => other.Bind(sockets[0].LocalEndPoint!));
    }
}
