using Dorvane.Art.Figures;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// What people say beside a fight that goes on: in one box with the face of whoever has the word. It is over the heads while the skills take the lower part of the screen, and there otherwise.
/// What belongs to the next turn can begin while the player's last blow lands. Nothing else goes on by itself: whoever tells the lesson does that.
/// </summary>
public sealed class Talk
{
    /// <summary>The box lies between the row of the turns and the buttons, over all heads and their arrows, or so far above the lower edge.</summary>
    const int Top = 12, Left = 392, Rim = 14;

    /// <summary>How wide the box is in each of these places, also if there is much to say, and the room around the words.</summary>
    const int HighWide = 976, LowWide = 1400, LowWidest = 1860, Room = 22, RoomAbove = 10;

    /// <summary>The speaker's face stands out of the box.</summary>
    const int FaceSize = 112, FaceEdge = 6, FaceRoom = 98;

    /// <summary>How far an arrow has to be beside the words.</summary>
    const int BesideWords = 50;

    /// <summary>How fast the box gives way and comes back.</summary>
    const float FadeSpeed = 12;

    /// <summary>The player's turn doesn't wait longer than this for somebody who reads, in seconds. A blow takes about as long.</summary>
    const float Patience = 3;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly Panel _box = new();
    readonly Panel _face = new();
    readonly TextView _note;
    readonly Highlight _light;
    readonly SpokenWords _words;
    readonly ClickSigns _signs;
    readonly Widget _skip;
    Dialog? _task;
    float _presence;
    bool _isLow, _isHeard;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public Talk(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _words) = (game, pages, new(game, pages, playerName, HighWide - 2 * Room, isLesson: true));
        var ui = game.Ui;
        (_light, _signs) = (new(ui), new(ui));
        _words.PageChanged += ShowPage;
        _skip = ui.Button("SKIP", AskToSkip, ButtonRole.Quiet, 150, 66).At(0, 22).FromRight(250);
        _words.View.HorizontalAlignment = HorizontalAlignment.Left;
        _box.Padding = new(Room, RoomAbove, Room, RoomAbove + 4);
        _note = ui.Text("", TextStyles.Button with { Size = 28, Color = Palette.Gold });
        _note.Visible = false;
        Root.With(_box.With(new VerticalStackPanel().Middle().With(_words.View, _note)), new ShowLayer().With(_face), _light, new ShowLayer().With(_signs), _skip);
        Begin(0);
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex => _words.PageIndex;

    public Dialog Page => _words.Page;

    /// <summary>The page is the first one of the player's turn.</summary>
    public bool IsFirst => !IsAhead && PageIndex == _words.FirstIndex;

    /// <summary>What is said belongs to the player's next turn, and is read before it.</summary>
    public bool IsAhead { get; private set; }

    /// <summary>The player has had the time to read that, or has clicked it away.</summary>
    public bool IsHeard => !IsAhead || _isHeard || _words.Age > Math.Min(Patience, _words.TimeToRead);

    /// <summary>There is something to read before the next turn.</summary>
    public bool CanBeginAhead => !IsAhead && (IsUnseen || _words.LastIndex + 1 < _pages.Count && _pages[_words.LastIndex + 1].isAhead);

    /// <summary>The words have hardly appeared, or not at all, because a fighter was speaking.</summary>
    bool IsUnseen => !CanGoOn && Page.actionType == Dialog.ActionType.CLICK;

    /// <summary>The page after this one, or null at the end.</summary>
    public Dialog? Next => PageIndex + 1 < _pages.Count ? _pages[PageIndex + 1] : null;

    /// <summary>The page in the box that asks the player for something, from the first letter on, or else the one that appears now.</summary>
    public Dialog Task => _task ?? Page;

    /// <summary>The action that the next turn's pages ask for.</summary>
    public Dialog.Act ComingAct => _words.LastIndex + 1 < _pages.Count ? FindTask(_words.LastIndex + 1)?.act ?? Dialog.Act.NONE : Dialog.Act.NONE;

    /// <summary>The part of the screen that the pages shown now are about: the last one that any of them names.</summary>
    public string Part => _words.Spoken.LastOrDefault(static page => page.target.Length > 0)?.target ?? "";

    /// <summary>One of the pages in the box is about a part of the screen, also if it has yet to appear.</summary>
    public bool IsAbout(string part) => IsThere && _pages.Take(_words.FirstIndex..(_words.LastIndex + 1)).Any(page => page.target == part);

