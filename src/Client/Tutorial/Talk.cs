using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// What people say beside a fight that goes on: letter by letter, over the heads, in one strip, where all words begin at the same place. Short pages follow one another in the same strip.
/// It never goes on by itself: whoever tells the lesson does that.
/// </summary>
public sealed class Talk
{
    /// <summary>The strip lies between the row of the turns and the heads.</summary>
    const int Top = 104, Wide = 1360;

    /// <summary>A click so far below the last words is still meant for them.</summary>
    const int Rim = 8;

    /// <summary>How far an arrow has to be beside the words.</summary>
    const int BesideWords = 50;

    /// <summary>How fast the strip gives way and comes back.</summary>
    const float FadeSpeed = 12;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly Panel _strip = new();
    /// <summary>A click there is meant for the words, whoever stands behind them.</summary>
    readonly Panel _ground = new() { Background = new SolidBrush(Color.Transparent) };
    readonly Highlight _light;
    readonly SpokenWords _words;
    readonly ClickSigns _signs;
    readonly Widget _skip;
    Dialog? _task;
    float _presence;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    public Talk(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _words) = (game, pages, new(game, pages, playerName, Wide, isSmall: true));
        var ui = game.Ui;
        (_light, _signs) = (new(ui), new(ui));
        _words.PageChanged += ShowPage;
        _skip = ui.Button("SKIP", AskToSkip, ButtonRole.Quiet, 150, 66).At(0, 22).FromRight(250);
        _strip.At(0, Top).Sized(Canvas.Width, Canvas.Height - Top);
        Root.With(_strip.With(_ground.At(0, 0), _words.View), _light, new ShowLayer().With(_signs), _skip);
        Begin(0);
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex => _words.PageIndex;

    public Dialog Page => _words.Page;

    /// <summary>The page begins a strip.</summary>
    public bool IsFirst => PageIndex == _words.FirstIndex;

    /// <summary>The page after this one, or null at the end.</summary>
    public Dialog? Next => PageIndex + 1 < _pages.Count ? _pages[PageIndex + 1] : null;

    /// <summary>The page of this strip that asks the player for something, from the first letter on, or else the one that appears now.</summary>
    public Dialog Task => _task ?? Page;

    /// <summary>The action that the next strip asks for.</summary>
    public Dialog.Act ComingAct => _words.LastIndex + 1 < _pages.Count ? FindTask(_words.LastIndex + 1)?.act ?? Dialog.Act.NONE : Dialog.Act.NONE;

    /// <summary>The part of the screen that the pages shown now are about: the last one that any of them names.</summary>
    public string Part => _words.Spoken.LastOrDefault(static page => page.target.Length > 0)?.target ?? "";

    /// <summary>One of the pages of this strip is about a part of the screen, also if it has yet to appear.</summary>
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

    /// <summary>Something else needs the place over the heads.</summary>
    public bool GivesWay { get; set; }

    /// <summary>The player has read these words, and still has to do what they ask for. Only the place of that is marked then.</summary>
    public bool IsRead { get; private set; }

    /// <summary>The player has clicked on the words, or beside them in their strip.</summary>
    public bool IsClicked => _game.Input.WasPressed && IsShown && _ground.Place().Contains(_game.Input.Position);

    /// <summary>Where the words end on the canvas, or 0 without any.</summary>
    public int Bottom => IsShown ? _words.Last.Bottom : 0;

    /// <summary>Where the words end above a place of the canvas, so that an arrow has room there. 0 without any.</summary>
    public int FindBottom(float x) => IsShown ? _words.FindBottom(x, BesideWords) : 0;

    /// <summary>A page has the player's attention, with its words or with what it asks for.</summary>
    public bool IsThere => !IsOver && Page.actionType != Dialog.ActionType.WAIT && !GivesWay;

    /// <summary>There is something to read.</summary>
    public bool IsShown => IsThere && !IsRead;

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    /// <param name="seconds">Since the last frame.</param>
    /// <param name="place">Where the part of the screen is that the page is about.</param>
    /// <param name="isAsked">The player shall press there.</param>
    public void Update(float seconds, Rectangle? place, bool isAsked)
    {
        _presence += ((IsShown ? 1 : 0) - _presence) * Ease.Share(FadeSpeed, seconds);
        (_strip.Opacity, _strip.Visible, _skip.Visible) = (_presence, _presence > .03f, Page.actionType != Dialog.ActionType.WAIT);
        _light.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        (_light.Place, _light.IsInviting) = (IsThere ? place : null, isAsked);
        if (!IsThere) return;
        _words.Update(seconds);
        _ground.Sized(Canvas.Width, IsRead ? 0 : Math.Max(0, _words.Last.Bottom + Rim - Top));
        if (isAsked && place is { } button) _signs.PointAtButton(button);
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
        if (isCovering) (_presence, _strip.Visible) = (0, false);
    }

    public void Complete() => _words.Complete();

    /// <summary>Takes the words away, because the player has read them and done something else. They don't come again.</summary>
    public void PutAside()
    {
        Complete();
        IsRead = true;
    }

    public void GoOn()
    {
        // The next strip begins after all pages of this one, also after those that weren't shown yet.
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

    /// <summary>Brings a page and those that stand together with it.</summary>
    void Begin(int index)
    {
        (_task, IsRead) = (FindTask(index), false);
        // Whoever has something to do doesn't wait for letters.
        _words.Begin(index, index + _pages.Skip(index + 1).TakeWhile(static page => page.isTogether).Count(),
            ready: _task is null ? null : index + _pages.Skip(index).TakeWhile(page => page != _task).Count(),
            // After the practice there is nothing else to do but to read.
            isAtOnce: !_pages.Take(index + 1).Any(static page => page.show == Dialog.Show.PART));
    }

    /// <param name="index">Of a strip's first page.</param>
    Dialog? FindTask(int index) => _pages.Skip(index).TakeWhile((page, number) => number == 0 || page.isTogether)
        .FirstOrDefault(static page => page.act != Dialog.Act.NONE || page.actionType != Dialog.ActionType.CLICK);

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        if (PageIndex == 0 || Page.target != _pages[PageIndex - 1].target) _light.Seek();
        PageChanged?.Invoke();
    }
}
