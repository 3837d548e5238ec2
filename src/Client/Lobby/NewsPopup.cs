using Dorvane.Rules.Records;

namespace Dorvane.Client.Lobby;

/// <summary>The news of the day: one large, the others small below it.</summary>
public sealed class NewsPopup(GameHost game, IReadOnlyList<Banner> banners, Action onClosed)
{
    const int Width = 1000, Height = 440, SmallWidth = 186, SmallHeight = 82;

    readonly List<Button> _small = [];
    NewsPicture _picture = null!;
    TextView _title = null!;
    Button _previous = null!, _next = null!, _more = null!;
    int _current;

    public void Open()
    {
        var ui = game.Ui;
        _picture = new(game, "", Width - 12, Height - 12);
        _previous = ui.IconButton("ui/left", "Previous", () => Show(_current - 1)).At(14, 0).Middle();
        _next = ui.IconButton("ui/right", "Next", () => Show(_current + 1)).FromRight(14);
        _title = ui.Text("", TextStyles.Subtitle, TextAlign.Center, Width);
        _more = ui.Button("READ MORE", () => game.Popups.OpenPage(Link!), width: 300, height: 84);

        var rows = new List<Widget> { ui.Panel(ui.Frames.Inset, 6).Sized(Width, Height).With(new Spinner(ui).Centered().Middle(), _picture, _previous, _next), _title };
        if (banners.Count > 1)
        {
            var row = new HorizontalStackPanel { Spacing = 12 };
            foreach (var (index, banner) in banners.Index())
            {
                var tile = ui.Tile(new NewsPicture(game, banner.image_url, SmallWidth - 16, SmallHeight - 16), () => Show(index), SmallWidth, SmallHeight);
                (tile.Id, tile.Padding) = ($"News {index + 1}", new(8));
                _small.Add(tile);
                row.Widgets.Add(tile);
            }
            rows.Add(ui.Scroll(row, Math.Min(Width, banners.Count * (SmallWidth + 12) - 12), SmallHeight + Scroller.BarRoom, isHorizontal: true).Centered());
        }
        rows.Add(new HorizontalStackPanel { Spacing = 24 }.Centered().With(_more, ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 300, 84)));
        game.Screen.Open(ui.Window("NEWS", Width, [.. rows]), onClosed: onClosed);
        Show(0);
    }

    Uri? Link => WebPage.Find(banners[_current].hyper_link);

    void Show(int index)
    {
        _current = index;
        _picture.Address = banners[index].image_url;
        _title.Text = TextMarkup.Plain(banners[index].title);
        (_previous.Visible, _next.Visible, _more.Visible) = (index > 0, index < banners.Count - 1, Link is not null);
        foreach (var (at, tile) in _small.Index()) game.Ui.Choose(tile, at == index);
    }
}
