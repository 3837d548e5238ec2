using Dorvane.Rules.Tables;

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

    /// <summary>An item as answers describe it.</summary>
    public static Item Thing((int Id, int Amount) thing) => MasterItemData.Take(thing.Id, thing.Amount)!;
}
