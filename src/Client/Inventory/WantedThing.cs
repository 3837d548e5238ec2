using Dorvane.Client.Roster;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>The best thing in the bag that would be the best for several fighters.</summary>
/// <param name="Takers">Who could use it. Whoever gains more comes first.</param>
/// <param name="Gains">What it brings each of them, in a few words.</param>
sealed record WantedThing(Item Item, IReadOnlyList<GearUse> Takers, IReadOnlyList<string> Gains)
{
    const int MostTakers = 2, MostAtFirst = 3;

    /// <summary>Finds a thing that does something else for each of them, and that is felt in a fight.</summary>
    /// <param name="newsOf">On the first evening: how new a thing is. Then it may do the same for all, and the newest comes first, then the rarest.</param>
    /// <param name="kept">What nobody gets.</param>
    public static WantedThing? Find(GameHost game, List<Fighter> fighters, Func<Item, int>? newsOf, IEnumerable<Item> kept)
    {
        var wanted = from share in GearShare.Among(game, fighters, packs: false, kept: kept)
                     from item in share.Things.Select(static thing => thing.Item)
                         // With a second one, both get it.
                     where game.Session.items!.Count(other => other.item_id == item.item_id && !other.IsWorn) == 1
                     let takers = TakersOf(item)
                     where takers.Count > 1 && takers.Exists(taker => Outfit.IsFelt(game, taker.Fighter, taker.Slot, item))
                     let gains = takers.ConvertAll(taker => newsOf is null ? GearWords.TellGain(game, taker) : GearWords.TellInFight(game, taker.Fighter, taker.Slot, item))
                     where newsOf is not null || gains[0] != gains[1]
                     orderby newsOf?.Invoke(item) descending, newsOf is null ? 0 : item.GetRarity(game.Content) descending, takers[0].Gain descending
                     select new WantedThing(item, takers, gains);
        return wanted.FirstOrDefault();

        List<GearUse> TakersOf(Item item) =>
        [
            .. GearSearch.Wearers(game, fighters, item)
                .Where(taker => taker.Gain > 0 && !OwnChoice.Stays(game, taker.Fighter, taker.Slot) && Outfit.Better(game, taker.Fighter, taker.Slot).First() == item)
                .OrderByDescending(static taker => taker.Gain).Take(newsOf is null ? MostTakers : MostAtFirst),
        ];
    }
}
