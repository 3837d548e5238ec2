using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>What else a victory of the first evening has brought: somebody has put on a second thing, and the rest is in the bag, with what it is good for.</summary>
sealed class GearList : Panel
{
    const int Picture = 104, Line = 44, MostLines = 3, Gap = 12;

    /// <param name="second">What somebody has put on. Null if there was nothing for them.</param>
    /// <param name="bagged">What has gone into the bag.</param>
    /// <param name="waits">Whether the bag holds something that would help the team at once.</param>
    public GearList(GameHost game, (Fighter Fighter, NewGear Thing)? second, List<Item> bagged, bool waits, int wide, int high)
    {
        var ui = game.Ui;
        var style = TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
        var rows = new VerticalStackPanel { Spacing = Gap };
        if (second is var (fighter, thing)) rows.Widgets.Add(Card(new FaceView(game, FighterLooks.Of(fighter), Picture), thing.Item, $"{TextMarkup.Plain(fighter.name)}: {thing.Item.item_name}", thing.Gain));
        // Without that, there is room for what the player has just got.
        else if (bagged.Count > 0) rows.Widgets.Add(Card(ui.IconImage("ui/bag", Picture), bagged[0], bagged[0].item_name, ItemReward.TellUseBriefly(game, bagged[0])));
        foreach (var item in bagged.Skip(second is null ? 1 : 0).Take(MostLines - (waits ? 1 : 0))) rows.Widgets.Add(Row($"item/{item.item_id}", $"<color=gold>{item.item_name}:</color> {ItemReward.TellUseBriefly(game, item).TrimEnd('.')}"));
        if (waits) rows.Widgets.Add(Row("ui/bag", "Your bag holds more to wear. See <color=gold>TEAM"));
        Widgets.Add(rows);

        Panel Card(Widget owner, Item item, string title, string use) => ui.Panel(ui.Frames.Card, Gap).Sized(wide, Picture + 2 * Gap).With(new HorizontalStackPanel { Spacing = Gap }
            .With(owner, ui.IconImage($"item/{item.item_id}", Picture), new VerticalStackPanel { Spacing = 2 }.Middle().With(
                ui.Text($"<color=gold>{title}", TextStyles.Subtitle), ui.Text(use.TrimEnd('.'), TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: wide - 2 * (Picture + Gap) - 3 * Gap))));

        Widget Row(string icon, string text) => new HorizontalStackPanel { Spacing = Gap, Height = Line }.With(ui.IconImage(icon, Line).Middle(), ui.Text(text, style).Middle());
    }
}
