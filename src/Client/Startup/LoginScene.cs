using System.Data.Common;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Startup;

/// <summary>Signs the player in: loads the server's settings, then the account, and then everything for the lobby.</summary>
public sealed partial class LoginScene : Scene
{
    static readonly Encounter Lesson = new("STG000_0") { Name = "Training" };

    /// <summary>The fighters of the tutorial, which are the first two that every player gets.</summary>
    static readonly Fighter[] Beginners = [Fighter.Create(Fighter.Class.Bodyguard, 1002), Fighter.Create(Fighter.Class.AllRounder, 1001)];

    /// <summary>Their opponents in the practice battle, who are the other two.</summary>
    static readonly Fighter[] Partners = [Fighter.Create(Fighter.Class.Duelist, 1003), Fighter.Create(Fighter.Class.Trickster, 1004)];

    static readonly TextQuestion AskName = new("Welcome to the street", "Your name", "THAT'S ME") { About = "What should we call you?", Longest = TextQuestion.LongestName };

    const int Refused = 403;
    const float RetryTime = 1;

    /// <summary>The game's own server is on this computer, so it needs no connection. It only answers late while others are busy here.</summary>
    static readonly (string, string) Busy = ("The game isn't ready yet", "Your computer is very busy. Close other programs, then try again.");

    /// <summary>How often the game's own server is asked before the player hears about it.</summary>
    const int MostWaits = 20;

    readonly TitleStage _stage;
    readonly IAccountProvider[] _accounts;
    IAccountProvider? _account;
    TokenProvider? _token;
    (string Title, string Text)? _failure;
    SceneLoad? _lesson;
    bool _waitsForTap;
    int _waits;

    public LoginScene(GameHost game) : base(game)
    {
        _stage = new(game);
        _accounts = [new LocalAccount(game.Settings, TokenProvider.Provider.ELIXIR), new LocalAccount(game.Settings, TokenProvider.Provider.FIREBASE_GOOGLE)];
    }

    /// <summary>The title screen just continues.</summary>
    public override bool HasCurtain => true;

    IUserUseCase User => Game.Backend.User;

    bool HasOwnServer => Game.Options.Server.Length == 0;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(Connect(), _stage.Prepare());

    public override void Start()
    {
        _stage.AddTo(Root);
        Build();
        Game.Sound.PlaySFXFromPath("Sound/VO/001_VO_Fight_V2", .5f);
        Game.Sound.UpdateBGM("Login", 0);
        EnterGate();
        // Draws the lobby while the player is looking at the title, so that it opens quickly.
        _ = new Surroundings().Prepare(Game, "Screen/Lobby");
    }

    public override void Update(float seconds)
    {
        _stage.Update(seconds);
        if (_lesson is not null) UpdateMessage($"{20 + (int)(_lesson.Progress * 80)}%");
        // A click anywhere on the title counts, except on widgets.
        var isTapped = Game.Input.WasPressed && !Game.Screen.IsPointerOverWidget || Game.Input.WantsToGoOn;
        if (_waitsForTap && isTapped && !Game.Screen.HasPopup) LogIn();
    }

    public override void Draw(SpriteBatch sprites) => _stage.Draw();

    public override void End() => _stage.Dispose();

    public override void GoBack() => Game.Popups.AskToExit();

    // Checks before the sign-in. Until they are done, there is nothing to click

    async void EnterGate()
    {
        ShowConnecting();
        if (_failure is not null) await Connect();
        var obstacle = _failure ?? await FindObstacle();
        if (obstacle == Busy && ++_waits < MostWaits)
        {
            TryAgain();
            return;
        }
        _waits = 0;
        HideControls();
        if (obstacle is var (title, text)) Refuse(title, text);
        else Open();
    }

    /// <summary>Asks the server for its settings. Returns why nobody can sign in, or null.</summary>
    async Task<(string Title, string Text)?> FindObstacle()
    {
        Game.Session.consul = null;
        (string, string)? refusal = null;
        if (await NetworkManager.CheckInternet(Game.Backend.Get<ServerConfig>()))
            await UseCase.Init().withAction(User.FetchConsul).withErrorAction(error =>
            {
                // If the server itself has refused, it isn't the connection.
                if (error.errorCode >= 400) refusal = ("The server isn't ready", error.errorMessage);
            }).excute();
        if (Game.Session.consul is not { } settings)
            return refusal ?? (HasOwnServer ? Busy : ("No Internet connection", "Please enable your internet, then try again."));
        if (settings.IS_MAINTENANCE) return ("Server maintenance", settings.MAINTENANCE_MESSAGE);
        return settings.IsTooOld(ServerConfig.CalculateBuildVersionDigit(ServerConfig.GetBuildVersion()))
            ? ("Invalid version", "Your game version is out of date. Please update the new version") : null;
    }

    /// <summary>The game's own server needs its database file, which can be damaged or protected, or on a full disk.</summary>
    async Task Connect()
    {
        try
        {
            await Game.ConnectAsync();
            _failure = null;
        }
        catch (ProfileInUseException running)
        {
            _failure = (running.Message, "Continue in that window, or close it and try again here.");
        }
        catch (Exception failure) when (failure is DbException or IOException or UnauthorizedAccessException)
        {
            _failure = ("Your progress can't be opened", $"{failure.Message}\nIt's stored in {Game.Options.ServerFolder}\nTo start over, move that folder away.");
        }
    }

