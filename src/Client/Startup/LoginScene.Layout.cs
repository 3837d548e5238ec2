using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using DV;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Startup;

public sealed partial class LoginScene
{
    readonly Panel _controls = new();
    Meter? _bar;
    TextView? _percent;

    void Build()
    {
        (_controls.HorizontalAlignment, _controls.VerticalAlignment, _controls.Top) = (HorizontalAlignment.Center, VerticalAlignment.Bottom, -44);
        Root.Widgets.Add(_controls);
        var version = Game.Ui.Text("v." + ServerConfig.GetBuildVersion(), TextStyles.Small, TextAlign.Right);
        (version.HorizontalAlignment, version.VerticalAlignment, version.Left, version.Top) = (HorizontalAlignment.Right, VerticalAlignment.Bottom, -24, -16);
        Root.Widgets.Add(version);
    }

    void HideControls() => _controls.Widgets.Clear();

    void ShowAccounts()
    {
        HideControls();
        var row = new HorizontalStackPanel { Spacing = 26 };
        row.Widgets.Add(Game.Ui.Button("PLAY", () => ChooseAccount(_accounts[0]), ButtonRole.Primary, 460, 124));
        row.Widgets.Add(Game.Ui.Button("OTHER ACCOUNT", () => ChooseAccount(_accounts[1]), ButtonRole.Quiet, 420, 124 - 24));
        row.Widgets[1].VerticalAlignment = VerticalAlignment.Center;
        _controls.Widgets.Add(row);
    }

    void ShowTapToStart(IAccountProvider account)
    {
        HideControls();
        var row = new HorizontalStackPanel { Spacing = 26 };
        row.Widgets.Add(Game.Ui.Button("TAP TO START", LogIn, ButtonRole.Primary, 560, 124));
        var leave = Game.Ui.Button("LOG OUT", Logout, ButtonRole.Quiet, 200, 72);
        leave.VerticalAlignment = VerticalAlignment.Center;
        leave.Tooltip = $"Signed in with {account.Name}";
        row.Widgets.Add(leave);
        _controls.Widgets.Add(row);
    }

    void ShowLoading()
    {
        HideControls();
        var rows = new VerticalStackPanel { Spacing = 10 };
        _percent = Game.Ui.Text("", TextStyles.Subtitle, TextAlign.Center);
        _percent.HorizontalAlignment = HorizontalAlignment.Center;
        _bar = Game.Ui.Meter(Palette.Orange, 760, 40);
        rows.Widgets.Add(_percent);
        rows.Widgets.Add(_bar);
        _controls.Widgets.Add(rows);
    }

    /// <summary>A share like "20%", as the calls to the server report it.</summary>
    void UpdateMessage(string message)
    {
        if (_percent is null || _bar is null || !int.TryParse(message.TrimEnd('%'), out var percent)) return;
        _percent.Text = $"Getting ready   {message}";
        _bar.Value = percent / 100f;
    }
}
