using Dorvane.Rules.Records;

namespace DV;

/// <summary>Brings what the session knows of the player up to date with the server. A load that fails leaves the old data.</summary>
sealed class SessionLoader(IGameSession session, ServerConfig config, UserRepository repository)
{
    public async Task LoadStatus()
    {
        session.userStatus = (await repository.GetUserStatus()).user_status;
        session.userStageIndex = session.userStatus?.stage_index ?? 0;
        session.userStageIndexHard = session.userStatus?.stage_index_hard ?? 0;
    }

    public async Task LoadWallet() => session.wallet = await repository.GetUserWallet();

    public async Task LoadItems()
    {
        session.items = (await repository.GetUserItem()).items;
        SetItemUsedByFighter();
    }

    public async Task LoadFighters()
    {
        session.fighters = (await repository.GetFighters()).fighters;
        foreach (var fighter in session.fighters) fighter.FindPictures(config.assetHost, config.cardStorage);
        // The teams' members are these very fighters, not what they were before.
        foreach (var team in session.teams ?? []) team.fighters = [.. team.fighters.Select(member => session.getFighterById(member?.fighter_id))];
        SetItemUsedByFighter();
    }

    /// <summary>Writes into the session's items which fighter wears them.</summary>
    public void SetItemUsedByFighter()
    {
        foreach (var item in session.items ?? []) item.itemSelectedByFighterID = 0;
        foreach (var fighter in session.fighters ?? [])
        {
            fighter.generateExtraStatus(true, session.content);
            fighter.combatItem = null;
            foreach (var worn in fighter.equipments ?? [])
            {
                if (session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) is not { } item) continue;
                if (worn.slot_id == Fighter.CombatItemSlot) fighter.combatItem = item;
                // A combat item stays in its slot when it is used up.
                if (worn.slot_id != Fighter.CombatItemSlot || item.amount > 0) item.itemSelectedByFighterID = fighter.fighter_id;
            }
        }
    }
}
