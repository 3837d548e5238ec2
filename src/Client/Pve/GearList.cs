using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>What everybody has put on without much ado, a line for each thing with what it does.</summary>
sealed class GearList : Panel
{
    const int HighestLine = 64, LeastLine = 33, LineGap = 4, Gap = 12, BarWide = 30;

    /// <param name="things">Who has got what.</param>
    /// <param name="kept">What has gone into the bag.</param>
    public GearList(GameHost game, List<(Fighter Fighter, NewGear Thing)> things, List<Item> kept, int wide, int high)
    {
        var ui = game.Ui;
        var lines = things.Count + kept.Count;
        var line = Math.Clamp((high + LineGap) / lines - LineGap, LeastLine, HighestLine);
        var rows = new VerticalStackPanel { Spacing = LineGap }.With(
        [
            .. things.Select(one => Row(new FaceView(game, FighterLooks.Of(one.Fighter), line), one.Thing.Item, one.Thing.Gain)),
            .. kept.Select(item => Row(ui.IconImage("ui/bag", line), item, "In your bag")),
        ]);
        Widgets.Add(lines * (line + LineGap) <= high + LineGap ? rows : ui.Scroll(rows, wide, high));

        Widget Row(Widget owner, Item item, string gain)
        {
            var text = $"<color=gold>{item.item_name}:</color> {gain.TrimEnd('.').Replace("   ", ", ", StringComparison.Ordinal)}";
            var style = TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
            if (new TextLayout(text, style).Size.X > wide - 2 * (line + Gap) - BarWide) style = style with { Size = 24 };
            return new HorizontalStackPanel { Spacing = Gap, Height = line }.With(owner.Middle(), ui.IconImage($"item/{item.item_id}", line).Middle(), ui.Text(text, style).Middle());
        }
    }
}
