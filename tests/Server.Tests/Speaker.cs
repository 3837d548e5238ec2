using System.Collections.Concurrent;
using System.Text.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Arena.Relay;

namespace Dorvane.Server.Tests;

/// <summary>A client of the relay, with all messages that it has got.</summary>
sealed class Speaker
{
    readonly RelayHub _relay;
    readonly RelayClient _client;

    /// <param name="home">The last part of the client's IP address.</param>
    public Speaker(RelayHub relay, int number, byte home = 1)
    {
        (_relay, Number) = (relay, number);
        Data = new() { user_id = number, fighters = [.. Enumerable.Range(1, 4).Select(place => Fighter.Create((Fighter.Class)place, number * 10 + place))] };
        _client = relay.Connect(number, new([10, 0, 0, home]), Texts.Enqueue);
    }

    public int Number { get; }
    public MatchData? Data { get; set; }
    public string Game { get; set; } = "";
    /// <summary>Concurrent, because some messages come on other threads.</summary>
    public ConcurrentQueue<string> Texts { get; } = [];

    public void Say(object message) => _relay.Receive(_client, JsonSerializer.Serialize(message), _ => Data);

    public void Search() => Say(new { m = RelayMethod.QuickMatch, version = 10_000 });

    public void Pass(int number, string fighter, string extra = "", bool isSlow = false) => Say(new
    {
        m = RelayMethod.Move,
        g = Game,
        p = Number,
        d = new { a = 2, t = new object?[] { null }, c = new { no = number, f = fighter }, extra },
        penalty = isSlow,
        mid = 10 + number,
    });

    public IEnumerable<T> Heard<T>(string method) where T : class =>
        Texts.Select(text => Message.Parse(text)!).Where(message => message.method == method).Select(message => message.Read<T>()!);
    public int Count(string method) => Heard<Message>(method).Count();

    /// <summary>Loses the connection.</summary>
    public void Lose()
    {
        _client.IsCut = true;
        _relay.Disconnect(_client);
    }

    /// <summary>Reports that the opponent has stopped playing. Returns whether this player has won by that: "y", "n", or null while it isn't decided.</summary>
    public string? Complain()
    {
        Say(new { m = RelayMethod.TimeoutPing, g = Game, mid = 5 });
        return Heard<Message>(RelayMethod.TimeoutPong).LastOrDefault()?.e;
    }
}
