namespace Dorvane.Client.Tutorial;

/// <summary>
/// What people say beside a fight that goes on: letter by letter, over the heads, in one strip between their faces. Short pages follow one another in the same strip.
/// It never goes on by itself: whoever tells the lesson does that.
/// </summary>
public sealed class Talk
{
    const float LetterTime = .008f;

    /// <summary>Letters in a second, for somebody who reads and plays.</summary>
    const float ReadingPace = 30;

    /// <summary>So much is on the screen at once.</summary>
    const int MostLetters = 300, MostPages = 2;

    /// <summary>The strip lies between the row of the turns and the heads.</summary>
    const int Top = 112, Margin = 24, Wide = Canvas.Width - 2 * (Margin + Portrait.Size + 4);

    /// <summary>How fast the strip gives way, and comes back.</summary>
    const float FadeSpeed = 12;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly Panel _strip = new();
    readonly Highlight _light;
    readonly Portrait _left, _right;
    readonly VerticalStackPanel _words;
    readonly ClickSigns _signs;
    readonly Widget _skip;
    readonly List<Bubble> _bubbles = [];
    /// <summary>The page that the first bubble belongs to.</summary>
    int _first;
    float _letters, _age, _presence = 1;

    /// <param name="game">The running game.</param>
    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public Talk(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _playerName) = (game, pages, TextMarkup.Plain(playerName));
        var ui = game.Ui;
        (_light, _signs) = (new(ui), new(ui));
        (_left, _right) = (new(ui, Bubble.TrainerColor, isRight: false, Margin), new(ui, Bubble.OtherColor, isRight: true, Margin));
        _words = new VerticalStackPanel { Width = Wide, Spacing = 6 }.Centered();
        _skip = ui.Button("SKIP", AskToSkip, ButtonRole.Quiet, 150, 66).At(0, 22).FromRight(250);
        _strip.At(0, Top).Sized(Canvas.Width, Canvas.Height - Top);
        Root.With(_light, _strip.With(_left, _right, _words), new ShowLayer().With(_signs), _skip);
        Begin(0);
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    public bool IsOver { get; private set; }

    /// <summary>Every letter of what is on the screen can be read.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>There was time to read it.</summary>
    public bool HasBeenRead => IsComplete && _age > _bubbles.Sum(static bubble => bubble.Count) / ReadingPace;

    /// <summary>Something else needs the place over the heads.</summary>
    public bool GivesWay { get; set; }

    /// <summary>The player has clicked on the words, or between them.</summary>
    public bool IsClicked => _game.Input.WasPressed && IsThere
        && _bubbles.Select(static bubble => bubble.Words).Aggregate(Rectangle.Union).Contains(_game.Input.Position);

    /// <summary>There is something to read.</summary>
    public bool IsThere => !IsOver && Page.actionType != Dialog.ActionType.WAIT && !GivesWay;

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    /// <param name="seconds">Since the last frame.</param>
    /// <param name="place">Where the part of the screen is that the page is about.</param>
    /// <param name="isAsked">The player shall press there.</param>
    public void Update(float seconds, Rectangle? place, bool isAsked)
    {
        _presence += ((IsThere ? 1 : 0) - _presence) * Ease.Share(FadeSpeed, seconds);
        (_strip.Opacity, _strip.Visible, _skip.Visible) = (_presence, _presence > .03f, Page.actionType != Dialog.ActionType.WAIT);
        _left.Update(seconds);
        _right.Update(seconds);
        _light.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        (_light.Place, _light.IsInviting) = (IsThere ? place : null, isAsked);
        if (!IsThere) return;
        Reveal(seconds);
        if (isAsked && place is { } button) _signs.PointAtButton(button);
        else if (IsComplete && !isAsked) _signs.PointAtWords(_bubbles[^1].Words);
    }

    /// <summary>Shows whoever has clicked elsewhere what is asked for.</summary>
    public void Call()
    {
        _signs.Jump();
        _light.Flash();
        _game.Sound.PlaySFX("Button_Hover");
    }

    public void Complete()
    {
        while (PageIndex - _first < _bubbles.Count - 1) ShowNext();
        foreach (var bubble in _bubbles) bubble.Shown = int.MaxValue;
        IsComplete = true;
        _game.Sound.StopSFX();
    }

    public void GoOn()
    {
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

    void AskToSkip() => _game.Popups.OpenConfirmPopup("Skip", "This skips the whole lesson, and its fight counts as won. Are you sure?", () =>
    {
        if (IsOver) return;
        Skipped?.Invoke();
        Close();
    });

    /// <summary>Brings a page and those that can follow it in the same strip.</summary>
    void Begin(int index)
    {
        (_first, PageIndex, _letters, _age, IsComplete) = (index, index, 0, 0, false);
        _bubbles.Clear();
        _words.Widgets.Clear();
        var letters = 0;
        for (var page = index; page < _pages.Count && _bubbles.Count < MostPages && (page == index || Follows(_pages[page - 1], _pages[page])); page++)
        {
            var bubble = Bubble.Of(_game, _pages[page], _playerName, Wide);
            if (page > index && letters + bubble.Count > MostLetters) break;
            letters += bubble.Count;
            _bubbles.Add(bubble);
            _words.Widgets.Add(bubble);
        }
        ShowPage();
        if (Page.actionType == Dialog.ActionType.WAIT) return;
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    /// <summary>Both only want to be read. What the player shall do or look at is explained alone.</summary>
    static bool Follows(Dialog page, Dialog next) => page.actionType == Dialog.ActionType.CLICK && next.actionType == Dialog.ActionType.CLICK
        && page.act == Dialog.Act.NONE && next.act == Dialog.Act.NONE && page.target == next.target && next.show == Dialog.Show.NONE;

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        if (PageIndex == 0 || Page.target != _pages[PageIndex - 1].target) _light.Seek();
        _left.Show(Page.speakerLeftImgPath, Page.side == Dialog.SpeakerSide.LEFT, Page.mood);
        _right.Show(Page.speakerRightImgPath, Page.side == Dialog.SpeakerSide.RIGHT, Page.mood);
        PageChanged?.Invoke();
    }

    void Reveal(float seconds)
    {
        _age += seconds;
        if (IsComplete) return;
        _letters += seconds / LetterTime;
        var bubble = _bubbles[PageIndex - _first];
        bubble.Shown = (int)_letters;
        if (_letters < bubble.Count) return;
        if (PageIndex - _first == _bubbles.Count - 1)
        {
            Complete();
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
}
