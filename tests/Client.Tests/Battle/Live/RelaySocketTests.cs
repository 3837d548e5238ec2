/*
 * Tests the relay of a local server over real web sockets, with raw texts that the game's own
 * client wouldn't send. Connect opens a socket with a token, Send writes one text, and Hear turns
 * the answer into a string, or null once the connection is closed. The tests rely on this null to
 * tell a closed connection from an open one.
 */
using System.Net.WebSockets;
using System.Text;
using Dorvane.Client.Tests.Backend;
using DV;

namespace Dorvane.Client.Tests.Battle.Live;

public sealed class RelaySocketTests
{
    /// <summary>
    /// Limits connecting and receiving, so that a silent relay makes a test fail instead of hang.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    static async Task<ClientWebSocket> Connect(LocalServer server, string token)
    {
        var socket = new ClientWebSocket();
        socket.Options.SetRequestHeader("Authorization", "Bearer " + token);
        socket.Options.Proxy = new OutwardProxy();
        using var patience = new CancellationTokenSource(Patience);
        await socket.ConnectAsync(new(new ServerConfig(server.Address).webSocketURL), patience.Token);
        return socket;
    }

    static async Task Send(ClientWebSocket socket, string text) => await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, default);

    /// <summary>The next message; null if the relay has closed the connection.</summary>
    static async Task<string?> Hear(ClientWebSocket socket)
    {
        using var patience = new CancellationTokenSource(Patience);
        var buffer = new byte[64 * 1024];
        try
        {
            // Reads a single part, so an expected answer has to fit into the buffer. Running out
            // of patience isn't caught below and therefore doesn't count as a closed connection.
            var part = await socket.ReceiveAsync(buffer, patience.Token);
            return part.MessageType == WebSocketMessageType.Text ? Encoding.UTF8.GetString(buffer, 0, part.Count) : null;
        }
        catch (WebSocketException)
        {
            return null;
        }
    }

    [Fact]
    public async Task A_broken_message_closes_only_its_own_connection()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        using var good = await Connect(server, game.Session().accessToken);
        Assert.Contains("connect", await Hear(good));

        // Unfinished JSON, roots that aren't objects, an empty text, fields of unexpected types,
        // and a method name of two million characters.
        foreach (var text in new[]
        {
            "{", "[1, 2]", "null", "7", "", """{"m":"ready","mid":"x"}""", """{"m":"move","d":[]}""", $$"""{"m":"{{new string('x', 2_000_000)}}"}""",
        })
        {
            // Needs a new connection for each text, since the one before has been closed. Its
            // greeting proves that it was open before the broken text was sent.
            using var bad = await Connect(server, game.Session().accessToken);
            Assert.Contains("connect", await Hear(bad));
            // Sending may fail, because the relay can close the connection before the end of the message.
            await Task.WhenAny(Send(bad, text));
            Assert.Null(await Hear(bad));
        }

        // The good connection was opened before the broken ones and still answers, so their
        // failures haven't spread to it.
        await Send(good, """{"m":"pi"}""");
        Assert.Equal("""{"m":"po"}""", await Hear(good));
        // A method unknown to the relay is no broken message: it comes back unchanged, and the
        // connection stays open.
        await Send(good, """{"m":"something new","mid":5}""");
        Assert.Equal("""{"m":"something new","mid":5}""", await Hear(good));
    }

    [Fact]
    public async Task The_relay_refuses_connections_without_a_valid_token()
    {
        await using var server = await LocalServer.Start();
        // The refusal happens during the handshake, so ConnectAsync itself throws.
        await Assert.ThrowsAsync<WebSocketException>(() => Connect(server, "nobody"));
    }
}
