using System.Net;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Arena;

public class SharedRoomTests
{
    [Theory]
    [InlineData("a1 a2 b1 c1", "a1")]
    // A connection that was used recently stays.
    [InlineData("a1 a2 b1 a1 c1", "a2")]
    // A connection that has ended makes room.
    [InlineData("a1 a2 b1 -a2 c1", "")]
    // One address has two places at most, however much room there is.
    [InlineData("a1 a2 a3 a4", "a1 a2")]
    // Of two players at one address, the one with more connections loses one first.
    [InlineData("a1 aA aB", "aA")]
    public void The_least_recently_used_connection_of_the_largest_holder_is_closed_first(string steps, string lost)
    {
        var room = new SharedRoom(most: 3, mostOfOne: 2);
        var places = new Dictionary<string, SharedRoom.Place>();
        List<string> all = [];
        foreach (var step in steps.Split(' '))
            if (step[0] == '-') places[step[1..]].Dispose();
            else if (places.TryGetValue(step, out var place)) place.Use(null);
            else places[step] = room.Take(IPAddress.Parse($"10.0.0.{(int)step[0]}"), char.IsLetter(step[1]) ? 1 : 2, 1, () => all.Add(step));
        Assert.Equal(lost, string.Join(' ', all));
    }

    [Theory]
    // With equal numbers, the connection that wasn't used for the longest time is closed.
    [InlineData("a1 a2 a3 a1 a4", "a2")]
    // The address with the most loses one, however many players share it.
    [InlineData("a1 a2 a3 b1 b1+", "a1")]
    [InlineData("a1! a2 a3 a4", "a2")]
    // When all others are needed, the newest is closed.
    [InlineData("a1! a2! a3! a4 b1! c1", "a4 c1")]
    // A player who needs several loses one to a neighbour.
    [InlineData("a1! a2! a2+! a3!", "a2!")]
    // An address with too many connections loses needed ones too, but the others first.
    [InlineData("a1! a2 a3! b1! c1", "a2", 2)]
    [InlineData("a1! a2! a3! b1! c1 d1", "a1! c1", 2)]
    public void Needed_connections_are_closed_last(string steps, string lost, int mostNeeded = 4)
    {
        var room = new SharedRoom(most: 4, mostOfOne: 3, mostNeeded: mostNeeded);
        var places = new Dictionary<string, SharedRoom.Place>();
        List<string> all = [];
        foreach (var step in steps.Split(' '))
            if (places.TryGetValue(step, out var place)) place.Use(null);
            else (places[step] = room.Take(IPAddress.Parse($"10.0.0.{(int)step[0]}"), step[1], 1, () => all.Add(step))).IsNeeded = () => step.EndsWith('!');
        Assert.Equal(lost, string.Join(' ', all));
    }

    /// <summary>A hundred accounts hold one connection each, and a neighbour has a few.</summary>
    [Fact]
    public void Many_accounts_at_one_address_dont_displace_another_players_usual_connections()
    {
        var room = new SharedRoom(most: 1000, mostOfOne: 100, usual: 10);
        List<string> lost = [];
        for (var account = 1; account <= 100; account++) room.Take(IPAddress.Parse("10.0.0.1"), account, 1, () => lost.Add("theirs"));
        for (var place = 0; place < 12; place++) room.Take(IPAddress.Parse("10.0.0.1"), 0, 1, () => lost.Add("his"));
        Assert.Equal([.. Enumerable.Repeat("theirs", 10), "his", "his"], lost);
    }
}
