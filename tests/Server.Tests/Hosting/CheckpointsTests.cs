using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Hosting;

public class CheckpointsTests
{
    /// <summary>Without a pause, more would be written than the disk can move. Without a turn, players would wait for seconds.</summary>
    [Fact]
    public async Task Writers_go_on_with_pauses_while_a_slow_disk_catches_up()
    {
        var (writers, clock, disk) = (new WaitingLine(), new FakeTimeProvider(), new TaskCompletionSource());
        var slow = Checkpoints.SlowDown(writers, disk.Task, clock);
        var change = Write();
        Assert.False(change.IsCompleted);
        clock.Advance(TimeSpan.FromSeconds(.1));
        await change;
        Assert.False(slow.IsCompleted);
        disk.SetResult();
        await slow;
        await Write();

        async Task Write()
        {
            using var turn = await writers.Join(IPAddress.Loopback);
        }
    }
}
