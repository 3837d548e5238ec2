/*
 * Carries one arena participant from loading to the replies, where the same values take three
 * different shapes. Rivals fills the record from the database without a rank, then sets that on a
 * copy, from the order of the board or by counting higher scores. The conversions send whatever
 * rank they find, so it has to be set before them.
 */
using Dorvane.Rules.Tables;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Arena;

/// <summary>A player or a bot in the arena, with the team that defends.</summary>
sealed record Rival(int UserId, int TeamId, string Name, string Picture, int Level, int Score, int? Frame, List<Fighter> Fighters)
{
    /// <summary>
    /// Stays 0 until a `with` copy sets it; FindRival returns players without it.
    /// </summary>
    public int Rank { get; init; }

    /// <summary>The fighters for a client that reaches the server, and so their pictures, at this address.</summary>
    public List<Fighter> FightersAt(string address) => [.. Fighters.Select(fighter => fighter.At(address))];

    public FindMatchResponse AsOpponent(string address) => new()
    {
        opponent_user_id = UserId,
        opponent_team_id = TeamId,
        opponent_user_name = Name,
        opponent_user_profile_pic = Picture,
        opponent_user_lv = Level,
        opponent_pvp_score = Score,
        opponent_pvp_rank = Rank,
        equipped_frame_id = Frame,
        fighters = FightersAt(address),
    };

    /// <summary>
    /// The division is worked out from Score at each call, so the two can't disagree.
    /// </summary>
    public MatchData AsMatchData(string address) => new()
    {
        user_id = UserId,
        team_id = TeamId,
        username = Name,
        player_name = Name,
        user_level = Level,
        pvp_score = Score,
        pvp_division = MasterRankData.GetDivision(Score),
        pvp_rank = Rank,
        equipment_frame_id = Frame,
        fighters = FightersAt(address),
    };

    /// <summary>
    /// Without pictures the team is left out too, as an empty list and not null, while score,
    /// division and rank are still sent.
    /// </summary>
    public PVPUserScore AsRow(string address, bool hasPictures) => new()
    {
        user = UserId,
        player_name = Name,
        profile_image = hasPictures ? Picture : "",
        level = Level,
        pvp_score = Score,
        pvp_division = MasterRankData.GetDivision(Score),
        pvp_rank = Rank,
        equipped_frame_id = Frame,
        teams = hasPictures ? FightersAt(address) : [],
    };
}
