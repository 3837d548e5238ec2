using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// What else a victory of the first evening has brought: a row for each thing that somebody has put on and the next fight shows, and only the pictures of all others.
/// A click on a thing tells more.
/// </summary>
sealed class GearList : VerticalStackPanel
{
    const int Highest = 200, LargestPicture = 120, HighRow = 130, Gap = 8, Edge = 12, SmallHigh = 60, MostSmall = 7;

    /// <param name="shares">Who has put on what, the best first.</param>
    /// <param name="bagged">What has gone into the bag.</param>
    public GearList(GameHost game, List<(Fighter Fighter, List<NewGear> Things)> shares, List<Item> bagged, int wide, int high)
    {
        var ui = game.Ui;
        Spacing = Gap;
        var worn = shares.SelectMany(static share => share.Things.Select(thing => (share.Fighter, Thing: thing))).ToLookup(static one => one.Thing.IsFelt);
        List<(Item Item, string About)> others = [.. worn[false].Select(static one => (one.Thing.Item, TellOwner(one.Fighter, one.Thing))), .. bagged.Select(item => (item, ItemWords.Explain(game, item)))];
        var row = Math.Min(Highest, (high + Gap - (others.Count > 0 ? SmallHigh + Gap : 0)) / Math.Max(1, worn[true].Count()) - Gap);
        foreach (var (owner, thing) in worn[true]) Widgets.Add(Row(owner, thing));
        if (others.Count > 0) Widgets.Add(Others());

        Button Row(Fighter owner, NewGear thing)
        {
            var size = Math.Min(row - 2 * Edge, LargestPicture);
            var style = (row < HighRow ? TextStyles.Small : TextStyles.Body) with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
            var words = ui.Text($"<color=gold>{thing.Item.item_name}</color>\n{thing.Gain.Split("   ")[0].TrimEnd('.')}", style, wraps: wide - 2 * size - 4 * Edge).Middle();
            if (words.Measure(Canvas.Bounds.Size).Y > row) words.Style = style with { Size = 24 };
            var tile = ui.Tile(new HorizontalStackPanel { Spacing = Edge }.Middle().With(ui.IconImage($"item/{thing.Item.item_id}", size).Middle(), new FaceView(game, FighterLooks.Of(owner), size).Middle(), words),
                () => new ItemWindow(game, thing.Item).Open(), wide, row);
            (tile.Id, tile.Padding, tile.Tooltip) = (thing.Item.item_name, new Thickness(Edge, 0), TellOwner(owner, thing));
            return tile;
        }

        HorizontalStackPanel Others()
        {
            var line = new HorizontalStackPanel { Spacing = Gap }.With(ui.Text("Also new", TextStyles.Small).Middle());
            foreach (var (item, about) in others.Take(MostSmall))
            {
                var tile = ui.Tile(ui.IconImage($"item/{item.item_id}", SmallHigh - Edge), () => new ItemWindow(game, item).Open(), SmallHigh, SmallHigh);
                (tile.Id, tile.Padding, tile.Tooltip) = (item.item_name, default, about);
                line.Widgets.Add(tile);
            }
            return line;
        }
    }

    static string TellOwner(Fighter owner, NewGear thing) => $"{owner.name} has put it on. {thing.Gain}";
}
