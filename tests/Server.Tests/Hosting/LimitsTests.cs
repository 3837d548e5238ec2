/*
 * Exercises Limits without a server, by handing it made-up contexts that carry nothing but a
 * client's address. One test goes through the request limiter that Configure installs, the other
 * through the wrapper that ShareConnections puts around a connection handler. The counts belong to
 * a Limits instance, so each test has to use a single one throughout.
 */
using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.RateLimiting;

namespace Dorvane.Server.Tests.Hosting;

public sealed class LimitsTests : IDisposable
{
    readonly Limits _limits = new(new() { DataFolder = "", IsShared = true, MostConnections = 20 });

    public void Dispose() => _limits.Dispose();

    [Fact]
    public async Task An_address_that_asks_too_much_waits_and_is_refused_in_the_end_while_others_go_on()
    {
        using var limits = new Limits(new() { DataFolder = "", IsShared = true });
        var limiter = new RateLimiterOptions();
        limits.Configure(limiter);
        // ToList sends them all off before the first is awaited, so they compete: the first is let
        // in, some wait, and the last is refused.
        var requests = Enumerable.Range(0, 3000).Select(_ => Ask("10.0.0.1")).ToList();
        Assert.True((await requests[0]).IsAcquired);
        Assert.Contains(requests, static request => !request.IsCompleted);
        Assert.False((await requests[^1]).IsAcquired);
        var other = Ask("10.0.0.2");
        Assert.True(other.IsCompleted && (await other).IsAcquired);
        // If a live battle's line were refused too, its player would lose the battle.
        Assert.True(limits.Listen(From("10.0.0.1"), default).IsCompletedSuccessfully);

        Task<System.Threading.RateLimiting.RateLimitLease> Ask(string home) =>
            limiter.GlobalLimiter!.AcquireAsync(From(home)).AsTask();

        static DefaultHttpContext From(string home) => new() { Connection = { RemoteIpAddress = IPAddress.Parse(home) } };
    }

    [Fact]
    public async Task No_address_gets_more_than_half_of_all_connections()
    {
        var (served, end) = (0, new TaskCompletionSource());
        // The handler runs only for connections that are let in, and holds each one open until the
        // end is signalled, so their places stay taken.
        var serve = _limits.ShareConnections(_ =>
        {
            served++;
            return end.Task;
        });
        List<Task> lines = [];
        // The counts add up: 10 is half of 20, the second address fills the other half, and
        // loopback gets all its 30 although the 20 are used up.
        foreach (var (home, expected) in ((string, int)[])[("10.0.0.1", 10), ("10.0.0.2", 20), ("127.0.0.1", 50)])
        {
            for (var line = 0; line < 30; line++) lines.Add(serve(new DefaultConnectionContext { RemoteEndPoint = new IPEndPoint(IPAddress.Parse(home), 1) }));
            Assert.Equal(expected, served);
        }
        // The end stays signalled, so the connection after these returns at once and brings the
        // count from 50 to 51.
        end.SetResult();
        await Task.WhenAll(lines);
        // Those that have ended make room.
        await serve(new DefaultConnectionContext { RemoteEndPoint = new IPEndPoint(IPAddress.Parse("10.0.0.1"), 1) });
        Assert.Equal(51, served);
    }
}
