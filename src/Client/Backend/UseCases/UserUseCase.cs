using Dorvane.Rules.Records;

namespace DV;

/// <inheritdoc cref="IUserUseCase"/>
sealed partial class UserUseCase(
    IGameSession session, ISavedSettings settings, ServerConfig config, UserRepository repository,
    IQuestUseCase quests, ITeamUseCase teams, IStageUseCase stages, AnalyticManager analytics) : BaseUseCase, IUserUseCase
{
    public async Task initialize()
    {
        var info = await repository.GetUserInfo();
        session.userInfo = info;
        session.setUserId(info.userId.ToString());
        analytics.SetUserId(session.getUserId());
        session.fighters = [];
        session.teams = [];
        session.sceneHistory.Add("Lobby");
        if (info.generateDefaultUsername()) await Optional(() => UpdateUserProfile(info.playerName, ""));
    }

    public async Task GetUserStatus(bool fetchFighter)
    {
        await LoadStatus(fetchFighter);
        SendOnSuccessEvent();
    }

    async Task LoadStatus(bool fetchFighter)
    {
        var status = await repository.GetUserStatus();
        await GetWallet();
        await GetItem();
        if (fetchFighter) await GetFightersList();
        session.userStatus = status.user_status;
        session.userStageIndex = status.user_status?.stage_index ?? 0;
        session.userStageIndexHard = status.user_status?.stage_index_hard ?? 0;
    }

    public async Task UpdateUserStatus() => session.userStatus = (await repository.GetUserStatus()).user_status;
    public async Task GetWallet() => session.wallet = await repository.GetUserWallet();

    public async Task GetItem()
    {
        session.items = (await repository.GetUserItem()).items;
        SetItemUsedByFighter();
    }

    public async Task GetFightersList()
    {
        session.fighters = (await repository.GetFighters()).fighters;
        // The teams' members are these very fighters, not what they were before.
        foreach (var team in session.teams ?? []) team.fighters = [.. team.fighters.Select(member => session.getFighterById(member?.fighter_id))];
        SetItemUsedByFighter();
    }

    public async Task UpdateInventory()
    {
        await GetItem();
        await GetFightersList();
        SendOnSuccessEvent();
    }

    public void SetItemUsedByFighter()
    {
        foreach (var fighter in session.fighters ?? [])
        {
            fighter.generateExtraStatus(true);
            foreach (var worn in fighter.equipments ?? [])
                // A combat item stays in its slot when it is used up.
                if (session.items?.Find(item => IsCopy(item, worn.rid, worn.item_id)) is { } item && (worn.slot_id != Fighter.CombatItemSlot || item.amount > 0))
                    item.itemSelectedByFighterID = fighter.fighter_id;
        }
    }

    /// <summary>Goods that stack have no number of their own: there the kind decides.</summary>
    static bool IsCopy(Item item, int? rid, int item_id) => item.rid == rid && (rid is not null || item.item_id == item_id);

    public async Task UpdateUserProfile(string playerName, string profileImage)
    {
        await repository.UpdateUserProfile(playerName, profileImage);
        if (profileImage.Length == 0 && session.userInfo is { } info) info.playerName = playerName;
    }

    public async Task GetFrame() => session.userFrames = (await repository.GetUserFrame()).frames;
    public Task EquipFrame(int frameID) => repository.UpdateEquipFrame(frameID);
    public Task RemoveFrame() => repository.UpdateRemoveFrame();
    public async Task GetReferral() => SendOnSuccessEvent(await repository.GetReferral());
    public async Task GetServerTime() => SendOnSuccessEvent(await repository.GetServerTime());
    public async Task GetPublicIP() => config.publicIP = (await repository.GetPublicIP()).ip;
    public Task GetLeaderBoard() => repository.GetLeaderBoard();
    public Task SubmitDemoScore(int score) => repository.SubmitDemoScore(score, session.userInfo?.playerName ?? "");

    public async Task getDemoFighter()
    {
        var fighters = (await repository.GetMercenaryFighters()).fighters;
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
