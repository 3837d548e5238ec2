/*
 * Builds the window with the news and fills it through Show, which the arrows and the small tiles
 * call too. Open creates the widgets, and Show then moves _current and changes the picture, title,
 * buttons and poster to match. Event and Link are worked out from _current at each reading, so the
 * buttons act on the item on display. The list needs at least one item, because Open ends by
 * showing the first.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Lobby;

/// <summary>The news of the day: one large, the others small below it.</summary>
public sealed class NewsPopup(GameHost game, IReadOnlyList<Banner> banners, Action? onClosed = null)
{
    const int Width = 1000, Height = 440, SmallWidth = 186, SmallHeight = 82;

    readonly List<Button> _small = [];

    /// <summary>Shown in place of a picture, for news about an event.</summary>
    readonly Panel _poster = new Panel().Centered().Middle();
    /// <summary>
    /// These are null until Open sets them, so Show can't run before that.
    /// </summary>
    NewsPicture _picture = null!;
    TextView _title = null!;
    Button _previous = null!, _next = null!, _more = null!, _close = null!, _event = null!;
    int _current;

    public void Open()
    {
        var ui = game.Ui;
        _picture = new(game, "", Width - 12, Height - 12);
        _previous = ui.IconButton("ui/left", "Previous", () => Show(_current - 1)).At(14, 0).Middle();
        _next = ui.IconButton("ui/right", "Next", () => Show(_current + 1)).FromRight(14);
        _title = ui.Text("", TextStyles.Subtitle, TextAlign.Center, Width);
        _more = ui.Button("READ MORE", () => game.Popups.OpenPage(Link!), width: 300, height: 84);
        _close = ui.Button("CLOSE", () => game.Screen.CloseTop(), width: 300, height: 84);
        _event = ui.Button("", () =>
        {
            // Show hides this button when there is no event, so Event has a value here. Closing
            // comes before the visit, so that CloseTop meets this window and not something opened
            // later.
            var next = Event!;
            game.Screen.CloseTop();
            next.Visit(game);
        }, ButtonRole.Primary, 300, 84);

        // The order matters: the spinner lies under the picture and is seen until that is drawn,
        // while the poster and the arrows lie above it.
        var rows = new List<Widget> { ui.Panel(ui.Frames.Inset, 6).Sized(Width, Height).With(new Spinner(ui).Centered().Middle(), _picture, _poster, _previous, _next), _title };
        if (banners.Count > 1)
        {
            var row = new HorizontalStackPanel { Spacing = 12 };
            foreach (var (index, banner) in banners.Index())
            {
                // Each pass has its own index, so each tile keeps opening its own item.
                var tile = ui.Tile(new NewsPicture(game, banner.image_url, SmallWidth - 16, SmallHeight - 16), () => Show(index), SmallWidth, SmallHeight);
                (tile.Id, tile.Padding) = ($"News {index + 1}", new(8));
                _small.Add(tile);
                row.Widgets.Add(tile);
            }
            // The last tile needs no gap after it, hence the 12 less. Five tiles take 5 * 198 - 12
            // = 978, and six would take 1176, so the row stops at 1000 and scrolls.
            rows.Add(ui.Scroll(row, Math.Min(Width, banners.Count * (SmallWidth + 12) - 12), SmallHeight + Scroller.BarRoom, isHorizontal: true).Centered());
        }
        rows.Add(new HorizontalStackPanel { Spacing = 24 }.Centered().With(_more, _close, _event));
        game.Screen.Open(ui.Window("NEWS", Width, [.. rows]), onClosed: onClosed);
        Show(0);
    }

    /// <summary>The event to which the current news item leads.</summary>
    StreetEvent? Event => EventDoor.Find(game, banners[_current]);

    Uri? Link => WebPage.Find(banners[_current].hyper_link);

    void Show(int index)
    {
        // This comes first, because Link and Event below read the item at _current.
        _current = index;
        _picture.Address = banners[index].image_url;
        _title.Text = TextMarkup.Plain(banners[index].title);
        (_previous.Visible, _next.Visible, _more.Visible) = (index > 0, index < banners.Count - 1, Link is not null);
        _event.Visible = Event is not null;
        // CLOSE is the primary button only while no event button takes that role.
        game.Ui.Paint(_close, _event.Visible ? ButtonRole.Normal : ButtonRole.Primary);
        _poster.Widgets.Clear();
        if (Event is { } next)
        {
            ((TextView)_event.Content).Text = _event.Id = $"TO {next.Name}";
            // The poster only stands in for a missing picture; an event with a picture still gets
            // its button.
            if (_picture.Address.Length == 0) _poster.Widgets.Add(Poster(next, Width - 12, Height - 12));
        }
        foreach (var (at, tile) in _small.Index()) game.Ui.Choose(tile, at == index);
    }

    /// <summary>Announces an event: its boss, what it is, and the prize.</summary>
    Panel Poster(StreetEvent one, int width, int height)
    {
        const int edge = 44;
        var ui = game.Ui;
        // The width follows from the height, which keeps the portrait's proportions. The words get
        // the rest, less an edge on both sides.
        var wide = StreetEvent.PictureWide * height / StreetEvent.PictureHigh;
        var words = new VerticalStackPanel { Spacing = 18 }.At(wide + edge, 0).Middle().With(
            ui.Text(one.Name, TextStyles.Headline), ui.Text(one.Text, TextStyles.Body, wraps: width - wide - 2 * edge));
        if (EventPrize.Of(game, one.Stage) is { } prize) words.Widgets.Add(EventPrize.Sign(game, prize, width - wide - 2 * edge - 80));
        return new Panel { Background = new SolidBrush(Palette.Night) }.Sized(width, height).With(ui.Image(one.Portrait(game), wide, height), words);
    }
}
