using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Finds the things with which a fighter is strongest. All advice about gear comes from here, so there is none left once everything is on.</summary>
static class BestOutfit
{
    /// <summary>What the fighter should put on, in this order: empty slots first, and then what helps most. What the player has put on stays where it is.</summary>
    /// <param name="lineUp">The selected team as it would be. The default is as it is stored.</param>
    /// <param name="used">Items that are already taken.</param>
    public static List<GearUse> Find(GameHost game, Fighter fighter, Fighter?[]? lineUp = null, IReadOnlyCollection<Item>? used = null)
    {
        var worth = Outfit.WorthFor(game, fighter, lineUp);
        int[] open = [.. Enumerable.Range(0, Outfit.Slots).Where(slot => !OwnChoice.Stays(game, fighter, slot) && used?.Any(item => Wears(fighter, slot, item)) != true)];
        // What does nothing where it is may help in another place.
        var idle = Array.FindAll(open, slot => IsTaken(slot) && !worth.Helps(slot));
        var left = (from item in game.Session.items ?? []
                    where used?.Contains(item) != true && (Outfit.IsAtHand(game, fighter, item, lineUp) || Array.Exists(idle, slot => Wears(fighter, slot, item)))
                    from slot in open
                    where fighter.CanEverWear(item, slot, game.Content)
                    select (Item: item, Slot: slot)).ToList();
        var things = new List<GearUse>();
        while (FindNext() is { } next)
        {
            things.Add(next);
            left.RemoveAll(use => use.Item == next.Item);
            (fighter, worth) = (Outfit.Dress(fighter, next.Slot, next.Item), worth.With(next.Slot, next.Item));
        }
        return things;

        // Whatever is better than something worn can wait.
        GearUse? FindNext() => FindBest(isTaken: false) ?? FindBest(isTaken: true);

        GearUse? FindBest(bool isTaken) =>
            (from use in left
             where IsTaken(use.Slot) == isTaken
             let gain = worth.Gain(use.Slot, use.Item)
             where gain > 0
             orderby gain descending, use.Item.IsWorn
             select new GearUse(fighter, use.Slot, use.Item, gain)).FirstOrDefault();

        bool IsTaken(int slot) => fighter.equipments?.Exists(worn => worn.slot_id == slot) == true;
    }

    /// <summary>A line-up in which copies of all who are new wear what they will put on.</summary>
    public static Fighter?[] DressComers(GameHost game, Fighter?[] lineUp, Fighter?[] team)
    {
        var shares = GearShare.AmongComers(game, lineUp, team);
        return Array.ConvertAll(lineUp, member => shares.Find(share => share.Fighter == member) is { } share ? Outfit.Dress(member!, share.Things) : member);
    }

    static bool Wears(Fighter fighter, int slot, Item item) => fighter.equipments?.Exists(worn => worn.slot_id == slot && item.IsCopy(worn.rid, worn.item_id)) == true;
}
