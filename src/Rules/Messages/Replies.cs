/*
 * Gives the server's replies their shape in JSON, read and written with the options of GameJson.
 * No naming policy applies, so the name of each field is its key, and a rename changes the
 * protocol. Replies derived from BaseResponse carry a code and a reason next to their content; the
 * others hold content alone. A missing or null list, text or record keeps its initial value, so
 * fields that start as a list can be looped over without a check after reading. Replies that also
 * implement IBringsFighters let the client reach their fighters in one way, wherever these are
 * nested.
 */
using System.Text.Json.Serialization;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Messages;

/// <summary>The common fields of the server's replies: 200 for success, otherwise the reason for the refusal.</summary>
public class BaseResponse
{
    public const int Good = 200;

    /// <summary>
    /// Stays null if the reply has no such key, and null doesn't equal Good, so a comparison with
    /// Good treats such a reply as no success.
    /// </summary>
    public int? responseCode;
    public string? responseMsg;
    public string? error;
}

/// <summary>A reply with fighters. The client completes the addresses of their pictures.</summary>
public interface IBringsFighters
{
    /// <summary>
    /// Implemented explicitly below, which keeps it out of the JSON and visible only through the
    /// interface. It hands out the same objects that the reply holds, so a change to one shows in
    /// the reply.
    /// </summary>
    IEnumerable<Fighter> Fighters { get; }
}

/// <summary>A reply without further content.</summary>
public sealed class CommonResponse : BaseResponse;

/// <summary>
/// Has no response code. The serializer ignores unknown keys, so a refusal read as this type leaves
/// access_token empty.
/// </summary>
public sealed class LoginResponse
{
    public string access_token = "";
    public string token_expire_date = "";
}

public sealed class UserStatusResponse : BaseResponse
{
    public UserStatus? user_status;
    public House? skill_house_status;
    public House? char_house_status;
}

public sealed class FightersResponse : IBringsFighters
{
    public List<Fighter> fighters = [];
    IEnumerable<Fighter> IBringsFighters.Fighters => fighters;
}

public sealed class ItemsResponse : BaseResponse { public List<Item> items = []; }

/// <summary>All teams of a player; null for a player without any.</summary>
public sealed class Teams
{
    /// <summary>
    /// Has no initial list, so callers must check for null before they loop.
    /// </summary>
    public List<Team>? teams;
    public int? currentTeamId;
    public int? attacker_team_id;
    public int? defender_team_id;
}

public sealed class StagesResponse : BaseResponse { public List<Stage> stages = []; }
/// <summary>
/// Uses the key "stages" like StagesResponse, but with other rows. Both values of a row are
/// required: one without "stars" is left out by the forgiving lists, and the rest is kept.
/// </summary>
public sealed class StarsResponse : BaseResponse { public List<StageStars> stages = []; }

/// <summary>The most stars that the player has won on a stage.</summary>
public sealed record StageStars(string stage_id, int stars);

public sealed class GameStartResponse : BaseResponse
{
    /// <summary>
    /// A plain number can't take null: a missing key leaves 0, but a null makes reading the reply
    /// fail.
    /// </summary>
    public int energy_use;
    public SessionToken session_token = new();
    public int pvp_battle_id;

    /// <summary>The initial data of the battle. Null if the server has nothing to repeat: in live battles, skipped stages and practice.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)] public BattleTerms? terms;

    public sealed class SessionToken
    {
        public string game_token = "";
        public string use_enegy = "";
    }
}

public sealed class GameEndResponse : BaseResponse { public Reward? rewards; }

/// <summary>The rewards of a battle.</summary>
public sealed class Reward
{
    public List<Item> items = [];
    /// <summary>
    /// Null means that the reply names no amount, which differs from 0.
    /// </summary>
    public double? qel;
    public double? dv;
    public double? grit;
    public int? user_exp;
    public int? stage_reward;
    public int? user_frame_id;
    public int? rewards_point;
    public int? pvp_score;
    public int? pvp_rank;
    public int? pvp_shield;
    public int? nft_bonus_token;
}

public sealed class LootboxResponse : BaseResponse
{
    public List<RewardItem> rewardItems = [];

    public sealed class RewardItem
    {
        public int item_id;
        public string item_code = "";
        public int amount;
    }
}

public sealed class FramesResponse : BaseResponse
{
    public List<Frame> frames = [];

    /// <summary>How many more the story has.</summary>
    public int left;
}

