using Dorvane.Client.Fighters;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

// What a fighter can learn next, what that costs and brings, and the button that does it.
public sealed partial class GymController
{
    /// <summary>The id of the button that trains the selected fighter, whatever it says.</summary>
    const string TrainId = "LEVEL UP";

    /// <summary>Seconds after which it can be clicked.</summary>
    const float FirstLook = 1;

    /// <summary>The distance between the choices and that button, and between two choices, also where there are many words.</summary>
    const int Apart = 16, Gap = 10, TightGap = 6;

    /// <summary>The level to which the button trains if that is more than the next one, and the experience that it takes. The bar shows the same.</summary>
    (int Level, int Experience)? _aim;

    /// <summary>Its first line is the price.</summary>
    TextStyle PaidButton => TextStyles.BigButton with { Size = 38, Glyphs = Game.Ui.IconGlyphs };

    void ShowNext()
    {
        _head.Widgets.Clear();
        _choices.Widgets.Clear();
        _step.Widgets.Clear();
        Game.Screen.NextStep = null;
        _aim = null;
        Clock.Stop(_choices);
        _grid.Refresh();
        var isDue = SkillTraining.IsDue(Game, _selected);
        // Skill points have to be spent or saved first.
        _parts.Visible = _goesStepByStep && _amount.Most > 0 && (_savesPoints || !isDue);
        _power.Visible = _goesStepByStep || _selected.level >= Fighter.HighestLevel;
        if (isDue && !_savesPoints) ShowSkills(null);
        else if (LeadsToFight) ShowWayOut();
        else if (_selected.level >= Fighter.HighestLevel) ShowHighest();
        else if (!_goesStepByStep && FindLack() is { } lack) ShowLack(lack);
        else if (NextTraining() is { } training) ShowSkills(training);
        else ShowLevel();
        // A point that was kept isn't forgotten. Its button is beside the one that is already there.
        if (_savesPoints && isDue)
            _head.Widgets.Add(Game.Ui.IconButton("stat/SKILLPOINT", "Skill point", () => SavePoints(false), ButtonRole.Normal, 60).At(0, -12)
                .FromRight(_head.Widgets.OfType<Button>().Sum(static other => other.Width!.Value + 12)));
        ExchangeGrit();
        LetScroll();
    }

    /// <summary>The room for the choices between what is above them and the buttons, which have to be there already.</summary>
    int FindRoom() => High - 2 * SideEdge - (_side.Measure(Canvas.Bounds.Size).Y - _choices.Height!.Value) - _step.Measure(Canvas.Bounds.Size).Y - Apart;

    /// <summary>Choices that need more room than there is scroll, so that no button ever lies on them.</summary>
    void LetScroll()
    {
        var room = FindRoom();
        var length = _choices.Widgets.Max(static one => (int?)(one.Top + one.Measure(Canvas.Bounds.Size).Y)) ?? 0;
        if (length <= room) return;
        // They have to leave their old place first: whoever is removed from it later has no place at all.
        List<Widget> all = [.. _choices.Widgets];
        _choices.Widgets.Clear();
        var content = new Panel { Width = Inner, Height = length }.With([.. all]);
        _choices.Widgets.Add(Game.Ui.Scroll(content, Inner + Scroller.BarRoom, room));
    }

    /// <summary>The training that makes a skill stronger: the next level, or two at once if the player can pay for both. Null if there is a core to choose first.</summary>
    CatchUp? NextTraining()
    {
        if (_savesPoints || SkillTraining.Best(Game, _selected) is null) return null;
        var next = _selected.level + 1;
        return LevelGains.BringsSkillPoint(_selected, next) ? CatchUp.To(Game, _selected, next) : _goesStepByStep ? null : CatchUp.ToSkill(Game, _selected);
    }

    void SavePoints(bool saves)
    {
        _savesPoints = saves;
        ShowNext();
    }

    /// <summary>Enter takes this step, but not by the same stroke as the one before.</summary>
    /// <param name="isDear"><see cref="Screen.IsStepDear"/></param>
    void LeadTo(Button step, bool isDear = false)
    {
        Clock.Stop(_step);
        Clock.Start(_step, Offer());

        IEnumerator<float> Offer()
        {
            yield return 1;
            while (!_step.Visible) yield return .1f;
            (Game.Screen.NextStep, Game.Screen.IsStepDear) = (step, isDear);
        }
    }

