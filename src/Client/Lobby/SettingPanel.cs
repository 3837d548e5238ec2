using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Lobby;

/// <summary>Volumes, the player's name, and the way out.</summary>
public sealed class SettingPanel(GameHost game, Action rename, Action logOut)
{
    public void Open()
    {
        var ui = game.Ui;
        var window = ui.Panel(ui.Frames.Window, 44);
        var rows = new VerticalStackPanel { Spacing = 26, Width = 860 };
        var title = ui.Text("SETTINGS", TextStyles.Title, TextAlign.Center);
        title.HorizontalAlignment = HorizontalAlignment.Center;
        rows.Widgets.Add(title);
        rows.Widgets.Add(Volume("Music", game.Sound.BGMVolume, value => game.Sound.BGMVolume = value, game.Sound.IsBGMMuted, on => game.Sound.IsBGMMuted = !on));
        rows.Widgets.Add(Volume("Sounds", game.Sound.SFXVolume, value => game.Sound.SFXVolume = value, game.Sound.IsSFXMuted, on => game.Sound.IsSFXMuted = !on));
        rows.Widgets.Add(ui.Text("Full screen: F11   Back: Escape", TextStyles.Small));
        var buttons = new HorizontalStackPanel { Spacing = 20, HorizontalAlignment = HorizontalAlignment.Center };
        buttons.Widgets.Add(ui.Button("CHANGE NAME", Then(rename), ButtonRole.Normal, 270));
        buttons.Widgets.Add(ui.Button("LOG OUT", Then(logOut), ButtonRole.Quiet, 250));
        buttons.Widgets.Add(ui.Button("CLOSE", () => game.Screen.Close(window), ButtonRole.Primary, 250));
        rows.Widgets.Add(buttons);
        window.Widgets.Add(rows);
        game.Screen.Open(window);

        Action Then(Action action) => () =>
        {
            game.Screen.Close(window);
            action();
        };
    }

    HorizontalStackPanel Volume(string name, float value, Action<float> onChange, bool muted, Action<bool> onSwitch)
    {
        var row = new HorizontalStackPanel { Spacing = 26 };
        var toggle = game.Ui.Toggle(name, !muted, onSwitch);
        toggle.Width = 280;
        row.Widgets.Add(toggle);
        row.Widgets.Add(game.Ui.Slider(value, onChange));
        return row;
    }
}
