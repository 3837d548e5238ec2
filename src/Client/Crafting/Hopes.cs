using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Crafting;

/// <summary>What the team would gain by the things that recipes make. Where it has the best already, they are made for those who could step in.</summary>
/// <param name="team">All that would make each member stronger, the best first.</param>
/// <param name="bench">The same for the best trained of the others.</param>
sealed class Hopes(GameHost game, List<GearShare> team, List<GearShare> bench)
{
    const int Reserves = 4;

    // The forge makes nothing that lies in the bag already, and first what the player doesn't have in any form.
    readonly HashSet<int> _spare = [.. (game.Session.items ?? []).Where(static item => !item.IsWorn).Select(static item => item.item_id)];
    readonly HashSet<string> _known = [.. (game.Session.items ?? []).Select(item => ItemWindow.TellEffect(game, item))];

    /// <summary>Compares all things there are, which takes a moment.</summary>
    public static Task<Hopes> Find(GameHost game)
    {
        var members = game.Backend.Teams.GetMembers();
        var others = (game.Session.fighters ?? []).Where(fighter => fighter.level > 1 && !members.Exists(member => member.fighter_id == fighter.fighter_id))
            .OrderByDescending(static fighter => fighter.level).ThenByDescending(static fighter => fighter.rarity_id).Take(Reserves).ToList();
        return Task.Run(() =>
        {
            var team = members.ConvertAll(fighter => new GearShare(fighter, GearSearch.Useful(game, fighter)));
            // What they could take from the bag is no reason to make something worse.
            var bench = others.ConvertAll(fighter => new GearShare(fighter, GearSearch.Useful(game, Outfit.Dress(fighter, BestOutfit.Find(game, fighter)))));
            return new Hopes(game, team, bench);
        });
    }

    public bool HelpsTeam(Recipe recipe) => Of(recipe, team).Count > 0;

    /// <summary>Whom a recipe can help, and with what, the most likely things first.</summary>
    public List<GearShare> Of(Recipe recipe) => Of(recipe, HelpsTeam(recipe) ? team : bench);

    List<GearShare> Of(Recipe recipe, List<GearShare> wishes)
    {
        var hopes = wishes.ConvertAll(one => one with
        {
            Things = [.. one.Things.Where(IsMadeByIt).OrderByDescending(thing => ChanceOf(recipe, thing.Item)).ThenBy(thing => IsKnown(thing.Item))],
        });
        return [.. hopes.Where(static one => one.Things.Count > 0).OrderByDescending(one => ChanceOf(recipe, one.Things[0].Item))];

        bool IsMadeByIt(GearUse thing) => !_spare.Contains(thing.Item.item_id) && Materials.CanMake(game, recipe, thing.Item);
    }

    float ChanceOf(Recipe recipe, params IEnumerable<Item> things) => Materials.ChanceOf(game, recipe, things);

    /// <summary>How many of a hundred works help somebody. Only 0 if none can.</summary>
    public float ChanceOf(Recipe recipe)
    {
        var things = Of(recipe).SelectMany(static one => one.Things).Select(static thing => thing.Item).ToList();
        return things.Count == 0 ? 0 : Math.Max(1, ChanceOf(recipe, things));
    }

    /// <summary>The power that one work brings somebody on average.</summary>
    public int PowerOf(Recipe recipe)
    {
        // Several could wear a thing, and whoever gains most gets it.
        var things = Of(recipe).SelectMany(static one => one.Things).GroupBy(static thing => thing.Item)
            .Select(static same => (Item: same.Key, Gain: same.Max(static thing => thing.Gain)));
        // Those of the same kind and rarity are equally likely.
        var kinds = things.GroupBy(thing => (thing.Item.GetRarity(game.Content), thing.Item.IsArtifact));
        return (int)MathF.Ceiling(kinds.Sum(kind => ChanceOf(recipe, kind.First().Item) / 100 * AverageOf(kind)));

        float AverageOf(IEnumerable<(Item Item, float Gain)> kind)
        {
            var news = kind.Where(thing => !IsKnown(thing.Item)).ToList();
            return (news.Count > 0 ? news : kind).Average(static thing => thing.Gain);
        }
    }

    bool IsKnown(Item item) => _known.Contains(ItemWindow.TellEffect(game, item));
}