    TextView Title(string text)
    {
        var title = Game.Ui.Text(text, TextStyles.SmallButton with { Color = Palette.Gold }).At(0, 2);
        _head.Widgets.Add(title);
        return title;
    }

    /// <summary>Shows the skills that can get stronger, each with what would change. The one that gains most is marked until the player chooses another.</summary>
    /// <param name="training">Pays for the level with the skill point. Null if there is a point already.</param>
    void ShowSkills(CatchUp? training)
    {
        var (ui, fighter, ready) = (Game.Ui, _selected, ReadyFighter.Of(Game, _selected));
        var level = training?.Level ?? fighter.level;
        _aim = training?.AimIn(Game);
        var choices = SkillTraining.Of(Game, fighter, ready, level, _core).FindAll(static choice => choice.Helps);
        _ = TrainingBlow.Prepare(Game, fighter, choices.Select(static choice => choice.Skill));
        Title(choices.Count == 1 ? "THIS SKILL GETS STRONGER" : "WHICH SKILL GETS STRONGER?");
        var chosen = choices.Find(choice => choice.Skill.ID == _skill) ?? choices[0];
        var isSimple = !_seesAllSkills && !Shows(Part.Steps);
        if (training is not null && isSimple && choices.Count > 1 && IsFirstTraining)
        {
            AskOpenly(training, ready, choices);
            return;
        }
        var words = ui.Text("", PaidButton, TextAlign.Center);
        var train = ui.Button(words, () =>
        {
            // The button that led here was in the same place, so a double click must not spend GRIT unseen.
            if (Clock.Now - _shownAt > FirstLook) Agree(level, training?.Price ?? [], () => Train(training, ready, chosen));
        }, ButtonRole.Primary).Sized(Inner, UpHigh);
        train.Id = TrainId;
        if (training is null) _head.Widgets.Add(ui.Button("LATER", () => SavePoints(true), ButtonRole.Quiet, 130, 52).At(0, -8).FromRight());
        else OfferSteps();
        ShowStep(train, training?.Price ?? []);
        var room = FindRoom();
        var (rows, list) = List(explains: true);
        if (IsTooHigh()) (rows, list) = List(explains: false);
        if (IsTooHigh()) (rows, list) = List(explains: false, TightGap);
        if (IsTooHigh()) (rows, list) = List(explains: false, TightGap, isTight: true);
        if (IsTooHigh()) (rows, list) = List(explains: false, TightGap, isTight: true, isSmall: true);
        _choices.Widgets.Add(rows);
        list.Clicked = choice =>
        {
            _skill = choice.Skill.ID;
            Mark(choice);
        };
        Mark(chosen);

        bool IsTooHigh() => rows.Measure(Canvas.Bounds.Size).Y > room;

        (VerticalStackPanel, TrainingList) List(bool explains, int gap = Gap, bool isTight = false, bool isSmall = false)
        {
            var list = new TrainingList(Game, ready, choices, Inner, showsPlaces: !isSimple, explains, isSmall) { Spacing = gap };
            var rows = new VerticalStackPanel { Spacing = gap }.With(list);
            if (level > fighter.level + 1) ShowCores($"On the way, level {fighter.level + 1} brings", fighter.level + 1, rows, isTight);
            return (rows, list);
        }

        void Mark(SkillTraining choice)
        {
            chosen = choice;
            words.Text = $"<size=28>{(training is null ? "FOR THE SKILL POINT" : TellPrice(level, training.Price))}</size>\nTRAIN: <sprite=skill/{choice.Skill.ID}>{choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
        }
    }

