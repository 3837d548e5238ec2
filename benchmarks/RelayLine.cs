using System.Net;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using Dorvane.Rules.Messages;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks;

/// <summary>A connection to the relay that can send any message.</summary>
sealed class RelayLine : IDisposable
{
    readonly ClientWebSocket _socket = new();
    readonly Channel<Message> _heard = Channel.CreateUnbounded<Message>();

    /// <summary>The relay has closed the connection.</summary>
    public bool WasCut { get; private set; }

    /// <param name="isDeaf">Never reads messages from the relay.</param>
    public static async Task<RelayLine> Connect(Uri server, HttpClient player, IPAddress from, bool isDeaf = false)
    {
        var line = new RelayLine();
        line._socket.Options.SetRequestHeader("Authorization", player.DefaultRequestHeaders.Authorization!.ToString());
        using var way = new HttpMessageInvoker(ServerReport.From(from, 1));
        await line._socket.ConnectAsync(new UriBuilder(server) { Scheme = "ws", Path = "relay" }.Uri, way, default);
        if (!isDeaf) _ = line.Listen();
        return line;
    }

    async Task Listen()
    {
        var buffer = new byte[256 * 1024];
        try
        {
            while (await _socket.ReadMessage(buffer) is { } text)
                if (Message.Parse(text) is { } message) _heard.Writer.TryWrite(message);
        }
        catch (Exception end) when (end is WebSocketException or ObjectDisposedException or OperationCanceledException)
        {
            // The connection was closed.
        }
        WasCut = true;
        _heard.Writer.TryComplete();
    }

    public Task Say(object message) => Say(Encoding.UTF8.GetBytes(GameJson.Write(message)));
    public Task Say(byte[] text) => _socket.SendAsync(text, WebSocketMessageType.Text, true, default);

    /// <summary>The next message of this kind; null after a timeout.</summary>
    public async Task<Message?> Hear(string method, TimeSpan patience)
    {
        using var time = new CancellationTokenSource(patience);
        try
        {
            while (true)
                if (await _heard.Reader.ReadAsync(time.Token) is var message && message.method == method) return message;
        }
        catch (Exception end) when (end is OperationCanceledException or ChannelClosedException)
        {
            return null;
        }
    }

    /// <summary>The room in the next message of this kind.</summary>
    public async Task<Game?> HearRoom(string method, TimeSpan patience) => (await Hear(method, patience))?.Read<CreateResultMessage>()!.game;

    public void Dispose() => _socket.Dispose();
}
