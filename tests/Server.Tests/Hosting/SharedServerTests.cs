using System.Net;
using System.Net.Http.Json;
using System.Text;
using Dapper;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests.Hosting;

/// <summary>One player, or one address, tries to keep the others out.</summary>
public sealed class SharedServerTests : SharedServer
{
    /// <summary>A request whose end takes long to arrive, as over a bad connection.</summary>
    [Fact]
    public async Task An_unfinished_request_doesnt_hold_up_its_players_others()
    {
        const string purchase = """{"product_id":"3201","amount":1}""";
        using var http = await Enter('a');
        var unfinished = await Begin("item-shop/purchase", purchase.Length, http.DefaultRequestHeaders.Authorization!.Parameter!);
        await unfinished.WriteAsync(Encoding.ASCII.GetBytes(purchase[..^1]));
        await http.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3201", 1));
        // If the other one had waited for it, this one would have been cut off meanwhile.
        await unfinished.WriteAsync(Encoding.ASCII.GetBytes(purchase[^1..]));
        var answer = new byte[" Continue\r\n\r\nHTTP/1.1 200".Length];
        await unfinished.ReadExactlyAsync(answer).AsTask().WaitAsync(Patience);
        Assert.EndsWith("200", Encoding.ASCII.GetString(answer));
    }

