using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Plays a dialogue over a screen: who speaks, what is said letter by letter, and what it is about. Short pages follow one another in the same box.
/// The first click completes a text, and the next one goes on.
/// </summary>
public sealed class DialoguePlayer
{
    /// <summary>Several pages come faster: nobody shall wait for them.</summary>
    const float LetterTime = .008f, LongestReveal = 1.5f;

    /// <summary>So much fits into the box at once.</summary>
    const int MostLetters = 400, MostPages = 4;

    const int BoxWide = 1360, Lowest = 36, Higher = 176;

    static readonly Color PlayerPlate = new(206, 148, 20), OtherPlate = new(222, 62, 128), TrainerPlate = new(124, 74, 206);

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly Func<string, Rectangle?> _find;
    readonly Func<string, bool> _isPressed;
    readonly Spotlight _light;
    readonly SpeakerView _left, _right;
    readonly Panel _box, _plate;
    readonly VerticalStackPanel _talk;
    readonly TextView _name, _message;
    readonly Widget _next, _hand;
    /// <summary>How many letters of the text belong to the pages so far, for each page in the box.</summary>
    readonly List<int> _ends = [];
    /// <summary>The page that the box begins with.</summary>
    int _first;
    float _letters, _wait, _time;
    bool _isComplete;

