using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Dorvane.Server.Arena.Relay;

/// <summary>A player's web socket. It sends texts in their order, and ends when the client doesn't read them.</summary>
sealed class RelaySocket : IAsyncDisposable
{
    /// <summary>In bytes. A player with a whole team takes less than half of it. A message that never ends holds this much memory.</summary>
    const int LongestMessage = 64 * 1024, UsualMessage = 4096;

    /// <summary>In letters, of which the answer about a full room has 27,000. A client that has stopped reading would fill the memory.</summary>
    const int MostUnread = 500_000;

    /// <summary>For a single message. Even a slow client has read it by then.</summary>
    static readonly TimeSpan LongestSending = TimeSpan.FromSeconds(30);

    readonly WebSocket _socket;
    readonly CancellationTokenSource _end;
    readonly Channel<string> _outgoing = Channel.CreateUnbounded<string>();
    readonly Task _sending;

    /// <summary>The letters that aren't sent yet.</summary>
    int _unread;

    /// <summary>The client itself has ended the connection. A proxy that stops does it in another way.</summary>
    public bool HasSaidGoodbye => _socket.CloseStatus == WebSocketCloseStatus.NormalClosure;

    /// <param name="end">Cancelled when the connection ends.</param>
    public RelaySocket(WebSocket socket, CancellationTokenSource end)
    {
        (_socket, _end) = (socket, end);
        _sending = SendAll();
    }

    /// <summary>Returns at once, before the text is sent.</summary>
    public void Send(string text)
    {
        if (Interlocked.Add(ref _unread, text.Length) <= MostUnread) _outgoing.Writer.TryWrite(text);
        else HangUp();
    }

    /// <summary>The hub calls this in the middle of its work, so the callbacks run on another thread.</summary>
    public void HangUp() => _ = _end.CancelAsync();

    async Task SendAll()
    {
        try
        {
            await foreach (var text in _outgoing.Reader.ReadAllAsync(_end.Token))
            {
                var bytes = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(text.Length));
                var length = Encoding.UTF8.GetBytes(text, bytes);
                await _socket.SendAsync(bytes.AsMemory(0, length), WebSocketMessageType.Text, true, _end.Token).AsTask().WaitAsync(LongestSending);
                Interlocked.Add(ref _unread, -text.Length);
                ArrayPool<byte>.Shared.Return(bytes);
            }
            await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, _end.Token);
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or TimeoutException)
        {
            // The client is gone.
            _end.Cancel();
        }
    }

    /// <summary>Returns when the client closes the connection, or sends what no game does.</summary>
    /// <param name="count">Counts each piece of a message. An empty one is work too.</param>
    public async Task ReceiveAll(Func<Task> count, Action<string> receive)
    {
        var buffer = new byte[UsualMessage];
        var length = 0;
        while (true)
        {
            var part = await _socket.ReceiveAsync(buffer.AsMemory(length), _end.Token);
            if (part.MessageType != WebSocketMessageType.Text) return;
            await count();
            length += part.Count;
            if (part.EndOfMessage)
            {
                receive(Encoding.UTF8.GetString(buffer, 0, length));
                length = 0;
                // Long messages are rare, so the large buffer isn't kept.
                if (buffer.Length > UsualMessage) buffer = new byte[UsualMessage];
            }
            else if (length == buffer.Length)
            {
                if (length >= LongestMessage) return;
                Array.Resize(ref buffer, length * 2);
            }
        }
    }

    /// <summary>Sends what is left, for a second at most.</summary>
    public async ValueTask DisposeAsync()
    {
        _outgoing.Writer.TryComplete();
        _end.CancelAfter(TimeSpan.FromSeconds(1));
        await _sending;
        _socket.Dispose();
    }
}
