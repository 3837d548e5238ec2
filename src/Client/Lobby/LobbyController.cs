using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Fighters;
using Dorvane.Client.Pve;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Lobby;

/// <summary>Home: the team, what the player owns, and the ways into the game.</summary>
public sealed partial class LobbyController(GameHost game) : Scene(game)
{
    const string QuickStage = "STG001_6", QuickStageName = "The Street 6";
    const int QuickStageIndex = 6;

    internal const string Surrounding = "Screen/Lobby";

    readonly StageBackdrop _place = new(game, new(214, 206, 232)) { IsShaded = false };

    List<Fighter?> Team => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    string BannerKey => Game.Session.getUserId() + "_BANNER_VERSION";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        _place.Prepare(Surrounding), Game.Films.Prepare(Team.OfType<Fighter>().Select(FighterLooks.Of)));

    public override void Start()
    {
        Game.Session.isPVP = false;
        (Game.Session.gameMode, Game.Session.teamSetupType) = (1, 0);
        Build();
        if (Team.OfType<Fighter>().Any())
        {
            if (Game.Session.userStatus?.daily_checkin_info.is_claim == false) OpenDailyLogin();
            ShowBanner();
        }
        else Game.Popups.OpenDefaultPopup("Wellcome to Dorvane", "Dorvanites, let's start setup a team before start the battle!", () => Go("TeamSetup", "The team"));
    }

    public override void Update(float seconds) => _place.Update(seconds);

    public override void Draw(SpriteBatch sprites) => _place.Draw();

    public override void End() => _place.Dispose();

    public override void GoBack() => Game.Popups.OpenConfirmPopup("Exit Game", "Are you sure you want to exit the game?", Game.Quit);

    /// <summary>Opens a screen, or says that it isn't there yet.</summary>
    void Go(string scene, string name)
    {
        if (Game.Scenes.Has(scene))
        {
            Game.Sound.PlaySFX("UI_SELECT");
            Game.SceneChanger.LoadScene(scene);
        }
        else Game.Popups.ShowWarnError($"{name} {(name.EndsWith('s') ? "are" : "is")} coming soon!!");
    }

    /// <summary>A battle without any way there, once the player has come that far.</summary>
    void GoToPlay()
    {
        new StageChoice(QuickStage, QuickStageIndex, QuickStageName, Game.Backend.Stages.GetAreaName(StageChoice.AreaOf(QuickStage))).Save(Game);
        Game.Popups.Ask(Game.Backend.User.GameStart, _ => Game.SceneChanger.LoadSceneReplacement("Play"));
    }

    void OpenDailyLogin() => new DailyLoginPanel(Game, _balances.Refresh).Open();

    List<Banner> Banners => Game.Session.consul?.GetBanners() ?? [];

    /// <summary>News show by themselves until they have been closed once.</summary>
    void ShowBanner()
    {
        if (Banners.Count > 0 && Game.Session.consul?.BANNERS_VERSION > Game.Settings.GetInt(BannerKey)) OpenBanners();
    }

    void OpenBanners() => new NewsPopup(Game, Banners, () => Game.Settings.SetInt(BannerKey, Game.Session.consul?.BANNERS_VERSION ?? 0)).Open();
}
