using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>The gym, where GRIT becomes experience and levels. It shows in advance what a level costs and brings.</summary>
public sealed partial class GymController(GameHost game) : PlaceScene(game, new(120, 112, 165))
{
    const float OutlineTime = 1.5f;

    Fighter _selected = null!;
    Task? _outline;

    /// <summary>The core that the player has chosen for the next level, or 0.</summary>
    int _core;

    /// <summary>The id of the skill that the player has marked for the next skill point, or empty.</summary>
    string _skill = "";

    /// <summary>How much the player wants to do during this visit, each more than the one before.</summary>
    enum Scope
    {
        /// <summary>Only what the gym proposes.</summary>
        OneTraining,

        /// <summary>The first training, with all skills to choose from.</summary>
        AllSkills,

        /// <summary>One training after the other, before the next fight.</summary>
        MoreTraining,

        /// <summary>Each level for itself, with all cores to choose from, and GRIT paid in any amount.</summary>
        SingleLevels,
    }

    Scope _scope;

    bool TakesSingleLevels => _scope == Scope.SingleLevels;

    /// <summary>When a button in the place of the one that trains has led to the selected fighter. At first, that was on the last screen.</summary>
    double _shownAt;

    int Grit => (int)(Game.Session.wallet?.grit ?? 0);

    protected override string Place => "Stage/BG_Training";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game));

    public override void Start()
    {
        if (SelectedFighter.Of(Game) is not { } fighter)
        {
            Game.Popups.OpenDefaultPopup("Gym", "You have no fighters to train yet.", GoBack);
            return;
        }
        _selected = fighter;
        Build();
        OnSelectFighter(fighter);
        _grid.ScrollTo(_order.IndexOf(fighter.fighter_id));
        AwaitGoal(FirstGlance);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void OnSelectFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        (_selected, _core, _skill) = (fighter, 0, "");
        _growth.Gains.Widgets.Clear();
        ShowFigure();
        UpdateData();
        // A celebration must not interrupt a player who looks through the list.
        Clock.Stop(_growth);
    }

    /// <summary>Exchanges GRIT for experience only. The level itself is a separate step.</summary>
    void ExchangeExp(int grit) => Game.Popups.Ask(() => Game.Backend.User.ExchangeExp(_selected.fighter_id, grit), trained =>
    {
        _balances.Pay(Item.Grit, _level);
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
    }, Renew);

    void RaiseLevel(int level, MasterCoreTree.CoreBenefit core)
    {
        var before = _selected.Copy();
        _growth.RaiseLevel(_selected, level, core, () =>
        {
            (_core, _trained) = (0, before.fighter_id);
            UpdateData();
            CountUp(before);
        }, Renew);
    }

    /// <summary>Outlines the fighter while it gains experience.</summary>
    void Outline(FighterView figure)
    {
        if (_outline is not { IsCompletedSuccessfully: true }) return;
        figure.Finish = FigureFinish.Outlined;
        Clock.After(figure, OutlineTime, () => figure.Finish = FigureFinish.Plain);
    }

    /// <summary>Shows the fighter anew after a refusal: in another window the player may have trained or dismissed it.</summary>
    void Renew()
    {
        if (SelectedFighter.Of(Game) is { } fighter) OnSelectFighter(fighter);
        else GoBack();
    }
}
