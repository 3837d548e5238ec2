using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

public sealed partial class GymController
{
    const int Columns = 3, Edge = 18, Top = 126, High = 928, SideWide = 712, SideEdge = 30, Inner = SideWide - 2 * SideEdge, FigureHigh = 800, FootHigh = LevelRoad.High + 2 * Edge;
    const int ListWide = Columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom + 2 * Edge;
    const int UpHigh = 110, AboveHigh = 100, WayHigh = 64, PartHigh = 46, TrainWide = 130;
    const int SideLeft = Canvas.Width - 28 - SideWide, FigureLeft = 28 + ListWide, FigureWide = SideLeft - FigureLeft, Floor = Top + High - FootHigh - 4;

    /// <summary>Seconds for which the player only looks at a new level.</summary>
    const float Feast = 2;

    /// <summary>Seconds for which nothing can be clicked once a fighter has shown a trained skill.</summary>
    const float FirstGlance = .7f;

    /// <summary>Seconds between a new level and the window about a goal that it has reached.</summary>
    const float GoalPause = 3;

    readonly Panel _stage = new();
    CellGrid<Fighter, FighterThumbnail> _grid = null!;

    /// <summary>The ids of all fighters as they are listed. A training changes nothing about that, so that nobody moves under the pointer.</summary>
    List<int> _order = [];
    HashSet<int> _growing = [];
    Growth _growth = null!;
    FighterView _figure = null!;
    UserStatusBar _balances = null!;
    LevelBar _level = null!;
    AmountSlider _amount = null!;
    LevelRoad _road = null!;
    TeamGoal? _goal;
    WornThings? _worn;
    string _share = "";
    TextView _name = null!, _power = null!, _stats = null!, _split = null!, _hint = null!;
    Button _train = null!;

    /// <summary>The controls that pay for a part of the next level.</summary>
    Panel _parts = null!;

    /// <summary>What the next step is about, and a small button beside it.</summary>
    readonly Panel _head = new Panel().Sized(Inner, 44);

    /// <summary>The choices for the next step, and the buttons that take it.</summary>
    readonly Panel _choices = new Panel().Sized(Inner, 450);
    readonly VerticalStackPanel _step = new() { Width = Inner, Spacing = 16 };

    /// <summary>All that is above the buttons.</summary>
    readonly VerticalStackPanel _side = new() { Spacing = 14 };

    void Build()
    {
        var ui = Game.Ui;
        var player = Game.Session.userStatus;
        var rows = (Game.Session.fighters!.Count + Columns - 1) / Columns;
        var listHigh = Math.Min(High - 2 * Edge, rows * (FighterThumbnail.High + CellGrid.Gap));
        _growth = new(Game, Clock);
        Arrange();
        _grid = new(Game, ListWide - 2 * Edge, listHigh, () => new FighterThumbnail(Game, OnSelectFighter), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter.fighter_id == _selected.fighter_id;
            cell.CanGrow = _growing.Contains(fighter.fighter_id);
        });

