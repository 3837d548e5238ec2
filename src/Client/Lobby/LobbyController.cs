using Dorvane.Client.Engine.Scenes;
using Dorvane.Client.Fighters;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client.Lobby;

/// <summary>Home: the team, what the player owns, and the ways into the game.</summary>
public sealed partial class LobbyController(GameHost game) : Scene(game)
{
    readonly StageBackdrop _place = new(game, new(214, 206, 232)) { IsShaded = false };

    List<Fighter?> Team => Game.Backend.Teams.getCurrentTeam()?.fighters ?? [];

    string BannerKey => Game.Session.getUserId() + "_BANNER_VERSION";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        _place.Prepare("Screen/Lobby"), Game.Films.Prepare(Team.OfType<Fighter>().Select(FighterLooks.Of)));

    public override void Start()
    {
        Game.Session.isPVP = false;
        (Game.Session.gameMode, Game.Session.teamSetupType) = (1, 0);
        Build();
        if (Team.OfType<Fighter>().Any()) ShowBanner();
        else Game.Popups.OpenDefaultPopup("Welcome to Dorvane", "Dorvanites, let's start setup a team before start the battle!", () => Go("TeamSetup", "The team"));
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
        else Game.Popups.ShowWarnError($"{name} is coming soon!!");
    }

    /// <summary>News show once, until they are closed.</summary>
    void ShowBanner()
    {
        if (Game.Session.consul is not { BANNERS_VERSION: { } version } settings || Game.Settings.GetInt(BannerKey) >= version || settings.GetBanners() is not { Count: > 0 } banners) return;
        new NewsPopup(Game, banners, () => Game.Settings.SetInt(BannerKey, version)).Open();
    }

    void Rename() => Game.Popups.OpenInputPopup("Your name", "", Game.Session.userInfo?.playerName ?? "", "SAVE",
        name => name.Length == 0 ? "Please type a name first." : null,
        name => Game.Popups.Ask(() => Game.Backend.User.UpdateUserProfile(name, ""), _ => { }).ContinueWith(_ => Game.Thread.Post(ShowPlayer)));

    void LogOut() => Game.Popups.OpenConfirmPopup("Log out", "Your progress stays with your account.", () =>
    {
        Game.Backend.User.LogOut();
        Game.SceneChanger.LoadSceneByText("Login");
    });
}
