using Dorvane.Client.Fighters;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Lets the player choose the fighter who takes an item into the next battles.</summary>
/// <param name="closed">Called when the window closes. A fighter may have the item then.</param>
sealed class CombatItemPicker(GameHost game, Item item, Action closed)
{
    const int LeastColumns = 4, MostColumns = 5;

    Panel _window = null!;

    public void Open()
    {
        var ui = game.Ui;
        // The team comes first, and in it whoever has nothing to use yet.
        var team = game.Backend.Teams.GetMembers();
        var fighters = (game.Session.fighters ?? []).OrderByDescending(team.Contains).ThenBy(Carries).ThenByDescending(static fighter => fighter.level).ToList();
        var (columns, rows) = (Math.Clamp(fighters.Count, LeastColumns, MostColumns), fighters.Count > MostColumns ? 2 : 1);
        var width = columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom;
        var grid = new CellGrid<Fighter, FighterThumbnail>(game, width, rows * (FighterThumbnail.High + CellGrid.Gap), () => new(game, Give), static (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsTicked = Carries(fighter);
        });
        grid.Show(fighters);
        // Without a scroll bar, its room is shared by both sides.
        if (fighters.Count <= rows * columns) grid.Left = (Scroller.BarRoom + CellGrid.Gap) / 2;
        var text = $"Who takes {FighterWords.The(item.item_name)} into battle?";
        if (fighters.Exists(Carries)) text += "\n<color=quiet>Who has a tick already carries something, and puts it back into your bag.";
        _window = ui.Window("GIVE TO A FIGHTER", width, ui.Text(text, TextStyles.Body), grid, ui.Button("CLOSE", Close, ButtonRole.Quiet, 320, 84).Centered());
        game.Screen.Open(_window, onClosed: closed);
    }

    static bool Carries(Fighter fighter) => fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) == true;

    void Give(Fighter fighter) => game.Popups.Ask(() => game.Backend.User.SaveEquipment(new Equipment(Fighter.CombatItemSlot, fighter.fighter_id, item.rid ?? 0)), () =>
    {
        game.Sound.PlaySFX("UI_EQUIP");
        Close();
    });

    void Close() => game.Screen.Close(_window);
}
