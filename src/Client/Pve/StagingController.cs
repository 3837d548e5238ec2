using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Pve;

/// <summary>The preparation for a battle, with the enemies, the price and rewards, and the player's team.</summary>
public sealed partial class StagingController : PlaceScene
{
    readonly Encounter _battle;
    readonly BaseStage? _stage;
    readonly List<Fighter?> _team;
    readonly int _stars;

    /// <summary>How many of ten fights the team wins here by itself, once that is known.</summary>
    int? _odds;

    public StagingController(GameHost game) : base(game, new(190, 178, 226))
    {
        // The last try here may have been a skip that was refused.
        _battle = game.Battle! with { IsSkipped = false };
        _stage = _battle.GetStage(game);
        _team = _stage is null ? [] : game.Backend.Teams.GetTeamFor(_stage)?.fighters ?? [];
        _stars = game.Backend.Stages.GetStageResultRate(_battle.Stage);
    }

    int Energy => Game.Session.userStatus?.current_energy ?? 0;

    bool HasPass => Game.Session.items?.Exists(item => item is { item_id: Item.SkipPass, amount: > 0 }) == true;

    bool HasSkippingFrame => Game.Session.userFrames?.Exists(frame => frame.CanSkip) == true;

    bool CanSkip => _stars == StageResult.AllStars && (HasSkippingFrame || HasPass);

    /// <summary>Whether the enemies are shown only as silhouettes.</summary>
    bool IsSecret => _battle.Stage.Contains("STGHell");

    protected override string Place => _stage?.bgPath ?? "";

    public override Task Prepare(IProgress<float> progress)
    {
        if (_stage is null) return Task.CompletedTask;
        Backdrop.Occasion = Surroundings.OccasionOf(_stage);
        return Task.WhenAll(
            base.Prepare(progress),
            Game.Films.Prepare(_team.OfType<Fighter>().Select(FighterLooks.Of)),
            EnemyLineUp.Prepare(Game, _stage, IsSecret));
    }

    public override void Start()
    {
        if (_stage is null)
        {
            Game.Popups.ShowWarnError("This stage is not open yet.");
            GoBack();
            return;
        }
        Game.Settings.SetString(SavedKeys.LeaderboardStage, _battle.Stage);
        Build(_stage);
        // The button that leads here often lies where the fight begins, which costs energy.
        Game.Screen.Surprise();
        _ = PlayScene.GetReady(Game, _battle, Left);
        Judge();
        _ = UseCase.Init(Left).withAction(() => Game.Backend.Stages.GetLeaderBoard(_battle.Stage, pictures: false))
            .withSuccessAction(board => ShowScore(board.users.Find(row => row.user.ToString() == Game.Session.getUserId()))).excute();
    }

