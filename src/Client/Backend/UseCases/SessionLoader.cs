using Dorvane.Rules.Records;

namespace DV;

/// <summary>Updates the player's data in the session from the server. If a load fails, the old data stays.</summary>
sealed class SessionLoader(IGameSession session, UserRepository repository)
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
        // Replaces the members of the teams by the new fighter objects.
        foreach (var team in session.teams ?? []) team.fighters = [.. team.fighters.Select(member => session.getFighterById(member?.fighter_id))];
        SetItemUsedByFighter();
    }

    /// <summary>Notes in the session's items which fighter wears them.</summary>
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
                // A used-up combat item stays in its slot, but doesn't count as worn.
                if (worn.slot_id != Fighter.CombatItemSlot || item.amount > 0) item.itemSelectedByFighterID = fighter.fighter_id;
            }
        }
    }
}
