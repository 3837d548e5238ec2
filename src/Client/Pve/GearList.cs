using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// What else a victory of the first evening has brought: a row for each thing that somebody has put on, and the pictures of all that waits in the bag.
/// A click on a thing tells more.
/// </summary>
sealed class GearList : VerticalStackPanel
{
    const int Highest = 200, LargestPicture = 120, HighRow = 130, Gap = 8, Edge = 12, BagHigh = 60, MostBagged = 7;

    /// <param name="worn">Who has put on what, the best first.</param>
    /// <param name="bagged">What has gone into the bag.</param>
    public GearList(GameHost game, List<(Fighter Owner, NewGear Thing)> worn, List<Item> bagged, int wide, int high)
    {
        var ui = game.Ui;
        Spacing = Gap;
        var room = bagged.Count > 0 ? high - BagHigh - Gap : high;
        var row = Math.Min(Highest, (room + Gap) / Math.Max(1, worn.Count) - Gap);
        foreach (var (owner, thing) in worn) Widgets.Add(Row(owner, thing));
        if (bagged.Count > 0) Widgets.Add(Bag());

        Button Row(Fighter owner, NewGear thing)
        {
            var size = Math.Min(row - 2 * Edge, LargestPicture);
            var style = (row < HighRow ? TextStyles.Small : TextStyles.Body) with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
            var words = ui.Text($"<color=gold>{thing.Item.item_name}</color>\n{thing.Gain.Split("   ")[0].TrimEnd('.')}", style, wraps: wide - 2 * size - 4 * Edge).Middle();
            if (words.Measure(Canvas.Bounds.Size).Y > row) words.Style = style with { Size = 24 };
            var content = new HorizontalStackPanel { Spacing = Edge }.Middle().With(
                ui.IconImage($"item/{thing.Item.item_id}", size).Middle(), new FaceView(game, FighterLooks.Of(owner), size).Middle(), words);
            var tile = ui.Tile(content, () => new ItemWindow(game, thing.Item).Open(), wide, row);
            (tile.Id, tile.Padding, tile.Tooltip) = (thing.Item.item_name, new Thickness(Edge, 0), $"{owner.name} has put it on. {thing.Gain}");
            return tile;
        }

        HorizontalStackPanel Bag()
        {
            var line = new HorizontalStackPanel { Spacing = Gap }.With(ui.Text("In your bag", TextStyles.Small).Middle());
            foreach (var item in bagged.Take(MostBagged))
            {
                var tile = ui.Tile(ui.IconImage($"item/{item.item_id}", BagHigh - Edge), () => new ItemWindow(game, item).Open(), BagHigh, BagHigh);
                (tile.Id, tile.Padding, tile.Tooltip) = (item.item_name, default, ItemWords.Explain(game, item));
                line.Widgets.Add(tile);
            }
            return line;
        }
    }
}
