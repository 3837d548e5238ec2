/*
 * Lays out one item in its constructor and keeps no reference to it, so a changed amount needs a
 * new panel.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>A small card with an item's name, description and amount.</summary>
sealed class ItemInfoPanel : Panel
{
    public ItemInfoPanel(GameHost game, Item item, int width, int height)
    {
        // The text wraps at what the picture, both paddings and one gap leave: a width of 600
        // gives 600 - 120 - 3 * 18 = 426.
        const int picture = 120, edge = 18;
        var ui = game.Ui;
        (Background, Padding) = (ui.Frames.Panel, new(edge));
        this.Sized(width, height).With(
            ui.Text("ItemInfoPanel", TextStyles.SmallButton), ui.IconImage($"item/{item.item_id}", picture).FromBottom(),
            new VerticalStackPanel { Spacing = 4 }.At(picture + edge, 0).FromBottom(10).With(
                ui.Text(item.item_name, TextStyles.Subtitle), ui.Text(item.description, TextStyles.Small, wraps: width - picture - 3 * edge),
                ui.Text($"1 / {item.amount}", TextStyles.Body)));
    }
}
