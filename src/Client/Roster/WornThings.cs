/*
 * Lists what a fighter wears in slot order, one row for each thing with its icon, its gain and a
 * tooltip. Show builds the rows anew on each call, and hides the panel if there are none.
 */
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>What a fighter wears, and what each thing adds.</summary>
sealed class WornThings : Panel
{
    const int Edge = 18, Row = 46, Icon = 42;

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
        // Only whole rows count: a height of 300 gives (300 - 36) / 46 = 5, and Least gives
        // exactly 1. Things in later slots are left out.
        var room = (MaxHeight!.Value - 2 * Edge) / Row;
        foreach (var slot in Enumerable.Range(0, Outfit.Slots))
        {
            if (_rows.Widgets.Count == room || Outfit.WornIn(_game, fighter, slot) is not { } thing) continue;
            var without = fighter.Copy();
            // The gain is measured from a copy that lacks just this thing.
            without.RemoveEquipment(slot);
            var text = _game.Ui.Text(Outfit.TellGains(_game, without, slot, thing)[0], TextStyles.Small with { Glyphs = _game.Ui.BuffGlyphs }).Middle();
            var row = new HorizontalStackPanel { Spacing = 12, Height = Row, ClipToBounds = true, Tooltip = $"{thing.item_name}: {ItemWindow.TellEffect(_game, thing)}" };
            _rows.Widgets.Add(row.With(_game.Ui.IconImage($"item/{thing.item_id}", Icon).Middle(), text));
        }
        Visible = _rows.Widgets.Count > 0;
    }
}
