using System.Text.Json.Serialization;
using Dorvane.Rules.Messages;

namespace Dorvane.Rules.Records;

/// <summary>The player as a person: account, name and picture.</summary>
public sealed class UserInfo
{
    public int userId;
    public string username = "";
    public string email = "";
    public string walletAddress = "";
    public string playerName = "";
    public string playerPicture = "";
    /// <summary>A small PNG as Base64.</summary>
    public string profileImage = "";

    /// <summary>Gives the player a default name if there is none. Returns true if it did.</summary>
    public bool generateDefaultUsername()
    {
        if (playerName.Length > 0) return false;
        playerName = DefaultUsername;
        return true;
    }

    public bool hasDefaultUsername() => playerName == DefaultUsername;

    string DefaultUsername => "DV#" + userId;
}

/// <summary>The player's progress and energy.</summary>
public sealed class UserStatus
{
    /// <summary>What a battle costs.</summary>
    public const int EnergyOfBattle = 10;

    public const int HighestLevel = 50;

    public int current_energy;
    public int max_energy;
    public int current_key;
    public int max_key;
    public int level;
    public int base_exp;
    public int current_exp;
    public int next_level_exp;
    public int skill_house_level;
    public int char_house_level;
    /// <summary>The last story stage that was won, 0 before the first.</summary>
    public int stage_index;
    public int stage_index_hard;
    public int? equipped_frame_id;
    public int exp_boost_percent;
    public int exp_boost_amount;
    public bool is_tournament_admin;
    public Milestone player_milestone = new();
    public DailyCheckin daily_checkin_info = new();
    public PVP pvp = new();
    /// <summary>The days since the player has begun, today included. 0 from servers that don't tell.</summary>
    public int days;
    public int craft_level;
    /// <summary>Won since the last crafting level, of what the next one takes.</summary>
    public int craft_exp;
    public int? craft_next_level_exp;

    /// <summary>The player has never made anything.</summary>
    [JsonIgnore] public bool IsNewToCrafting => craft_level <= 1 && craft_exp == 0;
}

public sealed class Milestone
{
    public int milestone_id;
    public string milestone_name = "";
    public int total_archivements;
    public int required_achievements;
}

/// <summary>Today's place in the cycle of daily rewards.</summary>
public sealed class DailyCheckin
{
    public int day = 1;
    public bool is_claim;
    public List<DailyCheckinReward> rewards = [];

    public sealed class DailyCheckinReward
    {
        public int day;
        public int reward_item_id;
        public int reward_amount;
    }
}

/// <summary>The player's standing in the arena.</summary>
public sealed class PVP
{
    /// <summary>How many fights against bots and absent players are paid per day.</summary>
    public const int FullEnergy = 10;

    public const int FullShield = 4500;

    public int pvp_score;
    public int pvp_rank;
    public int pvp_division;
    public int pvp_token;
    public int pvp_energy;
    public int pvp_shield;
}

/// <summary>Progress of one of the player's houses.</summary>
public sealed class House
{
    public int level;
    public int base_exp;
    public int current_exp;
    public int next_level_exp;
}

/// <summary>The player's money.</summary>
public sealed class Wallet : BaseResponse
{
    public double dv;
    public double qel;
    public double grit;
    public double ruby;
    public double fxp;

    /// <summary>How much the player has of a currency that a level-up can require.</summary>
    public double GetItemAmount(int itemId) => itemId switch { Item.Dv => dv, Item.Ruby => ruby, Item.Fxp => fxp, _ => 0 };
}

/// <summary>A frame around the player's picture.</summary>
public sealed class Frame
{
    public int frame_id;
    public string frame_name = "";
    public string rarity = "";
    public int token_id;
    public string description = "";

    /// <summary>The owner can skip mastered stages without a pass.</summary>
    [JsonIgnore] public bool CanSkip => frame_id is 1 or 4;
}
