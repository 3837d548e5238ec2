using Dorvane.Client.Battle;
using Dorvane.Client.Pve;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Inventory;

/// <summary>Finds things that are used in battle.</summary>
static class Supplies
{
    /// <summary>What a fighter who takes nothing into battle could take. Null if there is nothing left, or no need.</summary>
    /// <param name="used">Items that are already taken.</param>
    public static Item? Find(GameHost game, Fighter fighter, IReadOnlyCollection<Item>? used = null)
    {
        if (fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true) return null;
        return game.Session.items?.Find(item => item is { IsCombatItem: true, amount: > 0, itemSelectedByFighterID: 0 } && used?.Contains(item) != true && !IsResistedAhead(game, item));
    }

    /// <summary>The item only brings debuffs, and the leader in the fight ahead mostly resists them.</summary>
    static bool IsResistedAhead(GameHost game, Item item)
    {
        var skill = game.Content.GetSkill(MasterItemData.Find(item.item_id)?.skill ?? "");
        if (skill is not { maxDamage: <= 0, useOnSide: SkillCore.SideName.Enemy, BringsDebuff: true }) return false;
        return Challenge.Ahead(game)?.GetStage(game) is { } stage && Cast.MasterOf(stage).resDebuf > 100 - Advice.FairChance;
    }
}
