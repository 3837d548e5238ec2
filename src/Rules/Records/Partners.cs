using System.Text.Json.Serialization;

namespace Dorvane.Rules.Records;

/// <summary>An event that is reported to a partner. Only some events have a value or details.</summary>
public sealed record GameEvent([property: JsonPropertyName("event")] string eventName, int? value, Dictionary<string, object>? traits)
{
    /// <summary>The client has started a battle that the server has opened.</summary>
    public const string Start = "START_GAME";
}

/// <summary>A report for the events service.</summary>
public sealed record EarnAllianceBody(List<GameEvent> events);

/// <summary>The end of a battle, for the launcher's reward portal.</summary>
public sealed record ElixirBody(
    string user_id, string dv_user_id, int opponent_id, string nickname, string opponent_name, string os, string game_version, string ip_address,
    string email, string wallet_address, List<GameEvent> events);

/// <summary>A craft, for the launcher's reward portal.</summary>
public sealed record ElixirCraftBody(string user_id, int recipe_id, string dv_user_id, string email, string wallet_address);

/// <summary>A quest of the quest partner.</summary>
public sealed class HalvoraQuest
{
    public string id = "";
    public string questGroupId = "";
    public string title = "";
    public string description = "";
}

/// <summary>The quest partner's answer to a sign-in.</summary>
public sealed class HalvoraAuthorizationResponse
{
    public string access_token = "";
    public string token_type = "";
    public int expires_in;
}

/// <summary>Names the wallet that finished a quest of the quest partner.</summary>
public sealed record HalvoraCompleteRequest(string address);
