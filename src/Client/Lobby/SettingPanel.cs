using Dorvane.Client.Fighters;
using Dorvane.Client.Startup;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Lobby;

/// <summary>Who the player is, how loud the game is, and the way out.</summary>
public sealed class SettingPanel(GameHost game, Action onProfileChanged)
{
    const int Width = 900, LabelWidth = 300;

    readonly ProfilePicture _picture = new(game);

    public void Open()
    {
        var ui = game.Ui;
        var sound = game.Sound;
        var analytics = game.Backend.Get<AnalyticManager>();
        var reports = ui.Toggle("Write a log of how I play", analytics.HasConsent, on => analytics.HasConsent = on);
        reports.Tooltip = "It stays on this computer";
        game.Screen.Open(ui.Window("SETTINGS", Width,
            Profile(),
            Volume(ui.Text("Volume", TextStyles.Body).Middle(), sound.GlobalVolume, value => sound.GlobalVolume = value),
            Volume(ui.Toggle("Music", !sound.IsBGMMuted, on => sound.IsBGMMuted = !on), sound.BGMVolume, value => sound.BGMVolume = value),
            Volume(ui.Toggle("Sounds", !sound.IsSFXMuted, on => sound.IsSFXMuted = !on), sound.SFXVolume, value => sound.SFXVolume = value),
            reports,
            ui.Text("Full screen: F11     Back: Escape", TextStyles.Small, TextAlign.Center, Width),
            new HorizontalStackPanel { Spacing = 24 }.Centered().With(
                ui.Button("LOG OUT", Then(LogOut), ButtonRole.Quiet, 300, 84), ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 300, 84))));
    }

    Panel Profile()
    {
        var ui = game.Ui;
        var who = new HorizontalStackPanel { Spacing = 20 }.Middle();
        if (_picture.Fighter is { } fighter) who.Widgets.Add(new FaceView(ui, FighterLooks.Of(fighter), 92).Middle());
        who.Widgets.Add(ui.Text(TextMarkup.Plain(PlayerName), TextStyles.Subtitle).Middle());
        return ui.Panel(ui.Frames.Inset, 18).Sized(Width, 128).With(who, new HorizontalStackPanel { Spacing = 14 }.Middle().FromRight().With(
            ui.Button("NAME", Then(Rename), width: 150), ui.Button("PICTURE", Then(() => _picture.Open(onProfileChanged)), width: 180)));
    }

    HorizontalStackPanel Volume(Widget label, float value, Action<float> onChange)
    {
        label.Width = LabelWidth;
        return new HorizontalStackPanel { Spacing = 20 }.With(label, game.Ui.Slider(value, onChange, Width - LabelWidth - 20));
    }

    string PlayerName => game.Session.userInfo?.playerName ?? "";

    void Rename() => game.Popups.OpenInputPopup("Edit Player Name", "", "Enter player name", "SAVE", name => game.Popups.Ask(async () =>
    {
        await game.Backend.User.UpdateUserProfile(name, "");
        game.Popups.ShowNotice("From now on you are " + TextMarkup.Plain(name));
        onProfileChanged();
    }), PlayerName);

    void LogOut() => game.Popups.OpenConfirmPopup("Log out", "Your progress stays with your account.", () =>
    {
        game.Backend.User.LogOut();
        // Otherwise the same player would stand there again at once.
        new LocalAccount(game, (TokenProvider.Provider)game.Settings.GetInt(SavedKeys.TokenProvider)).SignOut();
        game.SceneChanger.LoadSceneByText("Login");
    });

    Action Then(Action action) => () =>
    {
        game.Screen.CloseTop();
        action();
    };
}
