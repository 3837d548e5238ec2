using System.Net;
using Dorvane.Server.Hosting;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Tests;

public class LimitsTests
{
    /// <summary>Whose moves come too late has lost the battle.</summary>
    [Fact]
    public async Task Nobody_is_heard_late_because_neighbours_say_much()
    {
        using var limits = new Limits(new() { DataFolder = "", IsAlone = true }, null!);
        var talkers = Enumerable.Range(1, 40).Select(player => Say(player, 100)).ToList();
        var neighbour = Say(0, 5);
        await neighbour;
        Assert.Contains(talkers, static talker => !talker.IsCompleted);
        await Task.WhenAll(talkers);

        Task Say(int player, int cost) => limits.Listen(new DefaultHttpContext { Connection = { RemoteIpAddress = IPAddress.Parse("10.0.0.1") } }, player, cost, default);
    }
}
