using System.Globalization;
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

public sealed partial class GymController
{
    const int Columns = 3, Edge = 18, Top = 126, High = 928, SideWide = 712, Inner = SideWide - 2 * 30, FigureHigh = 800, FootHigh = LevelRoad.High + 2 * Edge;
    const int ListWide = Columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom + 2 * Edge;
    const int UpHigh = 110, AboveHigh = 100, PartHigh = 46, TrainWide = 130;

    /// <summary>Where what a level brings stands, and how many bars fit there. The ways to more GRIT take the room of some.</summary>
    const int GainTop = 54 + CoreSlot.High + 18, MostBars = 4, FewBars = 2;
    const int SideLeft = Canvas.Width - 28 - SideWide, FigureLeft = 28 + ListWide, FigureWide = SideLeft - FigureLeft, Floor = Top + High - FootHigh - 4;

    readonly Panel _stage = new();
    CellGrid<Fighter, FighterThumbnail> _grid = null!;
    Growth _growth = null!;
    FighterView _figure = null!;
    UserStatusBar _balances = null!;
    LevelBar _level = null!;
    AmountSlider _amount = null!;
    LevelRoad _road = null!;
    TeamGoal? _goal;
    TextView _name = null!, _power = null!, _earned = null!, _stats = null!, _split = null!, _hint = null!;
    Button _train = null!;

    /// <summary>Any part of a level can be paid here.</summary>
    Panel _parts = null!;

    /// <summary>What the next level can bring, and the step that leads there.</summary>
    readonly Panel _choices = new Panel().Sized(Inner, 410);
    readonly VerticalStackPanel _step = new() { Width = Inner, Spacing = 16 };

    void Build()
    {
        var ui = Game.Ui;
        var player = Game.Session.userStatus;
        var next = player?.level >= UserStatus.HighestLevel ? "" : $"   <color=quiet>Your next level at</color> {Counter(player?.next_level_exp ?? 0)} EXP";
        var rows = (Game.Session.fighters!.Count + Columns - 1) / Columns;
        var listHigh = Math.Min(High - 2 * Edge, rows * (FighterThumbnail.High + CellGrid.Gap));
        _growth = new(Game, Clock);
        _grid = new(Game, ListWide - 2 * Edge, listHigh, () => new FighterThumbnail(Game, OnSelectFighter), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.IsChosen = fighter.fighter_id == _selected.fighter_id;
            cell.CanGrow = LevelPrice.CanGrow(Game, fighter);
        });

