using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Plays a dialogue over a place: who speaks, and what is said letter by letter. Short pages follow one another on the same picture.
/// The first click completes them, and the next one goes on.
/// </summary>
public sealed class DialoguePlayer
{
    /// <summary>So much is on the screen at once.</summary>
    const int MostLetters = 440, MostPages = 4;

    /// <summary>How wide words are, and how high they stand.</summary>
    const int Wide = 1220, Highest = 134;

    const float Dark = .42f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly SpeakerView _left, _right;
    readonly SpokenWords _words;
    readonly ClickSigns _signs;
    /// <summary>The first page on this picture.</summary>
    int _first;
    /// <summary>How long a page without words still lasts, in seconds.</summary>
    float _pause;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _words) = (game, pages, new(game, pages, playerName, Wide));
        var ui = game.Ui;
        (_left, _right) = (new(ui.Pictures, isRight: false), new(ui.Pictures, isRight: true));
        _words.View.Top = Highest;
        _words.PageChanged += ShowPage;
        _signs = new(ui);
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * Dark) };
        shade.TouchUp += (_, _) => OnClick();
        // A click on the words goes on like one beside them.
        Root.With(shade, _left, _right, new ShowLayer().With(_words.View, _signs), ui.Button("SKIP", Skip, ButtonRole.Quiet, 170, 66).At(0, 104).FromRight(28));
        SetupDialog(0);
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex => _words.PageIndex;

    public Dialog Page => _words.Page;

    public bool IsOver { get; private set; }

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    public void Update(float seconds)
    {
        if (IsOver) return;
        if (Page.actionType == Dialog.ActionType.WAIT)
        {
            if ((_pause -= seconds) <= 0) GoOn();
            return;
        }
        _signs.Update(seconds);
        _left.Update(seconds);
        _right.Update(seconds);
        _words.Update(seconds);
        _signs.Hide();
        if (_words.IsComplete) _signs.PointAtWords(_words.Last, _words.PointsRight);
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

    /// <summary>Brings a page and those that can follow it on the same picture. One without words only shows the place for a while.</summary>
    void SetupDialog(int page)
    {
        _first = page;
        if (page > 0) _game.Sound.PlaySFX("GAME_TURNSTART");
        var (last, letters, isSpoken) = (page, _pages[page].Letters, _pages[page].actionType != Dialog.ActionType.WAIT);
        while (isSpoken && last + 1 < _pages.Count && last + 1 < page + MostPages && _pages[last + 1] is { bgPath.Length: 0, actionType: not Dialog.ActionType.WAIT } next
            && (letters += next.Letters) <= MostLetters) last++;
        (Root.Visible, _pause) = (isSpoken, _pages[page].delayTime);
        _words.Begin(page, last);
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

    void OnClick()
    {
        if (IsOver) return;
        if (!_words.IsComplete) _words.Complete();
        else if (_words.CanGoOn) GoOn();
    }

    void GoOn()
    {
        if (PageIndex + 1 < _pages.Count) SetupDialog(PageIndex + 1);
        else Close();
    }
}
