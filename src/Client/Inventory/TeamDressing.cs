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
    readonly int _power;
    readonly bool _isFirstEvening;
    readonly IReadOnlyCollection<int> _boxed, _won;

    /// <summary>What everybody wears in the end, for each taker. On the first evening, the last one is for nobody.</summary>
    readonly List<(WornGear Worn, IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares)> _plans;

    readonly WantedThing? _wanted;

    /// <param name="boxed">The ids of what was in the boxes that the player has just opened.</param>
    /// <param name="won">The ids of what the player has just won besides.</param>
    public TeamDressing(GameHost game, List<Fighter> fighters, IReadOnlyCollection<int> boxed, IReadOnlyCollection<int> won)
    {
        (_game, _power, _isFirstEvening, _boxed, _won) = (game, Power.Of(game, game.Backend.Teams.GetMembers()), StoryMap.IsFirstEvening(game), boxed, won);
        _wanted = WantedThing.Find(game, fighters, _isFirstEvening ? NewsOf : null);
        if (_wanted is not null) WhyMissing = Wearers.TellMissing(game, fighters, Takers.Select(static taker => taker.Fighter), _wanted.Item);
        var before = new WornGear(game);
        _plans = Wanted is null ? [Plan(null)] : [.. Takers.Select(taker => Plan(taker))];
        if (Wanted is null && Shares.Count > 0 && GearSearch.Wearers(game, fighters, Best.Thing.Item).Count(static one => one.Gain > 0) == 1) WhyNoChoice = "It helps nobody else at the moment.";
        if (Wanted is not null && _isFirstEvening) _plans.Add(Plan(Takers[0], isKept: true));

        (WornGear, IReadOnlyList<(Fighter, IReadOnlyList<NewGear>)>) Plan(GearUse? given, bool isKept = false)
        {
            var shares = LeaveRest(GearShare.Among(game, fighters, packs: true, given));
            if (isKept) shares = Only(shares, thing => thing.Item != Wanted);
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

    /// <summary>Why the others are no takers. Empty if everybody is.</summary>
    public string WhyMissing { get; } = "";

    /// <summary>Which of them gets it.</summary>
    public int Taker { get; private set; }

    /// <summary>The player has left the wanted thing in the bag.</summary>
    public bool IsKept => Wanted is not null && Taker == Takers.Count;

    /// <summary>What everybody gets, the best first.</summary>
    public IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares => _plans[Taker].Shares;

    /// <summary>The best thing, and who has got it.</summary>
    public (Fighter Fighter, NewGear Thing) Best => (Shares[0].Fighter, Shares[0].Things[0]);

    /// <summary>Why nobody is asked who gets the best thing. Empty if others would gain by it, too.</summary>
    public string WhyNoChoice { get; } = "";

    /// <summary>How much stronger the team is by what it has put on.</summary>
    public int PowerGain => Power.Of(_game, _game.Backend.Teams.GetMembers()) - _power;

    public Task PutOn() => _plans[Taker].Worn.PutOn();

    /// <summary>Gives the wanted thing to another taker, and with it whatever suits everybody then.</summary>
    public async Task GiveTo(int taker)
    {
        await _plans[taker].Worn.PutOn();
        Taker = taker;
    }

    /// <summary>Leaves the wanted thing in the bag for now.</summary>
    public Task Keep() => GiveTo(Takers.Count);

    /// <summary>First the best things of all, and after the first evening the best one for each fighter.</summary>
    List<GearShare> LeaveRest(List<GearShare> shares)
    {
        if (!LeavesRest(_game)) return shares;
        var ranked = shares.SelectMany(share => share.Things.Select(thing => (share.Fighter, thing.Item, Rank: Rank(Describe(share.Fighter, thing)))))
            .OrderByDescending(static one => one.Rank);
        var best = _isFirstEvening ? ranked.Take(MostAtFirst) : ranked.DistinctBy(static one => one.Fighter);
        var things = best.Select(static one => one.Item).ToHashSet();
        return Only(shares, thing => things.Contains(thing.Item));
    }

    static List<GearShare> Only(List<GearShare> shares, Predicate<GearUse> counts) =>
        [.. shares.Select(share => share with { Things = share.Things.FindAll(counts) }).Where(static share => share.Things.Count > 0)];

    /// <summary>New players read who falls sooner, as far as somebody does.</summary>
    NewGear Describe(Fighter fighter, GearUse thing)
    {
        var (item, slot) = (thing.Item, thing.Slot);
        var gain = _isFirstEvening && !item.IsCombatItem ? GearWords.TellInFight(_game, fighter, slot, item) : GearWords.TellGain(_game, thing);
        return new(item, gain, Outfit.IsFelt(_game, fighter, slot, item), Outfit.WornIn(_game, fighter, slot));
    }

    /// <summary>A surprise is worth more than what the player has seen already.</summary>
    int NewsOf(Item item) => _boxed.Contains(item.item_id) ? 2 : _won.Contains(item.item_id) ? 1 : 0;

    /// <summary>As long as something waits in the bag, what is new comes first. New players then get what leaves a choice, and what is seen in a hand.</summary>
    (int, bool, bool, bool, int?) Rank(NewGear thing) =>
        (LeavesRest(_game) ? NewsOf(thing.Item) : 0, thing.Item == Wanted, _isFirstEvening && thing.Item.IsHeld, thing.IsFelt, thing.Item.GetRarity(_game.Content));
}
