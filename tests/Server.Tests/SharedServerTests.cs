/*
 * Starts a real GameServer on a temporary folder for a test and drives it over HTTP, raw TCP and
 * websockets, to check that one greedy or broken client is held back while others are still
 * served. Restart swaps the server for one with more connections or a settable clock but keeps the
 * folder, so clients have to be made after it. SignIn and Enter give sessions, while Say, Announce
 * and Begin send requests that are incomplete or whose answers stay unread. Several tests also
 * edit the database or settings in the folder directly, to reach states that requests alone
 * wouldn't give.
 */
using System.Net;
using System.Net.Http.Json;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Dapper;
using Dorvane.Benchmarks;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests;

/// <summary>A server for several players, one of whom tries to keep the others out.</summary>
public sealed class SharedServerTests : IAsyncLifetime
{
    /// <summary>
    /// Small, so that a few dozen sockets fill the server. Tests use it as a loop bound, so with 20
    /// places they open 21 or 40 connections.
    /// </summary>
    const int MostConnections = 20;
    /// <summary>
    /// An upper bound for waiting, not an expected duration. A server that hangs turns into a
    /// failed test instead of a run that never ends.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    /// <summary>
    /// Outlives a Restart, so accounts and access tokens made before it still work afterwards. Only
    /// DisposeAsync deletes it.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    /// <summary>
    /// Holds the raw connections that Say opens. Without a reference, the garbage collector could
    /// finalize a socket and close a connection that a test needs open.
    /// </summary>
    readonly List<TcpClient> _slow = [];
    /// <summary>
    /// Restart replaces this. A client made by Connect keeps the address of the server that ran at
    /// that moment.
    /// </summary>
    GameServer _server = null!;

    /// <summary>
    /// xUnit makes a new instance for each test case and awaits this first, so test cases share
    /// neither folder nor server.
    /// </summary>
    public Task InitializeAsync() => Start(MostConnections);

    /// <summary>
    /// Without a time, the server runs on the system clock. Tests that depend on elapsed time pass
    /// a SetClock and move it themselves.
    /// </summary>
    async Task Start(int mostConnections, TimeProvider? time = null) => _server = await GameServer.StartAsync(
        new ServerOptions { DataFolder = _folder, IsShared = true, MostConnections = mostConnections, Time = time ?? TimeProvider.System });

    /// <summary>Restarts the server, by default with as many connections as a public one.</summary>
    async Task Restart(int mostConnections = 5000, TimeProvider? time = null)
    {
        // The old server has to be gone before the next one starts, because both work on the same
        // folder.
        await _server.DisposeAsync();
        await Start(mostConnections, time);
    }

    public async Task DisposeAsync()
    {
        // The order matters: first the clients' ends of unfinished connections, then the server,
        // and the folder last, since files that are still open can't be deleted on every system.
        foreach (var line in _slow) line.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// The base address ends in "api/", so "game/user" leads to /api/game/user, while a path with a
    /// leading slash, such as "/servertime", starts at the root of the server.
    /// </summary>
    HttpClient Connect() => new() { BaseAddress = new Uri(_server.Address, "api/"), Timeout = Patience };

    /// <summary>
    /// The key, repeated 40 times, identifies the player. The same letter therefore gives another
    /// session of the same player, and another letter gives another player.
    /// </summary>
    static async Task<string> SignIn(HttpClient http, char key) =>
        (await http.Ask<LoginResponse>("authen", new TokenLoginRequest("", "", new string(key, 40)))).access_token;

    async Task<HttpClient> Enter(char key)
    {
        // The token stays in the client's default headers, where tests read it back as
        // Authorization.Parameter for raw requests and websockets.
        var http = Connect();
        http.DefaultRequestHeaders.Authorization = new("Bearer", await SignIn(http, key));
        return http;
    }

    /// <summary>Opens a connection and sends a text without reading the answer.</summary>
    async Task<NetworkStream> Say(string text)
    {
        // A small receive buffer fills quickly when nobody reads, so that the server soon notices
        // that it can't send any more.
        var line = new TcpClient { ReceiveBufferSize = 1024 };
        // Listed before connecting, so that it is disposed of even if the connection fails.
        _slow.Add(line);
        await line.ConnectAsync(IPAddress.Loopback, _server.Address.Port);
        // Returns once the system has taken the bytes, which doesn't mean that the server has seen
        // them. Tests that need this read some bytes of the answer or wait a little.
        await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(text));
        return line.GetStream();
    }

    /// <summary>Begins a request and returns when the server wants to read its body.</summary>
    async Task<NetworkStream> Begin(string address, int length, string token = "")
    {
        var (line, status) = await Announce(address, length, token);
        // Status 100 means that the server has accepted the head and is now waiting for the body.
        // The caller can keep it waiting for as long as it holds back the announced bytes.
        Assert.Equal(100, status);
        return line;
    }

    /// <summary>Sends only a request's head, with its length, and returns the server's status.</summary>
    async Task<(NetworkStream Line, int Status)> Announce(string address, int length, string token)
    {
        // An empty token leaves the header out entirely, as for a client that isn't signed in.
        var authorization = token.Length > 0 ? $"Authorization: Bearer {token}\r\n" : "";
        // "Expect: 100-continue" makes the server answer before any of the body is sent: with 100
        // if it wants the body, or with a final status if it refuses the request because of its
        // head alone.
        var line = await Say(
            $"POST /api/{address} HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: {length}\r\n{authorization}Expect: 100-continue\r\n\r\n");
        // Twelve bytes are just enough for the status: "HTTP/1.1 " has nine and the number three.
        // The rest of the answer stays unread.
        var answer = new byte[12];
        await line.ReadExactlyAsync(answer).AsTask().WaitAsync(Patience);
        return (line, int.Parse(answer.AsSpan("HTTP/1.1 ".Length)));
    }

    /// <summary>Reading them would take the server longer than refusing them.</summary>
    [Fact]
    public async Task Bodies_of_requests_that_will_be_refused_arent_read()
    {
        using var http = await Enter('a');
        var (token, id) = (http.DefaultRequestHeaders.Authorization!.Parameter!, (await http.Get<UserInfo>("game/user")).userId);
        // Three requests to the same address differ only in token and length: without a token even
        // 5,000 bytes are refused, and with one 5,000 are wanted but 50,000 are not.
        Assert.Equal(401, (await Announce("quest/events/earnalliance", 5000, "")).Status);
        Assert.Equal(413, (await Announce("quest/events/earnalliance", 50_000, token)).Status);
        Assert.Equal(100, (await Announce("quest/events/earnalliance", 5000, token)).Status);
        // The limit depends on the address: the same 50,000 bytes that were too long above are
        // accepted for the player's own data.
        Assert.Equal(100, (await Announce($"game/user/{id}", 50_000, token)).Status);
    }