    /// <summary>Shows in little room what a level brings beside the skill that matters more: a core, where the player can have another, and perhaps a stone.</summary>
    /// <param name="isTight">There is only room for the choice itself, so each core says what it adds.</param>
    void ShowCores(string title, int level, VerticalStackPanel rows, bool isTight = false)
    {
        var (ui, choices) = (Game.Ui, CoreChoice.Of(Game, _selected, level));
        if (choices.Count == 0) return;
        var chosen = choices.Find(choice => choice.Core.id == _core) ?? choices[0];
        var gift = LevelGains.TellGift(Game, _selected, level);
        if (!isTight || choices.Count == 1)
            rows.Widgets.Add(ui.Text($"<color=quiet>{title}</color> {chosen.Amounts}{(gift.Length > 0 ? "\n" + gift : "")}", TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Inner));
        if (choices.Count == 1) return;
        rows.Widgets.Add(new CoreTiles(ui, _selected, choices, level, Inner, chosen, core =>
        {
            _core = core;
            ShowNext();
        }, choice => isTight ? choice.BriefAmounts : CoreSlot.Promise(choice.Core)));
    }

    void Train(CatchUp? training, Character ready, SkillTraining choice)
    {
        var before = _selected.Copy();
        if (training is null) _growth.TrainSkill(_selected, ready, choice.Skill, choice.Slot, UpdateData, Reload);
        else _growth.Train(_core > 0 ? training with { Cores = new Dictionary<int, int> { [before.level + 1] = _core } } : training, choice, () =>
        {
            (_core, _trained) = (0, before.fighter_id);
            UpdateData();
            CountUp(before);
        }, Reload);
    }

    /// <summary>Shows the cores that the next level can bring, and first the skill that it leads to, because that is felt most.</summary>
    void ShowLevel()
    {
        var (ui, fighter, level) = (Game.Ui, _selected, _selected.level + 1);
        var choices = CoreChoice.Of(Game, fighter, level);
        if (choices.Count == 0) return;
        var chosen = choices.Find(choice => choice.Core.id == _core) ?? choices[0];
        var rows = new VerticalStackPanel { Spacing = 10 };
        _choices.Widgets.Add(rows);
        if (LevelGains.BringsSkillPoint(fighter, level)) ShowIdleLevel(level, rows);
        else if (level == Game.Session.consul?.UltimateLevel)
        {
            ShowAim(level, rows);
            ShowCores("It also brings", level, rows);
        }
        else
        {
            ShowAim(level, rows);
            foreach (var choice in choices) rows.Widgets.Add(new CoreRow(ui, fighter, choice, level, Inner, choice == chosen && choices.Count > 1, () =>
            {
                _core = choice.Core.id;
                ShowNext();
            }));
        }

        OfferSteps();
        var cost = Game.Session.levelCosts.GetValueOrDefault(fighter.level);
        List<Cost> price = [.. LevelPrice.Of(Game, fighter, cost)];
        var up = ui.Button(ui.Text($"<size=28>{TellPrice(level, price)}</size>\nLEVEL UP", PaidButton, TextAlign.Center), () => Agree(level, price, () => RaiseLevel(chosen.Core)), ButtonRole.Primary).Sized(Inner, UpHigh);
        (up.Id, up.Enabled) = (TrainId, cost is not null);
        ShowStep(up, price);
    }

    /// <summary>Says what the level leads to: an ultimate, or a stronger skill.</summary>
    void ShowAim(int level, VerticalStackPanel rows)
    {
        if (level == Game.Session.consul?.UltimateLevel && ReadyFighter.Of(Game, _selected) is { ultimateSkill: { } ultimate } ready)
        {
            Title($"LEVEL {level} UNLOCKS THE ULTIMATE");
            rows.Widgets.Add(new SkillRow(Game, ready, ultimate, Inner, () => new SkillDetail(Game, ready, ultimate).Open(), isChoice: true));
            return;
        }
        if (ShowGift(level, rows))
        {
            Title($"LEVEL {level} BRINGS");
            return;
        }
        var training = LevelGains.BringsSkillPoint(_selected, level + 1) ? SkillTraining.Best(Game, _selected) : null;
        Title(training is null ? $"LEVEL {level} BRINGS" : $"LEVEL {level}: NEXT COMES A STRONGER SKILL");
        if (training is not null) rows.Widgets.Add(Example(training, $"Level {level + 1} then trains a skill, such as"));
    }