    /// <param name="game">The running game.</param>
    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="find">Where the part of the screen is that a page is about; null while it isn't there.</param>
    /// <param name="isPressed">The key of such a part has just done what a click on it does.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName, Func<string, Rectangle?>? find = null, Func<string, bool>? isPressed = null)
    {
        (_game, _pages, _playerName, _find, _isPressed) = (game, pages, TextMarkup.Plain(playerName), find ?? (static _ => null), isPressed ?? (static _ => false));
        var ui = game.Ui;
        (_light, _left, _right) = (new(ui), new(ui.Pictures, isRight: false), new(ui.Pictures, isRight: true));
        _message = ui.Text("", TextStyles.Body with { Size = 30 }, wraps: BoxWide - 130);
        _next = ui.IconImage("ui/down", 40).FromRight().FromBottom();
        _box = ui.Panel(ui.Frames.Window, 34).With(_message, _next);
        (_box.MinHeight, _box.VerticalAlignment) = (150, VerticalAlignment.Top);
        _plate = new Panel { Height = 66, Padding = new Thickness(34, 4, 34, 12), Margin = new Thickness(40, 0) }.With(_name = ui.Text("", TextStyles.Button));
        _talk = new VerticalStackPanel { Width = BoxWide, Spacing = -12 }.Centered().With(_plate, _box);
        _hand = ui.IconImage("ui/down", 100);
        Root.With(_light, _left, _right, _talk, _hand, ui.Button("SKIP", Skip, ButtonRole.Quiet, 170, 66).At(0, 104).FromRight(28));
        _light.TouchUp += (_, _) =>
        {
            if (_light.IsOpenAt(game.Input.Position)) ClickTarget();
            else OnClick();
        };
        _box.TouchUp += (_, _) => OnClick();
        SetupDialog();
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[Math.Min(PageIndex, _pages.Count - 1)];

    public bool IsOver { get; private set; }

    /// <summary>Covers the screen now: neither closed nor waiting.</summary>
    public bool IsShown => Root.Visible;

    /// <summary>What the player is asked before the rest is skipped, where that costs more than some words.</summary>
    public string SkipQuestion { get; init; } = "";

    public event Action? PageChanged, Skipped;

    /// <summary>The last page is over, or the player has skipped the rest.</summary>
    public event Action? Finished;

    public void Update(float seconds)
    {
        if (IsOver) return;
        if (!IsShown)
        {
            _wait -= seconds;
            if (_wait <= 0) NextDialog();
            return;
        }
        _time += seconds;
        _light.Update(seconds);
        _left.Update(seconds);
        _right.Update(seconds);
        Reveal(seconds);
        PointAtTarget();
        if (_game.Screen.HasPopup) return;
        if (_isComplete && Page.actionType == Dialog.ActionType.TARGET_CLICK && _isPressed(Page.target)) ClickTarget();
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

    void NextDialog()
    {
        PageIndex++;
        if (PageIndex >= _pages.Count)
        {
            Close();
            return;
        }
        _game.Sound.PlaySFX("GAME_TURNSTART");
        SetupDialog();
    }

    /// <summary>Fills the box with this page and those that can follow it there.</summary>
    void SetupDialog()
    {
        _first = PageIndex;
        _ends.Clear();
        Root.Visible = Page.actionType != Dialog.ActionType.WAIT;
        _wait = Page.delayTime;
        if (!IsShown)
        {
            PageChanged?.Invoke();
            return;
        }
        var end = PageIndex + 1;
        while (end < _pages.Count && end - _first < MostPages && Follows(_pages[end - 1], _pages[end]) && Count(end + 1) <= MostLetters) end++;
        for (var page = _first + 1; page <= end; page++) _ends.Add(Count(page));
        _message.Text = Write(end);
        (_message.Shown, _letters, _isComplete, _next.Visible) = (0, 0, false, false);
        ShowPage();
        _game.Sound.PlaySFXLoops("UI_CLICKING");
    }

    /// <summary>Both only want to be read, and are either about the screen or not.</summary>
    static bool Follows(Dialog page, Dialog next) =>
        page.actionType == Dialog.ActionType.CLICK && next.actionType == Dialog.ActionType.CLICK && page.target.Length > 0 == next.target.Length > 0 && next.bgPath.Length == 0;

    int Count(int end) => new TextLayout(Write(end), _message.Style).Count;

    /// <summary>The pages of the box up to one. Where several speak, each has its name before it.</summary>
    string Write(int end)
    {
        var pages = _pages.Skip(_first).Take(end - _first).ToList();
        var isTalk = pages.Exists(page => page.side != pages[0].side);
        return string.Join('\n', pages.Select(page =>
        {
            var isPlayer = page.side == Dialog.SpeakerSide.PLAYER;
            return $"{(isTalk ? $"<color=quiet>{(isPlayer ? _playerName : page.name)}:</color>  " : "")}<color={(isPlayer ? "#ffee38" : "#F3F3F3")}>{page.message.Trim()}</color>";
        }));
    }

    /// <summary>Who has the word now.</summary>
    void ShowPage()
    {
        var page = Page;
        PageChanged?.Invoke();
        var isPlayer = page.side == Dialog.SpeakerSide.PLAYER;
        _left.Show(page.speakerLeftImgPath, page.side == Dialog.SpeakerSide.LEFT);
        _right.Show(page.speakerRightImgPath, page.side == Dialog.SpeakerSide.RIGHT);
        _name.Text = isPlayer ? _playerName : page.name;
        _plate.Visible = page.side != Dialog.SpeakerSide.NONE;
        _plate.HorizontalAlignment = page.side == Dialog.SpeakerSide.RIGHT ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        _plate.Background = _game.Ui.Frames.Button(isPlayer ? PlayerPlate : page.name == "Vuvav" ? TrainerPlate : OtherPlate).Normal;
        PointAtTarget();
    }

    void Reveal(float seconds)
    {
        if (_isComplete)
        {
            _next.Top = (int)(6 * MathF.Sin(_time * 7));
            return;
        }
        _letters += seconds * Math.Max(1 / LetterTime, _ends[^1] / LongestReveal);
        _message.Shown = (int)_letters;
        if (_letters >= _ends[^1]) PrintCompleted();
        else if (_letters >= _ends[PageIndex - _first]) ShowNext();
    }

    /// <summary>The next page of the box has its turn.</summary>
    void ShowNext()
    {
        PageIndex++;
        ShowPage();
    }

    void PrintCompleted()
    {
        while (PageIndex - _first < _ends.Count - 1) ShowNext();
        (_isComplete, _message.Shown) = (true, int.MaxValue);
        _next.Visible = Page.actionType == Dialog.ActionType.CLICK;
        _game.Sound.StopSFX();
    }

    /// <summary>Follows what the page is about, as it may still be moving, and keeps the text out of its way.</summary>
    void PointAtTarget()
    {
        var isAsked = Page.actionType == Dialog.ActionType.TARGET_CLICK;
        // At the end everything is lit that the box has been about.
        _light.Place = _find(Page.target);
        for (var page = _first; _isComplete && page < PageIndex; page++)
            if (_light.Place is { } lit && _find(_pages[page].target) is { } other) _light.Place = Rectangle.Union(lit, other);
        _light.IsOpen = isAsked && _isComplete;
        var isBelow = _light.Place is { } place && place.Bottom > Canvas.Height - Lowest - Math.Max(_talk.Bounds.Height, Canvas.Height / 4);
        (_talk.VerticalAlignment, _talk.Top) = isBelow ? (VerticalAlignment.Top, Higher) : (VerticalAlignment.Bottom, -Lowest);
        _hand.Visible = isAsked && _light.Place is not null;
        if (_light.Place is { } target) (_hand.Left, _hand.Top) = (target.Center.X - 50, target.Top - 124 + (int)(12 * MathF.Sin(_time * 7)));
    }

    void OnClick()
    {
        if (IsOver || !IsShown) return;
        if (!_isComplete) PrintCompleted();
        else if (Page.actionType == Dialog.ActionType.CLICK) NextDialog();
    }

    /// <summary>What lies under the light has had the click as well.</summary>
    void ClickTarget()
    {
        _game.Sound.PlaySFXFromPath(Page.sftPath, 1);
        NextDialog();
    }
}
