/*
 * Checks how Limits, Connections and Guesses share the server among players, connections and
 * addresses. The pattern is mostly the same: a crowd is started without awaiting it, somebody else
 * then asks for a little, and part of the crowd must still be waiting when he is done. Come builds
 * the request contexts, nearly all from one address, so that the players compete behind it. Tests
 * that would take long end the crowd with a token or a TaskCompletionSource.
 */
using System.IO.Pipelines;
using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;

namespace Dorvane.Server.Tests;

public class LimitsTests
{
    /// <summary>A player whose moves arrive too late loses the battle.</summary>
    [Fact]
    public async Task Relay_messages_are_not_delayed_by_busy_neighbours()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        using var stop = new CancellationTokenSource();
        // All of these take a quarter of a minute.
        var talkers = Enumerable.Range(0, 800).Select(text => Say(1 + text % 40, 100)).ToList();
        // Comes after 800 messages, 20 from each of 40 players at the same address, and still has
        // to be heard before they are through.
        await Say(0, 5);
        Assert.Contains(talkers, static talker => !talker.IsCompleted);
        await stop.CancelAsync();
        // Cancelled messages end with an exception, which is caught for each so that WhenAll
        // doesn't throw.
        await Task.WhenAll(talkers.Select(static talker => Record.ExceptionAsync(() => talker)));

