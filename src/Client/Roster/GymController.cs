using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>Where fighters grow: GRIT becomes experience, and experience a level. What that costs and brings is in sight before.</summary>
public sealed partial class GymController(GameHost game) : PlaceScene(game, new(170, 160, 205))
{
    const float OutlineTime = 1.5f;

    Fighter _selected = null!;
    Task? _outline;

    /// <summary>What the next level shall bring; 0 as long as the player hasn't chosen.</summary>
    int _core;

    /// <summary>Which skill gets the next point. The one that gains most is proposed.</summary>
    string _skill = "";

    /// <summary>The player keeps the skill points of this fighter for another day.</summary>
    bool _savesPoints;

    /// <summary>Whether the player wants to see all cores on the first visit.</summary>
    bool _choosesCore;

    /// <summary>For the selected fighter as it is now. Null until its skills are shown.</summary>
    TrainingTrial? _trial;

    int Grit => (int)(Game.Session.wallet?.grit ?? 0);

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress)
    {
        // From everywhere else the player comes with somebody.
        if (Game.Scenes.CurrentName == "Lobby" && GrowthStep.FindTrainee(Game) is { } best) SelectedFighter.Save(Game, best);
        return Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game));
    }

    public override void Start()
    {
        if (SelectedFighter.Of(Game) is not { } fighter)
        {
            Game.Popups.OpenDefaultPopup("Gym", "There is nobody to train yet.", GoBack);
            return;
        }
        _selected = fighter;
        Build();
        OnSelectFighter(fighter);
        _grid.ScrollTo(Math.Max(0, Game.Session.fighters!.IndexOf(fighter)));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void OnSelectFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        (_selected, _core, _skill, _savesPoints) = (fighter, 0, "", false);
        _growth.Gains.Widgets.Clear();
        ShowFigure();
        UpdateData();
    }

    /// <summary>Only experience: the level itself comes with the next step.</summary>
    void ExchangeExp(int grit) => Game.Popups.Ask(() => Game.Backend.User.ExchangeExp(_selected.fighter_id, grit), trained =>
    {
        if (trained.fighter_lv == _selected.level)
        {
            _figure.AnimateExpRecieved(trained.recieved_exp);
            _figure.Play(FigurePose.AtkMid);
            Outline(_figure);
            Game.Sound.PlaySFX("UI_OBJECTIVE");
        }
        else
        {
            _figure.AnimateLevelUp();
            Game.Sound.PlaySFX("UI_COMPLETE");
        }
        UpdateData();
    }, Reload);

    void RaiseLevel(MasterCoreTree.CoreBenefit core)
    {
        var before = _selected.Copy();
        _growth.RaiseLevel(_selected, core, () =>
        {
            _core = 0;
            // A new point is offered even to who has kept the last one.
            _savesPoints &= !CoreTreePanel.BringsSkillPoint(before, before.level + 1);
            UpdateData();
            CountUp(before);
        }, Reload);
    }

    /// <summary>While the experience comes in, a bright line runs around the fighter.</summary>
    void Outline(FighterView figure)
    {
        if (_outline is not { IsCompletedSuccessfully: true }) return;
        figure.Finish = FigureFinish.Outlined;
        Clock.After(figure, OutlineTime, () => figure.Finish = FigureFinish.Plain);
    }

    /// <summary>What was refused may have been spent in another window already, and the fighter itself may have left.</summary>
    void Reload() => _ = UseCase.Init(Left).withAction(() => Game.Backend.User.GetUserStatus(fetchFighter: true)).withSuccessAction(() =>
    {
        if (SelectedFighter.Of(Game) is { } fighter) OnSelectFighter(fighter);
        else GoBack();
    }).excute();
}
