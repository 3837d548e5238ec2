using System.Text.Json.Serialization;

namespace Dorvane.Rules.Records;

/// <summary>Who plays the two sides of an arena battle.</summary>
public enum PvpType { HUMAN_VS_AI, HUMAN_VS_HUMAN, AI_VS_AI, OBSERVER }

/// <summary>One player of an arena match, with the team that fights.</summary>
public sealed class MatchData
{
    public int user_id;
    public int team_id;
    public string username = "";
    [JsonIgnore] public string user_profile_pic = "";
    public int pvp_score;
    public int pvp_division;
    public int? pvp_rank;
    public string player_name = "";
    /// <summary>The player's name, or that of the account if the player has none.</summary>
    [JsonIgnore] public string Name => player_name.Length > 0 ? player_name : username;
    public int? equipment_frame_id;
    public List<Fighter> fighters = [];
    public int user_level;
    public bool? isReady = false;
    /// <summary>The player lacks the energy for a paid fight, so this one is only practice.</summary>
    [JsonIgnore] public bool isTired;
}

/// <summary>A client in a room of the relay: player 1 or 2, or 0 for an observer.</summary>
public sealed class Client
{
    public string clientId = "";
    public int playerNo;
    public bool? isReady;
    public MatchData? userData;
}

/// <summary>A row of the arena's leaderboard.</summary>
public sealed class PVPUserScore
{
    public int user;
    public string player_name = "";
    public string profile_image = "";
    public int pvp_score;
    public int pvp_rank;
    public int pvp_division;
    public List<Fighter> teams = [];
    public int level;
    public int? equipped_frame_id;
}

/// <summary>A past battle in the arena, from the attacker's point of view.</summary>
public sealed class BattleLog
{
    public const int Won = 2;

    public int attacker_id;
    public int defender_id;
    /// <summary><see cref="Won"/>, 1 for a draw, or 0 for a defeat.</summary>
    public int? battle_result;
    public string opponent_name = "";
    public string opponent_profile_image = "";
    public int opponent_level;
    public int opponent_pvp_score;
    public int? earn_point;
    public List<Fighter> opponent_team = [];
    public int? opponent_equipped_frame_id = 0;
    public string battle_datetime = "";
    public bool? is_flawless_victory;

    /// <summary>The id of the other player; 0 for bots that aren't on the leaderboard.</summary>
    public int OpponentOf(int userID) => userID == attacker_id ? defender_id : attacker_id;

    /// <summary>How many different names bot teams have.</summary>
    public const int NamesOfBots = 9000;

    /// <summary>The name of a bot team. It is derived from the number of the battle, because no player belongs to it.</summary>
    public static string NameOfBots(long battle) => $"DV#{1000 + Math.Abs(battle % NamesOfBots)}";
}

/// <summary>A row of a stage's leaderboard.</summary>
public sealed class UserScore
{
    public string discordId = "";
    public int score;
    public int rank;
    public string stage_id = "";
    public int user;
    public int? wave_no;
    public int? progress;
    public string player_name = "";
    public string profile_image = "";
}
