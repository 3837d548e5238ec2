using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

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

    /// <summary>The experience to which the button trains, if that is more than the next level. The bar shows the same.</summary>
    int? _aim;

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
        // Skill points have to be spent first.
        _parts.Visible = TakesSingleLevels && _amount.Most > 0 && !isDue;
        _power.Visible = TakesSingleLevels || _selected.level >= Fighter.HighestLevel;
        if (isDue) ShowSkills(null);
        else if (LeadsToFight) ShowWayOut();
        else if (_selected.level >= Fighter.HighestLevel) ShowHighest();
        else if (!TakesSingleLevels && FindLack() is { } lack) ShowLack(lack);
        else if (NextTraining() is { } training) ShowSkills(training);
        else ShowLevel();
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
        if (SkillTraining.Best(Game, _selected) is null) return null;
        var next = _selected.level + 1;
        return LevelGains.BringsSkillPoint(_selected, next) ? CatchUp.To(Game, _selected, next) : TakesSingleLevels ? null : CatchUp.ToSkill(Game, _selected);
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

    /// <summary>The fighter's name as it stands in titles and on buttons.</summary>
    string CalledName => TextMarkup.PlainLine(_selected.name).ToUpperInvariant();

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
        var (ui, ready, level) = (Game.Ui, ReadyFighter.Of(Game, _selected), training?.Level ?? _selected.level);
        _aim = training?.AimIn(Game);
        var choices = SkillTraining.Of(Game, _selected, ready, level, _core).FindAll(static choice => choice.Helps);
        _ = TrainingBlow.Prepare(Game, _selected, choices.Select(static choice => choice.Skill));
        Title(choices.Count == 1 ? "THIS SKILL GETS STRONGER" : "WHICH SKILL GETS STRONGER?");
        if (training is not null && IsSimple && choices.Count > 1 && IsFirstTraining)
        {
            AskOpenly(training, ready, choices);
            return;
        }
        if (training is not null) OfferSteps();
        var chosen = choices.Find(choice => choice.Skill.ID == _skill) ?? choices[0];
        var words = ui.Text("", PaidButton, TextAlign.Center);
        var train = ui.Button(words, () =>
        {
            // The button that led here was in the same place, so a double click must not spend GRIT unseen.
            if (Clock.Now - _shownAt > FirstLook) Agree(level, training?.Price ?? [], () => Train(training, ready, chosen));
        }, ButtonRole.Primary).Sized(Inner, UpHigh);
        train.Id = TrainId;
        ShowStep(train, training?.Price ?? []);
        var list = ListSkills(ready, choices, level);
        list.Clicked = Mark;
        Mark(chosen);

        void Mark(SkillTraining choice)
        {
            (chosen, _skill) = (choice, choice.Skill.ID);
            var price = training is null ? "FOR THE SKILL POINT" : TellPrice(level, training.Price);
            words.Text = $"<size=28>{price}</size>\nTRAIN: <sprite=skill/{choice.Skill.ID}>{choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
        }
    }

    /// <summary>Lists the skills, and below them what comes on the way. Where that is too much for the room, it takes fewer words.</summary>
    TrainingList ListSkills(Character ready, List<SkillTraining> choices, int level)
    {
        var (rows, list) = Make(isTight: false);
        if (rows.Measure(Canvas.Bounds.Size).Y > FindRoom()) (rows, list) = Make(isTight: true);
        _choices.Widgets.Add(rows);
        return list;

        (VerticalStackPanel, TrainingList) Make(bool isTight)
        {
            var gap = isTight ? TightGap : Gap;
            var list = new TrainingList(Game, ready, choices, Inner, showsPlaces: !IsSimple, explains: !isTight, isSmall: isTight) { Spacing = gap };
            var rows = new VerticalStackPanel { Spacing = gap }.With(list);
            if (level > _selected.level + 1) ShowCores(_selected.level + 1, rows);
            return (rows, list);
        }
    }

    /// <summary>Shows in little room what a level brings beside the skill that matters more: a core, where the player can have another, and perhaps a stone.</summary>
    void ShowCores(int level, VerticalStackPanel rows)
    {
        var (ui, choices) = (Game.Ui, CoreChoice.Of(Game, CatchUp.Raise(Game, _selected, level - 1), level));
        if (choices.Count == 0) return;
        var brings = $"<color=quiet>You also get</color> {(choices.Count == 1 ? choices[0].Amounts : "one of these")}\n{LevelGains.TellGift(Game, _selected, level)}";
        rows.Widgets.Add(ui.Text(brings.TrimEnd(), TextStyles.Small with { Glyphs = ui.BuffGlyphs }, wraps: Inner));
        if (choices.Count == 1) return;
        rows.Widgets.Add(new CoreTiles(ui, _selected, choices, level, Inner, choices.Find(choice => choice.Core.id == _core) ?? choices[0], core =>
        {
            _core = core;
            ShowNext();
        }));
    }

    void Train(CatchUp? training, Character ready, SkillTraining choice)
    {
        if (training is null)
        {
            _growth.TrainSkill(_selected, ready, choice.Skill, choice.Number, UpdateData, Renew);
            return;
        }
        var before = _selected.Copy();
        if (_core > 0) training = training with { Cores = new Dictionary<int, int> { [before.level + 1] = _core } };
        _growth.Train(training, choice, () =>
        {
            (_core, _trained) = (0, before.fighter_id);
            UpdateData();
            CountUp(before);
        }, Renew);
    }
}
