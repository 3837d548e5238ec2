using System.Net.Http.Json;
using System.Net.WebSockets;
using System.Text.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

/// <summary>A signed-in player with a connection to the relay. A test decides what it sends.</summary>
sealed class LiveLine(HttpClient http, ClientWebSocket socket, int id) : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(60);

    public HttpClient Http => http;
    public int Id => id;

    /// <summary>The id of the match that this player is in.</summary>
    public string Game { get; private set; } = "";
    public int Player { get; private set; }

    public static async Task<LiveLine> SignIn(GameServer server, char key, string? host = null, string? from = null)
    {
        var http = await server.SignIn(key);
        // A whole team, because a single fighter who can reach nobody loses at once.
        var id = await http.FormTeam();
        return new(http, await Connect(server, http.DefaultRequestHeaders.Authorization!.Parameter!, host, from), id);
    }

    public static async Task<ClientWebSocket> Connect(GameServer server, string token, string? host = null, string? from = null)
    {
        var socket = new ClientWebSocket();
        socket.Options.SetRequestHeader("Authorization", "Bearer " + token);
        if (host is not null) socket.Options.SetRequestHeader("Host", host);
        if (from is not null) socket.Options.SetRequestHeader("X-Forwarded-For", from);
        await socket.ConnectAsync(new UriBuilder(server.Address) { Scheme = "ws", Path = "relay" }.Uri, default);
        return socket;
    }

    public Task Say(object message) => socket.SendAsync(JsonSerializer.SerializeToUtf8Bytes(message), WebSocketMessageType.Text, true, default);

    /// <summary>Waits for the next message of this kind and returns its text.</summary>
    public async Task<string> Hear(string method)
    {
        using var patience = new CancellationTokenSource(Patience);
        var buffer = new byte[1024 * 1024];
        while (true)
        {
            var text = await socket.ReadMessage(buffer, patience.Token) ?? throw new WebSocketException("The relay has hung up.");
            if (Message.Parse(text)!.method == method) return text;
        }
    }

    /// <summary>Brings two players into a battle.</summary>
    public static async Task Meet(LiveLine one, LiveLine two)
    {
        foreach (var player in (LiveLine[])[one, two])
        {
            await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = 1 });
            await player.Hear(RelayMethod.QuickMatch);
        }
        foreach (var player in (LiveLine[])[one, two])
        {
            var game = Message.Parse(await player.Hear(RelayMethod.Matched))!.Read<CreateResultMessage>()!.game;
            (player.Game, player.Player) = (game.id, game.clients.Find(client => client.userData!.user_id == player.Id)!.playerNo);
            await player.Say(new { m = RelayMethod.Ready, gameId = player.Game, playerNo = player.Player, isReady = true });
        }
        foreach (var player in (LiveLine[])[one, two]) await player.Hear(RelayMethod.Start);
    }

    /// <summary>Admits a defeat.</summary>
    public async Task Lose()
    {
        await Say(new { m = RelayMethod.GameEnd, g = Game, playerNo = Player, winnerPlayerNo = 3 - Player });
        await Hear(RelayMethod.GameEnd);
    }

    /// <summary>Enters the live battle and returns the token for its report.</summary>
    public Task<string> Open() => http.Open(new(2, "STG001_1", 0, Id, 0, Game));

    public Task<HttpResponseMessage> Report(string token, bool isVictory) =>
        http.PostAsJsonAsync("game/gameend", Reports.Seal(new PvpEndRequest(token, 2, 0, isVictory ? 2 : 0, [], 100, 0)));

    public async Task<int> Money() => (int)(await http.Get<Wallet>("game/user/wallet")).qel;
    public async Task<UserStatus> Status() => (await http.Get<UserStatusResponse>("game/user/status")).user_status!;

    /// <summary>Loses the connection to the relay.</summary>
    public void Cut() => socket.Abort();

    public void Dispose()
    {
        http.Dispose();
        socket.Dispose();
    }
}