    public bool IsOver { get; private set; }

    /// <summary>Every letter of what is on the screen can be read.</summary>
    public bool IsComplete => _words.IsComplete;

    /// <summary>Seconds since the first letter.</summary>
    public float Age => _words.Age;

    /// <summary>When somebody who reads everything comes to the page that appears now, in seconds after the first letter.</summary>
    public float ReadingTime => _words.Spoken.SkipLast(1).Sum(static page => page.Letters) / SpokenWords.CalmPace;

    /// <inheritdoc cref="SpokenWords.CanGoOn"/>
    public bool CanGoOn => _words.CanGoOn;

    /// <summary>The player has something else to look at. Only what is said ahead stays.</summary>
    public bool GivesWay { get; set; }

    /// <summary>What the pages in the box don't say, but the player needs now. It stands below their key words before anything else does.</summary>
    public string Note
    {
        set
        {
            if (_note.Text == value) return;
            _note.Text = value;
            _words.AsidesFrom = value.Length > 0 ? _words.TimeToRead + value.Length / SpokenWords.CalmPace : 0;
        }
    }

    /// <summary>Where the row of the turns ends.</summary>
    public int LeftEdge { private get; set; }

    /// <summary>Nothing happens until the player has read the words, or clicks.</summary>
    public bool WaitsForReader { get; set; }

    /// <summary>A great move fills the screen, or something is announced where the box is. It comes back afterwards.</summary>
    public bool IsHushed { private get; set; }

    /// <summary>The skills take the lower part of the screen.</summary>
    public bool IsAboveSkills
    {
        set
        {
            if (_isLow != value) return;
            // The box doesn't fly: it fades in at its new place.
            (_isLow, _presence) = (!value, 0);
        }
    }

    /// <summary>The player has read these words, and still has to do what they ask for. Only the place of that is marked then.</summary>
    public bool IsRead { get; private set; }

    /// <summary>The player has clicked on the words.</summary>
    public bool IsClicked => _game.Input.WasPressed && IsShown && Place.Contains(_game.Input.Position);

    /// <summary>Where the box is on the canvas.</summary>
    public Rectangle Place => Rectangle.Union(_box.Place(), _face.Visible ? _face.Place() : _box.Place());

    /// <summary>Where the words over the heads end on the canvas, or 0 without any.</summary>
    public int Bottom => IsShown && !_isLow ? _box.Place().Bottom : 0;

    /// <summary>Where the words end above a place of the canvas, so that an arrow has room there. 0 without any.</summary>
    public int FindBottom(float x) => Bottom > 0 && Place is var place && x > place.Left - BesideWords && x < place.Right + BesideWords ? place.Bottom : 0;

    /// <summary>A page has the player's attention, with its words or with what it asks for.</summary>
    public bool IsThere => !IsOver && Page.actionType != Dialog.ActionType.WAIT && !GivesWay;

    /// <summary>There is something to read.</summary>
    public bool IsShown => IsThere && !IsRead || IsAhead && !IsOver && !IsHushed;

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    /// <param name="seconds">Since the last frame.</param>
    /// <param name="place">Where the part of the screen is that the page is about.</param>
    /// <param name="isAsked">The player shall press there.</param>
    public void Update(float seconds, Rectangle? place, bool isAsked)
    {
        _presence += ((IsShown ? 1 : 0) - _presence) * Ease.Share(FadeSpeed, seconds);
        (_box.Opacity, _box.Visible, _skip.Visible) = (_presence, _presence > .03f, Page.actionType != Dialog.ActionType.WAIT);
        (_face.Opacity, _face.Visible) = (_presence, _box.Visible && _face.Widgets.Count > 0);
        Arrange();
        _light.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        (_light.Place, _light.IsInviting) = (IsThere ? place : null, isAsked);
        if (IsThere || IsShown) _words.Update(seconds);
        _note.Visible = _note.Text.Length > 0 && !_words.HasAside;
        if (WaitsForReader && IsShown && IsComplete) _signs.PointAtWords(_box.Place());
        if (!IsThere) return;
        if (isAsked && place is { } button) _signs.PointAtButton(button);
    }

