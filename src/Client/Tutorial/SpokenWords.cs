namespace Dorvane.Client.Tutorial;

/// <summary>What people say one after the other, in bubbles or paragraphs below each other that stay together. Each begins when the one before has been said, letter by letter, or is there at once beside a fight.</summary>
sealed class SpokenWords
{
    const float LetterTime = .008f;

    /// <summary>A click that was meant to complete the words can come just after their last letter. It doesn't take them away.</summary>
    const float LateClick = .25f;

    /// <summary>Letters that a player who takes the time reads in a second.</summary>
    public const float CalmPace = 18;

    /// <summary>The same for whoever wants to go on.</summary>
    const float BriskPace = 30;

    /// <summary>How bright the paragraphs are beside the one that is read now, and how fast that changes.</summary>
    const float Aside = .78f, FadeSpeed = 5;

    /// <summary>So many more pages than one are much to read.</summary>
    const int Many = 3;

    /// <summary>From one bubble to the next.</summary>
    const int Gap = 6;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly bool _isLesson;
    readonly List<Bubble> _spoken = [];
    readonly Asides _asides;
    float _letters, _readable;

    /// <summary>The page that asks the player for something.</summary>
    int? _asking;

    /// <param name="pages">Of the whole dialogue.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="widest">Longer words break there.</param>
    /// <param name="isLesson">The words are paragraphs of one box, beside a fight.</param>
    public SpokenWords(GameHost game, IReadOnlyList<Dialog> pages, string playerName, int widest, bool isLesson = false)
    {
        (_game, _pages, _playerName, _isLesson) = (game, pages, TextMarkup.Plain(playerName), isLesson);
        View = new VerticalStackPanel { Width = widest, Spacing = isLesson ? 0 : Gap }.Centered();
        _asides = new(game.Ui, View);
    }

    public VerticalStackPanel View { get; }

    /// <summary>Where the paragraphs of a lesson break.</summary>
    public int Wide
    {
        set
        {
            if (View.Width == value) return;
            View.Width = value;
            foreach (var paragraph in _spoken) paragraph.Wide = value;
        }
    }

    /// <summary>For so many seconds, something else than what pages say after their key words takes the place of that.</summary>
    public float AsidesFrom { set => _asides.From = value; }

    /// <summary>A line says what follows the key words of a page.</summary>
    public bool HasAside => _asides.IsShown;

    /// <summary>Much is said at once, because the player has been quick.</summary>
    public bool IsCrowded { get; private set; }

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
    public Rectangle Last => _spoken[^1].Words;

    /// <summary>Seconds in which what matters in them has been read.</summary>
    public float TimeToRead => _pages.Skip(FirstIndex).Take(_spoken.Count).Sum(static page => page.key.Length > 0 ? TextMarkup.Strip(page.key).Length : page.Letters) / BriskPace;

    /// <summary>The tail of the last words is on their right.</summary>
    public bool PointsRight => Page.side == Dialog.SpeakerSide.RIGHT;

    /// <summary>Another page has its turn.</summary>
    public event Action? PageChanged;

    /// <summary>Brings these pages.</summary>
    /// <param name="asking">This page has the first turn, because the player has something to do there.</param>
    public void Begin(int first, int last, int? asking = null)
    {
        _asking = asking;
        (FirstIndex, PageIndex, _letters, Age, _readable, IsComplete) = (first, first, 0, 0, 0, false);
        _spoken.Clear();
        IsCrowded = last - first >= Many;
        View.Widgets.Clear();
        for (var page = first; page <= last; page++)
        {
            var isNamed = page == first || (_pages[page].side, _pages[page].name) != (_pages[page - 1].side, _pages[page - 1].name);
            var bubble = _isLesson ? Bubble.Beside(_game, _pages[page], _playerName, View.Width!.Value, isNamed, IsCrowded) : Bubble.Of(_game, _pages[page], _playerName, View.Width!.Value);
            bubble.Shown = 0;
            View.Widgets.Add(bubble);
            _spoken.Add(bubble);
        }
        PageChanged?.Invoke();
        if (Page.actionType == Dialog.ActionType.WAIT) return;
        while (PageIndex < asking) ShowNext();
        // Nobody waits for letters beside a fight. The pages then follow one another as they are read.
        if (_isLesson)
        {
            foreach (var bubble in _spoken) bubble.Shown = int.MaxValue;
            (IsComplete, _readable) = (true, LateClick);
            _asides.Begin(Enumerable.Range(first, last - first + 1).OrderBy(page => page < asking).Select(page => (_pages[page], (Widget)_spoken[page - first])));
            LightPresent(1);
        }
        if (!IsComplete) _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(_pages[first].Voice);
    }

    public void Update(float seconds)
    {
        Age += seconds;
        if (_isLesson)
        {
            ReadOn();
            _asides.Update(Age);
            LightPresent(Ease.Share(FadeSpeed, seconds));
        }
        if (IsComplete) return;
        _letters += seconds / LetterTime;
        var bubble = _spoken[PageIndex - FirstIndex];
        bubble.Shown = (int)_letters;
        if (_letters < bubble.Count) return;
        if (PageIndex == LastIndex)
        {
            Complete();
            _readable = Age + LateClick;
            return;
        }
        ShowNext();
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    /// <summary>The pages have their turns as they are read.</summary>
    void ReadOn()
    {
        var read = Age * CalmPace;
        for (var page = FirstIndex; page < LastIndex && (read -= _pages[page].Letters) >= 0; page++)
            if (page == PageIndex) ShowNext();
    }

    /// <summary>One voice at a time: the others are quieter. What the player is asked for stays bright.</summary>
    void LightPresent(float share)
    {
        for (var i = 0; i < _spoken.Count; i++)
            if (_spoken[i].Opacity > 0) _spoken[i].Opacity += ((FirstIndex + i == PageIndex || FirstIndex + i == _asking ? 1 : Aside) - _spoken[i].Opacity) * share;
    }

    public void Complete()
    {
        while (PageIndex < LastIndex) ShowNext();
        foreach (var bubble in _spoken) bubble.Shown = int.MaxValue;
        IsComplete = true;
        _game.Sound.StopSFX();
    }

    void ShowNext()
    {
        PageIndex++;
        _letters = 0;
        PageChanged?.Invoke();
    }
}
