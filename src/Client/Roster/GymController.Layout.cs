/*
 * Lays out the gym screen and refreshes it: a list of fighters on the left, the chosen figure in
 * the middle, its numbers and next step on the right. Build creates the widgets and has to run
 * before ShowFigure and UpdateData, which fill the fields it sets. ShowFigure replaces the figure
 * alone, while UpdateData reads the selected fighter again, refreshes list, bars and texts, and
 * ends in ShowNext, which rebuilds the choices. The parts share _selected, _order and _growing.
 * AskForPart opens a window over all this and hands the chosen amount to ExchangeExp.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

public sealed partial class GymController
{
    /// <summary>
    /// Inner is what the side panel leaves between its edges: 712 - 2 * 30 = 652. Texts, bars and
    /// buttons there take their width from it.
    /// </summary>
    const int Columns = 3, Edge = 18, Top = 126, High = 928, SideWide = 712, SideEdge = 30, Inner = SideWide - 2 * SideEdge, FigureHigh = 800, FootHigh = LevelRoad.High + 2 * Edge, StepHigh = 110, Gap = 12, AsideWide = 200;
    const int ListWide = Columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom + 2 * Edge;
    /// <summary>
    /// The figure gets what lies between list and side panel, so another column or a wider
    /// thumbnail narrows it. Floor is where its feet stand, 4 above the panel with the road.
    /// </summary>
    const int SideLeft = Canvas.Width - 28 - SideWide, FigureLeft = 28 + ListWide, FigureWide = SideLeft - FigureLeft, Floor = Top + High - FootHigh - 4;

    readonly Panel _stage = new();
    CellGrid<Fighter, FighterThumbnail> _grid = null!;

    /// <summary>The ids of all fighters in the order of the list. Training doesn't change it, so that the list doesn't move under the pointer.</summary>
    List<int> _order = [];
    /// <summary>
    /// The ids of the fighters that the list marks as able to grow. UpdateData replaces the whole
    /// set.
    /// </summary>
    HashSet<int> _growing = [];
    Growth _growth = null!;
    FighterView _figure = null!;
    UserStatusBar _balances = null!;
    LevelBar _level = null!;
    LevelRoad _road = null!;
    /// <summary>
    /// Stays null if the goal isn't open yet or the list leaves no room below it.
    /// </summary>
    TeamGoal? _goal;
    TextView _name = null!, _power = null!, _stats = null!;

    /// <summary>What the next level brings, and the buttons for it.</summary>
    readonly VerticalStackPanel _choices = new() { Id = "Choices", Width = Inner, Spacing = 12 }, _step = new() { Id = "Step", Width = Inner, Spacing = Gap };

    /// <summary>The most GRIT that can be exchanged for experience.</summary>
    int MostToPay => _selected.level >= Fighter.HighestLevel ? 0 : Math.Max(0, Math.Min((int)(Game.Session.wallet?.grit ?? 0), Fighter.MostExperience - _selected.exp));

    void Build()
    {
        var ui = Game.Ui;
        var player = Game.Session.userStatus;
        // Rounds up, so that a last row that isn't full counts too: 7 fighters in 3 columns give
        // (7 + 2) / 3 = 3 rows.
        var rows = (Game.Session.fighters!.Count + Columns - 1) / Columns;
        var listHigh = Math.Min(High - 2 * Edge, rows * (FighterThumbnail.High + CellGrid.Gap));
        _growth = new(Game, Clock);
        Arrange();
        // The second function fills a cell. It reads _selected and _growing whenever it runs, so
        // it sees a new selection or a new set without a new grid.
        _grid = new(Game, ListWide - 2 * Edge, listHigh, () => new FighterThumbnail(Game, OnSelectFighter), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter.fighter_id == _selected.fighter_id;
            cell.CanGrow = _growing.Contains(fighter.fighter_id);
        });

        _name = ui.Text("", TextStyles.Title with { Glyphs = ui.ElementGlyphs });
        _power = ui.Text("", TextStyles.Number).FromRight().Middle();
        _power.Tooltip = Power.Meaning;
        _level = new LevelBar(Game, Inner);
        _stats = ui.Text("", TextStyles.Subtitle);
        _stats.Tooltip = $"Spirit pays for strong moves. In a fight, {FighterWords.SpiritStep} of it are one part of the bar.";
        _road = new LevelRoad(Game, FigureWide - 24 - 2 * Edge);
        var own = ui.Text($"<color=quiet>Your level</color> {player?.level} / {UserStatus.HighestLevel}", TextStyles.Body);
        own.Tooltip = $"{PlayerLevel.About}\n{player?.current_exp:0,000} / {player?.next_level_exp:0,000} EXP\nThe gym itself is Lv. {player?.skill_house_level}, which changes nothing in training.";
        own.Visible = Novelty.PlayerLevel.IsOpen(Game);
        // The road is made even while it is hidden, so UpdateData can fill it without asking.
        var road = ui.Panel(padding: Edge).At(FigureLeft + 12, Top + High - FootHigh).Sized(FigureWide - 24, FootHigh).With(_road);
        road.Visible = Novelty.LevelRoad.IsOpen(Game);
        // The night goes in before the stage, so that it lies behind the figure. The steps stand
        // beside the stack, not in it, which keeps them at the bottom however many choices there
        // are.
        Root.With(
            _growth.Night, _stage, ui.Heading(GoBack, ui.Text("Gym", TextStyles.Title), own),
            _balances = new(Game),
            ui.Panel(padding: Edge).At(28, Top).Sized(ListWide, listHigh + 2 * Edge).With(_grid),
            road,
            _growth.Gains.At(FigureLeft + 12, Floor - 330).Sized(FigureWide - 24, 330),
            ui.Panel(padding: SideEdge).At(SideLeft, Top).Sized(SideWide, High).With(
                new VerticalStackPanel { Spacing = 14 }.With(new Panel { Width = Inner }.With(_name, _power), _stats, _level, _choices), _step.FromBottom()));
        // A short list is seen at once.
        if (rows * (FighterThumbnail.High + CellGrid.Gap) > listHigh) Root.Widgets.Add(RosterOrder.Choice(Game, () =>
        {
            Arrange();
            ShowList();
            _grid.Offset = 0;
        }).At(28 + ListWide - RosterOrder.Wide, 26));
        // With a list of 600 the goal would start at 126 + 600 + 36 + 16 = 778, and is added only
        // if it ends by 1054, where the side panel ends.
        var goalTop = Top + listHigh + 2 * Edge + 16;
        if (Novelty.TeamGoal.IsOpen(Game) && goalTop + TeamGoal.High <= Top + High) Root.Widgets.Add(_goal = new TeamGoal(Game, Clock, ListWide).At(28, goalTop));
    }

    void Arrange() => _order = [.. RosterOrder.Sort(Game, Game.Session.fighters!).Select(static fighter => fighter.fighter_id)];

    /// <summary>
    /// A fighter that came after the last Arrange has the index -1 and so stands first until the
    /// list is sorted again.
    /// </summary>
    void ShowList() => _grid.Show([.. Game.Session.fighters!.OrderBy(fighter => _order.IndexOf(fighter.fighter_id))]);

    void ShowFigure()
    {
        // The slide below moves whatever _figure holds, so one still running would push the new
        // figure about.
        Clock.Stop(_stage);
        _stage.Widgets.Clear();
        // Draw a single frame first, so that the figure appears sooner.
        _ = Game.Films.Prepare([FighterLooks.Of(_selected)]);
        var high = Growth.HeightOf(_selected, FigureHigh, Floor);
        _growth.Figure = _figure = new FighterView(Game, _selected, high) { Width = FigureWide, IsLarge = true }.At(FigureLeft, Floor - high);
        _stage.Widgets.Add(_figure);
        _figure.Play(FigurePose.Walk);
        // Walks in from 120 to the left: halfway, at t = 0.5, it is still 60 short. It stands idle
        // once it arrives.
        Clock.Animate(_stage, .6f, t => _figure.Left = FigureLeft - (int)(120 * (1 - t)), Ease.Out, () => _figure.Play(FigurePose.Idle));
    }

    /// <summary>Shows the current state of the fighter.</summary>
    void UpdateData()
    {
        // The session may hold a newer object for the same id. If it has none, the old one stays.
        var fighter = _selected = Game.Session.getFighterById(_selected.fighter_id) ?? _selected;
        (_core, _skill) = (0, "");
        _balances.Refresh();
        // Has to come before ShowList, whose cells look into this set.
        _growing = Trainees.FindGrowing(Game);
        ShowList();
        Clock.Stop(_level);
        _step.Visible = true;
        _name.Text = $"{TextMarkup.Plain(fighter.name)}  <size=28><sprite={fighter.element}> {fighter.class_name}";
        _stats.Text = string.Join("   ", FighterWords.NumbersOf(fighter, ReadyFighter.Of(Game, fighter)).Select(static stat =>
            $"<size=27><color=quiet>{stat.Name}</color></size> {stat.Own}{(stat.Gained > 0 ? $"<size=27><color=good> +{stat.Gained}</color></size>" : "")}"));
        _power.Text = $"<size=24><color=quiet>POWER</color></size> {Power.Tell(Game, fighter)}";
        _level.Show(fighter);
        _road.Show(fighter);
        _goal?.Refresh();
        ShowNext();
        // The price of this level may not be known yet.
        LevelPrice.Learn(Game, ShowNext);
    }

    /// <summary>GRIT can be paid bit by bit: a window asks how much, and shows what it brings.</summary>
    void AskForPart()
    {
        const int wide = 760;
        // The preview changes the experience of a copy, so moving the slider leaves the real
        // fighter as it is.
        var (ui, then) = (Game.Ui, _selected.Copy());
        var (bar, split) = (new LevelBar(Game, wide), ui.Text("", TextStyles.Body));
        // Draw the outlined figure before the player clicks TRAIN.
        _ = Game.Films.Get(FighterLooks.Of(_selected), FigureFinish.Outlined).Prepare(FigurePose.Idle, FigurePose.AtkMid);
        // Declared ahead because Show switches this button, and the slider is given Show before
        // the button exists.
        Button train = null!;
        var amount = new AmountSlider(Game, MostToPay, Show, least: 0);
        train = ui.Button("TRAIN", () =>
        {
            Game.Screen.CloseTop();
            ExchangeExp(amount.Amount);
        }, ButtonRole.Primary, 320, 84).Centered();
        // Fills the texts and disables TRAIN before the window opens, since nothing is chosen yet.
        Show(0);
        Game.Screen.Open(ui.Window("PAY A PART", wide, ui.Text("1 GRIT is 1 EXP. It stays with the fighter.", TextStyles.Body), bar, amount, split, train));

        void Show(int grit)
        {
            split.Text = $"<color=good>+{grit:N0} EXP</color>   {Game.Session.wallet?.grit - grit:N0} GRIT left";
            // The bar fills no further than the next level: with 80 of 100 EXP, paying 50 shows
            // 100. A fighter already past that mark, say at 120, stays at 120.
            then.exp = Math.Min(_selected.exp + grit, Math.Max(_selected.exp, _selected.next_level_exp));
            bar.Show(then);
            train.Enabled = grit > 0;
        }
    }
}
