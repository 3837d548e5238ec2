using Dorvane.Art.Figures;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// What people say beside a fight, or what is explained, and below that what the player shall do: in one box over the heads, with the face of whoever begins.
/// Words stay until the player acts or clicks, and never come twice.
/// </summary>
public sealed class Talk
{
    /// <summary>The box lies between the row of the turns, which has up to five faces, and the buttons. Large words have room below it.</summary>
    const int Top = 12, Left = 476, Wide = 876, Room = 16, RoomAbove = 10;

    /// <summary>The speaker's face stands out of the box.</summary>
    const int FaceSize = 104, FaceEdge = 6, FaceRoom = 92;
    const int TextWidth = Wide - 2 * Room - FaceRoom;

    /// <summary>How far an arrow has to be beside the words.</summary>
    const int BesideWords = 50;

    /// <summary>A click that was meant for the last text, or for a target, doesn't take this one away, in seconds.</summary>
    const float LateClick = .25f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly Panel _box = new(), _face = new();
    readonly TextView _words, _order;
    readonly Highlight _light;
    readonly ClickSigns _signs;
    float _age;

    /// <summary>The first page that hasn't come yet.</summary>
    int _next;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="skip">Called when the player doesn't want to hear the rest.</param>
    public Talk(GameHost game, IReadOnlyList<Dialog> pages, string playerName, Action skip)
    {
        (_game, _pages, _playerName) = (game, pages, TextMarkup.Plain(playerName));
        var ui = game.Ui;
        (_light, _signs) = (new(ui), new(ui));
        _words = ui.Text("", TextStyles.Body with { Size = 28 }, wraps: TextWidth);
        _order = ui.Text("", TextStyles.Button with { Size = 33 }, TextAlign.Center, TextWidth);
        _words.Left = _order.Left = FaceRoom;
        _order.TransformOrigin = new(.5f, .5f);
        (_box.Width, _box.Padding) = (Wide, new(Room, RoomAbove));
        _box.At(Left, Top);
        _face.At(Left - FaceEdge, Top - FaceEdge / 2);
        var button = ui.Button("SKIP", () => game.Popups.OpenConfirmPopup("Skip", "Skip the whole lesson? Its fight counts as won.", skip, role: ButtonRole.Quiet), ButtonRole.Quiet, 150, 66);
        Root.With(_box.With(new VerticalStackPanel().With(_words, _order)), new ShowLayer().With(_face), _light, new ShowLayer().With(_signs), button.At(0, 22).FromRight(250));
        GoOn();
    }

    public Panel Root { get; } = new();

    /// <summary>The page in the box. Those that are said together with it are there, too.</summary>
    public Dialog Page { get; private set; } = null!;

    /// <summary>The page after that, or null at the end.</summary>
    public Dialog? Next => _next < _pages.Count ? _pages[_next] : null;

    /// <summary>There are words that the player hasn't played on from.</summary>
    public bool HasWords { get; private set; }

    /// <summary>What the player shall do now, and why. It stays until that is done.</summary>
    public string Order
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            (_order.Text, _order.Visible) = ("<color=yellow>" + value, value.Length > 0);
        }
    } = "";

    /// <summary>There is something to read.</summary>
    public bool IsShown { get; private set; }

    /// <summary>The player can have read the words.</summary>
    public bool CanGoOn => IsShown && _age >= LateClick;

    /// <summary>The player has clicked on the words.</summary>
    public bool IsClicked => _game.Input.WasPressed && CanGoOn && Place.Contains(_game.Input.Position);

    /// <summary>Where the box is on the canvas.</summary>
    public Rectangle Place => _box.Place();

    /// <summary>Where it ends, or 0 without any.</summary>
    public int Bottom => IsShown ? Place.Bottom : 0;

    /// <summary>Where the words end above a place of the canvas, so that an arrow has room there. 0 without any.</summary>
    public int FindBottom(float x) => Bottom > 0 && Place is var place && x > place.Left - BesideWords && x < place.Right + BesideWords ? place.Bottom : 0;

    /// <param name="seconds">Since the last frame.</param>
    /// <param name="isFree">There is nothing else to look at.</param>
    /// <param name="place">Where the part of the screen is that the page is about.</param>
    /// <param name="isAsked">The player shall press there. Without a place, a click reads on.</param>
    public void Update(float seconds, bool isFree, Rectangle? place, bool isAsked)
    {
        IsShown = isFree && (HasWords || Order.Length > 0);
        if (IsShown) _age += seconds;
        (_box.Visible, _words.Visible, _face.Visible) = (IsShown, HasWords, IsShown && HasWords);
        _box.MinHeight = HasWords ? FaceSize - FaceEdge : null;
        _light.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        (_light.Place, _light.IsInviting) = (IsShown ? place : null, isAsked);
        if (!IsShown || !isAsked) return;
        if (place is { } button) _signs.PointAtButton(button);
        else _signs.PointIn(Place);
    }

    /// <summary>Shows the player, after a click elsewhere, what is asked for.</summary>
    public void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Clock.Animate(_order, .25f, t => _order.Scale = new Vector2(1.15f - .15f * t));
        _game.Sound.PlaySFX("Button_Hover");
    }

    /// <summary>Takes the words away.</summary>
    public void PutAside() => HasWords = false;

    /// <summary>Brings the next page, and those that are said together with it.</summary>
    public void GoOn()
    {
        var first = _next;
        do _next++;
        while (Next is { isTogether: true });
        (Page, HasWords, _age) = (_pages[first], true, 0);
        _words.Text = string.Join('\n', _pages.Take(first.._next).Select(page => Bubble.NameSpeaker(page, _playerName) + page.message.Trim()));
        _light.Seek();
        _game.Sound.PlaySFX("GAME_TURNSTART");
        _game.Sound.PlaySFXFromPath(Page.Voice);
        // Explanations come from the last trainer who has spoken.
        var speaker = Page.side != Dialog.SpeakerSide.NONE ? Page : _pages.Take(first).Last(static page => page.side is Dialog.SpeakerSide.LEFT or Dialog.SpeakerSide.RIGHT);
        var look = speaker.side == Dialog.SpeakerSide.PLAYER ? Speakers.Coach : Speakers.Find(speaker.speakerLeftImgPath + speaker.speakerRightImgPath, $"{speaker.mood}");
        var color = Bubble.ColorOf(Page);
        _box.Background = _game.Ui.Frames.Bubble(color);
        _face.Widgets.Clear();
        if (look is not null) _face.With(Bubble.Frame(_game, look, color, FaceSize, FaceEdge));
    }
}
