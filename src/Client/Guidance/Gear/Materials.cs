using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What recipes need, beside what the player owns.</summary>
static class Materials
{
    public static IEnumerable<(int Item, int Needed)> Of(Recipe recipe)
    {
        foreach (var (id, needed) in ((int?, int?)[])[(recipe.material1_id, recipe.material1_amount), (recipe.material2_id, recipe.material2_amount)])
            if (id is { } item && needed is > 0 and var amount && MasterItemData.Find(item) is not null) yield return (item, amount);
    }

    /// <param name="amount">How often the recipe is to be made.</param>
    public static IEnumerable<Cost> Of(GameHost game, Recipe recipe, int amount = 1) => Of(recipe).Select(part => Cost.Item(game, part.Item, (long)part.Needed * amount));

    /// <summary>Whether it takes money, which could also train fighters.</summary>
    public static bool TakesMoney(Recipe recipe) => Of(recipe).Any(static part => part.Item is Item.Dv or Item.Ruby or Item.Grit);

    public static bool IsLocked(GameHost game, Recipe recipe) => (game.Session.userStatus?.craft_level ?? 1) < recipe.required_lv;

    /// <summary>Whether the player can make it now.</summary>
    public static bool Suffice(GameHost game, Recipe recipe) => !IsLocked(game, recipe) && Of(game, recipe).All(static part => part.IsMet);

    /// <summary>A missing material, and the best paid stage won that can bring it. It brings most of that, too.</summary>
    public static (Cost Material, Stage Stage)? FindSource(GameHost game, Recipe recipe)
    {
        foreach (var (cost, (item, _)) in Of(game, recipe).Zip(Of(recipe)))
            if (!cost.IsMet && (game.Session.stages ?? []).Where(stage => stage.itemRewards.Contains(item) && StoryMap.IsWon(game.Session, stage) && StoryMap.IsOpen(game, stage))
                .MaxBy(static stage => stage.gritReward) is { } source) return (cost, source);
        return null;
    }

    /// <summary>What the player can buy now to get all that is missing, whatever brings only that first.</summary>
    public static Product? FindOffer(GameHost game, Recipe recipe, IEnumerable<Product> products)
    {
        if (game.Session is not { wallet: { } wallet, userStatus: { } status }) return null;
        var missing = Of(game, recipe).Zip(Of(recipe)).Where(static part => !part.First.IsMet).Select(static part => (part.Second.Item, part.First.Missing)).ToList();
        return products.Where(product => missing.TrueForAll(part => product.items.Exists(item => item.item_id == part.Item && (item.amount ?? 1) >= part.Missing)) && product.WhyNotBuy(wallet, status, game.ServerClock.Now).Length == 0 && LeavesEnough(product))
            .MinBy(static product => product.items.Count);

        // Its price isn't paid with money that the recipe needs, too.
        bool LeavesEnough(Product product) => Cost.Of(game, product) is { } price && !Of(game, recipe).Any(part => part.Name == price.Name && part.Owned < part.Needed + price.Needed);
    }

    /// <summary>Whether a recipe can bring this thing, with luck.</summary>
    public static bool CanMake(GameHost game, Recipe recipe, Item item) => item.item_id != Item.Trophy && (item.IsArtifact ? recipe.oc_artifact_rate : recipe.oc_stone_rate) > 0
        && recipe.RarityRates.Any(one => (int)one.Rarity == item.GetRarity(game.Content) && one.Rate > 0);

    /// <summary>How many of a hundred results are of the same kind and rarity as one of these things.</summary>
    public static float ChanceOf(GameHost game, Recipe recipe, IEnumerable<Item> things) =>
        things.Select(thing => (Rarity: (Fighter.Rarity)thing.GetRarity(game.Content), thing.IsArtifact)).Distinct().Sum(group => recipe.RateOf(group.Rarity, group.IsArtifact, game.Session.userStatus is { IsNewToCrafting: true }));

    /// <summary>Whether the player can make something to wear now. False as long as the recipes aren't known.</summary>
    public static bool SufficeForEquipment(GameHost game) =>
        game.Session.receipeResponse?.recipes.Exists(recipe => !recipe.MakesClothes && Suffice(game, recipe)) == true;
}
