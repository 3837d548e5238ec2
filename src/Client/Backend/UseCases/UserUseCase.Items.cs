using Dorvane.Rules.Records;

namespace DV;

// After each change of the inventory the server's list comes again, so the session never guesses what is left.
sealed partial class UserUseCase
{
    public Task SaveEquipment(Equipment set) => repository.SetUserEquipment(set);
    public Task RemoveEquipment(int fighterID, int slotID) => repository.RemoveUserEquipment(fighterID, slotID);

    public async Task RemoveEquipmentFromFighter(Item? item, int slot_id, Fighter? fighter)
    {
        if (item is null) return;
        fighter ??= session.getFighterById(item.itemSelectedByFighterID);
        var slot = slot_id >= 0 ? slot_id : fighter?.equipments?.Find(worn => IsCopy(item, worn.rid, worn.item_id))?.slot_id;
        if (fighter is null || slot is null) return;
        await RemoveEquipment(fighter.fighter_id, slot.Value);
        fighter.RemoveEquipment(slot.Value);
    }

    public Task GetUpgradeEquipmentRequired(int equipmentRID) => repository.GetUpgradeEquipmentRequired(equipmentRID);

    public async Task UpgradeEquipment(int equipmentRID)
    {
        await repository.UpgradeUserEquipment(equipmentRID);
        await Optional(GetWallet);
        await Optional(GetItem);
        SendOnSuccessEvent();
    }

    public async Task DeleteItem(Item item, bool isResell)
    {
        if (item.item_code.Contains("EQ") || item.item_type.Equals("consumable", StringComparison.OrdinalIgnoreCase)) await RemoveEquipmentFromFighter(item, -1, null);
        await repository.DeleteUserItem(item.rid ?? 0, item.item_id, isResell);
        item.amount--;
        if (isResell) await Optional(GetWallet);
        await Optional(GetItem);
        SendOnSuccessEvent();
    }

    public async Task ItemUse(int rid, int id)
    {
        await repository.ItemUse(rid, id);
        await Optional(GetItem);
        await Optional(UpdateUserStatus);
        SendOnSuccessEvent();
    }

    public async Task OpenLootBoxItem(int rid)
    {
        SendOnSuccessEvent(await repository.OpenLootBox(rid));
        await Optional(GetItem);
    }

    public async Task DecreaseToken(string tokenType, int amount)
    {
        await repository.TerminateToken(tokenType, amount);
        await Optional(GetWallet);
        SendOnSuccessEvent();
    }
}
