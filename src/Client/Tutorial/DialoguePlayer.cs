namespace Dorvane.Client.Tutorial;

/// <summary>
/// Plays a dialogue over a screen: who speaks, what is said letter by letter, and what it is about. Short pages follow one another on the same picture.
/// The first click completes them, and the next one goes on: where a page is acted out, to that first. Where that is a blow, whoever takes it is the sign for going on.
/// </summary>
public sealed class DialoguePlayer
{
    const float LetterTime = .008f;

    /// <summary>From what was shown to the words about it.</summary>
    const float Breath = .2f;

    /// <summary>The second click of two that belong together hurries no show that the first one has begun.</summary>
    const float DoubleClick = .3f;

    /// <summary>A click that was meant to complete the words can come just after their last letter. It doesn't take them away.</summary>
    const float LateClick = .25f;

    /// <summary>Words wait for a button that is still on its way.</summary>
    const float LongestSlide = .8f;

    /// <summary>So much is on the screen at once.</summary>
    const int MostLetters = 440, MostPages = 4;

    /// <summary>How wide words are, how high they stand, and how far they keep from the skills.</summary>
    const int Wide = 1220, Highest = 134, FloorGap = 8;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly IDialogueStage _stage;
    readonly Spotlight _light;
    readonly SpeakerView _left, _right;
    readonly VerticalStackPanel _talk;
    readonly ClickSigns _signs;
    readonly Widget _skip;
    readonly List<Bubble> _bubbles = [];
    /// <summary>The page that the first bubble belongs to.</summary>
    int _first;
    float _letters, _wait, _age, _readable;
    bool _isComplete, _isWatching;

