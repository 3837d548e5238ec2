using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Plays a dialogue over a place: who speaks, and what is said letter by letter. Short pages follow one another on the same picture.
/// The first click completes them, and the next one goes on.
/// </summary>
public sealed class DialoguePlayer
{
    const float LetterTime = .008f;

    /// <summary>A click that was meant to complete the words can come just after their last letter. It doesn't take them away.</summary>
    const float LateClick = .25f;

    /// <summary>So much is on the screen at once.</summary>
    const int MostLetters = 440, MostPages = 4;

    /// <summary>How wide words are, and how high they stand.</summary>
    const int Wide = 1220, Highest = 134;

    const float Dark = .42f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly SpeakerView _left, _right;
    readonly VerticalStackPanel _talk;
    readonly ClickSigns _signs;
    readonly List<Bubble> _bubbles = [];
    /// <summary>The page that the first bubble belongs to.</summary>
    int _first;
    float _letters, _age, _readable;
    bool _isComplete;

    /// <param name="game">The running game.</param>
    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _playerName) = (game, pages, TextMarkup.Plain(playerName));
        var ui = game.Ui;
        (_left, _right) = (new(ui.Pictures, isRight: false), new(ui.Pictures, isRight: true));
        _talk = new VerticalStackPanel { Width = Wide, Spacing = 6 }.Centered();
        _talk.Top = Highest;
        _signs = new(ui);
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * Dark) };
        shade.TouchUp += (_, _) => OnClick();
        // A click on the words goes on like one beside them.
        Root.With(shade, _left, _right, new ShowLayer().With(_talk, _signs), ui.Button("SKIP", Skip, ButtonRole.Quiet, 170, 66).At(0, 104).FromRight(28));
        SetupDialog();
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    public bool IsOver { get; private set; }

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    public void Update(float seconds)
    {
        if (IsOver) return;
        _signs.Update(seconds);
        _left.Update(seconds);
        _right.Update(seconds);
        Reveal(seconds);
        _signs.Hide();
        if (_isComplete) _signs.PointAtWords(_bubbles[^1].Words);
        if (!_game.Screen.HasPopup && _game.Input.WantsToGoOn) OnClick();
    }

    public void Skip()
    {
        if (IsOver) return;
        Skipped?.Invoke();
        Close();
    }

    void Close()
    {
        (IsOver, Root.Visible) = (true, false);
        _game.Sound.StopSFX();
        Finished?.Invoke();
    }

    /// <summary>Brings this page and those that can follow it on the same picture.</summary>
    void SetupDialog()
    {
        _first = PageIndex;
        if (PageIndex > 0) _game.Sound.PlaySFX("GAME_TURNSTART");
        _bubbles.Clear();
        _talk.Widgets.Clear();
        var letters = 0;
        for (var page = _first; page < _pages.Count && _bubbles.Count < MostPages && (page == _first || _pages[page].bgPath.Length == 0); page++)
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
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        PageChanged?.Invoke();
        // Whoever has spoken stays as long as the words do.
        var people = PageIndex;
        while (people > _first && _pages[people].side == Dialog.SpeakerSide.NONE) people--;
        _left.Show(_pages[people].speakerLeftImgPath, Page.side == Dialog.SpeakerSide.LEFT, Page.mood);
        _right.Show(_pages[people].speakerRightImgPath, Page.side == Dialog.SpeakerSide.RIGHT, Page.mood);
    }

    void Reveal(float seconds)
    {
        _age += seconds;
        if (_isComplete) return;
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
        _game.Sound.PlaySFXFromPath(Page.Voice);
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

    void OnClick()
    {
        if (IsOver) return;
        if (!_isComplete) PrintCompleted();
        else if (_age < _readable) return;
        else if (++PageIndex < _pages.Count) SetupDialog();
        else Close();
    }
}
