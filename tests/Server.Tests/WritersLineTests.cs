/*
 * Queues writers from three addresses behind a turn already taken, then checks the order in which
 * they get theirs.
 */
using System.Net;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests;

public class WritersLineTests
{
    [Fact]
    public async Task Addresses_take_turns_however_many_wait_at_one()
    {
        var line = new WritersLine();
        List<string> turns = [];
        await line.Join(IPAddress.None);
        // ToList starts all six here, while the first turn is still held, so they queue in this
        // order.
        var all = new[] { "a1", "a2", "a3", "b1", "b2", "c1" }.Select(Write).ToList();
        line.Leave();
        await Task.WhenAll(all);
        line.Close();
        Assert.Equal(["a1", "b1", "c1", "a2", "b2", "a3"], turns);

        async Task Write(string name)
        {
            await line.Join(IPAddress.Parse($"10.0.0.{(int)name[0]}"));
            turns.Add(name);
            line.Leave();
        }
    }
}
