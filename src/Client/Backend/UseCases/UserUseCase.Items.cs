/*
 * Changes what the player owns and wears, then loads what the change can affect. Single requests
 * are handed to Change together with their loads, while ChangeOutfits and SellItems send several
 * and load in a finally block, because some may have succeeded before one failed. A sale loads the
 * wallet as well as the inventory.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace DV;

// The inventory is loaded again after each change, so the session never has to guess what is left or who wears it.
sealed partial class UserUseCase
{
    public Task SaveEquipment(Equipment set) => Change(() => repository.SetUserEquipment(set), UpdateInventory);

    public Task RemoveEquipment(int fighterID, int slotID) => Change(() => repository.RemoveUserEquipment(fighterID, slotID), UpdateInventory);

    public async Task ChangeOutfits(IReadOnlyCollection<Equipment> off, IReadOnlyCollection<Equipment> on)
    {
        try
        {
            // All removals have to finish before anything is put on. Otherwise, a late removal
            // could empty a slot that has just been filled. If one fails, nothing is put on.
            await Task.WhenAll(off.Select(worn => repository.RemoveUserEquipment(worn.fighter_id, worn.slot_id)));
            await Task.WhenAll(on.Select(repository.SetUserEquipment));
        }
        finally
        {
            await Optional(UpdateInventory);
        }
    }

    public async Task RemoveEquipmentFromFighter(Item? item, int slot_id, Fighter? fighter)
    {
        if (item is null) return;
        fighter ??= session.getFighterById(item.itemSelectedByFighterID);
        // A negative slot, such as the -1 from DeleteItem, means that it has to be found among
        // what the fighter wears. Slot 0 is a real one. Without a fighter or a match, no request
        // is sent.
        var slot = slot_id >= 0 ? slot_id : fighter?.equipments?.Find(worn => item.IsCopy(worn.rid, worn.item_id))?.slot_id;
        if (fighter is not null && slot is not null) await RemoveEquipment(fighter.fighter_id, slot.Value);
    }

    public Task<UpgradeRequiredResponse> GetUpgradeEquipmentRequired(int equipmentRID) => repository.GetUpgradeEquipmentRequired(equipmentRID);

    public Task UpgradeEquipment(int equipmentRID) => Change(() => repository.UpgradeUserEquipment(equipmentRID), GetWallet, UpdateInventory);

    public async Task DeleteItem(Item item, bool isResell, string? battle = null)
    {
        // A battle uses up one item of several. The fighter keeps the others.
        if (item.IsClothes || (isResell && item.item_type.Equals("consumable", StringComparison.OrdinalIgnoreCase))) await RemoveEquipmentFromFighter(item, -1, null);
        Func<Task>[] loads = isResell ? [GetWallet, UpdateInventory] : [UpdateInventory];
        await Change(async () =>
        {
            var reply = await repository.DeleteUserItem(item.rid ?? 0, item.item_id, isResell, battle);
            // Reached only if the request didn't throw, so a failed one leaves the amount as it
            // was.
            item.amount--;
            return reply;
        }, loads);
    }

    public async Task SellItems(IReadOnlyList<Item> items)
    {
        try
        {
            // On the game's thread, each of them would wait for the next frame.
            await Task.Run(async () =>
            {
                // One after the other: if the third of five fails, two are sold and the last two
                // aren't tried.
                foreach (var item in items) await repository.DeleteUserItem(item.rid ?? 0, item.item_id, is_resell: true);
            });
        }
        finally
        {
            await Optional(GetWallet, UpdateInventory);
        }
    }

    public Task ItemUse(int rid, int id) => Change(() => repository.ItemUse(rid, id), GetItem, UpdateUserStatus);

    // Boxes can also contain money and energy.
    public Task<LootboxResponse> OpenLootBoxItem(int rid, int count = 1) => Change(() => OpenBoxes(rid, count), GetItem, GetWallet, UpdateUserStatus);

    async Task<LootboxResponse> OpenBoxes(int rid, int count)
    {
        var reply = await repository.OpenLootBox(rid);
        // The first box is open already, so a count of 3 opens two more here, and a count of 1 or
        // less none. Their rewards join the first reply, and a failure ends the loop without
        // losing those collected so far.
        await Optional(async () =>
        {
            while (--count > 0) reply.rewardItems.AddRange((await repository.OpenLootBox(rid)).rewardItems);
        });
        return reply;
    }

    public async Task DecreaseToken(string tokenType, int amount)
    {
        await repository.TerminateToken(tokenType, amount);
        await Optional(GetWallet, UpdateUserStatus);
    }
}
