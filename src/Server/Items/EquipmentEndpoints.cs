/*
 * Stores what a fighter wears in two ways: the combat item as supply_id in the fighter's row,
 * anything else as fighter_id and slot_id in the item's own row. Equipping and removing both empty
 * the slot through TakeOff, which picks between the two. The preview and the upgrade itself both
 * take their price from Clothes.GetCost, so they ask for the same things and refuse the same
 * items.
 */
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Items;

/// <summary>What fighters wear, and what it takes to improve it.</summary>
static class EquipmentEndpoints
{
    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/equipment/equip", Equip).WithMetadata(new HarmlessTwice());
        api.MapPost("/equipment/remove", (RemoveEquipmentRequest body, GameRequest request) =>
        {
            request.TakeOff(request.GetFighter(body.fighter_id), body.slot_id);
            return new CommonResponse();
        }).WithMetadata(new HarmlessTwice());
        api.MapPost("/equipment/required-upgrade-meterial", (OwnedItemRequest body, GameRequest request) =>
        {
            // A common piece at level 2 costs 200 Item.Qel, and its next resell price is 40 + (100
            // + 200) * 130 / 100 = 430.
            var item = request.GetItem(body.rid);
            return new UpgradeRequiredResponse
            {
                lv = item.level ?? 1,
                items_required = [.. Clothes.GetCost(item).Select(static part => Inventory.Require(part.Item, part.Amount))],
                next_resell_price = Clothes.GetResellPrice(item, item.level + 1),
            };
        }).WithMetadata(new OnlyReads());
        api.MapPost("/equipment/upgrade", Upgrade);
    }

    static CommonResponse Equip(Equipment body, GameRequest request)
    {
        var fighter = request.GetReadyFighter(body.fighter_id);
        var item = request.GetItem(body.item_rid);
        if (fighter.WhyNotEquip(item, body.slot_id, ContentTable.Content) is { Length: > 0 } reason) throw new Refusal(reason);
        // Without this, the item worn until now would keep its fighter_id and slot_id, and two
        // would share the slot.
        request.TakeOff(fighter, body.slot_id);
        // Several fighters can use the same pile of combat items. Anything else is taken from the fighter who has worn it until now.
        if (body.slot_id == Fighter.CombatItemSlot) request.Execute("UPDATE fighter SET supply_id = @item_id WHERE fighter_id = @fighter_id", new { item.item_id, body.fighter_id });
        else request.Execute("UPDATE item SET fighter_id = @fighter_id, slot_id = @slot_id WHERE rid = @item_rid", body);
        request.Count(Mission.Equip);
        return new();
    }

    /// <summary>Empties a slot of a fighter.</summary>
    public static void TakeOff(this GameRequest request, Fighter fighter, int slot_id) =>
        request.Execute(slot_id == Fighter.CombatItemSlot ? "UPDATE fighter SET supply_id = NULL WHERE fighter_id = @fighter_id" : "UPDATE item SET fighter_id = NULL, slot_id = NULL WHERE fighter_id = @fighter_id AND slot_id = @slot_id", new { fighter.fighter_id, slot_id });

    static CommonResponse Upgrade(OwnedItemRequest body, GameRequest request)
    {
        // GetCost refuses other items, a missing level and level 5 before anything is spent. A
        // rare piece at level 3 takes 600 Item.Qel and one blueprint.
        foreach (var (item, amount) in Clothes.GetCost(request.GetItem(body.rid))) request.Spend(item, amount);
        request.Execute("UPDATE item SET level = level + 1 WHERE rid = @rid", body);
        return new();
    }
}
