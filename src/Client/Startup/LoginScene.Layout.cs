using DV;

namespace Dorvane.Client.Startup;

public sealed partial class LoginScene
{
    readonly Panel _controls = new();
    Meter? _bar;
    TextView? _percent;

    void Build() => Root.With(
        _controls.Centered().FromBottom(44),
        Game.Ui.Text("Dorvane\nv." + ServerConfig.GetBuildVersion(), TextStyles.Small, TextAlign.Right).FromRight(24).FromBottom(16));

    void HideControls()
    {
        _waitsForTap = false;
        Game.Screen.NextStep = null;
        Clock.Stop(_controls);
        _controls.Widgets.Clear();
    }

    void Show(Widget controls)
    {
        HideControls();
        _controls.Widgets.Add(controls);
    }

    /// <summary>Shows a waiting sign only if the server takes long, and says so if it takes very long.</summary>
    void ShowConnecting() => Clock.After(_controls, .7f, () => Show(new VerticalStackPanel { Spacing = 10 }.With(
        new Spinner(Game.Ui).Centered(), Game.Ui.Text(_waits > 0 ? "Your computer is busy. The game is still starting…" : "", TextStyles.Subtitle with { Outline = 2 }).Centered())));

    /// <param name="failure">Why the last sign-in failed, if it did.</param>
    void ShowAccounts(string failure = "")
    {
        var play = AccountButton("PLAY", _accounts[0], ButtonRole.Primary, 480);
        var row = new HorizontalStackPanel { Spacing = 26 }.With(play);
        // New players have no other account, so the second button is only shown if this one was refused.
        if (failure.Length > 0 || Array.Exists(_accounts, account => NameOf(account).Length > 0))
            row.Widgets.Add(AccountButton("OTHER ACCOUNT", _accounts[1], ButtonRole.Quiet, 420));
        Show(new VerticalStackPanel { Spacing = 14 }.With(Game.Ui.Text(failure, TextStyles.Warning).Centered(), row.Centered()));
        Game.Screen.NextStep = play;
    }

    Button AccountButton(string text, IAccountProvider account, ButtonRole role, int width)
    {
        var lines = new VerticalStackPanel().With(Game.Ui.Text(text, role == ButtonRole.Primary ? TextStyles.BigButton : TextStyles.Button).Centered());
        if (NameOf(account) is { Length: > 0 } name) lines.Widgets.Add(Game.Ui.Text("as " + TextMarkup.Plain(name), TextStyles.SmallButton).Centered());
        return Game.Ui.Button(lines, () => ChooseAccount(account), role).Sized(width, 124);
    }

    void ShowTapToStart()
    {
        const int aside = 200;
        var name = NameOf(_account!);
        // The empty place on the left keeps the large button in the middle.
        Show(new VerticalStackPanel { Spacing = 14 }.With(
            Game.Ui.Text(name.Length > 0 ? $"Ready, <color=gold>{TextMarkup.Plain(name)}</color>?" : "", TextStyles.Subtitle with { Outline = 2 }).Centered(),
            new HorizontalStackPanel { Spacing = 26 }.With(new Panel { Width = aside },
                Game.Ui.Button("TAP TO START", LogIn, ButtonRole.Primary, 560, 124), Game.Ui.Button("LOG OUT", Logout, ButtonRole.Quiet, aside).Middle())));
        _waitsForTap = true;
    }

    void ShowLoading()
    {
        _percent = Game.Ui.Text("", TextStyles.Subtitle).Centered();
        _bar = Game.Ui.Meter(Palette.Orange, 760, 40);
        _bar.IsAnimated = false;
        Show(new VerticalStackPanel { Spacing = 10 }.With(_percent, _bar));
    }

    /// <summary>Shows a progress like "20%", as reported by the operations.</summary>
    void UpdateMessage(string message)
    {
        if (_percent is null || _bar is null || !int.TryParse(message.TrimEnd('%'), out var percent)) return;
        _percent.Text = $"Getting ready   {message}";
        _bar.Value = percent / 100f;
    }
}
