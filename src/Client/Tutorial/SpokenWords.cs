namespace Dorvane.Client.Tutorial;

/// <summary>What people say one after the other, letter by letter, in bubbles below each other that stay together. Each begins when the one before has been said.</summary>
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
    readonly List<Bubble> _spoken = [];
    float _letters, _age, _readable;

    /// <summary>The first page on the screen.</summary>
    int _first;

    /// <param name="pages">Of the whole dialogue.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="widest">Longer words break there.</param>
    public SpokenWords(GameHost game, IReadOnlyList<Dialog> pages, string playerName, int widest)
    {
        (_game, _pages, _playerName) = (game, pages, TextMarkup.Plain(playerName));
        View = new VerticalStackPanel { Width = widest, Spacing = Gap }.Centered();
    }

    public VerticalStackPanel View { get; }

    /// <summary>Whose turn it is to speak, counted from 0.</summary>
    public int PageIndex { get; private set; }

    int LastIndex => _first + _spoken.Count - 1;

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    /// <summary>Every letter can be read.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>A click can take them away.</summary>
    public bool CanGoOn => IsComplete && _age >= _readable;

    /// <summary>Where the last words are on the canvas.</summary>
    public Rectangle Last => _spoken[^1].Words;

    /// <summary>The tail of the last words is on their right.</summary>
    public bool PointsRight => Page.side == Dialog.SpeakerSide.RIGHT;

    /// <summary>Another page has its turn.</summary>
    public event Action? PageChanged;

    /// <summary>Brings these pages.</summary>
    public void Begin(int first, int last)
    {
        (_first, PageIndex, _letters, _age, _readable, IsComplete) = (first, first, 0, 0, 0, false);
        _spoken.Clear();
        View.Widgets.Clear();
        for (var page = first; page <= last; page++)
        {
            var bubble = Bubble.Of(_game, _pages[page], _playerName, View.Width!.Value);
            bubble.Shown = 0;
            View.Widgets.Add(bubble);
            _spoken.Add(bubble);
        }
        PageChanged?.Invoke();
        if (Page.actionType == Dialog.ActionType.WAIT) return;
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(_pages[first].Voice);
    }

    public void Update(float seconds)
    {
        _age += seconds;
        if (IsComplete) return;
        _letters += seconds / LetterTime;
        var bubble = _spoken[PageIndex - _first];
        bubble.Shown = (int)_letters;
        if (_letters < bubble.Count) return;
        if (PageIndex == LastIndex)
        {
            Complete();
            _readable = _age + LateClick;
            return;
        }
        ShowNext();
        _game.Sound.PlaySFXFromPath(Page.Voice);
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
