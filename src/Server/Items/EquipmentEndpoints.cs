using Dorvane.Server.Players;
using Dorvane.Server.Roster;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Items;

/// <summary>What fighters wear, and what it takes to improve it.</summary>
static class EquipmentEndpoints
{
    const int HighestLevel = 5;

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/equipment/equip", Equip);
        api.MapPost("/equipment/remove", (RemoveEquipmentRequest body, GameRequest request) =>
        {
            Empty(request, request.GetFighter(body.fighter_id), body.slot_id);
            return new CommonResponse();
        });
        api.MapPost("/equipment/required-upgrade-meterial", (OwnedItemRequest body, GameRequest request) =>
        {
            var item = request.GetItem(body.rid);
            return new UpgradeRequiredResponse { lv = item.level ?? 1, items_required = [new() { item_id = 11, item_name = "QEL", amount = Cost(item) }] };
        });
        api.MapPost("/equipment/upgrade", Upgrade);
    }

    static CommonResponse Equip(Equipment body, GameRequest request)
    {
        var fighter = request.GetFighter(body.fighter_id);
        var item = request.GetItem(body.item_rid);
        fighter.generateExtraStatus(true, ContentTable.Content);
        if (fighter.WhyNotEquip(item, body.slot_id, ContentTable.Content) is { Length: > 0 } reason) throw new Refusal(reason);
        Empty(request, fighter, body.slot_id);
        // Whoever has worn it until now gives it away.
        request.Execute("UPDATE item SET fighter_id = @fighter_id, slot_id = @slot_id WHERE rid = @item_rid", body);
        return new();
    }

    static void Empty(GameRequest request, Fighter fighter, int slot_id) =>
        request.Execute("UPDATE item SET fighter_id = NULL, slot_id = NULL WHERE fighter_id = @fighter_id AND slot_id = @slot_id", new { fighter.fighter_id, slot_id });

    /// <summary>In QEL, where there is a next level.</summary>
    static int Cost(Item item)
    {
        if (item.item_type != "Equipment") throw new Refusal($"{item.item_name} can't be improved.");
        if (item.level >= HighestLevel) throw new Refusal($"{item.item_name} is as good as it gets.");
        return 100 * (item.level ?? 1);
    }

    static CommonResponse Upgrade(OwnedItemRequest body, GameRequest request)
    {
        var item = request.GetItem(body.rid);
        request.Pay("QEL", Cost(item));
        request.Execute("UPDATE item SET level = level + 1 WHERE rid = @rid", body);
        return new();
    }
}
