using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>The gym, where GRIT becomes experience and levels. It offers one level at a time, and shows in advance what that costs and brings.</summary>
public sealed partial class GymController(GameHost game) : PlaceScene(game, new(120, 112, 165))
{
    /// <summary>Seconds for which a fighter who has gained experience is outlined.</summary>
    const float OutlineTime = 1.5f;

    /// <summary>Seconds from a new level until the next step is offered, and until a goal that it has reached is celebrated.</summary>
    const float StepPause = 2, GoalPause = 3;

    /// <summary>The legends are celebrated after a goal of the team.</summary>
    const float LegendsPause = GoalPause + .5f;

    Fighter _selected = null!;

    /// <summary>The core that the player has chosen for the next level, or 0.</summary>
    int _core;

    /// <summary>The id of the skill that the player has chosen for the next skill point, or empty.</summary>
    string _skill = "";

    protected override string Place => "Stage/BG_Training";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game), LevelPrice.Learn(Game));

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
        AwaitGoal();
        LookFirst();
    }

    /// <summary>The button that has led to this fighter can be in the same place as the one that pays, and the same key presses both.</summary>
    void LookFirst()
    {
        Game.Screen.Surprise();
        Game.Screen.Reveal(Clock, static () => true);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void OnSelectFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        _selected = fighter;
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
            _figure.Finish = FigureFinish.Outlined;
            Clock.After(_figure, OutlineTime, () => _figure.Finish = FigureFinish.Plain);
            Game.Sound.PlaySFX("UI_OBJECTIVE");
        }
        else
        {
            _figure.AnimateLevelUp();
            Game.Sound.PlaySFX("UI_COMPLETE");
        }
        UpdateData();
    }, Renew);

    /// <summary>Asks before a level that costs more than GRIT, unless the player has switched the question off.</summary>
    void Confirm(IReadOnlyCollection<Cost> price, Action pay)
    {
        if (!price.Any(static cost => cost.IsDear))
        {
            pay();
            return;
        }
        var rest = price.Select(static cost => cost with { Needed = cost.Owned - cost.Needed });
        Game.Popups.OpenConfirmPopup($"{NameInCapitals} TO LEVEL {_selected.level + 1}?",
            $"It takes {LevelPrice.Tell(price)}.\n<color=quiet>You keep</color> {LevelPrice.Tell(rest)}.", SavedKeys.LevelPaid(Game.Session), pay, comesAgain: true, isDear: true);
    }

    /// <summary>Lets GRIT fill the bar of the new level. The next step is hidden meanwhile, so that a quick second click neither buys another level nor leaves the screen.</summary>
    /// <param name="before">The fighter before the level.</param>
    void Celebrate(Fighter before)
    {
        UpdateData();
        AwaitGoal();
        _step.Visible = false;
        Clock.Start(_level, ShowStep());
        // By then, the gain has been seen.
        Game.Screen.Reveal(Clock, () => _step.Visible, look: 0);
        if (_selected.level == before.level) return;
        _balances.Pay(Item.Grit, _level);
        var earned = before.exp;
        Clock.Animate(_level, .7f, t =>
        {
            before.exp = earned + (int)((before.next_level_exp - earned) * t);
            _level.Show(before);
        }, Ease.Linear, () =>
        {
            _level.Show(_selected);
            _road.Show(_selected, isNew: true);
        });

        IEnumerator<float> ShowStep()
        {
            yield return StepPause;
            while (Clock.Now < _growth.ShownAt) yield return .1f;
            _step.Visible = true;
            // The player may already be choosing another fighter.
            Game.Screen.Surprise(new(SideLeft, Top, SideWide, High));
        }
    }

    void AwaitGoal()
    {
        Clock.Stop(_growth);
        Clock.Start(_growth, GoalFeast.Await(Game, Clock, GoalPause, UpdateData, IsShowing));
        Clock.Start(_growth, GoalFeast.AwaitLegends(Game, Clock, LegendsPause, IsShowing));

        bool IsShowing() => Clock.Now < _growth.ShownAt + StepPause;
    }

    /// <summary>Shows the fighter anew after a refusal, because the player may have trained or dismissed it in another window.</summary>
    void Renew()
    {
        if (SelectedFighter.Of(Game) is { } fighter) OnSelectFighter(fighter);
        else GoBack();
    }
}
