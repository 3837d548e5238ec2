using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The sockets on which new connections arrive. The system queues them in the order of their arrival, so whoever opens thousands a second fills a queue for everybody.
/// Linux can have several for one port, and the client's address decides about the queue: hardly anybody shares one with the busy client.
/// </summary>
static class ListenSockets
{
    const int BitsOfNumber = 6, Many = 1 << BitsOfNumber;

    /// <summary>Linux's numbers for its options.</summary>
    const int General = 1, SharePort = 15, ChooseSocket = 51, Tcp = 6, DeferAccept = 9;

    /// <param name="first">Bound by itself, so that a port that another program uses is an error.</param>
    public static List<Socket> Open(Socket first, int backlog)
    {
        List<Socket> sockets = [first];
        var hasMany = OperatingSystem.IsLinux() && TryChooseByAddress(first);
        Listen(first);
        while (hasMany && sockets.Count < Many)
        {
            var next = new Socket(first.AddressFamily, first.SocketType, first.ProtocolType) { SendBufferSize = Connections.SendBuffer };
            if (next.AddressFamily == AddressFamily.InterNetworkV6) next.DualMode = first.DualMode;
            Set(next, General, SharePort, 1);
            next.Bind(first.LocalEndPoint!);
            Listen(next);
            sockets.Add(next);
        }
        return sockets;

        void Listen(Socket socket)
        {
            WaitForFirstData(socket);
            socket.Listen(backlog);
        }
    }

    /// <summary>
    /// Lets Linux hold back a connection for a while until its first data arrives, as a game sends it at once.
    /// So a client that opens tens of thousands a second and drops them doesn't fill the queue for others.
    /// </summary>
    static void WaitForFirstData(Socket socket)
    {
        const int seconds = 3;
        if (OperatingSystem.IsLinux()) Set(socket, Tcp, DeferAccept, seconds);
    }

    static void Set(Socket socket, int level, int option, int value) => socket.SetRawSocketOption(level, option, BitConverter.GetBytes(value));

    /// <summary>
    /// Gives Linux a small program that computes the number of the socket from the client's address. Of an IPv6 address only the beginning counts, as in <see cref="Home"/>.
    /// The factor is random, so that nobody can choose whose queue to fill. False if the system takes no such program.
    /// </summary>
    static bool TryChooseByAddress(Socket first)
    {
        // Where a step finds the packet's protocol and header.
        const uint protocol = 0xFFFF_F000, header = 0xFFF0_0000, ipv6 = 0x86DD;
        ulong[] steps =
        [
            Step(Do.Load, protocol),
            Step(Do.SkipUnless, ipv6, skipped: 5),
            Step(Do.LoadShort, header + 12),
            Step(Do.Keep),
            Step(Do.Load, header + 8),
            Step(Do.AddKept),
            Step(Do.Skip, 1),
            Step(Do.Load, header + 12),
            Step(Do.Multiply, (uint)Random.Shared.Next() | 1),
            Step(Do.ShiftRight, 32 - BitsOfNumber),
            Step(Do.Return),
        ];
        var pinned = GCHandle.Alloc(steps, GCHandleType.Pinned);
        try
        {
            Set(first, General, SharePort, 1);
            first.SetRawSocketOption(General, ChooseSocket, MemoryMarshal.AsBytes<nint>([steps.Length, pinned.AddrOfPinnedObject()]));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
        finally
        {
            pinned.Free();
        }

        static ulong Step(Do what, uint value = 0, byte skipped = 0) => (ulong)what | (ulong)skipped << 24 | (ulong)value << 32;
    }

    /// <summary>What a step does, in Linux's numbers.</summary>
    enum Do : ushort { Load = 0x20, LoadShort = 0x28, Keep = 0x07, AddKept = 0x0C, Multiply = 0x24, ShiftRight = 0x74, Skip = 0x05, SkipUnless = 0x15, Return = 0x16 }
}
