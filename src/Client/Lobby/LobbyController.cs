using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Popups;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>The main screen, with the team, the player's balances, and the ways to all other screens.</summary>
public sealed partial class LobbyController(GameHost game) : PlaceScene(game, new(214, 206, 232), isShaded: false)
{
    const int QuickStage = 6;
    const float StatusTime = 60;

    /// <summary>How long the lobby is visible before the daily reward opens, in seconds.</summary>
    const float FirstLook = .35f;

    /// <summary>How long the profile can't be opened after a change to the lobby, in seconds.</summary>
    const float Settling = 1;

    readonly List<Banner> _news = News.Read(game);

    /// <summary>Whether the player's data has been updated. The last fight may have brought something, so the next step is only suggested after that.</summary>
    bool _hasStatus;

    List<Fighter?> Team => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    DailyLoginPanel DailyLogin => new(Game, (reward, place) =>
    {
        ShowPlayer();
        _balances.Collect((reward, place));
    });

    /// <summary>A battle without preparation. It is always on the same stage, or on the last one that is open to the player.</summary>
    Encounter QuickBattle
    {
        get
        {
            var lastOpen = (Game.Session.consul ?? new()).EndOfMap - 1;
            var stage = Math.Clamp(Math.Min(Game.Session.userStageIndex + 1, lastOpen), 1, QuickStage);
            var place = StagePlace.Find($"STG001_{stage}")!;
            return new(place.Stage)
            {
                Name = stage == QuickStage ? "The Street 6" : place.Name,
                Area = Game.Backend.Stages.GetAreaName(District.All[0].Id),
                Index = place.Index,
            };
        }
    }

    (int Normal, int Hard) Won => (Game.Session.userStageIndex, Game.Session.userStageIndexHard);

    string PlayerName => Game.Session.userInfo?.playerName ?? "";

    string BannerKey => Game.Session.getUserId() + "_BANNER_VERSION";

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), Game.Films.Prepare(Team.OfType<Fighter>().Select(FighterLooks.Of)), Picture.Prepare(Game.Pictures, Canvas.Detail),
        GrowthStep.Prepare(Game, Team.OfType<Fighter>().FirstOrDefault()),
        // The goal of the evening and the advice about crafting depend on them.
        UseCase.Init(Left).withAction(Game.Backend.Shop.GetAllRecipe).excute());

    public override void Start()
    {
        Game.Session.isPVP = false;
        (Game.Session.gameMode, Game.Session.teamSetupType) = ((int)PlayCore.GameMode.Stage, 0);
        Game.Settings.SetInt(SavedKeys.Mode, (int)PlayCore.GameMode.Stage);
        RememberName();
        Build();
        LoadStatus();
        Clock.Start(this, KeepStatus());
        LevelPrice.Learn(Game, ShowPlayer);
        var hasTeam = Team.OfType<Fighter>().Any();
        if (!hasTeam) Game.Popups.OpenDefaultPopup("Wellcome to Dorvane", "Dorvanites, let's start setup a team before start the battle!", () => Go("TeamSetup"));
        ShowBanner();
        if (hasTeam && Novelty.DailyReward.IsOpen(Game)) Clock.Start(this, QuietMoment.Await(Game, Clock, FirstLook, OfferDailyReward));
        Clock.Start(this, QuietMoment.Await(Game, Clock, 2 * FirstLook, () => OpenFight.Tell(Game)));
        Clock.Start(this, GoalFeast.AwaitLegends(Game, Clock, FirstLook));
        if (TeamGoal.IsKnown(Game)) Clock.Start(this, GoalFeast.Await(Game, Clock, 2 * FirstLook, ShowStatus));
        _ = CityView.DrawAhead(Game);
        Game.Outlook.Look();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        if (_pulsing is { } next) next.Scale = new(1 + .03f * MathF.Sin((float)Clock.Now * 5));
    }

    void OfferDailyReward()
    {
        if (DailyLogin.IsWaiting && !Game.Scenes.IsChanging) DailyLogin.Open(isAsked: false);
    }

    public override void GoBack() => Game.Popups.AskToExit();

    void OnSelectItem(Fighter fighter)
    {
        SelectedFighter.Save(Game, fighter);
        Go("FighterInfo");
    }

    void Go(string scene)
    {
        Game.Sound.PlaySFX("UI_SELECT");
        if (scene == "Gym" && Trainees.FindNext(Game) is { } trainee) SelectedFighter.Save(Game, trainee);
        Game.SceneChanger.LoadScene(scene);
    }

    /// <summary>Opens the preparation for the next battle. From a stage of the story, BACK leads to the map.</summary>
    void Take(Challenge next)
    {
        Game.Sound.PlaySFX("UI_SELECT");
        next.Choose(Game);
        Game.SceneChanger.LoadScene("StageDetails", over: next.Stage is null ? null : "SelectStage");
    }

    void GoToPlace(string scene)
    {
        // From the lobby, the leaderboards open with the events, not with the last stage.
        if (scene == "LeaderBoardNew") Game.Settings.SetString(SavedKeys.LeaderboardStage, "");
        Go(scene);
    }

    /// <summary>Asks the server to check the code. It remembers the players who have entered it.</summary>
    void CheckPassword(string password) => Game.Popups.Ask(() => Game.Backend.User.OpenDoor("ARENA", password), () => Go(Arena));

    void OpenSettings() => new SettingPanel(Game, () =>
    {
        RememberName();
        ShowPlayer();
    }).Open();

    /// <summary>Saves the name for the sign-in screen, which greets the player by it.</summary>
    void RememberName() => Game.Settings.SetString(SavedKeys.PlayerName((TokenProvider.Provider)Game.Settings.GetInt(SavedKeys.TokenProvider)), PlayerName);

    async void LoadStatus()
    {
        await ReloadUserStatus();
        if (Left.IsCancellationRequested) return;
        _hasStatus = true;
        ShowPlayer();
    }

    /// <summary>Updates the player's data regularly, because energy recovers, and a new day can begin while the lobby is open.</summary>
    IEnumerator<float> KeepStatus()
    {
        for (; ; )
        {
            yield return StatusTime;
            _ = ReloadUserStatus();
        }
    }

    /// <summary>If the server doesn't answer, the old values stay.</summary>
    Task ReloadUserStatus() => UseCase.Init(Left).withAction(async () =>
    {
        await Game.Backend.User.GetUserStatus(false);
        await Game.Backend.Quests.GetQuest();
    }).withSuccessAction(ShowStatus).excute();

    void ShowStatus()
    {
        _balances.Refresh();
        ShowPlayer();
        // The last victory may have reached the server only now.
        if (_won != Won) BuildModes();
    }

    /// <summary>The news open automatically until they have been closed once.</summary>
    void ShowBanner()
    {
        if (_news.Count > 0 && Game.Session.consul?.BANNERS_VERSION > Game.Settings.GetInt(BannerKey)) OpenBanners();
    }

    void OpenBanners() => new NewsPopup(Game, _news, () => Game.Settings.SetInt(BannerKey, Game.Session.consul?.BANNERS_VERSION ?? 0)).Open();
}
