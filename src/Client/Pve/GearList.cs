using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>What else a victory of the first evening has brought: a line for everybody who has put something on, with what that changes most, and one for the bag.</summary>
sealed class GearList : Panel
{
    const int HighestLine = 88, LineGap = 8, Gap = 12, MostPictures = 3;

    /// <param name="shares">Who has put on what, the best first.</param>
    /// <param name="bagged">What has gone into the bag.</param>
    public GearList(GameHost game, List<(Fighter Fighter, List<NewGear> Things)> shares, List<Item> bagged, int wide, int high)
    {
        var ui = game.Ui;
        var line = Math.Min(HighestLine, (high + LineGap) / (shares.Count + (bagged.Count > 0 ? 1 : 0)) - LineGap);
        var rows = new VerticalStackPanel { Spacing = LineGap }.With(
            [.. shares.Select(share => Row(new FaceView(game, FighterLooks.Of(share.Fighter), line), [.. share.Things.Select(static thing => (thing.Item, thing.Gain))]))]);
        if (bagged.Count > 0) rows.Widgets.Add(Row(ui.IconImage("ui/bag", line), bagged.ConvertAll(item => (item, ItemReward.TellUseBriefly(game, item)))));
        Widgets.Add(rows);

        Widget Row(Widget owner, List<(Item Item, string Use)> things)
        {
            var row = new HorizontalStackPanel { Spacing = Gap, Height = line }.With(owner.Middle());
            foreach (var (item, use) in things.Take(MostPictures))
            {
                var picture = ui.IconImage($"item/{item.item_id}", line * 3 / 4).Middle();
                picture.Tooltip = $"{item.item_name}: {use}";
                row.Widgets.Add(picture);
            }
            var room = wide - line - Math.Min(things.Count, MostPictures) * (line * 3 / 4 + Gap) - Gap;
            var (text, style) = (things[0].Use.TrimEnd('.').Split("   ")[0], TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs });
            return row.With(ui.Text(text, new TextLayout(text, style).Size.X > room ? style with { Size = 24 } : style, wraps: room).Middle());
        }
    }
}
