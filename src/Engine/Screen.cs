using Dorvane.Engine.Input;
using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Input;
using Myra;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Engine;

/// <summary>The widgets of the canvas in their layers: the scene, popups over it, and short messages over everything.</summary>
public sealed class Screen : IDisposable
{
    /// <summary>A message stays for so long, a long one until it can have been read. Whoever clicks on after the shortest time has read it.</summary>
    const float ToastTime = 3, WordTime = .32f, ShortestToast = 1.2f, ToastFade = .5f;

    /// <summary>Between the two clicks of somebody who clicks once too often.</summary>
    const float DoubleClickTime = .3f;

    /// <summary>Whoever still strikes with Space, blow after blow, means nothing that has just opened. After so many quiet seconds he does.</summary>
    const float QuietTime = .8f;

    readonly Panel _scene = new(), _beside = new(), _guard = new() { Background = new SolidBrush(Color.Transparent), Visible = false }, _popups = new(), _toasts = new ShowLayer(), _flights = new ShowLayer(), _wait = new(), _cover = new() { Background = new SolidBrush(Color.Transparent), Visible = false };
    readonly Desktop _desktop;
    readonly GameInput _input;
    readonly Clock _clock;
    readonly Ui _ui;
    readonly Dictionary<Widget, Action> _closing = [];
    readonly Func<MouseInfo> _getPointer;
    readonly Action<bool[]> _getKeys;
    readonly Func<Widget, Widget> _makeHint;
    /// <summary>Where the pointer was when a scene or a window opened under it. Until it moves, nobody has asked for a hint.</summary>
    Point? _restsAt;
    string? _hintText;
    int _waits;
    /// <summary>When the last message was said, and when the player began to leave the last scene.</summary>
    double _saidAt, _leftAt;
    /// <summary>When something opened, or Space was pressed too soon after that.</summary>
    double _lastStir;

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
            // Not once more for a key that is held.
            if (!input.WasKeyPressed(key.Data) || key.Data != Keys.Enter && (key.Data != Keys.Space || !MeansToGoOn())) return;
            // Whoever presses before there is a step to take means something else, and the next time as well.
            if (!PressMainButton()) _lastStir = clock.Now;
        };
        _wait.Background = new SolidBrush(Palette.Ink * .5f);
        _wait.Visible = false;
        _wait.Widgets.Add(new Widgets.Spinner(ui) { HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center });
        var layers = new Panel();
        foreach (var layer in (Panel[])[_scene, _beside, _guard, _popups, _wait, _cover, _toasts, _flights]) layers.Widgets.Add(layer);
        _desktop.Root = layers;
    }

    /// <summary>All widgets, for finding one.</summary>
    public Widget Root => _desktop.Root;

    public bool HasPopup => _popups.Widgets.Count > 0;

    /// <summary>A widget, not the world behind, gets the next click.</summary>
    public bool IsPointerOverWidget => _desktop.IsPointOverGUI(GetPointer().Position);

    /// <summary>The step that a scene leads to: Enter or Space takes it, as long as no popup is open.</summary>
    public Button? NextStep { private get; set; }

    /// <summary>Nothing can be pressed: a second click on the way to the next scene would do things twice.</summary>
    public bool IsCovered
    {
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
        // A message is about the scene where it was said. Why the player has left it is news in the next one.
        if (_saidAt < _leftAt) _toasts.Widgets.Clear();
        _scene.Widgets.Add(scene);
    }

    /// <summary>Puts a panel over the darkened screen until <see cref="Close"/>. The newest lies on top and is what Escape closes.</summary>
    public void Open(Widget popup, bool closesOutside = true, Action? onClosed = null)
    {
        if (onClosed is not null) _closing[popup] = onClosed;
        _desktop.HideTooltip();
        (_restsAt, _lastStir) = (_input.Position, _clock.Now);
        var shade = new Panel { Background = new SolidBrush(Palette.Ink * .72f), Tag = popup };
        (popup.HorizontalAlignment, popup.VerticalAlignment) = (HorizontalAlignment.Center, VerticalAlignment.Center);
        shade.Widgets.Add(popup);
        // The press that opened the window must not close it when it ends.
        var begunOutside = false;
        shade.TouchDown += (_, _) => begunOutside = closesOutside && !popup.ContainsGlobalPoint(GetPointer().Position);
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

    /// <summary>A small popup where it hides least. It stops nobody: a click elsewhere does what it is for, and closes it.</summary>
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
        // What the step has changed finds its place with the next picture.
        yield return .05f;
        (popup.Left, popup.Top) = FreePlace.Find(_scene, popup.Measure(Canvas.Bounds.Size));
        popup.Visible = true;
        // Whoever looks at one of its things comes back to it.
        while (HasPopup || !_input.WasPressed || popup.ContainsGlobalPoint(GetPointer().Position)) yield return 0;
        CloseBeside();
    }

    public void Close(Widget popup)
    {
        // What it told about is gone, though the pointer rests.
        _desktop.HideTooltip();
        for (var i = _popups.Widgets.Count - 1; i >= 0; i--)
            if (_popups.Widgets[i].Tag == popup) _popups.Widgets.RemoveAt(i);
        _clock.Stop(_guard);
        // Whoever closes it by a key has clicked on nothing.
        _guard.Visible = !_input.IsAnyKeyPressed;
        if (_guard.Visible) _clock.Start(_guard, Guard());
        if (_closing.Remove(popup, out var closed)) closed();
    }

    /// <summary>The second click on a window's button isn't meant for what lay under it.</summary>
    IEnumerator<float> Guard()
    {
        var place = _input.Position;
        for (var end = _clock.Now + DoubleClickTime; _clock.Now < end && _input.Position == place;) yield return 0;
        _guard.Visible = false;
    }

    /// <summary>Closes the popup on top, or a list that has folded out. False when there is neither.</summary>
    public bool CloseTop()
    {
        if (_desktop.ContextMenu is not null)
        {
            _desktop.HideContextMenu();
            return true;
        }
        if (_popups.Widgets.Count == 0) return false;
        Close((Widget)_popups.Widgets[^1].Tag);
        return true;
    }

    /// <summary>Space is also a letter, and strikes in a battle.</summary>
    bool MeansToGoOn()
    {
        if (_desktop.FocusedKeyboardWidget is TextBox) return false;
        var isQuiet = _clock.Now - _lastStir > QuietTime;
        if (!isQuiet) _lastStir = _clock.Now;
        return isQuiet;
    }

    /// <summary>Takes the step that the player is expected to take. False when there is none.</summary>
    bool PressMainButton()
    {
        if (IsWaiting || _cover.Visible || (HasPopup ? Find(_popups.Widgets[^1]) : NextStep) is not { Enabled: true, Visible: true } button) return false;
        button.DoClick();
        return true;

        static Button? Find(Widget widget) => widget is Button { Tag: ButtonRole.Primary, Visible: true } main ? main
            : widget.GetChildren(false).Select(Find).FirstOrDefault(found => found is not null);
    }

    /// <summary>A small picture flies over everything else, from one place to another.</summary>
    /// <param name="icon">What is seen.</param>
    /// <param name="from">Where its middle is at first.</param>
    /// <param name="to">Where it vanishes.</param>
    /// <param name="arrived">It is there.</param>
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

    /// <summary>A message that goes by itself: why something can't be done, or that it has been.</summary>
    /// <param name="text">The message.</param>
    /// <param name="isDone">It has been done.</param>
    /// <returns>For <see cref="EndToast"/>.</returns>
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
            // What the step has changed finds its place with the next picture, and a window may open or close meanwhile.
            var top = _popups.Widgets.LastOrDefault() ?? _scene.Widgets.FirstOrDefault();
            // Only a window that has grown to its size covers what it will.
            var below = (top, top?.Tag is Widget window && window.Scale == Vector2.One, strip.Bounds.Width > 0);
            if (placedOver == below) return;
            placedOver = below;
            (strip.Left, strip.Top) = FreePlace.Find(HasPopup ? _popups.Widgets[^1] : _scene, strip.Measure(Canvas.Bounds.Size));
        }
    }

    /// <summary>What a message was about is past. Another one that has taken its place stays.</summary>
    public void EndToast(Widget? toast)
    {
        if (toast is null || !_toasts.Widgets.Contains(toast)) return;
        _clock.Stop(_toasts);
        _toasts.Widgets.Clear();
    }

    /// <summary>Something is on its way, and the player can only wait.</summary>
    public bool IsWaiting => _waits > 0;

    /// <summary>Covers the screen while something is on its way. Each call needs its own end.</summary>
    public void BeginWait()
    {
        if (_waits++ > 0) return;
        _wait.Visible = true;
        // Most answers are there before anybody has seen that there was something to wait for.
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
        // It doesn't hide the words of a button that it is about: it stands below that, or above it at the lower edge.
        if (place.Bottom <= pointer.Y + Reach) top = Math.Max(top, place.Bottom + Gap);
        var above = Math.Max(place.Top, pointer.Y - Reach) - Gap - size.Y;
        // Nor does it hide the words of the next button, where there is more room above.
        if (top + size.Y > Canvas.Height || above >= 0 && CountHidden(above) < CountHidden(top)) top = above;
        _hintText = widget.Tooltip;
        // By its tag the desktop knows whose hint it is, and takes it away when the pointer leaves that widget.
        return new ShowLayer { Tag = widget }.Sized(Canvas.Width, Canvas.Height).With(hint.At(left, top));

        int CountHidden(int top) => FreePlace.CountHidden(HasPopup ? _popups.Widgets[^1] : _scene, new(new(left, top), size));
    }

    /// <summary>A click can change what a widget has to say while its hint is open.</summary>
    void KeepHintTrue()
    {
        if (_desktop.Tooltip?.Tag is not Widget widget || widget.Tooltip == _hintText) return;
        _desktop.HideTooltip();
        _desktop.ShowTooltip(widget, Point.Zero);
    }

    /// <summary>The pointer as the widgets see it, which are as large as they are drawn.</summary>
    MouseInfo GetPointer()
    {
        var pointer = _input.Pointer;
        // Rounded up, so that it comes back as the same pixel of the canvas.
        pointer.Position = Vector2.Ceiling(pointer.Position.ToVector2() * Canvas.Scale).ToPoint();
        return pointer;
    }

    /// <summary>Draws the widgets. They look at mouse and keyboard at the same time.</summary>
    public void Render()
    {
        // They are shared by all games of a program, and there may be two.
        (MyraEnvironment.MouseInfoGetter, MyraEnvironment.DownKeysGetter, MyraEnvironment.TooltipCreator) = (_getPointer, _getKeys, _makeHint);
        _desktop.Scale = new(Canvas.Scale);
        KeepHintTrue();
        _desktop.Render();
    }

    public void Dispose()
    {
        _input.Source.Typed -= _desktop.OnChar;
        _desktop.Dispose();
    }
}
