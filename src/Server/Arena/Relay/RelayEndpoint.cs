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
    /// <summary>The connections that one player can have on a shared server: one for the game, and a dead one from before. With more, a few accounts could make thousands of spectators.</summary>
    const int MostLines = 2;

    /// <summary>
    /// How long a player whose connection was lost during a battle can come back. The opponent's can be lost too in that time, as when a proxy stops.
    /// A game that was closed says goodbye, so nobody has to wait for that.
    /// </summary>
    static readonly TimeSpan TimeToReturn = TimeSpan.FromSeconds(15);

    public static void Map(IEndpointRouteBuilder app) => app.MapGet("/relay", Serve);

    static async Task Serve(HttpContext http, GameRequest request, RelayHub hub, Limits limits, ServerOptions options, IHostApplicationLifetime server)
    {
        if (!http.WebSockets.IsWebSocketRequest) throw new Refusal("This address is for live battles.");
        request.SignIn(http.Request);
        request.ReleaseConnection();

        using var end = CancellationTokenSource.CreateLinkedTokenSource(http.RequestAborted, server.ApplicationStopping);
        await using var socket = new RelaySocket(await http.WebSockets.AcceptWebSocketAsync(), end);
        var client = hub.Connect(request.UserId, Home.Of(http), socket.Send, socket.HangUp, request.Token, options.IsShared ? MostLines : int.MaxValue);
        try
        {
            // Checked again: signing out before the hub knew this connection hasn't closed it.
            request.SignIn(http.Request);
            request.ReleaseConnection();
            await socket.ReceiveAll(() => limits.Listen(http, end.Token), text => hub.Receive(client, text, team => Describe(request, team)));
        }
        catch (Exception fault) when (fault is WebSocketException or OperationCanceledException or JsonException or Refusal)
        {
            // The connection has ended.
        }
        finally
        {
            client.IsCut = true;
            if (client.IsFighting && !socket.HasSaidGoodbye)
            {
                hub.TellCut(client);
                await Task.Delay(TimeToReturn, server.ApplicationStopping).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            }
            // When the server stops, it cuts all connections, and the first player of each battle to be cut off would lose.
            if (!server.ApplicationStopping.IsCancellationRequested) hub.Disconnect(client);
        }
    }

    /// <summary>Reads the player from the database, not from the client's message.</summary>
    static MatchData? Describe(GameRequest request, int team)
    {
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
            request.ReleaseConnection();
        }
    }
}
