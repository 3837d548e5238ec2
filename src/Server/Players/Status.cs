/*
 * Builds a player's progress for answers: levels, energy, title, check-in and arena standing.
 * GetStatus reads one joined row, lets Growth turn both kinds of experience into levels, asks
 * other extension methods of the request for energy, story and arena values, and derives the title
 * from the cleared stages. GetLevel is the short way to the level alone; it uses the same curve,
 * so both agree.
 */
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Arena;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Players;

/// <summary>How far a player has come.</summary>
static class Status
{
    // After every fifth cleared stage comes another title, and with it another animal.
    const int StagesForTitle = 5;
    /// <summary>
    /// In the order they are won, since the position is the title's number. Another name at the end
    /// also moves the point from which required_achievements asks for all the stages.
    /// </summary>
    static readonly string[] Titles = ["Newcomer", "Street Fighter", "Block Keeper", "Night Runner", "District Hero", "City Legend", "Dragon", "Phoenix"];

    /// <summary>
    /// One row of the query in GetStatus, whose selected columns match these names.
    /// </summary>
    sealed record Progress(
        long exp, long craft_exp, long? frame_id, long pvp_score, long arena_shield, long pvp_token, long checkin_count, string checkin_date,
        long boost_battles, long boost_percent, long created);

    /// <summary>The player's own level.</summary>
    public static int GetLevel(this GameRequest request) =>
        Growth.Player(request.Value<int>("SELECT exp FROM player WHERE user_id = @UserId", new { request.UserId })).Level;

    /// <summary>
    /// The daily check-in takes its reward from this result too, so a change to daily_checkin_info
    /// also changes what CheckIn pays out.
    /// </summary>
    public static UserStatus GetStatus(this GameRequest request)
    {
        var player = request.Find<Progress>("""
            SELECT exp, craft_exp, frame_id, pvp_score, arena_shield, pvp_token, checkin_count, checkin_date, boost_battles, boost_percent, created
            FROM player JOIN user USING (user_id) WHERE user_id = @UserId
            """, new { request.UserId })!;
        var (level, levelBase, levelNext) = Growth.Player((int)player.exp);
        // Crafting follows the same curve but is reported from the start of its level. With 100
        // points the level is 2, from 60 to 140, so the answer says 40 of 80, while the player's
        // own experience stays a total of 100 between 60 and 140.
        var (craftLevel, craftBase, craftNext) = Growth.Player((int)player.craft_exp);
        var (stage, hardStage) = (request.GetStoryIndex(), request.GetStoryIndex(StagePlace.Hard));
        var cleared = stage + hardStage;
        // Five cleared stages still give title 0, the sixth gives 1 and the 36th gives 7, the last
        // name. From 41 on the number passes the end of Titles, so the lookup below caps it.
        var title = Math.Max(0, cleared - 1) / StagesForTitle;
        return new UserStatus
        {
            level = level,
            base_exp = levelBase,
            current_exp = (int)player.exp,
            next_level_exp = levelNext,
            current_energy = request.GetEnergy(),
            max_energy = Energy.Full,
            stage_index = stage,
            stage_index_hard = hardStage,
            skill_house_level = 1,
            char_house_level = 1,
            equipped_frame_id = (int?)player.frame_id,
            // Every player may open a room.
            is_tournament_admin = true,
            // What is left of a booster rests at the highest level.
            exp_boost_amount = level < UserStatus.HighestLevel ? (int)player.boost_battles : 0,
            exp_boost_percent = (int)player.boost_percent,
            days = 1 + Math.Max(0, (request.Now.UtcDateTime.Date - DateTimeOffset.FromUnixTimeSeconds(player.created).UtcDateTime.Date).Days),
            craft_level = craftLevel,
            craft_exp = (int)player.craft_exp - craftBase,
            craft_next_level_exp = craftNext - craftBase,
            player_milestone = new()
            {
                milestone_id = cleared,
                milestone_name = Titles[Math.Min(title, Titles.Length - 1)],
                total_archivements = cleared,
                // After the last title there are still stages to win.
                required_achievements = title < Titles.Length - 1 ? (title + 1) * StagesForTitle + 1 : StagePlace.All.Count(static place => !place.IsEvent),
            },
            daily_checkin_info = DailyRewards.Today(request.Now, (int)player.checkin_count, player.checkin_date),
            pvp = new()
            {
                pvp_score = (int)player.pvp_score,
                pvp_division = MasterRankData.GetDivision((int)player.pvp_score),
                pvp_rank = request.GetArenaRank((int)player.pvp_score),
                pvp_token = (int)player.pvp_token,
                pvp_energy = request.GetArenaEnergy(),
                pvp_shield = (int)player.arena_shield,
            },
        };
    }
}
