using Dorvane.Engine.Input;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Input;
using Myra;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Engine;

/// <summary>The layers of widgets on the canvas: the scene, popups above it, and short messages above everything.</summary>
public sealed class Screen : IDisposable
{
    /// <summary>Seconds that a message stays, at least and per word; the time after which a click can close it; and how long it fades.</summary>
    const float ToastTime = 3, WordTime = .32f, ShortestToast = 1.2f, ToastFade = .5f;

    /// <summary>The longest time between the two clicks of an accidental double click.</summary>
    const float DoubleClickTime = .3f;

    /// <summary>Space also strikes in battles. After something has opened, it only counts once it hasn't been pressed for so many seconds.</summary>
    const float QuietTime = .8f;

    /// <summary>Whoever strikes with a key presses it again within so many seconds.</summary>
    const float StrikeTime = 1.6f;

    /// <summary>Whoever still presses a key when the next step has been offered for so many seconds means that step.</summary>
    const float OfferTime = 2.5f;

    /// <summary>How long a window is open before a player can have meant to click on it, in seconds.</summary>
    const float SurpriseTime = .5f;

    readonly Panel _scene = new(), _beside = new(), _guard = new() { Background = new SolidBrush(Color.Transparent), Visible = false }, _popups = new(), _toasts = new ShowLayer(), _flights = new ShowLayer(), _wait = new(), _cover = new() { Background = new SolidBrush(Color.Transparent), Visible = false };
    readonly Desktop _desktop;
    readonly GameInput _input;
    readonly Clock _clock;
    readonly Ui _ui;
    readonly Dictionary<Widget, Action> _closing = [];
    readonly Func<MouseInfo> _getPointer;
    readonly Action<bool[]> _getKeys;
    readonly Func<Widget, Widget> _makeHint;
    /// <summary>The position of the pointer when a scene or window opened, or at the last click. No new hint is shown until it moves.</summary>
    Point? _restsAt;
    string? _hintText;
    int _waits;
    /// <summary>When the last message appeared, and when the player left the last scene.</summary>
    double _saidAt, _leftAt;
    /// <summary>When something last opened, or Space was last pressed too early.</summary>
    double _lastStir;
    /// <summary>When Enter or Space was last pressed.</summary>
    double _lastStep;
    double _offeredAt;
    bool _isStriking;

    public Screen(GameInput input, Clock clock, Ui ui)
    {
        (_input, _clock, _ui) = (input, clock, ui);
        (_getPointer, _getKeys, _makeHint) = (GetPointer, input.CopyKeys, MakeHint);
        MyraEnvironment.EnableModalDarkening = false;
        MyraEnvironment.SmoothText = true;
        _desktop = new Desktop { BoundsFetcher = () => Canvas.Bounds, HasExternalTextInput = true };
        input.Source.Typed += _desktop.OnChar;
        _desktop.KeyDown += (_, key) =>
        {
            // Ignore the repeats of a key that is held.
            if (!input.WasKeyPressed(key.Data) || key.Data is not (Keys.Enter or Keys.Space) || IsStillStriking() || key.Data == Keys.Space && !MeansToGoOn()) return;
            // If there is no step to take yet, the player means something else by this key, and probably by the next press too.
            if (PressMainButton()) _isStriking = false;
            else _lastStir = clock.Now;
        };
        _wait.Background = new SolidBrush(Palette.Ink * .5f);
        _wait.Visible = false;
        _wait.Widgets.Add(new Widgets.Spinner(ui) { HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center });
        var layers = new Panel();
        foreach (var layer in (Panel[])[_scene, _beside, _guard, _popups, _wait, _cover, _toasts, _flights]) layers.Widgets.Add(layer);
        _desktop.Root = layers;
    }

    /// <summary>The root of all widgets, for searching them.</summary>
    public Widget Root => _desktop.Root;

    public bool HasPopup => _popups.Widgets.Count > 0;

    /// <summary>True if the next click goes to a widget instead of the world behind.</summary>
    public bool IsPointerOverWidget => _desktop.IsPointOverGUI(GetPointer().Position);

    /// <summary>The scene's main button. Enter or Space presses it while no popup is open.</summary>
    public Button? NextStep
    {
        private get;
        set => (field, _offeredAt) = (value, _clock.Now);
    }

    /// <summary>A popup that is a step on the player's way, and not a question. Its main button is then pressed like <see cref="NextStep"/>, even by players who never pause.</summary>
    public Widget? StepOver
    {
        private get;
        set => (field, _offeredAt) = (value, _clock.Now);
    }

