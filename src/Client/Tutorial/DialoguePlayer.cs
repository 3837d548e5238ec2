using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Tutorial;

/// <summary>Plays a dialogue in front of a background. The text appears letter by letter: the first click completes it, and the next one opens the next page.</summary>
public sealed class DialoguePlayer
{
    /// <summary>The top and the width of the text, which is beside the speakers' heads.</summary>
    const int Top = 460, Wide = 1010;

    const float Dark = .42f, LetterTime = .008f;

    /// <summary>Seconds after the last letter in which a click doesn't go on yet, because it was meant to complete the text.</summary>
    const float LateClick = .25f;

    readonly GameHost _game;
    readonly IReadOnlyList<Dialog> _pages;
    readonly string _playerName;
    readonly SpeakerView _left, _right;
    readonly ClickSigns _signs;
    readonly Panel _words = new Panel { Width = Wide }.At(0, Top).Centered();
    Bubble? _bubble;

    /// <summary>Seconds since the page was opened.</summary>
    float _age;

    /// <summary>Whether the sound of the letters is playing.</summary>
    bool _isPrinting;

    /// <param name="pages">At least one.</param>
    /// <param name="playerName">The name above what the player's own character says.</param>
    public DialoguePlayer(GameHost game, IReadOnlyList<Dialog> pages, string playerName)
    {
        (_game, _pages, _playerName) = (game, pages, playerName);
        var ui = game.Ui;
        (_left, _right, _signs) = (new(ui.Pictures, isRight: false), new(ui.Pictures, isRight: true), new(ui));
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * Dark) };
        shade.TouchUp += (_, _) => OnClick();
        // A click on the text counts like one beside it.
        Root.With(shade, _left, _right, new ShowLayer().With(_words, _signs), ui.Button("SKIP", Skip, ButtonRole.Quiet, 170, 66).At(0, 104).FromRight(28));
        SetupDialog();
    }

    public Panel Root { get; } = new();

    /// <summary>Counts from 0.</summary>
    public int PageIndex { get; private set; }

    public Dialog Page => _pages[PageIndex];

    public bool IsOver { get; private set; }

    public event Action? PageChanged, Skipped;

    /// <summary>Raised after the last page, and when the player has skipped the rest.</summary>
    public event Action? Finished;

    /// <summary>The seconds until all letters are visible.</summary>
    float Printed => LetterTime * _bubble?.Count ?? 0;

    public void Update(float seconds)
    {
        if (IsOver) return;
        _age += seconds;
        if (_bubble is null)
        {
            if (_age >= Page.delayTime) GoOn();
            return;
        }
        _left.Update(seconds);
        _right.Update(seconds);
        _signs.Update(seconds);
        _signs.Hide();
        _bubble.Shown = (int)(_age / LetterTime);
        if (_age >= Printed)
        {
            if (_isPrinting) _game.Sound.StopSFX();
            _isPrinting = false;
            _signs.PointAtWords(_bubble.Words);
        }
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

    /// <summary>Shows the current page. A page without text only shows the background for a while.</summary>
    void SetupDialog()
    {
        _age = 0;
        _words.Widgets.Clear();
        _bubble = Page.actionType == Dialog.ActionType.WAIT ? null : new(_game, Page, _playerName);
        Root.Visible = _bubble is not null;
        PageChanged?.Invoke();
        if (_bubble is null) return;
        _words.Widgets.Add(_bubble);
        _left.Show(Page.speakerLeftImgPath, Page.side == Dialog.SpeakerSide.LEFT, Page.mood);
        _right.Show(Page.speakerRightImgPath, Page.side == Dialog.SpeakerSide.RIGHT, Page.mood);
        _isPrinting = true;
        _game.Sound.PlaySFXLoops("UI_CLICKING");
        _game.Sound.PlaySFXFromPath(Page.Voice);
    }

    void OnClick()
    {
        if (_age < Printed) _age = Printed;
        else if (_age >= Printed + LateClick) GoOn();
    }

    void GoOn()
    {
        if (++PageIndex == _pages.Count)
        {
            PageIndex--;
            Close();
            return;
        }
        _game.Sound.PlaySFX("GAME_TURNSTART");
        SetupDialog();
    }
}
