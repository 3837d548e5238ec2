/*
 * Builds a row of tiles in its constructor, one for each item, in the order given. The cards are
 * made and measured first, because the tallest one sets the height of every tile.
 */
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>New things that nobody has put on, side by side. Pointing at one tells what it does, and a click more.</summary>
sealed class GearShelf : HorizontalStackPanel
{
    /// <summary>
    /// The constructor doesn't apply this limit itself. Five tiles with their gaps take 5 * 216 + 4
    /// * 8 = 1112.
    /// </summary>
    public const int Most = 5;
    const int Wide = 216, Edge = 10, Picture = 64;

    public GearShelf(GameHost game, IReadOnlyCollection<Item> things)
    {
        var ui = game.Ui;
        Spacing = 8;
        // The list is needed because the cards are gone through twice: a lazy query would measure
        // some widgets and show others.
        var cards = things.Select(thing => new VerticalStackPanel().With(ui.IconImage($"item/{thing.item_id}", Picture).Centered(),
            ui.Text(ItemWords.Count(game, thing), TextStyles.Small with { Size = 24, Color = Palette.Paper }, TextAlign.Center, Wide - 2 * Edge).Centered())).ToList();
        // Max throws on an empty sequence, so there must be at least one thing.
        var high = cards.Max(static card => card.Measure(Canvas.Bounds.Size).Y) + 2 * Edge;
        foreach (var (thing, card) in things.Zip(cards))
        {
            var tile = ui.Tile(card, () => new ItemWindow(game, thing).Open(), Wide, high);
            (tile.Id, tile.Padding, tile.Tooltip) = (thing.item_name, new Thickness(Edge), ItemWords.Explain(game, thing));
            Widgets.Add(tile);
        }
    }
}
