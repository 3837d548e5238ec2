using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// What somebody has just got, at their feet: the best thing with its picture and what it does for them, another one that is felt in a fight, and what the rest does.
/// All plates beside each other have pictures and letters of the same size.
/// </summary>
sealed class GearPlate : Panel
{
    public const int Wide = 268;
    const int Edge = 14, Picture = 68, SmallPicture = 36, Gap = 10, Room = Wide - 2 * Edge, MostOthers = 2;

    /// <param name="things">The best first.</param>
    public GearPlate(GameHost game, Fighter fighter, IReadOnlyList<NewGear> things)
    {
        var ui = game.Ui;
        var best = things[0];
        List<NewGear> others = [.. things.Skip(1)];
        (Background, Padding, TransformOrigin) = (ui.Frames.Card, new Thickness(Edge, 8, Edge, 12), new(.5f, 1));
        var style = TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
        var rows = new VerticalStackPanel { Spacing = 4, Width = Room }.With(
            new HorizontalStackPanel { Spacing = Gap }.With(
                ui.IconImage($"item/{best.Item.item_id}", Picture).Middle(),
                ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color>\n{best.Item.item_name}", style, wraps: Room - Picture - Gap).Middle()),
            // Each value has a line of its own.
            ui.Text(string.Join('\n', best.Gain.TrimEnd('.').Split("   ")), style, wraps: Room));
        if (others.Find(static thing => thing.IsFelt) is { } second)
        {
            others.Remove(second);
            rows.Widgets.Add(ui.Text($"<color=gold>{second.Item.item_name}:</color> {second.Gain.TrimEnd('.')}", style with { Size = 24 }, wraps: Room));
        }
        // There is no room for their names, but for what they do.
        foreach (var other in others.Take(MostOthers))
            rows.Widgets.Add(new HorizontalStackPanel { Spacing = Gap, Tooltip = $"{other.Item.item_name}: {other.Gain}" }.With(ui.IconImage($"item/{other.Item.item_id}", SmallPicture),
                ui.Text(other.Gain.Split("   ")[0].TrimEnd('.'), style with { Size = 24 }, wraps: Room - SmallPicture - Gap).Middle()));
        if (others.Count > MostOthers)
        {
            var more = ui.Text($"and {others.Count - MostOthers} more", style with { Size = 24, Color = Palette.Muted });
            more.Tooltip = string.Join('\n', others.Skip(MostOthers).Select(static thing => $"{thing.Item.item_name}: {thing.Gain}"));
            rows.Widgets.Add(more);
        }
        Widgets.Add(rows);
    }

    public void Appear(Clock clock)
    {
        Visible = true;
        clock.Animate(this, .25f, t => Scale = new Vector2(.6f + .4f * t), Ease.Overshoot);
    }
}
