using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>New things that nobody has put on, side by side, and what each of them does. A click tells more.</summary>
sealed class GearShelf : HorizontalStackPanel
{
    public const int Most = 5;
    const int Wide = 216, Edge = 10, Picture = 76;

    public GearShelf(GameHost game, IReadOnlyCollection<Item> things)
    {
        var ui = game.Ui;
        Spacing = 8;
        var cards = things.Select(thing => new VerticalStackPanel().With(ui.IconImage($"item/{thing.item_id}", Picture).Centered(),
            ui.Text($"<color=gold>{ItemReward.Count(game, thing)}</color>\n{ItemReward.TellUseBriefly(game, thing).TrimEnd('.')}",
                TextStyles.Small with { Size = 24, Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, TextAlign.Center, Wide - 2 * Edge).Centered())).ToList();
        var high = cards.Max(static card => card.Measure(Canvas.Bounds.Size).Y) + 2 * Edge;
        foreach (var (thing, card) in things.Zip(cards))
        {
            var tile = ui.Tile(card, () => new ItemWindow(game, thing).Open(), Wide, high);
            (tile.Id, tile.Padding) = (thing.item_name, new Thickness(Edge));
            Widgets.Add(tile);
        }
    }
}
