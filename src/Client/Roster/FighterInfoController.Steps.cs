using Dorvane.Client.Fighters;
using Dorvane.Client.Market;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

public sealed partial class FighterInfoController
{
    const int StepHigh = 78, StepGap = 10, StepsWide = StageWide - 2 * FootEdge, StepWide = (StepsWide - StepGap) / 2, MostSteps = 3;

    readonly Panel _steps = new Panel().Sized(StepsWide, 2 * StepHigh + StepGap);

    List<(GrowthStep Step, bool IsDone)> _shownSteps = [];

    /// <summary>"500 QEL". Empty if the market doesn't tell it.</summary>
    string _scoutPrice = "";

    Task AskScoutPrice() => !MarketController.IsOpen(Game) ? Task.CompletedTask : UseCase.Init(Left).withAction(Game.Backend.Shop.GetAllProduct)
        .withSuccessAction(market => _scoutPrice = market.products.Find(static product => product.product_id == Product.EquipmentScout)?.price ?? "").excute();

    /// <summary>What makes this fighter stronger, whatever page is open, each with the way there. The best has a row of its own.</summary>
    void ShowSteps()
    {
        List<GrowthStep> all = [.. GrowthStep.Of(Game, _fighter)];
        // Whoever has the best gear already would get nothing better from the forge or a scout.
        if (all.Exists(static step => step.Kind == GrowthKind.Proof)) all.RemoveAll(static step => step.Kind is GrowthKind.Craft or GrowthKind.Scout);
        var team = Game.Backend.Teams.GetMembers();
        // Whoever is about to make room isn't dressed any more: first comes the team.
        if (team.Contains(_fighter) && !Game.Advice.Staying(team).Contains(_fighter) && Game.Advice.Next(team) is { } next)
            all = [GrowthStep.Of(next, team), .. all.Where(static step => step.Kind is not (GrowthKind.Outfit or GrowthKind.Supply))];
        var steps = Arrange(all);
        // What stays the same keeps its buttons: somebody may be pressing one.
        if (steps.SequenceEqual(_shownSteps)) return;
        _shownSteps = steps;
        _steps.Widgets.Clear();
        foreach (var (index, (step, isDone)) in steps.Index())
        {
            var isWide = index == 0 || steps.Count < MostSteps;
            Widget tile = isDone ? Done(step, isWide) : Tile(step, isWide);
            _steps.Widgets.Add(tile.At(isWide ? 0 : (index - 1) * (StepWide + StepGap), Math.Min(index, 1) * (StepHigh + StepGap)));
        }
    }

    /// <summary>Once a step is done, the others stay where they are: the next click must not land on another one, or even in the forge or the market.</summary>
    List<(GrowthStep Step, bool IsDone)> Arrange(List<GrowthStep> steps)
    {
        if (!_shownSteps.Exists(shown => IsDoneHere(shown.Step) && Now(shown.Step) is null)) return [.. steps.Take(MostSteps).Select(static step => (step, false))];
        List<(GrowthStep Step, bool IsDone)> places = _shownSteps.ConvertAll(shown => Now(shown.Step) is { } now ? (now, false) : (shown.Step, true));
        foreach (var step in steps.Where(step => step.Kind is not (GrowthKind.Craft or GrowthKind.Scout or GrowthKind.Proof) && !places.Contains((step, false))))
            if (places.FindIndex(static place => place.IsDone) is >= 0 and var free) places[free] = (step, false);
        // What has only become pointless is not ticked off.
        places.RemoveAll(static place => place.IsDone && !IsDoneHere(place.Step));
        return places;

        GrowthStep? Now(GrowthStep shown) => steps.Find(step => step.Kind == shown.Kind);
    }

    /// <summary>Whether this page is where the step is taken. All others lead away, to the forge or into a fight.</summary>
    static bool IsDoneHere(GrowthStep step) => step.Kind is GrowthKind.Skill or GrowthKind.Level or GrowthKind.Outfit or GrowthKind.Supply;

    /// <summary>A step that has just been done, ticked off.</summary>
    Panel Done(GrowthStep step, bool isWide) => new Panel().Sized(isWide ? StepsWide : StepWide, StepHigh).With(new HorizontalStackPanel { Spacing = 12 }.Centered().Middle()
        .With(Game.Ui.IconImage("ui/check", 40).Middle(), Game.Ui.Text(step.Name, TextStyles.Small).Middle()));

    string TellBriefly(GrowthStep step) => step switch
    {
        { What.Length: > 0 } => step.What,
        // The texts about a level and about a supply are too long for a narrow tile.
        { Kind: GrowthKind.Level } => LevelPrice.Tell(Game, _fighter, "  "),
        { Kind: GrowthKind.Supply } => step.Gain.Split(["  ", " to ", " and "], 2, default)[0],
        _ => step.Gain,
    };

    Button Tile(GrowthStep step, bool isWide)
    {
        var ui = Game.Ui;
        var text = isWide ? step.Describe() : TellBriefly(step);
        const int textLeft = 68, edge = 12;
        var name = ui.Text(step.Kind == GrowthKind.Scout && _scoutPrice.Length > 0 ? $"{step.Name} <color=gold>{_scoutPrice}" : step.Name, TextStyles.SmallButton with { Size = 24 });
        var words = ui.Text(text, TextStyles.Small with { Size = 24, Glyphs = ui.BuffGlyphs });
        if (words.Measure(Canvas.Bounds.Size).X > (isWide ? StepsWide : StepWide) - textLeft - 2 * edge - (step.IsReady ? GrowthSign.Size : 0))
        {
            // In a narrow tile, the name of the step has to do.
            words.Visible = isWide;
            words.Text = step.Short.Length > 0 ? step.Short.Replace("\n", "   ") : step.What.Length > 0 ? step.What : step.Gain;
        }
        var content = new Panel().With(ui.IconImage(step.Icon, 54).Middle(), new VerticalStackPanel().At(textLeft, 0).Middle().With(name, words));
        if (step.IsReady) content.Widgets.Add(GrowthSign.Make(ui).FromRight().Middle());
        var tile = ui.Tile(content, () => Take(step), isWide ? StepsWide : StepWide, StepHigh);
        (tile.Padding, tile.Id) = (new Thickness(edge, 6), step.Name);
        return tile;
    }

    void Take(GrowthStep step)
    {
        switch (step.Kind)
        {
            case GrowthKind.Skill:
                OpenPage(Status);
                var ready = ReadyFighter.Of(Game, _fighter);
                if (SkillTraining.Of(Game, _fighter, ready) is [var best, ..]) OpenSkill(ready, best.Skill);
                break;
            // The gym trains a skill together with the level.
            case GrowthKind.Level when CatchUp.ToSkill(Game, _fighter) is not null:
                SelectedFighter.GoBetween(Game, step.Prepare(Game));
                break;
            case GrowthKind.Level:
                OpenPage(CoreTree);
                _tree.Choose(LevelGains.ProposeCore(Game, _fighter));
                break;
            // Whoever has clicked a fighter twice has this button under the hand: only the window changes anything.
            case GrowthKind.Outfit or GrowthKind.Supply:
                Offer(step.Item!);
                break;
            default:
                Game.SceneChanger.LoadScene(step.Prepare(Game));
                break;
        }
    }

    void OpenPage(int page)
    {
        Game.Sound.PlaySFX("UI_SELECT");
        _tabs.Selected = page;
        ShowPage();
    }

    /// <summary>Opens the window that puts a thing on.</summary>
    void Offer(Item item)
    {
        if (!item.IsCombatItem)
        {
            OpenPage(Equipment);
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