    /// <summary>All players see the same board for a while. The clock ran ahead, and was put right.</summary>
    [Fact]
    public async Task The_arenas_board_is_up_to_date_after_the_clock_was_set_back()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var me = (await http.Get<UserInfo>("game/user")).userId;
        await http.GetAsync("pvp/leaderboard");
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False")) file.Execute("UPDATE player SET pvp_score = 100000");
        clock.Pass(-3600);
        Assert.Equal(me, (await http.Get<PVPLeaderboardResponse>("pvp/leaderboard")).scores[0].user);
    }

    /// <summary>Many people can share an address, as in a school. One of them begins requests and ends none.</summary>
    [Fact]
    public async Task Unfinished_requests_dont_block_others_at_the_same_address()
    {
        await Restart(1200);
        for (var line = 0; line < 500; line++)
            await Say("POST /api/authen HTTP/1.1\r\nHost: a\r\nContent-Type: application/json\r\nContent-Length: 1000\r\nX-Forwarded-For: 10.0.0.1\r\n\r\n");
        using var http = Connect();
        http.DefaultRequestHeaders.Add("X-Forwarded-For", "10.0.0.1");
        for (var request = 0; request < 10; request++) Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("/servertime")).StatusCode);
    }

    /// <summary>Behind a proxy, all connections come from the proxy's address.</summary>
    [Fact]
    public async Task Unfinished_requests_leave_connections_to_players_elsewhere()
    {
        for (var request = 0; request < MostConnections; request++)
        {
            var line = await Say("POST /api/authen HTTP/1.1\r\nHost: a\r\nContent-Length: 1000\r\nContent-Type: application/json\r\nExpect: 100-continue\r\nX-Forwarded-For: 10.0.0.1\r\n\r\n");
            var answer = new byte["HTTP/1.1 100".Length];
            await line.ReadExactlyAsync(answer).AsTask().WaitAsync(Patience);
            // A proxy ends a request that was refused.
            if (Encoding.ASCII.GetString(answer) == "HTTP/1.1 503") await line.DisposeAsync();
        }
        using var http = Connect();
        Assert.Equal(HttpStatusCode.OK, (await http.GetAsync("/servertime")).StatusCode);
    }

    [Fact]
    public async Task Unfinished_requests_dont_delay_a_restart()
    {
        var line = await Say("GET /probe HTTP/1.1\r\nHost: a\r\n\r\nGET /probe HTTP/1.1\r\nHost");
        await line.ReadExactlyAsync(new byte[10]);
        await _server.DisposeAsync().AsTask().WaitAsync(TimeSpan.FromSeconds(20));
        await InitializeAsync();
    }

    [Fact]
    public async Task A_slow_sign_in_doesnt_delay_others_at_the_same_address()
    {
        var slow = await Begin("authen", 15_000);
        using var http = Connect();
        var fast = SignIn(http, 'a');
        // Just fast enough not to be disconnected.
        while (!fast.IsCompleted)
        {
            await slow.WriteAsync(Encoding.ASCII.GetBytes(new string(' ', 500)));
            await Task.WhenAny(fast, Task.Delay(500));
        }
        Assert.NotEmpty(await fast);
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
        var answer = new byte["HTTP/1.1 200".Length];
        await line.ReadExactlyAsync(answer);
        Assert.Equal("HTTP/1.1 " + status, Encoding.ASCII.GetString(answer));
    }

    /// <summary>A whole school signs in, while another client at its address sends requests with invented tokens.</summary>
    [Fact]
    public async Task Invalid_tokens_dont_block_sign_ins_from_the_same_address()
    {
        await Restart();
        using var http = Connect();
        var requests = Enumerable.Range(0, 300).Select(key =>
        {
            var request = new HttpRequestMessage(HttpMethod.Get, "game/user");
            request.Headers.Authorization = new("Bearer", "made up " + key);
            return http.SendAsync(request);
        }).ToList();
        for (var pupil = 0; pupil < 150; pupil++)
        {
            using var reply = await http.PostAsJsonAsync("authen", new TokenLoginRequest("pupil" + pupil, new string('a', 64), ""));
            Assert.True(reply.IsSuccessStatusCode, $"{reply.StatusCode}: {await reply.Content.ReadAsStringAsync()}");
        }
        Assert.All(await Task.WhenAll(requests), static reply => Assert.Equal(HttpStatusCode.Unauthorized, reply.StatusCode));
    }

    /// <summary>Accounts with a picture each would fill the disk. A school can still sign up.</summary>
    [Fact]
    public async Task The_number_of_new_accounts_per_address_is_limited()
    {
        using var http = Connect();
        var made = 0;
        while (await Make()) Assert.InRange(++made, 0, 1000);
        Assert.InRange(made, 300, 1000);
        var (more, start) = (0, Environment.TickCount64);
        for (; Environment.TickCount64 - start < 8000; await Task.Delay(500))
            if (await Make()) more++;
        Assert.InRange(more, 0, 1);
        // A neighbour can still sign up after some computing work, which is only valid for this key, and for this way to sign in.
        var login = new TokenLoginRequest("", "", $"{Guid.NewGuid()}");
        login = login with { effort = Effort.Find(login.GetEffortKey(), Effort.Least + 2) };
        Assert.False(await Make(login with { elixirToken = $"{Guid.NewGuid()}" }));
        Assert.False(await Make(login with { elixirToken = "", googleIdToken = login.elixirToken }));
        Assert.True(await Make(login));

        async Task<bool> Make(TokenLoginRequest? login = null) =>
            (await http.PostAsJsonAsync("authen", login ?? new("", "", $"{Guid.NewGuid()}"))).IsSuccessStatusCode;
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
            request.Headers.Add("X-Forwarded-For", $"2001:db8:{network:x}::1");
            return http.SendAsync(request);
        }));
        Assert.All(replies, reply => Assert.Equal(HttpStatusCode.OK, reply.StatusCode));
    }

    /// <summary>Reading it with all pictures and teams for each request would hold up other players.</summary>
    [Fact]
    public async Task The_arena_board_is_cached_for_a_second()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = await Enter('a');
        var id = (await http.Get<UserInfo>("game/user")).userId;
        var victory = (await http.FightOut(new(2, "PVP", 0, 0, 0, ""))).Report;
        clock.Pass(600);
        Assert.False(await IsOnBoard());
        await http.PostAsJsonAsync("game/gameend", victory);
        Assert.False(await IsOnBoard());
        clock.Pass(1);
        Assert.True(await IsOnBoard());

        // Asked under another host name each time, which the addresses of the pictures have to repeat.
        async Task<bool> IsOnBoard()
        {
            var host = $"{Guid.NewGuid():N}.example";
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
        http.DefaultRequestHeaders.TryAddWithoutValidation(header, new string('a', 1000));
        Assert.Equal(HttpStatusCode.BadRequest, (await http.GetAsync("pvp/leaderboard")).StatusCode);
    }

    [Fact]
    public async Task Guessing_passwords_is_limited()
    {
        var clock = new SetClock();
        await Restart(time: clock);
        using var http = Connect();
        await http.Ask<LoginResponse>("authen", new TokenLoginRequest("somebody", new string('a', 64)));
        var guesses = await Task.WhenAll(Enumerable.Range(0, 50).Select(_ => Try('b', "10.0.0.2")));
        Assert.Equal(20, guesses.Count(static status => status == HttpStatusCode.Forbidden));
        // The right password is refused too, or guessing could go on.
        Assert.Equal(HttpStatusCode.TooManyRequests, await Try('a', "10.0.0.2"));
        Assert.Equal(HttpStatusCode.OK, await Try('a', "10.0.0.1"));
        clock.Pass(300);
        Assert.Equal(HttpStatusCode.OK, await Try('a', "10.0.0.2"));

        async Task<HttpStatusCode> Try(char password, string address)
        {
            var request = new HttpRequestMessage(HttpMethod.Post, "authen") { Content = JsonContent.Create(new TokenLoginRequest("somebody", new string(password, 64))) };
            request.Headers.Add("X-Forwarded-For", address);
            return (await http.SendAsync(request)).StatusCode;
        }
    }

    /// <summary>All tries come from one address. A neighbour who knows the code still gets in.</summary>
    [Fact]
    public async Task Guessing_access_codes_is_limited()
    {
        File.WriteAllText(Path.Combine(_folder, "settings.json"), """{ "ACCESS_CODES": { "TOVREK": "7000" } }""");
        List<HttpStatusCode> replies = [];
        foreach (var player in "abc")
        {
            using var http = await Enter(player);
            for (var code = 0; code < 180; code++) replies.Add(await Try(http, 1000 + code));
        }
        Assert.Equal(HttpStatusCode.TooManyRequests, replies[^1]);
        Assert.Equal(HttpStatusCode.BadRequest, replies[0]);
        using var neighbour = await Enter('d');
        Assert.Equal(HttpStatusCode.OK, await Try(neighbour, 7000));

        static async Task<HttpStatusCode> Try(HttpClient http, int code) =>
            (await http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", code.ToString()))).StatusCode;
    }
}
