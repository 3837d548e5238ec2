using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Roster;

/// <summary>Everything about one fighter of the player's, and all that makes it better. The player leafs through the whole roster here.</summary>
public sealed partial class FighterInfoController(GameHost game) : PlaceScene(game, new(205, 196, 235))
{
    /// <summary>Pixels a second that a fighter comes and goes.</summary>
    const float WalkSpeed = 1000;

    const float NightTime = 2.5f;

    /// <summary>What is heard when the server refuses a level or a skill.</summary>
    const string Refusal = "UI_CANCEL";

    Fighter _fighter = null!;
    bool _isWalking;

    List<Fighter> Roster => Game.Session.fighters ?? [];

    protected override string Place => "Screen/Gym";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(base.Prepare(progress), SelectedFighter.Prepare(Game));

    public override void Start()
    {
        if (SelectedFighter.Of(Game) is not { } fighter)
        {
            Game.Popups.OpenDefaultPopup("Fighters", "There is nobody in your roster yet.", GoBack);
            return;
        }
        Build();
        // A fighter that has learnt enough waits for its next core.
        var core = SelectedFighter.TakeCores(Game);
        if (core is not null || fighter.level < Fighter.HighestLevel && fighter.exp >= fighter.next_level_exp) _tabs.Selected = CoreTree;
        var item = SelectedFighter.TakeItem(Game);
        if (item is not null) _tabs.Selected = Equipment;
        SetFighter(fighter);
        if (core > 0) _tree.Choose(core.Value);
        if (item is not null) _equipment.Offer(item);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Shows another fighter, and all that the screen says of it.</summary>
    void SetFighter(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        _fighter = fighter;
        _gains.Widgets.Clear();
        ShowFigure();
        SetData();
    }

    /// <summary>After a change the session may hold a new record of the same fighter.</summary>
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

    // Leafing

    void ClickPrevious() => Walk(-1);

    void ClickNext() => Walk(1);

    /// <summary>The one goes out on this side, and the next comes in from the other. What the screen says is about the next one at once.</summary>
    void Walk(int step)
    {
        if (_isWalking) return;
        _isWalking = true;
        var leaving = _figure;
        var index = Roster.FindIndex(fighter => fighter.fighter_id == _fighter.fighter_id);
        SetFighter(Roster[(index + step + Roster.Count) % Roster.Count]);
        Move(leaving, 0, -step * Away, () => _stage.Widgets.Remove(leaving));
        Move(_figure, step * Away, 0, () => _isWalking = false);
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

    /// <summary>After a refusal: another window of the same player may have changed the fighter.</summary>
    void Reload() => _ = UseCase.Init(Left).withAction(() => Game.Backend.User.GetUserStatus(fetchFighter: true)).withSuccessAction(Refresh).excute();

    // Levels

    /// <summary>Asks what the next level costs. Until the answer is there, and when there is none, it can't be bought.</summary>
    void GetLevelUpRequire()
    {
        var asked = _fighter.fighter_id;
        if (_fighter.level >= Fighter.HighestLevel) return;
        _ = UseCase.Init(Left).withAction(() => Game.Backend.User.GetUpgradeFighterRequired(asked))
            .withErrorAction(error => Game.Popups.ShowWarnError(error.errorMessage, Refusal))
            .withSuccessAction(cost =>
            {
                if (_fighter.fighter_id != asked) return;
                _tree.ShowCost(cost);
                // The tab says so when the next level can be bought.
                _tabs.SetCount(CoreTree, _tree.IsEnough ? 1 : 0);
            }).excute();
    }

    void UpLevel(CoreSlot core)
    {
        var forecast = new FighterForecast(Game, _fighter, next => next.UpdateUpgradeCoreSlot(core.Level, core.Benefit.id));
        Game.Popups.Ask(() => Game.Backend.User.FighterLevelUpgrade(_fighter.fighter_id, core.Benefit.id, core.Level), () =>
        {
            Game.Sound.PlaySFX("UI_LEVELUP");
            _figure.AnimateLevelUp();
            DimPlace();
            // A skill point is spent on the other page.
            var bringsPoint = CoreTreePanel.BringsSkillPoint(_fighter, core.Level);
            if (bringsPoint) _tabs.Selected = Status;
            Refresh();
            _tree.Flash(core.Level);
            ShowGains($"LEVEL {core.Level}", [
                string.Join("   ", core.Benefit.benefitStat.Select(static gain => $"{FighterStat.NameOf(gain.Stat)} <color=good>{FighterStat.Amount(gain.Amount)}</color>")),
                .. forecast.HarderBlows, bringsPoint ? "Now choose the skill that gets stronger." : CoreTreePanel.DescribeNext(_fighter, core.Level)]);
        }, Reload, Refusal);
    }

    void ShowGains(string title, IEnumerable<string> gains)
    {
        _gains.Widgets.Clear();
        _gains.Widgets.Add(new GainSign(Game, Clock, title, gains.Where(static gain => gain.Length > 0)));
    }

    /// <summary>For a moment all light is on the fighter.</summary>
    void DimPlace() => Clock.Animate(_night, NightTime, t => _night.Opacity = Math.Min(1, Math.Min(t * 10, (1 - t) * 5)), Ease.Linear);

    // Skills

    void OpenSkill(Character ready, SkillCore.Skill skill)
    {
        var (fighter, index) = (_fighter.fighter_id, _fighter.skills?.FindIndex(own => own.skill_code == skill.ID) ?? -1);
        new SkillDetail(Game, ready, skill) { OnUpgrade = index < 0 ? null : () => UpgradeSkillLevel(fighter, index, ready, skill) }.Open();
    }

    /// <summary>The server counts skills from 1.</summary>
    void UpgradeSkillLevel(int fighter, int index, Character before, SkillCore.Skill skill) => Game.Popups.Ask(() => Game.Backend.User.SkillUpgrade(fighter, index + 1), () =>
    {
        Game.Sound.PlaySFX("UI_LEVELUP");
        _figure.AnimateTraining();
        Game.Popups.ShowNotice("Upgrade Successfully");
        Refresh();
        var now = ReadyFighter.Of(Game, _fighter, []);
        if (now.skillList.Find(one => one.ID == skill.ID) is { } trained)
            ShowGains($"{trained.name.ToUpperInvariant()}  LV. {trained.level}", [SkillDetail.Compare(skill, before, trained, now)]);
    }, Reload, Refusal);

    // Leaving

    void GoToGym() => SelectedFighter.GoBetween(Game, "Gym");

    void ClickDeleteFighter()
    {
        var fighter = _fighter;
        Game.Popups.OpenConfirmPopup("Confirm delete fighter", $"Delete {TextMarkup.Plain(fighter.name)} #{fighter.fighter_id}\n\n<color=quiet>Levels, cores and trained skills are lost for ever. What it wears goes back into the bag.", () => DeleteFighter(fighter), isDangerous: true);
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
        }, Reload);
    }

    /// <summary>The fighter has left, and somebody else takes the place.</summary>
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
