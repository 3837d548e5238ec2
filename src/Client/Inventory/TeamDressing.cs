using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Lets fighters put on all that helps them. The player can say who gets the best thing that several of them could use.</summary>
sealed class TeamDressing
{
    /// <summary>So many things are put on after a victory of the first evening.</summary>
    const int MostAtFirst = 2;

    readonly GameHost _game;
    readonly bool _isFirstEvening;
    readonly IReadOnlyCollection<int> _boxed, _won;

    /// <summary>What everybody wears in the end, for each taker.</summary>
    readonly List<(WornGear Worn, IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares)> _plans;

    readonly WantedThing? _wanted;

    /// <param name="boxed">The ids of what was in the boxes that the player has just opened.</param>
    /// <param name="won">The ids of what the player has just won besides.</param>
    public TeamDressing(GameHost game, List<Fighter> fighters, IReadOnlyCollection<int> boxed, IReadOnlyCollection<int> won)
    {
        (_game, _isFirstEvening, _boxed, _won) = (game, StoryMap.IsFirstEvening(game), boxed, won);
        // What has been in the bag before would seem to come from the box.
        var kept = LeavesRest(game) && boxed.Count > 0 ? game.Session.items!.FindAll(item => NewsOf(item) == 0) : [];
        _wanted = WantedThing.Find(game, fighters, _isFirstEvening ? NewsOf : null, kept);
        var before = new WornGear(game);
        _plans = Wanted is null ? [Plan(null)] : [.. Takers.Select(taker => Plan(taker))];

        (WornGear, IReadOnlyList<(Fighter, IReadOnlyList<NewGear>)>) Plan(GearUse? given)
        {
            var shares = LeaveRest(GearShare.Among(game, fighters, packs: true, given, kept: kept));
            return (before.With(shares),
            [
                .. from share in shares
                   let things = share.Things.Select(thing => Describe(share.Fighter, thing)).OrderByDescending(Rank).ToList()
                   orderby Rank(things[0]) descending
                   select (share.Fighter, (IReadOnlyList<NewGear>)things),
            ]);
        }
    }

    /// <summary>In the first district, each victory puts on only as much as the player can read. The rest waits in the bag for the next one.</summary>
    public static bool LeavesRest(GameHost game) => StoryMap.IsFirstDistrict(game);

    /// <summary>The best thing that several fighters could use. Null if there is none.</summary>
    public Item? Wanted => _wanted?.Item;

    /// <summary>Who could use it. Whoever gains most is first, and gets it if the player doesn't mind.</summary>
    public IReadOnlyList<GearUse> Takers => _wanted?.Takers ?? [];

    /// <summary>What it brings one of them, in a few words.</summary>
    public string TellGain(int taker) => GearWords.TellShare(Takers[taker], _wanted!.Gains[taker]);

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

    /// <summary>First the best things of all, and after the first evening the best one for each fighter.</summary>
    List<GearShare> LeaveRest(List<GearShare> shares)
    {
        if (!LeavesRest(_game)) return shares;
        var ranked = shares.SelectMany(share => share.Things.Select(thing => (share.Fighter, thing.Item, Rank: Rank(Describe(share.Fighter, thing)))))
            .OrderByDescending(static one => one.Rank);
        var best = _isFirstEvening ? ranked.Take(MostAtFirst) : ranked.DistinctBy(static one => one.Fighter);
        var things = best.Select(static one => one.Item).ToHashSet();
        return [.. shares.Select(share => share with { Things = share.Things.FindAll(thing => things.Contains(thing.Item)) }).Where(static share => share.Things.Count > 0)];
    }

    /// <summary>New players read who falls sooner, as far as somebody does.</summary>
    NewGear Describe(Fighter fighter, GearUse thing)
    {
        var (item, slot) = (thing.Item, thing.Slot);
        var gain = _isFirstEvening && !item.IsCombatItem ? GearWords.TellInFight(_game, fighter, slot, item) : GearWords.TellGain(_game, thing);
        return new(item, gain, Outfit.IsFelt(_game, fighter, slot, item));
    }

    /// <summary>A surprise is worth more than what the player has seen already.</summary>
    int NewsOf(Item item) => _boxed.Contains(item.item_id) ? 2 : _won.Contains(item.item_id) ? 1 : 0;

    /// <summary>As long as something waits in the bag, what is new comes first. New players then get what leaves a choice, and what is seen in a hand.</summary>
    (int, bool, bool, bool, int?) Rank(NewGear thing) =>
        (LeavesRest(_game) ? NewsOf(thing.Item) : 0, thing.Item == Wanted, _isFirstEvening && thing.Item.IsHeld, thing.IsFelt, thing.Item.GetRarity(_game.Content));
}
