/*
 * Piles the spare items into a grid and sells whatever the player hasn't clicked to keep. The ids
 * in _kept hold the choice: the look of the cells, the price on the button and the list to sell
 * all follow from them. Open must run first, because it creates the controls that clicks and the
 * sale rely on. A click changes the set, then redraws the grid and recounts; a completed sale
 * closes the window and reports to the caller.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Shows all items that no fighter needs, and sells them together. Clicking an item keeps it.</summary>
/// <param name="spares">What <see cref="Spares"/> has found.</param>
/// <param name="sold">Called after the sale, with the number of items, their price, and the place of the button.</param>
sealed class SpareSale(GameHost game, IReadOnlyList<Item> spares, Action<int, int, Rectangle> sold)
{
    const int Columns = 9, MostRows = 4, Pitch = ItemThumbnail.Size + CellGrid.Gap, Width = Columns * Pitch + Scroller.BarRoom;

    /// <summary>
    /// Holds item ids, so one click keeps all copies with that id.
    /// </summary>
    readonly HashSet<int> _kept = [];
    CellGrid<Stack, ItemThumbnail> _grid = null!;
    Button _sell = null!;
    TextView _price = null!;

    /// <summary>
    /// Filtered anew on each read, so a caller that needs one consistent list must hold on to the
    /// result.
    /// </summary>
    List<Item> Going => [.. spares.Where(item => !_kept.Contains(item.item_id))];

    public void Open()
    {
        var ui = game.Ui;
        // The rarest items come first, so that the player doesn't overlook them.
        var stacks = Stack.Pile(spares, static _ => false).OrderByDescending(stack => stack.Item.GetRarity(game.Content)).ToList();
        // Rounds up: 10 stacks give (10 + 8) / 9 = 2 rows, while 40 would give 5 and are held to
        // 4.
        var rows = Math.Min(MostRows, (stacks.Count + Columns - 1) / Columns);
        _grid = new(game, Width, rows * Pitch, () => new(game, Switch), (cell, stack) =>
        {
            cell.SetItemData(stack.Item);
            var isKept = _kept.Contains(stack.Item.item_id);
            (cell.Copies, cell.IsDimmed, cell.Call) = (stack.Count, isKept, isKept ? "KEPT" : "");
            cell.Tooltip = $"{stack.Item.item_name}: {ItemWindow.TellEffect(game, stack.Item)}";
        });
        _price = ui.Text("", TextStyles.Button, TextAlign.Center);
        _sell = ui.Button(_price, Sell, ButtonRole.Danger).Sized(620, 92);
        _sell.Id = "Sell spares";
        _grid.Show(stacks);
        Count();
        game.Screen.Open(ui.Window("NOBODY NEEDS THESE", Width,
            ui.Text("Your bag has something better for everybody, or another copy. What is worn stays, and so do all legends.\n<color=quiet>Click a thing to keep it too.", TextStyles.Body, TextAlign.Center, Width),
            _grid, new HorizontalStackPanel { Spacing = 24 }.Centered().With(_sell, ui.Button("NOT NOW", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 92))));
    }

    void Switch(Item item)
    {
        // Remove returns false if the id wasn't kept, and only then is it added.
        if (!_kept.Remove(item.item_id)) _kept.Add(item.item_id);
        game.Sound.PlaySFX("UI_SELECT");
        _grid.Refresh();
        Count();
    }

    void Count()
    {
        var going = Going;
        (_price.Text, _sell.Enabled) = ($"SELL {going.Count:N0} FOR <color=gold>{PriceOf(going):N0} QEL", going.Count > 0);
    }

    /// <summary>
    /// An item without a price counts as 0.
    /// </summary>
    public static int PriceOf(IEnumerable<Item> items) => items.Sum(static item => item.resell_price ?? 0);

    void Sell()
    {
        // Both are taken before the window closes, so that the report matches the list sent for
        // sale and the button's place is read while it is still shown.
        var (going, place) = (Going, _sell.Place());
        game.Popups.Ask(() => game.Backend.User.SellItems(going), () =>
        {
            game.Screen.CloseTop();
            sold(going.Count, PriceOf(going), place);
        }, () => game.Screen.CloseTop());
    }
}