    /// <param name="game">The running game.</param>
    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="stage">What the words are about.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName, IDialogueStage? stage = null)
    {
        (_game, _pages, _playerName, _stage) = (game, pages, TextMarkup.Plain(playerName), stage ?? IDialogueStage.Empty);
        var ui = game.Ui;
        (_light, _left, _right) = (new(ui), new(ui.Pictures, isRight: false), new(ui.Pictures, isRight: true));
        _talk = new VerticalStackPanel { Width = Wide, Spacing = 6 }.Centered();
        _signs = new(ui);
        _skip = ui.Button("SKIP", Skip, ButtonRole.Quiet, 170, 66).At(0, 104).FromRight(28);
        // A click on the words goes on like one beside them.
        Root.With(_light, _left, _right, new ShowLayer().With(_talk, _signs), _skip);
        _light.TouchUp += (_, _) =>
        {
            // What lies under the light has the click.
            if (!_light.IsOpenAt(game.Input.Position)) OnClick(game.Input.Position);
        };
        if (_stage.IsActing) Watch();
        else SetupDialog();
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    public bool IsOver { get; private set; }

    /// <summary>Keeps the mouse from the screen behind it, whether it speaks or watches.</summary>
    public bool IsThere => Root.Visible;

    /// <summary>There is something to read.</summary>
    public bool IsShown => IsThere && !_isWatching;

    /// <summary>What the next click lets somebody do, once all has been said.</summary>
    public Dialog? Coming => IsShown && _isComplete && Page.act != Dialog.Act.NONE ? Page : null;

    /// <summary>The same from the first letter on: a blow is not to come as a surprise.</summary>
    public Dialog? Announced => IsShown && Page.act != Dialog.Act.NONE && (_isComplete || Page.IsStrike) ? Page : null;

    /// <summary>Somebody stands at the sides of the screen.</summary>
    public bool HasSpeakers => IsShown && (_left.IsThere || _right.IsThere);

    /// <summary>What the player is asked before the rest is skipped, where that costs more than some words.</summary>
    public string SkipQuestion { get; init; } = "";

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    public void Update(float seconds)
    {
        if (IsOver) return;
        if (!IsThere)
        {
            _wait -= seconds;
            if (_wait <= 0 && !_stage.IsActing) GoOn();
            return;
        }
        _light.Update(seconds);
        _signs.Update(seconds);
        foreach (var speaker in (ReadOnlySpan<SpeakerView>)[_left, _right])
        {
            speaker.Top = _stage.Floor - Canvas.Height;
            speaker.IsAside = Page.target.Length > 0 && _stage.IsOnField(Page.target);
            speaker.Update(seconds);
        }
        if (_isWatching)
        {
            _age += seconds;
            _wait = _stage.IsActing ? Breath : _wait - seconds;
            if (_wait <= 0) SetupDialog();
            else if (!_game.Screen.HasPopup && _game.Input.WantsToGoOn) OnClick();
            return;
        }
        Reveal(seconds);
        ShowWhatIsMeant();
        if (_game.Screen.HasPopup) return;
        // Whoever uses what is asked for needn't read on. A key that goes on completes the words first.
        if (Page.actionType == Dialog.ActionType.TARGET_CLICK && (_isComplete || !_game.Input.WantsToGoOn) && _stage.IsUsed(Page.target))
        {
            _game.Sound.PlaySFXFromPath(Page.sftPath, 1);
            GoOn();
        }
        else if (Page.IsTried && _stage.IsKeyPressed(Page.target)) Try();
        else if (_game.Input.WantsToGoOn) OnClick();
    }

    /// <summary>Ends the dialogue where it is.</summary>
    public void Close()
    {
        if (IsOver) return;
        (IsOver, Root.Visible) = (true, false);
        _game.Sound.StopSFX();
        Finished?.Invoke();
    }

    public void Skip()
    {
        if (SkipQuestion.Length == 0) SkipRest();
        else _game.Popups.OpenConfirmPopup("Skip", SkipQuestion, SkipRest);
    }

    void SkipRest()
    {
        if (IsOver) return;
        Skipped?.Invoke();
        Close();
    }

    /// <summary>What has been read is acted out, and then the next page comes.</summary>
    /// <param name="place">Where the click was that asked for it.</param>
    void NextDialog(Point? place = null)
    {
        var page = Page;
        if (page.act != Dialog.Act.NONE) _stage.Show(page, place);
        if (page.act == Dialog.Act.NONE || PageIndex == _pages.Count - 1)
        {
            GoOn();
            return;
        }
        PageIndex++;
        Watch();
    }

    void GoOn()
    {
        PageIndex++;
        if (PageIndex >= _pages.Count)
        {
            Close();
            return;
        }
        SetupDialog();
    }

    /// <summary>Nobody speaks while there is something to see.</summary>
    void Watch()
    {
        (_isWatching, _wait, _age) = (true, Breath, 0);
        _talk.Visible = _skip.Visible = _light.IsOn = _light.IsOpen = false;
        _signs.Hide();
        _left.Leave();
        _right.Leave();
    }

    /// <summary>Brings this page and those that can follow it on the same picture.</summary>
    void SetupDialog()
    {
        (_first, _isWatching) = (PageIndex, false);
        if (PageIndex > 0) _game.Sound.PlaySFX("GAME_TURNSTART");
        Root.Visible = Page.actionType != Dialog.ActionType.WAIT;
        _wait = Page.delayTime;
        if (!IsThere)
        {
            PageChanged?.Invoke();
            return;
        }
        _talk.Visible = _skip.Visible = _light.IsOn = true;
        _bubbles.Clear();
        _talk.Widgets.Clear();
        var letters = 0;
        for (var page = _first; page < _pages.Count && _bubbles.Count < MostPages && (page == _first || Follows(_pages[page - 1], _pages[page])); page++)
        {
            var bubble = Bubble.Of(_game, _pages[page], _playerName, Wide);
            if (page > _first && letters + bubble.Count > MostLetters) break;
            letters += bubble.Count;
            _bubbles.Add(bubble);
            _talk.Widgets.Add(bubble);
        }
        (_letters, _age, _readable, _isComplete) = (0, 0, 0, false);
        ShowPage();
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(Voice);
    }

    /// <summary>Both only want to be read, with nothing to see between them. What the light is on is explained alone.</summary>
    static bool Follows(Dialog page, Dialog next) => page.actionType == Dialog.ActionType.CLICK && next.actionType == Dialog.ActionType.CLICK
        && page.act == Dialog.Act.NONE && next.bgPath.Length == 0 && (page.target.Length == 0 || page.target == next.target);

    /// <summary>A few sounds at the start of each bubble; none where nobody speaks.</summary>
    string Voice => Page.side switch
    {
        Dialog.SpeakerSide.NONE => "",
        Dialog.SpeakerSide.PLAYER => "VOICE_PLAYER",
        _ => Page.name == "Vuvav" ? "VOICE_DEEP" : "VOICE_HIGH",
    };

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        if (PageIndex == 0 || Page.target != _pages[PageIndex - 1].target) _light.Seek();
        PageChanged?.Invoke();
        // Whoever has spoken stays as long as the words do.
        var people = PageIndex;
        while (people > _first && _pages[people].side == Dialog.SpeakerSide.NONE) people--;
        _left.Show(_pages[people].speakerLeftImgPath, Page.side == Dialog.SpeakerSide.LEFT, Page.mood);
        _right.Show(_pages[people].speakerRightImgPath, Page.side == Dialog.SpeakerSide.RIGHT, Page.mood);
        ShowWhatIsMeant();
    }

    void Reveal(float seconds)
    {
        _age += seconds;
        if (_isComplete || !_talk.Visible) return;
        _letters += seconds / LetterTime;
        var bubble = _bubbles[PageIndex - _first];
        bubble.Shown = (int)_letters;
        if (_letters < bubble.Count) return;
        if (PageIndex - _first == _bubbles.Count - 1)
        {
            PrintCompleted();
            _readable = _age + LateClick;
            return;
        }
        ShowNext();
        _game.Sound.PlaySFXFromPath(Voice);
    }

    /// <summary>The next bubble has its turn.</summary>
    void ShowNext()
    {
        PageIndex++;
        _letters = 0;
        ShowPage();
    }

    void PrintCompleted()
    {
        while (PageIndex - _first < _bubbles.Count - 1) ShowNext();
        foreach (var bubble in _bubbles) bubble.Shown = int.MaxValue;
        _isComplete = true;
        _game.Sound.StopSFX();
    }

    /// <summary>Lights what the page is about, which may still be moving, and says where the next click goes.</summary>
    void ShowWhatIsMeant()
    {
        var isAsked = Page.actionType == Dialog.ActionType.TARGET_CLICK;
        (_light.Place, _light.IsOpen) = (_stage.Find(Page.target), isAsked);
        // Whoever is asked to do something sees where, and all that it is about.
        _light.IsInviting = (isAsked || _isComplete && Page.IsTried) && _light.Place is not null;
        _light.Others = _light.IsInviting && !isAsked ? _stage.FindOthers(Page.target) : [];
        var victim = Page.IsStrike && _talk.Visible ? _stage.Victim : null;
        _light.IsSoft = victim is not null;
        PlaceWords(isAsked);

        _signs.Hide();
        if (victim is { } other) _signs.PointAtVictim(other, _stage.OtherVictims);
        // The field has arrows of its own.
        else if (_light.IsInviting && !_stage.IsOnField(Page.target)) _signs.PointAtButtons([_light.Place!.Value, .. _light.Others]);
        else if (_isComplete && !_light.IsInviting && !Page.IsStrike && !Page.IsTried && _talk.Visible) _signs.PointAtWords(_bubbles[^1].Words);
    }

    /// <summary>Words stand over the heads, as those who will act are below, and stay there while they are read. Only those that ask for a button stand over it.</summary>
    void PlaceWords(bool isAsked)
    {
        (_talk.VerticalAlignment, _talk.Top, _talk.Left) = (VerticalAlignment.Top, Highest, 0);
        var first = _pages[_first].target;
        if (first.Length == 0 || _stage.IsOnField(first)) return;
        var button = _stage.Find(first);
        _talk.Visible = button is not null || _age > LongestSlide;
        if (!isAsked || button is not { } place) return;
        (_talk.VerticalAlignment, _talk.Top) = (VerticalAlignment.Bottom, _stage.Floor - FloorGap - Canvas.Height);
        _talk.Left = place.Center.X - Canvas.Width / 2;
    }

    /// <param name="place">Of the mouse; a key is pressed nowhere.</param>
    void OnClick(Point? place = null)
    {
        if (IsOver || !IsThere) return;
        if (_isWatching)
        {
            if (_age >= DoubleClick) _stage.Hurry();
        }
        else if (place is { } button && Page.IsTried && _light.Covers(button)) Try(place);
        else if (!_isComplete) PrintCompleted();
        else if (_age < _readable) return;
        else if (place is { } point && _light.IsInviting && !_light.Covers(point) && !IsOnWords(point) && _stage.Victim?.Contains(point) != true) Call();
        else if (Page.IsTried) Try(place);
        else if (Page.actionType == Dialog.ActionType.CLICK) NextDialog();
    }

    /// <summary>A button that the page is about has been pressed, read or not.</summary>
    void Try(Point? place = null)
    {
        if (!_isComplete) PrintCompleted();
        _game.Sound.PlaySFX("Button_Click");
        NextDialog(place);
    }

    /// <summary>Words that only explain a button go on by a click on them, too.</summary>
    bool IsOnWords(Point point) => Page.IsTried && _bubbles.Exists(bubble => bubble.Words.Contains(point));

    /// <summary>Whoever misses the button hears and sees where it is.</summary>
    void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Sound.PlaySFX("Button_Hover");
    }
}
