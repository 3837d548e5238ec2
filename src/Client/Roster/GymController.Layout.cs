using System.Globalization;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

public sealed partial class GymController
{
    const int Columns = 3, Edge = 18, Top = 126, High = 928, SideWide = 712, Inner = SideWide - 2 * 30, FigureHigh = 800;
    const int ListWide = Columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom + 2 * Edge;
    const int SideLeft = Canvas.Width - 28 - SideWide, FigureLeft = 28 + ListWide, FigureWide = SideLeft - FigureLeft;

    readonly Panel _stage = new();
    CellGrid<Fighter, FighterThumbnail> _grid = null!;
    FighterView _figure = null!;
    UserStatusBar _balances = null!;
    LevelBar _level = null!;
    AmountSlider _amount = null!;
    TextView _name = null!, _stats = null!, _split = null!, _next = null!;
    Button _train = null!;

    /// <summary>What the next level can bring, and the step that leads there.</summary>
    readonly Panel _choices = new() { Width = Inner }, _step = new() { Width = Inner };

    void Build()
    {
        var ui = Game.Ui;
        var player = Game.Session.userStatus;
        var next = player?.level >= UserStatus.HighestLevel ? "" : $"   <color=quiet>Your next level at</color> {Counter(player?.next_level_exp ?? 0)} EXP";
        var rows = (Game.Session.fighters!.Count + Columns - 1) / Columns;
        var listHigh = Math.Min(High - 2 * Edge, rows * (FighterThumbnail.High + CellGrid.Gap));
        _grid = new(Game, ListWide - 2 * Edge, listHigh, () => new FighterThumbnail(Game, OnSelectFighter), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter.fighter_id == _selected.fighter_id;
        });
        _grid.Show(Game.Session.fighters!);

