/*
 * Serves the routes that put items on a fighter, take them off and raise their level for QEL. A
 * worn item carries the fighter and the slot in its own row, so it is in one place at most, and
 * Empty clears both. Equip frees the slot and asks Fits before it writes the new place. The quoted
 * price and the upgrade share Cost.
 */
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Roster;

namespace Dorvane.Server.Workshop;

/// <summary>What fighters wear, and what it takes to improve it.</summary>
static class EquipmentEndpoints
{
    const int LastCardSlot = 6, HighestLevel = 5;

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
        Empty(request, fighter, body.slot_id);
        // The list was loaded before the slot was emptied. The replaced item and an earlier place
        // of the same item must leave it too, or Fits would count their spirit points against the
        // new one.
        fighter.equipments!.RemoveAll(worn => worn.slot_id == body.slot_id || worn.rid == body.item_rid);
        if (!Fits(fighter, body.slot_id, item)) throw new Refusal($"{item.item_name} doesn't fit here.");
        request.Execute("UPDATE item SET fighter_id = @fighter_id, slot_id = @slot_id WHERE rid = @item_rid", body);
        return new();
    }

    static void Empty(GameRequest request, Fighter fighter, int slot_id) =>
        request.Execute("UPDATE item SET fighter_id = NULL, slot_id = NULL WHERE fighter_id = @fighter_id AND slot_id = @slot_id", new { fighter.fighter_id, slot_id });

    /// <summary>Stones go by the shape of the socket, artifacts by the spirit points that are left for their element.</summary>
    static bool Fits(Fighter fighter, int slot, Item item)
    {
        if (item.GetSpiritStone() is { } stone) return slot == 0 && (int)stone.shape == fighter.spirit_socket_1 || slot == 1 && (int)stone.shape == fighter.spirit_socket_2;
        // What is neither stone nor artifact goes only into the combat slot, and only as a
        // consumable.
        if (item.GetArtifact() is not { } artifact) return slot == Fighter.CombatItemSlot && item.item_type == "Consumable";
        if (slot is < Fighter.FirstSkillSlot or > LastCardSlot) return false;
        fighter.generateSpiritPoints();
        // Adds up the points of worn artifacts of the same element. With 5 points for it and 3
        // spent, an artifact of 2 still fits and one of 3 doesn't.
        var spent = fighter.equipments!.Sum(worn => MasterItemData.Find(worn.item_id)?.GetArtifact() is { } other && other.element == artifact.element ? other.point : 0);
        return fighter.spiritPoints!.GetValueOrDefault(artifact.element.ToString()) >= spent + artifact.point;
    }

    /// <summary>
    /// Goes by the level before the upgrade: 100 at level 1 or without a level, 400 for the last
    /// step from 4 to 5.
    /// </summary>
    static int Cost(Item item) => 100 * (item.level ?? 1);

    static CommonResponse Upgrade(OwnedItemRequest body, GameRequest request)
    {
        var item = request.GetItem(body.rid);
        if (item.item_type != "Equipment") throw new Refusal($"{item.item_name} can't be improved.");
        if (item.level >= HighestLevel) throw new Refusal($"{item.item_name} is as good as it gets.");
        request.Pay("QEL", Cost(item));
        request.Execute("UPDATE item SET level = level + 1 WHERE rid = @rid", body);
        return new();
    }
}
