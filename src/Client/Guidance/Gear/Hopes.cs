using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Whom in the team the things that recipes make would help.</summary>
/// <param name="wishes">All that each member would feel in the next fight.</param>
sealed class Hopes(GameHost game, List<GearShare> wishes)
{
    // The forge makes nothing that lies in the bag already.
    readonly HashSet<int> _spare = [.. (game.Session.items ?? []).Where(static item => !item.IsWorn).Select(static item => item.item_id)];

    /// <summary>Compares all things there are, which takes a moment.</summary>
    public static Task<Hopes> Find(GameHost game)
    {
        var team = game.Backend.Teams.GetMembers();
        // What they could take from the bag is no reason to make something worse.
        return Task.Run(() => new Hopes(game, team.ConvertAll(member => new GearShare(member, FindFelt(Outfit.Dress(member, BestOutfit.Find(game, member)))))));

        List<GearUse> FindFelt(Fighter member) => GearSearch.Useful(game, member).FindAll(use => Outfit.IsFelt(game, member, use.Slot, use.Item));
    }

    /// <summary>Whom a recipe can help, and with what, the most likely things first.</summary>
    public List<GearShare> Of(Recipe recipe)
    {
        var hopes = wishes.ConvertAll(one => new GearShare(one.Fighter, [.. one.Things.Where(IsMadeByIt).OrderByDescending(thing => Materials.ChanceOf(game, recipe, [thing.Item]))]));
        return hopes.FindAll(static one => one.Things.Count > 0);

        bool IsMadeByIt(GearUse thing) => !_spare.Contains(thing.Item.item_id) && Materials.CanMake(game, recipe, thing.Item);
    }

    /// <summary>How many of a hundred works help a member.</summary>
    public float ChanceOf(Recipe recipe) => Materials.ChanceOf(game, recipe, Of(recipe).SelectMany(static one => one.Things).Select(static thing => thing.Item));
}
