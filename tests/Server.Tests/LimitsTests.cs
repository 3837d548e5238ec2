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
    /// <summary>Whose moves come too late has lost the battle.</summary>
    [Fact]
    public async Task Nobody_is_heard_late_because_neighbours_say_much()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        using var stop = new CancellationTokenSource();
        // To hear all of this takes a quarter of a minute.
        var talkers = Enumerable.Range(0, 800).Select(text => Say(1 + text % 40, 100)).ToList();
        await Say(0, 5);
        Assert.Contains(talkers, static talker => !talker.IsCompleted);
        await stop.CancelAsync();
        await Task.WhenAll(talkers.Select(static talker => Record.ExceptionAsync(() => talker)));

        Task Say(int player, int cost) => limits.Listen(Come(), player, cost, stop.Token);
    }

    /// <summary>A line brings many of them in one piece, and each has an answer.</summary>
    [Fact]
    public async Task Short_words_count_together()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        var line = Come();
        var words = Enumerable.Range(0, 600).Select(_ => limits.Listen(line, 1, 3, default)).ToList();
        Assert.Contains(words, static word => !word.IsCompleted);
        await Task.WhenAll(words);
    }

    /// <summary>Thousands of lines that all say something at once would have every thread otherwise, and whose move comes last has lost the battle.</summary>
    [Fact]
    public async Task The_relay_works_for_one_address_after_the_other()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        var turns = new List<Task<IAsyncDisposable?>>();
        while (turns.Count < 1000 && turns.TrueForAll(static turn => turn.IsCompleted)) turns.Add(limits.Relay(Come()));
        Assert.InRange(turns.Count, 2, Environment.ProcessorCount + 1);
        for (var more = 0; more < 50; more++) turns.Add(limits.Relay(Come()));
        var player = limits.Relay(Come(home: "10.0.0.2"));
        // Who has had the least is next.
        await (await turns[0])!.DisposeAsync();
        await using (await player) Assert.Contains(turns, static turn => !turn.IsCompleted);
        foreach (var turn in turns) await (await turn)!.DisposeAsync();
    }

    /// <summary>Who opens a connection needn't stand behind all that is asked on others.</summary>
    [Fact]
    public async Task Nobody_who_comes_waits_for_all_that_neighbours_ask()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var neighbour = Enumerable.Range(0, 1500).Select(_ => connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        await Connect(connections, new Pipe().Reader, static _ => Task.CompletedTask);
        Assert.Contains(neighbour, static request => !request.IsCompleted);
        await Task.WhenAll(neighbour);
    }

    /// <summary>Each that is taken from him would come again at once, and nobody else would find the door.</summary>
    [Fact]
    public async Task Who_opens_connections_without_a_pause_gets_them_more_slowly()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var taken = 0;
        var crowd = Enumerable.Range(0, 3000).Select(_ => Connect(connections, new Pipe().Reader, _ => Task.FromResult(taken++))).ToList();
        Assert.InRange(taken, 1, 1000);
        await Task.WhenAll(crowd);
        // The computer has no room for all that wait.
        Assert.InRange(taken, 700, 2000);
    }

    static async Task Connect(Connections connections, PipeReader input, ConnectionDelegate serve, string home = "10.0.0.1")
    {
        var from = new IPEndPoint(IPAddress.Parse(home), 1);
        if (await connections.LetIn(from, static () => false, default))
            await connections.Serve(new DefaultConnectionContext("", new DuplexPipe(input, new Pipe().Writer), new DuplexPipe(input, new Pipe().Writer)) { RemoteEndPoint = from }, serve);
    }

    /// <summary>Somebody behind the same address asks for as much as it can get.</summary>
    [Fact]
    public async Task Nobody_who_plays_waits_for_all_that_neighbours_ask()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var neighbour = Enumerable.Range(0, 1500).Select(_ => connections.Admit(Come(player: 1), static _ => Task.CompletedTask)).ToList();
        // It enters the arena.
        await limits.Listen(Come(), 7, 100, default);
        Assert.Contains(neighbour, static request => !request.IsCompleted);
        await Task.WhenAll(neighbour);
    }

    /// <summary>Short answers count too.</summary>
    [Theory]
    [InlineData(10_000, 1000)]
    [InlineData(100_000, 100)]
    public async Task Nobody_waits_for_all_that_a_neighbour_fetches(int length, int times)
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true }, null!);
        using var end = new CancellationTokenSource();
        var neighbour = Enumerable.Range(0, times).Select(_ => Fetch(length, player: 1)).ToList();
        await Fetch(50_000);
        await Fetch(50_000, player: 2);
        Assert.Contains(neighbour, static answer => !answer.IsCompleted);
        await end.CancelAsync();
        await Task.WhenAll(neighbour);

        Task Fetch(int length, int? player = null)
        {
            var http = Come();
            http.Items[typeof(Limits)] = player;
            (http.Response.ContentLength, http.RequestAborted) = (length, end.Token);
            return limits.Pace(http);
        }
    }

    /// <summary>Whose requests are refused can't report a victory either, and hundreds of lines cost nothing but a few accounts.</summary>
    [Fact]
    public async Task Nobody_is_locked_out_by_a_neighbours_lines()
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

    [Fact]
    public void Who_has_signed_in_before_does_so_beside_a_neighbour_who_tries_passwords()
    {
        var guesses = new Guesses(TimeProvider.System);
        var home = IPAddress.Parse("10.0.0.1");
        guesses.CountPassword(home, "pupil");
        guesses.CountRightPassword(home, "pupil");
        var guess = 0;
        Assert.Throws<Refusal>(() =>
        {
            for (; guess < 1000; guess++)
            {
                guesses.CountPassword(home, "victim" + guess);
                guesses.CountWrongPassword(home, "victim" + guess);
            }
        });
        guesses.CountPassword(home, "pupil");
    }

    /// <summary>Thousands of lines that take nothing of it would fill the memory.</summary>
    [Fact]
    public void What_somebody_is_told_counts_until_it_has_left()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var cut = 0;
        var keep = connections.Keep(Come(giveUp: () => cut++));
        for (var text = 0; text < 100; text++) keep(1_000_000)!.Dispose();
        Assert.Equal(0, cut);
        for (var text = 0; text < 100; text++) keep(1_000_000);
        Assert.NotEqual(0, cut);
    }

    /// <summary>Of thousands of connections each can wait for one that is not so long.</summary>
    [Fact]
    public void Answers_that_nobody_reads_count_also_when_they_are_not_so_long()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var cut = 0;
        for (var answer = 0; answer < 2500; answer++) connections.Send(Come(giveUp: () => cut++), new byte[50_000]);
        Assert.NotEqual(0, cut);
    }

    /// <summary>They lie in the memory until they are whole.</summary>
    [Fact]
    public async Task Long_requests_that_never_end_are_not_piled_up()
    {
        var options = new ServerOptions { DataFolder = "", IsShared = true };
        using var limits = new Limits(options, null!);
        using var connections = new Connections(options, limits);
        var (cut, end) = (0, new TaskCompletionSource());
        var requests = Enumerable.Range(0, 1500).Select(number =>
        {
            var http = Come(giveUp: () => cut++);
            if (number % 2 == 0) http.Request.ContentLength = 110_000;
            else http.Request.Headers.TransferEncoding = "chunked";
            return connections.Admit(http, _ => end.Task);
        }).ToList();
        Assert.InRange(cut, 500, 1000);
        end.SetResult();
        await Task.WhenAll(requests);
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

    /// <summary>A request for a line.</summary>
    sealed class Call : IHttpUpgradeFeature
    {
        public bool IsUpgradableRequest => true;
        public Task<Stream> UpgradeAsync() => Task.FromResult(Stream.Null);
    }
}
