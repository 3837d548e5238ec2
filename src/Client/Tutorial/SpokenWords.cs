namespace Dorvane.Client.Tutorial;

/// <summary>What people say one after the other, in bubbles below each other that stay together. Each begins when the one before has been said, letter by letter.</summary>
sealed class SpokenWords
{
    const float LetterTime = .008f;

    /// <summary>A click that was meant to complete the words can come just after their last letter. It doesn't take them away.</summary>
    const float LateClick = .25f;

    /// <summary>From one bubble to the next.</summary>
    const int Gap = 6;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly int _widest;
    readonly bool _isSmall;
    readonly List<Bubble> _bubbles = [];
    /// <summary>The page that the first bubble belongs to.</summary>
    int _first;
    float _letters, _readable;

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

    /// <summary>The last page that this strip has room for.</summary>
    public int LastIndex => _first + _bubbles.Count - 1;

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    /// <summary>The pages on the screen, up to the one that is being written.</summary>
    public IEnumerable<Dialog> Spoken => _pages.Skip(_first).Take(PageIndex - _first + 1);

    /// <summary>Seconds since the first letter.</summary>
    public float Age { get; private set; }

    /// <summary>Of all that is on the screen, also of what is yet to appear.</summary>
    public int Letters { get; private set; }

    /// <summary>Every letter can be read.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>A click can take them away.</summary>
    public bool CanGoOn => IsComplete && Age >= _readable;

    /// <summary>Where the last words are on the canvas.</summary>
    public Rectangle Last => _bubbles[^1].Words;

    /// <summary>The tail of the last words is on their right.</summary>
    public bool PointsRight => !_isSmall && Page.side == Dialog.SpeakerSide.RIGHT;

    /// <summary>Another page has its turn.</summary>
    public event Action? PageChanged;

    /// <param name="index">Of the first page.</param>
    /// <param name="mostPages">So many can be together.</param>
    /// <param name="mostLetters">Of all of them.</param>
    /// <param name="follows">A page can stand below the one before.</param>
    public void Begin(int index, int mostPages, int mostLetters, Func<Dialog, Dialog, bool> follows)
    {
        (_first, PageIndex, _letters, Letters, Age, _readable, IsComplete) = (index, index, 0, 0, 0, 0, false);
        _bubbles.Clear();
        View.Widgets.Clear();
        for (var page = index; page < _pages.Count && _bubbles.Count < mostPages && (page == index || follows(_pages[page - 1], _pages[page])); page++)
        {
            var bubble = !_isSmall ? Bubble.Of(_game, _pages[page], _playerName, _widest)
                : Bubble.Beside(_game, _pages[page], _playerName, _widest, goesOn: page > index && _pages[page - 1] is var last && (last.side, last.name) == (_pages[page].side, _pages[page].name));
            bubble.Shown = 0;
            if (page > index && Letters + bubble.Count > mostLetters) break;
            Letters += bubble.Count;
            _bubbles.Add(bubble);
            View.Widgets.Add(bubble);
        }
        PageChanged?.Invoke();
        if (Page.actionType == Dialog.ActionType.WAIT) return;
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    public void Update(float seconds)
    {
        Age += seconds;
        if (IsComplete) return;
        _letters += seconds / LetterTime;
        var bubble = _bubbles[PageIndex - _first];
        bubble.Shown = (int)_letters;
        if (_letters < bubble.Count) return;
        if (PageIndex - _first == _bubbles.Count - 1)
        {
            Complete();
            _readable = Age + LateClick;
            return;
        }
        ShowNext();
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    public void Complete()
    {
        while (PageIndex - _first < _bubbles.Count - 1) ShowNext();
        foreach (var bubble in _bubbles) bubble.Shown = int.MaxValue;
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
