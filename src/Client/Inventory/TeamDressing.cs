using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Lets fighters put on all that helps them. The player can say who gets the best thing that two of them could use.</summary>
sealed class TeamDressing(GameHost game, IEnumerable<Fighter> fighters)
{
    readonly List<int> _fighters = [.. fighters.Select(static fighter => fighter.fighter_id)];
    readonly WornGear _before = new(game);
    readonly int _power = Power.Of(game, game.Backend.Teams.GetMembers());

    /// <summary>The best thing that two fighters could use. Null if there is none.</summary>
    public Item? Wanted { get; private set; }

    /// <summary>Who could use it, and what it brings them. Whoever gains most is first, and gets it if the player doesn't mind.</summary>
    public IReadOnlyList<(Fighter Fighter, int Slot, string Gain)> Takers { get; private set; } = [];

    /// <summary>Who has got it.</summary>
    public Fighter? Taker { get; private set; }

    /// <summary>What everybody has got, the best first.</summary>
    public IReadOnlyList<(Fighter Fighter, IReadOnlyList<NewGear> Things)> Shares { get; private set; } = [];

    public int PowerGain => Power.Of(game, game.Backend.Teams.GetMembers()) - _power;

    List<Fighter> Fighters => [.. _fighters.Select(id => game.Session.getFighterById(id)).OfType<Fighter>()];

    public Task Begin()
    {
        if (Outfit.FindWanted(game, Fighters) is var (item, takers)) (Wanted, Takers) = (item, takers);
        return Dress(0);
    }

    /// <summary>Gives the wanted thing to another taker. All others choose anew from what is left.</summary>
    public async Task GiveTo(int taker)
    {
        await _before.Restore();
        await Dress(taker);
    }

    async Task Dress(int taker)
    {
        (int, int, Item)? given = null;
        if (Wanted is not null)
        {
            (Taker, var slot, _) = Takers[taker];
            given = (Taker.fighter_id, slot, game.Session.items!.Find(item => item.IsCopy(Wanted.rid, Wanted.item_id))!);
        }
        var shares = Outfit.Share(game, Fighters, packs: true, given);
        // Only somebody who doesn't wear a thing yet can gain by it.
        Shares =
        [
            .. from share in shares
               let things = share.Things.Select(thing => new NewGear(thing.Item, thing.Gain, Outfit.IsFelt(game, share.Fighter, thing.Slot, thing.Item))).OrderByDescending(Rank).ToList()
               orderby Rank(things[0]) descending
               select (share.Fighter, (IReadOnlyList<NewGear>)things),
        ];
        await Outfit.PutOn(game, shares);
    }

    (bool, bool, int?) Rank(NewGear thing) => (thing.Item.item_id == Wanted?.item_id, thing.IsFelt, thing.Item.GetRarity(game.Content));
}