    bool IsOfferOld => (HasPopup ? StepOver is not null && _popups.Widgets[^1].Tag == StepOver : NextStep is not null) && _clock.Now - _offeredAt > OfferTime;

    /// <summary>Blocks all clicks on the way to the next scene, where a second one would repeat the action.</summary>
    public bool IsCovered
    {
        get => _cover.Visible;
        set
        {
            if (value && !_cover.Visible) _leftAt = _clock.Now;
            _cover.Visible = value;
        }
    }

    public void Show(Panel scene)
    {
        NextStep = null;
        _scene.Widgets.Clear();
        _desktop.HideTooltip();
        (_restsAt, _lastStir) = (_input.Position, _clock.Now);
        while (CloseTop()) { }
        CloseBeside();
        // Messages belong to their scene, except those that say why the player has left it.
        if (_saidAt < _leftAt) _toasts.Widgets.Clear();
        _scene.Widgets.Add(scene);
    }

    /// <summary>Shows a panel above the darkened screen until <see cref="Close"/>. Escape closes the newest one.</summary>
    public void Open(Widget popup, bool closesOutside = true, Action? onClosed = null)
    {
        if (onClosed is not null) _closing[popup] = onClosed;
        _desktop.HideTooltip();
        (_restsAt, _lastStir) = (_input.Position, _clock.Now);
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * .72f), Tag = popup };
        (popup.HorizontalAlignment, popup.VerticalAlignment) = (HorizontalAlignment.Center, VerticalAlignment.Center);
        shade.Widgets.Add(popup);
        // The press that opened the window must not close it when the button is released, and neither does a click while the window is covered.
        var begunOutside = false;
        shade.TouchDown += (_, _) => begunOutside = closesOutside && shade.Widgets[^1] == popup && !popup.ContainsGlobalPoint(GetPointer().Position);
        shade.TouchUp += (_, _) =>
        {
            if (begunOutside) Close(popup);
        };
        _popups.Widgets.Add(shade);
        popup.TransformOrigin = new(.5f, .5f);
        _clock.Animate(shade, .22f, t =>
        {
            popup.Scale = new Vector2(.86f + .14f * t);
            shade.Opacity = Math.Min(1, t * 1.4f);
        }, Ease.Overshoot);
    }

    /// <summary>Shows a window that the player hasn't asked for. Clicks in its first moment were meant for what it hides, and do nothing.</summary>
    public void OpenUnasked(Widget popup)
    {
        Open(popup);
        var shade = (Panel)_popups.Widgets[^1];
        var cover = new Panel { Background = new SolidBrush(Color.Transparent) };
        shade.Widgets.Add(cover);
        _clock.After(shade, SurpriseTime, () => shade.Widgets.Remove(cover));
    }

    /// <summary>Shows a small popup where it hides the least. It blocks nothing: a click elsewhere works as usual and closes the popup.</summary>
    public void OpenBeside(Widget popup)
    {
        CloseBeside();
        _beside.Widgets.Add(popup.At(0, 0));
        _clock.Start(_beside, StayBeside(popup));
    }

    public void CloseBeside()
    {
        _clock.Stop(_beside);
        _beside.Widgets.Clear();
    }

    IEnumerator<float> StayBeside(Widget popup)
    {
        popup.Visible = false;
        // Wait until changed widgets have been laid out.
        yield return .05f;
        (popup.Left, popup.Top) = FreePlace.Find(_scene, popup.Measure(Canvas.Bounds.Size));
        popup.Visible = true;
        // A popup above this one doesn't close it.
        while (HasPopup || !_input.WasPressed || popup.ContainsGlobalPoint(GetPointer().Position)) yield return 0;
        CloseBeside();
    }

    public void Close(Widget popup)
    {
        // The widget of the hint is gone, even if the pointer hasn't moved.
        _desktop.HideTooltip();
        for (var i = _popups.Widgets.Count - 1; i >= 0; i--)
            if (_popups.Widgets[i].Tag == popup) _popups.Widgets.RemoveAt(i);
        _clock.Stop(_guard);
        // Only needed after a click, not after a key.
        _guard.Visible = !_input.IsAnyKeyPressed;
        if (_guard.Visible) _clock.Start(_guard, Guard());
        if (_closing.Remove(popup, out var closed)) closed();
    }

    /// <summary>Catches the second click of a double click, which would hit what is behind the closed window.</summary>
    IEnumerator<float> Guard()
    {
        var place = _input.Position;
        for (var end = _clock.Now + DoubleClickTime; _clock.Now < end && _input.Position == place;) yield return 0;
        _guard.Visible = false;
    }

    /// <summary>Closes what lies on top: an open list, the newest popup, or the one beside the screen's content. Returns false if there is nothing.</summary>
    public bool CloseTop()
    {
        if (_desktop.ContextMenu is not null) _desktop.HideContextMenu();
        else if (HasPopup) Close((Widget)_popups.Widgets[^1].Tag);
        else if (_beside.Widgets.Count > 0) CloseBeside();
        else return false;
        return true;
    }

    /// <summary>Tells that a battle has ended. Enter and Space, which strike there, take no step until the player has paused or has had time to see it: the next one may cost energy.</summary>
    public void EndStrikes() => _isStriking = true;

    bool IsStillStriking()
    {
        var pause = _clock.Now - _lastStep;
        _lastStep = _clock.Now;
        return _isStriking && pause < StrikeTime && !IsOfferOld && _desktop.FocusedKeyboardWidget is not TextBox;
    }

    /// <summary>False if Space is typed into a text, or probably meant as a strike in a battle.</summary>
    bool MeansToGoOn()
    {
        if (_desktop.FocusedKeyboardWidget is TextBox) return false;
        var isQuiet = _clock.Now - _lastStir > QuietTime || IsOfferOld;
        if (!isQuiet) _lastStir = _clock.Now;
        return isQuiet;
    }

    /// <summary>Presses the main button of the top popup or of the scene. Returns false if there is none.</summary>
    bool PressMainButton()
    {
        if (IsWaiting || _cover.Visible || (HasPopup ? Find(_popups.Widgets[^1]) : NextStep) is not { Enabled: true, Visible: true } button) return false;
        button.DoClick();
        return true;

        static Button? Find(Widget widget) => widget is Button { Tag: ButtonRole.Primary, Visible: true } main ? main
            : widget.GetChildren(false).Select(Find).FirstOrDefault(found => found is not null);
    }

    /// <summary>Moves an icon above everything else from one place to another.</summary>
    /// <param name="from">Where the middle of the icon starts.</param>
    /// <param name="to">Where it disappears.</param>
    /// <param name="arrived">Called when it is there.</param>
    public void Fly(string icon, Point from, Point to, Action arrived)
    {
        const int size = 64, arc = 90;
        const float time = .55f;
        var flier = _ui.IconImage(icon, size).At(from.X - size / 2, from.Y - size / 2);
        _flights.Widgets.Add(flier);
        _clock.Animate(flier, time, t =>
        {
            var place = Vector2.Lerp(from.ToVector2(), to.ToVector2(), t) - new Vector2(size / 2);
            (flier.Left, flier.Top) = ((int)place.X, (int)(place.Y + arc * MathF.Sin(t * MathF.PI)));
        }, Ease.In, () =>
        {
            _flights.Widgets.Remove(flier);
            arrived();
        });
    }

    /// <summary>Shows a message that disappears by itself: why something isn't possible, or that it is done.</summary>
    /// <param name="isDone">The message reports a success.</param>
    /// <returns>The message, for <see cref="EndToast"/>.</returns>
    public Widget Toast(string text, bool isDone = false)
    {
        var row = new HorizontalStackPanel { Spacing = 18 }.With(_ui.IconImage(isDone ? "ui/check" : "ui/close", 40).Middle(), _ui.Text(text, TextStyles.Subtitle).Middle());
        var strip = _ui.Panel(isDone ? _ui.Frames.Panel : _ui.Frames.Alarm, 24).At(0, 0).With(row);
        (Widget?, bool, bool)? placedOver = null;
        _saidAt = _clock.Now;
        _toasts.Widgets.Clear();
        _toasts.Widgets.Add(strip);
        _clock.Stop(_toasts);
        _clock.Start(_toasts, Stay());
        return strip;

        IEnumerator<float> Stay()
        {
            var (begun, end) = (_clock.Now, _clock.Now + Math.Max(ToastTime, WordTime * text.Split(' ').Length));
            while (_clock.Now < end)
            {
                if (_input.WasPressed && _clock.Now - begun > ShortestToast) end = Math.Min(end, _clock.Now + ToastFade);
                strip.Opacity = (float)Math.Min(1, Math.Min((_clock.Now - begun) * 4, (end - _clock.Now) / ToastFade));
                Place();
                yield return 0;
            }
            _toasts.Widgets.Remove(strip);
        }

        void Place()
        {
            // Changed widgets must be laid out first, and windows can open or close while the message is shown.
            var top = _popups.Widgets.LastOrDefault() ?? _scene.Widgets.FirstOrDefault();
            // A window is still growing when it opens; only its final size counts.
            var below = (top, top?.Tag is Widget window && window.Scale == Vector2.One, strip.Bounds.Width > 0);
            if (placedOver == below) return;
            placedOver = below;
            (strip.Left, strip.Top) = FreePlace.Find(HasPopup ? _popups.Widgets[^1] : _scene, strip.Measure(Canvas.Bounds.Size));
        }
    }

    /// <summary>Removes a message that is no longer relevant. A newer one stays.</summary>
    public void EndToast(Widget? toast)
    {
        if (toast is null || !_toasts.Widgets.Contains(toast)) return;
        _clock.Stop(_toasts);
        _toasts.Widgets.Clear();
    }

    /// <summary>True while the player has to wait for an answer.</summary>
    public bool IsWaiting => _waits > 0;

    /// <summary>Covers the screen until an answer arrives. Every call needs its own <see cref="EndWait"/>.</summary>
    public void BeginWait()
    {
        if (_waits++ > 0) return;
        _wait.Visible = true;
        // Fades in slowly, because most answers arrive before anything would be visible.
        _clock.Stop(_wait);
        _clock.Animate(_wait, .6f, t => _wait.Opacity = Math.Max(0, 2 * t - 1), Ease.Linear);
    }

    public void EndWait() => _wait.Visible = --_waits > 0;

    Widget MakeHint(Widget widget)
    {
        if (_input.Position == _restsAt) return new Panel();
        _restsAt = null;
        var hint = _ui.Hint(TextMarkup.Plain(widget.Tooltip));
        var size = hint.Measure(Canvas.Bounds.Size);
        const int Below = 20, Reach = 100, Gap = 8;
        var (pointer, place) = (_input.Position, widget.Place());
        var (left, top) = (Math.Min(pointer.X, Canvas.Width - size.X), pointer.Y + Below);
        // The hint stands below the button it describes, or above it at the lower edge, so that it doesn't hide its text.
        if (place.Bottom <= pointer.Y + Reach) top = Math.Max(top, place.Bottom + Gap);
        var above = Math.Max(place.Top, pointer.Y - Reach) - Gap - size.Y;
        // It is also placed above if it hides less there, such as the text of the next button.
        if (top + size.Y > Canvas.Height || above >= 0 && CountHidden(above) < CountHidden(top)) top = above;
        _hintText = widget.Tooltip;
        // The desktop uses the tag to remove the hint when the pointer leaves the widget.
        return new ShowLayer { Tag = widget }.Sized(Canvas.Width, Canvas.Height).With(hint.At(left, top));

        int CountHidden(int top) => FreePlace.CountHidden(HasPopup ? _popups.Widgets[^1] : _scene, new(new(left, top), size));
    }

    /// <summary>Updates an open hint if a click has changed the widget's text.</summary>
    void KeepHintTrue()
    {
        if (_desktop.Tooltip?.Tag is not Widget widget || widget.Tooltip == _hintText) return;
        _desktop.HideTooltip();
        _desktop.ShowTooltip(widget, Point.Zero);
    }

    /// <summary>The pointer in drawn pixels, which widgets use.</summary>
    MouseInfo GetPointer()
    {
        var pointer = _input.Pointer;
        // Rounded up, so that it converts back to the same pixel of the canvas.
        pointer.Position = Vector2.Ceiling(pointer.Position.ToVector2() * Canvas.Scale).ToPoint();
        return pointer;
    }

    /// <summary>Draws the widgets, which also handle mouse and keyboard now.</summary>
    public void Render()
    {
        // These are static, and a process can have two games.
        (MyraEnvironment.MouseInfoGetter, MyraEnvironment.DownKeysGetter, MyraEnvironment.TooltipCreator) = (_getPointer, _getKeys, _makeHint);
        _desktop.Scale = new(Canvas.Scale);
        // What a click brings under the pointer isn't what the player wants explained.
        if (_input.WasPressed && _desktop.Tooltip is null) _restsAt = _input.Position;
        KeepHintTrue();
        _desktop.Render();
    }

    public void Dispose()
    {
        _input.Source.Typed -= _desktop.OnChar;
        _desktop.Dispose();
    }
}
