using Dorvane.Art.Figures;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// What people say beside a fight, or what is explained, and below that what the player shall do about it: in one box over the heads, with the face of whoever has the word.
/// Words stay until the player acts or clicks.
/// </summary>
public sealed class Talk
{
    /// <summary>The box lies between the row of the turns, which has up to five faces, and the buttons. Large words have room below it.</summary>
    const int Top = 12, Left = 476, Wide = 876, Room = 16, RoomAbove = 10;

    /// <summary>The speaker's face stands out of the box.</summary>
    const int FaceSize = 104, FaceEdge = 6, FaceRoom = 92;

    /// <summary>The longest line of what is said.</summary>
    public const int TextWidth = Wide - 2 * Room - FaceRoom;

    /// <summary>So many lines are read at once beside something to do, between two turns, and where people talk in a turn.</summary>
    const int FewLines = 3, SomeLines = 5, ManyLines = 5;

    /// <summary>How far an arrow has to be beside the words.</summary>
    const int BesideWords = 50;

    /// <summary>How fast the box gives way and comes back.</summary>
    const float FadeSpeed = 12, Unseen = .03f;

    /// <summary>A click that was meant for the last text, or for a target, doesn't take this one away, in seconds.</summary>
    const float LateClick = .25f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly Panel _box = new();
    readonly Panel _face = new();
    readonly TextView _order;
    readonly Highlight _light;
    readonly Subtitles _words;
    readonly ClickSigns _signs;
    readonly Widget _skip;
    readonly string _playerName;
    Dialog? _task;
    float _presence, _textAge;

    /// <summary>The pages of this turn, or those before it.</summary>
    int _first, _last;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public Talk(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _playerName) = (game, pages, TextMarkup.Plain(playerName));
        var ui = game.Ui;
        (_words, _light, _signs) = (new(ui, TextWidth), new(ui), new(ui));
        _words.Changed += ShowText;
        _words.View.Left = FaceRoom;
        _skip = ui.Button("SKIP", AskToSkip, ButtonRole.Quiet, 150, 66).At(0, 22).FromRight(250);
        _order = ui.Text("", TextStyles.Button with { Size = 33 }, TextAlign.Center, TextWidth);
        _order.Left = FaceRoom;
        _order.Visible = false;
        (_box.Width, _box.Padding) = (Wide, new(Room, RoomAbove));
        _box.At(Left, Top);
        _face.At(Left - FaceEdge, Top - FaceEdge / 2);
        Root.With(_box.With(new VerticalStackPanel().With(_words.View, _order)), new ShowLayer().With(_face), _light, new ShowLayer().With(_signs), _skip);
        Begin(0);
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[PageIndex];

    /// <summary>The page is the first one of the player's turn.</summary>
    public bool IsFirst => !IsAhead && PageIndex == _first;

    /// <summary>What is said belongs to the player's next turn, and is read before it.</summary>
    public bool IsAhead => Page.isAhead;

    /// <summary>There is something to say before the next turn.</summary>
    public bool CanBeginAhead => !IsAhead && _last + 1 < _pages.Count && _pages[_last + 1].isAhead;

    /// <summary>The page after this one, or null at the end.</summary>
    public Dialog? Next => PageIndex + 1 < _pages.Count ? _pages[PageIndex + 1] : null;

    /// <summary>The page in the box that asks the player for something, also while others are read, or else the one that appears now.</summary>
    public Dialog Task => _task ?? Page;

    /// <summary>The action that the next turn's pages ask for.</summary>
    public Dialog.Act ComingAct => _last + 1 < _pages.Count ? FindTask(_last + 1)?.act ?? Dialog.Act.NONE : Dialog.Act.NONE;

    /// <summary>The part of the screen that the words are about, or else the one that the player is asked to use.</summary>
    public string Part => Page.target.Length > 0 ? Page.target : _task?.target ?? "";

    /// <summary>People talk, and explain nothing.</summary>
    public bool IsChat => Page.side != Dialog.SpeakerSide.NONE && Page.target.Length == 0;

