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

/// <summary>The socket of each player. What goes wrong on one of them closes that one only.</summary>
static class RelayEndpoint
{
    /// <summary>In bytes. A player with its whole team takes less than half of it. Who never comes to the end of a message keeps that much of the memory.</summary>
    const int LongestMessage = 64 * 1024, UsualMessage = 4096;

    /// <summary>What it costs to be brought together with others, in thousands of letters.</summary>
    const int CostOfEntering = 100;

    /// <summary>Of the shortest word.</summary>
    const int CostOfWord = 3;

    /// <summary>Lines of one player on a shared server.</summary>
    const int MostLines = 5;

    /// <summary>Every game says something each ten seconds.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(60);

    /// <summary>How often somebody is looked for meanwhile. Each look stands behind all other work, as his words do: nobody counts as silent because the server is busy.</summary>
    const int Looks = 4;

    /// <param name="Room">The memory that it takes until it has left.</param>
    readonly record struct Text(string Said, IDisposable? Room);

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
            }, HangUp, request.Token, options.IsAlone ? MostLines : int.MaxValue);
        // Whose line is cut in a battle has lost it.
        Connections.Protect(http, () => client.IsFighting);
        var sending = SendAll(socket, outgoing.Reader, unread, end);
        try
        {
            // Who has signed out since the first look wasn't known to the hub yet, and would be forgotten on its line.
            request.SignIn(http.Request);
            request.Rest();
            // Paid beforehand: a line can end as soon as its first message is answered.
            await Pay(CostOfEntering);
            await ReceiveAll(socket, length => Pay(CostOfWord + length / 1000), async text =>
            {
                // It may have said nothing for long that has an answer.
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
                await Pay(Math.Min(CostOfEntering, said / 1000));
                // Nobody's battle is slowed by a crowd that watches, nor by neighbours.
                await limits.Show(request.UserId, Math.Min(CostOfEntering, shown / 1000), end.Token);
            }, end);
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or JsonException or Refusal)
        {
            // This connection is over, for whatever reason.
        }
        finally
        {
            await using (await limits.Relay(http)) hub.Disconnect(client);
            outgoing.Writer.TryComplete();
            end.CancelAfter(TimeSpan.FromSeconds(1));
            await sending;
            while (outgoing.Reader.TryRead(out var text)) text.Room?.Dispose();
        }

        // The hub speaks to others meanwhile, so the rest of the end happens elsewhere.
        void HangUp() => _ = end.CancelAsync();
        Task Pay(int cost) => limits.Listen(http, request.UserId, cost, end.Token);
    }

    /// <summary>The player as the server knows it, whatever the game says of itself.</summary>
    /// <param name="request">Its own for each look: an opponent's line may ask too, and goes on when the player's line ends meanwhile.</param>
    static MatchData? Describe(GameRequest request, int userId, int team)
    {
        request.ActAs(userId);
        try
        {
            var data = request.GetMatchData(team);
            // Between two people a game takes these numbers as they come.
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
            // Nobody listens any more.
            end.Cancel();
        }
    }

    /// <param name="pay">For each piece of a message, by its length. An empty one is work too.</param>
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
                // A clock that rings is served before everything else.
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
                // A long message was the exception.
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
