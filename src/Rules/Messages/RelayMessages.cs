using System.Text.Json.Serialization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

/// <summary>The names of all messages between the game and the relay.</summary>
public static class RelayMethod
{
    public const string Connect = "connect", Create = "create", CreateResult = "create_result", QuickMatch = "quick_match", CancelQuickMatch = "cancel_quick_match",
        Matched = "matched", Join = "join", Ready = "ready", Start = "start", Leave = "leave", Return = "return", Disconnect = "disconnect", RoundStart = "round_start", TurnOrderReceived = "turn_order_received",
        Move = "move", Missing = "missing", GameEnd = "game_end", Ping = "pi", Pong = "po", TimeoutPing = "pito", TimeoutPong = "poto", Error = "error";
}

/// <summary>The common fields of all messages from the relay. The method says which record to read the rest as, see <see cref="Read{T}"/>.</summary>
public sealed class Message
{
    [JsonPropertyName("m")] public string method = "";
    public string clientId = "";
    /// <summary>"error" marks a refusal.</summary>
    public string status = "";
    public string message = "";
    /// <summary>The number that the sender gave the message. Only on copies of what a client has sent.</summary>
    [JsonPropertyName("mid")] public int? messageId;

    /// <summary>True for the first answer to a message of this game. The same one can come again, and news of what others do look alike.</summary>
    [JsonIgnore] public bool IsAnswer { get; set; }
    public string tournament_start_time = "";
    public string tournament_end_time = "";
    /// <summary>The opening hours of the arena, sent with "tournament_closed".</summary>
    public List<TimeMessage> tournament_times = [];
    public string error = "";
    /// <summary>In a "poto" message: "n" if its receiver has lost.</summary>
    public string e = "";
    [JsonPropertyName("g")] public string gameId = "";

    /// <summary>The message as it was received.</summary>
    [JsonIgnore] public string Text { get; private set; } = "";

    [JsonIgnore] public bool IsRefusal => status == "error" || method == RelayMethod.Error;

    /// <summary>Null if the text isn't a message.</summary>
    public static Message? Parse(string text)
    {
        if (GameJson.TryRead<Message>(text) is not { } message) return null;
        message.Text = text;
        return message;
    }

    /// <summary>Reads the same text as another record. Null if that fails, because some of it comes from other players.</summary>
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
    /// <summary>Also the code with which others join.</summary>
    public string id = "";
    public string state = "";
    public List<Client> clients = [];
    public List<Client> observers = [];
}

/// <summary>Lists the players of a game. Used for "matched", "create_result" and "join".</summary>
public sealed class CreateResultMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int? stageId;
    public Game game = new();
    public int? joinedPlayerNo;
}

/// <summary>A player is ready, or no longer ready.</summary>
public sealed class ReadyMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int playerNo;
    public bool isReady;
    public string clientId = "";
}

/// <summary>Starts the battle, on one of the first stages of the story.</summary>
public sealed class StartMessage
{
    [JsonPropertyName("m")] public string method = "";
    public string status = "";
    public int stageId;
    /// <summary>The same for both clients.</summary>
    public long seed;
    /// <summary>The levels that unlock a fighter's fourth skill and its ultimate. The server's settings may have changed since a client signed in.</summary>
    public int skill4Level, ultimateLevel;
}

/// <summary>A new round as player 1 sees it.</summary>
public sealed class RoundStartMessage
{
    [JsonPropertyName("m")] public string method = "";
    [JsonPropertyName("g")] public string gameId = "";
    public int playerNo;
    public int round;
    public List<FighterLite> fighters = [];
}

/// <summary>A player's choice and its results.</summary>
public sealed class MoveMessage
{
    [JsonPropertyName("m")] public string method = "";
    [JsonPropertyName("g")] public string gameId = "";
    [JsonPropertyName("p")] public int playerNo;
    [JsonPropertyName("d")] public PlayerAction? decision;
    [JsonPropertyName("df")] public List<string> deadFighters = [];
    /// <summary>The sender was slow and has less time for the next turn.</summary>
    [JsonPropertyName("penalty")] public bool isReduceTime;
    /// <summary>The sender's round-trip time in milliseconds.</summary>
    [JsonPropertyName("i")] public int pingCount;
}

/// <summary>A player has left, or the battle is over. Used for "leave", "disconnect" and "game_end".</summary>
public sealed class LeaveMessage
{
    [JsonPropertyName("m")] public string method = "";
    public int playerNo;
    public int? winnerPlayerNo;
    public string clientId = "";
    /// <summary>The number of players still there.</summary>
    public int clients_count;
    public int observers_count;
    [JsonPropertyName("g")] public string gameId = "";
}
