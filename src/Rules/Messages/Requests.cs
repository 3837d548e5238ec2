using System.Text.Json.Serialization;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

// Fields have limits of their own where the defaults in Bounds.cs are too wide or too narrow. The server checks them first.

/// <summary>Sign-in with a name and the digest of a password.</summary>
/// <param name="effort">See <see cref="Effort"/>.</param>
public sealed record LoginRequest(string username, string password, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? effort = null);

/// <summary>Sign-in through another service. One of the three tokens is filled; name and password are ignored.</summary>
public sealed record TokenLoginRequest(
    string username, string password,
    [Bounds(0, 4000)] string elixirToken = "", [Bounds(0, 4000)] string googleIdToken = "", [Bounds(0, 4000)] string googleOAuthToken = "",
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? effort = null)
{
    /// <summary>The key for the proof of work. It has the kind of token, because the same text opens another account as each kind.</summary>
    public string GetEffortKey() => this switch
    {
        { elixirToken.Length: > 0 } => "device:" + elixirToken,
        { googleIdToken.Length: > 0 } => "google:" + googleIdToken,
        { googleOAuthToken.Length: > 0 } => "google-oauth:" + googleOAuthToken,
        _ => username,
    };
}

/// <summary>A new name or a new picture, never both.</summary>
public sealed record ProfileRequest
{
    [Name(15), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? playerName { get; init; }
    /// <summary>A small PNG as Base64.</summary>
    [Bounds(1, 40_000), JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public string? profileImage { get; init; }
}

/// <summary>A record encrypted by <see cref="Cryptography"/>.</summary>
public sealed record SealedRequest([Bounds(1, SealedRequest.Longest)] string zip)
{
    /// <summary>In characters. A report needs a few hundred, plus all choices of a battle that may have taken hours.</summary>
    public const int Longest = 24_000;
}

/// <summary>Opens a battle. Sent encrypted.</summary>
/// <param name="is_skip">Skips the fight: the server answers at once whether the player gets the rewards without it.</param>
/// <param name="fighters">The team, from the front to the back. The club provides its own for the tutorial and the tournament.</param>
/// <param name="bots">In the arena, the bot team to fight.</param>
/// <param name="rival_id">In the arena, an absent player to fight, if <paramref name="defender_id"/> doesn't name one.</param>
/// <param name="last_battle">The token of the player's last battle. It makes this request differ from an earlier one for the same fight, whose answer may have been lost.</param>
public sealed record GameStartRequest(
    [Bounds(1, 2)] int game_mode, string stage_id, [Bounds(Team.NotStored, int.MaxValue)] int team_id, int attacker_id, int defender_id, string pvp_battle_id,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] bool is_skip = false,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)][Bounds(0, Team.Size)] List<int>? fighters = null,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? bots = null,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] int rival_id = 0,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? last_battle = null);

/// <summary>The end of a stage. Sent encrypted.</summary>
/// <param name="seed">The seed of the battle.</param>
/// <param name="choices">The player's choices, see <see cref="Battle.PlayedChoices"/>. The server repeats the battle from seed and choices, and trusts nothing else about a victory.</param>
public sealed record StageEndRequest(
    string session_token, [Bounds(1, 1)] int game_mode, string stage_id, [Bounds(0, 2)] int difficulty,
    [Bounds(0, 100)] int progress, [Bounds(0, 101)] int wave, int score,
    bool is_passed, [Bounds(0, Team.Size)] List<FighterRecentStatus> fighters,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] long seed = 0,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)][Bounds(0, PlayedChoices.Longest)] string? choices = null);

/// <summary>The end of an arena battle. Sent encrypted.</summary>
/// <param name="seed"><inheritdoc cref="StageEndRequest" path="/param[@name='seed']"/></param>
/// <param name="choices"><inheritdoc cref="StageEndRequest" path="/param[@name='choices']"/></param>
public sealed record PvpEndRequest(
    string session_token, [Bounds(2, 2)] int game_mode, int pvp_battle_id, [Bounds(0, 2)] int battle_result,
    [Bounds(0, Team.Size)] List<FighterRecentStatus> fighters, int score,
    [Bounds(0, 1)] int is_flawless_victory,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)] long seed = 0,
    [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)][Bounds(0, PlayedChoices.Longest)] string? choices = null);

/// <summary>One place of the team that fought; an empty place is four zeros.</summary>
public sealed record FighterRecentStatus(int fighter_id, int token_id, int current_health, int current_spirit);

/// <summary>Converts grit to experience.</summary>
public sealed record ExchangeExpRequest(int grit_amount, int fighter_id);

public sealed record FighterRequest(int fighter_id);

/// <summary>Raises a fighter by a level, with the choice made for its core.</summary>
/// <param name="level">The level that the choice is for, so that a second click doesn't buy the one after it. 0 takes the next one.</param>
public sealed record FighterUpgradeRequest(int fighter_id, int stats_upgrade_index, int level = 0);

/// <summary>Spends a skill point. Skills are counted from 1.</summary>
public sealed record SkillUpgradeRequest(int fighter_id, int skill_index);

/// <summary>Saves the skill set that the player has put together, as JSON text.</summary>
public sealed record CustomSkillRequest(int fighter_id, [Bounds(0, 2000)] string custom_skill);

/// <summary>Puts an owned item into a slot of a fighter.</summary>
public sealed record Equipment(int slot_id, int fighter_id, int item_rid);

/// <summary>Empties a slot of a fighter.</summary>
public sealed record RemoveEquipmentRequest(int slot_id, int fighter_id);

public sealed record OwnedItemRequest(int rid);

/// <summary>Uses up one of an item.</summary>
public sealed record ItemUseRequest(int rid, int item_id);

/// <summary>Throws one of an item away, or sells it.</summary>
/// <param name="battle">The token of the battle in which the item was used; null if it wasn't used.</param>
public sealed record DeleteItemRequest(int rid, int item_id, bool is_resell, [property: JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] string? battle = null);

/// <summary>Takes an amount of a currency, such as "QEL".</summary>
public sealed record TerminateTokenRequest(string token, [Bounds(1, 1_000_000)] int amount);

public sealed record FrameRequest(int frame_id);

public sealed record QuestRequest(int quest_id);

/// <summary>Reports steps of a quest that have just been done.</summary>
public sealed record QuestProgressRequest(int quest_id, [Bounds(1, 100_000)] int completed_sub_tasks);

public sealed record PurchaseRequest(string product_id, [Bounds(1, Product.MostAtOnce)] int amount);

/// <summary>Recruits a fighter. Two coaches determine its odds; without them it is random.</summary>
public sealed record MintRequest(int ticketType, int master1_id = 0, int master2_id = 0);

/// <summary>Makes items by a recipe.</summary>
public sealed record CraftRequest(int recipe_id, [Bounds(1, Recipe.MostAtOnce)] int amount);

/// <summary>Chooses a team: 0 for the stages, 1 to attack in the arena, 2 to defend there.</summary>
public sealed record SelectTeamRequest(int team_id, [Bounds(0, 2)] int type);

/// <summary>Looks for an opponent in the arena.</summary>
public sealed record FindMatchRequest(string? user_email = null);

/// <summary>Brings two players together in the arena.</summary>
public sealed record MatchMakingRequest(string? attacker_email = null, string? defender_email = null);

/// <summary>A score of the demo's board.</summary>
public sealed record DemoScoreRequest(string discordId, int score);

/// <summary>Unlocks a part of the game that asks for a code, for good.</summary>
public sealed record AccessRequest(string door, string code);
