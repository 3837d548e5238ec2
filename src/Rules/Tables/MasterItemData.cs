using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tables;

/// <summary>All items of the game. The rows are shared: a screen that changes an amount has to take a copy.</summary>
public static class MasterItemData
{
    static readonly Item.ItemRariy[] ClothesGrades = [Item.ItemRariy.COMMON, Item.ItemRariy.RARE, Item.ItemRariy.EPIC];

    public static IReadOnlyList<Item> masterItemList { get; } =
    [
        .. GameData.Rows("items.tsv").SelectMany(row => row["ids"].Split(',').Select((id, grade) => new Item
        {
            item_id = int.Parse(id),
            item_code = row["code"],
            item_name = row["name"],
            item_type = row["type"],
            description = row["description"],
            skill = row["skill"],
            isHeld = row["held"].Length > 0,
            // Clothes come in three grades, which have ids of their own.
            rarity = (int)ClothesGrades[grade],
        })).OrderBy(item => item.item_id),
    ];

    static readonly Dictionary<int, Item> ById = masterItemList.ToDictionary(item => item.item_id);

    // If several items share a code, the first one is found.
    static readonly Dictionary<string, Item> ByCode = masterItemList.DistinctBy(item => item.item_code).ToDictionary(item => item.item_code);

    public static Item? Find(int item_id) => ById.GetValueOrDefault(item_id);
    public static Item? Find(string item_code) => ByCode.GetValueOrDefault(item_code);

    /// <summary>A copy of an item, with this amount.</summary>
    public static Item? Take(int item_id, int? amount)
    {
        var item = Find(item_id)?.Copy();
        item?.amount = amount;
        return item;
    }
}
