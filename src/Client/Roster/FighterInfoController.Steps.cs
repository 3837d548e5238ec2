using Dorvane.Client.Inventory;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

public sealed partial class FighterInfoController
{
    const int StepHigh = 78, StepGap = 10, StepWide = (StageWide - 2 * FootEdge - StepGap) / 2, MostSteps = 4;

    /// <summary>Something that makes the fighter stronger.</summary>
    /// <param name="IsReady">Now. Otherwise the way leads to what is missing.</param>
    sealed record Step(string Icon, string Name, string Text, bool IsReady, Action Go);

    readonly Panel _steps = new Panel().Sized(2 * StepWide + StepGap, 2 * StepHigh + StepGap);

    string _shownSteps = "";

    void ShowSteps()
    {
        var steps = Steps().OrderByDescending(static step => step.IsReady).Take(MostSteps).ToList();
        // What stays the same keeps its buttons: somebody may be pressing one.
        var text = $"{_fighter.fighter_id} {string.Join('|', steps.Select(static step => $"{step.Icon} {step.Name} {step.Text} {step.IsReady}"))}";
        if (text == _shownSteps) return;
        _shownSteps = text;
        _steps.Widgets.Clear();
        // Of an odd number the first has a row of its own.
        var odd = steps.Count % 2;
        foreach (var (index, step) in steps.Index())
            _steps.Widgets.Add(Tile(step, index < odd ? 2 * StepWide + StepGap : StepWide)
                .At((index + odd) % 2 * (index < odd ? 0 : StepWide + StepGap), (index + odd) / 2 * (StepHigh + StepGap)));
    }

    Button Tile(Step step, int width)
    {
        var ui = Game.Ui;
        var content = new Panel().With(
            ui.IconImage(step.Icon, 54).Middle(),
            new VerticalStackPanel().At(68, 0).Middle().With(
                ui.Text(step.Name, TextStyles.SmallButton with { Size = 24 }), ui.Text(step.Text, TextStyles.Small with { Size = 22 })));
        if (step.IsReady) content.Widgets.Add(GrowthSign.Make(ui).FromRight().Middle());
        var tile = ui.Tile(content, step.Go, width, StepHigh);
        (tile.Padding, tile.Id) = (new Thickness(12, 6), step.Name);
        return tile;
    }

    /// <summary>All that can be done for this fighter, whatever page is open, each with the way there.</summary>
    IEnumerable<Step> Steps()
    {
        if (_fighter.skill_point > 0)
            yield return new("stat/SKILLPOINT", "TRAIN A SKILL", _fighter.skill_point == 1 ? "1 skill point waits" : $"{_fighter.skill_point} skill points wait", true, () =>
            {
                OpenPage(Status);
                _status.CallForPoint();
            });
        if (_fighter.level < Fighter.HighestLevel && Game.Session.levelCosts.GetValueOrDefault(_fighter.level) is { } cost)
        {
            var lack = LevelPrice.Of(Game, _fighter, cost).FirstOrDefault(static part => !part.IsMet);
            yield return new("exp", $"REACH LEVEL {_fighter.level + 1}", lack is null ? "All it takes is there" : $"{lack.Needed - lack.Owned:N0} {lack.Name} missing", lack is null, () =>
            {
                OpenPage(CoreTree);
                // What helps everybody is proposed.
                _tree.Choose(1);
            });
        }
        if (Outfit.Next(Game, _fighter) is { } slot && Outfit.Better(Game, _fighter, slot).First() is var better)
            yield return new($"item/{better.item_id}", Outfit.WornIn(Game, _fighter, slot) is null ? "WEAR MORE" : "WEAR SOMETHING RARER", better.item_name, true, () =>
            {
                OpenPage(Equipment);
                _equipment.Open(slot, better);
            });
        if (_fighter.equipments?.Exists(static worn => worn.slot_id == Fighter.CombatItemSlot) != true
            && Game.Session.items?.Find(static item => item.IsCombatItem && item.amount > 0 && item.itemSelectedByFighterID == 0) is { } supply)
            yield return new($"item/{supply.item_id}", "TAKE INTO BATTLE", supply.item_name, true, () => OfferSupply(supply));
        var free = Enumerable.Range(0, Outfit.Slots).Count(place => Outfit.WornIn(Game, _fighter, place) is null);
        yield return new("ui/craft", "MAKE SOMETHING TO WEAR", free > 0 ? $"{free} of {Outfit.Slots} slots are free" : "Rarer than what is worn", false, () => Game.SceneChanger.LoadScene("Crafting"));
    }

    void OpenPage(int page)
    {
        Game.Sound.PlaySFX("UI_SELECT");
        _tabs.Selected = page;
        ShowPage();
    }

    void OfferSupply(Item item) => new ItemWindow(Game, item)
        .Ask("EQUIP", () => Game.Backend.User.SaveEquipment(new Equipment(Fighter.CombatItemSlot, _fighter.fighter_id, item.rid ?? 0)), () =>
        {
            Game.Sound.PlaySFX("UI_EQUIP");
            _growth.CelebrateOutfit(item, []);
        }, ButtonRole.Primary).Open(Refresh);
}