        _name = ui.Text("", TextStyles.Title with { Glyphs = ui.ElementGlyphs });
        _level = new LevelBar(Game, Inner);
        _next = ui.Text("", TextStyles.Body, wraps: Inner);
        _stats = ui.Text("", TextStyles.Subtitle);
        _amount = new AmountSlider(Game, 0, _ => ExchangeGrit(), least: 0, width: Inner);
        _split = ui.Text("", TextStyles.Subtitle).Middle();
        _train = ui.Button("TRAIN", () => ExchangeExp(_amount.Amount), ButtonRole.Normal, 200, 68).FromRight().Middle();
        var own = ui.Text($"<color=quiet>Gym</color> Lv. {player?.skill_house_level}   <color=quiet>You</color> {player?.level} / {UserStatus.HighestLevel}{next}", TextStyles.Body);
        own.Tooltip = PlayerLevel.About;
        Root.With(
            _stage, ui.Heading(GoBack, ui.Text("Gym", TextStyles.Title), own),
            _balances = new(Game),
            ui.Panel(padding: Edge).At(28, Top).Sized(ListWide, listHigh + 2 * Edge).With(_grid),
            ui.Panel(padding: 30).At(SideLeft, Top).Sized(SideWide, High).With(
                new VerticalStackPanel { Spacing = 22 }.With(_name, _stats, _level, _next, _choices),
                new VerticalStackPanel { Spacing = 20 }.FromBottom().With(new Panel { Width = Inner }.With(_split, _train), _amount, _step)));
    }

    /// <summary>Four digits at least, as on a counter whose leading zeros are dark.</summary>
    static string Counter(long number)
    {
        var digits = number.ToString("0,000", CultureInfo.InvariantCulture);
        var dark = digits.Length - digits.TrimStart('0', ',').Length;
        return $"<color=#2B2050>{digits[..dark]}</color>{digits[dark..]}";
    }

    void ShowFigure()
    {
        Clock.Stop(_stage);
        _stage.Widgets.Clear();
        _outline = null;
        _figure = new FighterView(Game, _selected, FigureHigh) { Width = FigureWide, IsLarge = true }.At(FigureLeft, 1000 - FigureHigh);
        _stage.Widgets.Add(_figure);
        // It walks in.
        _figure.Play(FigurePose.Walk);
        Clock.Animate(_stage, .6f, t => _figure.Left = FigureLeft - (int)(120 * (1 - t)), Ease.Out, () => _figure.Play(FigurePose.Idle));
    }

    /// <summary>Shows the fighter as it is now, with nothing put in yet.</summary>
    void UpdateData()
    {
        var fighter = _selected = Game.Session.getFighterById(_selected.fighter_id) ?? _selected;
        _balances.Refresh();
        _name.Text = $"{TextMarkup.Plain(fighter.name)}  <size=28><sprite={fighter.element}> {fighter.class_name}";
        _stats.Text = string.Join("   ", FighterWords.NumbersOf(fighter).Select(static stat =>
            $"<size=24><color=quiet>{stat.Name}</color></size> {stat.Own}{(stat.Gained > 0 ? $"<size=24><color=good> +{stat.Gained}</color></size>" : "")}"));
        _level.Show(fighter);
        var name = TextMarkup.Plain(fighter.name);
        _next.Text = fighter.level >= Fighter.HighestLevel ? $"{name} has nothing left to learn."
            : Missing > 0 ? $"<color=gold>{Missing:N0}</color> more for level {fighter.level + 1}."
                + (fighter.base_exp > 0 ? $"   <color=quiet>{fighter.exp:N0}/{fighter.next_level_exp:N0} in all" : "")
            : $"<color=good>Ready for level {fighter.level + 1}{(CoreTreePanel.BringsSkillPoint(fighter, fighter.level + 1) ? "!" : ": choose what it shall bring.")}";
        ShowChoices(fighter);
        ShowStep(fighter);
        _amount.Most = Math.Max(0, Math.Min(Grit, Fighter.MostExperience - fighter.exp));
        _amount.Set(0);
        ExchangeGrit();
    }

    /// <summary>What the next level will offer, or what all of them have brought. A click takes the choice along to the whole tree.</summary>
    void ShowChoices(Fighter fighter)
    {
        _choices.Widgets.Clear();
        var levels = MasterCoreTree.GetCoreLevelsBenefits(fighter.element) ?? [];
        var next = Array.Find(levels, row => row.level == fighter.level + 1);
        // The odd levels have brought skill points.
        var cores = next is not null ? next.benefit.Select(core => (next.level, core))
            : levels.SelectMany(row => row.benefit.Where(core => row.level % 2 == 0 && core.id == fighter.GetCorePathUpgradedAtLevel(row.level))
                .Select(core => (row.level, core)));
        var row = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 58).Centered();
        foreach (var (level, core) in cores) row.Widgets.Add(new CoreSlot(Game.Ui, level, core, next is null ? CoreState.Taken : CoreState.Open, false, () => GoToCore(next is null ? 0 : core.id)));
        var title = next is null ? "WHAT THE LEVELS HAVE BROUGHT" : $"LEVEL {next.level} BRINGS{(next.benefit.Length > 1 ? " ONE OF THESE" : "")}";
        _choices.With(Game.Ui.Text(title, TextStyles.SmallButton).At(0, 14), row);
        if (next is null) return;
        var about = CoreTreePanel.BringsSkillPoint(fighter, next.level) ? CoreTreePanel.DescribeSkillPoint(Game, fighter) : CoreTreePanel.DescribeNext(fighter, next.level);
        _choices.Widgets.Add(Game.Ui.Text("<color=gold>" + about, TextStyles.Small, TextAlign.Center, Inner).At(0, 58 + CoreSlot.High + 20));
    }

    /// <summary>One click does what comes next: it trains for the next level, as far as there is GRIT, or leads to where it is found or the level chosen.</summary>
    void ShowStep(Fighter fighter)
    {
        _step.Widgets.Clear();
        var level = $"LEVEL {fighter.level + 1}";
        if (fighter.level >= Fighter.HighestLevel)
        {
            if (Game.Session.fighters!.Find(static one => one.level < Fighter.HighestLevel) is { } next)
                Add("NEXT", TextMarkup.Plain(next.name), () => OnSelectFighter(next));
        }
        else if (Missing == 0) Add("LEVEL UP", "", () => GoToCore());
        else if (Grit >= Missing) Add("TO " + level, $"{Missing:N0} GRIT", () => ExchangeExp(Missing));
        else if (Grit > 0) Add("TRAIN WITH ALL", $"{Grit:N0} GRIT", () => ExchangeExp(Grit));
        else _step.Widgets.Add(new VerticalStackPanel { Spacing = 10 }.With(
            Game.Ui.Text("You have no GRIT left. Fights on the street and quests bring some.", TextStyles.Small, TextAlign.Center, Inner),
            Game.Ui.Button("TO THE STREET", () => Game.SceneChanger.LoadScene("SelectStage"), ButtonRole.Primary, Inner, 110)));

        void Add(string name, string price, Action step)
        {
            var content = new HorizontalStackPanel { Spacing = 26 }.With(Game.Ui.Text(name, TextStyles.BigButton).Middle());
            if (price.Length > 0) content.Widgets.Add(Game.Ui.Text(price, TextStyles.Button).Middle());
            _step.Widgets.Add(Game.Ui.Button(content, step, ButtonRole.Primary).Sized(Inner, 110));
        }
    }

    /// <summary>Shows how much experience the chosen amount gives, and how much GRIT is left.</summary>
    void ExchangeGrit()
    {
        _split.Text = $"<size=24>GRIT BECOMES EXPERIENCE</size>\n<color=good>+{_amount.Amount:N0} EXP</color>   <size=26><color=quiet>{Grit - _amount.Amount:N0} GRIT left";
        _train.Enabled = _amount.Amount > 0;
        // Drawn by the time that it is wanted.
        if (_amount.Amount > 0) _outline ??= Game.Films.Get(FighterLooks.Of(_selected), FigureFinish.Outlined).Prepare(FigurePose.Idle, FigurePose.AtkMid);
    }
}
