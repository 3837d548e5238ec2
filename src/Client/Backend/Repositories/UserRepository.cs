/*
 * Turns requests about the player into HTTP calls to the game server and returns the typed answers
 * without storing them. Most methods hand a path and a small request record to the inherited Get
 * or Post. Both ways of signing in run through SignIn, which repeats the request with a proof of
 * work while the server demands one. Battle reports pass through Seal first, so they leave
 * encrypted. Two paths contain the user id from the session, so the session has to know the player
 * before the profile is changed or the fighters are loaded.
 */
using System.Net;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <summary>Requests about the player: sign-in, profile, roster, inventory and battles.</summary>
public sealed partial class UserRepository(IGameSession session, ServerConfig config, ZadurUrurArudav client) : BaseApiRepository(session, config, client)
{
    // Sign-in and settings

    public Task<Consul> GetConsul() => Send<Consul>(HttpMethod.Get, Config.consulUrl);

    /// <param name="hashPassword">The digest of <see cref="PasswordHasher"/>, never the password.</param>
    public Task<LoginResponse> Login(string userName, string hashPassword) =>
        SignIn(userName, effort => new LoginRequest(userName, hashPassword, effort));

    /// <summary>
    /// Puts the token into the one field that belongs to its provider and leaves the other two
    /// empty. For FIREBASE_GOOGLE the three fields are "", the token and "".
    /// </summary>
    public Task<LoginResponse> LogInWithToken(TokenProvider provider)
    {
        string For(TokenProvider.Provider kind) => provider.provider == kind ? provider.token : "";
        // The user name and password are placeholders, because the server uses only the token.
        var login = new TokenLoginRequest("userName", "hashPassword",
            For(TokenProvider.Provider.ELIXIR), For(TokenProvider.Provider.FIREBASE_GOOGLE), For(TokenProvider.Provider.OAUTH_GOOGLE));
        // The key is taken once, before any proof exists. Each attempt sends a copy of the record
        // that differs only in its effort.
        return SignIn(login.GetEffortKey(), effort => login with { effort = effort });
    }

    /// <summary>Makes the token invalid.</summary>
    public Task<CommonResponse> EndLogin() => Post<CommonResponse>("/authen/end", new { });

    /// <summary>Sent as a change, so that it is repeated on a bad connection. Signing in twice does no harm.</summary>
    /// <param name="key">For the proof of work.</param>
    async Task<LoginResponse> SignIn(string key, Func<string?, object> write)
    {
        // Null at first, so a sign-in that the server accepts at once costs no computation.
        string? effort = null;
        // The loop ends only by the return or by an exception that the filter lets through, which
        // is any refusal other than status 428, or a 428 once steps exceeds Effort.Most. If Least
        // were 10 and Most 14, the first request would go without a proof, the next three with
        // proofs for 10, 12 and 14, and a fourth 428 would reach the caller, because steps is then
        // 16. The search is awaited before steps grows, so the lambda reads the value meant for
        // it.
        for (var steps = Effort.Least; ; steps += 2)
            try
            {
                // The await has to stay inside the try: if the task were returned directly, its
                // failure would bypass the catch. The body is written anew each time to include
                // the latest effort.
                return await Send<LoginResponse>(HttpMethod.Post, Config.baseUrl + "/authen", write(effort), isChange: true);
            }
            catch (RequestFailedException refusal) when (refusal.ErrorCode == (int)HttpStatusCode.PreconditionRequired && steps <= Effort.Most)
            {
                // If very many new players come from one address, the server asks for a proof of work before it accepts another one.
                effort = await Task.Run(() => Effort.Find(key, steps));
            }
    }

    // Profile

    public Task<UserInfo> GetUserInfo() => Get<UserInfo>("/game/user");
    public Task<UserStatusResponse> GetUserStatus() => Get<UserStatusResponse>("/game/user/status");
    public Task<Wallet> GetUserWallet() => Get<Wallet>("/game/user/wallet");

    /// <summary>Sends only one of the two: the picture if there is one, otherwise the name.</summary>
    public Task<UserInfo> UpdateUserProfile(string playerName, string profileImage) => Post<UserInfo>("/game/user/" + Session.getUserId(),
        profileImage.Length > 0 ? new ProfileRequest { profileImage = profileImage } : new ProfileRequest { playerName = playerName });

    public Task<FramesResponse> GetUserFrame() => Get<FramesResponse>("/frame");
    public Task<CommonResponse> UpdateEquipFrame(int frame_id) => Post<CommonResponse>("/frame/equip", new FrameRequest(frame_id));
    public Task<CommonResponse> UpdateRemoveFrame() => Post<CommonResponse>("/frame/remove", new { });

