/*
 * Pairs each list of clothes with the settings of the body beneath it, such as sleeve length,
 * trousers and boots. The costumes are built once from the arrays in Clothes and Gear, which are
 * initialised when first read here, so those classes must not read Outfits in their own
 * initialisers.
 */
using static Dorvane.Art.Figures.Wardrobe.Dye;

namespace Dorvane.Art.Figures.Wardrobe;

/// <summary>Whole sets of clothes, each with an outline of its own. Whatever is in the hands and on the arms comes from the class.</summary>
static class Outfits
{
    /// <summary>
    /// A setting left out keeps the default of Costume: Kimono names no Sleeves and Puffer no Legs.
    /// Armour copies Clothes.Plates without the pieces placed on Arms, since arms are the business
    /// of the class. The spread runs the filter at once and leaves Plates itself unchanged.
    /// </summary>
    public static readonly Costume
        Tracksuit = new() { Sleeves = 1.95f, Legs = Main, Baggy = .18f, Boots = 2, Pieces = Clothes.Tracksuit },
        Hoodie = new() { Sleeves = 1.9f, Trousers = 1.1f, Baggy = .34f, Boots = 2, Pieces = Clothes.Hoodie },
        Dungarees = new() { Top = Third, Sleeves = .8f, Legs = Main, Baggy = .18f, Pieces = Clothes.Dungarees },
        Gi = new() { Sleeves = 1, Legs = Third, Baggy = .34f, Boots = 2, Pieces = Clothes.Gi },
        Poncho = new() { Top = Third, Sleeves = 1.8f, Boots = 1.3f, Pieces = Clothes.Poncho },
        Biker = new() { Sleeves = 1.9f, Boots = 1.3f, Pieces = Clothes.Biker },
        Skirt = new() { Sleeves = .6f, Legs = Third, Trousers = 1.9f, Boots = 1.5f, Pieces = Clothes.Skirt },
        Beach = new() { Sleeves = .95f, Trousers = .95f, Baggy = .4f, Boots = 2, Pieces = Clothes.Beach },
        Jersey = new() { Sleeves = .6f, Trousers = .85f, Baggy = .4f, Boots = 1.5f, Pieces = Clothes.Jersey },
        Striped = new() { Top = White, Sleeves = 1.9f, Boots = 2, Polished = true, Pieces = Clothes.Striped },
        Suit = new() { Sleeves = 1.9f, Legs = Main, Boots = 2, Polished = true, Pieces = Clothes.Suit },
        Armour = new() { Top = Second, Sleeves = 1.7f, Boots = 1.2f, Pieces = [.. Clothes.Plates.Where(static piece => piece.Place != Place.Arms)] },
        Kimono = new() { Legs = Third, Boots = 2, Pieces = Clothes.Kimono },
        Puffer = new() { Top = Main, Sleeves = 1.9f, Boots = 2, Baggy = .1f, Pieces = Gear.Vest },
        Coat = new() { Sleeves = 1.9f, Boots = 1.3f, Pieces = Gear.Coat };
}
