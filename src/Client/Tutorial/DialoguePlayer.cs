using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>
/// Plays a dialogue over a screen: who speaks, what is said letter by letter, and what it is about. The first click completes a text, the next one goes on.
/// </summary>
public sealed class DialoguePlayer
{
    const float LetterTime = .008f;
    const int BoxWide = 1360, Lowest = 36, Higher = 176;

    static readonly Color PlayerPlate = new(206, 148, 20), OtherPlate = new(222, 62, 128), TrainerPlate = new(124, 74, 206);

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly Func<string, Rectangle?> _find;
    readonly Spotlight _light;
    readonly SpeakerView _left, _right;
    readonly Panel _box, _plate;
    readonly VerticalStackPanel _talk;
    readonly TextView _name, _message;
    readonly Widget _next, _hand;
    float _letters, _wait, _time;
    bool _isComplete;

    /// <param name="game">The running game.</param>
    /// <param name="pages">At least one.</param>
    /// <param name="playerName">What the player is called where the player speaks.</param>
    /// <param name="find">Where the part of the screen is that a page is about; null while it isn't there.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName, Func<string, Rectangle?>? find = null)
    {
        (_game, _pages, _playerName, _find) = (game, pages, TextMarkup.Plain(playerName), find ?? (_ => null));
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
        if (!_game.Screen.HasPopup && (_game.Input.WasKeyPressed(Keys.Space) || _game.Input.WasKeyPressed(Keys.Enter))) OnClick();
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

    void SetupDialog()
    {
        var page = Page;
        PageChanged?.Invoke();
        Root.Visible = page.actionType != Dialog.ActionType.WAIT;
        _wait = page.delayTime;
        if (!IsShown) return;

        var isPlayer = page.side == Dialog.SpeakerSide.PLAYER;
        _left.Show(page.speakerLeftImgPath, page.side == Dialog.SpeakerSide.LEFT);
        _right.Show(page.speakerRightImgPath, page.side == Dialog.SpeakerSide.RIGHT);
        _name.Text = isPlayer ? _playerName : page.name;
        _plate.Visible = page.side != Dialog.SpeakerSide.NONE;
        _plate.HorizontalAlignment = page.side == Dialog.SpeakerSide.RIGHT ? HorizontalAlignment.Right : HorizontalAlignment.Left;
        _plate.Background = _game.Ui.Frames.Button(isPlayer ? PlayerPlate : page.name == "Vuvav" ? TrainerPlate : OtherPlate).Normal;
        _message.Text = $"<color={(isPlayer ? "#ffee38" : "#F3F3F3")}>{page.message.Trim()}</color>";
        (_message.Shown, _letters, _isComplete, _next.Visible) = (0, 0, false, false);
        PointAtTarget();
        _game.Sound.PlaySFXLoops("UI_CLICKING");
    }

    void Reveal(float seconds)
    {
        if (_isComplete)
        {
            _next.Top = (int)(6 * MathF.Sin(_time * 7));
            return;
        }
        _letters += seconds / LetterTime;
        _message.Shown = (int)_letters;
        if (_letters >= _message.Count) PrintCompleted();
    }

    void PrintCompleted()
    {
        (_isComplete, _message.Shown) = (true, int.MaxValue);
        _next.Visible = Page.actionType == Dialog.ActionType.CLICK;
        _game.Sound.StopSFX();
    }

    /// <summary>Follows what the page is about, as it may still be moving, and keeps the text out of its way.</summary>
    void PointAtTarget()
    {
        var isAsked = Page.actionType == Dialog.ActionType.TARGET_CLICK;
        _light.Place = Page.target.Length > 0 ? _find(Page.target) : null;
        _light.IsOpen = isAsked && _isComplete;
        var isBelow = _light.Place is { } place && place.Bottom > Canvas.Height * 3 / 4;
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
