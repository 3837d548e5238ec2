using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Lets fighters put on all that helps them. Where two could use the best thing, the player can give it to the other one.</summary>
sealed class TeamDressing
{
    /// <summary>So many things are put on after a victory in the first district.</summary>
    const int MostAtFirst = 2;

    readonly GameHost _game;
    readonly int _power;

    /// <summary>What everybody wears in the end, for each taker.</summary>
    readonly List<(WornGear Worn, IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares)> _plans;

    /// <param name="news">The ids of what the player has just got. It comes first.</param>
    public TeamDressing(GameHost game, List<Fighter> fighters, IReadOnlyCollection<int> news)
    {
        (_game, _power, Takers) = (game, Power.Of(game, game.Backend.Teams.GetMembers()), FindTakers(game, fighters));
        var before = new WornGear(game);
        // In the first district, only what is new is put on: all else would seem to come from the box. So it keeps no place from it, either.
        List<Item> old = LeavesRest(game) ? (game.Session.items ?? []).FindAll(item => !item.IsWorn && !news.Contains(item.item_id)) : [];
        _plans = Takers.Count == 0 ? [Plan(null)] : Takers.ConvertAll(Plan);

        (WornGear, IReadOnlyList<(Fighter, IReadOnlyList<NewGear>)>) Plan(GearUse? given)
        {
            var uses = GearShare.Among(game, fighters, packs: true, given, kept: old).SelectMany(static share => share.Things).Where(use => !old.Contains(use.Item))
                .OrderByDescending(use => (use.Item == Wanted, news.Contains(use.Item.item_id), IsFelt(use), use.Item.GetRarity(game.Content)))
                .Take(LeavesRest(game) ? MostAtFirst : int.MaxValue);
            var shares = uses.GroupBy(static use => use.Fighter.fighter_id)
                .Select(same => new GearShare(fighters.Find(fighter => fighter.fighter_id == same.Key)!, [.. same])).ToList();
            return (before.With(shares), shares.ConvertAll(share => (share.Fighter, (IReadOnlyList<NewGear>)share.Things.ConvertAll(Describe))));
        }

        bool IsFelt(GearUse use) => Outfit.IsFelt(game, use.Fighter, use.Slot, use.Item);

        NewGear Describe(GearUse use) => new(use.Item, GearWords.TellGain(game, use), IsFelt(use));
    }

    /// <summary>In the first district, each victory puts on only as much as the player can read. The rest waits in the bag.</summary>
    public static bool LeavesRest(GameHost game) => !Novelty.Routine.IsOpen(game);

    /// <summary>The best thing that two fighters could use. Null if there is none.</summary>
    public Item? Wanted => Takers.FirstOrDefault()?.Item;

    /// <summary>Who could use it. Whoever gains more is first, and gets it if the player doesn't mind.</summary>
    public List<GearUse> Takers { get; }

    /// <summary>Which of them gets it.</summary>
    public int Taker { get; private set; }

    /// <summary>What everybody gets, the best first.</summary>
    public IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares => _plans[Taker].Shares;

    public Task PutOn() => _plans[Taker].Worn.PutOn();

    /// <summary>Gives the wanted thing to another taker, and with it whatever suits everybody then.</summary>
    public async Task GiveTo(int taker)
    {
        await _plans[taker].Worn.PutOn();
        Taker = taker;
    }

    static List<GearUse> FindTakers(GameHost game, List<Fighter> fighters)
    {
        foreach (var (_, _, item, _) in GearShare.Among(game, fighters, packs: false).SelectMany(static share => share.Things).OrderByDescending(static use => use.Gain))
        {
            // With a second one, both get it.
            if (game.Session.items!.Count(other => other.item_id == item.item_id && !other.IsWorn) != 1) continue;
            var takers = GearSearch.Wearers(game, fighters, item)
                .Where(taker => taker.Gain > 0 && !OwnChoice.Stays(game, taker.Fighter, taker.Slot) && Outfit.Better(game, taker.Fighter, taker.Slot).First() == item)
                .OrderByDescending(static taker => taker.Gain).Take(2).ToList();
            if (takers.Count == 2 && Outfit.IsFelt(game, takers[0].Fighter, takers[0].Slot, item)) return takers;
        }
        return [];
    }
}