    /// <summary>The body is chunked, so its length is only known at its end.</summary>
    [Theory]
    [InlineData("/nowhere", "", "404")]
    [InlineData("/api/item-shop/purchase", "", "401")]
    [InlineData("/api/item-shop/purchase", "a", "413")]
    public async Task Unwanted_long_bodies_arent_read_to_the_end(string address, string player, string status)
    {
        using var http = Connect();
        // Without a player, the header is still sent but holds no token, which leads to 401.
        var token = player.Length > 0 ? await SignIn(http, player[0]) : "";
        // FA is 250 in hexadecimal, the length of each chunk. 200 chunks make a body of 50,000
        // bytes, which is over the limit for signed-in players too.
        var pieces = string.Concat(Enumerable.Repeat($"FA\r\n{new string(' ', 250)}\r\n", 200));
        // A second request follows the body on the same connection. A server that read the body to
        // its end would go on to answer this one as well, and a second status would show it.
        var line = await Say($"POST {address} HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nAuthorization: Bearer {token}\r\nTransfer-Encoding: chunked\r\n\r\n{pieces}0\r\n\r\nGET /probe HTTP/1.1\r\nHost: a\r\n\r\n");
        var answer = new StringBuilder();
        // The loop below collects the answer until the server closes the connection. A closed
        // connection shows up either as a read of zero bytes or as an IOException, and both are
        // fine here.
        var part = new byte[1000];
        try
        {
            while (await line.ReadAsync(part).AsTask().WaitAsync(Patience) is > 0 and var length) answer.Append(Encoding.ASCII.GetString(part, 0, length));
        }
        catch (IOException)
        {
            // Expected: the server closes the connection, because the body wasn't read.
        }
        // Nothing after the request is answered.
        Assert.Equal([status], answer.ToString().Split("HTTP/1.1 ").Skip(1).Select(static reply => reply[..3]));
    }

    [Fact]
    public async Task Silent_connections_make_room_for_others()
    {
        // The loop runs up to and including MostConnections, so it opens 21 connections for 20
        // places. None of them sends anything, so a pending read can only end when the server
        // closes its connection.
        List<Task> lines = [];
        for (var line = 0; line <= MostConnections; line++) lines.Add((await Say("")).ReadExactlyAsync(new byte[1]).AsTask());
        // One connection has lost its place to the last one. It can be any, because silent ones aren't accepted in order.
        var lost = await Task.WhenAny(lines).WaitAsync(Patience);
        // A connection that was closed in order gives an EndOfStreamException, and a reset one a
        // plain IOException. The first derives from the second, so any subtype has to be accepted.
        await Assert.ThrowsAnyAsync<IOException>(() => lost);
        // The silent connections are still held open, so this client needs yet another place to be
        // freed.
        using var http = Connect();
        Assert.NotEmpty(await SignIn(http, 'a'));
    }

    /// <summary>The requests come from several addresses, as named by a proxy, and never end.</summary>
    [Fact]
    public async Task A_new_connection_finds_room_among_unfinished_requests()
    {
        // 40 connections for 20 places, spread over five addresses with eight connections each.
        // They announce 1,000 bytes and send none.
        for (var line = 0; line < 2 * MostConnections; line++)
        {
            await Say($"POST /api/authen HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: 1000\r\nX-Forwarded-For: 10.0.0.{line % 5}\r\n\r\n");
            // Gives the server time to take in one connection before the next arrives, so that
            // they don't all come as a single burst.
            await Task.Delay(50);
        }
        using var http = Connect();
        Assert.NotEmpty(await SignIn(http, 'a'));
    }

