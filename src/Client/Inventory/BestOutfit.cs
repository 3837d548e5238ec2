using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Finds the things with which a fighter is strongest. All advice about gear comes from here, so there is none left once everything is on.</summary>
static class BestOutfit
{
    /// <summary>What the fighter should put on, in this order: empty slots first, and then what helps most. What the player has put on stays where it is.</summary>
    /// <inheritdoc cref="Outfit.Choose"/>
    public static List<(int Slot, Item Item)> Find(GameHost game, Fighter fighter, Fighter?[]? lineUp = null, IReadOnlyCollection<Item>? used = null)
    {
        List<int> open = [.. Enumerable.Range(0, Outfit.Slots).Where(slot => !OwnChoice.Stays(game, fighter, slot) && used?.Any(item => Wears(fighter, slot, item)) != true)];
        var (dressed, changes) = (fighter, new List<(int Slot, Item Item)>());
        while (FindNext() is var (slot, item))
        {
            dressed = Outfit.Dress(dressed, slot, item);
            changes.Add((slot, item));
        }
        return changes;

        (int Slot, Item Item)? FindNext()
        {
            var worth = Outfit.WorthFor(game, dressed, lineUp);
            var uses = from item in game.Session.items ?? []
                       where used?.Contains(item) != true
                       // What is on a skill that can't be used here may help another one.
                       let isOwn = open.Exists(slot => Wears(fighter, slot, item))
                       from slot in open
                       where isOwn || Outfit.IsAtHand(game, dressed, slot, item, lineUp)
                       let gain = worth.Gain(slot, item)
                       where gain > 0
                       orderby dressed.equipments?.Exists(worn => worn.slot_id == slot) == true, gain descending, item.itemSelectedByFighterID > 0
                       select ((int, Item)?)(slot, item);
            return uses.FirstOrDefault();
        }
    }

    static bool Wears(Fighter fighter, int slot, Item item) => fighter.equipments?.Exists(worn => worn.slot_id == slot && item.IsCopy(worn.rid, worn.item_id)) == true;
}
