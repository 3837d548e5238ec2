/*
 * Combines three filter buttons, a grid of sprites and a box that describes the clicked one. The
 * constructor wires them together: a filter passes a new selection to the grid, and a cell calls
 * Describe, which replaces the content of the box. The list of sprites is kept by the buttons'
 * handlers, not in a field.
 */
using Dorvane.Engine.Sound;

namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>An inventory that knows nothing but pictures. The first letter of their names decides about filter and description.</summary>
sealed class InventoryCore : VerticalStackPanel
{
    const int Columns = 5, Wide = Columns * Sprite.Step - CellGrid.Gap, Gap = 16, Rows = 3, TextHigh = 160, PictureSize = 120;

    /// <summary>
    /// Kinds holds the letters that a filter lets through, so NFT shows both N and T. A new letter
    /// has to be added to ALL as well, or that filter would hide it.
    /// </summary>
    static readonly (string Name, string Kinds)[] Filters = [("ALL", "NTG"), ("NFT", "NT"), ("GAME", "G")];

    readonly GameHost _game;
    readonly Panel _description;

    /// <param name="clicks">Whether its buttons make a sound.</param>
    public InventoryCore(GameHost game, string title, IReadOnlyList<Sprite> sprites, bool clicks)
    {
        (_game, Spacing, Width) = (game, Gap, Wide + Scroller.BarRoom);
        // The sound belongs to the Ui, so silence takes a second Ui whose SoundController is given
        // null.
        var ui = clicks ? game.Ui : new Ui(game.Pictures, new SoundController(null, game.Settings, game.Clock, game.Thread), game.Clock, game.Input);
        var cells = new CellGrid<Sprite, PickCell>(game, Wide + Scroller.BarRoom, Rows * Sprite.Step,
            () => new(ui, Sprite.Size, Sprite.Size), (cell, sprite) => sprite.ShowIn(cell, game, () => Describe(sprite)));
        var filters = new HorizontalStackPanel { Spacing = Gap };
        foreach (var (name, kinds) in Filters)
            filters.Widgets.Add(ui.Button(name, () => cells.Show([.. sprites.Where(sprite => kinds.Contains(sprite.Kind))]), ButtonRole.Normal, (Wide - 2 * Gap) / 3));
        this.With(ui.Text(title, TextStyles.Subtitle), filters, cells, _description = ui.Panel(ui.Frames.Inset, 20).Sized(Wide, TextHigh).At(0, 0));
        cells.Show(sprites);
    }

    void Describe(Sprite sprite)
    {
        var text = _game.Ui.Text(sprite.Kind switch
        {
            'N' => "An NFT fighter. There is only one of each.",
            'T' => "A ticket. It brings a fighter to whoever holds it.",
            _ => sprite.Name,
        }, TextStyles.Body).Middle();
        _description.Widgets.Clear();
        // An N sprite is described by text alone, the others with their picture beside it.
        _description.Widgets.Add(sprite.Kind == 'N' ? text : new HorizontalStackPanel { Spacing = 26 }.With(sprite.Show(_game, PictureSize), text));
    }
}
