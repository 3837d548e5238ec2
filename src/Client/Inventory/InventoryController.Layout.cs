using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Inventory;

public sealed partial class InventoryController
{
    const int Columns = 8, Rows = 5, Pitch = ItemThumbnail.Size + CellGrid.Gap, Edge = 22, Top = 224;
    const int Wide = Columns * Pitch + Scroller.BarRoom, KeeperHeight = 660;

    TextView _count = null!;
    Tabs _tabs = null!;
    UserStatusBar _balances = null!;
    CellGrid<Item?, ItemThumbnail> _grid = null!;

    void Build()
    {
        var ui = Game.Ui;
        _count = ui.Text("", TextStyles.Subtitle);
        _grid = new(Game, Wide, Rows * Pitch, () => new(Game, OnSelectItem), (cell, item) =>
        {
            cell.SetItemData(item);
            if (item is not null) cell.Call = item.IsBox ? "OPEN" : _new.IsNew(item) ? "NEW" : "";
        });
        if (Keeper is { } keeper) Root.Widgets.Add(new FighterView(Game, keeper, KeeperHeight) { IsMirrored = true, IsLarge = true }.At(Canvas.Width - KeeperHeight + 50, Canvas.Height - KeeperHeight - 24));
        Root.With(
            ui.Heading(GoBack, ui.Text("Bag", TextStyles.Title)),
            _balances = new UserStatusBar(Game),
            _tabs = new Tabs(Game, [.. Pages.Select(static page => new Tab(page.Name, page.Icon))], ShowPage, _page).At(28, 124),
            ui.DropDown([.. Orders.Select(static order => order.Name)], Game.Settings.GetInt(SavedKeys.BagOrder), OnFilterSelect, 280).At(28 + Wide + 2 * Edge - 280, 132),
            ui.Panel(ui.Frames.Panel, Edge).At(28, Top).With(_grid),
            _count.At(Wide + 2 * Edge + 60, Top + 10));
    }

    void ShowPage(int page)
    {
        LookAway();
        _page = page;
        _grid.Offset = 0;
        Game.Sound.PlaySFX("UI_SELECT");
        LoadItems();
    }

    void OnFilterSelect(int order)
    {
        Game.Settings.SetInt(SavedKeys.BagOrder, order);
        LoadItems();
    }
}
