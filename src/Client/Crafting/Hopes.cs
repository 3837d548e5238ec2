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
    readonly HashSet<int> _spare = [.. (game.Session.items ?? []).Where(static item => item.itemSelectedByFighterID == 0).Select(static item => item.item_id)];
    readonly HashSet<string> _known = [.. (game.Session.items ?? []).Select(item => ItemWindow.TellEffect(game, item))];

    /// <summary>Compares all things there are, which takes a moment.</summary>
    public static Task<Hopes> Find(GameHost game)
    {
        var members = game.Backend.Teams.GetMembers();
        var staying = game.Advice.Staying(members);
        var others = (game.Session.fighters ?? []).Where(fighter => fighter.level > 1 && !members.Exists(member => member.fighter_id == fighter.fighter_id))
            .OrderByDescending(static fighter => fighter.level).ThenByDescending(static fighter => fighter.rarity_id).Take(Reserves).ToList();
        // What they could take from the bag is no reason to make something worse.
        return Task.Run(() => new Hopes(game, staying.ConvertAll(fighter => new GearShare(fighter, GearSearch.Useful(game, fighter))),
            others.ConvertAll(fighter => new GearShare(fighter, GearSearch.Useful(game, Outfit.Dress(fighter, BestOutfit.Find(game, fighter)))))));
    }

    public bool HelpsTeam(Recipe recipe) => Of(recipe, team).Count > 0;

    /// <summary>Whom a recipe can help, and with what, the most likely things first.</summary>
    public List<GearShare> Of(Recipe recipe) => Of(recipe, HelpsTeam(recipe) ? team : bench);

    List<GearShare> Of(Recipe recipe, List<GearShare> wishes) =>
        [.. wishes.Select(one => one with { Things = [.. one.Things.Where(thing => !_spare.Contains(thing.Item.item_id) && Materials.CanMake(game, recipe, thing.Item)).OrderByDescending(thing => Materials.ChanceOf(game, recipe, [thing.Item])).ThenBy(thing => IsKnown(thing.Item))] })
            .Where(static one => one.Things.Count > 0).OrderByDescending(one => Materials.ChanceOf(game, recipe, [one.Things[0].Item]))];

    /// <summary>How many of a hundred works help somebody. Only 0 if none can.</summary>
    public float ChanceOf(Recipe recipe) => Of(recipe) is { Count: > 0 } hopes ? Math.Max(1, Materials.ChanceOf(game, recipe, hopes.SelectMany(static one => one.Things).Select(static thing => thing.Item))) : 0;

    /// <summary>The power that one work brings somebody on average. Things of the same kind and rarity are equally likely.</summary>
    public int PowerOf(Recipe recipe) => (int)MathF.Ceiling(Of(recipe).SelectMany(static one => one.Things).GroupBy(static thing => thing.Item).Select(static same => (Item: same.Key, Gain: same.Max(static thing => thing.Gain)))
        .GroupBy(thing => (thing.Item.GetRarity(game.Content), thing.Item.IsArtifact))
        .Sum(alike => Materials.ChanceOf(game, recipe, [alike.First().Item]) / 100 * alike.GroupBy(thing => IsKnown(thing.Item)).MinBy(static part => part.Key)!.Average(static thing => thing.Gain)));

    bool IsKnown(Item item) => _known.Contains(ItemWindow.TellEffect(game, item));
}
