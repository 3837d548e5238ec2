using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using System.Threading.Channels;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;

namespace Dorvane.Server.Arena.Relay;

/// <summary>The web socket of each player. A fault closes only the socket that it happens on.</summary>
static class RelayEndpoint
{
    /// <summary>In bytes. A player with a whole team takes less than half of it. A message that never ends holds this much memory.</summary>
    const int LongestMessage = 64 * 1024, UsualMessage = 4096;

    /// <summary>What it costs to enter a match or a room, in thousands of letters.</summary>
    const int CostOfEntering = 50;

    /// <summary>What the shortest message costs.</summary>
    const int CostOfWord = 3;

    /// <summary>Connections of one player on a shared server.</summary>
    const int MostLines = 5;

    /// <summary>Every client sends a ping each ten seconds.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(60);

    /// <summary>The silence is measured in so many steps. Each queues behind all other work, as messages do, so a busy server takes no client for silent.</summary>
    const int Looks = 4;

    /// <param name="Room">The memory that it takes until it is sent.</param>
    readonly record struct Text(string Said, IDisposable? Room);

    /// <summary>What a client pays for its messages and for what they cause, in thousands of letters.</summary>
    sealed class Fare(Limits limits, HttpContext http, int userId, CancellationToken end)
    {
        int _paidBefore;

        public Task Pay(int cost) => limits.Listen(http, userId, cost, end);

        /// <summary>The first search is paid beforehand: a connection can end as soon as its first message is answered.</summary>
        public Task PayFirstSearch() => Pay(_paidBefore = CostOfEntering);

        /// <param name="said">How many letters the relay has sent because of a message.</param>
        /// <param name="shown">The same for news of a battle.</param>
        public async Task PayAnswers(int said, int shown)
        {
            var cost = Math.Min(CostOfEntering, said / 1000);
            await Pay(Math.Max(0, cost - _paidBefore));
            _paidBefore = Math.Max(0, _paidBefore - cost);
            // Paid apart, so that neither spectators nor neighbours slow a battle down.
            await limits.Show(userId, Math.Min(CostOfEntering, shown / 1000), end);
        }
    }

    public static void Map(IEndpointRouteBuilder app) => app.MapGet("/relay", Serve);

    static async Task Serve(HttpContext http, GameRequest request, RelayHub hub, Limits limits, Connections connections, ServerOptions options, Database database, IHostApplicationLifetime server)
    {
        if (!http.WebSockets.IsWebSocketRequest) throw new Refusal("This address is for live battles.");
        request.SignIn(http.Request);
        request.Rest();

        using var socket = await http.WebSockets.AcceptWebSocketAsync();
        using var end = CancellationTokenSource.CreateLinkedTokenSource(http.RequestAborted, server.ApplicationStopping);
        var outgoing = Channel.CreateUnbounded<Text>(new() { SingleReader = true });
        var (unread, keep) = (new Unread(options.Time), connections.Keep(http));
        RelayClient client;
        await using (await limits.Relay(http))
            client = hub.Connect(request.UserId, Home.Of(http), text =>
            {
                if (unread.TryAdd(text.Length)) outgoing.Writer.TryWrite(new(text, keep(text.Length)));
                else HangUp();
            }, HangUp, request.Token, options.IsShared ? MostLines : int.MaxValue);
        // A lost connection loses the battle, so those of fighting players are closed last.
        Connections.Protect(http, () => client.IsFighting);
        var sending = SendAll(socket, outgoing.Reader, unread, end);
        try
        {
            // Checked again: signing out before the hub knew this connection hasn't closed it.
            request.SignIn(http.Request);
            request.Rest();
            var fare = new Fare(limits, http, request.UserId, end.Token);
            await fare.PayFirstSearch();
            await ReceiveAll(socket, length => fare.Pay(CostOfWord + length / 1000), async text =>
            {
                // Checks for how long the client has read nothing, also when its messages get no answers.
                if (!unread.TryAdd(0)) HangUp();
                int said, shown;
                await using (await limits.Relay(http))
                {
                    RelayClient.TakeSaid();
                    hub.Receive(client, text, team =>
                    {
                        RelayClient.Charge(CostOfEntering * 1000);
                        return Describe(new(database, options.Time), request.UserId, team);
                    });
                    (said, shown) = RelayClient.TakeSaid();
                }
                await fare.PayAnswers(said, shown);
            }, end);
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or JsonException or Refusal)
        {
            // The connection has ended.
        }
        finally
        {
            await using (await limits.Relay(http)) hub.Disconnect(client);
            outgoing.Writer.TryComplete();
            end.CancelAfter(TimeSpan.FromSeconds(1));
            await sending;
            while (outgoing.Reader.TryRead(out var text)) text.Room?.Dispose();
        }

        // The hub calls this in the middle of its work, so the callbacks run on another thread.
        void HangUp() => _ = end.CancelAsync();
    }

    /// <summary>Reads the player from the database, not from the client's message.</summary>
    /// <param name="request">A new one for each call: an opponent's connection may call this too, and outlast the player's.</param>
    static MatchData? Describe(GameRequest request, int userId, int team)
    {
        request.ActAs(userId);
        try
        {
            var data = request.GetMatchData(team);
            // In battles between two people, clients take these numbers as they come.
            foreach (var fighter in data.fighters) fighter.generateExtraStatus(true, ContentTable.Content);
            data.isTired = request.GetEnergy() < UserStatus.EnergyOfBattle;
            return data.fighters.Count > 0 ? data : null;
        }
        finally
        {
            request.Rest();
        }
    }

    static async Task SendAll(WebSocket socket, ChannelReader<Text> texts, Unread unread, CancellationTokenSource end)
    {
        try
        {
            await foreach (var (text, room) in texts.ReadAllAsync(end.Token))
            {
                using var place = room;
                var bytes = ArrayPool<byte>.Shared.Rent(Encoding.UTF8.GetMaxByteCount(text.Length));
                var length = Encoding.UTF8.GetBytes(text, bytes);
                await socket.SendAsync(bytes.AsMemory(0, length), WebSocketMessageType.Text, true, end.Token);
                ArrayPool<byte>.Shared.Return(bytes);
                unread.Remove(text.Length);
            }
            await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, end.Token);
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException)
        {
            // The client is gone.
            end.Cancel();
        }
    }

    /// <param name="pay">Charges for each piece of a message, by its length. An empty one is work too.</param>
    static async Task ReceiveAll(WebSocket socket, Func<int, Task> pay, Func<string, Task> receive, CancellationTokenSource end)
    {
        var buffer = new byte[UsualMessage];
        var length = 0;
        while (true)
        {
            var coming = socket.ReceiveAsync(buffer.AsMemory(length), end.Token).AsTask();
            for (var look = 0; look < Looks && !coming.IsCompleted; look++)
            {
                await ((Task)coming).WaitAsync(LongestSilence / Looks).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
                // Timers run before everything else. This puts the next look behind the waiting work.
                if (!coming.IsCompleted) await Task.Yield();
            }
            if (!coming.IsCompleted) return;
            var part = await coming;
            if (part.MessageType != WebSocketMessageType.Text) return;
            await pay(part.Count);
            length += part.Count;
            if (part.EndOfMessage)
            {
                await receive(Encoding.UTF8.GetString(buffer, 0, length));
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
}