    /// <summary>Many people can share an address, as in a school. One of them begins requests and ends none.</summary>
    [Fact]
    public async Task Unfinished_requests_dont_block_others_at_the_same_address()
    {
        // With 1,200 places, the 1,000 unfinished requests don't use up the connections. What the
        // test measures is how requests from a single address affect each other.
        await Restart(1200);
        for (var line = 0; line < 1000; line++)
            await Say("POST /api/authen HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: 1000\r\nX-Forwarded-For: 10.0.0.1\r\n\r\n");
        using var http = Connect();
        http.DefaultRequestHeaders.Add("X-Forwarded-For", "10.0.0.1");
        // The leading slash leads past /api/ to the root. The client names the same address as the
        // unfinished requests, so any limit that they had used up would hit it.
        for (var request = 0; request < 10; request++) Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("/servertime")).StatusCode);
    }

    /// <summary>A request whose connection was closed can still be in the server, here in the queue of writers.</summary>
    [Fact]
    public async Task Closed_connections_with_running_requests_dont_block_new_ones()
    {
        // Without pooling, disposing really closes the file. A pooled connection would keep it
        // open while DisposeAsync deletes the folder.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False"))
        {
            file.Open();
            // BeginTransaction takes SQLite's write lock at once, so requests that have to write
            // wait until this block ends. Nothing is written here, and disposing rolls back.
            using var writing = file.BeginTransaction();
            for (var line = 0; line < 2 * MostConnections; line++)
            {
                // A new key for each request means a new account, which has to be written and so
                // gets stuck behind the lock. The body is pure ASCII, so its number of letters is
                // also its Content-Length.
                var body = GameJson.Write(new TokenLoginRequest("", "", $"{Guid.NewGuid()}"));
                await Say($"POST /api/authen HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: {body.Length}\r\nX-Forwarded-For: 10.0.0.{line % 5}\r\n\r\n{body}");
                await Task.Delay(50);
            }
            using var http = Connect();
            // Has to be asked while the transaction is still open, because afterwards the waiting
            // requests would finish and leave their places anyway.
            Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("/servertime")).StatusCode);
        }
    }

    [Fact]
    public async Task Unfinished_requests_dont_delay_a_restart()
    {
        // The first request is complete and the second breaks off within its Host header, so the
        // server is left waiting for the rest of a head.
        var line = await Say("GET /probe HTTP/1.1\r\nHost: a\r\n\r\nGET /probe HTTP/1.1\r\nHost");
        // The beginning of the first answer proves that the server is already working on this
        // connection when it is told to stop.
        await line.ReadExactlyAsync(new byte[10]);
        await _server.DisposeAsync().AsTask().WaitAsync(TimeSpan.FromSeconds(20));
        // The field has to hold a running server again, because DisposeAsync disposes of it after
        // the test.
        await InitializeAsync();
    }

    [Fact]
    public async Task A_slow_sign_in_doesnt_delay_others_at_the_same_address()
    {
        // The server now waits for 15,000 bytes. At 500 bytes every half second they last for 30
        // rounds, about 15 seconds, in which the fast sign-in has to finish.
        var slow = await Begin("authen", 15_000);
        using var http = Connect();
        var fast = SignIn(http, 'a');
        // Just fast enough not to be disconnected.
        while (!fast.IsCompleted)
        {
            await slow.WriteAsync(Encoding.ASCII.GetBytes(new string(' ', 500)));
            // Ends early when the sign-in is done, so the test takes no longer than it needs.
            await Task.WhenAny(fast, Task.Delay(500));
        }
        Assert.NotEmpty(await fast);
    }

    [Fact]
    public async Task Unread_pictures_dont_delay_other_pictures()
    {
        using var http = await Enter('a');
        var fighters = (await http.Get<MatchListResponse>("pvp/find-match-list")).opponent_list.SelectMany(opponent => opponent.fighters).ToList();
        // 200 requests for the same picture go out at once on one connection. Their answers are
        // far more than the small receive buffer holds, so the server gets stuck sending them.
        var unread = await Say(string.Concat(Enumerable.Repeat($"GET {new Uri(fighters[0].fighter_sheet_url!).AbsolutePath} HTTP/1.1\r\nHost: a\r\n\r\n", 200)));
        // The first bytes show that sending has begun. From here on, nobody reads this connection
        // any more.
        await unread.ReadExactlyAsync(new byte[10]).AsTask().WaitAsync(Patience);
        // After the last picture, everything that fits into the network buffers has been sent.
        foreach (var fighter in fighters) Assert.True((await http.GetAsync(fighter.image)).IsSuccessStatusCode);
    }

    /// <summary>All players share the server's internet connection.</summary>
    [Fact]
    public async Task Constant_downloads_of_pictures_are_slowed_down()
    {
        // The client opens a connection for each simultaneous request, so 1,000 downloads need
        // more than the usual 20 places.
        await Restart();
        using var greedy = Connect();
        // The other client names no address, so the server can tell the two apart although both
        // run on this machine.
        greedy.DefaultRequestHeaders.Add("X-Forwarded-For", "10.0.0.1");
        var sheet = (await greedy.Get<FightersResponse>("/temp-api/getmercenary.json")).fighters[0].fighter_sheet_url;
        // Deliberately not awaited: these downloads have to be still running while the other
        // client fetches its pictures.
        var all = Fetch(greedy, 1000);
        using var other = Connect();
        await Fetch(other, 20);
        // Compares the order and not the time, so it works on slow machines too: 20 pictures have
        // arrived before the 1,000 that were asked for earlier.
        Assert.False(all.IsCompleted);
        greedy.CancelPendingRequests();
        // Cancelled downloads end with an exception. Awaiting them makes sure that none is left
        // running when the client is disposed of.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => all);

        Task Fetch(HttpClient http, int pictures) => Task.WhenAll(Enumerable.Range(0, pictures).Select(_ => http.GetByteArrayAsync(sheet)));
    }

    /// <summary>They would fill the memory. Clients that read go on as usual, also at the same address.</summary>
    [Theory]
    [InlineData(6, 1, 18_000_000)]
    // Each from an address of its own: all addresses together can have ten times as much as one.
    [InlineData(60, 60, 18_000_000)]
    // Short enough for the system's network buffers, which would then have no room for other answers.
    [InlineData(100, 1, 1_200_000)]
    public async Task Connections_with_long_unread_answers_are_closed(int answers, int addresses, int length)
    {
        // Up to 100 unread connections are open at once, so the places must not be what closes
        // them.
        await Restart();
        using var http = await Enter('a');
        var tokens = new List<string>();
        // The requests come from different players, because those of a single player would wait
        // for each other instead of being answered together.
        for (var player = 0; player < answers; player++) tokens.Add(await SignIn(http, (char)('A' + player)));
        // hex writes two digits per byte, so zeroblob(9,000,000) becomes a text of 18,000,000
        // letters. The statement has no condition, so the reading client's own answer becomes just
        // as long.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False")) file.Execute($"UPDATE user SET profile_image = hex(zeroblob({length / 2}))");
        var lines = new List<NetworkStream>();
        foreach (var (number, token) in tokens.Index())
        {
            // With one address the remainder is always 0, so all requests share 10.0.0.0. With 60
            // addresses and 60 answers, each has its own.
            lines.Add(await Say($"GET /api/game/user HTTP/1.1\r\nHost: a\r\nAuthorization: Bearer {token}\r\nX-Forwarded-For: 10.0.0.{number % addresses}\r\n\r\n"));
            // Waits until this answer has begun, so that all of them are under way before the
            // reading client asks for its own.
            await lines[^1].ReadExactlyAsync(new byte[10]);
        }
        Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("game/user")).StatusCode);
        // Writing fails on the connections that the server has closed.
        for (var tries = 0; tries < 100 && lines.TrueForAll(CanWrite); tries++) await Task.Delay(100);
        // At least one connection has to be closed, but at most a fifth: 4 to 5 of 6 stay, 48 to
        // 59 of 60, and 80 to 99 of 100. Closing them all would also free the memory, but would
        // hit more clients than needed.
        Assert.InRange(lines.Count(CanWrite), answers * 4 / 5, answers - 1);

        // Asking changes the connection, since each call sends a byte. The first write after the
        // server has closed can still succeed, and only its reset makes later ones fail, which is
        // why the caller tries repeatedly.
        static bool CanWrite(NetworkStream line)
        {
            try
            {
                // The first letter of another request, for which the server waits.
                line.WriteByte((byte)'G');
                // Only means that the system has taken the byte, not that the server has received
                // it.
                return true;
            }
            catch (IOException)
            {
                return false;
            }
        }
    }

    /// <summary>The answer repeats the name in the address of every picture.</summary>
    [Theory]
    [InlineData(253, "200")]
    [InlineData(1000, "400")]
    // Refused by Kestrel itself.
    [InlineData(20_000, "431")]
    public async Task Overlong_host_names_are_refused(int letters, string status)
    {
        var line = await Say($"GET /temp-api/getmercenary.json HTTP/1.1\r\nHost: {new string('a', letters)}\r\n\r\n");
        // The text only serves for its length. Any status has three digits, so the refusals fit as
        // well.
        var answer = new byte["HTTP/1.1 200".Length];
        await line.ReadExactlyAsync(answer);
        Assert.Equal("HTTP/1.1 " + status, Encoding.ASCII.GetString(answer));
    }

    /// <summary>Serializing a long answer takes a processor too. It has to happen within the player's turn, so before the first part is sent.</summary>
    [Fact]
    public async Task A_long_answer_is_complete_before_it_is_sent()
    {
        using var http = await Enter('a');
        // Returns as soon as the headers are there. With the default option the client would
        // buffer the body and work out the length itself, and the test would pass whatever the
        // server did.
        using var reply = await http.GetAsync("pvp/leaderboard", HttpCompletionOption.ResponseHeadersRead);
        // An answer that is sent in parts while it is being written has no Content-Length. It
        // would count as 0 here and fail.
        Assert.InRange(reply.Content.Headers.ContentLength ?? 0, 100_000, int.MaxValue);
    }

    /// <summary>Requests that are sent before the last one is answered. Otherwise they could fill the server's memory.</summary>
    [Fact]
    public async Task Pipelined_requests_dont_fill_the_servers_memory()
    {
        await Restart();
        // One request has 37 bytes, so the text has 1,850,000, and 200 connections offer 370 MB.
        // The array is made before the first measurement and shared by all connections, so it
        // doesn't count.
        var text = Encoding.ASCII.GetBytes(string.Concat(Enumerable.Repeat("GET /servertime HTTP/1.1\r\nHost: a\r\n\r\n", 50_000)));
        var before = GC.GetTotalMemory(forceFullCollection: true);
        // The writes aren't awaited, because they get stuck once the server stops reading and the
        // network buffers are full.
        for (var line = 0; line < 200; line++) _ = (await Say("")).WriteAsync(text).AsTask();
        // Time for the server to read as much as it is willing to. Measuring at once would show
        // little even without a limit.
        await Task.Delay(2000);
        // Server and test share a process, so this covers the server's memory as well. The growth
        // has to stay below 100 MB of the 370 MB offered, and a decrease is fine.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - before, long.MinValue, 100_000_000);
    }

    /// <summary>From whatever device, and however the token is written.</summary>
    [Fact]
    public async Task All_sessions_of_a_player_share_one_place_in_the_queue()
    {
        using var http = Connect();
        var (one, two) = (await SignIn(http, 'a'), await SignIn(http, 'a'));
        // Takes the player's turn and keeps it: the server waits for 15 bytes, which are only sent
        // further below.
        var slow = await Begin("quest/claim-rewards", 15, one);
        var waiting = new List<Task<HttpResponseMessage>>();
        foreach (var authorization in (string[])["bearer " + one, "BEARER " + two])
        {
            var request = new HttpRequestMessage(HttpMethod.Post, "pvp/find-match") { Content = JsonContent.Create(new FindMatchRequest()) };
            // Added without validation, so that the unusual spellings of the scheme reach the
            // server unchanged. Each request uses the token of another session.
            request.Headers.TryAddWithoutValidation("Authorization", authorization);
            waiting.Add(http.SendAsync(request));
        }
        // Another player comes later and gets an answer sooner.
        using (var other = await Enter('b')) await other.PostAsJsonAsync("pvp/find-match", new FindMatchRequest());
        // Both sessions have to wait for the one unfinished request. If they were queued by token
        // or by the exact header, at least one would be answered by now.
        Assert.DoesNotContain(waiting, reply => reply.IsCompleted);
        // Exactly the 15 bytes that were announced. They complete the first request and so let the
        // waiting ones go on.
        await slow.WriteAsync("""{"quest_id": 1}"""u8.ToArray());
        await Task.WhenAll(waiting).WaitAsync(Patience);
    }

    /// <summary>The older ones may be dead without the server knowing.</summary>
    [Fact]
    public async Task A_new_relay_connection_replaces_the_players_oldest_one()
    {
        using var http = Connect();
        var token = await SignIn(http, 'a');
        var lines = new List<ClientWebSocket>();
        // Only the oldest and the newest connection are checked, so the test doesn't fix how many
        // a player may have, except that it is fewer than eight.
        for (var line = 0; line < 8; line++) lines.Add(await LiveLine.Connect(_server, token));
        // Messages that arrived earlier are read first. When the connection is gone, reading
        // throws. If it stays open, the timeout is an exception of another type and fails the
        // test.
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            while (true) await lines[0].ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        });
        // The newest connection still delivers a message, although the client has asked for
        // nothing.
        await lines[^1].ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        foreach (var line in lines) line.Dispose();
    }

    /// <summary>A whole school signs in, while somebody at its address sends requests with invented tokens.</summary>
    [Fact]
    public async Task Invalid_tokens_dont_block_sign_ins_from_the_same_address()
    {
        await Restart();
        using var http = Connect();
        // ToList starts all 300 requests now. Without it they would only be sent by WhenAll at the
        // end, after the sign-ins they are meant to disturb.
        var requests = Enumerable.Range(0, 300).Select(key =>
        {
            var request = new HttpRequestMessage(HttpMethod.Get, "game/user");
            request.Headers.Authorization = new("Bearer", "made up " + key);
            return http.SendAsync(request);
        }).ToList();
        // 150 new accounts at one address. This has to stay below the limit on new accounts, which
        // another test here expects to be at least 300.
        for (var pupil = 0; pupil < 150; pupil++)
            Assert.NotEmpty((await http.Ask<LoginResponse>("authen", new TokenLoginRequest("pupil" + pupil, new string('a', 64), ""))).access_token);
        // The invented tokens have to be refused as unauthorized, not as too many requests.
        Assert.All(await Task.WhenAll(requests), reply => Assert.Equal(HttpStatusCode.Unauthorized, reply.StatusCode));
    }

    /// <summary>Accounts with a picture each would fill the disk. A school can still sign up.</summary>
    [Fact]
    public async Task The_number_of_new_accounts_per_address_is_limited()
    {
        using var http = Connect();
        // Counts accounts until the first refusal. The check within the loop ends the test after
        // 1,000 if the server never refuses.
        var made = 0;
        while (await Make()) Assert.InRange(++made, 0, 1000);
        Assert.InRange(made, 300, 1000);
        // Tries again every half second for eight seconds, about 16 times. The allowance may grow
        // back, but only so slowly that at most one more account is made.
        var (more, start) = (0, Environment.TickCount64);
        for (; Environment.TickCount64 - start < 8000; await Task.Delay(500))
            if (await Make()) more++;
        Assert.InRange(more, 0, 1);
        // A neighbour can still sign up after some computing work, which is only valid for this key.
        var key = $"{Guid.NewGuid()}";
        // The work is done for this one key, two steps above the least effort that Effort names.
        var effort = Effort.Find(key, Effort.Least + 2);
        // Make invents another key here, so the effort doesn't fit it and the sign-up stays
        // refused. With its own key, the same effort is accepted.
        Assert.False(await Make(effort: effort));
        Assert.True(await Make(key, effort));

        // Without a key, each call uses a new one and so asks for another account rather than
        // signing in to an existing one.
        async Task<bool> Make(string? key = null, string? effort = null) =>
            (await http.PostAsJsonAsync("authen", new TokenLoginRequest("", "", key ?? $"{Guid.NewGuid()}", effort: effort))).IsSuccessStatusCode;
    }

    [Fact]
    public async Task Sign_ins_from_many_addresses_at_once_all_succeed()
    {
        await Restart();
        using var http = Connect();
        var replies = await Task.WhenAll(Enumerable.Range(1, 150).Select(network =>
        {
            var request = new HttpRequestMessage(HttpMethod.Post, "authen")
            {
                Content = JsonContent.Create(new TokenLoginRequest("somebody" + network, new string('a', 64))),
            };
            // The number is written in hexadecimal: network 150 becomes 2001:db8:96::1. All
            // addresses lie in different networks, so no limit per address or network adds them
            // up.
            request.Headers.Add("X-Forwarded-For", $"2001:db8:{network:x}::1");
            return http.SendAsync(request);
        }));
        Assert.All(replies, reply => Assert.Equal(HttpStatusCode.OK, reply.StatusCode));
    }

    /// <summary>Reading it with all pictures and teams for each request would hold up other players.</summary>
    [Fact]
    public async Task The_arena_board_is_cached_for_a_second()
    {
        // Time stands still except when the test calls Pass, so the end of the cached second
        // doesn't depend on the machine's speed.
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var id = (await http.Get<UserInfo>("game/user")).userId;
        // FightOut only returns the report. It is sent further below, so that the board can be
        // read before and after it.
        var victory = (await http.FightOut(new(2, "PVP", 0, 0, 0, ""))).Report;
        // Without this, the victory would be refused as too quick.
        clock.Pass(600);
        // This also fills the cache with a board that lacks the player. The next look happens at
        // the same moment and has to show the same board despite the victory.
        Assert.False(await IsOnBoard());
        await http.PostAsJsonAsync("game/gameend", victory);
        Assert.False(await IsOnBoard());
        // Now the cached board is too old and is read again, this time with the player.
        clock.Pass(1);
        Assert.True(await IsOnBoard());

        // Asked under another host name each time, which the addresses of the pictures have to repeat.
        async Task<bool> IsOnBoard()
        {
            var host = $"{Guid.NewGuid():N}.example";
            // The host changes with each call while the scores may come from the cache, so the
            // addresses of the pictures can't be stored along with them.
            var reply = await http.SendAsync(new(HttpMethod.Get, "pvp/leaderboard") { Headers = { Host = host } });
            var scores = (await reply.Read<PVPLeaderboardResponse>()).scores;
            Assert.All(scores.SelectMany(score => score.teams), fighter => Assert.StartsWith($"http://{host}/", fighter.image));
            return scores.Exists(score => score.user == id);
        }
    }

    /// <summary>They come while the first request is still reading the board.</summary>
    [Fact]
    public async Task Simultaneous_searches_right_after_a_start_all_find_an_opponent()
    {
        await Restart();
        var tokens = new List<string>();
        foreach (var player in "abcdefghijklmnopqrst")
            using (var http = Connect()) tokens.Add(await SignIn(http, player));
        // The second start leaves the new server without a board in memory, while the players and
        // their tokens are still in the folder. The searches are then its first requests.
        await Restart();
        var replies = await Task.WhenAll(tokens.Select(async token =>
        {
            using var http = Connect();
            http.DefaultRequestHeaders.Authorization = new("Bearer", token);
            return (await http.PostAsJsonAsync("pvp/find-match", new FindMatchRequest())).StatusCode;
        }));
        Assert.All(replies, static status => Assert.Equal(HttpStatusCode.OK, status));
    }

    /// <summary>The name would be repeated for each picture.</summary>
    [Theory]
    [InlineData("Host")]
    [InlineData("X-Forwarded-Proto")]
    public async Task The_leaderboard_refuses_overlong_host_and_protocol_names(string header)
    {
        using var http = await Enter('a');
        // Set after signing in, so that only the request for the leaderboard carries the long
        // name.
        http.DefaultRequestHeaders.TryAddWithoutValidation(header, new string('a', 1000));
        Assert.Equal(HttpStatusCode.BadRequest, (await http.GetAsync("pvp/leaderboard")).StatusCode);
    }

    [Fact]
    public async Task Guessing_passwords_is_limited()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = Connect();
        var token = (await http.Ask<LoginResponse>("authen", new TokenLoginRequest("somebody", new string('a', 64)))).access_token;
        // All 50 guesses are sent at once, so a limit that was only counted after checking a
        // password would let too many through.
        var guesses = await Task.WhenAll(Enumerable.Range(0, 50).Select(_ => Try('b', "10.0.0.2")));
        // Exactly 20 guesses are checked and found wrong. The clock stands still, so none of the
        // allowance grows back in between.
        Assert.Equal(20, guesses.Count(static status => status == HttpStatusCode.Forbidden));
        // The right password is refused too, or guessing could go on.
        Assert.Equal(HttpStatusCode.TooManyRequests, await Try('a', "10.0.0.2"));
        // A device with a token of the account still gets in, however often neighbours have tried.
        Assert.Equal(HttpStatusCode.OK, await Try('a', "10.0.0.2", token));
        // The limit belongs to the address that guessed. The same account can still be entered
        // from another one.
        Assert.Equal(HttpStatusCode.OK, await Try('a', "10.0.0.1"));
        // After five minutes the address may try again.
        clock.Pass(300);
        Assert.Equal(HttpStatusCode.OK, await Try('a', "10.0.0.2"));

        async Task<HttpStatusCode> Try(char password, string address, string? token = null)
        {
            var request = new HttpRequestMessage(HttpMethod.Post, "authen") { Content = JsonContent.Create(new TokenLoginRequest("somebody", new string(password, 64))) };
            request.Headers.Add("X-Forwarded-For", address);
            if (token is not null) request.Headers.Authorization = new("Bearer", token);
            return (await http.SendAsync(request)).StatusCode;
        }
    }

    /// <summary>All tries come from one address. A neighbour who knows the code still gets in.</summary>
    [Fact]
    public async Task Guessing_access_codes_is_limited()
    {
        // Written while the server is running. The last check depends on the server noticing the
        // new code without a restart.
        File.WriteAllText(Path.Combine(_folder, "settings.json"), """{ "ACCESS_CODES": { "TOVREK": "7000" } }""");
        List<HttpStatusCode> replies = [];
        foreach (var player in "abc")
        {
            using var http = await Enter(player);
            // Three players make 540 tries with the codes 1000 to 1179, never with the right one,
            // 7000. Changing the account doesn't help, because they share an address.
            for (var code = 0; code < 180; code++) replies.Add(await Try(http, 1000 + code));
        }
        // The last try is refused for being one too many. The first was still checked and found
        // wrong, so the limit isn't simply refusing everyone.
        Assert.Equal(HttpStatusCode.TooManyRequests, replies[^1]);
        Assert.Equal(HttpStatusCode.BadRequest, replies[0]);
        using var neighbour = await Enter('d');
        Assert.Equal(HttpStatusCode.OK, await Try(neighbour, 7000));

        static async Task<HttpStatusCode> Try(HttpClient http, int code) =>
            (await http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", code.ToString()))).StatusCode;
    }

    [Fact]
    public async Task A_new_relay_connection_doesnt_reset_a_players_limit()
    {
        using var talker = await LiveLine.SignIn(_server, 'a');
        // Twenty messages of 60,000 letters use up the player's allowance. Only twelve answers are
        // awaited, since the remaining messages can be held back.
        var text = new string('x', 60_000);
        for (var room = 0; room < 20; room++) await talker.Say(new { m = RelayMethod.Create, text });
        for (var room = 0; room < 12; room++) await talker.Hear(RelayMethod.CreateResult);
        // A second connection with the same token. If the limit were counted per connection, it
        // would start with a fresh allowance and be answered at once.
        using var guesser = new LiveLine(talker.Http, await LiveLine.Connect(_server, talker.Http.DefaultRequestHeaders.Authorization!.Parameter!), talker.Id);
        await guesser.Say(new { m = RelayMethod.Join, gameId = "123456" });
        await ExpectLater(guesser.Hear(RelayMethod.Join));
    }

    [Fact]
    public async Task Empty_message_fragments_count_toward_the_limit()
    {
        using var http = await Enter('a');
        var socket = await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!);
        using var talker = new LiveLine(http, socket, 0);
        // None of these 5,000 pieces ends the message, and they add nothing to its text. The ping
        // that follows is the final piece, so the whole is still a valid ping.
        for (var piece = 0; piece < 5000; piece++) await socket.SendAsync(Array.Empty<byte>(), WebSocketMessageType.Text, endOfMessage: false, default);
        await talker.Say(new { m = RelayMethod.Ping });
        await ExpectLater(talker.Hear(RelayMethod.Pong));
    }

    /// <summary>A program can fight too, and would win a hundred times while a player wins once. A report that came too soon can be sent again.</summary>
    [Theory]
    [InlineData(1, "STG001_1")]
    [InlineData(2, "PVP")]
    public async Task A_victory_that_was_too_quick_is_refused(int mode, string stage)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var fight = await http.FightOut(new(mode, stage, 0, 0, 0, ""));
        // The battle's own clock tells how long it lasted. With 900 there, 60 pass before the
        // first report and 120 in all before the second, so the shortest time accepted lies
        // between a fifteenth and two fifteenths.
        clock.Pass(fight.Battle.clock.Now / 15);
        // This refusal leaves the battle open, unlike one for choices that don't lead to a
        // victory.
        Assert.Equal("Nobody wins this battle in so short a time.", (await http.Tell(fight.Report)).error);
        clock.Pass(fight.Battle.clock.Now / 15);
        // The result is stored by now, so the changed choices don't matter.
        Assert.True((await http.Tell(fight.Changed(fight.Seed, "0"))).rewards!.user_exp > 0);

        // Giving up is possible at once.
        Assert.NotNull((await http.Tell(Reports.Seal(new PvpEndRequest(await http.Open(new(2, "PVP", 0, 0, 0, "")), 2, 0, 0, [], 0, 0)))).rewards);
    }

    /// <summary>The server repeats the battle with the reported choices and ignores the rest of the report.</summary>
    [Theory]
    [InlineData(1, "STG001_1", "none")]
    [InlineData(1, "STG001_1", "another battle's")]
    [InlineData(1, "STG001_1", "another seed")]
    [InlineData(1, "STG001_1", "nobody's")]
    [InlineData(1, "STG001_1", "endless")]
    [InlineData(1, "STG_AIPVP1", "none")]
    [InlineData(2, "PVP", "none")]
    [InlineData(2, "PVP", "another battle's")]
    [InlineData(2, "PVP", "nobody's")]
    public async Task A_victory_needs_choices_that_lead_to_it(int mode, string stage, string choices)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var start = new GameStartRequest(mode, stage, 0, 0, 0, "");
        // Two battles from the same start request, each with its own seed. The reports below are
        // for the second one, and the first only supplies choices and a seed that don't belong to
        // it.
        var before = await http.FightOut(start);
        var fight = await http.FightOut(start);
        // Long enough that the time can't be the reason for a refusal.
        clock.Pass(3600);
        // The wallet is compared as raw text, so a change to any part of it would be noticed.
        var (money, points) = (await http.GetStringAsync("game/user/wallet"), await Points());
        // Null stands for a report without choices. The last case, "endless", has 1,500 entries
        // from "0 -;" to "4497 -;" and then "5000 0".
        var (seed, told) = choices switch
        {
            "none" => (0, null),
            "another battle's" => (fight.Seed, before.Choices),
            "another seed" => (before.Seed, before.Choices),
            "nobody's" => (fight.Seed, "30 0"),
            _ => (fight.Seed, string.Concat(Enumerable.Range(0, 1500).Select(static turn => $"{turn * 3} -;")) + "5000 0"),
        };
        var refusal = (await http.Tell(fight.Changed(seed, told))).error;
        Assert.Equal(told is null ? "Your game doesn't tell how this battle was won, so it doesn't count. Please update the new version."
            : "The server has repeated this battle, and it wasn't won. So it doesn't count.", refusal);
        // The refused report has used up the battle, so even the true report comes too late.
        Assert.Equal("This battle is over.", (await http.Tell(fight.Report)).error);
        Assert.Equal((money, points), (await http.GetStringAsync("game/user/wallet"), await Points()));

        async Task<int> Points() => (await http.Get<UserStatusResponse>("game/user/status")).user_status!.pvp.pvp_score;
    }

    /// <summary>Otherwise a program could let the server try out its choices until they lead to a victory.</summary>
    [Fact]
    public async Task A_battle_can_be_reported_only_once()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var fight = await http.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
        clock.Pass(3600);
        // A report for another stage than the one begun is refused before its choices matter: both
        // the losing "0" and the winning ones get the same answer, and the battle stays open.
        foreach (var choices in (string[])["0", fight.Choices])
            Assert.Equal("This battle was fought somewhere else.", (await http.Tell(Reports.Seal(fight.Stage with { stage_id = "STG001_2", choices = choices }))).error);
        // Without points, like a skipped stage.
        Assert.Contains("it wasn't won", (await http.Tell(Reports.Seal(fight.Stage with { score = 0, choices = "0" }))).error);
        // The losing report was the one that counted. The winning one is refused although it is
        // correct.
        Assert.Equal("This battle is over.", (await http.Tell(fight.Report)).error);
    }

    /// <summary>One opponent's team is a single fighter who can reach nobody, another's are two who can be beaten.</summary>
    [Fact]
    public async Task Only_valid_opponents_can_be_fought_and_logged()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using HttpClient http = await Enter('a'), weak = await Enter('b'), absent = await Enter('c');
        // FormTeam returns the player's id, which is used below both as an opponent and in the
        // address of the inventory.
        var (own, helpless, rival) = (await http.FormTeam(), await weak.FormTeam(), await absent.FormTeam());
        var fighters = (await http.Get<FightersResponse>($"game/user/inventory/{own}")).fighters.ConvertAll(static fighter => fighter.fighter_id);
        var start = new GameStartRequest(2, "PVP", 0, 0, 0, "", fighters: fighters[..Team.Size]);
        Assert.Equal("You can't fight yourself.", await Refusal(start with { defender_id = own }));
        Assert.Equal("You can't fight yourself.", await Refusal(start with { rival_id = own }));
        // Each of the two ways to name an opponent is allowed by itself, but not both in one
        // request.
        Assert.Equal("You can fight only one opponent at a time.", await Refusal(start with { defender_id = rival, rival_id = helpless }));
        // Changes the teams behind the server's back: the first keeps only its AllRounder, and the
        // second loses its last two fighters.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False"))
            file.Execute("""
                UPDATE team SET fighter_1 = (SELECT fighter_id FROM fighter WHERE user_id = @helpless AND class_id = @alone), fighter_2 = NULL, fighter_3 = NULL, fighter_4 = NULL
                WHERE user_id = @helpless;
                UPDATE team SET fighter_3 = NULL, fighter_4 = NULL WHERE user_id = @rival
                """, new { helpless, alone = (int)Fighter.Class.AllRounder, rival });
        Assert.StartsWith("This player has nobody who could fight you", await Refusal(start with { rival_id = helpless }));

        // The refused starts don't get in the way of a valid one by the same player.
        var fight = await http.FightOut(start with { rival_id = rival });
        clock.Pass(3600);
        await http.Tell(fight.Report);
        Assert.Equal(rival, (await http.Get<BattleLogResponse>("pvp/battle-log")).battle_log[0].defender_id);

        // Null if the start was accepted, so a missing refusal fails the comparison.
        async Task<string?> Refusal(GameStartRequest start) => (await (await http.Start(start)).Read<GameStartResponse>()).error;
    }

    /// <summary>As after an update of the server during a battle.</summary>
    [Fact]
    public async Task Battles_begun_before_an_update_of_the_server_are_rewarded()
    {
        using var http = await Enter('a');
        // The battle is opened but never fought, and the report tells no choices. With the system
        // clock, hardly any time passes either.
        var report = Reports.Seal(new StageEndRequest(await http.Open(new(1, "STG001_1", 0, 0, 0, "")), 1, "STG001_1", 1, 100, 2, 1_000_000_000, true, []));
        // Makes the stored battle look like one from before the update. Without its terms, neither
        // the missing choices nor the short time prevents the reward.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False")) file.Execute("UPDATE battle SET terms = NULL");
        Assert.True((await http.Tell(report)).rewards!.user_exp > 0);
        // The billion in the report must not reach the board, which stays within 10,000.
        Assert.InRange((await http.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1")).users.Single().score, 1, 10_000);
    }

    /// <summary>Of equal scores, the earliest comes first.</summary>
    [Fact]
    public async Task Scoreboards_ignore_invented_scores()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using HttpClient liar = await Enter('a'), first = await Enter('b');
        // The order matters: the honest player goes first, and the clock moves on before the
        // second one, so the equal demo scores differ in their time.
        foreach (var player in (HttpClient[])[first, liar])
        {
            var fight = await player.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
            clock.Pass(600);
            await player.Tell(Reports.Seal(fight.Stage with { score = 1_000_000_000, wave = 99 }));
            var own = (await player.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1")).users.Single();
            // The board shows the result of the battle as it was fought, not the billion points
            // and wave 99 of the report. The result counts waves from zero and the board from one,
            // hence the + 1.
            Assert.Equal((fight.Battle.Result.score, fight.Battle.Result.wave + 1), (own.score, own.wave_no));
            await player.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", 1_000_000_000));
        }
        // Both sent the same demo score, so the earlier one has to be on top.
        Assert.Equal((await first.Get<UserInfo>("game/user")).userId, (await liar.Get<List<UserScore>>("game/gamedemo/score"))[0].user);
    }

    /// <summary>Leaving the tutorial early is paid only once. After that it has to be fought.</summary>
    [Fact]
    public async Task Leaving_the_tutorial_early_is_rewarded_once()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var start = new GameStartRequest(1, "STG000_0", 0, 0, 0, "");
        // Three rounds with one player: leaving early is paid, leaving early again is not, and
        // winning is paid even after that.
        foreach (var (isFought, isPaid) in new[] { (false, true), (false, false), (true, true) })
        {
            var fight = await http.FightOut(start);
            clock.Pass(600);
            // Leaving early is reported with a score of 0 and the choices "2" instead of those of
            // the battle.
            var end = await http.Tell(isFought ? fight.Report : Reports.Seal(fight.Stage with { score = 0, choices = "2" }));
            Assert.Equal(isPaid, end.rewards!.user_exp > 0);
        }
    }

    /// <summary>A player who uses a plaster first.</summary>
    sealed class Patient : IBattleView
    {
        /// <summary>
        /// Makes all choices except the one for the plaster.
        /// </summary>
        readonly IBattleView _plan = new Planner();

        void IBattleView.Ask(Player player, Character fighter)
        {
            // Acts only while exactly three items are left, so one is used and the planner decides
            // from then on. A result that isn't empty counts as a failed use, and then the planner
            // decides this turn too, so that no turn is left without a choice.
            if (fighter is not { itemSkill: { } plaster, characterData.itemsLeft: 3 } || player.UseSkill(fighter, plaster, [fighter]).Length > 0) _plan.Ask(player, fighter);
        }
    }

    /// <summary>For clients that don't give up used items, or sell them during the fight.</summary>
    [Theory]
    [InlineData(0, null, 2)]
    [InlineData(1, false, 2)]
    [InlineData(3, true, null)]
    public async Task Items_used_in_a_battle_are_removed(int gone, bool? isSold, int? left)
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var id = (await http.Get<UserInfo>("game/user")).userId;
        var team = (await http.Get<FightersResponse>($"game/user/inventory/{id}")).fighters;
        // The player starts with three, of which the battle uses one. Given up by nobody, 2 are
        // left after the report. Given up once by the client, 2 are left as well, because it isn't
        // taken twice. With all three sold, the report is refused.
        var plasters = await Plasters();
        await http.Ask<CommonResponse>("equipment/equip", new Equipment(Fighter.CombatItemSlot, team[0].fighter_id, plasters!.rid!.Value));
        var fight = await http.FightOut(new(1, "STG001_1", 0, 0, 0, ""), new Patient());
        // Happens after the battle but before its report, as with a client that handles its items
        // on its own.
        for (; gone > 0; gone--) await http.Ask<CommonResponse>("game/user/inventory/item-terminate", new DeleteItemRequest(plasters.rid.Value, plasters.item_id, isSold == true));
        clock.Pass(600);
        Assert.Equal(left is null ? "This item was not found." : null, (await http.Tell(fight.Report)).error);
        Assert.Equal(left, (await Plasters())?.amount);

        // Find returns null when no combat item is left, which matches the expected null in the
        // last case.
        async Task<Item?> Plasters() => (await http.Get<ItemsResponse>("game/user/inventory/item")).items.Find(static item => item.IsCombatItem);
    }

    /// <summary>Otherwise a player at the same address as the opponent could win that way. Each neighbour has a single connection.</summary>
    [Fact]
    public async Task Connections_from_the_same_address_dont_interrupt_a_live_battle()
    {
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b');
        await LiveLine.Meet(one, two);
        // Fourteen neighbours with one connection each, all from this machine's address and opened
        // while the battle is running.
        List<ClientWebSocket> crowd = [];
        foreach (var neighbour in "cdefghijklmnop")
            using (var http = await Enter(neighbour)) crowd.Add(await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!));
        foreach (var player in (LiveLine[])[one, two])
        {
            // Only an open connection answers a ping, so this shows that neither player was
            // dropped for a neighbour.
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
        // 70,000 bytes of a message that never ends. A message with 60,000 letters is still
        // accepted in another test here. Reading then goes on until the server closes the
        // connection properly, since a reset would throw and fail the test.
        for (var piece = 0; piece < 10; piece++) await socket.SendAsync(new byte[7000], WebSocketMessageType.Text, endOfMessage: false, default);
        while (socket.State == WebSocketState.Open) await socket.ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
    }

    /// <summary>The client only sends messages without an answer, so the relay never sends it anything more.</summary>
    [Fact]
    public async Task A_relay_client_that_reads_nothing_is_disconnected_without_further_messages()
    {
        var clock = new SetClock();
        await _server.DisposeAsync();
        // Started directly and not by Restart, so that the number of connections keeps the default
        // of the options.
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, IsShared = true, Time = clock });
        using var http = await Enter('a');
        using var socket = await LiveLine.Connect(_server, http.DefaultRequestHeaders.Authorization!.Parameter!);
        using var deaf = new LiveLine(http, socket, 0);
        // 30 messages of 25,000 letters are 750,000 in all, and this client never reads from its
        // connection.
        var text = new string('x', 25_000);
        for (var times = 0; times < 30; times++) await deaf.Say(new { m = RelayMethod.RoundStart, text });
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            // The server's clock moves by 100 seconds in about ten real ones. Sending has to fail
            // at some point on the way. If the loop reaches its end, no exception was thrown and
            // the test fails.
            for (var times = 0; times < 100; times++)
            {
                clock.Pass(1);
                await deaf.Say(new { m = "nothing" });
                await Task.Delay(100);
            }
        });
    }

    /// <summary>Expects the answer only after that of another player who comes later.</summary>
    async Task ExpectLater(Task<string> answer)
    {
        // Takes part as player b, so the caller has to use another one. The answer is already
        // being awaited when it is passed in, so it had a head start.
        using var other = await LiveLine.SignIn(_server, 'b');
        await other.Say(new { m = RelayMethod.Join, gameId = "123456" });
        await other.Hear(RelayMethod.Join);
        // Compares the order of two answers, not a duration, so it doesn't depend on the speed of
        // the machine.
        Assert.False(answer.IsCompleted);
    }

    [Fact]
    public async Task A_players_host_name_isnt_sent_to_the_opponent()
    {
        using var one = await LiveLine.SignIn(_server, 'a');
        using var two = await LiveLine.SignIn(_server, 'b', host: "attacker.example");
        // Both search with the same version and rank, so that the relay matches them with each
        // other. The message about it tells the first player about the second.
        foreach (var player in (LiveLine[])[one, two]) await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000, rank = 1 });
        Assert.DoesNotContain("attacker", await one.Hear(RelayMethod.Matched));
    }

    /// <summary>The relay loads the teams of those who come and go, which takes long for players with many items.</summary>
    [Fact]
    public async Task Searching_players_stay_connected_while_others_come_and_go()
    {
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        // These players have to exist before the items are inserted, because the statement gives
        // items to all accounts in the table.
        var restless = await Task.WhenAll("abcdefgh".Select(key => LiveLine.SignIn(_server, key)));
        // The recursion counts from 0 to 10,000, so each of the eight players gets 10,001 items.
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False"))
            file.Execute("WITH RECURSIVE n(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM n WHERE i < 10000) INSERT INTO item (user_id, item_id) SELECT user_id, 20005 FROM n, user");
        // Signed in after the insert, so they have none of these items. A delay in their answers
        // comes from loading the others' teams.
        var players = await Task.WhenAll("uvwxyz".Select(key => LiveLine.SignIn(_server, key)));
        var end = DateTime.UtcNow.AddSeconds(2);
        var leaving = restless.Select(player => Task.Run(async () =>
        {
            while (DateTime.UtcNow < end)
            {
                using var line = await LiveLine.Connect(_server, player.Http.DefaultRequestHeaders.Authorization!.Parameter!);
                await new LiveLine(player.Http, line, player.Id).Say(new { m = RelayMethod.QuickMatch, version = 10_000 });
                await Task.Delay(Random.Shared.Next(20));
                // Drops the connection without saying goodbye, up to 19 milliseconds after the
                // search began, so often while the relay is still busy with it.
                line.Abort();
            }
        })).ToList();
        await Task.WhenAll(players.Select(player => Task.Run(async () =>
        {
            while (DateTime.UtcNow < end)
            {
                await player.Say(new { m = RelayMethod.QuickMatch, version = 10_000 });
                // Fails if the connection was lost, which is what the test is about. No answer is
                // compared.
                await player.Hear(RelayMethod.QuickMatch);
            }
        })));
        // Awaited as well, so that an error in one of these loops fails the test instead of going
        // unnoticed.
        await Task.WhenAll(leaving);
        foreach (var player in (LiveLine[])[.. restless, .. players]) player.Dispose();
    }

    [Fact]
    public async Task Signing_out_closes_the_devices_relay_connection()
    {
        using var http = Connect();
        // Two sessions of the same player, as on two devices, with a connection for each. Only the
        // first session is ended.
        var (one, two) = (await SignIn(http, 'a'), await SignIn(http, 'a'));
        using ClientWebSocket left = await LiveLine.Connect(_server, one), stays = await LiveLine.Connect(_server, two);
        http.DefaultRequestHeaders.Authorization = new("Bearer", one);
        await http.PostAsync("authen/end", null);
        await Assert.ThrowsAsync<WebSocketException>(async () =>
        {
            while (true) await left.ReceiveAsync(new byte[1000], default).WaitAsync(Patience);
        });
        // The other device's connection has to survive, although it belongs to the same player.
        await new LiveLine(http, stays, 0).Say(new { m = RelayMethod.Ping });
        await new LiveLine(http, stays, 0).Hear(RelayMethod.Pong);
    }

    [Fact]
    public async Task A_relay_connection_opened_during_sign_out_is_closed()
    {
        using var http = Connect();
        // Which of the two comes first varies from one attempt to the next, so it is repeated to
        // meet different orders.
        for (var attempt = 0; attempt < 50; attempt++)
        {
            var token = await SignIn(http, 'a');
            using var end = new HttpRequestMessage(HttpMethod.Post, "authen/end") { Headers = { Authorization = new("Bearer", token) } };
            // Not awaited, so that the sign-out is sent while the connection is still being
            // opened.
            var opening = LiveLine.Connect(_server, token);
            await http.SendAsync(end);
            await Assert.ThrowsAsync<WebSocketException>(async () =>
            {
                // Awaited within the check, because both outcomes are right: the connection is
                // refused because the session has ended, or it opens and is closed afterwards.
                // Either gives a WebSocketException.
                using var line = await opening;
                // Shorter than the minute of silence that would end the connection anyway.
                while (true) await line.ReceiveAsync(new byte[1000], default).WaitAsync(TimeSpan.FromSeconds(30));
            });
        }
    }
}
