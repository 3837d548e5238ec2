/*
 * Shows the settings window and handles what its buttons change. Open builds the window once, and
 * Profile puts the shared _player row into it. After a new name or picture, ShowChange refills
 * that row in place and then tells the opener through onProfileChanged. LogOut asks first, then
 * clears what belongs to the player before it leaves for the sign-in scene.
 */
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>The settings: name and picture, volume, full screen, keys, and logging out.</summary>
public sealed class SettingPanel(GameHost game, Action onProfileChanged)
{
    /// <summary>
    /// Two buttons share a row: (900 - 24) / 2 = 438 each, and with the gap they fill the 900
    /// again.
    /// </summary>
    const int Width = 900, Gap = 24;

    readonly ProfilePicture _picture = new(game);
    readonly PlayerName _name = new(game);
    readonly HorizontalStackPanel _player = new HorizontalStackPanel { Spacing = 20 }.Middle();

    public void Open()
    {
        var ui = game.Ui;
        var analytics = game.Backend.Get<AnalyticManager>();
        // The toggle writes the consent at once, so closing the window has nothing left to save.
        var reports = ui.Toggle("Save a log of how I play", analytics.HasConsent, on => analytics.HasConsent = on);
        reports.Tooltip = $"It stays on this computer: {AnalyticManager.LogFile} in {game.Settings.Folder}";
        game.Screen.Open(ui.Window("SETTINGS", Width,
        [
            Profile(),
            .. VolumeRows.Create(ui, game.Sound, Width),
            reports,
            new HorizontalStackPanel { Spacing = Gap }.With(
                ui.Button("FULL SCREEN", game.Input.AskForFullScreen, ButtonRole.Quiet, (Width - Gap) / 2, 68),
                ui.Button("KEYS", () => KeysWindow.Open(game), ButtonRole.Quiet, (Width - Gap) / 2, 68)),
            new HorizontalStackPanel { Spacing = Gap }.Centered().With(
                ui.Button("LOG OUT", LogOut, ButtonRole.Quiet, 300, 84), ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 300, 84)),
        ]));
    }

    Panel Profile()
    {
        var ui = game.Ui;
        // Fills the row before it is shown; otherwise it would stay empty until the first change.
        ShowPlayer();
        return ui.Panel(ui.Frames.Inset, 18).Sized(Width, 128).With(_player, new HorizontalStackPanel { Spacing = 14 }.Middle().FromRight().With(
            ui.Button("NAME", () => _name.Edit(ShowChange), ButtonRole.Quiet, 150), ui.Button("PICTURE", () => _picture.Open(ShowChange), ButtonRole.Quiet, 180)));
    }

    void ShowPlayer()
    {
        _player.Widgets.Clear();
        _player.Widgets.Add(PlayerPicture.Own(game, 92).Middle());
        // The name passes through TextMarkup.Plain because this text also carries markup from
        // Wallet, which adds a second line only for addresses of at least 8 characters.
        _player.Widgets.Add(game.Ui.Text($"{TextMarkup.Plain(_name.Current)}{Wallet}", TextStyles.Subtitle).Middle());
    }

    void ShowChange()
    {
        ShowPlayer();
        onProfileChanged();
    }

    /// <summary>A recognisable part of the connected wallet's address.</summary>
    string Wallet => game.Session.userInfo?.walletAddress is { Length: >= 8 } address
        ? $"\n<size=24><color=quiet>{TextMarkup.Plain($"{address[..5]}...{address[^3..]}")}"
        : "";

    /// <summary>
    /// Loading the scene comes last, so that the sign-in screen starts with the battles cleared and
    /// the local account signed out.
    /// </summary>
    void LogOut() => game.Popups.OpenConfirmPopup("Log out?", "Your progress stays with your account.", () =>
    {
        game.Backend.User.LogOut();
        // The next player may be somebody else.
        (game.Battle, game.LastBattle) = (null, null);
        game.Relay.DisconnectWebSocket();
        // Otherwise the sign-in screen would immediately sign in the same player again.
        new LocalAccount(game.Settings, (TokenProvider.Provider)game.Settings.GetInt(SavedKeys.TokenProvider)).SignOut();
        game.SceneChanger.LoadSceneByText("Login");
    });
}
