using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>What a fighter gets when several of them dress from the same bag.</summary>
/// <param name="Things">In the order in which they are put on.</param>
sealed record GearShare(Fighter Fighter, List<GearUse> Things)
{
    /// <summary>Who of these fighters gets what, so that each thing goes to one of them only. Whoever gets nothing is left out.</summary>
    /// <param name="packs">Whether they also take something into battle.</param>
    /// <param name="given">What one of them gets in any case.</param>
    public static List<GearShare> Among(GameHost game, IEnumerable<Fighter> fighters, bool packs, GearUse? given = null)
    {
        var (used, shares) = (new List<Item>(), new List<GearShare>());
        if (given is not null) used.Add(given.Item);
        foreach (var fighter in fighters)
        {
            var things = given?.Fighter.fighter_id == fighter.fighter_id
                ? [given, .. BestOutfit.Find(game, Outfit.Dress(fighter, given.Slot, given.Item), used: used)]
                : BestOutfit.Find(game, fighter, used: used);
            used.AddRange(things.Select(static thing => thing.Item));
            if (packs && Supplies.Find(game, fighter, used) is { } supply)
            {
                things.Add(new(fighter, Fighter.CombatItemSlot, supply, Gain: 0));
                used.Add(supply);
            }
            if (things.Count > 0) shares.Add(new(fighter, things));
        }
        return shares;
    }
}