public sealed class QuestsResponse : BaseResponse { public List<Quest> quests = []; }

public sealed class ClaimQuestResponse : BaseResponse, IBringsFighters
{
    public Fighter? fighter;
    /// <summary>
    /// A missing fighter gives an empty sequence, not one with a null in it.
    /// </summary>
    IEnumerable<Fighter> IBringsFighters.Fighters => fighter is null ? [] : [fighter];
}

public sealed class LeaderboardResponse : BaseResponse
{
    public List<UserScore> scores = [];
    /// <summary>The caller's own row.</summary>
    public List<UserScore> users = [];
}

public sealed class ExchangeExpResponse : BaseResponse
{
    /// <summary>
    /// The spelling is the key. Changed on one side alone, the value would stay 0 on the other.
    /// </summary>
    public int recieved_exp;
    public int fighter_id;
    public int fighter_lv;
    public int fighter_base_exp;
    public int fighter_next_exp;
}

public sealed class UpgradeRequiredResponse : BaseResponse
{
    public List<ItemRequired> items_required = [];
    public int lv;

    /// <summary>The experience that a fighter needs for the next level.</summary>
    public int next_level_exp;

    /// <summary>What clothes sell for after the upgrade.</summary>
    public int? next_resell_price;

    /// <summary>What the levels after the next one cost.</summary>
    public List<UpgradeRequiredResponse>? later_levels;
}

public sealed class ProductsResponse : BaseResponse { public List<Product> products = []; }

public sealed class PurchaseResponse : BaseResponse, IBringsFighters
{
    public List<PurchasedItem> purchasedItems = [];
    /// <summary>
    /// OfType drops the nulls of purchases without a fighter: three items of which one is a fighter
    /// give one entry.
    /// </summary>
    IEnumerable<Fighter> IBringsFighters.Fighters => purchasedItems.Select(static item => item.fighter).OfType<Fighter>();

    public sealed class PurchasedItem
    {
        public int item_id;
        public int amount;
        public Fighter? fighter;
    }
}

public sealed class GetRecipeResponse : BaseResponse { public List<Recipe> recipes = []; }

public sealed class CraftResponse : BaseResponse { public List<ItemCraft> craft_items = []; }

/// <summary>An opponent for the arena.</summary>
public sealed class FindMatchResponse : BaseResponse, IBringsFighters
{
    public int opponent_user_id;
    public int opponent_team_id;
    public string opponent_user_name = "";
    public string opponent_user_profile_pic = "";
    public int opponent_user_lv;
    public int opponent_pvp_score;
    public int opponent_pvp_rank;
    public int? equipped_frame_id;
    public List<Fighter> fighters = [];
    IEnumerable<Fighter> IBringsFighters.Fighters => fighters;
}

public sealed class MatchListResponse : BaseResponse, IBringsFighters
{
    public List<FindMatchResponse> opponent_list = [];
    /// <summary>
    /// Joins the teams in the order of the list: two opponents with three fighters each give six.
    /// </summary>
    IEnumerable<Fighter> IBringsFighters.Fighters => opponent_list.SelectMany(static opponent => opponent.fighters);
}

public sealed class MatchMakingResponse : BaseResponse, IBringsFighters
{
    public MatchData? attacker;
    public MatchData? defender;
    /// <summary>
    /// Either side may be missing and then adds nothing. The attacker's fighters come first.
    /// </summary>
    IEnumerable<Fighter> IBringsFighters.Fighters => [.. attacker?.fighters ?? [], .. defender?.fighters ?? []];
}

public sealed class BattleLogResponse : BaseResponse, IBringsFighters
{
    public List<BattleLog> battle_log = [];
    IEnumerable<Fighter> IBringsFighters.Fighters => battle_log.SelectMany(static battle => battle.opponent_team);
}

public sealed class PVPLeaderboardResponse : BaseResponse, IBringsFighters
{
    public List<PVPUserScore> scores = [];
    IEnumerable<Fighter> IBringsFighters.Fighters => scores.SelectMany(static score => score.teams);
}

/// <summary>
/// This and the two replies below have no response code, so a missing key shows only as an initial
/// value, here 0.
/// </summary>
public sealed class ServerTimeResponse { public long time; }

public sealed class PublicIpResponse { public string ip = ""; }

public sealed class ReferralResponse
{
    public string referralCode = "";
    public int totalReferrals;
    public int totalSuccessPoints;
}