    /// <summary>Shows the stone that comes with the level, if there is one.</summary>
    bool ShowGift(int level, VerticalStackPanel rows)
    {
        if (LevelGift.Of(_selected, level, Game.Content) is not var (socket, stone)) return false;
        const int icon = 70, edge = 14, left = 84;
        var ui = Game.Ui;
        var gains = ui.Text(LevelGains.TellGift(Game, _selected, socket, stone),
            TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Inner - left - 2 * edge).At(left, 38);
        var content = new Panel().With(ui.IconImage($"item/{stone.item_id}", icon).Middle(),
            ui.Text($"{stone.item_name}  <size=24><color=gold>A GIFT TO WEAR", TextStyles.Subtitle with { Size = 29 }).At(left, 0), gains);
        var tile = ui.Tile(content, () => new ItemWindow(Game, stone).Open(), Inner, Math.Max(SkillRow.High, gains.Top + gains.Measure(Canvas.Bounds.Size).Y) + edge);
        (tile.Padding, tile.Id) = (new Thickness(edge, 8), "Gift");
        rows.Widgets.Add(tile);
        return true;
    }

    HorizontalStackPanel Example(SkillTraining training, string before) => new HorizontalStackPanel { Spacing = 14 }.With(Game.Ui.IconImage("skill/" + training.Skill.ID, 46).Middle(),
        Game.Ui.Text($"<color=quiet>{before}</color>\n{training.Skill.name}: {training.Gain}", TextStyles.Small with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 60).Middle());

    /// <summary>Switches between the one step that the game proposes and all that can be chosen and paid on the way.</summary>
    void OfferSteps()
    {
        if (!Shows(Part.Steps)) return;
        _head.Widgets.Add(Game.Ui.Button(_goesStepByStep ? "ALL AT ONCE" : "LEVEL BY LEVEL", () =>
        {
            (_goesStepByStep, _staysToTrain, _core, _skill) = (!_goesStepByStep, true, 0, "");
            UpdateData();
        }, ButtonRole.Quiet, 204, 52).At(0, -8).FromRight());
    }

    /// <summary>Says that a level brings a skill point for which there is no use now, and what it leads to.</summary>
    void ShowIdleLevel(int level, VerticalStackPanel rows)
    {
        var isWasted = SkillTraining.Best(Game, _selected) is null;
        Title(isWasted ? $"LEVEL {level} CHANGES NOTHING YET" : $"LEVEL {level} BRINGS ONE MORE SKILL POINT");
        if (isWasted) rows.Widgets.Add(Game.Ui.Text(LevelGains.NothingToTrain, TextStyles.Body, wraps: Inner));
        ShowUltimate(level, rows);
    }

    /// <summary>Shows the ultimate if this level unlocks it, or the next one does. Otherwise returns false.</summary>
    bool ShowUltimate(int level, VerticalStackPanel rows)
    {
        var unlocks = Game.Session.consul?.UltimateLevel;
        if (level != unlocks && level + 1 != unlocks || ReadyFighter.Of(Game, _selected) is not { ultimateSkill: { } ultimate } ready) return false;
        rows.With(Game.Ui.Text(level == unlocks ? "It unlocks the ultimate:" : $"Next is level {unlocks}, which unlocks the ultimate:", TextStyles.Small, wraps: Inner),
            new SkillRow(Game, ready, ultimate, Inner, () => new SkillDetail(Game, ready, ultimate).Open(), isChoice: true));
        return true;
    }