    // Access codes

    public Task<CommonResponse> OpenDoor(string door, string code) => Post<CommonResponse>("/game/access", new AccessRequest(door, code));

    // Battles

    public Task<GameStartResponse> GameStart(GameStartRequest start) => Post<GameStartResponse>("/game/gamestart", Seal(start));
    public Task<GameEndResponse> GameEnd(StageEndRequest end) => Post<GameEndResponse>("/game/gameend", Seal(end));
    /// <summary>
    /// Shares its path with GameEnd; only the type of the sealed report differs.
    /// </summary>
    public Task<GameEndResponse> PVPGameEnd(PvpEndRequest end) => Post<GameEndResponse>("/game/gameend", Seal(end));

    /// <summary>
    /// Encrypts the whole report as JSON text, so a field added to a report needs no change here.
    /// </summary>
    SealedRequest Seal<T>(T report) => new(Cryptography.Encrypt(GameJson.Write(report), Config.payloadCipherKey));

    // Fighters

    public Task<FightersResponse> GetFighters() => Get<FightersResponse>("/game/user/inventory/" + Session.getUserId());

    /// <summary>
    /// The request record takes the amount before the fighter. Both are int, so the compiler
    /// wouldn't notice a swap.
    /// </summary>
    public Task<ExchangeExpResponse> ExchangeExp(int fighterId, int gritAmount) =>
        Post<ExchangeExpResponse>("/game/exchange/grit-exp", new ExchangeExpRequest(gritAmount, fighterId));

    public Task<UpgradeRequiredResponse> GetUpgradeFighterRequired(int fighter_id) =>
        Post<UpgradeRequiredResponse>("/fighter/required-upgrade-meterial", new FighterRequest(fighter_id));

    public Task<CommonResponse> FighterUpgrade(int fighter_id, int statsUpgradeIndex, int level) =>
        Post<CommonResponse>("/fighter/upgrade", new FighterUpgradeRequest(fighter_id, statsUpgradeIndex, level));

    public Task<CommonResponse> UserSkillUpgrade(int fighter_id, int skillUpgradeIndex) =>
        Post<CommonResponse>("/fighter/skill-upgrade", new SkillUpgradeRequest(fighter_id, skillUpgradeIndex));

    public Task<CommonResponse> FighterUpdateCustomSkill(int fighter_id, string custom_skill) =>
        Post<CommonResponse>("/fighter/update-custom-skill", new CustomSkillRequest(fighter_id, custom_skill));

    /// <summary>
    /// The equipment record is itself the body, without a request record around it.
    /// </summary>
    public Task<CommonResponse> SetUserEquipment(Equipment equipment) => Post<CommonResponse>("/equipment/equip", equipment);

    /// <summary>
    /// Here too the order changes: the slot comes first in the record, and both values are int.
    /// </summary>
    public Task<CommonResponse> RemoveUserEquipment(int fighter_id, int slot_id) =>
        Post<CommonResponse>("/equipment/remove", new RemoveEquipmentRequest(slot_id, fighter_id));

    public Task<CommonResponse> UpgradeUserEquipment(int rid) => Post<CommonResponse>("/equipment/upgrade", new OwnedItemRequest(rid));

    public Task<UpgradeRequiredResponse> GetUpgradeEquipmentRequired(int rid) =>
        Post<UpgradeRequiredResponse>("/equipment/required-upgrade-meterial", new OwnedItemRequest(rid));

    // Inventory

    public Task<ItemsResponse> GetUserItem() => Get<ItemsResponse>("/game/user/inventory/item");

    /// <summary>
    /// The request has no amount, because one call removes a single copy.
    /// </summary>
    public Task<CommonResponse> DeleteUserItem(int rid, int item_id, bool is_resell, string? battle = null) =>
        Post<CommonResponse>("/game/user/inventory/item-terminate", new DeleteItemRequest(rid, item_id, is_resell, battle));

    public Task<CommonResponse> ItemUse(int rid, int item_id) =>
        Post<CommonResponse>("/game/user/inventory/item-use", new ItemUseRequest(rid, item_id));

    /// <summary>
    /// Opens one box per call, so several boxes take several calls.
    /// </summary>
    public Task<LootboxResponse> OpenLootBox(int rid) => Post<LootboxResponse>("/game/user/inventory/open-lootbox", new OwnedItemRequest(rid));

    public Task<CommonResponse> TerminateToken(string token, int amount) =>
        Post<CommonResponse>("/game/user/inventory/token-terminate", new TerminateTokenRequest(token, amount));
}