    public override void Draw(SpriteBatch sprites)
    {
        if (_stage is not null) base.Draw(sprites);
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    void OnGameStartClick()
    {
        if (!CanGo()) return;
        Game.Sound.PlaySFX("UI_SELECT");
        EventDoor.Pass(Game, _battle.Stage, Begin);
    }

    void Begin() => _battle.Open(Game, () =>
    {
        Game.Backend.Get<AnalyticManager>().SendBattleStartEvent(_battle.Stage);
        if (_odds is { } odds) Game.Settings.SetInt(SavedKeys.LastOdds(Game.Session, _battle.Stage), odds);
        var hasStory = _stage!.hasCutScene && !Game.Backend.Stages.isCutSceneLoaded(_battle.Stage);
        Game.SceneChanger.LoadFight(hasStory ? "CutScene" : "Play", place: _battle.Index > 0 ? "SelectStage" : null);
    });

    /// <summary>Skips the battle and shows the rewards, for stages won with all stars. The server takes the skip pass when it pays them.</summary>
    void OnSkip()
    {
        if (!CanSkip)
        {
            Game.Popups.ShowWarnError(_stars < StageResult.AllStars ? "Win three stars here first. Then SKIP pays without a fight." : "You have no skip pass left.");
            return;
        }
        if (!CanGo()) return;
        Game.Sound.PlaySFX("UI_SELECT");
        (_battle with { IsSkipped = true }).Open(Game, ShowSkipped);
    }

    void ShowSkipped()
    {
        var result = new StageResult { isPassed = true, progress = 100, wave = 100, resultRate = _stars };
        var quests = new QuestManager { stage_id = _stage!.stageId, stage_index = _stage.stageIndex, is_skipStage = true };
        // RETRY on the result screen starts a real battle.
        new BattleReport(Game.Battle! with { IsSkipped = false }, _stage, result, quests, seconds: null).ShowBooked(Game, () =>
        {
            Game.Sound.StopBGM();
            Game.Sound.PlaySFX("GAME_VICTORY", .3f);
        });
    }

    /// <summary>Whether there is enough energy, and a fighter in the team. Otherwise the player is told what is missing.</summary>
    bool CanGo() => Encounter.HasEnergy(Game, Cost) && Encounter.CanGo(Game, _team);

    void Refill(Item charge) => Game.Popups.Ask(() => Game.Backend.User.ItemUse(charge.rid ?? 0, charge.item_id), () =>
    {
        Game.Sound.PlaySFX("UI_QUESTREWARD");
        Game.Popups.ShowNotice("Energy Boost Up!");
        _balances.Refresh();
        ShowButtons();
    });

    /// <summary>Whether the player is leaving, so that advice would come too late.</summary>
    bool IsLeaving => Left.IsCancellationRequested || Game.Scenes.IsChanging;

    /// <summary>Shows how far the team gets here by itself, and then suggests what would help. Only for the player's next fight.</summary>
    async void Judge()
    {
        if (Challenge.Ahead(Game)?.Stage != _battle.Stage || !_team.Exists(static member => member is not null)) return;
        AwaitBetter();
        if (!_stage!.isTournament && BoxStep.Find(Game) is { } boxes)
        {
            _boxes = Offer(boxes, ButtonRole.Primary);
            ShowButtons();
        }
        Game.Outlook.Look();
        if (Game.Outlook is not { Now: { } judging, Remedy: var searching }) return;
        var now = await judging;
        if (IsLeaving) return;
        _odds = now.WinsOfTen;
        if (!now.IsSafe || TellGrowth(now).Length > 0) ShowChance(now);
        // What they hold can change the advice.
        if (_boxes is not null) return;
        if (now.IsSafe)
        {
            await LevelPrice.Learn(Game);
            await OfferGrowth(now);
            return;
        }
        var remedy = await searching;
        await LevelPrice.Learn(Game);
        if (IsLeaving) return;
        if (remedy is not null)
        {
            Tell($"With {remedy.With}, it <color=good>{remedy.Odds}</color>.");
            Offer(remedy);
            return;
        }
        var canTrain = _team.Exists(static member => member?.level < Fighter.HighestLevel);
        await OfferGrowth(now, canTrain ? "Train this team, and it gets further." : "Lead it yourself, and it gets further.");
    }

    /// <summary>How many more fights the team wins than at the last try. Empty if that is none.</summary>
    string TellGrowth(Rehearsal now)
    {
        var more = now.WinsOfTen - Game.Settings.GetInt(SavedKeys.LastOdds(Game.Session, _battle.Stage), now.WinsOfTen);
        return now.TellsWins && more > 0 ? $", <color=good>{more} more than at your last try</color>" : "";
    }

    /// <summary>Whether the team would do worse here with new gear. Gear that helps in most fights can be wrong for this one.</summary>
    /// <param name="now">How far the team gets as it is.</param>
    async Task<bool> Weakens(GearStep gear, Rehearsal now) => (await Task.Run(() => Rehearsal.Judge(Game, _battle.Stage, gear.Dress(_team)))).IsToldAsWorseThan(now);

    /// <summary>Offers what makes the team stronger right now.</summary>
    /// <param name="now">How far it gets as it is.</param>
    /// <param name="otherwise">The text if there is nothing to suggest.</param>
    async Task OfferGrowth(Rehearsal now, string otherwise = "Your team is ready.")
    {
        if (IsLeaving) return;
        var step = GrowthStep.Of(Game, _team);
        if (step is GearStep gear && await Weakens(gear, now)) step = null;
        if (IsLeaving) return;
        if (step is null) Remark(otherwise);
        else Offer(step);
    }

    /// <summary>Opens the page again, with the changed team.</summary>
    void Reopen() => Game.SceneChanger.LoadSceneByText("StageDetails");

    void ClickEditTeam()
    {
        Game.Session.teamSetupType = 0;
        Game.SceneChanger.LoadScene("TeamSetup");
    }
}