    /// <summary>There are more words of this turn, which belong to its next click.</summary>
    public bool HasMore => _words.HasMore;

    public bool IsOver { get; private set; }

    /// <summary>Seconds since these pages have come.</summary>
    public float Age { get; private set; }

    /// <summary>A click can take the words away.</summary>
    public bool CanGoOn => Page.actionType != Dialog.ActionType.WAIT && _textAge >= LateClick;

    /// <summary>The player can't read on now, because there is something else to look at.</summary>
    public bool GivesWay => HasRival();

    /// <summary>Whether there is something else to look at.</summary>
    public required Func<bool> HasRival { private get; init; }

    /// <summary>Whether the curtain or a great move fills the screen. The box comes afterwards.</summary>
    public required Func<bool> IsHushed { private get; init; }

    /// <summary>Whether there is nothing left to do but to click on.</summary>
    public required Func<bool> IsAlone { private get; init; }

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

    /// <summary>There are words that the player hasn't played on from.</summary>
    public bool HasWords => !_words.IsEmpty;

    /// <summary>The player has clicked on the words.</summary>
    public bool IsClicked => _game.Input.WasPressed && IsShown && Place.Contains(_game.Input.Position);

    /// <summary>Where the box is on the canvas.</summary>
    public Rectangle Place => _box.Place();

    /// <summary>Where it ends, or 0 without any.</summary>
    public int Bottom => IsShown ? Place.Bottom : 0;

    /// <summary>Where the words end above a place of the canvas, so that an arrow has room there. 0 without any.</summary>
    public int FindBottom(float x) => Bottom > 0 && Place is var place && x > place.Left - BesideWords && x < place.Right + BesideWords ? place.Bottom : 0;

    /// <summary>A page has the player's attention, with its words or with what it asks for.</summary>
    public bool IsThere => !IsOver && Page.actionType != Dialog.ActionType.WAIT && !GivesWay;

    /// <summary>There is something to read.</summary>
    public bool IsShown => !IsOver && !IsHushed() && (HasWords || Order.Length > 0);

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    /// <param name="seconds">Since the last frame.</param>
    /// <param name="place">Where the part of the screen is that the page is about.</param>
    /// <param name="isAsked">The player shall press there.</param>
    public void Update(float seconds, Rectangle? place, bool isAsked)
    {
        Age += seconds;
        if (IsShown) _textAge += seconds;
        _presence = HasWords || Order.Length > 0 ? _presence + ((IsShown ? 1 : 0) - _presence) * Ease.Share(FadeSpeed, seconds) : 0;
        (_box.Opacity, _box.Visible, _skip.Visible) = (_presence, _presence > Unseen, Page.actionType != Dialog.ActionType.WAIT);
        (_words.View.Visible, _box.MinHeight) = (HasWords, HasWords ? FaceSize - FaceEdge : null);
        (_face.Opacity, _face.Visible) = (_presence, _box.Visible && HasWords);
        _light.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        (_light.Place, _light.IsInviting) = (IsThere ? place : null, isAsked);
        if (IsThere && isAsked && place is { } button) _signs.PointAtButton(button);
        if (IsShown && IsAlone()) _signs.PointIn(Place);
    }

