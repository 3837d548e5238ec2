/*
 * Carries a fighter's upgrades to the server and repeats them on the session's copy. The session's
 * fighter is looked up by ID only after the awaited request, so an exception from it skips the
 * local part, as does a fighter that the session doesn't hold.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

// Changes are applied to the session's fighter immediately. The loads afterwards bring the values that only the server can calculate.
sealed partial class UserUseCase
{
    public async Task<ExchangeExpResponse> ExchangeExp(int fighterId, int gritAmount)
    {
        var reply = await LoadIfRefused(() => repository.ExchangeExp(fighterId, gritAmount), GetWallet, GetFightersList);
        if (session.wallet is { } wallet) wallet.grit -= gritAmount;
        if (session.getFighterById(fighterId) is { } fighter)
        {
            // The received experience is added, while the level and its two limits replace the old
            // values: 40 exp and a reply of 25 make 65.
            fighter.exp += reply.recieved_exp;
            (fighter.level, fighter.base_exp, fighter.next_level_exp) = (reply.fighter_lv, reply.fighter_base_exp, reply.fighter_next_exp);
        }
        return reply;
    }

    public async Task<UpgradeRequiredResponse> GetUpgradeFighterRequired(int fighterID)
    {
        var reply = await repository.GetUpgradeFighterRequired(fighterID);
        // Costs are stored by level alone: a fighter at level 4 with later levels 5 and 6 fills
        // three entries.
        if (session.getFighterById(fighterID) is { } fighter) session.levelCosts[fighter.level] = reply;
        foreach (var later in reply.later_levels ?? []) session.levelCosts[later.lv] = later;
        return reply;
    }

    public async Task SkillUpgrade(int fighterID, int skillUpgradeIndex)
    {
        await LoadIfRefused(() => repository.UserSkillUpgrade(fighterID, skillUpgradeIndex), GetFightersList);
        if (session.getFighterById(fighterID) is not { } fighter) return;
        fighter.UpgradeSkill(skillUpgradeIndex);
        fighter.generateExtraStatus(true, session.content);
    }

    public async Task FighterLevelUpgrade(int fighterID, int statsUpgradeIndex, int level)
    {
        await LoadIfRefused(() => repository.FighterUpgrade(fighterID, statsUpgradeIndex, level), GetWallet, UpdateInventory);
        if (session.getFighterById(fighterID) is { } fighter)
        {
            fighter.UpdateUpgradeCoreSlot(level, statsUpgradeIndex);
            // Not awaited, so the loads below don't wait for the quest.
            _ = quests.CompleteLevelQuest(fighter.level);
            fighter.generateExtraStatus(true, session.content);
        }
        // UpdateInventory loads the fighters too, after the items, so both branches refresh them.
        await Optional(GetWallet, level == LevelGift.Level ? UpdateInventory : GetFightersList);
    }

    public async Task UpdateCustomSkill(int fighter_id, List<Fighter.CustomSkill> custom_skill)
    {
        // Written once, so the session stores exactly the text that was sent.
        var set = GameJson.Write(custom_skill);
        await repository.FighterUpdateCustomSkill(fighter_id, set);
        if (session.getFighterById(fighter_id) is not { } fighter) return;
        fighter.custom_skill = set;
        fighter.SetSkillMixerData();
    }
}
