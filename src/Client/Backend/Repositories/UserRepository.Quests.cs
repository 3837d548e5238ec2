/*
 * Sends quest, report and look-up requests by three routes of the base class. Get, Post, Put and
 * Change go to the game's own API with the bearer token, and the last three add a change number.
 * Tell also goes there, but without a number, so the server can't recognise a repeated report.
 * Send takes a complete address and authorization, for partners and public look-ups.
 * Session.halvoraToken must be set before the Halvora quest calls.
 */
using System.Runtime.InteropServices;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

// Quests, reports to partners, content tables and small look-ups.
public sealed partial class UserRepository
{
    public Task<QuestsResponse> GetUserQuest() => Get<QuestsResponse>("/quest");

    /// <param name="completed_sub_tasks">Only the newly completed steps, not the total.</param>
    public Task<CommonResponse> UpdateQuestComplete(int quest_id, int completed_sub_tasks) =>
        Tell<CommonResponse>("/quest/complete", new QuestProgressRequest(quest_id, completed_sub_tasks));

    public Task<ClaimQuestResponse> UpdateClaimRewards(int quest_id) => Post<ClaimQuestResponse>("/quest/claim-rewards", new QuestRequest(quest_id));
    /// <summary>
    /// A GET that changes something. SecondTryHandler repeats any GET that breaks, so Change is
    /// used instead of Get: its number lets the server grant the reward only once.
    /// </summary>
    public Task<CommonResponse> GetCheckinClaimReward() => Change<CommonResponse>(HttpMethod.Get, "/quest/check-in-event/claim-reward", null);

    /// <summary>
    /// The caller encodes the credentials; only the scheme is added here. The empty object sends
    /// "{}", whereas null would send no content at all.
    /// </summary>
    public Task<HalvoraAuthorizationResponse> GetTokenFromHalvora(string base64String) =>
        Send<HalvoraAuthorizationResponse>(HttpMethod.Post, Config.baseHalvoraUrl + "/token", new { }, "Basic " + base64String);

    public Task<List<HalvoraQuest>> GetHalvoraQuest() => Send<List<HalvoraQuest>>(HttpMethod.Get, Config.baseHalvoraUrl + "/quests", null, "Bearer " + Session.halvoraToken);

    /// <summary>
    /// Escaping keeps the id within one path segment: "a/b" becomes "a%2Fb".
    /// </summary>
    public Task<CommonResponse> CompleteHalvoraQuest(string questId, string walletAddress) => Send<CommonResponse>(
        HttpMethod.Post, $"{Config.baseHalvoraUrl}/quests/{Uri.EscapeDataString(questId)}/complete", new HalvoraCompleteRequest(walletAddress), "Bearer " + Session.halvoraToken);

    /// <summary>The server forwards the event to the events service.</summary>
    public Task<CommonResponse> EarnAllianceEventsAPI(GameEvent gameEvent) =>
        Tell<CommonResponse>("/quest/events/earnalliance", new EarnAllianceBody([gameEvent]));

    public Task<CommonResponse> ElixirEventsAPI(GameEvent gameEvent)
    {
        // Null except in a live battle against a human whose data is known. The report then names
        // the opponent with id 1 and name "1".
        var opponent = Session is { gameMode: (int)PlayCore.GameMode.PVP, pvpType: PvpType.HUMAN_VS_HUMAN } ? Session.defenderData?.userData : null;
        // The token is sent bare, without "Bearer ", as in the craft report below. The public
        // address is empty until it has been requested.
        return Send<CommonResponse>(HttpMethod.Post, Config.rewardPortalRoot + "/elixir/game-end", new ElixirBody(
            Session.elixirUserId, Session.getUserId(), opponent?.user_id ?? 1, Session.elixirNickname, opponent?.Name ?? "1", RuntimeInformation.OSDescription,
            ServerConfig.GetBuildVersion(), Config.publicIP, Session.userInfo?.email ?? "", Session.userInfo?.walletAddress ?? "", [gameEvent]), Session.accessToken);
    }

    public Task<CommonResponse> ElixirCraftEventsAPI(int recipe_id) => Send<CommonResponse>(HttpMethod.Post, Config.rewardPortalRoot + "/elixir/craft",
        new ElixirCraftBody(Session.elixirUserId, recipe_id, Session.getUserId(), Session.userInfo?.email ?? "", Session.userInfo?.walletAddress ?? ""), Session.accessToken);

    /// <summary>A content table as plain text.</summary>
    public Task<string> GetContentTable(string file) => Send<string>(HttpMethod.Get, Config.contentTableRoot + file);

    public Task<FightersResponse> GetMercenaryFighters() => Send<FightersResponse>(HttpMethod.Get, Config.mercenaryUrl);
    public Task<ServerTimeResponse> GetServerTime() => Send<ServerTimeResponse>(HttpMethod.Get, Config.serverTimeUrl);
    public Task<PublicIpResponse> GetPublicIP() => Send<PublicIpResponse>(HttpMethod.Get, Config.publicIpUrl + "?format=json");

    public Task<ReferralResponse> GetReferral() => Send<ReferralResponse>(HttpMethod.Get, Config.rewardPortalRoot
        + $"/api/referral/get-refcode?userId={Uri.EscapeDataString(Session.getUserId())}&email={Uri.EscapeDataString(Session.userInfo?.email ?? "")}");

    public Task<List<UserScore>> GetLeaderBoard() => Get<List<UserScore>>("/game/gamedemo/score");

    /// <summary>
    /// Put adds a change number, so a score sent again after a lost answer is submitted once.
    /// </summary>
    public Task<CommonResponse> SubmitDemoScore(int score, string discordId) =>
        Put<CommonResponse>("/game/gamedemo/submit-score", new DemoScoreRequest(discordId, score));
}
