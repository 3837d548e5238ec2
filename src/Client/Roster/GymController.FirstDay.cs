using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// Before the first street is won, the gym asks for one choice: whom to train, and in which skill. Then it leads to the fight in which that is felt. Everything else can wait.
// Whoever looks at another fighter can train that one, too, while there is GRIT for it.
public sealed partial class GymController
{
    /// <summary>The first level with a skill point.</summary>
    const int FirstSkillLevel = 3;

    /// <summary>Seconds after which the first training can be clicked.</summary>
    const float FirstLook = 1;

    bool _isFirstDay;
    double _openedAt;

    /// <summary>There is enough GRIT for the first training of this fighter.</summary>
    bool CanStart(Fighter fighter) => fighter.level == 1 && CatchUp.To(Game, fighter, FirstSkillLevel) is { IsMet: true };

    /// <summary>False if the usual steps have to be shown.</summary>
    bool ShowFirstDay()
    {
        if (_choosesCore || Game.Session.userStageIndex > 0) return false;
        var trained = Game.Session.fighters!.FindAll(static fighter => fighter.level > 1);
        if (!trained.TrueForAll(static fighter => fighter is { level: FirstSkillLevel, skill_point: 0 })) return false;
        if (_selected.level == 1 && CatchUp.To(Game, _selected, FirstSkillLevel) is { IsMet: true } training) ShowFirstTraining(training);
        else if (trained.Count > 0) ShowWayOut();
        else return false;
        _parts.Visible = _power.Visible = false;
        if (_goal is not null) _goal.Visible = false;
        _choices.Widgets.Add(Game.Ui.Button(trained.Count == 0 ? "OTHER CHOICES" : "MORE TRAINING", () =>
        {
            _choosesCore = true;
            if (_goal is not null) _goal.Visible = true;
            UpdateData();
        }, ButtonRole.Quiet, 216, 52).At(0, -8).FromRight());
        return true;
    }

    void ShowFirstTraining(CatchUp training)
    {
        var (ui, ready) = (Game.Ui, ReadyFighter.Of(Game, _selected));
        var choices = SkillTraining.Of(Game, CatchUp.Raise(Game, _selected, training.Level), ready).FindAll(static choice => choice.Helps);
        if (choices.Count == 0) return;
        Title("WHICH SKILL GETS STRONGER?");
        var words = ui.Text("", TextStyles.BigButton with { Size = 38 }, TextAlign.Center);
        var (chosen, list) = (choices[0], new TrainingList(Game, ready, choices, Inner).At(0, 54));
        list.Clicked = Choose;
        _choices.Widgets.Add(list);
        // Whoever clicks through the result, whose button is in the same place, shall see what the GRIT is spent on.
        var train = ui.Button(words, () =>
        {
            if (Clock.Now - _openedAt > FirstLook) _growth.Train(training, chosen, UpdateData, Reload);
        }, ButtonRole.Primary).Sized(Inner, UpHigh);
        train.Id = "FIRST TRAINING";
        _step.Widgets.Add(ui.Text("GRIT pays for training. Every fight that you win brings some.", TextStyles.Body, TextAlign.Center, Inner));
        _step.Widgets.Add(train);
        LeadTo(train);
        Choose(chosen);

        void Choose(SkillTraining choice)
        {
            chosen = choice;
            words.Text = $"<size=24>{LevelPrice.Tell(training.Price)}</size>\nTRAIN {choice.Skill.name.ToUpperInvariant()}";
            list.Choose(choice);
        }
    }

    void ShowWayOut()
    {
        var (ui, ready, isTrained) = (Game.Ui, ReadyFighter.Of(Game, _selected), _selected.level > 1);
        Title(isTrained ? $"{TextMarkup.PlainLine(_selected.name).ToUpperInvariant()} IS READY" : $"WHAT {TextMarkup.PlainLine(_selected.name).ToUpperInvariant()} CAN DO");
        var rows = new VerticalStackPanel { Spacing = isTrained ? 24 : 10 }.At(0, 54);
        foreach (var skill in ready.skillList.Where(skill => !isTrained || skill.level > 1))
            rows.Widgets.Add(new SkillRow(Game, ready, skill, Inner, () => new SkillDetail(Game, ready, skill).Open()));
        var hope = Game.Session.fighters!.Exists(CanStart) ? "Or choose somebody else: there is GRIT left to train one more."
            : "What you win there trains the others.";
        _choices.Widgets.Add(rows.With(ui.Text(isTrained ? $"Now feel the difference in the street! {hope}" : "Win in the street: the GRIT from there trains the next one.", TextStyles.Body, wraps: Inner)));
        if (StoryMap.NextStage(Game, isHard: false) is not { } stage) return;
        var go = ui.Button(ui.Text($"<size=24>{StoryMap.NextTitle}</size>\n{stage.stageName}", TextStyles.BigButton with { Size = 38 }, TextAlign.Center), () =>
        {
            StoryMap.Choose(Game, stage);
            Game.SceneChanger.LoadSceneReplacement("StageDetails");
        }, ButtonRole.Primary).Sized(Inner, UpHigh);
        go.Id = StoryMap.NextTitle;
        _step.Widgets.Add(go);
        LeadTo(go);
    }
}
