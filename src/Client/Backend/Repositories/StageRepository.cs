/*
 * Reads stages, stars, boards and battle logs through Get, and asks for arena matches through
 * Post, whose change number makes a repeat after a lost answer count once.
 */
using Dorvane.Rules.Messages;

namespace DV;

/// <summary>Requests about stages, their boards and the arena.</summary>
public sealed class StageRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client) : BaseApiRepository(session, config, client)
{
    public Task<StagesResponse> GetStages() => Get<StagesResponse>("/game/master/stage");
    public Task<StarsResponse> GetStars() => Get<StarsResponse>("/game/stars");
    /// <summary>
    /// The id is escaped because a &amp; or # in it would end the parameter early. Stage "a b"
    /// without pictures gives "?stage_id=a%20b&amp;pictures=false"; with pictures, nothing is added
    /// after the id.
    /// </summary>
    public Task<LeaderboardResponse> GetLeaderBoard(string stageId, bool pictures) =>
        Get<LeaderboardResponse>($"/game/score-board?stage_id={Uri.EscapeDataString(stageId)}{(pictures ? "" : "&pictures=false")}");
    public Task<FindMatchResponse> FindMatch(string? user_email) => Post<FindMatchResponse>("/pvp/find-match", new FindMatchRequest(user_email));
    public Task<MatchListResponse> FindMatchList() => Get<MatchListResponse>("/pvp/find-match-list");
    public Task<BattleLogResponse> BattleLog() => Get<BattleLogResponse>("/pvp/battle-log");
    /// <summary>
    /// Here pictures is the only parameter, so it starts with ? instead of &amp;.
    /// </summary>
    public Task<PVPLeaderboardResponse> PVPLeaderboard(bool pictures) => Get<PVPLeaderboardResponse>("/pvp/leaderboard" + (pictures ? "" : "?pictures=false"));

    public Task<MatchMakingResponse> MatchMaking(string? attacker_email, string? defender_email) =>
        Post<MatchMakingResponse>("/pvp/match-making", new MatchMakingRequest(attacker_email, defender_email));
}