        _name = ui.Text("", TextStyles.Title with { Glyphs = ui.ElementGlyphs });
        _power = ui.Text("", TextStyles.Number).FromRight().Middle();
        _power.Tooltip = Power.About;
        _earned = ui.Text("", TextStyles.Small).FromRight().Middle();
        _level = new LevelBar(Game, Inner);
        _stats = ui.Text("", TextStyles.Subtitle);
        const int icon = 38;
        _amount = new AmountSlider(Game, 0, _ => ExchangeGrit(), least: 0, width: Inner - icon - 10 - TrainWide, isSmall: true).At(icon + 10, 0);
        _split = ui.Text("", TextStyles.Small).At(0, 4).Centered();
        _hint = ui.Text("or bit by bit", TextStyles.Small with { Color = Palette.Faint }).FromRight().Middle();
        _train = ui.Button("TRAIN", () => ExchangeExp(_amount.Amount), ButtonRole.Normal, TrainWide, PartHigh + 2).FromRight();
        _parts = new Panel { Width = Inner, Height = PartHigh + 2, Tooltip = "Any part of the next level can be paid now: each GRIT is a point of experience." }
            .With(ui.IconImage("currency/0", icon).Middle(), _amount, _hint, _train);
        _road = new LevelRoad(Game, FigureWide - 24 - 2 * Edge);
        var own = ui.Text($"<color=quiet>Gym</color> Lv. {player?.skill_house_level}   <color=quiet>You</color> {player?.level} / {UserStatus.HighestLevel}{next}", TextStyles.Body);
        own.Tooltip = PlayerLevel.About;
        Root.With(
            _growth.Night, _stage, ui.Heading(GoBack, ui.Text("Gym", TextStyles.Title), own),
            _balances = new(Game),
            ui.Panel(padding: Edge).At(28, Top).Sized(ListWide, listHigh + 2 * Edge).With(_grid),
            ui.Panel(padding: Edge).At(FigureLeft + 12, Top + High - FootHigh).Sized(FigureWide - 24, FootHigh).With(_road),
            _growth.Gains.At(FigureLeft, Floor - 330).Sized(FigureWide, 330),
            ui.Panel(padding: 30).At(SideLeft, Top).Sized(SideWide, High).With(
                new VerticalStackPanel { Spacing = 14 }.With(new Panel { Width = Inner }.With(_name, _power), new Panel { Width = Inner }.With(_stats, _earned),
                    new Panel { Width = Inner }.With(_level, _split), _parts, _choices), _step.FromBottom()));
        ShowGoal(Top + listHigh + 2 * Edge + 16);
    }

    /// <summary>Below a short list there is room for what the whole team is trained for.</summary>
    void ShowGoal(int top)
    {
        if (top + TeamGoal.High <= Top + High) Root.Widgets.Add(_goal = new TeamGoal(Game, Clock, ListWide).At(28, top));
    }

    /// <summary>Four digits at least, as on a counter whose leading zeros are dim.</summary>
    static string Counter(long number)
    {
        var digits = number.ToString("0,000", CultureInfo.InvariantCulture);
        var dark = digits.Length - digits.TrimStart('0', ',').Length;
        return $"<color=faint>{digits[..dark]}</color>{digits[dark..]}";
    }

    void ShowFigure()
    {
        Clock.Stop(_stage);
        _stage.Widgets.Clear();
        _outline = null;
        // Stands there as soon as a single picture is drawn.
        _ = Game.Films.Prepare([FighterLooks.Of(_selected)]);
        var high = Growth.HeightAt(FigureHigh, _selected.level);
        _growth.Figure = _figure = new FighterView(Game, _selected, high) { Width = FigureWide, IsLarge = true }.At(FigureLeft, Floor - high);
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
        _grid.Show(Game.Session.fighters!);
        Clock.Stop(_level);
        _step.Visible = true;
        _name.Text = $"{TextMarkup.Plain(fighter.name)}  <size=28><sprite={fighter.element}> {fighter.class_name}";
        // The bar counts from the last level on.
        _earned.Text = fighter.base_exp > 0 && fighter.level < Fighter.HighestLevel ? $"{fighter.exp:N0}/{fighter.next_level_exp:N0} EXP in all" : "";
        ShowNumbers(fighter, fighter, 1);
        _power.Text = $"<size=24><color=quiet>POWER</color></size> {Power.Tell(Game, fighter)}";
        _level.Show(fighter);
        _road.Show(fighter);
        _goal?.Refresh();
        ShowNext();
        _amount.Most = fighter.level >= Fighter.HighestLevel ? 0 : Math.Max(0, Math.Min(Grit, Fighter.MostExperience - fighter.exp));
        _amount.Set(0);
        // Whoever has a skill point spends that first.
        _parts.Visible = _amount.Most > 0 && (fighter.skill_point == 0 || _savesPoints);
        ExchangeGrit();
        LevelPrice.Learn(Game, () =>
        {
            ShowNext();
            _grid.Refresh();
        });
    }

    /// <summary>The fighter's numbers on their way from what they were to what they are.</summary>
    void ShowNumbers(Fighter before, Fighter now, float share) => _stats.Text = string.Join("   ", NumbersOf(before).Zip(NumbersOf(now)).Select(stat =>
    {
        var gained = stat.First.Gained + (int)MathF.Round((stat.Second.Gained - stat.First.Gained) * share);
        var color = stat.First.Gained < stat.Second.Gained ? "gold" : "good";
        return $"<size=24><color=quiet>{stat.Second.Name}</color></size> {stat.Second.Own}{(gained > 0 ? $"<size=24><color={color}> +{gained}</color></size>" : "")}";
    }));

    (string Name, string Icon, int Own, int Gained)[] NumbersOf(Fighter fighter) => FighterWords.NumbersOf(fighter, ReadyFighter.Of(Game, fighter));

    /// <summary>After a new level the bar runs full and begins anew, and the numbers count up.</summary>
    void CountUp(Fighter before)
    {
        var (now, earned) = (_selected, before.exp);
        // A click too many shall neither pay the next level nor lead away.
        _step.Visible = false;
        _road.Show(now, isNew: true);
        Clock.Animate(_level, .7f, t =>
        {
            before.exp = earned + (int)((before.next_level_exp - earned) * t);
            _level.Show(before);
        }, Ease.Linear, () =>
        {
            _level.Show(now);
            _step.Visible = true;
            Clock.Animate(_level, 1.2f, t => ShowNumbers(before, now, t), Ease.Linear, () => Clock.After(_level, 2, () => ShowNumbers(now, now, 1)));
        });
        ShowNumbers(before, now, 0);
    }

    // The next step

    void ShowNext()
    {
        _choices.Widgets.Clear();
        _step.Widgets.Clear();
        Game.Screen.NextStep = null;
        if (_selected.skill_point > 0 && !_savesPoints) ShowSkills();
        else if (_selected.level >= Fighter.HighestLevel) ShowHighest();
        else ShowLevel();
        // A point that was kept isn't forgotten.
        if (_savesPoints && _selected.skill_point > 0) _choices.Widgets.Add(Game.Ui.IconButton("stat/SKILLPOINT", "Skill point", () =>
        {
            _savesPoints = false;
            ShowNext();
        }, ButtonRole.Normal, 60).At(0, -8).FromRight());
    }

    /// <summary>Enter takes this step, but not by the same stroke as the one before.</summary>
    void LeadTo(Button step)
    {
        Clock.Stop(_step);
        Clock.After(_step, 1, () => Game.Screen.NextStep = step);
    }

    void Title(string text) => _choices.Widgets.Add(Game.Ui.Text(text, TextStyles.SmallButton with { Color = Palette.Gold }).At(0, 8));

    /// <summary>A skill point waits: the skills that it can go to, each with what it would change. The best is proposed.</summary>
    void ShowSkills()
    {
        var (ui, fighter, ready) = (Game.Ui, _selected, ReadyFighter.Of(Game, _selected));
        Title("A SKILL POINT: WHICH SKILL GETS STRONGER?");
        var rows = new VerticalStackPanel { Spacing = 10 }.At(0, 54);
        var choices = SkillTraining.Of(Game, fighter, ready);
        var name = ui.Text("", TextStyles.BigButton with { Size = 38 }, TextAlign.Center);
        var chosen = choices.Find(choice => choice.Skill.ID == _skill) ?? choices.FirstOrDefault();
        Button? train = null;
        foreach (var choice in choices)
            rows.Widgets.Add(ui.Held(new SkillRow(Game, ready, choice.Skill, Inner, () => Propose(choice), choice, isChoice: true), () => new SkillDetail(Game, ready, choice.Skill).Open()));
        _choices.Widgets.Add(rows);
        if (chosen is not null)
        {
            train = ui.Button(name, () => _growth.TrainSkill(fighter, ready, chosen.Skill, chosen.Slot, UpdateData, Reload), ButtonRole.Primary).Sized(Inner, UpHigh);
            train.Id = "UPGRADE";
            _step.Widgets.Add(train);
            if (chosen.Helps) LeadTo(train);
            Propose(chosen);
        }
        _choices.Widgets.Add(ui.Button("LATER", () =>
        {
            _savesPoints = true;
            ShowNext();
        }, ButtonRole.Quiet, 130, 52).At(0, -8).FromRight());
        if (fighter.level < Fighter.HighestLevel) _step.Widgets.Add(LevelUp(null));
        else _step.Widgets.Add(new Panel { Height = UpHigh });

        void Propose(SkillTraining choice)
        {
            (chosen, _skill) = (choice, choice.Skill.ID);
            // Nothing calls for wasting a point.
            if (train is not null) ui.Paint(train, choice.Helps ? ButtonRole.Primary : ButtonRole.Quiet);
            name.Text = $"<size=24>SPEND THE SKILL POINT ON</size>\n{choice.Skill.name.ToUpperInvariant()}{(choice.Power > 0 ? $"   <size=30>+{choice.Power:N0} POWER" : "")}";
            foreach (var (index, row) in rows.Widgets.OfType<SkillRow>().Index()) row.Choose(choices[index] == choice);
        }
    }

    /// <summary>What the next level can bring, what it costs, and the step itself.</summary>
    void ShowLevel()
    {
        var (ui, fighter) = (Game.Ui, _selected);
        var level = fighter.level + 1;
        if (MasterCoreTree.GetCoreLevelsBenefits(fighter.element)?.FirstOrDefault(row => row.level == level)?.benefit is not { } cores) return;
        var chosen = cores.FirstOrDefault(core => core.id == (_core > 0 ? _core : CoreTreePanel.Propose(Game, fighter))) ?? cores[0];
        var cost = Game.Session.levelCosts.GetValueOrDefault(fighter.level);
        var price = new CostRow(Game, LevelPrice.Of(Game, fighter, cost));
        var forecast = new FighterForecast(Game, fighter, next => next.UpdateUpgradeCoreSlot(level, chosen.id));
        var gain = forecast.Power > 0 ? $"+{forecast.Power:N0} POWER" : "";
        if (CoreTreePanel.BringsSkillPoint(fighter, level)) gain = ShowTrainings(level, price.IsMet ? MostBars : FewBars);
        else
        {
            Title($"LEVEL {level} BRINGS ONE OF THESE: YOUR CHOICE");
            ShowCores(cores.Select(core => (level, core)), CoreState.Open, chosen);
            ShowGains(forecast, price.IsMet ? MostBars : FewBars, price.IsMet ? CoreTreePanel.DescribeNext(Game, fighter, level) : "");
        }

        _step.Widgets.Add(price.Centered());
        var up = LevelUp(price.IsMet && cost is not null ? chosen : null, gain);
        _step.Widgets.Add(up);
        LeadTo(up);
        if (cost is null || price.IsMet) return;
        var (source, next) = (GritSource.Of(Game), FindNext());
        const int gap = 16, half = (Inner - gap) / 2;
        if (next is not null)
        {
            var other = NextButton(next, ButtonRole.Primary, half, AboveHigh);
            _step.Widgets.Insert(0, new HorizontalStackPanel { Spacing = gap }.With(ui.Button(source.Way, LeadThere, ButtonRole.Quiet, half, AboveHigh), other));
            LeadTo(other);
            return;
        }
        var why = LevelPrice.MissingFor(fighter) > Grit ? source.Text : "Fights on the street and quests bring what is missing.";
        var way = ui.Button(ui.Text($"<size=22>{why}</size>\n{source.Way}", TextStyles.Button, TextAlign.Center), LeadThere, ButtonRole.Primary).Sized(Inner, AboveHigh);
        way.Id = source.Way;
        _step.Widgets.Insert(0, way);

        void LeadThere() => Game.SceneChanger.LoadScene(source.Scene);
    }

    /// <summary>What a level makes better, the most first, and what it leads to.</summary>
    void ShowGains(FighterForecast forecast, int most, string after)
    {
        const int gap = 24, wide = (Inner - gap) / 2;
        var (ui, gains) = (Game.Ui, forecast.Raised.Take(most).ToList());
        foreach (var (index, gain) in gains.Index())
            _choices.Widgets.Add(new GainBar(ui, gain, wide).At(index % 2 * (wide + gap), GainTop + index / 2 * GainBar.High));
        var notes = new VerticalStackPanel { Spacing = 6, Width = Inner }.At(0, GainTop + (gains.Count + 1) / 2 * GainBar.High + 6);
        // What gets worse is said, too, and why.
        foreach (var (text, style) in ((string, TextStyle)[])[(gains.Count == 0 ? string.Join("   ", forecast.Stats) : "", TextStyles.Body), (forecast.Warning, TextStyles.Small), ($"<color=gold>{after}", TextStyles.Small)])
            if (TextMarkup.Strip(text).Length > 0) notes.Widgets.Add(ui.Text(text, style, TextAlign.Center, Inner));
        _choices.Widgets.Add(notes);
    }

    /// <summary>The level brings a skill point. Here is what that can do, and the most that it can add.</summary>
    string ShowTrainings(int level, int most)
    {
        Title($"LEVEL {level} TRAINS ONE OF THESE SKILLS: YOUR CHOICE");
        var ready = ReadyFighter.Of(Game, _selected);
        var rows = new VerticalStackPanel { Spacing = 10 }.At(0, 54);
        var choices = SkillTraining.Of(Game, _selected, ready);
        foreach (var choice in choices.Take(most))
            rows.Widgets.Add(new SkillRow(Game, ready, choice.Skill, Inner, () => new SkillDetail(Game, ready, choice.Skill).Open(), choice, isChoice: true));
        _choices.Widgets.Add(rows);
        return choices.Select(static choice => choice.Power).DefaultIfEmpty().Max() is > 0 and var best ? $"UP TO +{best:N0} POWER" : "";
    }

    /// <summary>It is pressed several times, so nothing else that can be pressed ever stands in its place.</summary>
    /// <param name="core">What the level shall bring. Without one it can't be reached yet.</param>
    /// <param name="gain">What it adds to the fighter's power.</param>
    Button LevelUp(MasterCoreTree.CoreBenefit? core, string gain = "")
    {
        var up = Game.Ui.Button(Game.Ui.Text(gain.Length > 0 ? $"LEVEL UP   <size=30>{gain}" : "LEVEL UP", TextStyles.BigButton), () => RaiseLevel(core!), ButtonRole.Primary).Sized(Inner, UpHigh);
        (up.Id, up.Enabled) = ("LEVEL UP", core is not null);
        return up;
    }

    /// <summary>What all levels have brought, and who else can be trained.</summary>
    void ShowHighest()
    {
        Title(CoreTreePanel.HasCores(_selected) ? "WHAT THE LEVELS HAVE BROUGHT" : "THE HIGHEST LEVEL");
        if (!CoreTreePanel.HasCores(_selected)) _choices.Widgets.Add(Game.Ui.Text(CoreTreePanel.WithoutCores, TextStyles.Body, wraps: Inner).At(0, 68));
        // The odd levels have brought skill points.
        ShowCores((MasterCoreTree.GetCoreLevelsBenefits(_selected.element) ?? []).Where(static row => row.level % 2 == 0)
            .SelectMany(row => row.benefit.Where(core => core.id == _selected.GetCorePathUpgradedAtLevel(row.level)).Select(core => (row.level, core))), CoreState.Taken, null);
        var step = GrowthStep.Of(Game, _selected).First();
        var what = new HorizontalStackPanel { Spacing = 16, Height = UpHigh }.Centered().With(Game.Ui.IconImage(step.Icon, 64).Middle(),
            Game.Ui.Text(step.Describe(), TextStyles.Body with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 80).Middle());
        if ((FindNext() ?? Game.Session.fighters!.Find(static fighter => fighter.level < Fighter.HighestLevel)) is { } next)
            _step.Widgets.Add(NextButton(next, ButtonRole.Normal, Inner, 84));
        _step.Widgets.Add(Game.Ui.Button(step.Name, () => SelectedFighter.GoBetween(Game, step.Prepare(Game)), ButtonRole.Primary, Inner, AboveHigh));
        _step.Widgets.Add(what);
    }

    /// <summary>Somebody else who can grow now.</summary>
    Fighter? FindNext() => GrowthStep.FindTrainee(Game, except: _selected);

    Button NextButton(Fighter next, ButtonRole role, int width, int height) => Game.Ui.Button($"NEXT: {TextMarkup.Plain(next.name)}", () => OnSelectFighter(next), role, width, height);

    void ShowCores(IEnumerable<(int Level, MasterCoreTree.CoreBenefit Core)> cores, CoreState state, MasterCoreTree.CoreBenefit? chosen)
    {
        var row = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 68).Centered();
        foreach (var (level, core) in cores) row.Widgets.Add(new CoreSlot(Game.Ui, level, core, state, core == chosen, () =>
        {
            if (state == CoreState.Taken) SelectedFighter.ShowCores(Game);
            else Choose(core.id);
        }));
        _choices.Widgets.Add(row);
    }

    void Choose(int core)
    {
        _core = core;
        ShowNext();
    }

    /// <summary>Shows how much experience the chosen amount gives, and how much GRIT is left.</summary>
    void ExchangeGrit()
    {
        _split.Text = $"<color=good>+{_amount.Amount:N0} EXP</color>   {Grit - _amount.Amount:N0} GRIT left";
        // One way to the next level is in sight. The other one shows itself to whoever moves the slider, and the bar fills with it.
        (_split.Visible, _hint.Visible, _train.Visible) = (_amount.Amount > 0, _amount.Amount == 0, _amount.Amount > 0);
        var then = _selected.Copy();
        then.exp = Math.Min(_selected.exp + _amount.Amount, Math.Max(_selected.exp, _selected.next_level_exp));
        _level.Show(then);
        // Drawn by the time that it is wanted.
        if (_amount.Amount > 0) _outline ??= Game.Films.Get(FighterLooks.Of(_selected), FigureFinish.Outlined).Prepare(FigurePose.Idle, FigurePose.AtkMid);
    }
}
