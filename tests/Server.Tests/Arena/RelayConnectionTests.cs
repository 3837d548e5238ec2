/*
 * Checks over real web sockets when the server keeps, refuses or ends a player's relay connection.
 * The tests sign in accounts by a letter, open sockets with the token of that sign-in, and talk to
 * the relay through LiveLine, where Say sends a message and Hear waits for one with the given
 * method. They use the inherited _server, which one test replaces with its own. In several tests a
 * dropped connection has to show as a WebSocketException, so a connection that merely stays silent
 * runs into a TimeoutException and fails them.
 */
using System.Net.WebSockets;
using Dapper;
using Dorvane.Rules.Messages;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests.Arena;

/// <summary>Relay connections of a server for several players.</summary>
public sealed class RelayConnectionTests : SharedServer
{
    /// <summary>The older ones may be dead without the server knowing.</summary>
    [Fact]
    public async Task A_new_relay_connection_replaces_the_players_oldest_one()
    {
        using var http = Connect();
        var token = await SignIn(http, 'a');
        var lines = new List<ClientWebSocket>();
        // All eight use the same token, so they count as one player's connections, and index 0 is
        // the oldest.
        for (var line = 0; line < 8; line++) lines.Add(await LiveLine.Connect(_server, token));
        // Messages that arrived before the end are read first, so it takes a loop to reach the
        // exception.
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            while (true) await lines[0].ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        });
        await lines[^1].ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        foreach (var line in lines) line.Dispose();
    }

    /// <summary>
    /// A battle outlives a lost connection, but its id alone doesn't admit anyone: the account has
    /// to match.
    /// </summary>
    [Fact]
    public async Task A_player_who_was_cut_off_takes_the_place_in_the_battle_again_and_nobody_else_can()
    {
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b');
        using var other = await LiveLine.SignIn(_server, 'c');
        await LiveLine.Meet(one, two);
        one.Cut();
        // The relay must have noticed the loss before anybody asks for the place.
        await two.Hear(RelayMethod.Disconnect);
        await other.Say(new ReturnRequest(one.Game, ""));
        Assert.True(Message.Parse(await other.Hear(RelayMethod.Return))!.IsRefusal);
        // The same token and id as before make this new connection the same player to the server.
        using var back = new LiveLine(one.Http, await LiveLine.Connect(_server, one.Http.DefaultRequestHeaders.Authorization!.Parameter!), one.Id);
        await back.Say(new ReturnRequest(one.Game, ""));
        Assert.False(Message.Parse(await back.Hear(RelayMethod.Return))!.IsRefusal);
        // The other one gives up, and the player is there to win.
        await two.Say(new LeaveRequest(two.Game, two.Player, ""));
        // A message meant for the player in the battle arrives here, so the new connection really
        // has the place.
        await back.Hear(RelayMethod.Leave);
    }

    /// <summary>
    /// Pieces without content add nothing to a message's length, so a limit on bytes alone wouldn't
    /// notice them.
    /// </summary>
    [Fact]
    public async Task Empty_message_fragments_count_toward_the_limit()
    {
        using var http = await Enter('a');
        var socket = await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!);
        using var talker = new LiveLine(http, socket, 0);
        using var other = await LiveLine.SignIn(_server, 'b', from: "10.0.0.1");
        // None of them ends the message, so they and the ping that follows form a single message
        // whose text is just the ping.
        for (var piece = 0; piece < 5000; piece++) await socket.SendAsync(Array.Empty<byte>(), WebSocketMessageType.Text, endOfMessage: false, default);
        await talker.Say(new { m = RelayMethod.Ping });
        // Not awaited yet, because the test compares the order of two answers instead of measuring
        // time.
        var answer = talker.Hear(RelayMethod.Pong);
        // A player elsewhere asks later and is answered sooner.
        await other.Say(new { m = RelayMethod.Ping });
        await other.Hear(RelayMethod.Pong);
        Assert.False(answer.IsCompleted);
    }

    /// <summary>Otherwise a player at the same address as the opponent could win that way. Each neighbour has a single connection.</summary>
    [Fact]
    public async Task Connections_from_the_same_address_dont_interrupt_a_live_battle()
    {
        await Restart();
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b');
        await LiveLine.Meet(one, two);
        List<ClientWebSocket> crowd = [];
        // Fourteen accounts with one connection each, so no limit per player is reached, only what
        // counts per address.
        foreach (var neighbour in "cdefghijklmnop")
            using (var http = await Enter(neighbour)) crowd.Add(await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!));
        // Both have to be checked, as either one's connection could have been given up for the
        // crowd.
        foreach (var player in (LiveLine[])[one, two])
        {
            await player.Say(new { m = RelayMethod.Ping });
            await player.Hear(RelayMethod.Pong);
        }
        foreach (var line in crowd) line.Dispose();
    }

    /// <summary>Hundreds of such connections would fill the server's memory.</summary>
    [Fact]
    public async Task Endless_messages_close_their_connection()
    {
        using var http = await Enter('a');
        using var socket = await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!);
        // Together 70,000 bytes of a message that never ends, so the server can't wait for its end
        // before it checks the length.
        for (var piece = 0; piece < 10; piece++) await socket.SendAsync(new byte[7000], WebSocketMessageType.Text, endOfMessage: false, default);
        while (socket.State == WebSocketState.Open) await socket.ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
    }

    /// <summary>What it hasn't read would fill the server's memory.</summary>
    [Fact]
    public async Task A_relay_client_that_reads_nothing_is_disconnected()
    {
        using var http = await Enter('a');
        using var socket = await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!);
        using var deaf = new LiveLine(http, socket, 0);
        var text = new string('x', 25_000);
        // Far more than the system keeps.
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            // Up to 100 million characters, while nothing here ever reads. Sending has to fail on
            // the way; if all 4000 messages get through, the test fails.
            for (var times = 0; times < 4000; times++) await deaf.Say(new { m = RelayMethod.RoundStart, text });
        });
    }

    [Fact]
    public async Task A_players_host_name_isnt_sent_to_the_opponent()
    {
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b', host: "attacker.example");
        foreach (var player in (LiveLine[])[one, two]) await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = 1 });
        // Searches the whole text of the message, so the name is found in whichever field it might
        // appear.
        Assert.DoesNotContain("attacker", await one.Hear(RelayMethod.Matched));
    }

    /// <summary>Otherwise the battle would say " is out of time".</summary>
    [Fact]
    public async Task Opponents_without_a_name_are_called_like_their_account()
    {
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b');
        foreach (var player in (LiveLine[])[one, two]) await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = 1 });
        var game = Message.Parse(await one.Hear(RelayMethod.Matched))!.Read<CreateResultMessage>()!.game;
        // Looked up by id, because the order of the clients in the message isn't known here. A
        // player with id 2 would be called "player2".
        Assert.Equal($"player{two.Id}", game.clients.Find(client => client.userData!.user_id == two.Id)!.userData!.Name);
    }

    /// <summary>The relay loads the teams of those who come and go, which takes long for players with many items.</summary>
    [Fact]
    public async Task Searching_players_stay_connected_while_others_come_and_go()
    {
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        // They must sign in before the insert below, which gives 10,001 items (0 to 10,000) to
        // each user who is in the table by then.
        var restless = await Task.WhenAll("abcdefgh".Select(key => LiveLine.SignIn(_server, key)));
        // Without pooling, the file is really closed at the end of the block instead of staying
        // open beside the server.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False"))
            file.Execute("WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 10000) INSERT INTO item (user_id, item_id) SELECT user_id, 20005 FROM n, user");
        var players = await Task.WhenAll("uvwxyz".Select(key => LiveLine.SignIn(_server, key)));
        var end = DateTime.UtcNow.AddSeconds(2);
        // ToList starts the tasks at once. Without it they would only begin when they are awaited
        // below, after the two seconds are over.
        var leaving = restless.Select(player => Task.Run(async () =>
        {
            while (DateTime.UtcNow < end)
            {
                using var line = await LiveLine.Connect(_server, player.Http.DefaultRequestHeaders.Authorization!.Parameter!);
                await new LiveLine(player.Http, line, player.Id).Say(new { m = RelayMethod.QuickMatch, version = 10_000 });
                // Up to 19 milliseconds, so that connections break off at different moments of the
                // relay's work.
                await Task.Delay(Random.Shared.Next(20));
                line.Abort();
            }
        })).ToList();
        await Task.WhenAll(players.Select(player => Task.Run(async () =>
        {
            while (DateTime.UtcNow < end)
            {
                // Each search needs its answer before the next one, so a connection lost meanwhile
                // can't go unnoticed.
                await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000 });
                await player.Hear(RelayMethod.QuickMatch);
            }
        })));
        // Passes on failures of these tasks and makes sure that they have ended before their
        // players are disposed.
        await Task.WhenAll(leaving);
        foreach (var player in (LiveLine[])[.. restless, .. players]) player.Dispose();
    }

    /// <summary>
    /// A sign-out concerns one token, not the account, so the player's other device stays
    /// connected.
    /// </summary>
    [Fact]
    public async Task Signing_out_closes_the_devices_relay_connection()
    {
        using var http = Connect();
        // Two sign-ins of the same account give two tokens, one for each device.
        var (one, two) = (await SignIn(http, 'a'), await SignIn(http, 'a'));
        using ClientWebSocket left = await LiveLine.Connect(_server, one), stays = await LiveLine.Connect(_server, two);
        http.DefaultRequestHeaders.Authorization = new("Bearer", one);
        await http.PostAsync("authen/end", null);
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            while (true) await left.ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        });
        await new LiveLine(http, stays, 0).Say(new { m = RelayMethod.Ping });
        await new LiveLine(http, stays, 0).Hear(RelayMethod.Pong);
    }

    /// <summary>
    /// The token can still be valid when the connection is requested and be gone when it is ready.
    /// </summary>
    [Fact]
    public async Task A_relay_connection_opened_during_sign_out_is_closed()
    {
        using var http = Connect();
        // Which of the two requests is first varies, so many attempts are needed to meet the
        // critical order.
        for (var attempt = 0; attempt < 50; attempt++)
        {
            var token = await SignIn(http, 'a');
            // The token belongs to this request only, so the client doesn't carry it into the next
            // attempt's sign-in.
            using var end = new HttpRequestMessage(HttpMethod.Post, "authen/end") { Headers = { Authorization = new("Bearer", token) } };
            // Not awaited, so that opening and signing out overlap.
            var opening = LiveLine.Connect(_server, token);
            await http.SendAsync(end);
            await Assert.ThrowsAsync<WebSocketException>(async () =>
            {
                // Awaited in here because a refused connection is as good as one that is closed
                // after opening.
                using var line = await opening;
                // Shorter than the minute of silence that would end the connection anyway.
                while (true) await line.ReceiveAsync(new byte[1000], default).WaitAsync(TimeSpan.FromSeconds(30));
            });
        }
    }
}
