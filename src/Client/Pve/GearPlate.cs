using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>
/// The new gear of a fighter, at its feet: the best item with its picture, another one, what both do, and the names of the rest. The tooltip explains all of them.
/// All plates beside each other have pictures and letters of the same size.
/// </summary>
sealed class GearPlate : Panel
{
    public const int Wide = 268;
    const int Edge = 14, Picture = 68, Gap = 10, Room = Wide - 2 * Edge;

    /// <param name="things">The new gear, the best first.</param>
    public GearPlate(GameHost game, Fighter fighter, IReadOnlyList<NewGear> things)
    {
        var ui = game.Ui;
        var best = things[0];
        List<NewGear> others = [.. things.Skip(1)];
        (Background, Padding, TransformOrigin) = (ui.Frames.Card, new Thickness(Edge, 12, Edge, 12), new(.5f, 1));
        var style = TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs };
        var rows = new VerticalStackPanel { Spacing = 4, Width = Room }.With(
            new HorizontalStackPanel { Spacing = Gap }.With(
                ui.IconImage($"item/{best.Item.item_id}", Picture).Middle(),
                ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color>\n{best.Item.item_name}", style, wraps: Room - Picture - Gap).Middle()),
            // Each value has a line of its own.
            ui.Text(string.Join('\n', best.Gain.TrimEnd('.').Split("   ")), style, wraps: Room));
        if ((others.Find(static thing => thing.IsFelt) ?? others.FirstOrDefault()) is { } second)
        {
            others.Remove(second);
            rows.Widgets.Add(ui.Text($"<color=gold>{second.Item.item_name}:</color> {second.Gain.TrimEnd('.').Split("   ")[0]}", style with { Size = 24 }, wraps: Room));
        }
        if (others.Count > 0)
        {
            var names = string.Join(", ", others.Select(static thing => thing.Item.item_name));
            rows.Widgets.Add(ui.Text($"Also: {names}", style with { Size = 24, Color = Palette.Muted }, wraps: Room));
        }
        Tooltip = string.Join('\n', things.Select(static thing => $"{thing.Item.item_name}: {thing.Gain}"));
        Widgets.Add(rows);
    }

    public void Appear(Clock clock)
    {
        Visible = true;
        clock.Animate(this, .25f, t => Scale = new Vector2(.6f + .4f * t), Ease.Overshoot);
    }
}