    void Refuse(string title, string text) => Game.Popups.OpenConfirmPopup(title, text, TryAgain, () => Game.Popups.AskToExit(TryAgain), "TRY AGAIN", "EXIT GAME");

    void TryAgain() => Clock.After(this, RetryTime, EnterGate);

    /// <summary>Players who are still signed in can continue immediately.</summary>
    void Open()
    {
        var last = (TokenProvider.Provider)Game.Settings.GetInt(SavedKeys.TokenProvider, (int)TokenProvider.Provider.ELIXIR);
        if (Array.Find(_accounts, account => account.Kind == last && account.IsSignedIn) is { } known) SignIn(known);
        else ShowAccounts();
        // It takes a while to choose a name.
        if (NeedsLesson) _ = PlayScene.GetReady(Game, Lesson with { Team = Beginners, Partners = Partners }, Left);
    }

    bool NeedsLesson => !Game.Options.Workshop && Game.Settings.GetInt(SavedKeys.TutorialCompleted) == 0;

    // Accounts

    /// <param name="account">The account to sign in with.</param>
    /// <param name="isOnTheWay">Whether the player has just confirmed this, and needn't be asked again.</param>
    async void SignIn(IAccountProvider account, bool isOnTheWay = false)
    {
        // Prevents a second click, which would sign in twice.
        HideControls();
        try
        {
            _token = await account.SignIn();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Game.Popups.ShowWarnError("Couldn't read your account: " + failure.Message);
            ShowAccounts();
            return;
        }
        _account = account;
        Game.Settings.SetInt(SavedKeys.TokenProvider, (int)account.Kind);
        // Only players who come from the launcher are reported to it.
        (Game.Session.elixirUserId, Game.Session.elixirNickname) = account.Kind == TokenProvider.Provider.ELIXIR ? (account.UserId, NameOf(account)) : ("", "");
        if (isOnTheWay) LogIn();
        else ShowTapToStart();
        if (account.Kind == TokenProvider.Provider.FIREBASE_GOOGLE && NameOf(account) is { Length: > 0 } name)
            Game.Popups.ShowNotice($"Welcome: {TextMarkup.Plain(name)}!");
    }

    /// <summary>New players choose a name first.</summary>
    void ChooseAccount(IAccountProvider account)
    {
        if (!account.IsNew)
        {
            SignIn(account);
            return;
        }
        Game.Popups.OpenInputPopup(AskName, name =>
        {
            Game.Settings.SetString(SavedKeys.PlayerName(account.Kind), name);
            SignIn(account, isOnTheWay: true);
        });
    }

    void Logout()
    {
        _account?.SignOut();
        (_account, _token) = (null, null);
        ShowAccounts();
    }

    /// <summary>The name that the player has just chosen, or used last time.</summary>
    string NameOf(IAccountProvider account) => Game.Settings.GetString(SavedKeys.PlayerName(account.Kind));

    // Entering the game

    void LogIn()
    {
        if (_token is not { } token) return;
        Game.Sound.PlaySFX("UI_START");
        ShowLoading();
        UpdateMessage("1%");
        _ = UseCase.Init(Left).withAction(() => User.LogInWithToken(token))
            .withUpdateAction(UpdateMessage)
            .withErrorAction(error =>
            {
                Game.Popups.ShowWarnError(error.errorMessage);
                // Only a refusal means that the account is wrong. If the server can't be reached, the player stays signed in.
                if (error.errorCode == Refused)
                {
                    Logout();
                    ShowAccounts("Login Failed: Your user ID or password is incorrect");
                }
                else ShowTapToStart();
            })
            .withSuccessAction(EnterGame).excute();
    }

    async void EnterGame()
    {
        UpdateMessage("20%");
        await SendName(NameOf(_account!));
        _ = UseCase.Init().withAction(User.GetHalvoraToken).excute();
        if (NeedsLesson && Game.Backend.Teams.getTutorialTeam().fighters.Count == Beginners.Length)
            Lesson.Open(Game, BeginLesson, onRefused: EnterLobby);
        else EnterLobby();
    }

    /// <summary>The tutorial is offered only once, even if the player leaves it early. The same progress bar continues until it begins.</summary>
    void BeginLesson()
    {
        Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
        _lesson = Game.SceneChanger.LoadSceneAsync("Play");
    }

    /// <summary>Draws the team's figures while the progress bar is still moving, so that they are there when the lobby opens.</summary>
    async void EnterLobby()
    {
        var films = (Game.Backend.Teams.getCurrentTeam()?.fighters ?? []).OfType<Fighter>().Select(fighter => Game.Films.Prepare([FighterLooks.Of(fighter)])).ToList();
        for (var done = 0; done < films.Count; done++)
        {
            await films[done];
            UpdateMessage($"{30 + (done + 1) * 60 / films.Count}%");
        }
        UpdateMessage("100%");
        Game.SceneChanger.LoadSceneAsync(SceneTable.HomeFor(Game.Options));
    }

    /// <summary>Sends the player's name to a server that doesn't know it yet.</summary>
    async Task SendName(string name)
    {
        if (name.Length == 0 || Game.Session.userInfo?.hasDefaultUsername() != true) return;
        await UseCase.Init().withAction(() => User.UpdateUserProfile(name, ""))
            .withErrorAction(error => Game.Popups.ShowWarnError("Couldn't save your name: " + error.errorMessage)).excute();
    }
}
