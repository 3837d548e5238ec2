using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>What lies in the bag for a fighter to put on.</summary>
static class Outfit
{
    public const int Slots = Fighter.LastCardSlot + 1;

    /// <summary>What a fighter wears in a slot.</summary>
    public static Item? WornIn(GameHost game, Fighter fighter, int slot) =>
        fighter.equipments?.Find(entry => entry.slot_id == slot) is { } worn ? game.Session.items?.Find(item => item.IsCopy(worn.rid, worn.item_id)) : null;

    /// <summary>A thing would improve a slot at once: anything does that to an empty one, otherwise only what is rarer than what is worn. Nobody else has to give it away.</summary>
    public static bool Improves(GameHost game, Fighter fighter, int slot, Item item) => item.amount > 0 && item.itemSelectedByFighterID == 0 && (item.IsArtifact || item.IsStone)
        && item.GetRarity(game.Content) > (WornIn(game, fighter, slot)?.GetRarity(game.Content) ?? 0) && fighter.WhyNotEquip(item, slot, game.Content).Length == 0;

    /// <summary>The same of any slot.</summary>
    public static bool Improves(GameHost game, Fighter fighter, Item item) => Enumerable.Range(0, Slots).Any(slot => Improves(game, fighter, slot, item));

    /// <summary>All that would improve a slot, the rarest first.</summary>
    public static IEnumerable<Item> Better(GameHost game, Fighter fighter, int slot) =>
        (game.Session.items ?? []).Where(item => Improves(game, fighter, slot, item)).OrderByDescending(item => item.GetRarity(game.Content));

    /// <summary>The slot to fill next: an empty one before one that could hold something rarer.</summary>
    public static int? Next(GameHost game, Fighter fighter) => Enumerable.Range(0, Slots)
        .Where(slot => Better(game, fighter, slot).Any()).OrderBy(slot => WornIn(game, fighter, slot) is not null).Select(static slot => (int?)slot).FirstOrDefault();
}
