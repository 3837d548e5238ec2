/*
 * Lays out the bag's screen: tabs and sort order on top, the grid of items on the left and the
 * chosen item on the right. Build creates the widgets once and must run before LoadItems, which
 * fills them. Changing the page or the order only stores the choice and calls LoadItems again. The
 * detail panel holds either the hint from ShowHint or the window of the chosen item.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Inventory;

public sealed partial class InventoryController
{
    const int Columns = 5, Rows = 5, Pitch = ItemThumbnail.Size + CellGrid.Gap, Edge = 22, Top = 224;
    /// <summary>
    /// The details begin after the left margin of 28, the grid with its panel's edge on both sides,
    /// and a gap of 20. They take what is left up to the right margin of 28.
    /// </summary>
    const int Wide = Columns * Pitch + Scroller.BarRoom, DetailLeft = 28 + Wide + 2 * Edge + 20, DetailWide = Canvas.Width - 28 - DetailLeft,
        DetailEdge = 30, DetailInner = DetailWide - 2 * DetailEdge;

    TextView _count = null!;
    Tabs _tabs = null!;
    UserStatusBar _balances = null!;
    CellGrid<Stack?, ItemThumbnail> _grid = null!;

    /// <summary>The chosen item with its actions.</summary>
    Panel _detail = null!;

    /// <summary>Holds the button that sells everything that no fighter needs.</summary>
    readonly Panel _spareSale = new();

    void Build()
    {
        var ui = Game.Ui;
        _count = ui.Text("", TextStyles.Body);
        _grid = new(Game, Wide, Rows * Pitch, () => new(Game, OnSelectItem), (cell, stack) =>
        {
            // A null stack is a free place in the bag and gives an empty cell.
            var item = stack?.Item;
            cell.SetItemData(item);
            cell.Copies = stack?.Count ?? 1;
            // The tooltip would cover the cell below, and a click shows the name anyway.
            cell.Tooltip = null;
            cell.IsChosen = item is not null && item.rid == _chosen;
            if (item is null) return;
            // A box says OPEN even if it is new. The mark for better gear is left to items without
            // such a label, so a new item that would also be better says only NEW.
            cell.Call = item.IsBox ? "OPEN" : _new.IsNew(item) ? "NEW" : "";
            cell.IsBetter = !item.IsBox && !_new.IsNew(item) && !item.IsWorn && _better.Contains(item.item_id);
        });
        _detail = ui.Panel(padding: DetailEdge).At(DetailLeft, Top).Sized(DetailWide, Rows * Pitch + 2 * Edge);
        _detail.ClipToBounds = true;
        Root.With(
            ui.Heading(GoBack, ui.Text("Bag", TextStyles.Title), _count),
            _balances = new UserStatusBar(Game),
            _tabs = new Tabs(Game, [.. Pages.Select(static page => new Tab(page.Name, page.Icon))], ShowPage, _page).At(28, 124),
            ui.DropDown([.. Orders.Select(static order => order.Name)], Order, OnFilterSelect, 280)
                .At(0, 132).FromRight(28),
            ui.Panel(ui.Frames.Panel, Edge).At(28, Top).With(_grid), _detail, _spareSale.At(DetailLeft, 124));
    }

    /// <param name="spares">The items that no fighter needs.</param>
    void OfferSpareSale(List<Item> spares)
    {
        // The old button goes first, so there is never more than one, and it sells just the items
        // of the latest search.
        _spareSale.Widgets.Clear();
        var ui = Game.Ui;
        // The list of orders shares the right edge of the details and is 280 wide, so taking off
        // 300 leaves a gap of 20 between them.
        var sell = ui.Button(new HorizontalStackPanel { Spacing = 16 }.Centered().Middle().With(ui.IconImage("ui/chest", 48).Middle(),
            ui.Text($"SELL WHAT NOBODY NEEDS\n<size=22>{spares.Count:N0} things for {SpareSale.PriceOf(spares):N0} QEL", TextStyles.SmallButton).Middle()),
            () => new SpareSale(Game, spares, SoldSpares).Open()).Sized(DetailWide - 300, 84);
        sell.Id = "Clear the bag";
        _spareSale.Widgets.Add(sell);
    }

    /// <summary>Shown while no item is chosen.</summary>
    void ShowHint(string text)
    {
        // Enter may have opened boxes until now.
        Game.Screen.NextStep = null;
        _detail.Widgets.Clear();
        _detail.Widgets.Add(Game.Ui.Text(text, TextStyles.Subtitle, TextAlign.Center, DetailInner));
    }

    void ShowPage(int page)
    {
        // This must come before _page changes, because it marks the items of the page that is
        // being left as seen.
        LookAway();
        (_page, _chosen, Game.SceneChanger.Page) = (page, null, page);
        _grid.Offset = 0;
        Game.Sound.PlaySFX("UI_SELECT");
        LoadItems();
    }

    void OnFilterSelect(int order)
    {
        // LoadItems reads the order back from the settings, so it has to be stored first. The
        // chosen item stays chosen and is scrolled to in its new place.
        Game.Settings.SetInt(SavedKeys.OrderBy, order);
        LoadItems();
    }
}
