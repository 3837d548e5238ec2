using System.Text.Json.Serialization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

/// <summary>The names of all messages between the game and the relay.</summary>
public static class RelayMethod
{
    public const string Connect = "connect", Create = "create", CreateResult = "create_result", QuickMatch = "quick_match", CancelQuickMatch = "cancel_quick_match",
        Matched = "matched", Join = "join", Ready = "ready", Start = "start", Leave = "leave", Disconnect = "disconnect", RoundStart = "round_start", TurnOrderReceived = "turn_order_received",
        Move = "move", Missing = "missing", GameEnd = "game_end", Ping = "pi", Pong = "po", TimeoutPing = "pito", TimeoutPong = "poto", Error = "error";
}

/// <summary>What every message of the relay is first read as. Its method says which record holds the rest: see <see cref="Read{T}"/>.</summary>
public sealed class Message
{
    [JsonPropertyName("m")] public string method = "";
    public string clientId = "";
    /// <summary>"error" marks a refusal.</summary>
    public string status = "";
    public string message = "";
    /// <summary>Only on copies of what a client has sent: the number that its sender gave it.</summary>
    [JsonPropertyName("mid")] public int? messageId;
    public string tournament_start_time = "";
    public string tournament_end_time = "";
    /// <summary>When the arena is open, with "tournament_closed".</summary>
    public List<TimeMessage> tournament_times = [];
    public string error = "";
    /// <summary>Of a "poto": "n" when its reader has lost.</summary>
    public string e = "";
    [JsonPropertyName("g")] public string gameId = "";

    /// <summary>As it came.</summary>
    [JsonIgnore] public string Text { get; private set; } = "";

    [JsonIgnore] public bool IsRefusal => status == "error" || method == RelayMethod.Error;

    /// <summary>Null for a text that is no message.</summary>
    public static Message? Parse(string text)
    {
        if (GameJson.TryRead<Message>(text) is not { } message) return null;
        message.Text = text;
        return message;
    }

    /// <summary>The same text as another record. Null when it holds something else: some of it comes from other players.</summary>
    public T? Read<T>() where T : class => GameJson.TryRead<T>(Text);
}

/// <summary>A time of the day, in UTC, at which the arena is open.</summary>
public sealed class TimeMessage
{
    public string start = "";
    public string end = "";
}

/// <summary>A match or a room of the relay.</summary>
public sealed class Game
{
    /// <summary>Also the code by which others enter.</summary>
    public string id = "";
    public string state = "";
    /// <summary>The players.</summary>
    public List<Client> clients = [];
    public List<Client> observers = [];
}

/// <summary>Says who is in a game: "matched", "create_result" and "join".</summary>
public sealed class CreateResultMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int? stageId;
    public Game game = new();
    public int? joinedPlayerNo;
}

/// <summary>Somebody is ready, or no longer.</summary>
public sealed class ReadyMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int playerNo;
    public bool isReady;
    public string clientId = "";
}

/// <summary>The battle begins, on this stage of the story's first and with this chance.</summary>
public sealed class StartMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int stageId;
    /// <summary>Both machines fight with the same dice.</summary>
    public long seed;
    /// <summary>From which levels on fighters have their fourth skill and their ultimate. A game may have signed in before the server's settings were changed.</summary>
    public int skill4Level, ultimateLevel;
}

/// <summary>How player 1 sees a new round.</summary>
public sealed class RoundStartMessage
{
    [JsonPropertyName("m")] public string method = "";
    [JsonPropertyName("g")] public string gameId = "";
    public int playerNo;
    public int round;
    public List<FighterLite> fighters = [];
}

/// <summary>What a player has chosen, and what came of it.</summary>
public sealed class MoveMessage
{
    [JsonPropertyName("m")] public string method = "";
    [JsonPropertyName("g")] public string gameId = "";
    [JsonPropertyName("p")] public int playerNo;
    [JsonPropertyName("d")] public PlayerAction? decision;
    [JsonPropertyName("df")] public List<string> deadFighters = [];
    /// <summary>Its sender has been slow, and has less time for the next turn.</summary>
    [JsonPropertyName("penalty")] public bool isReduceTime;
    /// <summary>How long the sender's messages take, there and back, in milliseconds.</summary>
    [JsonPropertyName("i")] public int pingCount;
}

/// <summary>Somebody has left, or a battle is over: "leave", "disconnect" and "game_end".</summary>
public sealed class LeaveMessage
{
    [JsonPropertyName("m")] public string method = "";
    public int playerNo;
    public int? winnerPlayerNo;
    public string clientId = "";
    /// <summary>Players that are still there.</summary>
    public int clients_count;
    public int observers_count;
    [JsonPropertyName("g")] public string gameId = "";
}
