using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// What else a victory of the first evening has brought: a row with a name for each thing that the next fight shows, or that lies in the bag now. All others share a line at the end.
/// A click on a thing tells more.
/// </summary>
sealed class GearList : VerticalStackPanel
{
    const int Highest = 88, Least = 66, Gap = 8, RestHigh = 36, Edge = 12;

    /// <param name="shares">Who has put on what, the best first.</param>
    /// <param name="bagged">What has gone into the bag.</param>
    public GearList(GameHost game, List<(Fighter Fighter, List<NewGear> Things)> shares, List<Item> bagged, int wide, int high)
    {
        var ui = game.Ui;
        Spacing = Gap;
        List<(Fighter? Owner, NewGear Thing)> all =
        [
            .. shares.SelectMany(static share => share.Things.Select(thing => ((Fighter?)share.Fighter, thing))),
            .. bagged.Select(item => ((Fighter?)null, new NewGear(item, ItemReward.TellUseBriefly(game, item), IsFelt: true))),
        ];
        var shown = all.FindAll(static one => one.Thing.IsFelt);
        var room = (high + Gap) / (Least + Gap);
        if (shown.Count > room || shown.Count < all.Count) shown = [.. shown.Take(Math.Max(1, (high - RestHigh) / (Least + Gap)))];
        List<(Fighter? Owner, NewGear Thing)> rest = [.. all.Except(shown)];
        var row = Math.Min(Highest, (high - (rest.Count > 0 ? RestHigh : 0) + Gap) / Math.Max(1, shown.Count) - Gap);
        foreach (var (owner, thing) in shown) Widgets.Add(Row(owner, thing));
        if (rest.Count > 0) Widgets.Add(Rest());

        Button Row(Fighter? owner, NewGear thing)
        {
            var size = row - 2 * Edge;
            var style = TextStyles.Small with { Size = row < Highest ? 24 : 28, Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
            var words = ui.Text($"<color=gold>{thing.Item.item_name}</color>\n{Shorten(thing.Gain.Split("   ")[0], style, wide - 2 * size - 4 * Edge)}", style).Middle();
            var face = owner is null ? (Widget)ui.IconImage("ui/bag", size) : new FaceView(game, FighterLooks.Of(owner), size);
            var tile = ui.Tile(new HorizontalStackPanel { Spacing = Edge }.Middle().With(ui.IconImage($"item/{thing.Item.item_id}", size).Middle(), face.Middle(), words), () => new ItemWindow(game, thing.Item).Open(), wide, row);
            (tile.Id, tile.Padding, tile.Tooltip) = (thing.Item.item_name, new Thickness(Edge, 0), $"{(owner is null ? "In your bag" : $"{owner.name} has put it on")}. {thing.Gain}");
            return tile;
        }

        // As many sentences as there is room for, or else as many words. The hint has the rest.
        static string Shorten(string text, TextStyle style, int room)
        {
            foreach (var (end, more) in (ReadOnlySpan<(string, string)>)[(". ", ""), (" ", " …")])
            {
                var parts = (end == " " ? TextMarkup.Strip(text) : text).TrimEnd('.').Split(end);
                for (var count = parts.Length; count > 0; count--)
                    if (string.Join(end, parts.Take(count)) + (count < parts.Length ? more : "") is var told && new TextLayout(told, style).Size.X <= room) return told;
            }
            return "";
        }

        TextView Rest()
        {
            List<string> names = [.. rest.Select(static one => one.Thing.Item.item_name)];
            var style = TextStyles.Small with { Size = 24 };
            var told = names.Count;
            while (told > 1 && new TextLayout(Tell(told), style).Size.X > wide) told--;
            var line = ui.Text(Tell(told), style);
            line.Tooltip = string.Join('\n', rest.Select(static one => $"{one.Thing.Item.item_name}: {one.Thing.Gain}"));
            return line;

            string Tell(int count) => $"{(shown.Count > 0 ? "Also: " : "")}{string.Join(", ", names.Take(count))}{(count < names.Count ? $" and {names.Count - count} more" : "")}";
        }
    }
}
