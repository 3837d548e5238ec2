/*
 * Lists the session's items in a grid and lays a details panel over it when one is clicked. The
 * constructor builds the grid and calls RenderItem once, so items gained later don't appear by
 * themselves. OnSelectItem adds a SelectItemDetailPopup as a child, and its close button removes
 * just that child, which uncovers the grid again.
 */
using System.Diagnostics;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>All items of the player, including used-up ones. A click shows details.</summary>
sealed class SelectItemPopup : Panel
{
    const int Edge = 18;

    readonly GameHost _game;
    readonly CellGrid<Item, ItemThumbnail> _grid;

    public SelectItemPopup(GameHost game, int width, int height)
    {
        (_game, Background, Padding) = (game, game.Ui.Frames.Panel, new(Edge));
        this.Sized(width, height);
        // The 40 is the strip for the title, by which the grid is also moved down: a height of 440
        // leaves 440 - 36 - 40 = 364.
        _grid = new(game, width - 2 * Edge, height - 2 * Edge - 40, () => new(game, OnSelectItem),
            static (cell, item) => cell.SetItemData(item), empty: "You own nothing yet.");
        this.With(game.Ui.Text("SelectItemPopup", TextStyles.SmallButton), _grid.At(0, 40));
        RenderItem();
    }

    void RenderItem()
    {
        Trace.TraceInformation($"gameSession.items {_game.Session}");
        _grid.Show(_game.Session.items ?? []);
    }

    /// <summary>Opens the details on top of the list, so that they close together with it.</summary>
    void OnSelectItem(Item item) => Widgets.Add(new SelectItemDetailPopup(_game.Ui, item, Width!.Value - 2 * Edge, Height!.Value - 2 * Edge));
}

/// <summary>The details of an item.</summary>
sealed class SelectItemDetailPopup : Panel
{
    /// <summary>
    /// Takes the size from the caller, which has already subtracted its own padding. At a width of
    /// 564 the description wraps at 564 - 170 - 3 * 24 = 322.
    /// </summary>
    public SelectItemDetailPopup(Ui ui, Item item, int width, int height)
    {
        const int picture = 170, edge = 24;
        (Background, Padding) = (ui.Frames.Window, new(edge));
        this.Sized(width, height).With(
            ui.IconImage($"item/{item.item_id}", picture).Middle(),
            new VerticalStackPanel { Spacing = 12 }.At(picture + edge, 0).Middle().With(
                ui.Text(item.item_name, TextStyles.Subtitle), ui.Text($"Amount {item.amount}", TextStyles.Body),
                ui.Text(item.description, TextStyles.Small, wraps: width - picture - 3 * edge)),
            ui.IconButton("ui/close", "Close details", RemoveFromParent, width: 56).At(0, 0).FromRight());
    }
}
