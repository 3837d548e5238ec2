/*
 * Carries texts over one web socket on background tasks and posts what happens to the GameThread.
 * Open starts Run, which connects and then runs SendAll, which empties the queue that Send fills,
 * beside ReceiveAll, which reads until the relay closes. Closed gets an empty reason if Close was
 * called before the end. An instance serves one connection, because neither the queue nor the
 * cancellation is renewed.
 */
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;
using DV;

namespace Dorvane.Client.Battle.Live;

/// <summary>The connection over the network. The relay knows the player by the token of the sign-in.</summary>
public sealed class RelaySocket(GameThread thread, string address, string token) : IRelaySocket
{
    static readonly TimeSpan KeepAlive = TimeSpan.FromSeconds(10), Farewell = TimeSpan.FromSeconds(2), LongestConnecting = TimeSpan.FromSeconds(12);

    /// <summary>How long a line may stand still. A shorter time would lose battles that could go on, because the relay waits longer for a move.</summary>
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(25);

    readonly Channel<string> _outgoing = Channel.CreateUnbounded<string>(new() { SingleReader = true });
    readonly CancellationTokenSource _end = new();
    /// <summary>
    /// Volatile, because Run changes them on another thread than the callers of Open and Close.
    /// </summary>
    volatile bool _isAlive, _isOpen;

    public bool IsAlive => _isAlive;
    public bool IsOpen => _isOpen;
    public event Action<string>? Received;
    public event Action<string>? Closed;

    public void Open()
    {
        _isAlive = true;
        _ = Task.Run(Run);
    }

    /// <summary>
    /// Texts sent before the connection is open wait in the queue; after Close they are dropped,
    /// because the writer is completed.
    /// </summary>
    public void Send(string text) => _outgoing.Writer.TryWrite(text);

    /// <summary>Texts that were sent before still leave.</summary>
    public void Close()
    {
        _isAlive = _isOpen = false;
        _outgoing.Writer.TryComplete();
        // The delay leaves SendAll two seconds for the queue and the closing message; then
        // whatever still waits is cancelled, even connecting.
        _end.CancelAfter(Farewell);
    }

    async Task Run()
    {
        var reason = "";
        using var socket = new ClientWebSocket();
        try
        {
            socket.Options.SetRequestHeader("Authorization", "Bearer " + token);
            socket.Options.Proxy = new OutwardProxy();
            // Without this, a pulled cable would go unnoticed.
            (socket.Options.KeepAliveInterval, socket.Options.KeepAliveTimeout) = (KeepAlive, Patience);
            using (var late = CancellationTokenSource.CreateLinkedTokenSource(_end.Token))
            {
                late.CancelAfter(LongestConnecting);
                await socket.ConnectAsync(new(address), late.Token);
            }
            // Stays false if Close was called while connecting.
            _isOpen = _isAlive;
            var sending = SendAll(socket);
            await ReceiveAll(socket);
            // If the relay closed first, SendAll still waits for texts, and only completing the
            // queue ends its loop.
            _outgoing.Writer.TryComplete();
            await sending;
            if (_isAlive) reason = "The relay has closed the connection.";
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or IOException)
        {
            if (_isAlive) reason = fault.Message;
        }
        _isAlive = _isOpen = false;
        thread.Post(() => Closed?.Invoke(reason));
    }

    async Task SendAll(ClientWebSocket socket)
    {
        await foreach (var text in _outgoing.Reader.ReadAllAsync(_end.Token))
            await socket.SendAsync(Encoding.UTF8.GetBytes(text), WebSocketMessageType.Text, true, _end.Token);
        if (socket.State is WebSocketState.Open or WebSocketState.CloseReceived) await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, _end.Token);
    }

    async Task ReceiveAll(ClientWebSocket socket)
    {
        var buffer = new byte[16 * 1024];
        using var text = new MemoryStream();
        while (true)
        {
            var part = await socket.ReceiveAsync(buffer.AsMemory(), _end.Token);
            if (part.MessageType == WebSocketMessageType.Close) return;
            text.Write(buffer, 0, part.Count);
            // A text of 40 KB needs at least three reads. It is decoded only when whole, because a
            // character's bytes may be split between two parts.
            if (!part.EndOfMessage) continue;
            var whole = Encoding.UTF8.GetString(text.GetBuffer(), 0, (int)text.Length);
            text.SetLength(0);
            thread.Post(() => Received?.Invoke(whole));
        }
    }
}
