/*
 * Checks in what order WaitingLine hands out turns and how many are held at once. A turn lasts
 * from the awaited Join until its result is disposed, and both tests record what happens in
 * between.
 */
using System.Net;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Hosting;

public class WaitingLineTests
{
    [Theory]
    // An address with many turns waiting goes no sooner.
    [InlineData("a1 a2 a3 b1 b2 c1", "a1 b1 c1 a2 b2 a3")]
    [InlineData("a1 a2 a3 a4", "a1 a2 a3 a4")]
    public async Task Addresses_take_turns(string waiting, string turns)
    {
        var line = new WaitingLine();
        List<string> all = [];
        // Holds the only turn, so that the writers queue up in the order of the list before one of
        // them can go.
        var first = await line.Join(IPAddress.None);
        var writers = waiting.Split(' ').Select(Write).ToList();
        first.Dispose();
        await Task.WhenAll(writers);
        Assert.Equal(turns, string.Join(' ', all));

        async Task Write(string name)
        {
            using var turn = await line.Join(IPAddress.Parse($"10.0.0.{(int)name[0]}"));
            all.Add(name);
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public async Task Every_caller_gets_a_turn_and_never_too_many_at_once(int atOnce)
    {
        var line = new WaitingLine(atOnce);
        var (now, most) = (0, 0);
        await Task.WhenAll(Enumerable.Range(0, 10).Select(home => Task.Run(async () =>
        {
            for (var i = 0; i < 2000; i++)
            {
                using var turn = await line.Join(new(home));
                var together = Interlocked.Increment(ref now);
                if (together > most) most = together;
                // Gives up the thread while the turn is still held, so that other callers get a
                // chance to overlap with it.
                if (i % 3 == 0) await Task.Yield();
                Interlocked.Decrement(ref now);
            }
        }))).WaitAsync(TimeSpan.FromMinutes(1));
        Assert.InRange(most, 1, atOnce);
    }
}
