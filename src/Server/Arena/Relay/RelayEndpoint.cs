using System.Net.WebSockets;
using System.Text.Json;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Hosting;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Connects each player with the relay. A fault closes only the connection that it happens on.</summary>
static class RelayEndpoint
{
    /// <summary>What it costs to enter a match or a room, in thousands of letters.</summary>
    const int CostOfEntering = 50;

    /// <summary>What the shortest message costs.</summary>
    const int CostOfWord = 3;

    /// <summary>Connections of one player on a shared server: the game has one, and another one may be dead. With more, few accounts would make thousands of spectators.</summary>
    const int MostLines = 2;

    /// <summary>
    /// How long a connection that was lost during a battle waits for the opponent's. A proxy that stops cuts both, but not in the same instant:
    /// in between it can wait for a client that reads nothing, until the system ends it after five seconds. A game that was closed says goodbye, so nobody has to wait long for that.
    /// </summary>
    static readonly TimeSpan BothCut = TimeSpan.FromSeconds(7), BothClosed = TimeSpan.FromSeconds(2);

    /// <summary>What a client pays for its messages and for what they cause, in thousands of letters.</summary>
    sealed class Fare(Limits limits, HttpContext http, int userId, CancellationToken end)
    {
        int _paidBefore;

        public async Task Pay(int cost)
        {
            if (!await limits.Listen(http, userId, cost, end)) throw new OperationCanceledException(end);
        }

        /// <summary>
        /// The first search is paid before the connection is opened. It can end as soon as its first message is answered,
        /// and a few players can ask for thousands of connections in the same instant. False if the client leaves meanwhile.
        /// </summary>
        public Task<bool> PayFirstSearch() => limits.Listen(http, userId, _paidBefore = CostOfEntering, http.RequestAborted);

        /// <param name="said">How many letters the relay has sent because of a message.</param>
        /// <param name="shown">The same for news of a battle.</param>
        public async Task PayAnswers(int said, int shown)
        {
            var cost = Math.Min(CostOfEntering, said / 1000);
            await Pay(Math.Max(0, cost - _paidBefore));
            _paidBefore = Math.Max(0, _paidBefore - cost);
            // Paid apart, so that neither spectators nor neighbours slow a battle down.
            await limits.Show(userId, shown / 1000, end);
        }
    }

    public static void Map(IEndpointRouteBuilder app) => app.MapGet("/relay", Serve);

    static async Task Serve(HttpContext http, GameRequest request, RelayHub hub, Limits limits, Connections connections, ServerOptions options, Database database, IHostApplicationLifetime server)
    {
        if (!http.WebSockets.IsWebSocketRequest) throw new Refusal("This address is for live battles.");
        request.SignIn(http.Request);
        request.Rest();

        using var end = CancellationTokenSource.CreateLinkedTokenSource(http.RequestAborted, server.ApplicationStopping);
        var fare = new Fare(limits, http, request.UserId, end.Token);
        if (!await fare.PayFirstSearch()) return;
        await using var socket = new RelaySocket(await http.WebSockets.AcceptWebSocketAsync(), new(options.Time), connections.Keep(http), end);
        RelayClient client;
        await using (await limits.Relay(http))
            client = hub.Connect(request.UserId, Home.Of(http), socket.Send, socket.HangUp, request.Token, options.IsShared ? MostLines : int.MaxValue);
        client.IsBehind = Connections.Watch(http);
        // A lost connection loses the battle, so those of fighting players are closed last.
        Connections.Protect(http, () => client.IsFighting);
        try
        {
            // Checked again: signing out before the hub knew this connection hasn't closed it.
            request.SignIn(http.Request);
            request.Rest();
            await socket.ReceiveAll(length => fare.Pay(CostOfWord + length / 1000), async text =>
            {
                int said, shown;
                await using (await limits.Relay(http)) (said, shown) = Answer(text);
                await fare.PayAnswers(said, shown);
            });
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or JsonException or Refusal)
        {
            // The connection has ended.
        }
        finally
        {
            client.IsCut = true;
            if (client.IsFighting) await Task.Delay(socket.HasSaidGoodbye ? BothClosed : BothCut, server.ApplicationStopping).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            // When the server stops, it cuts everybody, and whoever came first would lose.
            if (!server.ApplicationStopping.IsCancellationRequested)
                await using (await limits.Relay(http)) hub.Disconnect(client);
        }

        (int Said, int Shown) Answer(string text)
        {
            RelayClient.TakeSaid();
            hub.Receive(client, text, team =>
            {
                RelayClient.Charge(CostOfEntering * 1000);
                return Describe(new(database, options.Time, request.Luck), request.UserId, team);
            });
            return RelayClient.TakeSaid();
        }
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
}
