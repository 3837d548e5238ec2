using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>Finds who could use which thing.</summary>
static class GearSearch
{
    /// <summary>The fighter who gains most from one of these items, with the slot.</summary>
    /// <param name="team">The player's team.</param>
    /// <param name="things">The ids of the items. Only those count that are in the bag and that no fighter wears.</param>
    /// <param name="onlyBest">Skips uses for which the bag has something better.</param>
    public static GearUse? BestUse(GameHost game, IEnumerable<Fighter> team, IReadOnlyCollection<int> things, bool onlyBest = true)
    {
        var uses = from fighter in team
                   from slot in Enumerable.Range(0, Outfit.Slots)
                   from item in game.Session.items ?? []
                   where item.itemSelectedByFighterID == 0 && things.Contains(item.item_id)
                   let gain = Outfit.Gain(game, fighter, slot, item)
                   where gain > 0
                   orderby gain descending
                   select new GearUse(fighter, slot, item, gain);
        return uses.FirstOrDefault(use => !onlyBest || Outfit.Better(game, use.Fighter, use.Slot).First().item_id == use.Item.item_id);
    }

    /// <summary>Everybody who can wear an item now, in the slot where it helps most. Who gains nothing is included.</summary>
    public static IEnumerable<GearUse> Wearers(GameHost game, IEnumerable<Fighter> team, Item item)
    {
        foreach (var fighter in team)
        {
            var uses = Enumerable.Range(0, Outfit.Slots).Where(slot => Outfit.IsAtHand(game, fighter, slot, item))
                .Select(slot => new GearUse(fighter, slot, item, Outfit.Gain(game, fighter, slot, item)));
            if (uses.MaxBy(use => (use.Gain, Outfit.WornIn(game, fighter, use.Slot) is null)) is { } best) yield return best;
        }
    }

    /// <summary>All things that would make the fighter stronger, also those that somebody has already, each in the slot where it helps most, the best first.</summary>
    public static List<GearUse> Useful(GameHost game, Fighter fighter)
    {
        var worth = Outfit.WorthFor(game, fighter);
        var things = from item in MasterItemData.masterItemList
                     where item.IsArtifact || item.IsStone
                     let best = Enumerable.Range(0, Outfit.Slots).Select(slot => new GearUse(fighter, slot, item, worth.Gain(slot, item))).MaxBy(static use => use.Gain)
                     where best.Gain > 0
                     orderby best.Gain descending
                     select best;
        return [.. things];
    }
}
