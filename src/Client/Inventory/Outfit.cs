using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>What lies in the bag for a fighter to put on.</summary>
static class Outfit
{
    public const int Slots = Fighter.LastCardSlot + 1;

    /// <summary>What a fighter wears in a slot.</summary>
    public static Item? WornIn(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) : null;

    /// <summary>What would improve a slot at once, the rarest first: anything for an empty one, otherwise only what is rarer than what is worn. Nobody else has to give it away.</summary>
    public static IEnumerable<Item> Better(GameHost game, Fighter fighter, int slot)
    {
        var rarity = WornIn(game, fighter, slot)?.GetRarity(game.Content) ?? 0;
        return (game.Session.items ?? [])
            .Where(item => item.amount > 0 && item.itemSelectedByFighterID == 0 && (item.IsArtifact || item.IsStone)
                && item.GetRarity(game.Content) > rarity && fighter.WhyNotEquip(item, slot, game.Content).Length == 0)
            .OrderByDescending(item => item.GetRarity(game.Content));
    }

    /// <summary>A thing would improve some slot of the fighter's at once.</summary>
    public static bool Improves(GameHost game, Fighter fighter, Item item) => Enumerable.Range(0, Slots).Any(slot => Better(game, fighter, slot).Contains(item));

    /// <summary>The slot to fill next: an empty one before one that could hold something rarer.</summary>
    public static int? Next(GameHost game, Fighter fighter) => Enumerable.Range(0, Slots)
        .Where(slot => Better(game, fighter, slot).Any()).OrderBy(slot => WornIn(game, fighter, slot) is not null).Select(static slot => (int?)slot).FirstOrDefault();
}