        _name = ui.Text("", TextStyles.Title with { Glyphs = ui.ElementGlyphs });
        _power = ui.Text("", TextStyles.Number).FromRight().Middle();
        _level = new LevelBar(Game, Inner);
        _stats = ui.Text("", TextStyles.Subtitle);
        _stats.Tooltip = $"Spirit pays for strong moves. In a fight, {FighterWords.SpiritStep} of it are one part of the bar.";
        _split = ui.Text("", TextStyles.Small).At(0, 4).Centered();
        BuildParts();
        _road = new LevelRoad(Game, FigureWide - 24 - 2 * Edge);
        var own = ui.Text($"<color=quiet>Your level</color> {player?.level} / {UserStatus.HighestLevel}", TextStyles.Body);
        own.Tooltip = $"{PlayerLevel.About}\n{player?.current_exp:0,000} / {player?.next_level_exp:0,000} EXP\nThe gym itself is Lv. {player?.skill_house_level}, which changes nothing in training.";
        own.Visible = Novelty.PlayerLevel.IsOpen(Game);
        var road = ui.Panel(padding: Edge).At(FigureLeft + 12, Top + High - FootHigh).Sized(FigureWide - 24, FootHigh).With(_road);
        road.Visible = Novelty.LevelRoad.IsOpen(Game);
        Root.With(
            _growth.Night, _stage, ui.Heading(GoBack, ui.Text("Gym", TextStyles.Title), own),
            _balances = new(Game),
            ui.Panel(padding: Edge).At(28, Top).Sized(ListWide, listHigh + 2 * Edge).With(_grid),
            road,
            _growth.Gains.At(FigureLeft + 12, Floor - 330).Sized(FigureWide - 24, 330),
            ui.Panel(padding: SideEdge).At(SideLeft, Top).Sized(SideWide, High).With(
                _side.With(new Panel { Width = Inner }.With(_name, _power), _stats,
                    new Panel { Width = Inner }.With(_level, _split), _head, _parts, _choices), _step.FromBottom()));
        // A short list is seen at once.
        if (rows * (FighterThumbnail.High + CellGrid.Gap) > listHigh) Root.Widgets.Add(RosterOrder.Choice(Game, () =>
        {
            Arrange();
            ShowList();
            _grid.Offset = 0;
        }).At(FigureLeft + 72, 26));
        if (Novelty.TeamGoal.IsOpen(Game)) ShowGoal(Top + listHigh + 2 * Edge + 16);
    }

    void Arrange() => _order = [.. RosterOrder.Sort(Game, Game.Session.fighters!).Select(static fighter => fighter.fighter_id)];

    void ShowList() => _grid.Show([.. Game.Session.fighters!.OrderBy(fighter => _order.IndexOf(fighter.fighter_id))]);

    void BuildParts()
    {
        const int icon = 38;
        var ui = Game.Ui;
        _amount = new AmountSlider(Game, 0, _ => ExchangeGrit(), least: 0, width: Inner - icon - 10 - TrainWide, isSmall: true).At(icon + 10, 0);
        _hint = ui.Text("or pay a part", TextStyles.Small).FromRight().Middle();
        _train = ui.Button("TRAIN", () => ExchangeExp(_amount.Amount), ButtonRole.Normal, TrainWide, PartHigh + 2).FromRight();
        _parts = new Panel { Width = Inner, Height = PartHigh + 2, Tooltip = "You can pay for the next level bit by bit: 1 GRIT is 1 EXP." }
            .With(ui.IconImage("currency/0", icon).Middle(), _amount, _hint, _train);
    }

    /// <summary>Shows the goal of the whole team, and what the selected fighter wears, as far as there is room below the list.</summary>
    void ShowGoal(int top)
    {
        if (top + TeamGoal.High > Top + High) return;
        Root.Widgets.Add(_goal = new TeamGoal(Game, Clock, ListWide).At(28, top));
        top += TeamGoal.High + 16;
        if (Top + High - top is >= WornThings.Least and var room) Root.Widgets.Add(_worn = new WornThings(Game, ListWide, room).At(28, top));
    }

    void ShowFigure()
    {
        Clock.Stop(_stage);
        _stage.Widgets.Clear();
        _outline = null;
        // Draw a single frame first, so that the figure appears sooner.
        _ = Game.Films.Prepare([FighterLooks.Of(_selected)]);
        var high = Growth.HeightOf(_selected, FigureHigh, Floor);
        _growth.Figure = _figure = new FighterView(Game, _selected, high) { Width = FigureWide, IsLarge = true }.At(FigureLeft, Floor - high);
        _stage.Widgets.Add(_figure);
        _figure.Play(FigurePose.Walk);
        Clock.Animate(_stage, .6f, t => _figure.Left = FigureLeft - (int)(120 * (1 - t)), Ease.Out, () => _figure.Play(FigurePose.Idle));
    }

    /// <summary>Shows the current state of the fighter, and sets the slider back to 0.</summary>
    void UpdateData()
    {
        var fighter = _selected = Game.Session.getFighterById(_selected.fighter_id) ?? _selected;
        _balances.Refresh();
        _growing = Trainees.FindGrowing(Game);
        ShowList();
        Clock.Stop(_level);
        _step.Visible = true;
        _name.Text = $"{TextMarkup.Plain(fighter.name)}  <size=28><sprite={fighter.element}> {fighter.class_name}";
        _share = TellShare(fighter, fighter);
        ShowNumbers(NumbersOf(fighter), NumbersOf(fighter), 1);
        (_power.Text, _power.Tooltip) = ($"<size=24><color=quiet>POWER</color></size> {Power.Tell(Game, fighter)}", Power.Meaning);
        // The bar starts at the last level.
        _level.Tooltip = fighter.level < Fighter.HighestLevel ? $"{fighter.exp:N0}/{fighter.next_level_exp:N0} GRIT since level 1" : null;
        _road.Show(fighter);
        _goal?.Refresh();
        _worn?.Show(fighter);
        _amount.Most = fighter.level >= Fighter.HighestLevel ? 0 : Math.Max(0, Math.Min(Grit, Fighter.MostExperience - fighter.exp));
        _amount.Set(0);
        ShowNext();
        LevelPrice.Learn(Game, () => Clock.Start(_grid, ShowPrices()));
        AwaitGoal(FirstGlance);
    }

    /// <summary>Shows what the server has told about prices, but not amid a click: new buttons would swallow it.</summary>
    IEnumerator<float> ShowPrices()
    {
        // A button answers one frame after the release.
        for (var free = 0; free < 2; free = Game.Input.IsDown ? 0 : free + 1) yield return 0;
        _growing = Trainees.FindGrowing(Game);
        ShowNext();
        _grid.Refresh();
        _goal?.Refresh();
    }

    void AwaitGoal(float pause)
    {
        Clock.Stop(_growth);
        Clock.Start(_growth, GoalFeast.Await(Game, Clock, pause, UpdateData, () => Clock.Now < _growth.ShownAt + Feast));
    }

    /// <summary>Shows the fighter's stats on the way from their old to their new values.</summary>
    void ShowNumbers((string Name, string Icon, int Own, int Gained)[] before, (string Name, string Icon, int Own, int Gained)[] now, float share) => _stats.Text = string.Join("   ", before.Zip(now).Select(stat =>
    {
        var gained = stat.First.Gained + (int)MathF.Round((stat.Second.Gained - stat.First.Gained) * share);
        var color = stat.First.Gained < stat.Second.Gained ? "gold" : "good";
        return $"<size=27><color=quiet>{stat.Second.Name}</color></size> {stat.Second.Own}{(gained > 0 ? $"<size=27><color={color}> +{gained}</color></size>" : "")}";
    }).Append(_share));

    /// <summary>
    /// The percentage that cores have raised, first the one that has just changed: "Critical 15% › 22%". There is room for one; the page of the fighter has them all.
    /// Empty before there is any.
    /// </summary>
    string TellShare(Fighter before, Fighter now)
    {
        var (old, ready) = (ReadyFighter.Of(Game, before), ReadyFighter.Of(Game, now));
        var raised = FighterStat.All.Skip(FighterStat.Main).Where(stat => ready.fighter?.GetTotalExtraStats(stat.Type) > 0).ToList();
        if (raised.Count == 0) return "";
        var changed = raised.Find(stat => stat.Show(old) != stat.Show(ready));
        var told = changed ?? raised[0];
        return $"<size=27><color=quiet>{told.Name}</color></size> {(changed is null ? "" : $"{told.Show(old)} › ")}<color=good>{told.Show(ready)}</color>";
    }

    (string Name, string Icon, int Own, int Gained)[] NumbersOf(Fighter fighter) => FighterWords.NumbersOf(fighter, ReadyFighter.Of(Game, fighter));

    /// <summary>Animates new levels: for each of them the bar fills and starts again, then the stats count up.</summary>
    void CountUp(Fighter before)
    {
        var (now, climber) = (_selected, _selected.Copy());
        (climber.level, climber.exp, climber.base_exp) = (before.level, before.exp, before.base_exp);
        var (old, numbers) = (NumbersOf(before), NumbersOf(now));
        _share = TellShare(before, now);
        AwaitGoal(GoalPause);
        _balances.Pay(Item.Grit, _level);
        // Hidden meanwhile, so that an accidental click neither pays for the next level nor leaves the screen.
        _step.Visible = false;
        _road.Show(climber);
        Climb();
        ShowNumbers(old, numbers, 0);

        void Climb()
        {
            var (level, earned) = (climber.level + 1, climber.exp);
            var start = level == now.level ? now.base_exp : Game.Session.levelCosts[climber.level].next_level_exp;
            Clock.Animate(_level, .7f, t =>
            {
                climber.exp = earned + (int)((start - earned) * t);
                _level.Show(climber, start);
            }, Ease.Linear, () =>
            {
                (climber.level, climber.exp, climber.base_exp) = (level, start, start);
                _road.Show(climber, isNew: true);
                if (level == now.level) Finish();
                else
                {
                    Game.Sound.PlaySFX("UI_LEVELUP");
                    Climb();
                }
            });
        }

        void Finish()
        {
            _level.Show(now, _aim);
            // A button that leads away waits until the new level has been seen.
            Clock.After(_level, FindLack() is null && !LeadsToFight ? 0 : Feast, ShowStep);
            Clock.Animate(_level, 1.2f, t => ShowNumbers(old, numbers, t), Ease.Linear, () => Clock.After(_level, 2, () =>
            {
                _share = TellShare(now, now);
                ShowNumbers(numbers, numbers, 1);
            }));
        }

        // Nor is it clicked by accident while the fighter shows what it has learnt.
        void ShowStep()
        {
            if (_growth.ShownAt + FirstGlance > Clock.Now) Clock.After(_level, .1f, ShowStep);
            else _step.Visible = true;
        }
    }

    /// <summary>Shows how much experience the chosen amount gives, and how much GRIT is left.</summary>
    void ExchangeGrit()
    {
        _split.Text = $"<color=good>+{_amount.Amount:N0} EXP</color>   {Grit - _amount.Amount:N0} GRIT left";
        // Only the button for the whole level is shown at first. TRAIN and the preview appear when the player moves the slider.
        (_split.Visible, _hint.Visible, _train.Visible) = (_amount.Amount > 0, _amount.Amount == 0, _amount.Amount > 0);
        var then = _selected.Copy();
        then.exp = Math.Min(_selected.exp + _amount.Amount, Math.Max(_selected.exp, _selected.next_level_exp));
        _level.Show(then, _aim);
        // Draw the outlined figure before the player clicks TRAIN.
        if (_amount.Amount > 0) _outline ??= Game.Films.Get(FighterLooks.Of(_selected), FigureFinish.Outlined).Prepare(FigurePose.Idle, FigurePose.AtkMid);
    }
}
