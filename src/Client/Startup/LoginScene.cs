using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Startup;

/// <summary>Lets the player in: the settings of the day first, then the account, then everything that the lobby shows.</summary>
public sealed partial class LoginScene : Scene
{
    const string ProviderKey = "TOKEN_PROVIDER", TutorialStage = "STG000_0";
    const int LongestName = 15;

    readonly TitleStage _stage;
    readonly NetworkManager _network;
    readonly IAccountProvider[] _accounts;
    IAccountProvider? _account;
    TokenProvider? _token;
    string _newName = "";
    bool _isOpen;

    public LoginScene(GameHost game) : base(game)
    {
        _stage = new(game);
        _network = new(game);
        _accounts =
        [
            new LocalAccount(game, TokenProvider.Provider.ELIXIR, "the first account of this computer"),
            new LocalAccount(game, TokenProvider.Provider.FIREBASE_GOOGLE, "the second account of this computer"),
        ];
    }

    IUserUseCase User => Game.Backend.User;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(Game.ConnectAsync(), _stage.Prepare());

    public override void Start()
    {
        _stage.AddTo(Root);
        Build();
        Game.Sound.PlaySFXFromPath("Sound/VO/001_VO_Fight_V2", .5f);
        Game.Sound.UpdateBGM("Login", 0);
        InitConsul();
    }

    public override void Update(float seconds) => _stage.Update(seconds);

    public override void Draw(SpriteBatch sprites) => _stage.Draw();

    public override void End() => _stage.Dispose();

    public override void GoBack() => Game.Popups.OpenConfirmPopup("Exit Game", "Are you sure you want to exit the game?", Game.Quit);

    // The gate

    void InitConsul() => Game.Popups.Ask(User.FetchConsul, _ => CheckInternetConnection(), onError: ShowOffline);

    void CheckInternetConnection()
    {
        _network.CheckInternet(ShowOffline);
        var settings = Game.Session.consul!;
        if (settings.IS_MAINTENANCE) Refuse("Server maintenance", settings.MAINTENANCE_MESSAGE);
        else if (ServerConfig.CalculateBuildVersionDigit(ServerConfig.GetBuildVersion()) < ServerConfig.CalculateBuildVersionDigit(settings.MIN_VERSION))
            Refuse("Invalid version", "Your game version is out of date. Please update the new version");
        else if (!_isOpen) Open();
    }

    void Refuse(string title, string text)
    {
        HideControls();
        Game.Popups.OpenDefaultPopup(title, text, Game.Quit, "EXIT GAME");
    }

    void ShowOffline()
    {
        if (Game.Scenes.Current != this || Game.Screen.HasPopup) return;
        Game.Popups.OpenDefaultPopup("No Internet connection", "Please enable your internet, then try again.",
            () => Clock.After(this, 1, Game.Session.consul is null ? InitConsul : CheckInternetConnection), "TRY AGAIN");
    }

    /// <summary>Who has played here before can go on at once.</summary>
    void Open()
    {
        _isOpen = true;
        var kind = (TokenProvider.Provider)Game.Settings.GetInt(ProviderKey, (int)TokenProvider.Provider.ELIXIR);
        if (Array.Find(_accounts, account => account.Kind == kind && account.IsKnown) is { } known) SignIn(known);
        else ShowAccounts();
    }

    // The account

    async void SignIn(IAccountProvider account)
    {
        try
        {
            _token = await account.SignIn();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Game.Popups.ShowWarnError("Your account could not be read: " + failure.Message);
            ShowAccounts();
            return;
        }
        _account = account;
        Game.Settings.SetInt(ProviderKey, (int)account.Kind);
        ShowTapToStart(account);
    }

    /// <summary>The first time, the player takes a name.</summary>
    void ChooseAccount(IAccountProvider account)
    {
        if (account.IsKnown)
        {
            SignIn(account);
            return;
        }
        Game.Popups.OpenInputPopup("Welcome to the street", "What shall the others call you?", "Your name", "THAT'S ME",
            name => name.Length == 0 ? "Please type a name first." : null, name =>
            {
                _newName = name;
                SignIn(account);
            }, LongestName);
    }

    void Logout()
    {
        _account?.SignOut();
        (_account, _token) = (null, null);
        ShowAccounts();
    }

    // Into the game

    void LogIn()
    {
        if (_token is not { } token) return;
        Game.Sound.PlaySFX("UI_START");
        ShowLoading();
        UpdateMessage("1%");
        _ = UseCase.Init().withAction(() => User.LogInWithToken(token))
            .withUpdateAction(UpdateMessage)
            .withErrorAction(error =>
            {
                Game.Popups.ShowWarnError(error.errorMessage);
                Logout();
            })
            .withSuccessAction(success =>
            {
                if (success.resultType == DvRusult.Type.ALL_SUCCESS) LoadFighters();
            }).excute();
    }

    /// <summary>The team's figures are drawn while the bar still moves, so that the lobby opens alive.</summary>
    async void LoadFighters()
    {
        UpdateMessage("20%");
        if (_newName.Length > 0) await UseCase.Init().withAction(() => User.UpdateUserProfile(_newName, "")).excute();
        _ = UseCase.Init().withAction(User.GetHalvoraToken).excute();
        var team = (Game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>().ToList();
        for (var done = 0; done < team.Count; done++)
        {
            await Game.Films.Prepare([FighterLooks.Of(team[done])]);
            UpdateMessage($"{30 + (done + 1) * 60 / team.Count}%");
        }
        ChangeScene();
    }

    void ChangeScene()
    {
        UpdateMessage("100%");
        if (Game.Settings.GetInt(SavedKeys.TutorialCompleted) != 0 || Game.Backend.Teams.getTutorialTeam().fighters.Count < 2)
        {
            Game.SceneChanger.LoadSceneAsync("Lobby");
            return;
        }
        NavigatetoTutorial();
    }

    void NavigatetoTutorial()
    {
        new StageChoice(TutorialStage, 0, "Training", "").Save(Game);
        _ = UseCase.Init().withAction(User.GameStart)
            .withErrorAction(_ => Game.SceneChanger.LoadSceneAsync("Lobby"))
            .withSuccessAction(success =>
            {
                if (success.resultType != DvRusult.Type.ALL_SUCCESS) return;
                Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
                Game.SceneChanger.LoadSceneReplacement("Play");
            }).excute();
    }
}
