using System.Text.Json.Serialization;

namespace Dorvane.Server.Arena.Relay;

/// <summary>The fields that the relay reads, for messages of all kinds. Other fields reach nobody.</summary>
sealed class RelayIncoming
{
    public string m { get; init; } = "";
    public int? mid { get; init; }
    public string gameId { get; init; } = "";
    public string g { get; init; } = "";
    public int playerNo { get; init; }
    public int p { get; init; }
    public int n { get; init; }
    public int i { get; init; }
    public int version { get; init; }
    public bool isReady { get; init; }
    public int winnerPlayerNo { get; init; }
    public int from { get; init; }
    public bool penalty { get; init; }
    public OwnTeam? userData { get; init; }
    public Decision? d { get; init; }

    /// <summary>The room that the message is about.</summary>
    public string Room => m is RelayMethod.Ready or RelayMethod.CancelQuickMatch ? gameId : g;

    /// <summary>The player that the sender claims to be; null where the message doesn't say.</summary>
    public int? Sender => m switch
    {
        RelayMethod.Move => p,
        RelayMethod.Missing or RelayMethod.CancelQuickMatch => null,
        _ => playerNo,
    };

    /// <summary>The choice of a move. Its effects can take long to read, and the relay sees them itself.</summary>
    public sealed class Decision
    {
        [JsonPropertyName("s")] public string skillUse { get; init; } = "";
        [JsonPropertyName("m")] public int targetMovePosition { get; init; }
        [JsonPropertyName("a")] public PlayerAction.ActionType actionType { get; init; }
        [JsonPropertyName("c")] public ChoiceLite? choice { get; init; }

        public PlayerAction ToAction() => new() { skillUse = skillUse, targetMovePosition = targetMovePosition, actionType = actionType, choice = choice };
    }

    /// <summary>The team that the player has chosen. Everything else about a player comes from the database.</summary>
    public sealed class OwnTeam
    {
        public int team_id { get; init; }
    }
}