    /// <summary>The box is as high as its words. Without a speaker, they take the room of the face, too.</summary>
    void Arrange()
    {
        var left = Math.Max(Left, LeftEdge + Rim + FaceEdge);
        var (wide, faceRoom) = (!_isLow ? Left + HighWide - left : _words.IsCrowded ? LowWidest : LowWide, _face.Widgets.Count > 0 ? FaceRoom : 0);
        _words.Wide = wide - 2 * Room - faceRoom;
        _box.Padding = _box.Padding with { Left = Room + faceRoom };
        (_box.Width, _box.MinHeight) = (wide, faceRoom);
        _box.At(_isLow ? (Canvas.Width - wide) / 2 : left, Top);
        if (_isLow) _box.FromBottom(Rim);
        var place = _box.Place();
        _face.At(place.X - FaceEdge, place.Center.Y - FaceSize / 2);
    }

    /// <summary>Shows the player, after a click elsewhere, what is asked for.</summary>
    public void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Sound.PlaySFX("Button_Hover");
    }

    /// <summary>Takes the marks away at once, because what they point at moves.</summary>
    /// <param name="isCovering">The words would cover what is announced, so they don't fade either.</param>
    public void MakeRoom(bool isCovering)
    {
        _light.Place = null;
        _signs.Hide();
        if (isCovering && !(IsAhead && _isLow)) (_presence, _box.Visible, _face.Visible) = (0, false, false);
    }

    public void Complete() => _words.Complete();

    /// <summary>Takes the words away, because the player has read them and done something else. They don't come again.</summary>
    public void PutAside()
    {
        Complete();
        IsRead = true;
    }

    /// <summary>Lets somebody speak while the player's last blow lands. Words that nobody has seen are made up for.</summary>
    public void BeginAhead()
    {
        var first = IsUnseen ? _words.FirstIndex : _words.LastIndex + 1;
        Complete();
        (_task, IsRead, IsAhead, _isHeard) = (null, false, true, false);
        (_presence, _box.Visible, _face.Visible) = (0, false, false);
        Begin(first, PageIndex + _pages.Skip(PageIndex + 1).TakeWhile(static page => page.isAhead).Count());
    }

    /// <summary>The player doesn't wait until everything can have been read.</summary>
    public void Hurry()
    {
        Complete();
        _isHeard = true;
    }

    public void GoOn()
    {
        // The next pages begin after all of these, also after those that weren't shown yet.
        Complete();
        if (PageIndex + 1 >= _pages.Count)
        {
            Close();
            return;
        }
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
        (_task, IsRead, IsAhead, _isHeard) = (FindTask(index), false, _pages[index].isAhead, false);
        Begin(index, index + _pages.Skip(index + 1).TakeWhile(static page => page.isTogether).Count());
    }

    void Begin(int first, int last) =>
        _words.Begin(first, last, asking: _task is null ? null : first + _pages.Skip(first).TakeWhile(page => page != _task).Count());

    /// <param name="index">Of the first page of a turn.</param>
    Dialog? FindTask(int index) => _pages.Skip(index).SkipWhile(static page => page.isAhead).TakeWhile((page, number) => number == 0 || page.isTogether)
        .FirstOrDefault(static page => page.act != Dialog.Act.NONE || page.actionType != Dialog.ActionType.CLICK);

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        if (PageIndex == 0 || Page.target != _pages[PageIndex - 1].target) _light.Seek();
        ShowFace();
        PageChanged?.Invoke();
    }

    /// <summary>The face of whoever speaks, or has spoken before an explanation in the same box.</summary>
    void ShowFace()
    {
        var speaking = _pages.Take(PageIndex + 1).Skip(_words.FirstIndex).LastOrDefault(static page => page.side != Dialog.SpeakerSide.NONE);
        var look = speaking?.side switch
        {
            Dialog.SpeakerSide.PLAYER => Speakers.Coach,
            Dialog.SpeakerSide.LEFT => Speakers.Find(speaking.speakerLeftImgPath, $"{speaking.mood}"),
            Dialog.SpeakerSide.RIGHT => Speakers.Find(speaking.speakerRightImgPath, $"{speaking.mood}"),
            _ => null,
        };
        var color = Bubble.ColorOf(speaking ?? Page);
        _box.Background = _game.Ui.Frames.Bubble(color);
        _face.Widgets.Clear();
        if (look is not null) _face.With(Bubble.Frame(_game, look, color, FaceSize, FaceEdge));
    }
}
