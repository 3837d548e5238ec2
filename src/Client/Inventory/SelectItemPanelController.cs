using Dorvane.Client.Widgets;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Everything in the bag that fits one slot of a fighter, to be put there or sold.</summary>
/// <param name="changed">Something has been put on, or sold.</param>
public sealed class SelectItemPanelController(GameHost game, Fighter fighter, int slot, Action changed)
{
    const int Columns = 6, Rows = 3, Pitch = ItemThumbnail.Size + CellGrid.Gap;

    Panel _window = null!;
    CellGrid<Item, ItemThumbnail> _grid = null!;
    Item? _chosen;

    public void Open()
    {
        var ui = game.Ui;
        _grid = new(game, Columns * Pitch + Scroller.BarRoom, Rows * Pitch, () => new(game, OnSelectItem), (cell, item) =>
        {
            cell.SetItemData(item);
            cell.IsChosen = item == _chosen;
            cell.IsDimmed = fighter.WhyNotEquip(item, slot).Length > 0;
        }, empty: "Nothing in the bag fits here. Boxes and the forge have more.");
        ShowItems();
        var skill = fighter.GetSkillOfSlot(slot);
        var place = skill is null
            ? new HorizontalStackPanel { Spacing = 16 }.With(ui.IconImage($"socket/{fighter.GetSocketShape(slot)}", 60), ui.Text("Stones of this shape fit.", TextStyles.Body).Middle())
            : new HorizontalStackPanel { Spacing = 16 }.With(ui.IconImage("skill/" + skill.ID, 60), ui.Text($"For {skill.name}", TextStyles.Body).Middle());
        _window = ui.Window(skill is null ? "SPIRIT STONES" : "ARTIFACTS", Columns * Pitch + Scroller.BarRoom, place, _grid, ui.Button("CLOSE", Close, ButtonRole.Quiet, 320, 84).Centered());
        game.Screen.Open(_window);
    }

    /// <summary>What only lacks points is there too: it fits once something else is taken off.</summary>
    void ShowItems()
    {
        fighter = game.Session.getFighterById(fighter.fighter_id) ?? fighter;
        _grid.Show([.. (game.Session.items ?? []).Where(item => fighter.WhyNotEquip(item, slot) is "" or Fighter.TooFewSpiritPoints)]);
    }

    void OnSelectItem(Item item)
    {
        _chosen = item;
        _grid.Refresh();
        var reason = fighter.WhyNotEquip(item, slot);
        var window = new ItemWindow(game, item);
        if (reason.Length > 0) window.With(game.Ui.Text(reason, TextStyles.Warning));
        window.Ask("EQUIP", () => game.Backend.User.SaveEquipment(new Equipment(slot, fighter.fighter_id, item.rid ?? 0)), () => Done("UI_EQUIP"), ButtonRole.Primary, isPossible: reason.Length == 0);
        // Nobody loses what he wears to a slip of the hand.
        if (item.itemSelectedByFighterID == 0) window.AskToSell(game, item, () =>
        {
            Done("UI_SHOPBUYACCESS");
            game.Popups.ShowNotice("Sell item successfully!");
        });
        window.Open(ShowItems);
    }

    void Done(string sound)
    {
        game.Sound.PlaySFX(sound);
        Close();
        changed();
    }

    void Close() => game.Screen.Close(_window);
}
