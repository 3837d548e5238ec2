using Dorvane.Rules.Records;

namespace DV;

sealed partial class UserUseCase
{
    public async Task ExchangeExp(int fighterId, int gritAmount)
    {
        var reply = await repository.ExchangeExp(fighterId, gritAmount);
        if (session.wallet is { } wallet) wallet.grit -= gritAmount;
        if (session.getFighterById(fighterId) is { } fighter)
        {
            fighter.exp += reply.recieved_exp;
            (fighter.level, fighter.base_exp, fighter.next_level_exp) = (reply.fighter_lv, reply.fighter_base_exp, reply.fighter_next_exp);
        }
        SendOnSuccessEvent();
    }

    public async Task GetUpgradeFighterRequired(int fighterID) => SendOnSuccessEvent(await repository.GetUpgradeFighterRequired(fighterID));

    public async Task SkillUpgrade(int fighterID, int skillUpgradeIndex)
    {
        await repository.UserSkillUpgrade(fighterID, skillUpgradeIndex);
        session.getFighterById(fighterID)?.UpgradeSkill(skillUpgradeIndex);
        SendOnSuccessEvent();
    }

    public async Task FighterLevelUpgrade(int fighterID, int statsUpgradeIndex, int level)
    {
        await repository.FighterUpgrade(fighterID, statsUpgradeIndex);
        if (session.getFighterById(fighterID) is { } fighter)
        {
            fighter.UpdateUpgradeCoreSlot(level, statsUpgradeIndex);
            fighter.generateExtraStatus(true);
        }
        await Optional(GetWallet);
        SendOnSuccessEvent();
    }

    public Task UpdateCustomSkill(int fighter_id, List<Fighter.CustomSkill> custom_skill) =>
        repository.FighterUpdateCustomSkill(fighter_id, GameJson.Write(custom_skill));
}