    /// <summary>Shows the player, after a click elsewhere, what is asked for.</summary>
    public void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Sound.PlaySFX("Button_Hover");
    }

    /// <summary>Takes the marks away at once, because what they point at moves.</summary>
    public void MakeRoom()
    {
        _light.Place = null;
        _signs.Hide();
    }

    /// <summary>Shows the next words of the same turn.</summary>
    /// <returns>False if everything has been said.</returns>
    public bool ReadOn() => _words.GoOn();

    /// <summary>Takes the words away, because the player has played on. They don't come again.</summary>
    public void PutAside()
    {
        while (PageIndex < _last) ShowNext();
        _words.Clear();
        // An empty box isn't seen for a single frame.
        if (Order.Length == 0) _box.Visible = _face.Visible = false;
    }

    /// <summary>Lets somebody speak while the player's last blow lands.</summary>
    public void BeginAhead()
    {
        PutAside();
        // The blow comes first.
        _presence = 0;
        _task = null;
        Begin(_last + 1, _last + _pages.Skip(_last + 1).TakeWhile(static page => page.isAhead).Count());
    }

    public void GoOn()
    {
        PutAside();
        _game.Sound.PlaySFX("GAME_TURNSTART");
        Begin(PageIndex + 1);
    }

    /// <summary>Ends it where it is.</summary>
    public void Close()
    {
        if (IsOver) return;
        (IsOver, Root.Visible) = (true, false);
        _game.Sound.StopSFX();
        Finished?.Invoke();
    }

    void AskToSkip() => _game.Popups.OpenConfirmPopup("Skip", "Skip the whole lesson? Its fight counts as won.", () =>
    {
        if (IsOver) return;
        Skipped?.Invoke();
        Close();
    }, role: ButtonRole.Quiet);

    /// <summary>Brings a page and those of the same turn.</summary>
    void Begin(int index)
    {
        _task = FindTask(index);
        Begin(index, index + _pages.Skip(index + 1).TakeWhile(static page => page.isTogether).Count());
    }

    void Begin(int first, int last)
    {
        (_first, _last, PageIndex, Age) = (first, last, first, 0);
        for (var page = first; page <= last; page++)
            if (_pages[page].actionType != Dialog.ActionType.WAIT) _words.Add(page, Bubble.NameSpeaker(_pages[page], _playerName), _pages[page].message, page > first ? FindRoom(page) : 0);
        ShowPage();
        _words.Show();
    }

    /// <summary>How many lines a page can share with the one before. What is about another click, or said by nobody, stands apart.</summary>
    int FindRoom(int page) => _pages[page - 1].act != Dialog.Act.NONE || _pages[page - 1].side == Dialog.SpeakerSide.NONE != (_pages[page].side == Dialog.SpeakerSide.NONE) ? 0
        : _pages[page].isAhead ? SomeLines : _pages[page].side == Dialog.SpeakerSide.NONE ? FewLines : ManyLines;

    void ShowNext()
    {
        PageIndex++;
        ShowPage();
    }

    /// <param name="index">Of the first page of a turn.</param>
    Dialog? FindTask(int index) => _pages.Skip(index).SkipWhile(static page => page.isAhead).TakeWhile((page, number) => number == 0 || page.isTogether)
        .FirstOrDefault(static page => page.act != Dialog.Act.NONE || page.actionType != Dialog.ActionType.CLICK);

    void ShowPage()
    {
        if (PageIndex == 0 || Page.target != _pages[PageIndex - 1].target) _light.Seek();
        PageChanged?.Invoke();
    }

    /// <summary>Brings the pages of a text, with the face of whoever begins. Explanations come from the last trainer who has spoken.</summary>
    void ShowText()
    {
        _textAge = 0;
        _box.Visible = _face.Visible = _presence > Unseen;
        while (PageIndex < _words.Pages.Last) ShowNext();
        var first = _words.Pages.First;
        var page = _pages[first];
        _game.Sound.PlaySFXFromPath(page.Voice);
        var speaking = page.side != Dialog.SpeakerSide.NONE ? page : _pages.Take(first).Last(static one => one.side is Dialog.SpeakerSide.LEFT or Dialog.SpeakerSide.RIGHT);
        var look = speaking.side switch
        {
            Dialog.SpeakerSide.LEFT => Speakers.Find(speaking.speakerLeftImgPath, $"{speaking.mood}"),
            Dialog.SpeakerSide.RIGHT => Speakers.Find(speaking.speakerRightImgPath, $"{speaking.mood}"),
            _ => Speakers.Coach,
        };
        var color = Bubble.ColorOf(page);
        _box.Background = _game.Ui.Frames.Bubble(color);
        _face.Widgets.Clear();
        if (look is not null) _face.With(Bubble.Frame(_game, look, color, FaceSize, FaceEdge));
    }
}