        Task Say(int player, int cost) => limits.Listen(Come(), player, cost, stop.Token);
    }

    /// <summary>Many of them can arrive in one piece, and each has an answer.</summary>
    [Fact]
    public async Task Short_relay_messages_add_up()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        var line = Come();
        // Together they cost 1800, all on one connection and for one player. A price of 3 alone
        // would hardly be noticed.
        var words = Enumerable.Range(0, 600).Select(_ => limits.Listen(line, 1, 3, default)).ToList();
        Assert.Contains(words, static word => !word.IsCompleted);
        await Task.WhenAll(words);
    }

    /// <summary>Otherwise thousands of connections that send at once would take every thread, and moves in battles would come too late.</summary>
    [Fact]
    public async Task Addresses_take_turns_at_the_relay()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        // Asks until the first turn has to wait. That one is in the list too, so the count is one
        // more than the turns that were given: with 8 processors at most 9.
        var turns = new List<Task<IAsyncDisposable?>>();
        while (turns.Count < 1000 && turns.TrueForAll(static turn => turn.IsCompleted)) turns.Add(limits.Relay(Come()));
        Assert.InRange(turns.Count, 2, Environment.ProcessorCount + 1);
        for (var more = 0; more < 50; more++) turns.Add(limits.Relay(Come()));
        // Joins after more than 50 waiting turns of the other address, and is from the only other
        // one.
        var player = limits.Relay(Come(home: "10.0.0.2"));
        // The address that has had the least is next.
        await (await turns[0])!.DisposeAsync();
        // The neighbours are looked at while the player still holds his turn, since giving it back
        // would let another of them go.
        await using (await player) Assert.Contains(turns, static turn => !turn.IsCompleted);
        // Each turn that is given back lets a later one finish, so they have to be disposed one by
        // one in this order. The first is disposed for the second time here, which must do no
        // harm.
        foreach (var turn in turns) await (await turn)!.DisposeAsync();
    }

    /// <summary>Runs a test that looks at who is first. xunit resumes an awaiting test only when others leave it a thread, and by then nobody waits any more.</summary>
    static Task Free(Func<Task> test) => Task.Run(test);

    [Fact]
    public Task New_connections_do_not_wait_for_neighbours_requests() => Free(async () =>
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var neighbour = Enumerable.Range(0, 3000).Select(_ => connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        await Connect(connections, new Pipe().Reader, static _ => Task.CompletedTask);
        // Shows that the connection was served while requests from its address were still queued;
        // had they all been done, the test would prove nothing.
        Assert.Contains(neighbour, static request => !request.IsCompleted);
        await Task.WhenAll(neighbour);
    });

    /// <summary>Otherwise a client would reopen each closed connection at once, and others would find no place.</summary>
    [Fact]
    public async Task Connections_opened_without_a_pause_are_slowed_down()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var taken = 0;
        var crowd = Enumerable.Range(0, 3000).Select(_ => Connect(connections, new Pipe().Reader, _ => Task.FromResult(taken++))).ToList();
        // Looks right after the start, before the waiting ones are let in: some are served at
        // once, but at most a third of them.
        Assert.InRange(taken, 1, 1000);
        await Task.WhenAll(crowd);
        // Not all of them can wait, because each has an open file.
        Assert.InRange(taken, 700, 2000);
    }

    static async Task Connect(Connections connections, PipeReader input, ConnectionDelegate serve, string home = "10.0.0.1")
    {
        var from = new IPEndPoint(IPAddress.Parse(home), 1);
        // LetIn may wait, and false means that there is no place. Such a connection is never
        // served, so it isn't counted by the tests.
        if (await connections.LetIn(from, static () => false, default))
            await connections.Serve(new DefaultConnectionContext("", new DuplexPipe(input, new Pipe().Writer), new DuplexPipe(input, new Pipe().Writer)) { RemoteEndPoint = from }, serve);
    }

    /// <summary>A client behind the same address sends as many requests as it can.</summary>
    [Fact]
    public Task Entering_the_arena_does_not_wait_for_neighbours_requests() => Free(async () =>
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        // All of these belong to player 1, while player 7 enters from the same address.
        var neighbour = Enumerable.Range(0, 3000).Select(_ => connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        // The cost of entering the arena.
        await limits.Listen(Come(), 7, 100, default);
        Assert.Contains(neighbour, static request => !request.IsCompleted);
        await Task.WhenAll(neighbour);
    });

    /// <summary>Many short answers count as much as a few long ones.</summary>
    [Theory]
    [InlineData(10_000, 1000)]
    [InlineData(100_000, 100)]
    public Task Long_answers_to_a_neighbour_do_not_delay_others(int length, int times) => Free(async () =>
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        using var end = new CancellationTokenSource();
        // Both cases ask for the same ten million bytes, once in 1000 answers and once in 100.
        var neighbour = Enumerable.Range(0, times).Select(_ => Fetch(length, player: 1)).ToList();
        // One fetch has no player and the next has another player than the crowd, so both kinds
        // must get past it.
        await Fetch(50_000);
        await Fetch(50_000, player: 2);
        Assert.Contains(neighbour, static answer => !answer.IsCompleted);
        await end.CancelAsync();
        // Nothing catches exceptions here, so Pace has to end quietly when its request is aborted.
        await Task.WhenAll(neighbour);

        Task Fetch(int length, int? player = null)
        {
            var http = Come();
            // Limits finds the player's number under this key; null stands for a request without a
            // player.
            http.Items[typeof(Limits)] = player;
            (http.Response.ContentLength, http.RequestAborted) = (length, end.Token);
            return limits.Pace(http);
        }
    });

    /// <summary>A player whose requests are refused can't report a victory either, and hundreds of relay connections take only a few accounts.</summary>
    [Fact]
    public async Task Relay_connections_do_not_block_a_neighbours_requests()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true, MostConnections = 500 };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var end = new TaskCompletionSource();
        // One more than MostConnections allows. The admitted ones stay open until end is set.
        var lines = Enumerable.Range(0, 501).Select(_ => connections.Admit(Come(new Call()), _ => end.Task)).ToList();
        await connections.Admit(Come(), static _ => Task.CompletedTask);
        // Only a refused connection can finish before end is set, so this waits for the refusal.
        await Task.WhenAny(lines);
        end.SetResult();
        var faults = await Task.WhenAll(lines.Select(static line => Record.ExceptionAsync(() => line)));
        // Exactly one of the 501 may be refused, and the ordinary request above must not have
        // taken a place from them.
        Assert.Single(faults.OfType<Refusal>());
    }

    [Fact]
    public void A_known_player_can_sign_in_while_a_neighbour_guesses_passwords()
    {
        var guesses = new Guesses(TimeProvider.System);
        var home = IPAddress.Parse("10.0.0.1");
        guesses.CountPassword(home, "pupil");
        // The right password has to be counted before the guessing starts, because it is what
        // makes the pupil known at this address.
        guesses.CountRightPassword(home, "pupil");
        var guess = 0;
        Assert.Throws<Refusal>(() =>
        {
            for (; guess < 1000; guess++)
            {
                // A new name each time, so the limit must come from the address and not from a
                // single account. If 1000 guesses pass, Assert.Throws fails.
                guesses.CountPassword(home, "victim" + guess);
                guesses.CountWrongPassword(home, "victim" + guess);
            }
        });
        // Passes if it doesn't throw, although the address has just been refused.
        guesses.CountPassword(home, "pupil");
    }

    /// <summary>Otherwise thousands of connections that read nothing would fill the memory.</summary>
    [Fact]
    public void Relay_messages_count_as_memory_until_they_are_sent()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var cut = 0;
        var keep = connections.Keep(Come(giveUp: () => cut++));
        // A hundred million bytes pass through, but each message is released before the next, so
        // no more than one million count at a time.
        for (var text = 0; text < 100; text++) keep(1_000_000)!.Dispose();
        Assert.Equal(0, cut);
        // The same amount again, now without releasing anything, so it adds up until the
        // connection is given up.
        for (var text = 0; text < 100; text++) keep(1_000_000);
        Assert.NotEqual(0, cut);
    }

    /// <summary>Thousands of connections can each have one.</summary>
    [Fact]
    public void Unread_answers_of_medium_length_are_limited_too()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var cut = 0;
        // Each connection holds only 50,000 bytes, but together they hold 125 million, so the
        // limit has to look at all of them.
        for (var answer = 0; answer < 2500; answer++) connections.Send(Come(giveUp: () => cut++), new byte[50_000]);
        Assert.NotEqual(0, cut);
    }

    /// <summary>They stay in memory until they are complete.</summary>
    [Fact]
    public async Task Unfinished_long_requests_are_limited()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var (cut, end) = (0, new TaskCompletionSource());
        var requests = Enumerable.Range(0, 1500).Select(number =>
        {
            var http = Come(giveUp: () => cut++);
            // Half of the requests declare a length and the other half, being chunked, have none,
            // so neither kind may escape the count.
            if (number % 2 == 0) http.Request.ContentLength = 110_000;
            else http.Request.Headers.TransferEncoding = "chunked";
            return connections.Admit(http, _ => end.Task);
        }).ToList();
        // At least 500 requests must be given up and at least 500 spared, while all are still
        // unfinished.
        Assert.InRange(cut, 500, 1000);
        end.SetResult();
        await Task.WhenAll(requests);
    }

    /// <summary>
    /// Builds a request with what the server otherwise attaches to its connection: a place in a
    /// SharedRoom and a Meter. The room is new for each call, so requests share nothing through it.
    /// The server calls giveUp to cut the connection, which is how tests count the cuts.
    /// </summary>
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
        /// <summary>
        /// This is what marks the request as one for a relay connection; without a Call the context
        /// has no such feature and counts as an ordinary request.
        /// </summary>
        public bool IsUpgradableRequest => true;
        public Task<Stream> UpgradeAsync() => Task.FromResult(Stream.Null);
    }
}
