using System.Text.Json.Serialization;

namespace Dorvane.Server.Arena.Relay;

/// <summary>What the relay reads of a message, whichever it is. The rest reaches nobody.</summary>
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

    /// <summary>The game that it is about.</summary>
    public string Room => m is RelayMethod.Ready or RelayMethod.CancelQuickMatch ? gameId : g;

    /// <summary>Who its sender claims to be; null where it claims nothing.</summary>
    public int? Sender => m switch
    {
        RelayMethod.Move => p,
        RelayMethod.Missing or RelayMethod.CancelQuickMatch => null,
        _ => playerNo,
    };

    /// <summary>Of a move, only the choice: what it has done the relay sees itself, and to read that can take long.</summary>
    public sealed class Decision
    {
        [JsonPropertyName("s")] public string skillUse { get; init; } = "";
        [JsonPropertyName("m")] public int targetMovePosition { get; init; }
        [JsonPropertyName("a")] public PlayerAction.ActionType actionType { get; init; }
        [JsonPropertyName("c")] public ChoiceLite? choice { get; init; }

        public PlayerAction ToAction() => new() { skillUse = skillUse, targetMovePosition = targetMovePosition, actionType = actionType, choice = choice };
    }

    /// <summary>Of all that a player says of itself, only which team it has chosen.</summary>
    public sealed class OwnTeam
    {
        public int team_id { get; init; }
    }
}
