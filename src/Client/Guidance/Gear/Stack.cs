using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Equal things of the bag, shown as one. Each stone and artifact has an entry of its own there, because each can have another wearer. What is worn and what is free stay apart.</summary>
/// <param name="Item">Stands for all of them.</param>
sealed record Stack(Item Item, int Count)
{
    /// <summary>Puts equal things together, and keeps the order.</summary>
    /// <param name="isFirst">Tells which item should stand for its stack, such as the chosen one.</param>
    public static IEnumerable<Stack> Pile(IEnumerable<Item> items, Func<Item, bool> isFirst) =>
        items.GroupBy(Kind).Select(same => new Stack(same.FirstOrDefault(isFirst) ?? same.First(), same.Count()));

    public static bool AreEqual(Item one, Item other) => Kind(one) == Kind(other);

    // Clothes can have different levels.
    static (int, bool, int?) Kind(Item item) => (item.item_id, item.IsWorn, item.IsClothes ? item.rid : null);
}
