using Dorvane.Art.Figures;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// The text of the lesson, in a box above the fighters with the speaker's face. Below it stands what the player should do.
/// A text stays until the player acts or clicks, and is never repeated.
/// </summary>
public sealed class Talk
{
    /// <summary>The box is between the turn order, which has up to five faces, and the buttons.</summary>
    const int Top = 12, Left = 476, Wide = 876, Room = 16, RoomAbove = 10;

    /// <summary>The speaker's face, which is a little higher than the box.</summary>
    const int FaceSize = 104, FaceEdge = 6, FaceRoom = 92;
    const int TextWidth = Wide - 2 * Room - FaceRoom;

    /// <summary>The room that an arrow beside the box needs.</summary>
    const int BesideWords = 50;

    /// <summary>Seconds for which clicks don't go on yet, because they were meant for the last text or for a target.</summary>
    const float LateClick = .25f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly Panel _box = new(), _face = new();
    readonly TextView _words, _order;
    readonly Highlight _light;
    readonly ClickSigns _signs;
    float _age;

    int _next;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">The name before what the player's own character says.</param>
    /// <param name="skip">Called when the player skips the rest.</param>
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

    /// <summary>The current page. If several are shown together, the first of them.</summary>
    public Dialog Page { get; private set; } = null!;

    /// <summary>The next page, or null at the end.</summary>
    public Dialog? Next => _next < _pages.Count ? _pages[_next] : null;

    /// <summary>Whether the text of the page is still shown.</summary>
    public bool HasWords { get; private set; }

    /// <summary>What the player should do now, and why. Empty for nothing.</summary>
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

    public bool IsShown { get; private set; }

    /// <summary>Whether clicks and keys go on to the next text.</summary>
    public bool CanGoOn => IsShown && _age >= LateClick;

    /// <summary>Whether the player has clicked on the box in this frame.</summary>
    public bool IsClicked => _game.Input.WasPressed && CanGoOn && Place.Contains(_game.Input.Position);

    /// <summary>The place of the box on the canvas.</summary>
    public Rectangle Place => _box.Place();

    /// <summary>The lower edge of the box, or 0 while it is hidden.</summary>
    public int Bottom => IsShown ? Place.Bottom : 0;

    /// <summary>The same for a single column of the canvas: 0 if the box leaves room for an arrow there.</summary>
    public int FindBottom(float x) => Bottom > 0 && Place is var place && x > place.Left - BesideWords && x < place.Right + BesideWords ? place.Bottom : 0;

    /// <param name="isFree">Whether the box may be visible.</param>
    /// <param name="place">The part of the screen that the page is about.</param>
    /// <param name="isAsked">Whether the player should click there. Without a place, a click anywhere goes on.</param>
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

    /// <summary>Draws attention to what the player should do, after a click elsewhere.</summary>
    public void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Clock.Animate(_order, .25f, t => _order.Scale = new Vector2(1.15f - .15f * t));
        _game.Sound.PlaySFX("Button_Hover");
    }

    public void PutAside() => HasWords = false;

    /// <summary>Shows the next page, and those that belong to the same text.</summary>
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
        // Explanations without a speaker have the face of the trainer who has spoken last.
        var speaker = Page.side != Dialog.SpeakerSide.NONE ? Page : _pages.Take(first).Last(static page => page.side is Dialog.SpeakerSide.LEFT or Dialog.SpeakerSide.RIGHT);
        var look = speaker.side == Dialog.SpeakerSide.PLAYER ? Speakers.Coach : Speakers.Find(speaker.speakerLeftImgPath + speaker.speakerRightImgPath, $"{speaker.mood}");
        var color = Bubble.ColorOf(Page);
        _box.Background = _game.Ui.Frames.Bubble(color);
        _face.Widgets.Clear();
        if (look is not null) _face.With(Bubble.Frame(_game, look, color, FaceSize, FaceEdge));
    }
}
