using Dorvane.Rules.Tables;
using Dorvane.Server.Items;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Players;

/// <summary>The player's things. Each entry has a number of its own; goods that are all alike share one entry.</summary>
static class Inventory
{
    sealed record Entry(long rid, long item_id, long amount, long level, long? fighter_id);

    const string Entries = "SELECT rid, item_id, amount, level, fighter_id FROM item WHERE user_id = @UserId";

    public static List<Item> GetItems(this GameRequest request) =>
        [.. request.Query<Entry>(Entries + " ORDER BY rid", new { request.UserId }).Select(Describe).OfType<Item>()];

    /// <summary>One entry of this player. Another player's entry counts as missing.</summary>
    public static Item GetItem(this GameRequest request, int rid) =>
        request.Find<Entry>(Entries + " AND rid = @rid", new { rid, request.UserId }) is { } entry
        && Describe(entry) is { } item ? item : throw Refusal.NotFound("This item");

    /// <summary>The player's entry of goods that are all alike; null without one.</summary>
    public static Item? FindItem(this GameRequest request, int item_id) =>
        request.Find<Entry>(Entries + " AND item_id = @item_id ORDER BY rid", new { item_id, request.UserId }) is { } entry ? Describe(entry) : null;

    static Item? Describe(Entry entry)
    {
        if (MasterItemData.Find((int)entry.item_id)?.Copy() is not { } item) return null;
        (item.rid, item.amount, item.level, item.itemSelectedByFighterID) = ((int)entry.rid, (int)entry.amount, (int)entry.level, (int)(entry.fighter_id ?? 0));
        item.resell_price = ResellPrice(item);
        item.rarity = item.GetRarity(ContentTable.Content);
        return item;
    }

    /// <summary>In QEL. Boxes are thrown away, not sold.</summary>
    static int ResellPrice(Item item) => item.item_type.ToLowerInvariant() switch
    {
        "equipment" => Clothes.GetResellPrice(item),
        "stone" or "artifact" => Item.PriceOfGear(item.GetRarity(ContentTable.Content), item.IsArtifact),
        "consumable" => 10,
        _ => item.IsBox ? 0 : 5,
    };

    /// <summary>Gives the player an item. Money, energy and experience are credited instead.</summary>
    public static void Give(this GameRequest request, int item_id, int amount)
    {
        if (Purse.CurrencyOf(item_id) is { } currency) request.Earn(currency, amount);
        else if (item_id == Item.Experience) request.EarnExp(amount);
        else if (item_id == Item.Energy) request.AddEnergy(amount);
        else GiveThing(request, item_id, amount);
    }

    static void GiveThing(GameRequest request, int item_id, int amount)
    {
        var isOneOfAKind = MasterItemData.Find(item_id) is { } item && (item.IsArtifact || item.IsStone || item.IsClothes);
        if (isOneOfAKind)
        {
            for (var i = 0; i < amount; i++) request.AddEntry(item_id, 1);
            return;
        }
        var isThere = request.Execute("UPDATE item SET amount = amount + @amount WHERE user_id = @UserId AND item_id = @item_id",
            new { amount, item_id, request.UserId }) > 0;
        if (!isThere) request.AddEntry(item_id, amount);
    }

    /// <summary>Gives the player an item as an entry of its own, and returns the entry's number.</summary>
    public static int AddEntry(this GameRequest request, int item_id, int amount) =>
        request.Value<int>("INSERT INTO item (user_id, item_id, amount) VALUES (@UserId, @item_id, @amount) RETURNING rid", new { request.UserId, item_id, amount });

    /// <summary>Takes what something costs, be it money or items.</summary>
    public static void Spend(this GameRequest request, int item_id, int amount)
    {
        if (Purse.CurrencyOf(item_id) is { } currency) request.Pay(currency, amount);
        else request.Take(request.FindItem(item_id) ?? throw new Refusal($"You don't have enough {MasterItemData.Find(item_id)!.item_name}."), amount);
    }

    /// <summary>An item and its amount, as answers name a price.</summary>
    public static ItemRequired Require(int item_id, int amount) =>
        new() { item_id = item_id, amount = amount, item_name = MasterItemData.Find(item_id)!.item_name, description = MasterItemData.Find(item_id)!.description };

    /// <summary>Takes some of an entry away, and the entry with the last one.</summary>
    public static void Take(this GameRequest request, Item item, int amount)
    {
        if (amount < 1 || item.amount < amount) throw new Refusal($"You don't have enough {item.item_name}.");
        request.Execute(item.amount == amount ? "DELETE FROM item WHERE rid = @rid"
            : "UPDATE item SET amount = amount - @amount WHERE rid = @rid", new { item.rid, amount });
    }
}
