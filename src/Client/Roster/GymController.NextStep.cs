using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

// What a fighter can learn next, what that costs and brings, and the button that does it.
public sealed partial class GymController
{
    void ShowNext()
    {
        _choices.Widgets.Clear();
        _step.Widgets.Clear();
        Game.Screen.NextStep = null;
        Clock.Stop(_choices);
        _isFirstDay = ShowFirstDay();
        _grid.Refresh();
        if (_isFirstDay) return;
        var isDue = SkillTraining.IsDue(Game, _selected);
        if (isDue && !_savesPoints) ShowSkills();
        else if (_selected.level >= Fighter.HighestLevel) ShowHighest();
        else ShowLevel();
        // A point that was kept isn't forgotten.
        if (_savesPoints && isDue)
            _choices.Widgets.Add(Game.Ui.IconButton("stat/SKILLPOINT", "Skill point", () => SavePoints(false), ButtonRole.Normal, 60).At(0, -8).FromRight());
    }

    void SavePoints(bool saves)
    {
        _savesPoints = saves;
        ShowNext();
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
        var choices = SkillTraining.Of(Game, fighter, ready).FindAll(static choice => choice.Helps);
        Title(choices.Count == 1 ? "A SKILL POINT MAKES THIS SKILL STRONGER" : "A SKILL POINT: WHICH SKILL GETS STRONGER?");
        var name = ui.Text("", TextStyles.BigButton with { Size = 38 }, TextAlign.Center);
        var chosen = choices.Find(choice => choice.Skill.ID == _skill) ?? choices[0];
        var train = ui.Button(name, () => _growth.TrainSkill(fighter, ready, chosen.Skill, chosen.Slot, UpdateData, Reload), ButtonRole.Primary).Sized(Inner, UpHigh);
        train.Id = "UPGRADE";
        var list = new TrainingList(Game, ready, choices, Inner).At(0, 54);
        list.Clicked = choice =>
        {
            _skill = choice.Skill.ID;
            Propose(choice);
        };
        _choices.Widgets.Add(list);
        // What is found out later is only shown: a choice on the screen never changes by itself.
        ShowWorth(fighter.level, choices, list);
        _step.Widgets.Add(train);
        LeadTo(train);
        Propose(chosen);
        _choices.Widgets.Add(ui.Button("LATER", () => SavePoints(true), ButtonRole.Quiet, 130, 52).At(0, -8).FromRight());
        if (fighter.level < Fighter.HighestLevel) _step.Widgets.Add(LevelUp(null));
        else _step.Widgets.Add(new Panel { Height = UpHigh });

        void Propose(SkillTraining choice)
        {
            chosen = choice;
            name.Text = $"<size=24>SPEND THE SKILL POINT ON</size>\n{choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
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
        var price = new CostRow(Game, isNamed: true, LevelPrice.Of(Game, fighter, cost));
        var forecast = new FighterForecast(Game, fighter, next => next.UpdateUpgradeCoreSlot(level, chosen.id));
        var behind = price.IsMet ? FindBehind() : null;
        var hasRoom = price.IsMet && behind is null;
        if (CoreTreePanel.BringsSkillPoint(fighter, level)) ShowTrainings(level, hasRoom ? MostBars : FewBars);
        else if (IsFirstVisit) ShowFirstLevel(forecast, level);
        else
        {
            var ultimate = level == Game.Session.consul?.UltimateLevel ? ReadyFighter.Of(Game, fighter).ultimateSkill : null;
            Title(ultimate is null ? $"LEVEL {level} BRINGS ONE OF THESE: YOUR CHOICE" : $"LEVEL {level} UNLOCKS {ultimate.name.ToUpperInvariant()}, AND ONE OF THESE");
            ShowCores(cores.Select(core => (level, core)), CoreState.Open, chosen);
            ShowGains(forecast, hasRoom ? MostBars : FewBars, hasRoom && ultimate is null ? CoreTreePanel.DescribeNext(Game, fighter, level) : "");
        }

        _step.Widgets.Add(price.Centered());
        var up = LevelUp(price.IsMet && cost is not null ? chosen : null);
        _step.Widgets.Add(up);
        // Nothing calls for getting weaker.
        if (forecast.IsWorse) ui.Paint(up, ButtonRole.Quiet);
        else if (behind is null) LeadTo(up);
        else
        {
            ui.Paint(up, ButtonRole.Normal);
            var catchUp = NextButton(behind, ButtonRole.Primary, Inner, AboveHigh);
            catchUp.Content = ui.Text($"<size=22>Level {behind.level + 1} takes only {LevelPrice.Tell(Game, behind)} there</size>\nNEXT: {TextMarkup.Plain(behind.name)}", TextStyles.Button, TextAlign.Center).Centered().Middle();
            _step.Widgets.Insert(0, catchUp);
            LeadTo(catchUp);
        }
        if (cost is not null && !price.IsMet) ShowWayToPay(LevelPrice.Of(Game, fighter, cost).First(static part => !part.IsMet));
    }

    /// <summary>Leads to where the missing currency comes from, or to somebody whose next level can be paid.</summary>
    void ShowWayToPay(Cost lack)
    {
        var (ui, source, next) = (Game.Ui, PaySource.Of(Game, lack.Name), FindNext());
        const int gap = 16, half = (Inner - gap) / 2;
        if (next is not null)
        {
            var other = NextButton(next, ButtonRole.Primary, half, AboveHigh);
            _step.Widgets.Insert(0, new HorizontalStackPanel { Spacing = gap }.With(ui.Button(source.Way, LeadThere, source.Quest is null ? ButtonRole.Quiet : ButtonRole.Normal, half, AboveHigh), other));
            LeadTo(other);
            return;
        }
        var way = ui.Button(ui.Text($"<size=22>{source.Text}</size>\n{source.Way}", TextStyles.Button, TextAlign.Center), LeadThere, ButtonRole.Primary).Sized(Inner, AboveHigh);
        way.Id = source.Way;
        _step.Widgets.Insert(0, way);
        LeadTo(way);

        void LeadThere() => source.Follow(Game);
    }

    /// <summary>Whether the player has never trained a fighter. The gym then shows a single offer without choices.</summary>
    bool IsFirstVisit => !_choosesCore && Game.Session.fighters!.TrueForAll(static fighter => fighter.level == 1) && LevelPrice.IsMet(Game, _selected);

    /// <summary>Shows the proposed core, the skill that can be trained one level later, and what GRIT is.</summary>
    void ShowFirstLevel(FighterForecast forecast, int level)
    {
        var (ui, ready, top) = (Game.Ui, ReadyFighter.Of(Game, _selected), 0);
        if (CoreTreePanel.BringsSkillPoint(_selected, level + 1) && SkillTraining.Of(Game, _selected, ready).Find(static choice => choice.Helps) is { } best)
        {
            // The stronger skill matters most, so it comes first.
            Title("TWO STEPS TO A STRONGER SKILL");
            var list = new TrainingList(Game, ready, [best], Inner).At(0, 54);
            _choices.Widgets.Add(list);
            ShowWorth(level + 1, [best], list);
            top = 54 + list.Widgets[0].Height!.Value + 18;
        }
        _choices.Widgets.Add(ui.Text($"LEVEL {level}{(top > 0 ? " IS THE FIRST" : "")}", TextStyles.SmallButton with { Color = Palette.Gold }).At(0, top + 8));
        ShowBars(forecast.Raised.Take(MostBars), top + 50);
        _choices.Widgets.Add(ui.Button("OTHER CHOICES", () =>
        {
            _choosesCore = true;
            ShowNext();
        }, ButtonRole.Quiet, 216, 52).At(0, top - 8).FromRight());
        _step.Widgets.Add(ui.Text("GRIT pays for levels. Every fight that you win brings some.", TextStyles.Body, TextAlign.Center, Inner));
    }

    void ShowBars(IEnumerable<Gain> gains, int top)
    {
        const int gap = 24, wide = (Inner - gap) / 2;
        foreach (var (index, gain) in gains.Index())
            _choices.Widgets.Add(new GainBar(Game.Ui, gain, wide).At(index % 2 * (wide + gap), top + index / 2 * GainBar.High));
    }

    /// <summary>Shows beside each skill how many more fights the team wins with it trained, as soon as that is known.</summary>
    /// <param name="level">The fighter's level when the skill point is spent.</param>
    /// <param name="choices">Those that are measured. The list may have room for only some of them.</param>
    void ShowWorth(int level, IReadOnlyList<SkillTraining> choices, TrainingList list)
    {
        if (_trial?.Level != level) _trial = new(Game, _selected, choices, level, Left);
        Clock.Start(_choices, Follow(_trial));

        IEnumerator<float> Follow(TrainingTrial trial)
        {
            while (true)
            {
                list.Tell(trial);
                if (trial.IsOver) yield break;
                yield return .1f;
            }
        }
    }

    /// <summary>What a level makes better, the most first, and what it leads to.</summary>
    void ShowGains(FighterForecast forecast, int most, string after)
    {
        var (ui, gains) = (Game.Ui, forecast.Raised.Take(most).ToList());
        ShowBars(gains, GainTop);
        var notes = new VerticalStackPanel { Spacing = 6, Width = Inner }.At(0, GainTop + (gains.Count + 1) / 2 * GainBar.High + 6);
        // What gets worse is said, too, and why.
        foreach (var (text, style) in ((string, TextStyle)[])[(gains.Count == 0 ? string.Join("   ", forecast.Stats) : "", TextStyles.Body), (forecast.Use, TextStyles.Small), (forecast.Warning, TextStyles.Small), ($"<color=gold>{after}", TextStyles.Small)])
            if (TextMarkup.Strip(text).Length > 0) notes.Widgets.Add(ui.Text(text, style, TextAlign.Center, Inner));
        _choices.Widgets.Add(notes);
    }

    /// <summary>Shows what the skill point of a level could train.</summary>
    void ShowTrainings(int level, int most)
    {
        var ready = ReadyFighter.Of(Game, _selected);
        var choices = SkillTraining.Of(Game, _selected, ready).FindAll(static choice => choice.Helps);
        if (choices.Count == 0)
        {
            Title($"LEVEL {level} CHANGES NOTHING YET");
            var rows = new VerticalStackPanel { Spacing = 10 }.At(0, 54).With(Game.Ui.Text(CoreTreePanel.NothingToTrain, TextStyles.Body, wraps: Inner));
            _choices.Widgets.Add(rows);
            if (level + 1 != Game.Session.consul?.UltimateLevel || ready.ultimateSkill is not { } ultimate) return;
            rows.With(Game.Ui.Text($"It is the last step before level {level + 1}, which unlocks the ultimate:", TextStyles.Body, wraps: Inner),
                new SkillRow(Game, ready, ultimate, Inner, () => new SkillDetail(Game, ready, ultimate).Open(), isChoice: true));
            return;
        }
        Title(choices.Count == 1 ? $"LEVEL {level} TRAINS THIS SKILL" : $"LEVEL {level} TRAINS ONE OF THESE SKILLS: YOUR CHOICE");
        var list = new TrainingList(Game, ready, choices.Take(most), Inner).At(0, 54);
        _choices.Widgets.Add(list);
        ShowWorth(level, choices, list);
    }

    /// <summary>It is pressed several times, so nothing else that can be pressed ever stands in its place.</summary>
    /// <param name="core">What the level shall bring. Without one it can't be reached yet.</param>
    Button LevelUp(MasterCoreTree.CoreBenefit? core)
    {
        var up = Game.Ui.Button("LEVEL UP", () => RaiseLevel(core!), ButtonRole.Primary, Inner, UpHigh);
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

    /// <summary>A team member at least two levels below the selected fighter, whose next level can be paid.</summary>
    Fighter? FindBehind() => (Game.Backend.Teams.getCurrentTeam()?.fighters ?? []).Select(member => Game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>()
        .Where(fighter => fighter.level <= _selected.level - 2 && LevelPrice.IsMet(Game, fighter)).MinBy(static fighter => fighter.level);

    Button NextButton(Fighter next, ButtonRole role, int width, int height) => Game.Ui.Button($"NEXT: {TextMarkup.Plain(next.name)}", () => OnSelectFighter(next), role, width, height);

    void ShowCores(IEnumerable<(int Level, MasterCoreTree.CoreBenefit Core)> cores, CoreState state, MasterCoreTree.CoreBenefit? chosen)
    {
        var row = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 68).Centered();
        foreach (var (level, core) in cores) row.Widgets.Add(new CoreSlot(Game.Ui, level, core, state, core == chosen, () =>
        {
            if (state == CoreState.Taken) SelectedFighter.ShowCores(Game);
            else Choose(core.id);
        }, state == CoreState.Open && new FighterForecast(Game, _selected, next => next.UpdateUpgradeCoreSlot(level, core.id)).IsWorse));
        _choices.Widgets.Add(row);
    }

    void Choose(int core)
    {
        _core = core;
        ShowNext();
    }
}
