/*
 * Checks in which order FairPace lets requests go on when more come than its pace allows. Wait
 * gives true for a turn and false for a refusal, and a cancelled token ends the waiting. The tests
 * queue a crowd first, then let a single request ask, and count how much of the crowd is done at
 * that moment. They use real time, so the counts are checked against wide ranges.
 */
using System.Net;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests;

public class FairPaceTests
{
    static readonly IPAddress Greedy = IPAddress.Parse("10.0.0.1"), Other = IPAddress.Parse("10.0.0.2");

    [Fact]
    public async Task Nobody_waits_for_other_addresses()
    {
        using var pace = new FairPace(1000, atOnce: 200);
        // ToList makes all 1000 requests ask now, before the other address does. AsTask is needed
        // because each turn is looked at more than once, which a ValueTask doesn't allow.
        var greedy = Enumerable.Range(0, 1000).Select(_ => pace.Wait(Greedy, default).AsTask()).ToList();
        Assert.True(await pace.Wait(Other, default));
        // Some of the earlier requests are still waiting, so the other address has overtaken them.
        // They are only delayed: in the end each gets its turn.
        Assert.Contains(greedy, static turn => !turn.IsCompleted);
        Assert.All(await Task.WhenAll(greedy), Assert.True);
    }

    /// <summary>All together have had more than a moment brings.</summary>
    [Fact]
    public async Task Who_asks_now_and_then_goes_on_while_others_fetch_long_answers()
    {
        using var pace = new FairPace(1000, atOnce: 200);
        await pace.Wait(Greedy, default, cost: 1000);
        // Not awaited, because the turn has to be there at once, although the other address has
        // just used five times what is allowed at once.
        Assert.True(pace.Wait(Other, default).IsCompleted);
    }

    /// <summary>Sixty players at one address fetch their longest lists without a pause.</summary>
    [Fact]
    public async Task Who_has_had_little_waits_for_a_turn_of_each_neighbour_at_most()
    {
        using var pace = new FairPace(100, atOnce: 1);
        // Players 1 to 60 ask ten times each. Player 100, who comes last, has had nothing yet.
        var greedy = Enumerable.Range(0, 600).Select(turn => pace.Wait(Greedy, default, player: 1 + turn % 60).AsTask()).ToList();
        await pace.Wait(Greedy, default, player: 100);
        // In order of arrival all 600 would be done by now. At most half may be.
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 300);
    }

    /// <summary>They would have every processor for a while, though each address asks for little.</summary>
    [Fact]
    public async Task A_crowd_from_everywhere_goes_on_in_small_groups()
    {
        using var pace = new FairPace(100, atOnce: 500);
        var crowd = Enumerable.Range(0, 20).SelectMany(home => Enumerable.Range(0, 20).Select(_ => pace.Wait(IPAddress.Parse($"10.0.1.{home}"), default).AsTask())).ToList();
        // The 400 requests are fewer than the 500 allowed at once, so that allowance alone would
        // let all of them through. At most 300 may have gone on.
        Assert.InRange(crowd.Count(static turn => turn.IsCompleted), 1, 300);
        // Who comes from elsewhere waits for a few from each address.
        Assert.True(await pace.Wait(Other, default));
        Assert.Contains(crowd, static turn => !turn.IsCompleted);
        Assert.All(await Task.WhenAll(crowd), Assert.True);
    }

    /// <summary>A connection that waits takes a file, and others need some.</summary>
    [Fact]
    public async Task All_who_wait_together_are_not_too_many()
    {
        using var pace = new FairPace(1, atOnce: 1, mostWaiting: 100);
        using var stop = new CancellationTokenSource();
        var turns = Enumerable.Range(0, 20).SelectMany(home => Enumerable.Range(0, 200).Select(_ => pace.Wait(IPAddress.Parse($"10.0.0.{home}"), stop.Token).AsTask())).ToList();
        // Of 4000 requests about 100 may wait, with up to 20 more tolerated. The others have
        // already been answered.
        Assert.InRange(turns.Count(static turn => !turn.IsCompleted), 100, 120);
        await stop.CancelAsync();
        // Cancelled turns throw when awaited. Recording the exceptions lets the test wait for all
        // of them without failing.
        await Task.WhenAll(turns.Select(static turn => Record.ExceptionAsync(() => turn)));
    }

    [Fact]
    public async Task Nobody_is_turned_away_for_an_address_that_fills_all_places()
    {
        using var pace = new FairPace(100, atOnce: 1, mostWaiting: 100);
        var greedy = Enumerable.Range(0, 300).Select(_ => pace.Wait(Greedy, default).AsTask()).ToList();
        Assert.All(await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => pace.Wait(Other, default).AsTask())), Assert.True);
        // The places were full, so somebody had to be refused, and it was the address that had
        // filled them.
        Assert.Contains(false, await Task.WhenAll(greedy));
    }

    /// <summary>His neighbours ask all day long, with and without an account.</summary>
    [Fact]
    public async Task Who_has_just_come_to_sign_in_goes_on()
    {
        using var pace = new FairPace(100, atOnce: 1);
        // A hundred player numbers ask three times each, all before the newcomer at the same
        // address.
        var greedy = Enumerable.Range(0, 300).Select(number => pace.Wait(Greedy, default, player: number % 100).AsTask()).ToList();
        await pace.Wait(Greedy, default, isFirst: true);
        Assert.InRange(greedy.Count(static turn => turn.IsCompleted), 1, 150);
    }

    /// <summary>Neighbours would wait for whoever has asked and hung up thousands of times.</summary>
    [Fact]
    public async Task Nobody_waits_for_those_who_have_given_up()
    {
        using var pace = new FairPace(10, atOnce: 1);
        using var stop = new CancellationTokenSource();
        var lost = Enumerable.Range(0, 3000).Select(_ => pace.Wait(Greedy, stop.Token).AsTask()).ToList();
        await stop.CancelAsync();
        // The time limit makes the test fail if the new request still has to wait behind thousands
        // of abandoned ones.
        Assert.True(await pace.Wait(Greedy, default).AsTask().WaitAsync(TimeSpan.FromMinutes(2)));
        // Makes sure that some requests were really still waiting when they were cancelled.
        Assert.Contains(lost, static turn => turn.IsCanceled);
    }
}
