/*
 * Lays out the recruiting scene: the roster on the left, the two masters in the middle, and the
 * odds, price and button on the right. Build creates the lasting widgets once, and Show then fills
 * them from _masters and _slot. Show therefore needs Build first, and has to run again whenever
 * either of them changes. Clicks on cards, figures and plates change that state and come back to
 * Show.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Recruit;

public sealed partial class RecruitController
{
    /// <summary>
    /// The grid can be at most 922 - 90 = 832 high, so that with its frame it ends level with the
    /// odds panel. Rows inside that panel are 700 - 2 * 32 = 636 wide.
    /// </summary>
    const int Top = 130, High = 922, ListWide = 556, ListFrame = 90, Columns = 3, OddsWide = 700, OddsPadding = 32, OddsInside = OddsWide - 2 * OddsPadding;
    /// <summary>
    /// StageMiddle is the centre of the gap between the list, which ends at 28 + 556 = 584, and the
    /// odds panel, which keeps 28 from the right edge.
    /// </summary>
    const int MasterHeight = 520, MasterStep = 304, MasterFloor = 880, StageMiddle = 28 + ListWide + (Canvas.Width - 56 - ListWide - OddsWide) / 2;

    /// <summary>Silhouettes for masters who haven't been chosen yet.</summary>
    static readonly FigureLook[] Unknown = [FigureLooks.ForFighter((int)Fighter.Class.Duelist, 90), FigureLooks.ForFighter((int)Fighter.Class.Bodyguard, 91)];

    readonly Panel _stage = new(), _odds = new();
    CellGrid<Fighter, FighterThumbnail> _cards = null!;
    UserStatusBar _balances = null!;

    void Build()
    {
        var ui = Game.Ui;
        // A small roster leaves more of the background visible.
        var rows = (_masters.Candidates.Count + Columns - 1) / Columns;
        // Seven candidates need (7 + 2) / 3 = 3 rows. The lower limit keeps the height of one card
        // for an empty roster, where the message needs room.
        var listHigh = Math.Clamp(rows * (FighterThumbnail.High + CellGrid.Gap), FighterThumbnail.High, High - ListFrame);
        _cards = new(Game, ListWide - 36, listHigh, MakeCard, (cell, fighter) =>
        {
            cell.SetData(fighter);
            // SlotOf gives 0 or 1 for a master and -1 for everyone else.
            cell.UpdateSelectFighter(_masters.SlotOf(fighter));
            cell.IsMercenary = _masters.HasChoice && Masters.IsMercenary(fighter);
            // Fighters who can't coach are only dimmed. They still take clicks, and
            // OnSelectFighter then tells the player why they are refused.
            cell.Opacity = fighter.CanCoach() ? 1 : .45f;
        }, empty: "You have no fighters yet.");
        var list = new VerticalStackPanel { Spacing = 14 }.With(
            new Panel { Width = ListWide - 36 }.With(ui.Text("CHOOSE TWO MASTERS", TextStyles.SmallButton), Legend().FromRight()), _cards);
        _odds.Background = ui.Frames.Panel;
        _odds.Padding = new Thickness(OddsPadding);
        Root.With(
            ui.Heading(GoBack, ui.Text("Recruit", TextStyles.Title), ui.Text($"Two masters train a new fighter.   <color=gold>{Following.Tell(Game)}", TextStyles.Small)),
            _balances = new(Game),
            _stage,
            ui.Panel(padding: 18).At(28, Top).Sized(ListWide, listHigh + ListFrame).With(list),
            _odds.At(0, Top).FromRight(28).Sized(OddsWide, High));
    }

    /// <summary>Explains the sign on mercenaries.</summary>
    Widget Legend() => !_masters.HasChoice ? new Panel() : new HorizontalStackPanel { Spacing = 8 }
        .With(Game.Ui.IconImage("currency/1", 30).Middle(), Game.Ui.Text($"with a mercenary: {Coaching.PriceInQel:N0} QEL", TextStyles.Small).Middle());

    FighterThumbnail MakeCard()
    {
        var card = new FighterThumbnail(Game, OnSelectFighter);
        // The fighter is read from the card when the detail opens, not when the card is made,
        // because the grid sets it later through SetData.
        return Game.Ui.Held(card, () => FighterDetail.Of(Game, card.Fighter, []).Open());
    }

    void Show()
    {
        _cards.Show(_masters.Candidates);
        _stage.Widgets.Clear();
        for (var slot = 0; slot < _masters.Count; slot++) ShowMaster(slot);
        ShowOdds();
    }

    void ShowMaster(int slot)
    {
        var ui = Game.Ui;
        // Slot 0 gives -1 and slot 1 gives 1, so the masters stand 152 to the left and right of
        // StageMiddle.
        var middle = StageMiddle + (slot * 2 - 1) * MasterStep / 2;
        var master = _masters[slot];
        // An empty place shows a silhouette that takes no clicks itself; the plate below it does.
        // Prepare asks for the same looks with the same Secret finish, so change both together.
        if (master is null)
            _stage.Widgets.Add(new FighterView(Game, Unknown[slot], MasterHeight)
            {
                Finish = FigureFinish.Secret,
                IsMirrored = slot == 1,
                Width = MasterStep,
                Opacity = slot == _slot ? 1 : .5f,
            }.At(middle - MasterStep / 2, MasterFloor - MasterHeight));
        // The masters face each other.
        else _stage.Widgets.Add(ui.Spot(new FighterView(Game, master, MasterHeight) { IsMirrored = slot == 1, Width = MasterStep }, () => ClickMaster(slot))
            .At(middle - MasterStep / 2, MasterFloor - MasterHeight));
        var plate = ui.Tile(ui.Text(Describe(slot), TextStyles.SmallButton with { Outline = 0 }, TextAlign.Center).Centered().Middle(),
            () => ClickMaster(slot), MasterStep - 24, 116);
        // Slots count from 0, but the ids are Master1 and Master2.
        plate.Id = $"Master{slot + 1}";
        ui.Choose(plate, slot == _slot);
        _stage.Widgets.Add(plate.At(middle - MasterStep / 2 + 12, MasterFloor + 24));
    }

    string Describe(int slot)
    {
        if (_masters[slot] is not { } master) return $"Master {slot + 1}\n<size=24><color=quiet>{(slot == _slot ? "Choose one on the left" : "Still free")}";
        var name = TextMarkup.Plain(master.name);
        return master.generation_id is 0 or -1 ? $"{name}\n<size=24><color=quiet>Mercenary, trains any number"
            : $"{name} #{master.token_id}\n<size=24><color=quiet>Has trained {master.coaching_count}/{master.GetMaxCoachingCountString()} recruits";
    }

    /// <summary>Shows the chances of the possible recruits, the price, and the button.</summary>
    void ShowOdds()
    {
        var ui = Game.Ui;
        var rows = new VerticalStackPanel { Spacing = 14 };
        var button = ui.Button("RECRUIT", ClickCreate, ButtonRole.Primary, OddsInside, 124);
        // Only the contents go. The panel keeps the place, padding and background that Build gave
        // it.
        _odds.Widgets.Clear();
        if (_masters.Outcome is { } outcome) TellOdds(outcome, rows);
        else rows.Widgets.Add(ui.Text("CHOOSE TWO MASTERS", TextStyles.Title));
        if (MarketWay.IsOpen(Game)) rows.Widgets.Add(ui.Button("ANOTHER CLASS? SEND A SCOUT", GoToScout, ButtonRole.Quiet, OddsInside, 60));
        // Recruit needs both masters to be set. Price is null until they are, which fails this
        // pattern and keeps the button disabled.
        button.Enabled = _masters.Price is { IsMet: true };
        // A price that is known but can't be paid swaps the button for one from PaySource. This
        // has to come before the button is added to the panel and becomes the next step.
        if (_masters.Price is { IsMet: false } lack) button = PaySource.Of(Game, lack).MakeButton(Game, OddsInside, 124);
        _odds.With(rows, button.FromBottom());
        // The button is 124 high, so 144 leaves a gap of 20 between it and the price.
        if (_masters.Price is { } price) _odds.Widgets.Add(new CostRow(Game, price).Centered().FromBottom(144));
        // Space doesn't recruit, because that costs more than energy and GRIT.
        (Game.Screen.NextStep, Game.Screen.IsStepDear) = (button, _masters.Price is { IsMet: true });
    }

    void TellOdds(PotentialOutcome outcome, VerticalStackPanel rows)
    {
        var ui = Game.Ui;
        var kind = outcome.generation_id switch { 0 or -1 => "<color=#FF2BE9>NFT</color>", -1000 => "NFT", _ => "Mercenary" };
        var type = ui.Text($"Type <color=white>{kind}</color>   Generation <color=white>{outcome.generation_id}", TextStyles.Small);
        rows.With(
            new Panel { Width = OddsInside }.With(ui.Text("WHO YOU MAY GET", TextStyles.Title), type.FromRight().Middle()),
            ui.Text("CLASS", TextStyles.Small));
        foreach (var (who, rate) in outcome.classRate) rows.Widgets.Add(new FighterOutcome(ui, who, rate, OddsInside));
        rows.With(ui.Text("RARITY", TextStyles.Small), new RarityOdds(ui, outcome.RarityRates, OddsInside));
    }
}
