using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>The page of a fighter, with everything that can improve it. The player can switch through the team here, or through the whole roster.</summary>
public sealed partial class FighterInfoController(GameHost game) : PlaceScene(game, new(205, 196, 235))
{
    /// <summary>How fast fighters walk in and out, in pixels a second.</summary>
    const float WalkSpeed = 1000;

    Fighter _fighter = null!;
    bool _isWalking;

    List<Fighter> Roster => Game.Session.fighters ?? [];

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game));

    public override void Start()
    {
        if (SelectedFighter.Of(Game) is not { } fighter)
        {
            Game.Popups.OpenDefaultPopup("Fighters", "You have no fighters yet.", GoBack);
            return;
        }
        Build();
        _tabs.Selected = Game.SceneChanger.Page;
        // With enough experience for the next level, the core tree opens first.
        if (fighter.level < Fighter.HighestLevel && fighter.exp >= fighter.next_level_exp) _tabs.Selected = CoreTree;
        SetFighter(fighter);
        if (SelectedFighter.TakeItem(Game) is { } item) Offer(item);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Shows another fighter on the whole page.</summary>
    void SetFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        _fighter = fighter;
        _growth.Gains.Widgets.Clear();
        ShowFigure();
        SetData();
    }

    /// <summary>Updates the page after a change, for which the session may hold a new record of the fighter.</summary>
    void Refresh()
    {
        _balances.Refresh();
        if (Game.Session.getFighterById(_fighter.fighter_id) is { } fighter)
        {
            _fighter = fighter;
            SetData();
        }
        else ShowInstead(0);
    }

    // Switching fighters

    void ClickPrevious() => Walk(-1);

    void ClickNext() => Walk(1);

    /// <summary>The old fighter walks out on one side, and the new one comes in from the other. The texts change at once.</summary>
    void Walk(int step)
    {
        if (_isWalking) return;
        _isWalking = true;
        var leaving = _figure;
        var order = ListInOrder();
        var index = order.FindIndex(fighter => fighter.fighter_id == _fighter.fighter_id);
        SetFighter(order[(index + step + order.Count) % order.Count]);
        Move(leaving, 0, -step * OffScreen, () => _stage.Widgets.Remove(leaving));
        Move(_figure, step * OffScreen, 0, () => _isWalking = false);
    }

    /// <summary>The fighters in the order of the arrows. If the player has come from the team screen, the team is first, as it stands there.</summary>
    List<Fighter> ListInOrder()
    {
        if (Game.Session.sceneHistory is not [.., "TeamSetup", _]) return Roster;
        // The front stands on the right.
        var team = Enumerable.Reverse(Game.Backend.Teams.getSelectedTeam()?.fighters ?? []).Select(member => Game.Session.getFighterById(member?.fighter_id)).OfType<Fighter>().ToList();
        return [.. team, .. Roster.Except(team)];
    }

    void Move(FighterView figure, int from, int to, Action then)
    {
        figure.IsMirrored = to < from;
        figure.Play(FigurePose.Walk);
        Clock.Animate(figure, Math.Abs(to - from) / WalkSpeed, t => figure.Left = FigureLeft + (int)(from + (to - from) * t), Ease.Linear, () =>
        {
            figure.IsMirrored = false;
            figure.Play(FigurePose.Idle);
            then();
        });
    }

    // Levels

    /// <summary>Asks for the price of the next level. Without an answer the level can't be bought.</summary>
    void GetLevelUpRequire()
    {
        var asked = _fighter.fighter_id;
        if (_fighter.level >= Fighter.HighestLevel) return;
        _ = UseCase.Init(Left).withAction(() => Game.Backend.User.GetUpgradeFighterRequired(asked))
            .withErrorAction(error => Game.Popups.ShowWarnError(error.errorMessage, Growth.Refusal))
            .withSuccessAction(cost =>
            {
                if (_fighter.fighter_id != asked) return;
                _tree.ShowCost(cost);
                // A badge on the tab shows that the next level can be bought.
                _tabs.SetCount(CoreTree, _tree.CanPay ? 1 : 0);
                _level.Show(_fighter);
                ShowSteps();
            }).excute();
    }

    void UpLevel(CoreSlot core) => _growth.RaiseLevel(_fighter, core.Level, core.Benefit, () =>
    {
        // Skill points are spent on the status page.
        if (SkillTraining.IsDue(Game, Game.Session.getFighterById(_fighter.fighter_id) ?? _fighter)) _tabs.Selected = Status;
        Refresh();
        _tree.Flash(core.Level);
    }, Refresh);

    void OpenSkill(Character ready, SkillCore.Skill skill) => _growth.OpenSkill(_fighter, ready, skill, Refresh, Refresh);

    // Leaving

    void GoToGym() => SelectedFighter.GoBetween(Game, "Gym");

    void ClickDeleteFighter()
    {
        var fighter = _fighter;
        Game.Popups.OpenConfirmPopup("Confirm delete fighter", $"Delete {TextMarkup.Plain(fighter.name)} #{fighter.fighter_id}\n\n<color=quiet>Levels, cores and trained skills are lost forever. Worn items go back to your bag.", () => DeleteFighter(fighter), role: ButtonRole.Danger);
    }

    void DeleteFighter(Fighter fighter)
    {
        if (fighter.generation_id != 0)
        {
            Game.Popups.OpenDefaultPopup("Fighters", "Can not delete NFT fighter.");
            return;
        }
        var index = Roster.FindIndex(one => one.fighter_id == fighter.fighter_id);
        Game.Popups.Ask(() => Game.Backend.Shop.DeleteOffChainFighter(fighter.fighter_id), () =>
        {
            Game.Popups.ShowNotice("Fighter has been terminated succesfully!");
            ShowInstead(index);
        }, Refresh);
    }

    /// <summary>Shows another fighter after this one has left the roster.</summary>
    void ShowInstead(int index)
    {
        if (Roster.Count == 0)
        {
            GoBack();
            return;
        }
        _stage.Widgets.Clear();
        SetFighter(Roster[Math.Clamp(index, 0, Roster.Count - 1)]);
    }
}
