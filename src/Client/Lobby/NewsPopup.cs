using System.Diagnostics;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Lobby;

/// <summary>The news of the day, one after the other.</summary>
public sealed class NewsPopup(GameHost game, IReadOnlyList<Banner> banners, Action onClosed)
{
    const int Width = 900;

    TextView _title = null!, _count = null!;
    Button _more = null!;
    int _current;

    public void Open()
    {
        var ui = game.Ui;
        _title = ui.Text("", TextStyles.Subtitle, TextAlign.Center, Width);
        _count = ui.Text("", TextStyles.Small).Centered();
        _more = ui.Button("READ MORE", OpenLink, width: 300).Centered();
        var buttons = new HorizontalStackPanel { Spacing = 20 }.Centered();
        if (banners.Count > 1) buttons.Widgets.Add(ui.Button("NEXT", () => Show((_current + 1) % banners.Count), ButtonRole.Quiet, 240));
        buttons.Widgets.Add(ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 240));
        game.Screen.Open(ui.Window("NEWS", Width, _title, _more, _count, buttons), closesOutside: false, onClosed: onClosed);
        Show(0);
    }

    void Show(int index)
    {
        _current = index;
        _title.Text = TextMarkup.Plain(banners[index].title);
        _count.Text = banners.Count > 1 ? $"{index + 1} of {banners.Count}" : "";
        _more.Visible = Link is not null;
    }

    /// <summary>Only pages of the web are opened, never anything else an address could start.</summary>
    Uri? Link => Uri.TryCreate(banners[_current].hyper_link, UriKind.Absolute, out var address) && (address.Scheme is "https" or "http") ? address : null;

    void OpenLink()
    {
        if (Link is { } address) Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose();
    }
}
