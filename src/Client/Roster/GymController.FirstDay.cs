using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

// Before the first street is won, the gym asks for one choice: whom to train, and in which skill. Then it leads to the fight in which that is felt. Everything else can wait.
public sealed partial class GymController
{
    /// <summary>The first level with a skill point.</summary>
    const int FirstSkillLevel = 3;

    bool _isFirstDay;

    /// <summary>False if the usual steps have to be shown.</summary>
    bool ShowFirstDay()
    {
        if (_choosesCore || Game.Session.userStageIndex > 0) return false;
        var trained = Game.Session.fighters!.FindAll(static fighter => fighter.level > 1);
        if (trained is [{ level: FirstSkillLevel, skill_point: 0 } one]) ShowWayOut(one);
        else if (trained.Count == 0 && CatchUp.To(Game, _selected, FirstSkillLevel) is { IsMet: true, Level: FirstSkillLevel } training) ShowFirstTraining(training);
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
        var train = ui.Button(words, () => _growth.Train(training, chosen, UpdateData, Reload), ButtonRole.Primary).Sized(Inner, UpHigh);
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

    void ShowWayOut(Fighter trained)
    {
        var (ui, ready) = (Game.Ui, ReadyFighter.Of(Game, trained));
        Title($"{TextMarkup.PlainLine(trained.name).ToUpperInvariant()} IS READY");
        var rows = new VerticalStackPanel { Spacing = 24 }.At(0, 54);
        foreach (var skill in ready.skillList.Where(static skill => skill.level > 1))
            rows.Widgets.Add(new SkillRow(Game, ready, skill, Inner, () => new SkillDetail(Game, ready, skill).Open()));
        _choices.Widgets.Add(rows.With(ui.Text("Now feel the difference in the street! What you win there trains the others.", TextStyles.Body, wraps: Inner)));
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
