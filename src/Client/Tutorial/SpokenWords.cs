namespace Dorvane.Client.Tutorial;

/// <summary>What people say one after the other, in bubbles below each other that stay together. Each begins when the one before has been said, letter by letter.</summary>
sealed class SpokenWords
{
    const float LetterTime = .008f;

    /// <summary>A click that was meant to complete the words can come just after their last letter. It doesn't take them away.</summary>
    const float LateClick = .25f;

    /// <summary>Letters that a player who takes the time reads in a second.</summary>
    public const float CalmPace = 18;

    /// <summary>How much is left to see of small talk that has been read, and how fast it steps back.</summary>
    const float Past = .45f, FadeSpeed = 3;

    /// <summary>From one bubble to the next.</summary>
    const int Gap = 6;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly int _widest;
    readonly bool _isSmall;
    /// <summary>For each page its bubble, and how many letters are in that up to the end of the page.</summary>
    readonly List<(Bubble Bubble, int End)> _spoken = [];
    float _letters, _readable;
    bool _isAtOnce;

    /// <summary>Letters of the present bubble that are shown from the start.</summary>
    int _ready;

    /// <param name="pages">Of the whole dialogue.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="widest">Longer words break.</param>
    /// <param name="isSmall">Takes less room, for text above a battle, and brings the speakers' faces along.</param>
    public SpokenWords(GameHost game, IReadOnlyList<Dialog> pages, string playerName, int widest, bool isSmall = false)
    {
        (_game, _pages, _playerName, _widest, _isSmall) = (game, pages, TextMarkup.Plain(playerName), widest, isSmall);
        View = new VerticalStackPanel { Width = widest, Spacing = isSmall ? 0 : Gap }.Centered();
    }

    public VerticalStackPanel View { get; }

    /// <summary>Whose turn it is to speak, counted from 0.</summary>
    public int PageIndex { get; private set; }

    /// <summary>The first page on the screen.</summary>
    public int FirstIndex { get; private set; }

    /// <summary>The last one.</summary>
    public int LastIndex => FirstIndex + _spoken.Count - 1;

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    /// <summary>The pages on the screen, up to the one that is being written.</summary>
    public IEnumerable<Dialog> Spoken => _pages.Skip(FirstIndex).Take(PageIndex - FirstIndex + 1);

    /// <summary>Seconds since the first letter.</summary>
    public float Age { get; private set; }

    /// <summary>Every letter can be read.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>A click can take them away.</summary>
    public bool CanGoOn => IsComplete && Age >= _readable;

    /// <summary>Where the last words are on the canvas.</summary>
    public Rectangle Last => _spoken[^1].Bubble.Words;

    /// <summary>Where the words end that are above a place of the canvas, or beside it by less than this; 0 without any.</summary>
    public int FindBottom(float x, int beside)
    {
        var bottom = 0;
        foreach (var (bubble, _) in _spoken)
            if (bubble.Words is var words && x > words.Left - beside && x < words.Right + beside) bottom = words.Bottom;
        return bottom;
    }

    /// <summary>The tail of the last words is on their right.</summary>
    public bool PointsRight => !_isSmall && Page.side == Dialog.SpeakerSide.RIGHT;

    /// <summary>Another page has its turn.</summary>
    public event Action? PageChanged;

    /// <summary>Brings these pages. Beside a fight, what somebody says on several of them is in one bubble.</summary>
    /// <param name="ready">Up to the end of this page, no word waits to be written.</param>
    /// <param name="isAtOnce">All words are there from the start, and small talk is quiet, because the player has something to do. The pages then follow one another as they are read.</param>
    public void Begin(int first, int last, int? ready = null, bool isAtOnce = false)
    {
        _isAtOnce = isAtOnce;
        (FirstIndex, PageIndex, _letters, _ready, Age, _readable, IsComplete) = (first, first, 0, 0, 0, 0, false);
        _spoken.Clear();
        View.Widgets.Clear();
        for (var page = first; page <= last;)
        {
            var own = _pages.Skip(page).Take(last - page + 1).TakeWhile((next, number) => number == 0 || _isSmall && (next.side, next.name) == (_pages[page].side, _pages[page].name)).ToList();
            var bubble = _isSmall ? Bubble.Beside(_game, own, _playerName, _widest, isQuiet: isAtOnce && own.TrueForAll(static next => next.IsSmallTalk)) : Bubble.Of(_game, own[0], _playerName, _widest);
            bubble.Shown = 0;
            View.Widgets.Add(bubble);
            // A name stands before the first words.
            var rest = own.Skip(1).Sum(static next => next.Letters);
            foreach (var next in own)
            {
                if (next != own[0]) rest -= next.Letters;
                _spoken.Add((bubble, bubble.Count - rest));
            }
            page += own.Count;
        }
        PageChanged?.Invoke();
        if (Page.actionType == Dialog.ActionType.WAIT) return;
        if (ready is { } end) ShowUpTo(end);
        if (isAtOnce)
        {
            foreach (var (bubble, _) in _spoken) bubble.Shown = int.MaxValue;
            (IsComplete, _readable) = (true, LateClick);
        }
        if (!IsComplete) _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(_pages[first].Voice);
    }

    public void Update(float seconds)
    {
        Age += seconds;
        if (_isAtOnce) ReadOn(seconds);
        if (IsComplete) return;
        _letters += seconds / LetterTime;
        var (bubble, end) = _spoken[PageIndex - FirstIndex];
        bubble.Shown = Math.Max(_ready, (int)_letters);
        if (_letters < end) return;
        if (PageIndex == LastIndex)
        {
            Complete();
            _readable = Age + LateClick;
            return;
        }
        ShowNext();
        if (_letters == 0) _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    /// <summary>The pages have their turns as they are read, and small talk steps back after that.</summary>
    void ReadOn(float seconds)
    {
        var read = Age * CalmPace;
        for (var page = FirstIndex; page <= LastIndex; page++)
        {
            read -= _pages[page].Letters;
            if (read < 0) return;
            if (page == PageIndex && page < LastIndex) ShowNext();
            var (bubble, _) = _spoken[page - FirstIndex];
            if (bubble.IsQuiet && (page == LastIndex || _spoken[page - FirstIndex + 1].Bubble != bubble)) bubble.Opacity += (Past - bubble.Opacity) * Ease.Share(FadeSpeed, seconds);
        }
    }

    /// <summary>Shows all words up to the end of this page at once. Those after it come when they would have come anyway.</summary>
    void ShowUpTo(int page)
    {
        while (PageIndex < page) ShowNext();
        foreach (var (before, _) in _spoken.Take(page - FirstIndex)) before.Shown = int.MaxValue;
        var (bubble, end) = _spoken[page - FirstIndex];
        bubble.Shown = _ready = end;
        if (page == LastIndex) (IsComplete, _readable) = (true, LateClick);
    }

    public void Complete()
    {
        while (PageIndex < LastIndex) ShowNext();
        foreach (var (bubble, _) in _spoken) bubble.Shown = int.MaxValue;
        IsComplete = true;
        _game.Sound.StopSFX();
    }

    void ShowNext()
    {
        PageIndex++;
        if (_spoken[PageIndex - FirstIndex].Bubble != _spoken[PageIndex - FirstIndex - 1].Bubble) (_letters, _ready) = (0, 0);
        PageChanged?.Invoke();
    }
}
