using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Lets fighters put on all that helps them. The player can say who gets the best thing that two of them could use.</summary>
sealed class TeamDressing
{
    readonly GameHost _game;
    readonly int _power;

    /// <summary>What everybody wears in the end, for each taker.</summary>
    readonly List<(WornGear Worn, IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares)> _plans;

    public TeamDressing(GameHost game, List<Fighter> fighters)
    {
        (_game, _power) = (game, Power.Of(game, game.Backend.Teams.GetMembers()));
        if (Outfit.FindWanted(game, fighters, StoryMap.IsFirstEvening(game)) is var (item, takers)) (Wanted, Takers) = (item, takers);
        var before = new WornGear(game);
        _plans = Wanted is null ? [Plan(null)] : [.. Takers.Select(taker => Plan((taker.Fighter.fighter_id, taker.Slot, Wanted)))];

        (WornGear, IReadOnlyList<(Fighter, IReadOnlyList<NewGear>)>) Plan((int, int, Item)? given)
        {
            var shares = Outfit.Share(game, fighters, packs: true, given);
            return (before.With(shares),
            [
                .. from share in shares
                   let things = share.Things.Select(thing => new NewGear(thing.Item, thing.Gain, Outfit.IsFelt(game, share.Fighter, thing.Slot, thing.Item))).OrderByDescending(Rank).ToList()
                   orderby Rank(things[0]) descending
                   select (share.Fighter, (IReadOnlyList<NewGear>)things),
            ]);
        }
    }

    /// <summary>The best thing that two fighters could use. Null if there is none.</summary>
    public Item? Wanted { get; }

    /// <summary>Who could use it, and what it brings them. Whoever gains most is first, and gets it if the player doesn't mind.</summary>
    public IReadOnlyList<(Fighter Fighter, int Slot, string Gain)> Takers { get; } = [];

    /// <summary>Which of them gets it.</summary>
    public int Taker { get; private set; }

    /// <summary>What everybody gets, the best first.</summary>
    public IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares => _plans[Taker].Shares;

    /// <summary>What a new player is shown first, and who has got it: something new in the hand, or else what leaves a choice.</summary>
    public (Fighter Fighter, NewGear Thing) Best => Shares.SelectMany(static share => share.Things.Select(thing => (share.Fighter, thing)))
        .MaxBy(one => (one.thing.Item.IsHeld, one.thing.Item == Wanted, one.thing.IsFelt, one.thing.Item.GetRarity(_game.Content)));

    /// <summary>How much stronger the team is by what it has put on.</summary>
    public int PowerGain => Power.Of(_game, _game.Backend.Teams.GetMembers()) - _power;

    public Task PutOn() => _plans[Taker].Worn.PutOn();

    /// <summary>Gives the wanted thing to another taker, and with it whatever suits everybody then.</summary>
    public async Task GiveTo(int taker)
    {
        await _plans[taker].Worn.PutOn();
        Taker = taker;
    }

    (bool, bool, int?) Rank(NewGear thing) => (thing.Item == Wanted, thing.IsFelt, thing.Item.GetRarity(_game.Content));
}
