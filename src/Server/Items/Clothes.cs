using Dorvane.Rules.Tables;

namespace Dorvane.Server.Items;

/// <summary>Clothes are goods to trade with: improving them raises their price by more than it costs.</summary>
static class Clothes
{
    const int HighestLevel = 5, FirstLevelWithBlueprint = 3, GainPerCent = 30, BarePrice = 40, PriceOfLevel = 100;

    /// <summary>For the head, the hands, the body and the legs: the letter in the item code, and the blueprint that improving takes.</summary>
    static readonly Dictionary<char, int> Blueprints = new() { ['T'] = 601, ['H'] = 602, ['B'] = 603, ['L'] = 604 };

    static readonly ILookup<(char Part, int Rarity), Item> All =
        MasterItemData.masterItemList.Where(static item => item.IsClothes).ToLookup(static item => (PartOf(item), item.rarity ?? 1));

    static char PartOf(Item item) => item.item_code["ITM_EQ_".Length];

    /// <summary>Every piece for a part of the body, of one rarity.</summary>
    public static IEnumerable<Item> Find(char part, Item.ItemRariy rarity) => All[(part, (int)rarity)];

    /// <summary>What the next level takes.</summary>
    public static List<(int Item, int Amount)> GetCost(Item item)
    {
        if (!item.IsClothes) throw new Refusal($"{item.item_name} can't be upgraded.");
        if (item.level is not ({ } level and < HighestLevel)) throw new Refusal($"{item.item_name} is already at its best.");
        List<(int, int)> cost = [(Item.Qel, PriceOf(item, level))];
        if (level >= FirstLevelWithBlueprint) cost.Add((Blueprints[PartOf(item)], 1));
        return cost;
    }

    /// <param name="level">By default its own.</param>
    public static int GetResellPrice(Item item, int? level = null) =>
        BarePrice * Worth(item) + Enumerable.Range(1, (level ?? item.level ?? 1) - 1).Sum(level => PriceOf(item, level)) * (100 + GainPerCent) / 100;

    static int PriceOf(Item item, int level) => PriceOfLevel * level * Worth(item);

    static int Worth(Item item) => (Item.ItemRariy)(item.rarity ?? 1) switch { Item.ItemRariy.RARE => 2, Item.ItemRariy.EPIC => 4, _ => 1 };
}