    /// <summary>What all levels have brought, and who else can be trained.</summary>
    void ShowHighest()
    {
        Title(LevelGains.HasCores(_selected) ? "WHAT TRAINING HAS BROUGHT" : "THE HIGHEST LEVEL");
        if (!LevelGains.HasCores(_selected)) _choices.Widgets.Add(Game.Ui.Text(LevelGains.WithoutCores, TextStyles.Body, wraps: Inner).At(0, 14));
        // The odd levels have brought skill points.
        ShowCores((MasterCoreTree.GetCoreLevelsBenefits(_selected.element) ?? []).Where(static row => row.level % 2 == 0)
            .SelectMany(row => row.benefit.Where(core => core.id == _selected.GetCorePathUpgradedAtLevel(row.level)).Select(core => (row.level, core))));
        var (step, team) = (GrowthStep.Of(Game, _selected).First(static step => step.Kind != GrowthKind.Proof), Game.Backend.Teams.GetMembers());
        var isLeaving = !Game.Advice.Staying(team).Contains(_selected) && team.Contains(_selected);
        // The fighter's own things are offered below it.
        if (GrowthStep.FindBetter(Game, team) is { } better) step = better;
        else if (!step.IsReady && GrowthStep.FindFurther(Game, team) is { } further) step = further;
        // Nobody is invited to a training that can't be paid yet.
        if (step is { Kind: GrowthKind.Bench, Fighter: { } trainee } && LevelPrice.Of(Game, trainee).ToList() is var price && price.Find(static cost => !cost.IsMet) is { } lack)
        {
            var later = NextButton(trainee, ButtonRole.Normal, Inner, AboveHigh);
            later.Content = Game.Ui.Text($"<size=24>{lack.Lack} missing for level {trainee.level + 1}</size>\nNEXT: {TextMarkup.Plain(trainee.name)}", TextStyles.Button, TextAlign.Center).Centered().Middle();
            _step.With(later, PaySource.Of(Game, lack, price).MakeButton(Game, Inner, UpHigh));
        }
        else ShowHighestStep(step);
        const int ownTop = CoreSlot.High + 38;
        if (isLeaving || GrowthStep.Of(Game, _selected).FirstOrDefault(own => own.Kind != step.Kind && own.Kind != GrowthKind.Bench) is not { } own) return;
        var go = (own with { Fighter = null }).MakeButton(Game, () => SelectedFighter.GoBetween(Game, own.Prepare(Game)), Inner - 180).At(0, ownTop + 36);
        go.Width = Inner;
        if (FindRoom() < go.Top + go.Height) return;
        if (own.Kind != GrowthKind.Proof)
            _choices.Widgets.Add(Game.Ui.Text($"WHAT STILL MAKES {TextMarkup.Plain(_selected.name.ToUpperInvariant())} STRONGER", TextStyles.Small with { Color = Palette.Gold }).At(0, ownTop));
        _choices.Widgets.Add(go);
    }

    /// <summary>Offers what helps a team or a fighter who has learnt everything, and below it what that is good for.</summary>
    void ShowHighestStep(GrowthStep step)
    {
        var what = new HorizontalStackPanel { Spacing = 16, Height = UpHigh }.Centered().With(Game.Ui.IconImage(step.Icon, 64).Middle(),
            Game.Ui.Text(step.Describe(), TextStyles.Body with { Glyphs = Game.Ui.BuffGlyphs }, wraps: Inner - 80).Middle());
        if (step.Kind != GrowthKind.Bench && Trainees.FindNext(Game, except: _selected) is { } next)
            _step.Widgets.Add(NextButton(next, ButtonRole.Normal, Inner, 84));
        // What helps in the next fight can be for somebody else.
        var about = step is { Kind: GrowthKind.Proof, Fighter: { } wearer } ? $"\n<size=26>for {TextMarkup.Plain(wearer.name)}" : "";
        _step.Widgets.Add(StepButton(step, about));
        _step.Widgets.Add(what);
    }

    Button StepButton(GrowthStep step, string about)
    {
        var go = Game.Ui.Button(Game.Ui.Text(step.Name + about, TextStyles.Button, TextAlign.Center), () => step.Take(Game, scene => SelectedFighter.GoBetween(Game, scene), UpdateData), ButtonRole.Primary).Sized(Inner, AboveHigh);
        go.Id = step.Name;
        return go;
    }

    void ShowCores(IEnumerable<(int Level, MasterCoreTree.CoreBenefit Core)> cores)
    {
        var row = new HorizontalStackPanel { Spacing = (Inner - 3 * CoreSlot.Wide) / 2 }.At(0, 14).Centered();
        foreach (var (level, core) in cores) row.Widgets.Add(new CoreSlot(Game.Ui, level, core, CoreState.Taken, isChosen: false, () => SelectedFighter.ShowCores(Game)));
        _choices.Widgets.Add(row);
    }
}
