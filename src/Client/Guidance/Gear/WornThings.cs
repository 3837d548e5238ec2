/*
 * Lists what a fighter wears, one row per filled slot, within a set width and greatest height.
 * Show builds the rows anew from the fighter it gets, so it has to run again after a change of
 * outfit.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>What a fighter wears, and what each thing adds.</summary>
sealed class WornThings : Panel
{
    const int Edge = 18, Row = 46, Icon = 42, Gap = 12;

    /// <summary>The least height, with a single thing.</summary>
    public const int Least = 2 * Edge + Row;

    readonly GameHost _game;
    readonly VerticalStackPanel _rows = new();

    public WornThings(GameHost game, int width, int high)
    {
        (_game, Width, MaxHeight, Background, Padding) = (game, width, high, game.Ui.Frames.Panel, new(Edge));
        Widgets.Add(_rows);
    }

    public void Show(Fighter fighter)
    {
        _rows.Widgets.Clear();
        // What the edges, icon and gap leave: a width of 400 gives 310 for the text, and a height
        // of 174 gives 138, enough for three rows of 46.
        var (wide, room) = (Width!.Value - 2 * Edge - Icon - Gap, MaxHeight!.Value - 2 * Edge);
        foreach (var slot in Enumerable.Range(0, Outfit.Slots))
        {
            if (Outfit.WornIn(_game, fighter, slot) is not { } thing) continue;
            // The thing comes off a copy, so that its gain is measured against an empty slot.
            var without = fighter.Copy();
            without.RemoveEquipment(slot);
            var (told, style) = (GearWords.TellGain(_game, without, slot, thing), TextStyles.Small with { Glyphs = _game.Ui.BuffGlyphs });
            // A long text gets smaller, and then a second line.
            if (new TextLayout(told, style).Size.X > wide) style = style with { Size = 24 };
            var text = _game.Ui.Text(told, style, wraps: wide).Middle();
            var high = Math.Max(Row, text.Measure(Canvas.Bounds.Size).Y);
            // Skips only this thing, as a lower row from a later slot may still fit.
            if (high > room) continue;
            room -= high;
            var row = new HorizontalStackPanel { Spacing = Gap, Height = high, Tooltip = $"{thing.item_name}: {ItemWindow.TellEffect(_game, thing)}" };
            _rows.Widgets.Add(row.With(_game.Ui.IconImage($"item/{thing.item_id}", Icon).Middle(), text));
        }
        Visible = _rows.Widgets.Count > 0;
    }
}
