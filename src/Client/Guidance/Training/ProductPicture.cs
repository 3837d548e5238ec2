using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The picture and the rarity of a product.</summary>
static class ProductPicture
{
    const int Most = 3;

    /// <summary>One large item, or the best of a bundle side by side.</summary>
    public static Widget Of(GameHost game, Product product, int size)
    {
        var icons = product.items.Take(Most).Select(IconOf).ToList();
        if (icons.Count == 1) return game.Ui.IconImage(icons[0], size);
        // The first item is in the middle, on top of the others.
        var (wide, aside) = (size * 7 / 10, size * 9 / 20);
        var picture = new Panel().Sized(wide + 2 * aside, size);
        for (var place = icons.Count - 1; place >= 0; place--)
            picture.Widgets.Add(game.Ui.IconImage(icons[place], wide).At(aside + (place + 1) / 2 * (place % 2 == 0 ? aside : -aside), place == 0 ? size - wide : 0));
        return picture;
    }

    public static string IconOf(Product.ProductItem item) => $"item/{item.item_id}";

    static bool IsFighter(Product product) => product.product_code.Contains("FIGHTER", StringComparison.Ordinal);

    /// <summary>Bundles and fighters get a high rarity, so that they stand out.</summary>
    public static int RarityOf(GameHost game, Product product)
    {
        if (product.items.Count > 1) return (int)Fighter.Rarity.Legendary;
        if (IsFighter(product)) return (int)Fighter.Rarity.Epic;
        var thing = MasterItemData.Find(product.items[0].item_id);
        return (int?)(thing?.GetArtifact(game.Content)?.rarity ?? thing?.GetSpiritStone(game.Content)?.rarity) ?? (int)Fighter.Rarity.Rare;
    }
}
