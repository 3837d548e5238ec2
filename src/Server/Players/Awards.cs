using Dorvane.Rules.Tables;
using Dorvane.Server.Quests;

namespace Dorvane.Server.Players;

/// <summary>Pays exactly the reward that the player reads in the answer.</summary>
static class Awards
{
    public static Reward Award(this GameRequest request, Reward reward)
    {
        request.Earn("QEL", (int)(reward.qel ?? 0));
        request.Earn("DV", (int)(reward.dv ?? 0));
        request.Earn("GRIT", (int)(reward.grit ?? 0));
        request.Earn("PVP_TOKEN", reward.rewards_point ?? 0);
        request.EarnExp(reward.user_exp ?? 0);
        foreach (var item in reward.items) request.Give(item.item_id, item.amount ?? 1);
        return reward;
    }

    /// <summary>Pays a battle's reward and counts it for quests.</summary>
    public static Reward AwardVictory(this GameRequest request, Reward reward)
    {
        request.Count(Mission.EarnExp, reward.user_exp ?? 0);
        request.Count(Mission.EarnGrit, (int)(reward.grit ?? 0));
        // At the highest level, experience still counts for quests but isn't paid.
        if (request.GetLevel() >= UserStatus.HighestLevel) reward.user_exp = null;
        return request.Award(reward);
    }

    /// <summary>An item as answers describe it.</summary>
    public static Item Thing((int Id, int Amount) thing) => MasterItemData.Take(thing.Id, thing.Amount)!;
}
