using Dorvane.Client.Guidance;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

public sealed partial class FighterInfoController
{
    const int StepHigh = 78, StepGap = 10, StepsWide = StageWide - 2 * FootEdge;

    readonly Panel _steps = new Panel().Sized(StepsWide, 2 * StepHigh + StepGap);

    /// <summary>Shows what this fighter can learn now, and below it what it can put on. Each tile keeps its place, so that a quick second click doesn't hit the other.</summary>
    void ShowSteps()
    {
        var (training, gear) = (TrainStep.Of(Game, _fighter), GearStep.Of(Game, [_fighter]));
        var lack = LevelPrice.TellLack(LevelPrice.Of(Game, _fighter));
        _steps.Widgets.Clear();
        _steps.With(
            training is null ? Remark(lack.Length > 0 ? $"{lack} missing for level {_fighter.level + 1}" : "Fully trained")
                : Tile(training, () => training.Take(Game, scene => SelectedFighter.GoBetween(Game, scene), Refresh), isNext: true),
            // A double click on a fighter in the roster hits this tile, too. So it only opens a window.
            (gear is null ? Remark("Wears the best you have") : Tile(gear, () => Offer(gear.Shares[0].Things[0].Item), isNext: training is null)).At(0, StepHigh + StepGap));
    }

    Widget Remark(string text) => new Panel().Sized(StepsWide, StepHigh).With(Game.Ui.Text(text, TextStyles.Small).Centered().Middle());

    /// <param name="isNext">Whether it has the colour of the next step, on which coloured words would be unreadable.</param>
    Button Tile(GrowthStep step, Action take, bool isNext)
    {
        const int textLeft = 68, edge = 12, room = StepsWide - textLeft - 2 * edge - 56;
        var (ui, style) = (Game.Ui, (isNext ? TextStyles.SmallButton : TextStyles.Small) with { Size = 24, Glyphs = Game.Ui.BuffGlyphs });
        // A text that is too long for one line begins beside the name.
        var between = new TextLayout(step.About, style).Size.X > room ? "  " : "\n";
        var about = isNext ? $"<color=white>{TextMarkup.Strip(step.About)}" : step.About;
        var words = ui.Text($"<color=white><b>{step.Name}</b></color>{between}{about}", style, wraps: room).At(textLeft, isNext ? 3 : 0).Middle();
        var tile = ui.Tile(new Panel { ClipToBounds = true }.With(ui.IconImage(step.Icon, 54).Middle(), words, GrowthSign.Make(ui).FromRight().Middle()), take, StepsWide, StepHigh);
        if (isNext) ui.Paint(tile, ButtonRole.Primary);
        (tile.Padding, tile.Id) = (new Thickness(edge, 6), step.Name);
        return tile;
    }

    /// <summary>Opens the window that puts an item on.</summary>
    void Offer(Item item)
    {
        if (!item.IsCombatItem)
        {
            Game.Sound.PlaySFX("UI_SELECT");
            _tabs.Selected = Equipment;
            ShowPage();
            _equipment.Offer(item);
            return;
        }
        new ItemWindow(Game, item)
            .Ask("EQUIP", () => Game.Backend.User.SaveEquipment(new Equipment(Fighter.CombatItemSlot, _fighter.fighter_id, item.rid ?? 0)), () =>
            {
                Game.Sound.PlaySFX("UI_EQUIP");
                _growth.CelebrateOutfit(item.item_name, [ItemWindow.TellEffect(Game, item)], isFelt: false);
            }, ButtonRole.Primary).Open(Refresh);
    }
}
