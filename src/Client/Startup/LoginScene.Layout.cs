using DV;

namespace Dorvane.Client.Startup;

public sealed partial class LoginScene
{
    readonly Panel _controls = new();
    Meter? _bar;
    TextView? _percent;

    void Build() => Root.With(
        _controls.Centered().FromBottom(44),
        Game.Ui.Text("v." + ServerConfig.GetBuildVersion(), TextStyles.Small).FromRight(24).FromBottom(16));

    void HideControls() => _controls.Widgets.Clear();

    void Show(Widget controls)
    {
        HideControls();
        _controls.Widgets.Add(controls);
    }

    void ShowAccounts() => Show(new HorizontalStackPanel { Spacing = 26 }.With(
        Game.Ui.Button("PLAY", () => ChooseAccount(_accounts[0]), ButtonRole.Primary, 460, 124),
        Game.Ui.Button("OTHER ACCOUNT", () => ChooseAccount(_accounts[1]), ButtonRole.Quiet, 420, 100).Middle()));

    void ShowTapToStart(IAccountProvider account)
    {
        var leave = Game.Ui.Button("LOG OUT", Logout, ButtonRole.Quiet, 200, 72).Middle();
        leave.Tooltip = $"Signed in with {account.Name}";
        Show(new HorizontalStackPanel { Spacing = 26 }.With(Game.Ui.Button("TAP TO START", LogIn, ButtonRole.Primary, 560, 124), leave));
    }

    void ShowLoading()
    {
        _percent = Game.Ui.Text("", TextStyles.Subtitle).Centered();
        _bar = Game.Ui.Meter(Palette.Orange, 760, 40);
        Show(new VerticalStackPanel { Spacing = 10 }.With(_percent, _bar));
    }

    /// <summary>A share like "20%", as the calls to the server report it.</summary>
    void UpdateMessage(string message)
    {
        if (_percent is null || _bar is null || !int.TryParse(message.TrimEnd('%'), out var percent)) return;
        _percent.Text = $"Getting ready   {message}";
        _bar.Value = percent / 100f;
    }
}
