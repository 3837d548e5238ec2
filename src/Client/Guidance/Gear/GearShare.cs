using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a fighter gets when several of them dress from the same bag.</summary>
/// <param name="Things">In the order in which they are put on.</param>
sealed record GearShare(Fighter Fighter, List<GearUse> Things)
{
    /// <summary>Who of these fighters gets what, so that each thing goes to one of them only. Whoever gets nothing is left out.</summary>
    /// <param name="packs">Whether they also take something into battle.</param>
    /// <param name="given">What one of them gets in any case.</param>
    /// <param name="lineUp">The selected team as it would be. The default is as it is stored.</param>
    /// <param name="kept">What nobody gets.</param>
    public static List<GearShare> Among(GameHost game, IEnumerable<Fighter> fighters, bool packs, GearUse? given = null, Fighter?[]? lineUp = null, IEnumerable<Item>? kept = null)
    {
        var (used, shares) = (kept?.ToList() ?? [], new List<GearShare>());
        if (given is not null) used.Add(given.Item);
        foreach (var fighter in fighters)
        {
            var things = given?.Fighter.fighter_id == fighter.fighter_id
                ? [given, .. BestOutfit.Find(game, Outfit.Dress(fighter, given.Slot, given.Item), lineUp, used)]
                : BestOutfit.Find(game, fighter, lineUp, used);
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

    /// <summary>What all who are new in a line-up put on as soon as it is stored: from the bag, and from whoever makes room. They keep the artifacts that they have brought.</summary>
    /// <param name="team">The team as it is.</param>
    public static List<GearShare> AmongComers(GameHost game, Fighter?[] lineUp, IReadOnlyCollection<Fighter?> team)
    {
        var comers = lineUp.OfType<Fighter>().Where(member => !team.Has(member)).ToList();
        var own = (game.Session.items ?? []).Where(item => item.IsArtifact && comers.Exists(comer => comer.fighter_id == item.itemSelectedByFighterID));
        return Among(game, comers, packs: false, lineUp: lineUp, kept: own);
    }
}
