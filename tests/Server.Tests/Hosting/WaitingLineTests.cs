using System.Net;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Hosting;

public class WaitingLineTests
{
    [Theory]
    // An address with many turns waiting goes no sooner.
    [InlineData("", "a1 a2 a3 b1 b2 c1", "a1 b1 c1 a2 b2 a3")]
    // An address that comes seldom goes first.
    [InlineData("c a b a b", "a1 a2 b1 b2 c1", "c1 a1 b1 a2 b2")]
    // Short turns go on while others have long ones.
    [InlineData("", "A1 A2 B1 B2 c1 c2 c3", "A1 B1 c1 c2 c3 A2 B2")]
    // Players at one address take turns in the same way.
    [InlineData("", "a1 a2 a3 b1 b2 c1", "a1 b1 c1 a2 b2 a3", true)]
    [InlineData("", "A1 A2 A3 B1 B2 B3 c1 c2 c3", "A1 B1 c1 c2 c3 A2 B2 A3 B3", true)]
    public async Task Addresses_and_players_take_turns(string before, string waiting, string turns, bool isOneHome = false)
    {
        var clock = new SetClock();
        var line = new WaitingLine("Test", clock: clock);
        List<string> all = [];
        foreach (var name in before.Split(' ', StringSplitOptions.RemoveEmptyEntries)) await Write(name);
        all.Clear();
        var first = await line.Join(IPAddress.None);
        var writers = waiting.Split(' ').Select(Write).ToList();
        await first.DisposeAsync();
        await Task.WhenAll(writers);
        line.Close();
        Assert.Equal(turns, string.Join(' ', all));

        async Task Write(string name)
        {
            await using var turn = await (isOneHome ? line.Join(IPAddress.Loopback, name[0]) : line.Join(IPAddress.Parse($"10.0.0.{(int)name[0]}")));
            // Capitals stand for long turns.
            if (char.IsUpper(name[0])) clock.Pass(.01);
            all.Add(name);
        }
    }

    /// <summary>Somebody begins sign-ins all the time and abandons them.</summary>
    [Fact]
    public async Task Newcomers_dont_wait_for_all_later_ones_or_for_those_who_have_left()
    {
        var clock = new SetClock();
        var line = new WaitingLine("Test", clock: clock);
        List<char> all = [];
        var first = await line.Join(IPAddress.None);
        // Capitals are still there, so their turns take time.
        var newcomers = "abCDEF".Select(Enter).ToList();
        await first.DisposeAsync();
        await Task.WhenAll(newcomers);
        line.Close();
        Assert.Equal("FabCED", string.Concat(all));

        async Task Enter(char name)
        {
            await using var turn = await line.Join(IPAddress.Loopback, isNewcomer: true);
            if (char.IsUpper(name)) clock.Pass(.01);
            all.Add(name);
        }
    }

    [Fact]
    public async Task Only_the_allowed_number_of_turns_run_at_once()
    {
        var line = new WaitingLine("Test", atOnce: 2);
        var (one, two) = (await line.Join(IPAddress.None), await line.Join(IPAddress.None));
        var three = Join();
        Assert.NotSame(three, await Task.WhenAny(three, Task.Delay(300)));
        await one.DisposeAsync();
        await (await three).DisposeAsync();
        await two.DisposeAsync();
        line.Close();

        async Task<WaitingLine.Turn> Join() => await line.Join(IPAddress.None);
    }

    /// <summary>Otherwise passwords and pictures from one address would take the processor from everybody's short requests.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Slow_work_leaves_the_processor_to_others(bool isPatient)
    {
        if (!OperatingSystem.IsLinux()) return;
        var line = new WaitingLine("Test", isPatient: isPatient);
        var first = await line.Join(IPAddress.None);
        // Only turns that have to wait run on the queue's own thread.
        var second = GetNiceness();
        await first.DisposeAsync();
        Assert.Equal(isPatient, await second > GetOwn());
        line.Close();

        async Task<int> GetNiceness()
        {
            await using var turn = await line.Join(IPAddress.None);
            return GetOwn();
        }

        // The 19th value. The second one is a name in brackets.
        static int GetOwn() => int.Parse(File.ReadAllText("/proc/thread-self/stat").Split(") ")[1].Split(' ')[16]);
    }

    /// <summary>Some turns begin at once, some have to wait, and some continue on another thread.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public async Task Every_caller_gets_a_turn_under_load(int atOnce)
    {
        var line = new WaitingLine("Test", atOnce);
        var (now, most) = (0, 0);
        await Task.WhenAll(Enumerable.Range(0, 10).Select(home => Task.Run(async () =>
        {
            for (var i = 0; i < 2000; i++)
            {
                await using var turn = await line.Join(new(home));
                var together = Interlocked.Increment(ref now);
                if (together > most) most = together;
                if (i % 3 == 0) await Task.Yield();
                Interlocked.Decrement(ref now);
            }
        }))).WaitAsync(TimeSpan.FromMinutes(1));
        line.Close();
        Assert.InRange(most, 1, atOnce);
    }
}
