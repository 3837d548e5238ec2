/*
 * Sets up the session for a player and refreshes its parts on request. The repository sends single
 * requests, and the loader fills the session with status, wallet, items and fighters. Signing in
 * calls initialize before GetUserStatus, because initialize empties the fighters that
 * GetUserStatus then loads. For the demo, getDemoFighter fills fighters and teams by itself.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IUserUseCase"/>
sealed partial class UserUseCase(
    IGameSession session, ISavedSettings settings, ServerConfig config, UserRepository repository, SessionLoader loader,
    IQuestUseCase quests, ITeamUseCase teams, IStageUseCase stages, AnalyticManager analytics) : BaseUseCase, IUserUseCase
{
    public async Task initialize()
    {
        // Awaited before anything is changed, so a failure here leaves the session as it was.
        var info = await repository.GetUserInfo();
        session.userInfo = info;
        session.setUserId(info.userId.ToString());
        // Reads the ID back from the session, so it has to follow setUserId.
        analytics.SetUserId(session.getUserId());
        session.fighters = [];
        session.teams = [];
        session.sceneHistory.Add("Lobby");
        // The lambda reads the name only after generateDefaultUsername has returned true. The
        // reply then replaces the userInfo set above.
        if (info.generateDefaultUsername()) await Optional(() => UpdateUserProfile(info.playerName, ""));
    }

    public async Task GetUserStatus(bool fetchFighter)
    {
        // Finishes before the loads start, so they read the state that the server has afterwards.
        await Optional(TellLastEnd);
        await Load(fetchFighter);
    }

    async Task Load(bool fetchFighter)
    {
        // Each load waits for the one before, and an exception from one skips the rest. Without
        // fetchFighter, LoadFighters isn't called.
        await loader.LoadStatus();
        await loader.LoadWallet();
        await loader.LoadItems();
        if (fetchFighter) await loader.LoadFighters();
    }

    public Task UpdateUserStatus() => loader.LoadStatus();
    public Task GetWallet() => loader.LoadWallet();
    public Task GetItem() => loader.LoadItems();
    public Task GetFightersList() => loader.LoadFighters();

    public async Task UpdateInventory()
    {
        // Items come before fighters, in the same order as in Load.
        await loader.LoadItems();
        await loader.LoadFighters();
    }

    public void SetItemUsedByFighter() => loader.SetItemUsedByFighter();

    public async Task UpdateUserProfile(string playerName, string profileImage) => session.userInfo = await repository.UpdateUserProfile(playerName, profileImage);

    public async Task GetFrame()
    {
        var reply = await repository.GetUserFrame();
        (session.userFrames, session.framesToEarn) = (reply.frames, reply.left);
    }

    public async Task EquipFrame(int frameID)
    {
        await repository.UpdateEquipFrame(frameID);
        // Changed here once the server has accepted it, in place of another load. If no status is
        // loaded yet, there is nothing to change.
        if (session.userStatus is { } status) status.equipped_frame_id = frameID;
    }

    public async Task RemoveFrame()
    {
        await repository.UpdateRemoveFrame();
        // Null stands for no frame.
        if (session.userStatus is { } status) status.equipped_frame_id = null;
    }

    public Task OpenDoor(string door, string code) => repository.OpenDoor(door, code);
    public Task<ReferralResponse> GetReferral() => repository.GetReferral();
    public Task<ServerTimeResponse> GetServerTime() => repository.GetServerTime();
    public async Task GetPublicIP() => config.publicIP = (await repository.GetPublicIP()).ip;
    public Task<List<UserScore>> GetLeaderBoard() => repository.GetLeaderBoard();
    public Task SubmitDemoScore(int score) => repository.SubmitDemoScore(score, session.userInfo?.playerName ?? "");

    public async Task getDemoFighter()
    {
        var fighters = (await repository.GetMercenaryFighters()).fighters;
        // Checked before the session is touched, so a reply that is too short leaves its fighters
        // and teams alone. Surplus fighters stay in session.fighters but don't join the team.
        if (fighters.Count < Team.Size) throw new RequestFailedException(0, "The demo has too few fighters for a team.");
        session.fighters = fighters;
        session.teams =
        [
            new()
            {
                teamName = "Demo Team",
                fighterId1 = fighters[0].fighter_id,
                fighterId2 = fighters[1].fighter_id,
                fighterId3 = fighters[2].fighter_id,
                fighterId4 = fighters[3].fighter_id,
                fighters = [.. fighters.Take(Team.Size)],
            },
        ];
        session.currentTeamId = 0;
    }
}
