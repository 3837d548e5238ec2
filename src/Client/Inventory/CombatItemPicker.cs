/*
 * Opens a window with the player's fighters in a grid, where a click gives the item to a fighter
 * or takes it back. Open builds the grid, fills it through ShowFighters and hands the window to
 * the screen. Each cell calls Switch, which sends the change to the backend and then fills the
 * grid again, so several fighters can be served before the window is closed.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Lets the player choose the fighters who take an item into the next battles. Clicking a fighter that has it takes it back.</summary>
/// <param name="closed">Called when the window closes.</param>
sealed class CombatItemPicker(GameHost game, Item item, Action closed)
{
    const int LeastColumns = 4, MostColumns = 5;

    CellGrid<Fighter, FighterThumbnail> _grid = null!;

    public void Open()
    {
        var ui = game.Ui;
        var count = game.Session.fighters?.Count ?? 0;
        // Three fighters get four columns and one row, seven get five columns and two rows. From
        // eleven on, the grid has to scroll.
        var (columns, rows) = (Math.Clamp(count, LeastColumns, MostColumns), count > MostColumns ? 2 : 1);
        var width = columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom;
        _grid = new(game, width, rows * (FighterThumbnail.High + CellGrid.Gap), () => new(game, Switch), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.Packed = fighter.combatItem;
        });
        // Without a scroll bar, its room is shared by both sides.
        if (count <= rows * columns) _grid.Left = (Scroller.BarRoom + CellGrid.Gap) / 2;
        ShowFighters();
        var text = $"Who takes {FighterWords.The(item.item_name)} into battle?\n<color=quiet>It takes the place of what they carry now.";
        game.Screen.Open(ui.Window("GIVE TO A FIGHTER", width, ui.Text(text, TextStyles.Body), _grid,
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 320, 84).Centered()), onClosed: closed);
    }

    void ShowFighters()
    {
        var team = game.Backend.Teams.GetMembers();
        _grid.Show([.. (game.Session.fighters ?? []).OrderByDescending(team.Contains).ThenByDescending(static fighter => fighter.level)]);
    }

    void Switch(Fighter fighter) => game.Popups.Ask(
        () => Supplies.Carries(fighter, item) ? game.Backend.User.RemoveEquipment(fighter.fighter_id, Fighter.CombatItemSlot)
            : game.Backend.User.SaveEquipment(new Equipment(Fighter.CombatItemSlot, fighter.fighter_id, item.rid ?? 0)), () =>
        {
            game.Sound.PlaySFX("UI_EQUIP");
            // A cell takes its Packed mark from combatItem when it is filled, so the list must be
            // shown again for the change to appear.
            ShowFighters();
        });
}
