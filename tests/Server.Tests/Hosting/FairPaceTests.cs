using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Hosting;

public class FairPaceTests
{
    static readonly IPAddress Greedy = IPAddress.Parse("10.0.0.1"), Other = IPAddress.Parse("10.0.0.2");

    readonly FakeTimeProvider _clock = new();

    /// <summary>Lets time pass until the turn has come.</summary>
    async Task<bool> Pass(Task<bool> turn)
    {
        for (var moment = 0; moment < 100_000 && !turn.IsCompleted; moment++) _clock.Advance(FairPace.Moment);
        Assert.True(turn.IsCompleted);
        return await turn;
    }

    async Task PassAll(IEnumerable<Task<bool>> turns)
    {
        foreach (var turn in turns) Assert.True(await Pass(turn));
    }

    [Fact]
    public async Task One_address_does_not_slow_down_another()
    {
        using var pace = new FairPace(_clock, 1000, atOnce: 200);
        var greedy = Enumerable.Range(0, 1000).Select(_ => pace.Wait(Greedy, default).AsTask()).ToList();
        Assert.True(await Pass(pace.Wait(Other, default).AsTask()));
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 250);
        await PassAll(greedy);
    }

    /// <summary>What an address has had is forgotten now and then, but never who waits there.</summary>
    [Fact]
    public async Task Whoever_waits_for_minutes_gets_a_turn_in_the_end()
    {
        using var pace = new FairPace(_clock, 10, atOnce: 10);
        await PassAll([.. Enumerable.Range(0, 2000).Select(turn => pace.Wait(Greedy, default, player: turn % 3).AsTask())]);
    }

    /// <summary>All addresses together have used up more than their turns of a moment.</summary>
    [Fact]
    public async Task An_occasional_request_is_not_delayed_by_long_answers_to_others()
    {
        using var pace = new FairPace(_clock, 1000, atOnce: 200);
        await pace.Wait(Greedy, default, cost: 1000);
        Assert.True(pace.Wait(Other, default).IsCompleted);
    }

    /// <summary>Many addresses load long lists, each the next one as soon as it has the last. Meanwhile a game starts elsewhere, or somebody looks at the arena's leaderboard.</summary>
    /// <param name="addresses">How many load lists.</param>
    /// <param name="pieces">What the player asks for, one after the other.</param>
    /// <param name="cost">In turns, of each piece.</param>
    [Theory]
    [InlineData(30, 10, 4)]
    [InlineData(10, 40, 10)]
    public void An_occasional_list_does_not_wait_for_busy_addresses_each_time(int addresses, int pieces, int cost)
    {
        using var pace = Limits.PaceAnswers(_clock);
        var busy = Enumerable.Range(0, addresses).Select(Load).ToArray();
        for (var moment = 0; moment < 500; moment++) GoOn();
        var waited = 0;
        for (var piece = 0; piece < pieces; piece++)
            for (var turn = pace.Wait(Other, default, cost: cost).AsTask(); !turn.IsCompleted; waited++) GoOn();
        Assert.InRange(waited, 0, 60);

        Task<bool> Load(int home) => pace.Wait(IPAddress.Parse($"10.0.1.{home}"), default, cost: 10).AsTask();
        void GoOn()
        {
            _clock.Advance(FairPace.Moment);
            for (var home = 0; home < busy.Length; home++)
                if (busy[home].IsCompleted) busy[home] = Load(home);
        }
    }

    /// <summary>A player has just asked for some dozens of things when a hundred addresses come that have had nothing yet.</summary>
    [Fact]
    public void A_player_waits_for_one_short_request_of_each_new_address_at_most()
    {
        using var pace = new FairPace(_clock, 1000, atOnce: 200);
        for (var request = 0; request < 50; request++)
        {
            _ = pace.Wait(Other, default);
            _clock.Advance(FairPace.Moment);
        }
        for (var request = 0; request < 5000; request++) _ = pace.Wait(IPAddress.Parse($"10.0.1.{request % 100}"), default);
        var (turn, waited) = (pace.Wait(Other, default).AsTask(), 0);
        for (; !turn.IsCompleted; waited++) _clock.Advance(FairPace.Moment);
        Assert.InRange(waited, 0, 10);
    }

    /// <summary>Sixty players at one address fetch their longest lists without a pause.</summary>
    [Fact]
    public async Task A_player_who_has_had_little_waits_for_a_few_turns_of_each_neighbour_at_most()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 1);
        var greedy = Enumerable.Range(0, 600).Select(turn => pace.Wait(Greedy, default, player: 1 + turn % 60).AsTask()).ToList();
        await Pass(pace.Wait(Greedy, default, player: 100).AsTask());
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 300);
    }

    /// <summary>Each of them has turns of his own left for ordinary play, so all their requests look like a hundred games that start.</summary>
    [Fact]
    public async Task Busy_neighbours_do_not_become_equal_to_a_starting_game_by_a_short_pause()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 1, own: 100, ownASecond: 1);
        await PassAll(Ask(20));
        _clock.Advance(TimeSpan.FromSeconds(1));
        var greedy = Ask(20);
        for (var request = 0; request < 10; request++) await Pass(pace.Wait(Greedy, default, player: 1000).AsTask());
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 100);

        List<Task<bool>> Ask(int times) => [.. Enumerable.Range(0, 100 * times).Select(turn => pace.Wait(Greedy, default, player: 1 + turn % 100).AsTask())];
    }

    /// <summary>Otherwise many addresses that each ask for little would take every processor for a while.</summary>
    [Fact]
    public async Task All_addresses_together_have_a_limit()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 500);
        var crowd = Enumerable.Range(0, 20).SelectMany(home => Enumerable.Range(0, 20).Select(_ => pace.Wait(IPAddress.Parse($"10.0.1.{home}"), default).AsTask())).ToList();
        Assert.InRange(crowd.Count(static turn => turn.IsCompleted), 1, 40);
        // A request from another address waits for only a few of each.
        Assert.True(await Pass(pace.Wait(Other, default).AsTask()));
        Assert.Contains(crowd, static turn => !turn.IsCompleted);
        await PassAll(crowd);
    }

    /// <summary>A busy server gives out the turns of a moment late. If it made up for that, it would stay busy, and an occasional request would wait for a processor.</summary>
    [Fact]
    public void After_a_long_moment_no_more_go_on_than_after_others()
    {
        using var pace = new FairPace(_clock, 1000, atOnce: 200);
        var crowd = Enumerable.Range(0, 400).Select(number => pace.Wait(IPAddress.Parse($"10.0.1.{number % 20}"), default).AsTask()).ToList();
        var before = crowd.Count(static turn => turn.IsCompleted);
        _clock.Advance(10 * FairPace.Moment);
        Assert.InRange(crowd.Count(static turn => turn.IsCompleted) - before, 1, 20);
    }

    [Fact]
    public void More_go_on_as_long_as_the_server_is_not_busy()
    {
        Assert.InRange(Pass(1), 2 * Pass(2), 3 * Pass(2));

        // How many of a crowd's requests go on in 200 moments that last longer than they should.
        int Pass(int times)
        {
            using var pace = new FairPace(_clock, 100, atOnce: 100, whileIdle: 3);
            var crowd = Enumerable.Range(0, 2000).Select(number => pace.Wait(IPAddress.Parse($"10.0.1.{number % 20}"), default).AsTask()).ToList();
            for (var moment = 0; moment < 200; moment++) _clock.Advance(times * FairPace.Moment);
            return crowd.Count(static turn => turn.IsCompleted);
        }
    }

    /// <summary>The neighbours send requests all day long, with and without an account.</summary>
    [Fact]
    public async Task A_new_connection_does_not_wait_for_busy_neighbours()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 1);
        var greedy = Enumerable.Range(0, 300).Select(number => pace.Wait(Greedy, default, player: number % 100).AsTask()).ToList();
        await Pass(pace.Wait(Greedy, default, isNewcomer: true).AsTask());
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 5);
    }

    /// <summary>A neighbour begins sign-ins all the time and leaves, while others there are busy.</summary>
    [Fact]
    public async Task A_new_connection_does_not_wait_for_those_that_were_abandoned()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 1);
        // Takes all turns of the first moments.
        await pace.Wait(Other, default, cost: 10);
        var greedy = Enumerable.Range(0, 300).Select(number => pace.Wait(Greedy, default, player: 1 + number % 100).AsTask()).ToList();
        var newcomer = Come(hasLeft: false);
        // These came later, so their turns are first.
        for (var left = 0; left < 30; left++) _ = Come(hasLeft: true);
        await Pass(newcomer);
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 0, 10);

        Task<bool> Come(bool hasLeft) => pace.Wait(Greedy, default, cost: 5, hasLeft: () => hasLeft, isNewcomer: true).AsTask();
    }

    /// <summary>A neighbour opens as many of them as it can.</summary>
    [Fact]
    public async Task New_connections_do_not_hold_up_the_players()
    {
        using var pace = new FairPace(_clock, 100, atOnce: 1);
        var crowd = Enumerable.Range(0, 300).Select(_ => pace.Wait(Greedy, default, isNewcomer: true).AsTask()).ToList();
        await Pass(pace.Wait(Greedy, default, player: 1).AsTask());
        Assert.InRange(crowd.Count(static turn => turn.IsCompleted), 1, 20);
    }

    /// <summary>Otherwise a client that sends and cancels thousands of requests would hold up its neighbours.</summary>
    [Fact]
    public async Task Cancelled_requests_take_no_turns()
    {
        using var pace = new FairPace(_clock, 10, atOnce: 1);
        using var stop = new CancellationTokenSource();
        var lost = Enumerable.Range(0, 3000).Select(_ => pace.Wait(Greedy, stop.Token).AsTask()).ToList();
        await stop.CancelAsync();
        var (asked, next) = (_clock.GetUtcNow(), pace.Wait(Greedy, default).AsTask());
        Assert.True(await Pass(next));
        Assert.InRange(_clock.GetUtcNow() - asked, TimeSpan.Zero, TimeSpan.FromSeconds(1));
        // Exceptions would take longer than all the rest.
        Assert.Contains(lost, static turn => turn is { IsCompletedSuccessfully: true, Result: false });
    }

    /// <summary>Behind a proxy, each waiting request takes one of its connections.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task When_too_many_wait_only_who_has_several_is_refused(bool areNew)
    {
        using var pace = new FairPace(_clock, 10, atOnce: 1, mostWaiting: 100);
        var greedy = Enumerable.Range(0, 300).Select(_ => Ask(1)).ToList();
        var occasional = Ask(2);
        var late = Ask(1);
        var refused = greedy.Where(static turn => turn.IsCompletedSuccessfully && !turn.Result).ToList();
        Assert.InRange(refused.Count, 190, 202);
        // These have waited longest.
        Assert.Equal(greedy.SkipWhile(static turn => turn.Result).Take(refused.Count), refused);
        await PassAll([occasional, late, .. greedy.Except(refused)]);

        Task<bool> Ask(int player) => pace.Wait(Greedy, default, player: areNew ? 0 : player, isNewcomer: areNew, mayBeRefused: true).AsTask();
    }
}
