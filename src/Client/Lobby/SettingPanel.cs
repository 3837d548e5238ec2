namespace Dorvane.Client.Lobby;

/// <summary>Volumes, the player's name, and the way out.</summary>
public sealed class SettingPanel(GameHost game, Action rename, Action logOut)
{
    public void Open()
    {
        var ui = game.Ui;
        var sound = game.Sound;
        game.Screen.Open(ui.Window("SETTINGS", 860,
            Volume("Music", sound.BGMVolume, value => sound.BGMVolume = value, sound.IsBGMMuted, on => sound.IsBGMMuted = !on),
            Volume("Sounds", sound.SFXVolume, value => sound.SFXVolume = value, sound.IsSFXMuted, on => sound.IsSFXMuted = !on),
            ui.Text("Full screen: F11   Back: Escape", TextStyles.Small),
            new HorizontalStackPanel { Spacing = 20 }.Centered().With(
                ui.Button("CHANGE NAME", Then(rename), width: 270), ui.Button("LOG OUT", Then(logOut), ButtonRole.Quiet, 250),
                ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 250))));

        Action Then(Action action) => () =>
        {
            game.Screen.CloseTop();
            action();
        };
    }

    HorizontalStackPanel Volume(string name, float value, Action<float> onChange, bool isMuted, Action<bool> onSwitch)
    {
        var toggle = game.Ui.Toggle(name, !isMuted, onSwitch);
        toggle.Width = 280;
        return new HorizontalStackPanel { Spacing = 26 }.With(toggle, game.Ui.Slider(value, onChange));
    }
}
