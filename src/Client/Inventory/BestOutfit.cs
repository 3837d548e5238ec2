using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Finds the things with which a fighter is strongest. All advice about gear comes from here, so there is none left once everything is on.</summary>
static class BestOutfit
{
    /// <summary>What the fighter should put on, in this order: empty slots first, and then what helps most. What the player has put on stays where it is.</summary>
    /// <param name="lineUp">The selected team as it would be. The default is as it is stored.</param>
    /// <param name="used">Items that are already taken.</param>
    public static List<GearUse> Find(GameHost game, Fighter fighter, Fighter?[]? lineUp = null, IReadOnlyCollection<Item>? used = null)
    {
        List<int> open = [.. Enumerable.Range(0, Outfit.Slots).Where(slot => !OwnChoice.Stays(game, fighter, slot) && used?.Any(item => Wears(fighter, slot, item)) != true)];
        var (before, dressed, things) = (Outfit.WorthFor(game, fighter, lineUp), fighter, new List<GearUse>());
        while (FindNext() is { } next)
        {
            dressed = Outfit.Dress(dressed, next.Slot, next.Item);
            things.Add(next);
        }
        return things;

        GearUse? FindNext()
        {
            var worth = Outfit.WorthFor(game, dressed, lineUp);
            var uses = from item in game.Session.items ?? []
                       where used?.Contains(item) != true && !things.Exists(thing => thing.Item == item)
                       // What does nothing where it is may help in another place.
                       let isOwn = open.Exists(slot => Wears(fighter, slot, item) && !before.Helps(slot))
                       from slot in open
                       where isOwn || Outfit.IsAtHand(game, dressed, slot, item, lineUp)
                       let gain = worth.Gain(slot, item)
                       where gain > 0
                       orderby dressed.equipments?.Exists(worn => worn.slot_id == slot) == true, gain descending, item.itemSelectedByFighterID > 0
                       select new GearUse(dressed, slot, item, gain);
            return uses.FirstOrDefault();
        }
    }

    /// <summary>Lets fighters put it all on, each thing only once.</summary>
    public static Task Wear(GameHost game, params IEnumerable<int> fighters) =>
        new WornGear(game).With(GearShare.Among(game, fighters.Select(fighter => game.Session.getFighterById(fighter)).OfType<Fighter>(), packs: false)).PutOn();

    /// <summary>A line-up in which copies of all who are new wear the best, each thing only once.</summary>
    public static Fighter?[] DressComers(GameHost game, Fighter?[] lineUp, Fighter?[] team)
    {
        var used = new List<Item>();
        return Array.ConvertAll(lineUp, member =>
        {
            if (member is null || Array.Exists(team, one => one?.fighter_id == member.fighter_id)) return member;
            var things = Find(game, member, lineUp, used);
            used.AddRange(things.Select(static thing => thing.Item));
            return Outfit.Dress(member, things);
        });
    }

    static bool Wears(Fighter fighter, int slot, Item item) => fighter.equipments?.Exists(worn => worn.slot_id == slot && item.IsCopy(worn.rid, worn.item_id)) == true;
}
