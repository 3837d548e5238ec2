using System.Buffers;
using System.IO.Pipelines;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Dorvane.Server.Hosting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Hosting;

public sealed class LimitsTests : IDisposable
{
    static readonly IPEndPoint From = new(IPAddress.Parse("10.0.0.1"), 1);

    readonly FakeTimeProvider _clock = new();
    readonly Limits _limits;
    readonly Connections _connections;

    public LimitsTests()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true, Time = _clock };
        _limits = new(options, null!);
        _connections = new(options, _limits);
    }

    public void Dispose()
    {
        _connections.Dispose();
        _limits.Dispose();
    }

    /// <summary>Lets time pass until it is done.</summary>
    /// <param name="moments">That pass before other threads can go on.</param>
    async Task Pass(Task end, int moments = 1)
    {
        while (!end.IsCompleted)
        {
            for (var moment = 0; moment < moments; moment++) _clock.Advance(FairPace.Moment);
            await Task.WhenAny(end, Task.Delay(1));
        }
        await end;
    }

    /// <summary>Thousands of clients can leave in the same instant, and an exception would go through all steps of each request.</summary>
    [Fact]
    public async Task A_request_whose_client_has_left_ends_without_an_exception()
    {
        await using var services = new ServiceCollection().AddSingleton(_limits).AddSingleton(new GameRequest(null!, _clock, new())).BuildServiceProvider();
        var http = new DefaultHttpContext { RequestAborted = new(canceled: true), RequestServices = services, Connection = { RemoteIpAddress = From.Address }, Request = { Method = HttpMethods.Get } };
        http.SetEndpoint(new(null, new(new OpenToAll()), null));
        await new GameRequestFilter().InvokeAsync(EndpointFilterInvocationContext.Create(http), static _ => throw new InvalidOperationException("Nobody waits for this."));
    }

    [Fact]
    public async Task A_client_who_leaves_while_a_long_list_is_paid_causes_no_exception()
    {
        var http = new DefaultHttpContext { RequestAborted = new(canceled: true), Connection = { RemoteIpAddress = From.Address }, Items = { [typeof(Limits)] = 1 } };
        http.SetEndpoint(new(null, new(new SameForAll()), null));
        _limits.Remember(http, 10_000_000);
        await _limits.Read(http, static _ => throw new InvalidOperationException("Nobody waits for this."));
    }

    /// <summary>A player whose moves arrive too late loses the battle.</summary>
    [Fact]
    public async Task Relay_messages_are_not_delayed_by_busy_neighbours()
    {
        using var stop = new CancellationTokenSource();
        // All of these take a quarter of a minute.
        var talkers = Enumerable.Range(0, 800).Select(text => Say(1 + text % 40, 100)).ToList();
        await Pass(Say(0, 5));
        Assert.Contains(talkers, static talker => !talker.IsCompleted);
        await stop.CancelAsync();
        await Task.WhenAll(talkers);

        Task Say(int player, int cost) => _limits.Listen(Come(), player, cost, stop.Token);
    }

    [Fact]
    public async Task A_victory_doesnt_wait_for_drawn_out_battles()
    {
        using var end = new ManualResetEventSlim();
        var begun = new TaskCompletionSource();
        var drawnOut = Enumerable.Range(1, Environment.ProcessorCount).Select(player => Task.Run(() => _limits.Repeat(Come(), player, "0 -;4999 0", () =>
        {
            begun.TrySetResult();
            end.Wait();
            return true;
        }))).ToList();
        try
        {
            await begun.Task;
            await Task.Run(() => _limits.Repeat(Come(), 0, "0 -;80 0", static () => true)).WaitAsync(TimeSpan.FromMinutes(1));
        }
        finally
        {
            end.Set();
            await Task.WhenAll(drawnOut);
        }
    }

    /// <summary>Many of them can arrive in one piece, and each has an answer.</summary>
    [Fact]
    public async Task Short_relay_messages_add_up()
    {
        var line = Come();
        var words = Enumerable.Range(0, 600).Select(_ => _limits.Listen(line, 1, 3, default)).ToList();
        Assert.Contains(words, static word => !word.IsCompleted);
        await Pass(Task.WhenAll(words), moments: 100);
    }

    [Fact]
    public async Task A_new_relay_connection_doesnt_reset_a_players_limit()
    {
        const int all = 2000;
        using var stop = new CancellationTokenSource();
        await Pass(_limits.Listen(Come(), 1, all, default), moments: 100);
        var (again, other) = (_limits.Listen(Come(), 1, all, stop.Token), _limits.Listen(Come(), 2, all, default));
        await Pass(other, moments: 100);
        Assert.False(again.IsCompleted);
        await stop.CancelAsync();
        Assert.False(await again);
    }

    /// <summary>Otherwise thousands of connections that send at once would take every thread, and moves in battles would come too late.</summary>
    [Fact]
    public async Task Addresses_take_turns_at_the_relay()
    {
        var turns = new List<Task<IAsyncDisposable?>>();
        while (turns.Count < 1000 && turns.TrueForAll(static turn => turn.IsCompleted)) turns.Add(_limits.Relay(Come()));
        Assert.InRange(turns.Count, 2, Environment.ProcessorCount + 1);
        for (var more = 0; more < 50; more++) turns.Add(_limits.Relay(Come()));
        var player = _limits.Relay(Come(home: "10.0.0.2"));
        // The address that has had the least is next.
        await (await turns[0])!.DisposeAsync();
        await using (await player) Assert.Contains(turns, static turn => !turn.IsCompleted);
        foreach (var turn in turns) await (await turn)!.DisposeAsync();
    }

    [Fact]
    public async Task New_connections_do_not_wait_for_neighbours_requests()
    {
        var neighbour = Enumerable.Range(0, 3000).Select(_ => _connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        await Pass(Connect(static _ => Task.CompletedTask));
        Assert.Contains(neighbour, static request => !request.IsCompleted);
    }

    /// <summary>Otherwise a client would reopen each closed connection at once, and others would find no place.</summary>
    [Fact]
    public async Task Connections_opened_without_a_pause_are_slowed_down()
    {
        var taken = 0;
        var crowd = Enumerable.Range(0, 3000).Select(_ => Connect(_ => Task.FromResult(taken++))).ToList();
        Assert.InRange(taken, 1, 100);
        await Pass(Task.WhenAll(crowd), moments: 100);
        // Only a few can wait: a client gets in sooner with another try.
        Assert.InRange(taken, 10, 200);
    }

    /// <summary>Such a connection would take turns from neighbours.</summary>
    [Fact]
    public void Whoever_leaves_right_after_a_request_is_noticed_before_it_is_read()
    {
        // Other systems don't tell.
        if (!OperatingSystem.IsLinux()) return;
        using var door = new TcpListener(IPAddress.Loopback, 0);
        door.Start();
        using var client = new TcpClient();
        client.Connect((IPEndPoint)door.LocalEndpoint);
        using var line = door.AcceptSocket();
        client.GetStream().Write("POST /api/authen HTTP/1.1\r\n\r\n"u8);
        Assert.False(Door.HasLeft(line));
        client.Close();
        Assert.True(SpinWait.SpinUntil(() => Door.HasLeft(line), TimeSpan.FromSeconds(20)));
    }

    /// <summary>The game often opens a new one.</summary>
    [Fact]
    public async Task A_players_connection_does_not_wait_for_those_that_a_neighbour_opens()
    {
        var crowd = Enumerable.Range(0, 3000).Select(_ => LetIn(null)).ToList();
        var player = LetIn(1);
        await Pass(player);
        Assert.True(await player);
        Assert.Contains(crowd, static one => !one.IsCompleted);
    }

    /// <summary>Hundreds of accounts send more requests than they can have, and open new connections all the time.</summary>
    [Fact]
    public async Task A_players_connection_is_not_turned_away_because_of_busy_players()
    {
        var requests = Enumerable.Range(0, 2000).Select(number => _connections.Admit(Come(player: 2 + number % 200), static _ => Task.CompletedTask)).ToList();
        var crowd = Enumerable.Range(0, 200).Select(number => LetIn(2 + number)).ToList();
        var player = LetIn(1);
        await Pass(player);
        Assert.True(await player);
        Assert.Contains(requests, static request => !request.IsCompleted);
        Assert.Contains(crowd, static one => one.IsCompletedSuccessfully && !one.Result);
    }

    /// <summary>Otherwise somebody with hundreds of accounts could open thousands a second, and new connections from elsewhere would wait for the processor.</summary>
    [Fact]
    public void A_players_connection_takes_several_turns()
    {
        var crowd = Enumerable.Range(1, 200).Select(number => LetIn(number)).ToList();
        // The clock stands still, so there are only the turns of one moment.
        Assert.InRange(crowd.Count(static one => one.IsCompletedSuccessfully && one.Result), 1, 20);
    }

    /// <summary>Otherwise somebody could begin thousands of requests a second and break them off. A proxy opens and closes a connection for each.</summary>
    [Theory]
    [InlineData("X-Forwarded-For: 10.0.0.9, 10.0.0.1\r\n\r\n", 1, 20)]
    // The client's address comes later.
    [InlineData("Cookie: aaa", 1, 20)]
    // A program on the same computer. What looks like an address is in the body.
    [InlineData("Content-Length: 100\r\n\r\nX-Forwarded-For: 10.0.0.1\r\n\r\n", Many, Many)]
    public async Task A_proxys_new_connections_wait_at_the_door_for_turns_of_their_client(string head, int least, int most)
    {
        await using var door = await OpenDoor();
        var clients = await Task.WhenAll(Enumerable.Range(0, Many).Select(_ => Come(door, "GET / HTTP/1.1\r\n" + head)));
        var served = 0;
        using var end = new CancellationTokenSource();
        // The clock stands still, so there are only the turns of one moment.
        for (; served < Many; served++)
        {
            end.CancelAfter(served < least ? TimeSpan.FromMinutes(1) : TimeSpan.FromSeconds(1));
            try
            {
                await using var line = await door.AcceptAsync(end.Token);
            }
            catch (OperationCanceledException)
            {
                break;
            }
        }
        foreach (var client in clients) client.Dispose();
        Assert.InRange(served, least, most);
    }

    const int Many = 200;

    /// <summary>Nobody can hide behind an endless first line, and a proxy gets an answer.</summary>
    [Fact]
    public async Task Overlong_heads_are_refused_at_the_door_after_a_pause()
    {
        await using var door = await OpenDoor();
        using var client = await Come(door, $"GET /{new string('a', 6000)} HTTP/1.1\r\nX-Forwarded-For: 10.0.0.1\r\n\r\n");
        var answer = new byte["HTTP/1.1 431".Length];
        var reading = client.GetStream().ReadExactlyAsync(answer).AsTask();
        // A proxy's client can ask again as soon as it has the answer.
        Assert.NotEqual(reading, await Task.WhenAny(reading, Task.Delay(300)));
        await Pass(reading, moments: 100).WaitAsync(TimeSpan.FromMinutes(1));
        Assert.Equal("HTTP/1.1 431", Encoding.ASCII.GetString(answer));
    }

    ValueTask<IConnectionListener> OpenDoor()
    {
        var transport = new SocketTransportOptions();
        Connections.Configure(transport);
        return new Door(Options.Create(transport), _connections, _limits, new() { DataFolder = "" }, NullLoggerFactory.Instance).BindAsync(new IPEndPoint(IPAddress.Loopback, 0));
    }

    static async Task<TcpClient> Come(IConnectionListener door, string request)
    {
        var client = new TcpClient();
        await client.ConnectAsync((IPEndPoint)door.EndPoint);
        await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(request));
        return client;
    }

    /// <summary>Thousands could wait twice, and a client that leaves while the server is at its request costs far more than one that leaves at the door.</summary>
    [Fact]
    public async Task The_first_request_on_a_players_new_connection_doesnt_wait_again()
    {
        var neighbour = Enumerable.Range(0, 3000).Select(_ => _connections.Admit(Come(player: 2), static _ => Task.CompletedTask)).ToList();
        var isAnswered = false;
        await Pass(Connect(connection =>
        {
            isAnswered = Ask(connection, player: 1).IsCompletedSuccessfully;
            return Task.CompletedTask;
        }, player: 1));
        Assert.True(isAnswered);
        Assert.Contains(neighbour, static request => !request.IsCompleted);
    }

    /// <summary>Otherwise each refused request would take the place of another one, which is refused then.</summary>
    [Fact]
    public async Task A_request_that_is_refused_at_the_door_doesnt_wait_again()
    {
        var crowd = Enumerable.Range(0, 1000).Select(_ => _connections.LetIn(From.Address, null, isProxied: true, static () => false, default).AsTask()).ToList();
        var (isIn, hasTurn) = await await Task.WhenAny(crowd.Where(static one => !one.IsCompleted || one.Result.HasTurn == false)).WaitAsync(TimeSpan.FromMinutes(1));
        Assert.True(isIn);
        Assert.False(hasTurn);
        var http = Come();
        ((Meter)http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items[typeof(Meter)]!).HasTurn = hasTurn;
        var answer = _connections.Admit(http, static _ => Task.CompletedTask);
        _clock.Advance(TimeSpan.FromSeconds(2));
        await answer.WaitAsync(TimeSpan.FromMinutes(1));
        Assert.Equal(StatusCodes.Status503ServiceUnavailable, http.Response.StatusCode);
    }

    Task Ask(ConnectionContext connection, int? player = null)
    {
        var http = Come(player: player);
        http.Features.Set((IConnectionItemsFeature)connection);
        return _connections.Admit(http, static _ => Task.CompletedTask);
    }

    /// <summary>Somebody with hundreds of accounts takes all turns that come. A purchase elsewhere doesn't wait for the next ones.</summary>
    [Fact]
    public void An_occasional_request_goes_on_at_once_beside_a_busy_address()
    {
        var player = 1;
        for (var moment = 0; moment < 10; moment++)
        {
            while (_connections.Admit(Come(player: player++), static _ => Task.CompletedTask).IsCompleted) ;
            _clock.Advance(FairPace.Moment);
        }
        while (_connections.Admit(Come(player: player++), static _ => Task.CompletedTask).IsCompleted) ;
        Assert.True(_connections.Admit(Come(player: player, home: "10.0.0.2"), static _ => Task.CompletedTask).IsCompleted);
    }

    /// <summary>Somebody has been buying things for a while when fifty addresses that have had nothing yet open thousands of connections in the same instant.</summary>
    [Fact]
    public void A_purchase_goes_on_at_once_beside_thousands_of_new_connections()
    {
        for (var purchase = 0; purchase < 50; purchase++)
        {
            Buy();
            _clock.Advance(TimeSpan.FromSeconds(.1));
        }
        var crowd = Enumerable.Range(0, 3000).Select(number => LetIn(null, $"10.0.1.{number % 50}")).ToList();
        Assert.Contains(crowd, static one => !one.IsCompleted);
        Buy();

        void Buy() => Assert.True(_connections.Admit(Come(player: 1), static _ => Task.CompletedTask).IsCompleted);
    }

    async Task<bool> LetIn(int? player, string home = "10.0.0.1") => (await _connections.LetIn(IPAddress.Parse(home), player, isProxied: false, static () => false, default)).IsIn;

    /// <summary>Thousands of connections can send something in the same instant. Nobody pays for what the server takes in before it reads it.</summary>
    [Fact]
    public async Task Most_of_a_long_request_stays_with_its_sender_until_it_is_read()
    {
        await using var door = await OpenDoor();
        using var client = await Come(door, "POST / HTTP/1.1\r\n\r\n" + new string(' ', Limits.LongestRequest));
        await using var line = (await door.AcceptAsync())!;
        var (taken, before) = (0L, -1L);
        while (taken > before)
        {
            await Task.Delay(100);
            var read = await line.Transport.Input.ReadAsync();
            (taken, before) = (read.Buffer.Length, taken);
            line.Transport.Input.AdvanceTo(read.Buffer.Start);
        }
        Assert.InRange(taken, 1, 30_000);
    }

    /// <summary>Only the first request is paid with a player's connection. Somebody with accounts could open many, and leave the token out of most requests.</summary>
    [Fact]
    public void Requests_without_a_token_take_turns_on_a_players_connection_too()
    {
        var answered = 0;
        for (var player = 1; player <= 50; player++)
            _ = Connect(async connection =>
            {
                for (var request = 0; request < 5; request++)
                {
                    var http = Come();
                    http.Features.Set((IConnectionItemsFeature)connection);
                    await _connections.Admit(http, _ =>
                    {
                        answered++;
                        return Task.CompletedTask;
                    });
                }
            }, player);
        // The clock stands still, so there are only the turns of one moment.
        Assert.InRange(answered, 1, 100);
    }

    /// <summary>The requests of a sign-in are paid beforehand, but thousands can come on open connections in the same instant.</summary>
    [Fact]
    public async Task Newcomers_requests_dont_all_begin_at_once()
    {
        var requests = Enumerable.Range(0, 3000).Select(_ =>
        {
            var http = Come();
            ((Meter)http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items[typeof(Meter)]!).TurnsLeft = Limits.TurnsOfConnection;
            return _connections.Admit(http, static _ => Task.CompletedTask);
        }).ToList();
        Assert.InRange(requests.Count(static one => one.IsCompleted), 1, 100);
        await Pass(Task.WhenAll(requests), moments: 100);
    }

    [Theory]
    [InlineData("GET / HTTP/1.1\r\nHost: a\r\nauthorization: Bearer abc\r\n\r\n", true)]
    // The rest of the token may be missing.
    [InlineData("GET / HTTP/1.1\r\nHost: a\r\nauthorization: Bearer abc", false)]
    [InlineData("GET / HTTP/1.1\r\nHost: a\r\n\r\n", false)]
    public void A_new_connection_tells_its_player(string head, bool isFound) =>
        Assert.Equal(isFound ? AccessToken.Hash("abc") : null, AccessToken.Find(Encoding.ASCII.GetBytes(head)));

    async Task Connect(ConnectionDelegate serve, int? player = null)
    {
        var line = new DuplexPipe(new Pipe().Reader, new Pipe().Writer);
        if (await _connections.LetIn(From.Address, player, isProxied: false, static () => false, default) is not (true, var hasTurn)) return;
        await _connections.Serve(new DefaultConnectionContext("", line, line) { RemoteEndPoint = From, Items = { [typeof(Limits)] = hasTurn } }, serve);
    }

    /// <summary>A client behind the same address sends as many requests as it can.</summary>
    [Fact]
    public async Task Entering_the_arena_does_not_wait_for_neighbours_requests()
    {
        var neighbour = Enumerable.Range(0, 3000).Select(_ => _connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        // The cost of entering the arena.
        await Pass(_limits.Listen(Come(), 7, 50, default));
        Assert.Contains(neighbour, static request => !request.IsCompleted);
    }

    /// <summary>Many short answers count as much as a few long ones.</summary>
    [Theory]
    [InlineData(10_000, 1000)]
    [InlineData(100_000, 100)]
    public async Task Long_answers_to_a_neighbour_do_not_delay_others(int length, int times)
    {
        using var end = new CancellationTokenSource();
        var neighbour = Enumerable.Range(0, times).Select(_ => Fetch(length, player: 1)).ToList();
        await Pass(Fetch(50_000));
        await Pass(Fetch(50_000, player: 2));
        Assert.Contains(neighbour, static answer => !answer.IsCompleted);
        await end.CancelAsync();
        await Task.WhenAll(neighbour);

        Task Fetch(int length, int? player = null) => this.Fetch(length, player, end.Token);
    }

    /// <summary>The arena's leaderboard is long, because it has the pictures of others.</summary>
    [Fact]
    public async Task A_long_list_does_not_wait_for_neighbours_requests()
    {
        var neighbours = Enumerable.Range(0, 5000).Select(number => _connections.Admit(Come(player: 2 + number % 500), static _ => Task.CompletedTask)).ToList();
        await Pass(Fetch(1_500_000, player: 1));
        Assert.Contains(neighbours, static request => !request.IsCompleted);
    }

    /// <summary>Otherwise the pictures in one stage's ranking would make everybody wait, on all stages, or there for ever.</summary>
    [Fact]
    public void A_long_list_is_dear_until_it_is_short_again_and_makes_no_other_dear()
    {
        var ranking = new Endpoint(null, new(new SameForAll(static asked => asked["stage_id"].ToString())), null);
        _limits.Remember(Ask("long"), 100_000_000);
        Assert.True(_limits.Read(Ask("short"), static _ => Task.CompletedTask).IsCompletedSuccessfully);
        Assert.False(_limits.Read(Ask("long"), static _ => Task.CompletedTask).IsCompleted);
        _limits.Remember(Ask("long"), 100);
        Assert.True(_limits.Read(Ask("long"), static _ => Task.CompletedTask).IsCompletedSuccessfully);

        HttpContext Ask(string stage)
        {
            var http = Come(player: 1);
            http.Request.QueryString = QueryString.Create("stage_id", stage);
            http.SetEndpoint(ranking);
            return http;
        }
    }

    /// <summary>Otherwise all of them would be read as quickly as possible, and collecting the garbage would hold up everybody.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Of_many_who_ask_for_a_new_list_at_once_only_the_first_gets_it_unpaid(bool isSame)
    {
        var list = new Endpoint(null, new(isSame ? new SameForAll() : new AlikeForAll()), null);
        var requests = Enumerable.Range(1, 100).Select(static player => Come(player: player)).ToList();
        foreach (var http in requests) http.SetEndpoint(list);
        var turns = requests.ConvertAll(http => _limits.Look(http));
        var other = Come(player: 101);
        other.SetEndpoint(new(null, new(new SameForAll()), null));
        var last = _limits.Look(other);
        var first = Assert.Single(turns, static turn => turn.IsCompleted);
        _limits.Remember(requests[0], 100_000_000);
        await (await first)!.DisposeAsync();
        // This is another list, so it comes next when all others wait until they may have theirs.
        await last.WaitAsync(TimeSpan.FromMinutes(1));
        Assert.Equal(first, Assert.Single(turns, static turn => turn.IsCompleted));
    }

    Task Fetch(int length, int? player, CancellationToken stop = default)
    {
        var http = Come();
        http.Items[typeof(Limits)] = player;
        (http.Response.ContentLength, http.RequestAborted) = (length, stop);
        return _limits.Pace(http);
    }

    /// <summary>Otherwise it would be created when they all send something in the same instant, and collecting the garbage would hold up everybody.</summary>
    [Fact]
    public async Task Memory_for_thousands_of_connections_is_there_from_the_start()
    {
        await using var door = await OpenDoor();
        using var client = await Come(door, "GET / HTTP/1.1\r\n\r\n");
        await using var line = (await door.AcceptAsync())!;
        var memory = line.Features.GetRequiredFeature<IMemoryPoolFeature>().MemoryPool;
        var blocks = new IMemoryOwner<byte>[4000];
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var number = 0; number < blocks.Length; number++) blocks[number] = memory.Rent();
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
        foreach (var block in blocks) block.Dispose();
    }

    /// <summary>A player whose requests are refused can't report a victory either, and hundreds of relay connections take only a few accounts.</summary>
    [Fact]
    public async Task Relay_connections_do_not_block_a_neighbours_requests()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true, MostConnections = 500 };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var end = new TaskCompletionSource();
        var lines = Enumerable.Range(0, 501).Select(_ => connections.Admit(Come(new Call()), _ => end.Task)).ToList();
        await connections.Admit(Come(), static _ => Task.CompletedTask);
        await Task.WhenAny(lines);
        end.SetResult();
        var faults = await Task.WhenAll(lines.Select(static line => Record.ExceptionAsync(() => line)));
        Assert.Single(faults.OfType<Refusal>());
    }

    /// <summary>Neighbours with hundreds of accounts could send new ones all day.</summary>
    [Fact]
    public async Task Pictures_of_fighters_do_not_wait_for_those_that_players_send()
    {
        using ManualResetEventSlim begun = new(), end = new();
        var sent = Task.Run(() => _limits.Copy(Come(player: 1), () =>
        {
            begun.Set();
            return end.Wait(TimeSpan.FromMinutes(1));
        }));
        begun.Wait();
        await Task.WhenAny(Task.Run(() => _limits.Draw(Come(player: 2), static () => true)), sent);
        Assert.False(sent.IsCompleted);
        end.Set();
        await sent;
    }

    /// <summary>Otherwise thousands of connections that read nothing would fill the memory.</summary>
    [Fact]
    public void Relay_messages_count_as_memory_until_they_are_sent()
    {
        var cut = 0;
        var keep = _connections.Keep(Come(giveUp: () => cut++));
        for (var text = 0; text < 100; text++) keep(1_000_000)!.Dispose();
        Assert.Equal(0, cut);
        for (var text = 0; text < 100; text++) keep(1_000_000);
        Assert.NotEqual(0, cut);
    }

    /// <summary>Thousands of connections can each have one.</summary>
    [Fact]
    public void Unread_answers_of_medium_length_are_limited_too()
    {
        var cut = 0;
        for (var answer = 0; answer < 2500; answer++) _connections.Send(Come(giveUp: () => cut++), new byte[50_000]);
        Assert.NotEqual(0, cut);
    }

    /// <summary>They stay in memory until they are complete.</summary>
    [Fact]
    public async Task Unfinished_long_requests_are_limited()
    {
        var (cut, read, end) = (0, new CountdownEvent(1500), new TaskCompletionSource());
        var requests = Enumerable.Range(0, read.InitialCount).Select(number =>
        {
            var http = Come(giveUp: () => Interlocked.Increment(ref cut));
            if (number % 2 == 0) http.Request.ContentLength = 110_000;
            else http.Request.Headers.TransferEncoding = "chunked";
            return _connections.Admit(http, _ =>
            {
                read.Signal();
                return end.Task;
            });
        }).ToList();
        await Pass(Task.Run(read.Wait), moments: 1000);
        Assert.InRange(cut, 500, 1000);
        end.SetResult();
        await Pass(Task.WhenAll(requests), moments: 100);
    }

    /// <summary>Thousands of open connections can each send one in the same instant, and reading them all would hold up everybody.</summary>
    [Fact]
    public async Task Requests_on_open_connections_wait_for_their_turn_before_they_are_read()
    {
        var (http, sent) = (Come(player: 1), new Pipe());
        var connection = (DefaultConnectionContext)http.Features.GetRequiredFeature<IConnectionItemsFeature>();
        var meter = new Meter(new DuplexPipe(sent.Reader, sent.Writer));
        connection.Items[typeof(Meter)] = meter;
        http.Features.Set<IConnectionLifetimeFeature>(connection);
        await _connections.Admit(http, static _ => Task.CompletedTask);
        var others = Enumerable.Range(0, 3000).Select(_ => _connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();

        await sent.Writer.WriteAsync(new byte[300]);
        var read = meter.ReadAsync().AsTask();
        Assert.False(read.IsCompleted);
        await Pass(read);
        // It takes no second turn.
        Assert.True(_connections.Admit(http, static _ => Task.CompletedTask).IsCompletedSuccessfully);
        await Pass(Task.WhenAll(others), moments: 100);
    }

    /// <summary>Thousands can be cut in the same instant, and an exception would go through all steps of each request.</summary>
    /// <param name="hasTurn">A long request waits again after its first turn.</param>
    [Theory]
    [InlineData(null)]
    [InlineData(true)]
    public async Task A_request_that_is_cut_while_it_waits_for_a_turn_causes_no_exception(bool? hasTurn)
    {
        using var cut = new CancellationTokenSource();
        var (http, sent) = (Come(player: 1), new Pipe());
        http.RequestAborted = cut.Token;
        var meter = new Meter(new DuplexPipe(sent.Reader, sent.Writer)) { HasTurn = hasTurn };
        http.Features.GetRequiredFeature<IConnectionItemsFeature>().Items[typeof(Meter)] = meter;
        await sent.Writer.WriteAsync(new byte[Connections.LongestHead]);
        await meter.ReadAsync();
        var others = Enumerable.Range(0, 3000).Select(_ => _connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();

        var request = _connections.Admit(http, static _ => throw new InvalidOperationException("Nobody waits for this."));
        Assert.False(request.IsCompleted);
        await cut.CancelAsync();
        await request;
        await Pass(Task.WhenAll(others), moments: 100);
    }

    /// <summary>A client can cut thousands in the same instant, and each request that fails takes time.</summary>
    [Fact]
    public void Connections_that_break_off_at_once_hold_up_nobody_else()
    {
        const int All = 100;
        var (own, line, ended, before) = (SynchronizationContext.Current, new OneThread(), 0, All);
        SynchronizationContext.SetSynchronizationContext(line);
        try
        {
            using var connections = new Connections(new() { DataFolder = "", IsShared = true }, _limits);
            using var cut = new CancellationTokenSource();
            var pipes = Enumerable.Range(0, All).Select(static _ => new Pipe()).ToList();
            foreach (var pipe in pipes)
                _ = connections.Serve(new DefaultConnectionContext { RemoteEndPoint = From, ConnectionClosed = cut.Token, Transport = new DuplexPipe(pipe.Reader, pipe.Writer) }, Wait);
            foreach (var pipe in pipes) pipe.Writer.Complete(new IOException());
            cut.Cancel();
            line.Post(_ => before = ended, null);
            line.Run();
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(own);
        }
        Assert.Equal(2 * All, ended);
        Assert.InRange(before, 0, All / 10);

        // One request on each connection waits for data, and another one for its turn.
        async Task Wait(ConnectionContext connection)
        {
            connection.ConnectionClosed.Register(() => ended++);
            // Exceptions would take longer than all the rest.
            Assert.True((await connection.Transport.Input.ReadAsync()).IsCompleted);
            ended++;
        }
    }

    /// <summary>A server with a single thread, which does everything in the order in which it comes.</summary>
    sealed class OneThread : SynchronizationContext
    {
        readonly Queue<Action> _waiting = [];

        public override void Post(SendOrPostCallback call, object? state) => _waiting.Enqueue(() => call(state));

        public void Run()
        {
            while (_waiting.TryDequeue(out var next)) next();
        }
    }

    static DefaultHttpContext Come(IHttpUpgradeFeature? call = null, Action? giveUp = null, string home = "10.0.0.1", int? player = null)
    {
        var http = new DefaultHttpContext { Connection = { RemoteIpAddress = IPAddress.Parse(home) } };
        http.Features.Set(call);
        if (player is not null) http.Items[typeof(Limits)] = player;
        var connection = new DefaultConnectionContext();
        connection.Items[typeof(SharedRoom)] = new SharedRoom(1, 1).Take(IPAddress.None, null, 1, giveUp ?? (static () => { }));
        connection.Items[typeof(Meter)] = new Meter(new DuplexPipe(new Pipe().Reader, new Pipe().Writer));
        http.Features.Set<IConnectionItemsFeature>(connection);
        return http;
    }

    sealed record DuplexPipe(PipeReader Input, PipeWriter Output) : IDuplexPipe;

    /// <summary>A request for a relay connection.</summary>
    sealed class Call : IHttpUpgradeFeature
    {
        public bool IsUpgradableRequest => true;
        public Task<Stream> UpgradeAsync() => Task.FromResult(Stream.Null);
    }
}
